#pragma once
// The states of actors, the numbers that tune them, and shorter names for codes of BattleDefine.

#include "platform/base/Geometry.h"
#include "qkgame/define/ActorDefine.h"

namespace StateConsts {

using BattleDefine::Direction;
using BattleDefine::ModelAction;
using BattleDefine::RideState;
using BattleDefine::RoleMoveType;

enum States : int {
    Idle,
    Move,
    Jump,
    Attack,
    Fly,
    Rush,
    Gather,
    Dizzy,
    Died,
    Hited,
    BeatBack,
    BeatFly,
    Skill2Rush,     // only players have this state
    FakeAnimation,  // only the main player has this state and the next three
    ChangeMapUp,
    ChangeMapDown,
    FlyIntoMap,
    JumpPoint,  // no state: tells that a jump has landed
};

namespace MountStates {
inline constexpr RideState Up = RideState::ROLE_RIDE_STATE_UP;  // seated
inline constexpr RideState Down = RideState::ROLE_RIDE_STATE_DOWN;
inline constexpr RideState Stand = RideState::ROLE_RIDE_STATE_STAND;
}

namespace Directions {
inline constexpr Direction None = Direction::DIRECTION_NIL;
inline constexpr Direction Up = Direction::DIRECTION_UP, RightUp = Direction::DIRECTION_RIGHT_UP;
inline constexpr Direction Right = Direction::DIRECTION_RIGHT, RightDown = Direction::DIRECTION_RIGHT_DOWN;
inline constexpr Direction Down = Direction::DIRECTION_DOWN, LeftDown = Direction::DIRECTION_LEFT_DOWN;
inline constexpr Direction Left = Direction::DIRECTION_LEFT, LeftUp = Direction::DIRECTION_LEFT_UP;
}

namespace Actions {
inline constexpr ModelAction Stand = ModelAction::MODEL_RES_ACTION_STAND, Move = ModelAction::MODEL_RES_ACTION_MOVE;
inline constexpr ModelAction Jump1 = ModelAction::MODEL_RES_ACTION_JUMP1, Jump2 = ModelAction::MODEL_RES_ACTION_JUMP2;
inline constexpr ModelAction Jump3 = ModelAction::MODEL_RES_ACTION_JUMP3;
inline constexpr ModelAction Atk1 = ModelAction::MODEL_RES_ACTION_ATT1, Atk2 = ModelAction::MODEL_RES_ACTION_ATT2;
inline constexpr ModelAction Atk3 = ModelAction::MODEL_RES_ACTION_ATT3, Atk4 = ModelAction::MODEL_RES_ACTION_ATT4;
inline constexpr ModelAction Atk5 = ModelAction::MODEL_RES_ACTION_ATT5;
inline constexpr ModelAction Die = ModelAction::MODEL_RES_ACTION_DIE, Hurt = ModelAction::MODEL_RES_ACTION_HURT;
inline constexpr ModelAction RideStand = ModelAction::MODEL_RES_ACTION_RIDE_STAND;
inline constexpr ModelAction RideMove = ModelAction::MODEL_RES_ACTION_RIDE_MOVE;
}

namespace MoveType {
inline constexpr RoleMoveType Move = RoleMoveType::ROLE_MOVE_TYPE_NORMAL, FastMove = RoleMoveType::ROLE_MOVE_TYPE_FAST;
inline constexpr RoleMoveType Jump = RoleMoveType::ROLE_MOVE_TYPE_JUMP, Fly = RoleMoveType::ROLE_MOVE_TYPE_FLY;
inline constexpr RoleMoveType DoubleJump = RoleMoveType::ROLE_MOVE_TYPE_DOUBLE_JUMP;
inline constexpr RoleMoveType Skill2Rush = RoleMoveType::ROLE_MOVE_TYPE_SKILL2_RUSH;
}

enum class ChangeMapFlyType { None, FlyUpAndDown, CucurbitSuck };  // the last: a gourd sucks the player up
enum class DropStates { Drop };

// The animations of plain attacks, in turn. The fourth would hide the wings, so players with wings skip it.
inline constexpr std::array AtkActions{Actions::Atk1, Actions::Atk2, Actions::Atk3, Actions::Atk4, Actions::Atk5};
inline constexpr std::array AtkActionsWithWing{Actions::Atk1, Actions::Atk2, Actions::Atk3, Actions::Atk5};

inline constexpr std::array Skill2IDs{2, 7};  // these skills end in a rush behind the target
// In these directions the wing is drawn in front of the body.
inline constexpr std::array WingFrongDir{Directions::Up, Directions::RightUp};
inline constexpr int GatherSkillID = BattleDefine::COLLECT_SKILL_ID;

// A point in front of an actor, by direction.
inline constexpr Vec2 FRONT_ATTACK_POINT[] = {{0, 0},    {0, 100},   {71, 71},  {100, 0}, {71, -71},
                                              {0, -100}, {-71, -71}, {-100, 0}, {-71, 71}};

inline constexpr float JumpSpeed = 700, JumpHeight = 100, JumpHeight2 = 120, MinJumpTime = 0.35f, JumpRideTime = 0.5f;
inline constexpr float FlySpeed = 500, RushSpeedDelta = 700;  // both are added to the actor's speed
inline constexpr float Skill2RushSpeed = 1400, Skill2StartRushTime = 0.2f, Skill2RushTobackDistance = 80;

// Afterimages: their opacity, how long one stays and fades, and the time between two.
inline constexpr int GhostTransparent = 120, GhostTransparent_Skill2Rush = 150;
inline constexpr float GhostDelayTime = 0.1f, GhostRemainTime = 0.3f;
inline constexpr float GhostOffsetTime_Fly = 0.1f, GhostOffsetTime_Jump = 0.1f, GhostOffsetTime_Rush = 0.06f,
                       GhostOffsetTime_Skill2Rush = 0.03f;

inline constexpr float FlyDieDistance = 80, FlyDieHeight = 80, FlyDieTime = 0.5f, BeatFlyCompleteDelayTime = 0.3f;

// Vertical offsets of parts: on foot, seated on a mount, standing on one, and in the water.
inline constexpr float BuffOffsetY_Down = 0, BuffOffsetY_RideUp = 20, BuffOffsetY_StandUp = 0;
inline constexpr float WingOffsetY_RideUp = 0, TitleOffsetY_RideUp = 6;
inline constexpr float TitleOffsetY_InSwim = -78, TitleJumpHeight_InSwim = 78;

inline constexpr int TouchEffectTime = 1;  // seconds for which a touched figure is lit at most

}
