/*
 * Fills the panel from the data in kept<HeavenBoxInfo>() and from row 1 of the chest table.
 * build() sets what stays the same: names, buttons and the gift. onShow() asks the server for the
 * count and starts a timer for the time left, and the two refresh methods show the kept count and
 * the next fall. They read the data anew at each call, so it must be stored before they are
 * called.
 */
#include "modules/heavenBox/ui/HeavenBoxUI.h"

#include "config/AwardRow.h"
#include "config/ChestRow.h"
#include "core/Client.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/dup/Dup.h"
#include "modules/heavenBox/HeavenBox.h"
#include "modules/item/AwardPopups.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/playHall/PlayHallInfo.h"
#include "protocol/HeavenBoxProtocol.h"

static constexpr int textTimeLeft = 6140, textOpened = 84004, textRulesTitle = 84001;
static constexpr int textRules = 84002, textRewards = 50135001, textNewBoxes = 6033;

static const ChestRow& chests() { return conf::chest_config().at(1); }

void HeavenBoxUI::build() {
    CornerPanel::build();
    txtPlace1->setString(chests().name);
    txtPlace2->setString(chests().name_b);
    btnPlace1->onClick = [] { HeavenBoxInterface::enterHeavenBoxPlace(HeavenBoxDefine::PLACE_ID_A); };
    btnPlace2->onClick = [] { HeavenBoxInterface::enterHeavenBoxPlace(HeavenBoxDefine::PLACE_ID_B); };
    btnHelp->onClick = [this] { showHelp(lang(textRulesTitle), lang(textRules), btnHelp.get()); };
    btnReward->onClick = [] {
        uiManager().openUI(Screen::ItemAwardUI, {.units = conf::awardsOf(chests().show), .title = lang(textRewards)});
    };

    Awards gift = conf::awardsOf(chests().extra_award);
    showIn({icon1.get(), icon2.get(), icon3.get()}, gift);
}

void HeavenBoxUI::onShow() {
    network().sendMsg(CS_DROP_BOX_INFO{});
    // Called directly as well, so that the time doesn't have to wait for the timer.
    showTimeLeft();
    every(1, [this] { showTimeLeft(); });
    // The answer to the request comes later. Until then this shows the count already kept, or
    // hides the label if there is none.
    refreshPanInfo();
}

// Counts down to the end of the day's first run, and after it to the end of the second.
void HeavenBoxUI::showTimeLeft() {
    const PlayHallInfo& hall = playHallInfo();
    ServerTime now = gameClock().getServerTime();
    std::optional<ServerTime> end = hall.getTime(ACTIVITY_ID::HEAVENBOX);
    if (!end || *end <= now) end = hall.getTime(ACTIVITY_ID::HEAVENBOX2);
    // If the first run is over and the second one's end isn't known, the label keeps the text it
    // had.
    if (!end) return;
    bool isAhead = *end > now;
    rtTimeValue->setString(isAhead ? lang(textTimeLeft, PlayHall::remainingTimeText(double(*end - now)))
                                   : lang(texts::activityOver));
}

void HeavenBoxUI::refreshPanInfo() {
    const std::optional<HeavenBoxInfo::Progress>& progress = kept<HeavenBoxInfo>().progress;
    rtRewardGetInfo->setVisible(progress.has_value());
    if (!progress) return;
    rtRewardGetInfo->setString(lang(textOpened, fmt::format("{}/{}", progress->value, progress->limit)));
    bool isDone = HeavenBoxInterface::checkCompleted();
    imgFinalAwardFlag->setVisible(isDone);
    // The delay leaves the full count and its mark on view for a second.
    if (isDone) after(1, [this] { giveWay(); });
}

void HeavenBoxUI::refreshNextTime() {
    std::optional<ServerTime> next = kept<HeavenBoxInfo>().nextRefreshTime;
    // Without a known time seconds is 0, and the test of next keeps that from passing for a fall.
    // With a time, 0 or -1 says that boxes fall now, and 8 opens a countdown unless one is already
    // open.
    std::int64_t seconds = next ? *next - gameClock().getServerTime() : 0;
    if (next && seconds <= 0) {
        say(textNewBoxes);
    } else if (seconds > 0 && !uiManager().isUIOpened(Screen::DupCDUI)) {
        // The condition ties the countdown to the activity, so that it doesn't go on when nothing
        // more will fall.
        createCDUIInWorld(textNewBoxes, int(seconds), [] { return HeavenBoxInterface::checkInOpenTime(); });
    }
}
