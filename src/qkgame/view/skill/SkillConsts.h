#pragma once
// The places, sizes and times of the effects of players' skills. Positions are relative to the caster. Most of them
// turn with his attack. Lengths are in pixels, times in seconds.

#include "platform/base/Geometry.h"

#include <array>
#include <span>

namespace SkillConsts {

struct Shake {
    int times, range1, range2;  // range1 and range2: the least and the most pixels of a move along each axis
};
inline constexpr Shake SKILL_3_SHAKE{4, 2, 4}, SKILL_4_SHAKE{6, 5, 7};

inline constexpr int XP_SOUND_MAN = 5, XP_SOUND_WOMAN = 6;  // shouts that go with the rage skill
inline constexpr std::array IceSkySkillIdList{5, 15, 16};   // not shown at all if other players use them

struct WavePoint {
    int line;  // from 0; the lines start one after the other
    Vec2 at;
};

namespace MALE_SKILL2_DEFINE {
inline constexpr int SKILL_ID = 2;
inline constexpr float EFFECT_1_SCALE = 1.2f, EFFECT_2_SCALE = 1.1f;
inline constexpr Vec2 WHOLE_OFFSET_1{0, 0}, WHOLE_OFFSET_2{0, 70}, OFFSET_1{0, 270}, OFFSET_2{0, 200};
}

namespace MALE_SKILL3_DEFINE {
inline constexpr int SKILL_ID = 3;
inline constexpr WavePoint TRI_TEAM_POS_LIST[] = {{0, {0, 110}},   {1, {-90, 220}},  {1, {0, 250}},   {1, {90, 220}},
                                                  {2, {60, 370}},  {2, {-60, 370}},  {2, {175, 340}}, {2, {-175, 340}},
                                                  {3, {250, 465}}, {3, {-250, 465}}, {3, {0, 520}},   {3, {130, 505}},
                                                  {3, {-130, 505}}};
inline constexpr float TRI_EFFECT_SCALE = 1.2f, EFFECT_2_LAST_TIME = 1.5f;
inline constexpr float EFFECT_1_LINE_DELAY_LIST[] = {0, 0.07f, 0.14f, 0.21f};
inline constexpr float EFFECT_2_LINE_DELAY_LIST[] = {0.05f, 0.12f, 0.19f, 0.26f};
inline constexpr float WHOLE_OFFSET_Y_1 = 60, WHOLE_OFFSET_Y_2 = 60;
}

namespace MALE_SKILL4_NEW_DEFINE {
inline constexpr int SKILL_ID = 4, BACK_EFFECT_NUM = 8, END_EFFECT_ID = 30046;
inline constexpr float MAX_ANGLE = 360, INNER_OFFSET_Y = -180;
inline constexpr float BACK_EFFECT_SCALE = 1, BACK_EFFECT_SCALE_Y = 0.82f, MIDDLE_EFFECT_SCALE = 1.2f;
}

namespace FEMALE_SKILL2_DEFINE {
inline constexpr int SKILL_ID = 7, MAX_SHADOW_NUM = 3, SHADOW_OPACITY = 200;
inline constexpr float EFFECT_WHOLE_OFFSET_Y = 80, SHADOW_WHOLE_OFFSET_Y = 60;
inline constexpr Vec2 OFFSET{0, 300};
inline constexpr float SHADOW_INTERVAL = 130, SHADOW_REMOVE_TIME = 0.8f;  // INTERVAL: pixels
// Seconds until an afterimage appears, and from then until it fades. Both are multiplied by the image's number, 1 to 3.
inline constexpr float SHADOW_SHOW_STEP = 0.05f, SHADOW_STAY_STEP = 0.25f;
}

namespace FEMALE_SKILL3_DEFINE {
inline constexpr int SKILL_ID = 8, EFFECT_NUM = 9;
inline constexpr float TOTAL_ANGLE = 90, EFFECT_1_SCALE = 1, TRI_EFFECT_SCALE = 1.2f, WHOLE_OFFSET_Y = 40;
inline constexpr Vec2 OFFSET_1{0, 200};
inline constexpr WavePoint TRI_TEAM_POS_LIST[] = {{0, {0, 150}},  {1, {-80, 250}},  {1, {0, 260}},
                                                  {1, {80, 250}}, {2, {200, 400}},  {2, {100, 410}},
                                                  {2, {0, 420}},  {2, {-100, 410}}, {2, {-200, 400}}};
inline constexpr float EFFECT_LINE_DELAY_LIST[] = {0.4f, 0.8f, 1.2f};
inline constexpr float EFFECT_LINE_DELAY_LIST_2[] = {0.1f, 0.1f, 0.1f};
inline constexpr std::array QUICK_SKILL_IDS{21012, 21213};  // these skills use the second list
}

namespace FEMALE_SKILL4_DEFINE {
inline constexpr int SKILL_ID = 9, SHADOW_NUM = 2, SHADOW_OPACITY = 80, END_EFFECT_ID = 30142;
inline constexpr Vec2 POINT_LIST[] = {{0, -240}, {540, 70},  {-340, -160}, {-340, 300},  // not turned with the attack
                                      {0, 360},  {-540, 70}, {340, -160},  {340, 300}};
inline constexpr float EFFECT_SCALE = 1.1f, WHOLE_OFFSET_Y = 60;
inline constexpr float ACTION_MOVE_TIME_1 = 0.25f, ACTION_STAY_TIME = 0.5f, ACTION_MOVE_TIME_2 = 0.12f;
inline constexpr Vec2 END_EFFECT_POS{0, 80};
}

// The rage skill, which fills the screen. All times but LIGHT_LAST_TIME count from its start.
namespace ICE_SKY_DEFINE {
inline constexpr int SKILL_ID = 5, ICE_PITON_NUM = 20, BIG_ICE_NUM = 4;
inline constexpr Color DARK_COLOR{0, 0, 0, 204}, LIGHT_COLOR{240, 240, 240, 90};
inline constexpr float TRUN_DARK_OVER_TIME = 0.8f, SHOW_TITLE_TIME = 0.2f, LIGHT_LAST_TIME = 0.2f;
inline constexpr float EXPLOSION_PLAY_TIME = 0.8f, ICE_PITON_SHOW_TIME = 1.2f, END_TIME = 4;
inline constexpr float TITLE_EFFECT_POS_X = 0.25f, TITLE_EFFECT_POS_Y = 2.0f / 3;  // shares of the window
inline constexpr float TITLE_EFFECT_SCALE = 1.5f, EXPLOSION_EFFECT_SCALE = 2, ICE_PITON_SCALE = 1.2f;
inline constexpr float BIG_ICE_SCALE_LIST[BIG_ICE_NUM] = {3, 1.5f, 1.7f, 2};
inline constexpr Shake TITLE_SHAKE{3, 3, 5}, EXPLOSION_SHAKE{5, 5, 7};
struct BigIceFall {
    float time;
    Vec2 places[BIG_ICE_NUM];
    Shake shake;
};
inline constexpr BigIceFall BIG_ICE_FALLS[] = {{1.4f, {{0, 103}, {-183, -123}, {209, -98}, {238, 127}}, {5, 7, 9}},
                                               {1.8f, {{0, 0}, {-238, 139}, {250, -13}, {227, -87}}, {6, 9, 11}},
                                               {2.2f, {{0, -50}, {-313, 123}, {249, -98}, {278, 127}}, {7, 11, 13}}};
}

namespace PET_SKILL_DEFINE {
inline constexpr float EFFECT_WHOLE_OFFSET_Y = 20;
}

}
