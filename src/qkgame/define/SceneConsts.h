#pragma once
// Events of the scene model.

#include "qkgame/define/MapDefine.h"

class CollectBuffVo;
class CollectDropVo;
class ExitVo;
class JumpPointVo;
class MainPlayerVo;
class MonsterVo;
class NPCVo;
class PlayerVo;
class RobotVo;
class SceneEffectVo;
class StatueVo;

namespace SceneConsts {

inline constexpr float ScreenBorder = 200;  // objects are drawn up to this far beyond the screen's sides
inline constexpr int MAP_CLICK_EFFECT_ID = BattleDefine::MAP_CLICK_EFFECT_ID;

// Sent by sceneModel(), not by the event bus. A removed record stays in the model while its event is handled.
namespace Events {

struct EnterScene {
    int mapId;
};
struct LeaveScene {
    bool keep;  // the player has reconnected: the pictures in memory and the open windows stay
};
struct ResetScene {};

// clang-format off
struct InitMainPlayer { MainPlayerVo& vo; };
struct InitNPC { NPCVo& vo; };
struct InitExit { ExitVo& vo; };
struct InitJumpPoint { JumpPointVo& vo; };
struct InitSceneEffect { SceneEffectVo& vo; };

struct AddPlayer { PlayerVo& vo; };
struct RemovePlayer { PlayerVo& vo; };

struct AddMonster { MonsterVo& vo; };
struct AddRobot { RobotVo& vo; };
struct RemoveMonster { MonsterVo& vo; };
struct DieMonster { MonsterVo& vo; };

struct AddCollectDrop { CollectDropVo& vo; };
struct RemoveCollectDrop { CollectDropVo& vo; };
struct DieCollectDrop { CollectDropVo& vo; };

struct AddStatue { StatueVo& vo; };
struct RemoveStatue { StatueVo& vo; };  // another statue takes its place
struct AddCollectBuff { CollectBuffVo& vo; };
struct RemoveCollectBuff { CollectBuffVo& vo; };
// clang-format on

}

}
