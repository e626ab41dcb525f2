#pragma once
// The main player's skills with their cooldowns. Casting starts a cooldown on the client. When the player enters the
// game, the server sends those that are running.

#include "core/Kept.h"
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
// preLevel 0: just learnt.
struct RoleSkillUpdate {
    int skillID;
    int preLevel, preExp;
    bool isNewSkill;  // the first skill in its position
};
struct SkillCdUpdate {};  // sent while there are cooldowns, and once after the last
struct HaloSkillUpdate {
    int preSkillId;
    bool isNewSkill;  // there was none before
};
// A skill that the player has only on a battlefield.
struct PlayerUpdateSkillBuff {
    int skillId, skillLevel;
};
struct PlayerDeleteSkilBuff {
    int skillId;
};
}

class SkillBook : public NewAtLogin {
public:
    std::map<int, Skill> skillList;
    std::map<int, int> skillPosList;          // position -> skill
    std::map<int, double> skillPublicCdList;  // for skills that share a cooldown: group -> seconds left
    std::map<int, int> warSkillList;          // battlefield skills -> level
    int curHaloSkillId = 0;

    void setSkillList(const std::vector<SkillData>& list);
    void setSkillInfo(int skillId, int level, int exp);
    bool isSkillCd(int skillId) const;  // the skill can't be cast yet, or is unknown
    void setSkillCd(int skillId);       // after a cast
    void onStageFrame(double seconds);  // calls onCdFrame in steps
    void onCdFrame(double seconds);

    void addWarSkill(int skillId, int level) { warSkillList[skillId] = level; }
    void delWarSkill(int skillId) { warSkillList.erase(skillId); }
    bool checkWarSkillExist(int skillId) const { return warSkillList.contains(skillId); }

    int getHaloSkillOpenNum() const;
    void updateDefaultHaloSkill();  // selects the halo of last time, or the first one
    void saveHaloSkillId(int skillId) const;
    void getHaloSkillIdFromUserDefault();  // selects the saved halo if the player still has it

private:
    void placeSkill(const SkillRow& row);

    bool skillCdDirty_ = false;
    double sinceCdStep_ = 0;
};

// For an unknown id: an empty row, and a warning is logged once.
const SkillRow& getSkillConfig(int skillId);
const SkillGroupRow& getSkillPublicCdConfig(int group);
bool checkIsRomoSkillId(int skillId);    // is it a halo?
bool checkNewGuideSkillId(int skillId);  // does a guide start when the skill is learnt?

// The skill in a position for a man or a woman; 0: none.
int getSkillIdWithPos(int position, int sex);
std::string getSkillIconRes(int skillId);
std::string getSkillRoundIconRes(int skillId);
std::string getSkillDesc(int skillId, int level);  // the effect at that level; level 0: not learnt yet
