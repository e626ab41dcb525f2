#pragma once
// The factions that players belong to, and what other features may ask of the camps' battlefield.

#include "core/managers/UIManager.h"
#include "modules/guide/GuideInterface.h"
#include "protocol/CampProtocol.h"

namespace Event {
// The player has joined this faction.
struct CampJoinScuess {
    int faction;
};
}

namespace Camp {

void openCampJoinUI();  // where he is due to choose a faction; else nothing happens
void openEnterUI();     // the way into the camps' battlefield

}

SCREEN(CampWindowUI);
SCREEN(CampFightUI);
SCREEN(CampRankUI, SC_TRI_PLAYER_CHART);
SCREEN(CampResultUI, CampResult);
