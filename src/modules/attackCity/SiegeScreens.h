#pragma once
// Screens that only the siege opens, and what it asks of its server.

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
void openExchangeUI();  // that of the merchant who serves his side
void openInvite(const SiegeInvitation& invitation);

// What it takes to attack.
struct Condition {
    std::string desc;
    bool isMet = false;  // now
};
std::vector<Condition> getApplyConList();

}
