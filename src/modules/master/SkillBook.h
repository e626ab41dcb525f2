#pragma once
// The main player's skills and how long each has to cool down: master().skills().isSkillCd(id).
// A cast starts a cool-down here; the server tells of those that run when the game is entered.

#include "protocol/SkillProtocol.h"

#include <map>

struct SkillRow;  // config/SkillRow.h
struct SkillGroupRow;

struct Skill {
    int skillLevel = 0, skillExp = 0;
    double cd = 0;  // seconds left
};

namespace Event {
struct RoleSkillInit {};
// PreLevel 0: just learned.
struct RoleSkillUpdate {
    int skillID;
    int preLevel, preExp;
    bool isNewSkill;
};
struct SkillCdUpdate {};  // while anything cools down, and once more after that
struct HaloSkillUpdate {
    int preSkillId;
    bool isNewSkill;
};
// Lent for a war.
struct PlayerUpdateSkillBuff {
    int skillId, skillLevel;
};
struct PlayerDeleteSkilBuff {
    int skillId;
};
}

class SkillBook {
public:
    std::map<int, Skill> skillList;
    std::map<int, int> skillPosList;          // position -> skill
    std::map<int, double> skillPublicCdList;  // of skills that cool down together: group -> seconds left
    std::map<int, int> warSkillList;          // lent ones -> level
    int curHaloSkillId = 0;

    void setSkillList(const std::vector<SkillData>& list);
    void setSkillInfo(int skillId, int level, int exp);
    bool isSkillCd(int skillId) const;  // can't be cast yet, or isn't there
    void setSkillCd(int skillId);       // it was cast
    void onStageFrame(double seconds);  // gathers them into steps
    void onCdFrame(double seconds);

    void addWarSkill(int skillId, int level) { warSkillList[skillId] = level; }
    void delWarSkill(int skillId) { warSkillList.erase(skillId); }
    bool checkWarSkillExist(int skillId) const { return warSkillList.contains(skillId); }

    int getHaloSkillOpenNum() const;
    void updateDefaultHaloSkill();  // the one of last time, or else the first
    void saveHaloSkillId(int skillId) const;
    void getHaloSkillIdFromUserDefault();  // takes the saved one, if the player has it

private:
    void placeSkill(const SkillRow& row);

    bool skillCdDirty_ = false;
    double sinceCdStep_ = 0;
};

// Where the tables have no such row: an empty one, and the log tells it once.
const SkillRow& getSkillConfig(int skillId);
const SkillGroupRow& getSkillPublicCdConfig(int group);
bool checkIsRomoSkillId(int skillId);    // a halo
bool checkNewGuideSkillId(int skillId);  // the guide presents it when it is learnt

// The skill of a position for a man or a woman; 0: none.
int getSkillIdWithPos(int position, int sex);
std::string getSkillIconRes(int skillId);
std::string getSkillRoundIconRes(int skillId);
std::string getSkillDesc(int skillId, int level);  // what it does at that level; level 0: he hasn't learnt it
