#pragma once
// The siege of the capital, as other features see it.

#include "core/managers/UIManager.h"
#include "platform/base/Geometry.h"
#include "protocol/AttackCityProtocol.h"

namespace Event {
// Sides, posts, times or invitations.
struct AttackCityInfoUpdate {};
struct AttackCityDailyAwardGeted {
    bool boGetAward = false;  // he has just taken it
};
}

namespace AttackCity {

// ---- the player's part in it
void openAttackCityUI();  // or says that it isn't open
void useChariotSkill();
bool checkParticipateAttackCity();  // his guild has a side
bool isDefendCamp();                // that of the holders
bool isFighting();                  // there is a battle, in which his guild has a side
bool checkHasDailyAward();

// ---- about all
bool checkHaveAttacker();
std::string getHoldGuildName();          // of the capital; empty: no guild holds it
bool checkIsNeedShowTitle(int titleId);  // that of a post, which its holder keeps in the battle

constexpr int BATTLE_CONTINUE_TIME = 1800;  // seconds
constexpr int ATTACK_TIME_FORMAT =
    6133;  // a text: month, day, hour and minute of its start, hour and minute of its end
std::string battleTime(std::int64_t start);  // that text

// By level, from 1.
constexpr Color STR_CAR_NAME_COLOR[] = {{0x3f, 0xff, 0x7e}, {0x1e, 0xff, 0xe7}, {0xff, 0xce, 0x38}};
constexpr int STR_LV_ARROW_TOWER[] = {6125, 6126, 6127};  // texts

// Of the last row of figure_cfg with that level, among those for that level of the world.
std::string getCarName(int worldLevel, int level);

}

SCREEN(AttackCityUI);
