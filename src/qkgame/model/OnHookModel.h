#pragma once
// The settings of auto-fight, and where on this map it looks for monsters.

#include "platform/base/Geometry.h"
#include "qkgame/define/DangerZone.h"
#include "qkgame/define/ObjectConsts.h"

#include <map>
#include <optional>
#include <vector>

// A target of auto-fight. In a list of them, the first that is present is chosen.
struct HookTarget {
    ObjectType kind = ObjectType::Monster;  // or Player, or Collect
    int configId = 0;                       // only this row of the table monster; 0: any
    RECORD(kind, configId)
};
using HookTargets = std::vector<HookTarget>;

struct AutoFightSpot {
    int rawid = 0;  // the monsters' row in the table monster
    Vec2 point;
    RECORD(rawid, point)
};

// Where the player was sent to fight: he stays near it, and returns to it.
struct AutoFightPost {
    Vec2 place;
    int monster = 0;  // row of a monster that he stays with, wherever it goes; 0: none

    Vec2 now() const;  // where that monster stands; else the place
};

struct OnHookModel {
    std::vector<int> skillList;      // the skills on the four buttons, without empty ones
    std::vector<int> autoSkillList;  // used by auto-fight, in reverse order of the buttons
    int skillForPlayer = 0;          // a skill that the player is to press himself; 0: none
    bool isPlayersTurn = false;      // he is to press it now: skills that share its cooldown wait, too
    DangerZone dangerZone;
    bool autoUseXpSkill = false;
    bool autoRelive = false;    // a dead player revives at home, without a question
    bool autoStart = true;      // in the earlier world: auto-fight may start by itself
    int autoStartTime = 60;     // idle seconds before that
    bool isDisconnect = false;  // auto-fight waits until the connection is back
    std::map<int, AutoFightSpot> monsterPointList;
    std::optional<AutoFightPost> post;  // each start of auto-fight clears it, so set it after the start

    void updateSkillList();  // also calls settingUpdate()
    void settingUpdate();

    void initMonsterPoint();
    void pushMonsterPoint(int hangId, AutoFightSpot point) { monsterPointList[hangId] = point; }
    void removeMonsterPoint(int hangId) { monsterPointList.erase(hangId); }
    std::optional<AutoFightSpot> getNearestMonsterPoint(Vec2 to) const;  // the player's post instead, if he has one
    bool mayGoTo(Vec2 target) const;

    // The player is outside the area that a boss is about to hit, and would have to move for this skill.
    bool mustWaitOutsideDanger(Vec2 here, int skillId, Vec2 target, float volume) const;
};

OnHookModel& onHookModel();
