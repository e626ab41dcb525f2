/*
 * Connects the secret realm to the rest of the client. Entering the game requests the state, and
 * the server's answers go to mijingInfo() or, for an exploration, onto the event bus for the open
 * window. The same registration adds both windows and the two ways into the realm, from an item's
 * gain ways and from the daily plays.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/mijingexplore/MijingExploreInfo.h"
#include "modules/mijingexplore/ui/MijingExploreUI.h"
#include "modules/mijingexplore/ui/MijingLineUI.h"
#include "modules/playHall/DailyPlays.h"

int MijingExploreInterface::getCanExploreCount() { return mijingInfo().state().exploreCount; }
void MijingExploreInterface::onOpenPanelHandler() { uiManager().openUI(Screen::MijingExploreUI); }

static void askForRealm(const Event::EnterGameStart&) { mijingInfo().reqData(); }
static void noteGain(const Event::BagAddUnit& gain) { mijingInfo().onBagAddUnit(gain); }

static void onSCMijingexploreInfo(const SC_MIJINGEXPLORE_INFO& data) {
    mijingInfo().parseMijingExploreData(data.state);
}

static void onSCMijingexploreExplore(const SC_MIJINGEXPLORE_EXPLORE& answer) {
    // A refusal is passed on too, because the window has to show the tapped city again.
    eventBus().dispatch(Event::MijingExploreResult{answer.result, answer.id});
}

static void onSCMijingexploreAddExploreCount(const SC_MIJINGEXPLORE_ADD_EXPLORE_COUNT& answer) {
    mijingInfo().onBought(answer);
}

static void onSCMijingexploreRefresh(const SC_MIJINGEXPLORE_REFRESH& answer) {
    // A success needs nothing here: the server sends the new cities in the SC_MIJINGEXPLORE_INFO
    // that follows its answer.
    if (answer.result != Refused::no) refuse(texts::tooLittleGold);
}

static const Feature mijingexplore("mijingexplore", [](Client& client) {
    client.hear(askForRealm);
    client.hear(noteGain);
    client.on(onSCMijingexploreInfo);
    client.on(onSCMijingexploreExplore);
    client.on(onSCMijingexploreAddExploreCount);
    client.on(onSCMijingexploreRefresh);
    client.uiManager.add<MijingExploreUI>(Screen::MijingExploreUI, {});
    client.uiManager.add<MijingLineUI>(Screen::MijingLineUI, {});
    gainWays().add(88, [](int) {
        // The && opens the window only if the function check has passed.
        return Item::checkFuncOpenOrSay(ADVENTURE, ENTRY_PLAY_MIJING) && uiManager().openUI(Screen::MijingExploreUI);
    });
    dailyPlays().add(ACTIVITY_ID::MIJIN, {.state = [] {
        return DailyPlayState{.more = MijingExploreInterface::getCanExploreCount()};
    }, .go = MijingExploreInterface::onOpenPanelHandler});
});
