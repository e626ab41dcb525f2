#pragma once

#include "qkgame/define/ActorDefine.h"

struct BuffVo;

namespace ObjectConsts {

// Each kind is one bit, so that a mask can name several: Monster + Player, All - MainPlayer - Pet.
enum class ObjectType : unsigned {
    None = 0,
    MainPlayer = 1 << 0,
    Player = 1 << 1,
    Monster = 1 << 2,  // robots too
    Collect = 1 << 3,
    CollectDrop = Collect,  // the same: things to gather
    CollectBuff = 1 << 4,
    Npc = 1 << 5,
    Pet = 1 << 6,
    Exit = 1 << 7,
    JumpPoint = 1 << 8,
    SceneEffect = 1 << 9,
    Others = 1 << 10,  // escorted ladies, drops, statues
    All = (1 << 11) - 1,
};
constexpr ObjectType operator+(ObjectType a, ObjectType b) { return ObjectType(unsigned(a) | unsigned(b)); }
constexpr ObjectType operator-(ObjectType a, ObjectType b) { return ObjectType(unsigned(a) & ~unsigned(b)); }
constexpr bool isIn(ObjectType type, ObjectType mask) { return unsigned(type) & unsigned(mask); }

namespace MonsterType {
inline constexpr BattleDefine::MonsterType Mice = BattleDefine::MONSTER_TYPE_MICE;
}

// A volume is the radius within which somebody is hit.
inline constexpr float PlayerVolume = 20;

inline constexpr int MaleSwimModelID = BattleDefine::MALE_SWIM_MODEL_ID;
inline constexpr int FemaleSwimModelID = BattleDefine::FEMALE_SWIM_MODEL_ID;
inline constexpr int MonsterSwimModelID = 3099;
inline constexpr int MaleShadowModelID = BattleDefine::MALE_SHADOW_MODEL_ID;
inline constexpr int FemaleShadowModelID = BattleDefine::FEMALE_SHADOW_MODEL_ID;

// A record dispatches these on itself: vo.listen<Events::HpChange>(scope, this, &HpBar::refresh).
namespace Events {

struct UnRegisterToAoi {};  // the object has left the map
struct ConfigChange {};     // the monster has another table row now
struct MoveDataChange {};   // its speed has changed

struct HpAdd {};  // sent before the hit points rise
struct HpChange {};
struct TitleChange {};
struct AddBuff {
    const BuffVo& buff;
};
struct UpdateBuff {
    const BuffVo* buff;  // null if the actor doesn't have this buff
};
struct RemoveBuff {
    int buffId;
};
struct CampChange {
    int oldCamp;
};
struct UnionChange {
    int oldUnion;
};

struct NameChange {};
struct LevelChange {};
struct AvatarChange {};
struct VipChange {};
struct EvilChange {};
struct PinkTimeChange {};  // how long the name is pink
struct GuildInfoChange {};
struct MateNameChange {};
struct ConvoyLevelChange {};
struct TripleChopChange {};  // the rank in the camps' battle
struct FlyStateChange {};

struct FigureChange {};
struct DressIDChange {};
struct ArmsChange {};
struct WingChange {};
struct RideChange {};
struct IsRideChange {};
struct ExtKungChange {};  // the magic weapon
struct NeiKungFigureChange {};
struct RomoFigureChange {};

struct PetBodyChange {};
struct PetNameChange {};
struct PetRideChange {};
struct PetWeaponChange {};

}

}

using ObjectConsts::ObjectType;
using AoiId = int;  // an object's id in AoiManager; 0: not on the map. No id is used twice while the program runs.
