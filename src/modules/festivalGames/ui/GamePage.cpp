/*
 * Takes a draw from the request to the reward window, and holds what the game pages share: prices,
 * prize cells, boxes and their bar. state_ goes from none to asked in awaitAnswer, to rolling when
 * the answer brings a reward, and back to none in stopRollRewardAni, which opens the reward
 * window. Until then the reward waits in the record's unshown, outside the page. The boxes and the
 * bar read the game's record anew on each refresh.
 */
#include "modules/festivalGames/ui/GamePage.h"

#include "core/Client.h"
#include "core/SystemEvents.h"
#include "core/dialogs/Offline.h"
#include "core/frames/TabFrame.h"
#include "core/ui/Effects.h"
#include "core/ui/HeldGains.h"
#include "core/ui/Helpers.h"
#include "core/ui/Motions.h"
#include "modules/festivalActivity/FestivalTabs.h"
#include "modules/festivalGames/ui/PrizeMarks.h"
#include "modules/item/Award.h"

static constexpr double maxWait = 10;  // seconds for an answer
static constexpr Color enoughInk{0, 255, 0}, tooLittleInk{255, 0, 0};

// ---- the course of a draw

void GamePage::onShow() {
    festivalGames().shownPage = this;
    state_ = none;
    listen(&GamePage::onAnswer);
    listen(&GamePage::onRecords);
    listen<Event::Disconnect>(&GamePage::allowNextDraw);
    addEvents();
    listen<Event::CloseFestivalRewardUI>([this](const Event::CloseFestivalRewardUI& closed) {
        // The event also comes from other games' rewards, and the window may close when the next
        // draw is already under way. Neither may count as the end of this page's draw.
        if (closed.game == game_ && !isDrawing()) rewardClosed();
    });
    // A reward can be left over from a draw whose page was hidden before its roll had ended. It is
    // shown now, without a roll.
    if (record().unshown) stopRollRewardAni();
    refreshView();
    showTimeLeft();
    every(1, [this] { showTimeLeft(); });
    holdBackGains(*this, [this] { return isDrawing(); });
    festivals().setFirstShowDone(keyOf(game_));
    refreshRedDots();
}

void GamePage::onHide() {
    // Another page may already have entered itself in its own onShow, and clearing the pointer
    // would then lose that page.
    if (festivalGames().shownPage.get() == this) festivalGames().shownPage = nullptr;
    if (!endsByItself()) stopRoll();
    state_ = none;
}

// A game that is not running is turned down without a message here, a draw under way with one. The
// last test is left to sayIfOffline.
bool GamePage::mayDrawOrSay() {
    if (!record().isRunning()) return false;
    if (isDrawing()) {
        refuse(GameText::underWay);
        return false;
    }
    return !sayIfOffline();
}

void GamePage::awaitAnswer() {
    state_ = asked;
    // An answer does not cancel this timer, so it compares numbers. If request 1 is answered and
    // request 2 starts after 8 seconds, the timer of request 1 fires at 10, finds number 2 and
    // does nothing.
    after(maxWait, [this, request = ++requestNumber_] {
        if (request == requestNumber_) allowNextDraw();
    });
}

void GamePage::allowNextDraw() {
    // A disconnect or a late timer may come while the prizes are rolling or when nothing was
    // asked. Only a request still waiting is given up.
    if (state_ != asked) return;
    state_ = none;
    skipAniFlagOut_ = false;
    refused();
}

void GamePage::onAnswer(const Event::FestivalRewardData& answer) {
    if (answer.game != game_) return;
    if (!record().unshown) return allowNextDraw();
    // Set before the roll starts: if a roll ended at once, writing rolling after it would block
    // further draws.
    state_ = rolling;
    startRollReward(*record().unshown);
}

void GamePage::stopRollRewardAni() {
    stopRoll();
    state_ = none;
    skipAniFlagOut_ = false;
    // Taking the reward out of the record makes a second call return early, so one draw opens one
    // window.
    std::optional<FestivalReward> reward = std::exchange(record().unshown, {});
    if (!reward) return;
    markResult(*reward);
    reportShown();
    uiManager().openUI(Screen::FestivalRewardUI, std::move(*reward));
}

void GamePage::drawAgain(int count) {
    if (isDrawing()) return refuse(GameText::underWay);
    requestDraw(count);
    // A request that was turned down leaves no draw under way, and the flag must not stay set for
    // a later one.
    skipAniFlagOut_ = isDrawing();
}

void GamePage::wire(const Buttons& buttons, Call<void()> askForRecords) {
    buttons.one.onClick = [this] { requestDraw(1); };
    buttons.tenDraws.onClick = [this] { requestDraw(tenDraws); };
    // The window opens at once, still empty, and the answer fills it through onRecords.
    buttons.records.onClick = [askForRecords] {
        uiManager().openUI(Screen::FestivalRecordUI, {.isAsked = true});
        askForRecords();
    };
    buttons.skip.getChild<Label>("txt")->setString(lang(GameText::skip));
    buttons.tick.setVisible(skipsAlways());
    onTap(buttons.skip, [this, &tick = buttons.tick] {
        toggleSkip();
        tick.setVisible(skipsAlways());
    });
}

void GamePage::toggleSkip() {
    // erase returns how many entries it removed, so 0 means the game was not in the set and is
    // added. A roll on the screen ends at once, whichever way the switch went.
    if (!festivalGames().withoutAnimation.erase(game_)) festivalGames().withoutAnimation.insert(game_);
    if (isRolling()) stopRollRewardAni();
}

// ---- what the games share

void GamePage::refreshRedDots() { eventBus().dispatch(Event::UpdateFrameSmallRedDot{}); }

void GamePage::onRecords(const Event::FestivalRecordData& records) {
    // If the player has closed the window before the answer comes, the records are dropped and do
    // not open it again.
    if (uiManager().isUIOpened(Screen::FestivalRecordUI)) uiManager().openUI(Screen::FestivalRecordUI, {records.list});
}

void showPrice(Label& label, std::int64_t price, bool enough) {
    label.setString(price);
    label.setFontColor(enough ? enoughInk : tooLittleInk);
}

void GamePage::showTimeLeft() const {
    double seconds = double(festivals().endTime(keyOf(game_)) - gameClock().getServerTime().seconds);
    // After the end the difference is negative, and the clamp makes the text read zero.
    Time::DHMS left = Time::getDHMSByTime(std::max(0., seconds));
    time->setString(lang(GameText::timeLeft, left.days, left.hours, left.minutes));
}

ItemCells showPrizes(const ItemCells& cells, const std::vector<GamePrize>& prizes) {
    constexpr int textRises = 50127005;
    ItemCells filled = showIn(cells, toAwards(prizes));
    for (std::size_t i = 0; i < filled.size(); ++i) {
        if (prizes[i].canUp > 1) filled[i]->setRightTopLabel(lang(textRises));
        // The amount is a share here, so a cnt of 20 reads 20% in place of a plain number.
        if (prizes[i].awardType != 0) filled[i]->setCnt(std::to_string(prizes[i].cnt) + "%");  // of the wheel's pool
        // Cells are reused between showings, so a mark from an earlier prize has to be taken off
        // as well.
        if (prizes[i].isBest) FestivalInterface::createBestMark(*filled[i]);
        else FestivalInterface::removeBestMark(*filled[i]);
    }
    return filled;
}

void showCaption(Button& button, const char* label, int text) { button.getChild<Label>(label)->setString(lang(text)); }

// The layer covers the page's whole area and starts hidden, so it takes effect only once the
// caller makes it visible.
Ref<Control> addTouchLayer(Panel& page, Call<void()> touched) {
    constexpr int aboveAll = 101;
    Ref<Control> layer = create<Control>(nullptr);
    layer->setName("ClickLayer");
    layer->setContentSize(page.getContentSize());
    layer->touchEnabled = true;
    layer->setVisible(false);
    page.addChild(layer, aboveAll);
    bindClickEvent(*layer, [touched](const TouchRecord&) { touched(); });
    return layer;
}

void shakeAni(DisplayObject& node, float period) {
    using namespace engine;
    constexpr float turn = 0.2f, degrees = 10;
    node.stopAllActions();
    node.setRotation(0);
    // The three turns are part of the period: with 5 seconds the node rests for 4.4 and swings for
    // 0.6. The period must not be below 0.6, or the rest would be negative. The delay before the
    // loop puts the first swing a full period after the start.
    auto shake =
        sequence(delay(period - 3 * turn), rotateTo(turn, degrees), rotateTo(turn, -degrees), rotateTo(turn, 0));
    node.runAction(sequence(delay(3 * turn), repeatForever(shake)));
}

void stopShaking(DisplayObject& node) {
    node.stopAllActions();
    node.setRotation(0);
}

// ---- boxes

void GameBoxes::build(Control& group, FestivalGame game) {
    constexpr int count = 5;
    game_ = game;
    for (int i = 1; i <= count; ++i) {
        auto& node = *group.getChild<Control>("chest" + std::to_string(i));
        Box& box = rowOf<Box>(node);
        for (DisplayObject* part : {box.notget.get(), box.glow.get()}) part->setAnchorPointInplace(0.5f, 0.5f);
        // boxTime is read at the tap through the reference, because refresh sets it later and may
        // change it. The Box must therefore outlive this handler.
        onTap(node, [this, &box] {
            if (festivalGames().of(game_).isRunning()) uiManager().openUI(Screen::ChestRewardUI, {game_, box.boxTime});
        });
        boxes_.push_back(&box);
    }
}

void GameBoxes::refresh() {
    constexpr float period = 5, turn = 9;
    constexpr int readyEffect = 71019;
    constexpr const char* boxReward = "boxReward";
    const FestivalGameState& record = festivalGames().of(game_);
    for (std::size_t i = 0; i < boxes_.size(); ++i) {
        Box& node = *boxes_[i];
        bool exists = i < record.boxList.size();
        node.all->setVisible(exists);
        if (!exists) continue;
        // boxList runs from the most draws to the fewest, the nodes the other way. With four
        // boxes, chest1 shows entry 3, chest4 shows entry 0 and chest5 is hidden.
        const GameBox& box = record.boxList[record.boxList.size() - 1 - i];
        bool taken = record.isTaken(box), ready = record.isReached(box) && !taken;
        node.boxTime = box.boxTime;
        node.lbl->setString(box.boxTime);
        node.canget->setVisible(taken);
        node.notget->setVisible(!taken);
        node.got->setVisible(taken);
        // The visibility of collect still tells whether the box was ready at the last refresh, so
        // the motions start or stop only on a change and do not jump back on each refresh. This is
        // why collect is updated at the end of the loop.
        if (node.collect->isVisible() != ready) {
            if (ready) shakeAni(*node.notget, period);
            else stopShaking(*node.notget);
            node.glow->stopAllActions();
            if (ready) rotate(*node.glow, turn);
        }
        node.glow->setVisible(ready);
        if (ready && !node.all->getChild(boxReward))
            createEffect(*node.all, readyEffect, boxReward, Loop::yes)->setZOrder(-1);
        if (!ready) node.all->removeChildByName(boxReward);
        node.collect->setVisible(ready);
    }
}

// Each stretch between boxes fills an equal share of the bar, however many draws it spans. With
// boxes at 10, 20 and 50 and a count of 35, two of three stretches are full and the third is half
// done, which gives 83.3 from the start. Counted from the first box there are two stretches, and
// the result is 75.
double boxPercent(const FestivalGameState& record, BoxBar begin) {
    const bool fromFirst = begin == BoxBar::fromFirstBox;
    const auto& list = record.boxList;
    if (list.empty()) return 0;
    int before = fromFirst ? list.back().boxTime : 0;
    std::size_t stretches = list.size() - (fromFirst ? 1 : 0);
    // A single box counted from the first leaves no stretch to share the bar among, so the result
    // is 0.
    if (stretches == 0 || record.lotteryTime <= before) return 0;
    double share = 100. / double(stretches), sum = 0;
    for (std::size_t i = stretches; i-- > 0;) {
        int next = list[i].boxTime;
        if (record.lotteryTime < next) return sum + share * (record.lotteryTime - before) / std::max(1, next - before);
        sum += share;
        before = next;
    }
    return 100;
}

// ---- the right side

void BoxColumn::build(Control& column, FestivalGame game) {
    bind(column, column.getName());
    game_ = game;
    boxes_.build(*chestGroup, game);
    // The bar changes in height alone and grows from its lower edge, which the climbing light in
    // refresh relies on.
    progessBar->setBarChangeRate({0, 1});
    progessBar->setMidpoint({0, 0});
    progessBar->setPercent(0);
    light->setAnchorPointInplace(0.5f, 0.5f);
    // Read before the light first moves, as refresh measures its later heights from here.
    lightStartY_ = light->getPositionY();
    lotteryTimes->setString("");  // empty until the server has sent the number
}

void BoxColumn::refresh() {
    constexpr float pause = 0.5f, seconds = 0.6f;
    lotteryTimes->setString(lang(GameText::draws, festivalGames().of(game_).lotteryTime));
    boxes_.refresh();
    light->stopAllActions();
    light->delayCall([this] {
        // Read when the pause is over, so draws counted meanwhile are included. Bar and light move
        // for the same time and stay level: at 50 percent of a bar 400 high, the light ends 200
        // above its start.
        double percent = boxPercent(festivalGames().of(game_), BoxBar::fromStart);
        progessBar->progressTo(seconds, percent);
        float top = lightStartY_ + progessBar->getContentSize().height * float(percent) / 100;
        light->runAction(engine::moveTo(seconds, {light->getPositionX(), top}));
    }, pause);
}

void Steps::advance(double seconds) {
    if (!step_) return;
    due_ -= seconds;
    // A long frame may run several steps: with 0.1 due, steps of 0.1 and 0.25 seconds passed, two
    // steps run and 0.05 is left until the next. step_ is tested again because a step may clear
    // it, and the small tolerance absorbs rounding.
    while (step_ && due_ <= 1e-9) {
        double next = step_();
        // A step returns the seconds until the next one, and zero or less ends the run. Without
        // this the loop might not end.
        if (next <= 0) return stop();
        due_ += next;
    }
}
