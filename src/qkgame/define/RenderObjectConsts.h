#pragma once

#include "qkgame/define/ActorDefine.h"

namespace RenderObjectConsts {

enum class Parts {
    Body,
    SwimBody,
    ShadowBody,
    Weapon,
    Wing,
    HorseBack,  // the halves of a mount; its rider sits between them
    HorseFront,
    HorseStand,  // the model of a mount on which the rider stands
    HorseStandFront,
    Shadow,
    EffectBody,
    KnifeLight,
    Title,
    Buff,
    Bubble,
    Romo,     // the sword spirit
    Neikung,  // the aura of an inner art
    DebugBox,
};

// Parts with a higher number are in front.
namespace ZOrders {
inline constexpr int Shadow = -50, Neikung = -40, BuffBack = -30, HorseBack = -20, WingBack = -10, Body = 0;
inline constexpr int Weapon = 10, WingFront = 20, HorseFront = 30, KnifeLight = 40, Romo = 50, Buff = 60, Effect = 70;
inline constexpr int Title = 80, Bubble = 90;
}

namespace SceneZOrders {
inline constexpr int Map = 1, BackEffect = 2, SceneRenderObjects = 3, FrontEffect = 4;
}

enum class DropType { Item = 1, Gold, BindGold, DupDropGold, JunGong, Atlas, ExpDrug, SkillBook };

// Hidden on other players while they are dead.
inline constexpr std::array DiedHideParts{Parts::Wing,       Parts::HorseBack,       Parts::HorseFront,
                                          Parts::HorseStand, Parts::HorseStandFront, Parts::Romo,
                                          Parts::Neikung};

inline constexpr auto MaleKnifeLight = BattleDefine::MALE_KNIFE_LIGHT_EFFECT_LIST;
inline constexpr auto FemaleKnifeLight = BattleDefine::FEMALE_KNIFE_LIGHT_EFFECT_LIST;

}
