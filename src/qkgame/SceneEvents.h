#pragma once
// For events of the main player's figure see also view/scene/MainPlayerEvents.h.

#include "core/game/MapConsts.h"
#include "platform/base/Geometry.h"
#include "qkgame/MainUIEvents.h"
#include "qkgame/define/ObjectConsts.h"
#include "qkgame/define/RenderObjectConsts.h"

#include <vector>

class MonsterVo;

namespace Event {

// ---- A change of map sends these three, in this order. The entry after a login sends only the last two.
struct MapChangeBegin {
    int mapId;
    BattleDefine::MapType mapType, oldMapType;
};
struct MapChange {
    int oldMapId;  // 0 at the first entry
    BattleDefine::MapType oldMapType;
    int mapId;
    BattleDefine::MapType mapType;
    // The player has reconnected on the same map: he has neither left nor arrived.
    bool isReturn = false;
};
struct MapChangeEnd {
    int oldMapId, sceneId;
    bool isReturn() const { return oldMapId == sceneId; }  // also if a dungeon begins anew
};
struct LeaveArenaBattleScene {};

// ---- The main player
struct PlayerSkillUse {};      // the server has accepted a skill
struct PlayerChangeState {};   // the joystick moves the hero; in the earlier world: he begins to move or act
struct CloseTreasureGuide {};  // the joystick moves the hero
struct PlayerMoveToStart {     // sets out for a place
    bool byAutoFight = false;  // auto-fight looks for its next enemy there
    bool autoFind = false;     // ordered by the map window, a link or a quest
};
struct RoleMovePathComplete {};  // has arrived at the place
struct NPCClicked {              // has walked up to an NPC, to talk
    int npcId;
};
struct PK_MODEL_CHANGE {};             // the player's PK mode, or who attacks him
struct PlayerDataChanged_SwordModel {  // the sword of the sword pool
    int preModelId, curModelId;
};
struct PlayerChangingFigure {  // takes the look of that row of figure_cfg; 0: back to normal
    int figrueId;
};
struct OnHookStart {      // auto-fight
    bool goesOn = false;  // auto-fight resumes after an interruption
};
struct OnHookEnd {};

// ---- Others
struct PetChatMonsterDie {  // a boss or a gold thief has died: the main player's pet may comment on that
    const MonsterVo& vo;
};

// ---- Drops: what the player has gained lies on the ground for a moment, and then flies to its button.
struct SceneDrop {
    std::int64_t itemTId = 0, cnt = 0;
};
struct AddSceneDrops {
    std::vector<SceneDrop> list;
    Vec2 targetPoint;  // where the drops lie first
    bool isDropFromMonster = false;
};
struct RemoveSceneDrop {  // a drop has been shown long enough
    Vec2 position;
    RenderObjectConsts::DropType dropType{};
    int configId = 0, index = 0;
    bool isEnd = false;
    int realTid = 0;
};
struct DropActionEnd {};                 // a drop has arrived at its button
struct RefreshStressDupTraceGoldNum {};  // the last coin of a hit has arrived at the counter

// ---- Events that the world handles
struct PlayerStopAutoPath {};
struct GuildDataInit {};        // this event and the next one change the player's name plate
struct GuildDissolution {};     // the player is in no guild any more
struct HideBSJCollectDrop {};   // the sword in the stone has been drawn
struct ChangeMapCloudBegin {};  // delays flights to another map until the next event; neither is sent yet
struct ChangeMapCloudFinish {};
struct ChangeMountFigureShowState {  // the player hides a part of his own figure, or shows it again
    enum class Line { pet, wing, extKung, weapon };
    Line str_type;
    bool state;  // true: the part is shown
};

}
