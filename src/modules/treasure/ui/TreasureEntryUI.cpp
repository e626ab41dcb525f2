/*
 * Runs the window where a player takes his daily map, gets further ones and goes on to dig. build
 * writes the fixed texts and connects buttons and events, while onShow refreshes the count and
 * asks for the treasure info if it is missing. Taking the map only sends a request: the button
 * gives way to the icon once the changed info is announced.
 */
#include "modules/treasure/ui/TreasureEntryUI.h"

#include "config/ActivityRow.h"
#include "core/Client.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/ui/Helpers.h"
#include "core/ui/Messages.h"
#include "modules/master/Bag.h"
#include "modules/playHall/PlayHall.h"
#include "modules/treasure/Treasure.h"

static constexpr int textDailyMap = 89370, textLevel = 69505, textHelpTitle = 100547, textHelp = 82119;
static constexpr int textNoMap = 71112;

static const ActivityRow& activity() { return conf::activity_all().at(ACTIVITY_ID::TREASURE); }
static const Award& dailyMap() { return activity().award.at(0); }

void TreasureEntryUI::build() {
    showInformation();
    get->onClick = [this] { takeMap(); };
    help->onClick = [this] { showHelp(lang(textHelpTitle), lang(textHelp), help.get()); };
    btnBuy->onClick = Treasure::getExtAdvanceTimes;
    joinfield->onClick = [] {
        if (Treasure::getTreasureTimes() > 0) Treasure::openTreasureUI();
        else refuse(textNoMap);
    };
    listen<Event::BagRefresh, Event::TreasureDataChangeHandler>(&TreasureEntryUI::refreshCount);
    listen<Event::TreasureDataChangeHandler>(&TreasureEntryUI::udpateAwardStatus);
    udpateAwardStatus();
    refreshDoubleState();
}

void TreasureEntryUI::showInformation() {
    std::string hours = activity().open_week;
    grid->show(dailyMap());
    // Shows the part before the first '#'. With "19:00#20:00" this is "19:00", and the label below
    // reads "19:00-20:00". Without a '#' the whole text stays.
    rtGettips->setString(lang(textDailyMap, hours.substr(0, hours.find('#'))));
    openrequest->setString(lang(textLevel, activity().join_level));
    std::ranges::replace(hours, '#', '-');
    doubletime->setString(hours);
    showIn({grid1.get(), grid2.get(), grid3.get(), grid4.get(), grid5.get()}, activity().award_item);
}

void TreasureEntryUI::onShow() {
    refreshCount();
    listen<Event::ActivityDataRefresh>(&TreasureEntryUI::refreshDoubleState);
    commonUI().refreshCoinBarUI(*this, {"gold", "treasureMap"});
    if (!kept<TreasureInfo>().hasInfo) network().sendMsg(CS_DIG_TREASURE_INFO{});
}

void TreasureEntryUI::onHide() { commonUI().removeCoinBarUI(*this); }

void TreasureEntryUI::refreshCount() { time->setString(std::to_string(Treasure::getTreasureTimes())); }

void TreasureEntryUI::udpateAwardStatus() {
    bool isReady = kept<TreasureInfo>().awardStatus == TREASURE_AWARD_READY;
    get->setVisible(isReady);
    geticon->setVisible(!isReady);
    commonUI().setRedDot(*get, isReady);
}

void TreasureEntryUI::refreshDoubleState() {
    int multiple = Treasure::getAwardMultiple();
    imgDoubleicon->setVisible(multiple > 1);
    // Only a multiple of 4 has its own picture. Others above 1 show the double one.
    imgDoubleicon->setSpriteFrameByName(multiple == 4 ? "qk.img.fourfold" : "qk.img.double");
}

void TreasureEntryUI::takeMap() {
    // If the request couldn't be sent, no icon flies, as that would look like a map received.
    if (!network().sendMsg(CS_DIG_TREASURE_AWARD{})) return;
    grid->moveIcon(*time, [this] { createFlyAddNumAction(*time, dailyMap().cnt); });
}
