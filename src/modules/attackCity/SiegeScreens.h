#pragma once
// Screens that only the siege opens, and its requests.

#include "core/managers/UIManager.h"
#include "protocol/AttackCityProtocol.h"

SCREEN(AttackCityApplyUI);
SCREEN(AttackCityAppointUI, AttackCityDefine::Job);
SCREEN(AttackCityLeagueUI, AttackCityDefine::InviteType);
SCREEN(AttackCityDescUI);
SCREEN(AttackCityBattleUI);
SCREEN(AttackCityExhangeUI);
SCREEN(AttackCityArrowTowerUI);
SCREEN(AttackCityAccountUI, SC_ATTACK_CITY_RESULT);

namespace AttackCity {

void reqAttackCityEnter();
void exitAttackCity();
void openExchangeUI();  // for the merchant of the player's side
void openInvite(const SiegeInvitation& invitation);

struct Condition {
    std::string desc;
    bool isMet = false;
};
std::vector<Condition> getApplyConList();

}
