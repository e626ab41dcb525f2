#pragma once
// The main player's skills and how long each has to cool down: master().skills().isSkillCd(id).
// A cast starts a cool-down here; the server tells of those that run when the game is entered.

#include "protocol/SkillProtocol.h"

#include <map>

struct Skill {
    int skillLevel = 0, skillExp = 0;
    double cd = 0;                      // seconds left
};

namespace Event {
struct RoleSkillInit {};
struct RoleSkillUpdate { int skillID; int preLevel, preExp; bool isNewSkill; };     // preLevel 0: just learned
struct SkillCdUpdate {};                                // while anything cools down, and once more after that
struct HaloSkillUpdate { int preSkillId; bool isNewSkill; };
struct WarSkillUpdate { int skillId, skillLevel; };     // level 0: it has gone
}

class SkillBook {
public:
    std::map<int, Skill> skillList;
    std::map<int, int> skillPosList;                    // position -> skill
    std::map<int, double> skillPublicCdList;            // of skills that cool down together: group -> seconds left
    std::map<int, int> warSkillList;                    // lent ones -> level
    int curHaloSkillId = 0;

    void setSkillList(const std::vector<SkillData>& list);
    void setSkillInfo(int skillId, int level, int exp);
    bool isSkillCd(int skillId) const;                  // can't be cast yet, or isn't there
    void setSkillCd(int skillId);                       // it was cast
    void onCdFrame(double seconds);
    int getHaloSkillOpenNum() const;
    void updateDefaultHaloSkill();                      // the one of last time, or else the first
    void saveHaloSkillId(int skillId) const;

private:
    bool skillCdDirty_ = false;
};

// The skill of a position for a man or a woman; 0: none.
int getSkillIdWithPos(int position, int sex);
std::string getSkillIconRes(int skillId);
std::string getSkillRoundIconRes(int skillId);
