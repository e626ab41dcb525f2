#pragma once
// The siege of the capital.

#include "core/managers/UIManager.h"
#include "platform/base/Geometry.h"
#include "protocol/AttackCityProtocol.h"

namespace Event {
struct AttackCityInfoUpdate {};
struct AttackCityDailyAwardGeted {  // the award's state has changed
    bool boGetAward = false;        // the player has received it
};
}

namespace AttackCity {

void openAttackCityUI();  // or tells the player why the siege is still locked
void useChariotSkill();
bool checkParticipateAttackCity();  // the player's guild takes part
bool isDefendCamp();                // the player's guild defends the city
bool isFighting();                  // a battle is running in which the player's guild takes part
bool checkHasDailyAward();

bool checkHaveAttacker();
std::string getHoldGuildName();          // empty: none
bool checkIsNeedShowTitle(int titleId);  // the title of a post in the siege, which stays visible in the battle

constexpr int BATTLE_CONTINUE_TIME = 1800;  // seconds
// A text with month, day, hour and minute of the start, and hour and minute of the end.
constexpr int ATTACK_TIME_FORMAT = 6133;
std::string battleTime(std::int64_t start);

// The colours of chariots' names, by the chariot's level from 1.
constexpr Color STR_CAR_NAME_COLOR[] = {{0x3f, 0xff, 0x7e}, {0x1e, 0xff, 0xe7}, {0xff, 0xce, 0x38}};
constexpr int STR_LV_ARROW_TOWER[] = {6125, 6126, 6127};  // texts

std::string getCarName(int worldLevel, int level);

}

SCREEN(AttackCityUI);
