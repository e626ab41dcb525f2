#pragma once
// What the scene model tells its view.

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

inline constexpr float ScreenBorder = 200;  // what is this far outside the screen is drawn already
inline constexpr int MAP_CLICK_EFFECT_ID = BattleDefine::MAP_CLICK_EFFECT_ID;

// The model dispatches these on itself. A record that goes is still filed and alive while its event is told.
namespace Events {

struct EnterScene {
    int mapId;
};
struct LeaveScene {
    bool keep;  // the same map follows, after a lost connection: its pictures and the open screens stay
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
struct RemoveStatue { StatueVo& vo; };  // another one takes its place
struct AddCollectBuff { CollectBuffVo& vo; };
struct RemoveCollectBuff { CollectBuffVo& vo; };
// clang-format on

}

}
