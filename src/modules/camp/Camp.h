#pragma once
// Choosing a faction, and the battlefield of two groups.

#include "core/managers/UIManager.h"
#include "modules/guide/GuideInterface.h"
#include "protocol/CampProtocol.h"

namespace Event {
struct CampJoinScuess {
    int faction;
};
}

namespace Camp {

void openCampJoinUI();  // does nothing unless the player has to choose a faction
void openEnterUI();     // the window from which players enter the battlefield

}

SCREEN(CampWindowUI);
SCREEN(CampFightUI);
SCREEN(CampRankUI, SC_TRI_PLAYER_CHART);
SCREEN(CampResultUI, CampResult);
