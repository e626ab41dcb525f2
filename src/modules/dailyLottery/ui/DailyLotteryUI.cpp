/*
 * The lottery's window, and the one that shows ten prizes at once. A draw goes from requestDraws()
 * through the server's answer in onDailyLottery() to onFrame(), which moves the light until
 * endOfSpin(). The server decides the prize before the light starts, so gains and new winners are
 * held back until allowNextDraw() ends the draw. Winners pass through queues into shown_, one at a
 * time. The state of a draw is kind_ and results_: a kind without results means that the answer is
 * still awaited.
 */
#include "modules/dailyLottery/ui/DailyLotteryUI.h"

#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/SystemEvents.h"
#include "core/dialogs/Offline.h"
#include "core/ui/Flights.h"
#include "core/ui/HeldGains.h"
#include "core/ui/Helpers.h"
#include "core/ui/Pieces.h"
#include "core/ui/RichText.h"
#include "core/utils/SharedTexts.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/Item.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/ClosedEntry.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

// Places are counted from 1, as in the names "award1" to "award10" and "grld1" to "grld10". The
// light makes the laps before it heads for the prize.
static constexpr int places = 10, laps = 6;
static constexpr float besidePlace = -5;  // offset of the light's lower left corner from the prize
static constexpr double maxWait = 10;     // seconds for an answer
// Seconds before the next winner moves into the list.
static constexpr double betweenRecords = 0.5;

namespace LotteryText {
constexpr int underWay = 50550, noneLeft = 50522, notTenLeft = 86661, timesLeft = 71658, timeLeft = 71651,
              rechargeMore = 86655, lucky = 50117001, quick = 130161, tenDraws = 130162, oneDraw = 130163,
              window = 130164, title = 130165, hint = 100138, nobody = 15041, tenMore = 130160, confirm = 12468,
              recharge = 10545, ends = 13703;
}

void DailyLotteryUI::build() {
    auto caption = [](Control& parent, const char* name, int text) {
        parent.getChild<Label>(name)->setString(lang(text));
    };
    caption(*this, "txtTitle", LotteryText::window);
    caption(*this, "txttitle", LotteryText::title);
    caption(*this, "describe", LotteryText::hint);
    caption(*this, "noinfo", LotteryText::nobody);
    caption(*this, "titleRemainingTime", LotteryText::ends);
    caption(*start, "OnceLabel", LotteryText::oneDraw);
    caption(*tenTimes, "TenTimesLabel", LotteryText::tenDraws);
    caption(*recharge, "txtrecharge", LotteryText::recharge);
    caption(*todayremind, "selectedText", LotteryText::quick);
    addSprite(*bg, "lake", "map/8026/lottery.jpg");
    todayremind->adjustTouchBox(20);
    todayremind->onChange = [this](bool checked) {
        // Keeps the choice for the next time the window is built, and applies it to a light that
        // is already running.
        kept<DailyLotteryInfo>().drawsQuickly = isSelectAction_ = checked;
        counter_ = 0;  // in quick mode, onFrame() needs a multiple of quickFrames
    };
    isSelectAction_ = kept<DailyLotteryInfo>().drawsQuickly;
    todayremind->setSelected(isSelectAction_, CheckBox::Tell::nobody);
    start->onClick = [this] { onOneTime(); };
    tenTimes->onClick = [this] { onTenTimes(); };
    recharge->onClick = [] { master().openRechargeUI(); };
    close->onClick = [this] { leave(); };
}

void DailyLotteryUI::onShow() {
    constexpr float fadeSeconds = 0.2f, step = 0.05f;
    // Clears what an earlier showing left behind. The list counts as not filled after
    // resetRecords(), so new winners wait until the panel has arrived.
    allowNextDraw();
    resetRecords();
    listen(&DailyLotteryUI::onPanel);
    listen<Event::DailyLotteryStatusRefresh>(&DailyLotteryUI::updateDailyLotteryStatus);
    listen<Event::DailyLotteryTimesRefresh>(&DailyLotteryUI::updateTimesShow);
    listen<Event::Disconnect>([this](const Event::Disconnect&) {
        // The answer to an open request is not awaited any longer. If the results are already
        // here, the light runs on to its prize.
        if (results_.empty()) allowNextDraw();
    });
    for (int i = 1; i <= places; ++i) {
        DisplayObject& cell = *award->getChild("award" + std::to_string(i));
        cell.stopAllActions();
        cell.setOpacity(0);
        // The cells appear one after another: the first at once, the tenth after 0.45 seconds.
        cell.runAction(engine::sequence(engine::delay(step * float(i - 1)), engine::fadeIn(fadeSeconds)));
        grld->getChild("grld" + std::to_string(i))->setOpacity(0);
    }
    roll->setVisible(false);
    commonUI().refreshCoinBarUI(*this, {"gold", "bindGold"});
    // Asked through a function, so that gains are held back only during a draw and appear when it
    // ends.
    holdBackGains(*this, [this] { return isLottery(); });
    activityId_ = kept<DailyLotteryInfo>().getDailyLotteryOpenId();
    // Shows what is already known, so that a draw is possible before the panel's data arrives.
    showLottery();
    noinfo->setVisible(false);  // the winners come with the window's data
    DailyLottery::requestLotteryData();
}

void DailyLotteryUI::onHide() {
    showDrawn(results_);  // the prizes of a draw that was still running
    results_.clear();
    resetRecords();
    drawsLeft_ = -1;
    commonUI().removeCoinBarUI(*this);
}

// Also used when results arrive without an open window. An empty list shows nothing, so onHide()
// may call it with no draw running.
void DailyLotteryUI::showDrawn(const std::vector<LotteryResult>& results) {
    Awards awards;
    for (const LotteryResult& one : results) awards.push_back({.itemTId = one.itemId, .cnt = one.num * one.times});
    if (!awards.empty()) showGainItems(awards);
}

void DailyLotteryUI::leave() {
    if (isLottery()) return refuse(LotteryText::underWay);
    // Tells the server to send no more winners. Without a connection to the game there is nobody
    // to tell.
    if (network().isEnterGame) network().sendMsg(CS_DAILY_LOTTERY_CLOSE{});
    closeUI();
}

// ---- the panel's data

void DailyLotteryUI::onPanel(const Event::DailyLotteryDataCallBack& panel) {
    activityId_ = panel.activityId;
    const LotteryEntry* data = kept<DailyLotteryInfo>().getDailyLotteryData(activityId_);
    if (!data) return leave();
    showLottery();
    // Winners that still wait are dropped, because the log in this data takes their place; keeping
    // them could show a win twice.
    resetRecords();
    shown_ = data->log;
    fillRecords(true);
}

void DailyLotteryUI::showLottery() {
    const LotteryEntry* data = kept<DailyLotteryInfo>().getDailyLotteryData(activityId_);
    // An end time of 0 means that none is known, and no countdown is started.
    if (data && data->cnf.end_time > 0) {
        countdown(*this, *time, ServerTime{data->cnf.end_time}, {.text = [](double seconds) {
            Time::DHMS left = Time::getDHMSByTime(seconds);
            return lang(LotteryText::timeLeft, left.days, left.hours, left.minutes, int(left.seconds));
        }});
    }
    updateDailyLotteryStatus();
    updateTimesShow();
    updateAwardShow();
}

// The button stays in its place when the lottery is not open, and a tap on it then says why.
void DailyLotteryUI::updateDailyLotteryStatus() {
    bool isOpen = kept<DailyLotteryInfo>().getDailyLotteryStatus(activityId_) == ACTIVITY_STATUS_OPEN;
    if (isOpen) enable(*start);
    else disable(*start, [] { refuse(texts::activityNotOpen); });
}

void DailyLotteryUI::updateTimesShow() {
    const DailyLotteryInfo& info = kept<DailyLotteryInfo>();
    const LotteryEntry* data = info.getDailyLotteryData(activityId_);
    if (!data) return;
    drawsLeft_ = info.getDailyLotteryTimes(activityId_);
    times->setString(lang(LotteryText::timesLeft, drawsLeft_));
    // The amount is 0 until the panel has arrived, and the hint stays empty until then.
    bool isKnown = data->changeGold > 0;
    chargeTips->setString(isKnown ? lang(LotteryText::rechargeMore, lotteryDrawsAtOnce, data->changeGold) : "");
}

void DailyLotteryUI::updateAwardShow() {
    const LotteryEntry* data = kept<DailyLotteryInfo>().getDailyLotteryData(activityId_);
    if (data) showIn(cellsOf(*award, "award"), toAwards(data->awards));
}

// False until the lottery's data has arrived.
bool DailyLotteryUI::isOver() const {
    const LotteryEntry* data = kept<DailyLotteryInfo>().getDailyLotteryData(activityId_);
    return data && data->cnf.status == ACTIVITY_STATUS_CLOSE;
}

void DailyLotteryUI::reconnectEvent() {
    if (!kept<DailyLotteryInfo>().getDailyLotteryData(activityId_)) return leave();
    // The list counts as not filled until the panel is here again, so winners that arrive
    // meanwhile are held back.
    resetRecords();
}

// ---- a draw

bool DailyLotteryUI::mayDrawOrSay() const {
    bool isOpen = kept<DailyLotteryInfo>().getDailyLotteryStatus(activityId_) == ACTIVITY_STATUS_OPEN;
    if (master().isClosedEntry(ENTRY_DAILY_LOTTERY)) refuse(texts::functionNotOpenYet);
    else if (!isOpen) refuse(texts::activityNotOpen);
    else if (isLottery()) refuse(LotteryText::underWay);
    else return !sayIfOffline();
    return false;
}

void DailyLotteryUI::onOneTime() {
    if (!mayDrawOrSay()) return;
    if (drawsLeft_ < 1) return refuse(LotteryText::noneLeft);
    requestDraws(1, one);
}

void DailyLotteryUI::onTenTimes() {
    if (!mayDrawOrSay()) return;
    if (drawsLeft_ < lotteryDrawsAtOnce) return refuse(LotteryText::notTenLeft);
    // Ten draws always run in quick mode. The kept choice is not changed, so a window that is
    // built anew starts with what the player chose.
    todayremind->setSelected(true, CheckBox::Tell::nobody);
    isSelectAction_ = true;
    requestDraws(lotteryDrawsAtOnce, ten);
}

// If no answer comes in time, the player may try again.
void DailyLotteryUI::requestDraws(int count, Kind kind) {
    // Set before the answer comes, so that a second tap is refused and the gains, which the server
    // sends ahead of the answer, are held back.
    kind_ = kind;
    results_.clear();
    network().sendMsg(CS_DAILY_LOTTERY{activityId_, count});
    // The number ties the timer to its own request. If a second draw is requested 9 seconds after
    // the first, the first timer ends one second later, finds number 2 instead of 1 and leaves the
    // second draw alone.
    after(maxWait, [this, number = ++requestNumber_] {
        if (number == requestNumber_ && results_.empty()) allowNextDraw();
    });
}

void DailyLotteryUI::allowNextDraw() {
    kind_ = none;
    results_.clear();
    // Order matters below: releaseRecords() lets the held winners go only once the kind has been
    // reset.
    closeFrameEvent();
    releaseRecords();
}

void DailyLotteryUI::onDailyLottery(int activityId, const std::vector<LotteryResult>& results) {
    // A second answer during a spin would change the goal of the light, so it is ignored.
    if (activityId != activityId_ || !results_.empty()) return;
    // The server refused the draw.
    if (results.empty()) return allowNextDraw();
    results_ = results;
    // Taken from the answer, not from the request: after the time limit the kind is reset, but a
    // late answer still starts the light.
    kind_ = results.size() > 1 ? ten : one;
    // The number of the last step. Place 3 gives 6 * 10 + 3 = 63, and step 63 falls on place 3
    // again. For ten draws the light goes to the first prize. The limits keep the light on the ten
    // places.
    rotatenum_ = laps * places + std::clamp(results.front().index, 1, places);
    curRotatenum_ = 1;
    counter_ = 0;
    phase_ = starting;
    openFrameEvent();
}

// The light moves slowly for some steps, then fast, and slowly again before the prize.
void DailyLotteryUI::onFrame(double) {
    constexpr int slowFrames = 15, fastFrames = 2, slowSteps = 6, quickFrames = 120;
    // In quick mode the counter stays a multiple of 120, which both 15 and 2 divide, so each frame
    // makes a step unless the phase changes.
    counter_ += isSelectAction_ ? quickFrames : 1;
    // curRotatenum_ is the number of the next step, so the light has made one step less. A change
    // of phase uses up its frame without a step.
    if (phase_ == starting && curRotatenum_ >= slowSteps) phase_ = running;
    else if (phase_ == running && curRotatenum_ >= rotatenum_ - slowSteps) phase_ = slowing;
    else if (phase_ == slowing && curRotatenum_ > rotatenum_) endOfSpin();
    else if (counter_ % (phase_ == running ? fastFrames : slowFrames) == 0) step();
}

void DailyLotteryUI::step() {
    constexpr float afterglow = 0.5f;
    // Turns the running number into a place: step 10 gives 10, step 11 gives 1 again and step 63
    // gives 3.
    int number = (curRotatenum_++ - 1) % places + 1;
    DisplayObject& place = *grld->getChild("grld" + std::to_string(number));
    roll->setVisible(true);
    roll->setPosition(place.getPosition() + Vec2{besidePlace, besidePlace});
    // In quick mode the light is back after ten frames, when the glow of the last lap may still be
    // fading; that fade would go on dimming the place.
    place.stopAllActions();
    place.setOpacity(255);
    place.runAction(engine::fadeOut(afterglow));
    audioEngineManager().playEffect("light_step");
}

void DailyLotteryUI::endOfSpin() {
    // A copy, because allowNextDraw() clears results_ while the prizes are still needed below. The
    // kind is read beforehand for the same reason.
    std::vector<LotteryResult> results = results_;
    const LotteryResult& first = results.front();
    bool isTen = kind_ == ten;
    audioEngineManager().playEffect("light_lands");
    auto cell = award->getChild<ItemGrid>("award" + std::to_string(first.index));
    // The icon flies only if the cell exists and there is a bag to fly to; the draw ends in either
    // case.
    if (DisplayObject* bag = cell ? bagInSight() : nullptr) {
        cell->setRealCnt(first.num * first.times);
        cell->moveIcon(*bag);
    }
    // Ends the draw before the next window opens, so that ten more draws from there are not
    // refused as under way.
    allowNextDraw();
    if (isTen) uiManager().openUI(Screen::DailyLotteryRewardUI, {results});
}

// ---- the latest winners

void DailyLotteryUI::resetRecords() {
    nextWinners_.clear();
    heldBack_.clear();
    isListFilled_ = false;
    isReleasing_ = false;
}

static std::string winnerText(const LotteryLog& log, const ItemRow& item) {
    // "S1.Bob" becomes "Bob". Without a dot, find() gives npos, and adding 1 wraps to 0, so the
    // whole name is kept.
    std::string name = log.name.substr(log.name.find('.') + 1);  // without the server's name
    Markup who =
        log.name == master().attributes().playerName ? getColorTxt({0x3f, 0xff, 0x7e}, name) : escapeMarkup(name);
    return richLang(LotteryText::lucky, who, Item::colorName(item.id, item.name), log.num);
}

namespace {
struct WinnerRow : Bound {
    Child<RichText> log{this, "log"};
};
}

void DailyLotteryUI::fillRecords(bool jumpToTop) {
    // Records of items that the table does not know are removed first, as at() below relies on
    // finding each item.
    std::erase_if(shown_, [](const LotteryLog& log) { return !conf::item_data().find(log.itemId); });
    if (shown_.size() > lotteryLogsKept) shown_.resize(lotteryLogsKept);
    noinfo->setVisible(shown_.empty());
    auto showRow = [](WinnerRow& row, const LotteryLog& log, int) {
        row.log->setString(winnerText(log, conf::item_data().at(log.itemId)));
    };
    fill(*itemlist, shown_, showRow, {.jumpToTop = jumpToTop, .onDone = [this] {
        // Winners that came while the list was being filled can now follow.
        isListFilled_ = true;
        releaseRecords();
    }});
}

void DailyLotteryUI::addRecordInfo(const std::vector<LotteryLog>& news) {
    // During a draw a new record may be the player's own and would give the prize away. Before the
    // list is filled, the panel's data would replace it.
    bool isHeldBack = isLottery() || !isListFilled_;
    for (const LotteryLog& log : news) (isHeldBack ? heldBack_ : nextWinners_).push_back(log);
    if (!isHeldBack) releaseRecords();
}

// The oldest winner appears first.
void DailyLotteryUI::releaseRecords() {
    if (!isListFilled_) return;
    // During a draw only the winners queued before it go on appearing.
    if (!isLottery()) {
        nextWinners_.insert(nextWinners_.end(), heldBack_.begin(), heldBack_.end());
        heldBack_.clear();
    }
    // Only one timer runs at a time. With an empty queue the flag is not touched, so the next
    // winner can start a timer.
    if (nextWinners_.empty() || std::exchange(isReleasing_, true)) return;
    after(betweenRecords, [this] { showNextRecord(); });
}

void DailyLotteryUI::showNextRecord() {
    isReleasing_ = false;
    // The queue may have been emptied by resetRecords() while the timer ran.
    if (nextWinners_.empty()) return;
    shown_.insert(shown_.begin(), nextWinners_.front());
    nextWinners_.pop_front();
    // Once filled, the list calls releaseRecords() again, which starts the timer for the next
    // winner until the queue is empty. The list is not moved to its top, so a player who has
    // scrolled down can read on.
    fillRecords(false);
}

// ---- ten at once

void DailyLotteryRewardUI::build() {
    confirm->getChild<Label>("confirmLabel")->setString(lang(LotteryText::confirm));
    tenmore->getChild<Label>("10moreLabel")->setString(lang(LotteryText::tenMore));
    confirm->onClick = [this] { closeUI(); };
    tenmore->onClick = [this] {
        // Closed first, since the new draw runs its light in the window below and opens this one
        // again at its end. If that window is gone, nothing is drawn.
        closeUI();
        DailyLottery::againDailyLottery();
    };
}

void DailyLotteryRewardUI::onShow(const LotteryResults& results) {
    // Fills the cells in the order of the draws, the first result in the first cell.
    showIn(cellsOf(*item, "item"), toAwards(results.list));
}
