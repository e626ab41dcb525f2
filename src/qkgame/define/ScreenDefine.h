#pragma once
// The part of BattleDefine that belongs to the screens over the world.

#include "platform/base/Geometry.h"
#include "qkgame/define/Sets.h"

#include <array>

namespace BattleDefine {

// The full rage bar glows, and sparks fly from it to the skill's button.
inline constexpr int BATTLE_UI_EFFECT_ID_ANGER_PG_FULL = 34213, BATTLE_UI_EFFECT_ID_ANGER_PARTICLE_EFFECT = 34214;
inline constexpr Vec2 BATTLE_UI_EFFECT_ID_ANGER_PG_FULL_POS{0, 0};
inline constexpr int BATTLE_UI_EFFECT_ID_ANGER_NUM = 5;
inline constexpr float BATTLE_UI_EFFECT_ID_ANGER_INTERVAL_TIME = 0.1f, BATTLE_UI_EFFECT_ID_ANGER_TIME = 1;
inline constexpr float BATTLE_UI_BUTTON_SWITCH_DELAY = 0.2f;

inline constexpr int BATTLE_UI_EFFECT_ID_TASK_FINISH = 34018, BATTLE_UI_EFFECT_ID_TASK_DOING = 34229;
inline constexpr float BATTLE_UI_ROMO_ROTATE_TIME = 2;
inline constexpr float BATTLE_UI_SKILL_TIPS_TIME = 0.5f;  // a skill's button held so long shows its tip
inline constexpr float BATTLE_UI_AVATAR_SCALE = 0.9f, BATTLE_UI_FIGHT_SCALE = 0.9f;
inline constexpr float BEAUTY_ICON_HEIGHT = 200;
inline constexpr const char* BATTLE_UI_ICON_NAME_FIRST_CHARGE = "BattleUI.btn_firstrechargereward";
inline constexpr const char* BATTLE_UI_ICON_NAME_DAY_CHARGE = "BattleUI.everydayfirstrecharge";
inline constexpr const char* BATTLE_UI_ICON_NAME_CHARGE = "BattleUI.recharge";

enum class CENTER_FUN_ICON { TREASURE = 1, CONVOY_BLESS, CONVOY_HELP, CONVOY_AUTOGO, CONVOY_GUARD };

// `operateType` of the table scene: which buttons a map asks for.
inline constexpr int OPERATE_CHANGE_TYPE_NOCHANGE = 0, OPERATE_CHANGE_TYPE_SKILL = 1, OPERATE_CHANGE_TYPE_FUNC = 2;

inline constexpr float AUTO_HOME_RELIVE_TIME = 50;
inline constexpr std::array LEFT_MIN_UI_LIST{"HeavenBoxUI", "MultiExpOnHookUI", "CatchMiceTraceUI"};

// The figures on the death screen.
inline constexpr float BATTLE_DEAD_UI_FIGURE_SCALE = 1, BATTLE_DEAD_UI_RIDE_SCALE = 1, BATTLE_DEAD_UI_WING_SCALE = 1,
                       BATTLE_DEAD_UI_EXTKUNG_SCALE = 1, BATTLE_DEAD_UI_ARMS_SCALE = 0.8f,
                       BATTLE_DEAD_UI_PET_SCALE = 0.8f;
inline constexpr Vec2 BATTLE_DEAD_UI_FIGURE_POS{0, 25}, BATTLE_DEAD_UI_RIDE_POS{0, 0}, BATTLE_DEAD_UI_WING_POS{0, -50},
    BATTLE_DEAD_UI_EXTKUNG_POS{0, -50}, BATTLE_DEAD_UI_ARMS_POS{-20, -70}, BATTLE_DEAD_UI_PET_POS{0, -50};
inline constexpr float PET_ATTRIBUTE_POS_X = 233, PET_ATTRIBUTE_POS_Y = 286;

// How a panel shows the figure of a growth line, by its `show_id`: lookUp(RIDE_ATTRIBUTE, showId).
struct FigureAttribute {
    float scale;
    Vec2 pos;
    int data = 0;  // of wings: their row of wing_model
};
using FigureAttributes = std::array<std::pair<int, FigureAttribute>, 10>;
inline constexpr FigureAttributes RIDE_ATTRIBUTE{{
    {36000, {1, {290, 175}}},
    {36001, {1, {290, 165}}},
    {36002, {0.9f, {298, 185}}},
    {36003, {0.9f, {290, 155}}},
    {36004, {0.8f, {290, 155}}},
    {36005, {0.8f, {280, 115}}},
    {36006, {0.8f, {290, 155}}},
    {36007, {0.8f, {290, 155}}},
    {36008, {0.8f, {290, 155}}},
    {36009, {0.8f, {290, 155}}},
}};
inline constexpr FigureAttributes WING_ATTRIBUTE{{
    {36050, {1, {247, 145}, 10001}},
    {36051, {1, {247, 145}, 10002}},
    {36052, {0.9f, {247, 195}, 10003}},
    {36053, {0.9f, {247, 195}, 10004}},
    {36054, {0.8f, {247, 195}, 10005}},
    {36055, {0.8f, {247, 215}, 10006}},
    {36056, {0.7f, {247, 215}, 10007}},
    {36057, {0.7f, {237, 195}, 10008}},
    {36058, {0.7f, {237, 205}, 10009}},
    {36059, {0.7f, {237, 205}, 10010}},
}};
inline constexpr FigureAttributes EXTKUNG_ATTRIBUTE{{
    {36200, {1, {280, 185}}},
    {36201, {1, {280, 185}}},
    {36202, {0.9f, {280, 185}}},
    {36203, {0.9f, {280, 185}}},
    {36204, {0.9f, {280, 185}}},
    {36205, {0.9f, {280, 185}}},
    {36206, {0.8f, {280, 185}}},
    {36207, {0.8f, {280, 185}}},
    {36208, {0.7f, {280, 230}}},
    {36209, {0.7f, {280, 230}}},
}};
inline constexpr FigureAttributes ARMS_ATTRIBUTE{{
    {36102, {1, {350, 250}}},
    {36103, {0.95f, {355, 230}}},
    {36104, {0.9f, {370, 250}}},
    {36105, {0.8f, {345, 260}}},
    {36106, {0.75f, {370, 260}}},
    {36107, {0.7f, {355, 250}}},
    {36108, {0.65f, {370, 280}}},
    {36109, {0.65f, {345, 260}}},
    {36110, {0.65f, {350, 270}}},
    {36111, {0.65f, {350, 270}}},
}};

}
