/*
 * Shows the month's sign-in days as lines of five cells, with chests for the number of days
 * signed. Each day's look follows from one DayState, which is derived anew from signIn() and the
 * server's clock at every drawing. Clicks go through claim(), which just sends a message; no state
 * is changed here, so the look follows the data that comes back. onShow() must fill the list
 * before it scrolls to today's line. MonthAwardGeted makes the icon of the signed day fly to the
 * bag.
 */
#include "modules/welfareHall/ui/WelfareSignInUI.h"

#include "core/dialogs/TipsUI.h"
#include "core/ui/Effects.h"
#include "core/ui/Motions.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"
#include "modules/item/AwardPopups.h"
#include "modules/master/Master.h"

static constexpr int columns = 5;
static constexpr const char* cellName = "unit";  // unit1 to unit5 in a line
static constexpr float secondsPerCell = 0.03f;

static const MonthAwardInfo& signIn() { return welfareInfo().monthAwardInfo; }

// The day matters for a chest, which is named by the days it needs; the daily claims leave it at
// 0.
static void claim(SignInAward type, int day = 0) { network().sendMsg(CS_GET_MONTH_AWARD{type, day}); }

// ---- this month

static engine::DateTime today() { return gameClock().dateTime(gameClock().getServerTime().seconds); }

// Day 0 of the next month is the last day of this one: in April, month 5 with day 0 gives 30. In
// December the month becomes 13, so the clock has to carry it over into the next year.
static int daysOfThisMonth() {
    engine::DateTime now = today();
    return gameClock().dateTime(gameClock().time({now.year, now.month + 1, 0})).day;
}

// Relies on the texts for one to nine having consecutive ids: month 3 reads 100295. Months 11 and
// 12 are put together from ten and one, or ten and two.
static std::string monthName(int month) {
    constexpr int ten = 100559, one = 100293;
    if (month <= 9) return lang(one + month - 1);
    return month == 10 ? lang(ten) : lang(ten) + lang(one + month - 11);
}

// ---- a day

namespace {

enum class DayState { toCome, canSign, secondNeedsRecharge, done, tomorrow, secondReady };

// The order of the tests matters: the second award comes up only after the normal one is signed,
// and the recharge is looked at only if the second is still open.
DayState stateOfToday() {
    if (!signIn().checkDayNormalSigned(signIn().getTotalDay())) return DayState::canSign;
    if (signIn().checkDayTwiceSigned()) return DayState::done;
    return signIn().checkRecharged() ? DayState::secondReady : DayState::secondNeedsRecharge;
}

// Days before the current one count as done, whether or not they were claimed. With a total day of
// 12, day 13 is marked as tomorrow once today offers nothing more to claim, and day 14 is still to
// come. On the last day of the month no cell is marked as tomorrow.
DayState stateOf(int day) {
    int now = signIn().getTotalDay();
    if (day < now) return DayState::done;
    if (day == now) return stateOfToday();
    bool hasNothingToClaim = stateOfToday() == DayState::secondNeedsRecharge || stateOfToday() == DayState::done;
    bool isLastOfMonth = today().day == daysOfThisMonth();
    return day == now + 1 && hasNothingToClaim && !isLastOfMonth ? DayState::tomorrow : DayState::toCome;
}

}

struct WelfareSignInUI::Day : Bound {
    Child<Control> cell{this, "."};
    Child<ItemGrid> iconFrame{this, "iconFrame"};
    Child<Label> txtDay{this, "txtDay"};
    Child<DisplayObject> imgDay{this, "imgDay"}, imgDayBg{this, "imgDayBg"}, imgNow{this, "imgNow"};
    Child<DisplayObject> txtTomorrow{this, "txtTomorrow"}, imgGeted{this, "imgGeted"};
    Child<Button> get{this, "get"}, getTwice{this, "getTwice"};
};

// The recharge is checked at the click, not at the drawing. The prompt is tied to stateOfToday(),
// so it depends on today's state staying as it was when the prompt opened.
static void signASecondTime() {
    constexpr int textAskRecharge = 100565;
    if (signIn().checkRecharged()) return claim(SignInAward::second);
    showTips(
        windowInFront,
        {.text = lang(textAskRecharge), .validWhileSame = stateOfToday, .title = lang(texts::notice), .confirm = [] {
        master().openRechargeUI();
    }, .yes = lang(texts::yes), .no = lang(texts::no)});
}

void WelfareSignInUI::showDay(Day& cell, const MonthAwardRow& row) {
    constexpr int textGrab = 100562, textRechargeFirst = 100561;
    DayState state = stateOf(row.id);
    bool done = state == DayState::done, isPlain = done || state == DayState::toCome;
    bool offersSecond = state == DayState::secondNeedsRecharge || state == DayState::secondReady;
    const Awards& award = state == DayState::secondNeedsRecharge ? row.pay_award : row.award;
    // Only the first award fits the cell, and front() needs a list that isn't empty.
    if (award.empty()) cell.iconFrame->clearGrid();
    else cell.iconFrame->show(award.front());

    cell.txtDay->setString(std::to_string(row.id));
    cell.txtDay->setVisible(isPlain);
    cell.imgDay->setVisible(isPlain);
    cell.imgDayBg->setVisible(isPlain);
    cell.imgNow->setVisible(state == DayState::canSign || offersSecond);
    cell.txtTomorrow->setVisible(state == DayState::tomorrow);
    cell.get->setVisible(state == DayState::canSign);
    cell.getTwice->setVisible(offersSecond);
    cell.getTwice->setString(lang(state == DayState::secondReady ? textGrab : textRechargeFirst));
    // The light marks what can be claimed at once, so the second button goes without it while a
    // recharge is still needed.
    showBtnEffect(*cell.get, effects::claimLight, state == DayState::canSign);
    showBtnEffect(*cell.getTwice, effects::claimLight, state == DayState::secondReady);
    cell.get->onClick = [] { claim(SignInAward::day); };
    cell.getTwice->onClick = signASecondTime;

    cell.iconFrame->setColorEffect(!done);
    cell.cell->setEffect(done ? Shader::SHADER_EFFECT_TYPE_GRAY : Shader::SHADER_EFFECT_TYPE_NONE);
    cell.imgGeted->setVisible(done);
    // Must come after the cell was greyed, so that the stamp itself stays in colour.
    cell.imgGeted->setEffect(Shader::SHADER_EFFECT_TYPE_NONE);
}

// ---- the chests

struct WelfareSignInUI::Chest : Bound {
    Child<RichText> rtTxtDes{this, "rtTxtDes"};
    Child<Button> treasure{this, "treasure"};
    Child<DisplayObject> circleEffect{this, "circleEffect"}, geted{this, "geted"};
};

// Decides at the click whether the chest is claimed or merely previewed. With 5 days signed, the
// chest for 7 days opens the preview; with 7 it is claimed, and once taken it leads to the preview
// again.
static void takeOrPreview(const MonthAwardRow& row) {
    constexpr int textPreview = 243, textDaysNeeded = 43005;
    if (row.id <= signIn().getGetedDay() && !signIn().checkAddUpAwardGeted(row.id)) {
        return claim(SignInAward::chest, row.id);
    }
    uiManager().openUI(Screen::ItemAwardUI, {.units = row.acc_award,
                                             .title = lang(textPreview),
                                             .tip = lang(textDaysNeeded, row.id),
                                             .okBtn = AwardButton{}});
}

void WelfareSignInUI::showChests() {
    constexpr int textFullDays = 100563;
    constexpr const char *grey = "8c8b8b", *gold = "ffce38", *sand = "e0cdb8";
    int reached = 0;
    for (std::size_t i = 0; i < chestRows_.size(); ++i) {
        const MonthAwardRow& row = *chestRows_[i];
        auto node = stageAward->getChild<Control>("treasureChest" + std::to_string(i + 1));
        // Chests without a node in the layout are left out, and they don't count for the progress
        // bar either.
        if (!node) break;
        bool isReached = row.id <= signIn().getGetedDay(), taken = isReached && signIn().checkAddUpAwardGeted(row.id);
        reached += isReached;
        Chest& chest = rowOf<Chest>(*node);
        chest.rtTxtDes->setString(lang(textFullDays, !isReached ? sand : taken ? grey : gold, row.id));
        chest.rtTxtDes->setHAlign();
        chest.geted->setVisible(taken);
        chest.circleEffect->setVisible(isReached && !taken);
        rotate(*chest.circleEffect, 2);
        chest.treasure->onClick = [&row] { takeOrPreview(row); };
        // A taken chest looks disabled but still answers a click, which then opens the preview.
        if (taken) disable(*chest.treasure, [&row] { takeOrPreview(row); });
        else enable(*chest.treasure);
    }
    // The bar runs from the first chest to the last: with 5 chests there are 4 steps, so 3 reached
    // chests give 100 * 2 / 4 = 50. The first chest alone gives 0. At least one step is assumed,
    // to avoid dividing by zero with one chest or none.
    int steps = std::max(1, int(chestRows_.size()) - 1);
    sign->setPercent(100 * std::max(0, reached - 1) / steps);
}

// ---- the page

void WelfareSignInUI::build() {
    constexpr int textChestsForDays = 100564;
    for (const MonthAwardRow& row : conf::month_award_config().rows()) {
        if (!row.acc_award.empty()) chestRows_.push_back(&row);
    }
    txtTip->setString(lang(textChestsForDays));
}

void WelfareSignInUI::onShow() {
    listen<Event::MonthAwardRefresh>(&WelfareSignInUI::refreshUI);
    listen(&WelfareSignInUI::onMonthAwardGeted);
    refresh(true);
    int day = std::clamp(signIn().getTotalDay(), 1, daysOfThisMonth());
    signList->jumpToItem((day + columns - 1) / columns);
}

void WelfareSignInUI::refresh(bool fadesIn) {
    constexpr int textDaysSigned = 100560;
    month->setString(monthName(today().month));
    count->setString(lang(textDaysSigned, signIn().getGetedDay()));
    showChests();
    std::vector<const MonthAwardRow*> days;
    for (const MonthAwardRow& row : conf::month_award_config().rows()) {
        // The table may hold more days than the month has; in a month of 30 days, row 31 is
        // skipped.
        if (row.id <= daysOfThisMonth()) days.push_back(&row);
    }
    fill(*signList, std::move(days), [this](Day& cell, const MonthAwardRow* row, int) { showDay(cell, *row); },
         {.jumpToTop = false,
          .fade = fadesIn ? secondsPerCell * columns : 0,
          .step = secondsPerCell,
          .columns = columns,
          .cell = cellName});
}

void WelfareSignInUI::onMonthAwardGeted(const Event::MonthAwardGeted& signedDay) {
    int line = (signedDay.day - 1) / columns + 1, column = (signedDay.day - 1) % columns + 1;
    auto* node = signedDay.day < 1 ? nullptr : dynamic_cast<Control*>(signList->getItem(line));
    DisplayObject* cell = node ? node->getChild(cellName + std::to_string(column)) : nullptr;
    if (cell) flyToBag({rowOf<Day>(*cell).iconFrame.get()});
}
