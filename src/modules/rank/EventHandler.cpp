/*
 * Connects the leaderboards with the server's messages, the window and the HUD button. Lists and
 * updates go to rankInfo(), a player's looks go on as an event. Opening passes the gate first, and
 * the window gets its tab as a string.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/Hud.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/Gate.h"
#include "modules/rank/RankInfo.h"
#include "modules/rank/ui/RankMainUI.h"

// Fight and level have no growth line and are always open; the others open with their line's
// function.
bool RankKind::isOpen() const { return !line || FuncOpen::checkSysFuncOpen(MountDefine::kindOf(*line).function); }

std::vector<const RankKind*> RankDefine::getOpenedTabList() {
    std::vector<const RankKind*> open;
    // Keeps the order of RANK_LIST, which is that of the tabs.
    for (const RankKind& kind : RANK_LIST)
        if (kind.isOpen()) open.push_back(&kind);
    return open;
}

void RankInterface::openRankPanel(ViewRankType tabIndex) {
    // If the ranking is still closed, the gate tells the player and no window opens.
    if (!Gate().entry(ENTRY_RANKING, texts::functionNotOpen).checkOrSay()) return;
    // The tab's number as text: Fight becomes "1".
    uiManager().openUI(Screen::RankMainUI, std::to_string(int(tabIndex)));
}

static void onSCRankData(const SC_RANK_DATA& data) { rankInfo().parseRankList(data); }
static void onSCRankPlayerData(const SC_RANK_PLAYER_DATA& looks) {
    eventBus().dispatch(Event::PlayerDataReady{looks.data});
}
static void onSCRankUpdate(const SC_RANK_UPDATE&) { rankInfo().rankUpdated(); }

static const Feature rankFeature("rank", [](Client& client) {
    client.on(onSCRankData);
    client.on(onSCRankPlayerData);
    // No handler takes these two messages, so the network is told to ignore them.
    for (const char* unused : {"SC_RANK_WORSHIP_TIMES", "SC_PLAYER_WORSHIP"}) client.network.ignore(unused);
    client.on(onSCRankUpdate);
    client.uiManager.add<RankMainUI>(Screen::RankMainUI, {.layout = FrameSmallTabUI::layout, .isFullScreen = true},
                                     "1");
    // Without an argument the button opens the Fight tab.
    hud().addButton(FUNCBTNDEFINE::RANK, {.open = [] { RankInterface::openRankPanel(); }});
});
