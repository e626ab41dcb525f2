/*
 * Fills two welfare pages from the client's kept state: one with the fighting time and the cards,
 * one with the offline experience on three lines. Each page subscribes to its events in onShow and
 * then refreshes once by itself, because the data may have come before it opened. The buttons
 * change no figure here; they send a request or open the shop, and the server's next packets
 * trigger the refresh.
 */
#include "modules/offlineGuaji/ui/OfflineGuajiPages.h"

#include "config/VipRow.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/ui/Flights.h"
#include "core/ui/Motions.h"
#include "core/utils/Time.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

// Rounds down to whole minutes and treats negative times as 0: 3725 seconds give 1 hour and 2
// minutes.
static std::string hoursAndMinutes(std::int64_t seconds) {
    constexpr int textHoursAndMinutes = 105016;
    seconds = std::max<std::int64_t>(0, seconds);
    return lang(textHoursAndMinutes, seconds / 3600, seconds % 3600 / 60);
}

void WelfareOfflineGuajiUI::build() {
    constexpr int textWorksWhileAway = 105017, textUse = 84608, textBuy = 130840;
    constexpr int textHowToPlay = 70179, textRules = 105025;
    tip->setString(lang(textWorksWhileAway));
    btnUse->setString(lang(textUse));
    btnBuy->setString(lang(textBuy));
    btnUse->onClick = useOfflineCardOfBag;
    btnBuy->onClick = openOfflineCardShop;
    btnHelp->onClick = [this] { showHelp(lang(textHowToPlay), lang(textRules), btnHelp.get()); };
}

void WelfareOfflineGuajiUI::onShow() {
    listen<Event::OfflineGuajiResult, Event::BagAddUnit, Event::BagRefresh>(&WelfareOfflineGuajiUI::refreshUI);
    refreshUI();
    // Set before the event goes out, or listeners that ask checkOfflineGuaji() would still be told
    // to show the dot.
    offlineFight().wasPageSeen = true;
    eventBus().dispatch(Event::OfflineExpRefresh{});  // updates the page's red dot
}

void WelfareOfflineGuajiUI::refreshUI() {
    constexpr int textCards = 105030;
    // Before the first report an empty packet takes its place, so the page shows zeros.
    const SC_OFFLINE_MONSTER_INFO report = offlineFight().report.value_or(SC_OFFLINE_MONSTER_INFO{});
    kills->setString(std::to_string(report.killMonsterCount));
    gotTime->setString(hoursAndMinutes(report.gotOfflineTime));
    restTime->setString(hoursAndMinutes(report.restGJTime));
    cards->setString(lang(textCards, Bag::getCntByItemTId(OfflineGuaji::OFFLINE_ITEMTID)));
    btnUse->setVisible(checkOfflineCardUsable());
    btnBuy->setVisible(!checkOfflineCardUsable());
}

struct WelfareOfflineExpUI::Line : Bound {
    Child<Label> amount{this, "amount"}, desc{this, "desc"}, vip{this, "vip"};
    Child<Button> get{this, "get"};
    Child<DisplayObject> noExp{this, "noExp"};
};

// Takes the first match in the order of the rows, so they must ascend for it to be the lowest
// level. Returns 0 if no level has the rate.
static int firstVipWith(int rate) {
    for (const VipRow& row : conf::vip_data().rows()) {
        if (conf::offlineExpRate(row.id) == rate) return row.id;
    }
    return 0;
}

void WelfareOfflineExpUI::onShow() {
    listen<Event::OfflineExpRefresh>(&WelfareOfflineExpUI::refreshUI);
    refreshUI();
    for (int i = 0; Control * line : {line1.get(), line2.get(), line3.get()}) runMoveListItemAction(*line, ++i);
}

void WelfareOfflineExpUI::refreshUI() {
    constexpr int textDuration = 13127;
    Time::DHMS time = Time::getDHMSByTime(double(kept<OfflineExpInfo>().offlineTime));
    offlineTime->setString(lang(textDuration, time.hours, time.minutes, int(time.seconds)));
    // A line's position is also its rate: the count is raised before each call, so the lines get
    // 1, 2 and 3.
    for (int rate = 0; Control * line : {line1.get(), line2.get(), line3.get()}) showLine(*line, ++rate);
}

// With 500 experience and a player whose rate is 2, the lines show 500, 1000 and 1500, and the
// button appears beside 1000 alone. The others say how their rate compares with his.
void WelfareOfflineExpUI::showLine(Control& node, int rate) {
    constexpr int textBelowHis = 13124, textAboveHis = 13125, textFromVip = 13126;
    Line& line = rowOf<Line>(node);
    std::int64_t exp = kept<OfflineExpInfo>().offlineExp * rate;
    int own = conf::offlineExpRate(master().attributes().vip);
    bool isOwn = rate == own, hasExp = exp > 0;
    line.amount->setString(std::to_string(exp));
    line.get->setVisible(isOwn && hasExp);
    commonUI().setRedDot(*line.get, isOwn && hasExp);
    line.noExp->setVisible(isOwn && !hasExp);
    line.desc->setString(isOwn ? "" : lang(rate < own ? textBelowHis : textAboveHis));
    line.vip->setString(isOwn || rate == 1 ? "" : lang(textFromVip, firstVipWith(rate)));
    // Replaced at each refresh, so the effect plays with the amount now on the line. If the
    // request can't be sent, nothing plays.
    line.get->onClick = [&line, exp] {
        if (!network().sendMsg(CS_GAIN_OFFLINE_EXP{})) return;
        playExpEffectOnUI(line.amount->convertToWorldSpace(line.amount->centerInner()), exp);
    };
}
