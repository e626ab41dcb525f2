/*
 * Runs a light over the lit cells of a prize pyramid, slowly while idle and in a timed chase
 * during a draw. refreshView fills the cells and starts the idle walk; startRollReward sets ticks_
 * to 0, after which onFrame cuts time into fixed ticks, and tick() adjusts the wait that step()
 * returns. comeToRest ends the chase and leads to stopRollRewardAni. The light's cell is
 * firstCell_ plus scrollIndex_, so a change of level must adjust both.
 */
#include "modules/festivalGames/ui/PyramidUI.h"

#include "core/Client.h"
#include "core/dialogs/InfoTipsUI.h"
#include "modules/item/ui/ItemGrid.h"

static constexpr int levels = 5, cellsInAll = 25;
// From the base up the terraces have 9, 7, 5, 3 and 1 cells: level 1 lights cells 16 to 24, level
// 2 adds 9 to 15, and level 5 reaches cell 0. Entry 0 only pads the index.
static constexpr int LEVEL_LINE[] = {0, 16, 9, 4, 1, 0};  // [level]: the first cell of its terrace, from 0
static constexpr double tickSeconds = 0.01;
// NORMAL, FAST, SLOW: seconds per step of the light. ACCESS, WAIT: seconds until it is fast, and until it may slow
// down.
static constexpr double SCROLL_NORMAL_TIME = 0.5, SCROLL_FAST_TIME = 0.05, SCROLL_SLOW_TIME = 0.6,
                        SCROLL_ACCESS_TIME = 0.5, SCROLL_WAIT_TIME = 1;
static constexpr const char* lightPicture = "ui/festivalActivity/select.png";
static constexpr int lightBehindPrizes = -1;

static PyramidState& pyramidRecord() { return festivalGames().pyramid; }

void PyramidUI::build() {
    cells_ = cellsOf(*award, "award");
    light_ = Image::createWithFile("light", lightPicture);
    light_->setAnchorPoint({0.5f, 0.5f});
    light_->setVisible(false);
    award->addChild(light_, lightBehindPrizes);
    constexpr int textOne = 100831, textTen = 100832, textRecords = 100833, textRules = 100834;
    showCaption(*once, "rttxt", textOne);
    showCaption(*tenTimes, "rttxt", textTen);
    showCaption(*check, "txt", textRecords);
    wire({*once, *tenTimes, *check, *skip, *skipTick}, [] { network().sendMsg(CS_PYRAMID_RECORD{}); });
    help->onClick = [this] { showHelp(lang(GameText::help), lang(textRules), help.get()); };
}

void PyramidUI::addEvents() {
    listen<Event::PyramidData>(&PyramidUI::refreshView);
    listen<Event::PurseRefresh>(&PyramidUI::refreshCosts);
    openFrameEvent();
}

// ---- the page's data. While a draw runs, only the costs are updated.

void PyramidUI::refreshView() {
    constexpr int textRecharged = 100837, textRechargeMore = 100830, textSpent = 100838, textSpendMore = 100840;
    // A refresh in mid-draw would call startScrollAni, which sets ticks_ to -1 and clears the
    // marks, and so would break the draw off.
    if (!record().isRunning() || isDrawing()) return;
    const PyramidState& info = pyramidRecord();
    showPrizes(cells_, info.rewardList);
    bool byRecharge = info.chargeForFree > 0;
    accumulative->setString(byRecharge ? lang(textRecharged, info.pay) : lang(textSpent, info.cost));
    explain->setString(byRecharge ? lang(textRechargeMore, info.chargeForFree)
                                  : lang(textSpendMore, info.consumeForFree));
    refreshCosts();
    showLevel(info.level);
    startScrollAni();
    refreshRedDots();
}

void PyramidUI::refreshCosts() {
    const PyramidState& info = pyramidRecord();
    bool isFree = info.freeTime > 0;
    showPrice(*onenumber, info.oneGold, info.canPay(info.oneGold));
    showPrice(*number, info.priceOfTen(), info.canPay(info.priceOfTen()));
    one->setVisible(!isFree);
    free->setVisible(isFree);
    free->setString(lang(GameText::freeDraws, info.freeTime));
    for (Image* icon : {oneIcon.get(), tenIcon.get()}) icon->setSpriteFrameByName(info.moneyIcon());
}

void PyramidUI::rewardClosed() { refreshView(); }

// ---- the light's path

int PyramidUI::level() const {
    for (int level = levels; level > 1; --level) {
        if (pyramid->getChild("level" + std::to_string(level))->isVisible()) return level;
    }
    return 1;
}

void PyramidUI::showLevel(int level) {
    level = std::clamp(level, 1, levels);
    for (int i = 1; i <= levels; ++i) pyramid->getChild("level" + std::to_string(i))->setVisible(i <= level);
    int first = LEVEL_LINE[level];
    // From level 1 to 2 with the light at index 2, 2 + 16 - 9 gives index 9, and 9 + 9 is still
    // cell 18. If the pyramid shrinks and the light's cell goes dark, the sum is negative and the
    // light goes to index 0.
    scrollIndex_ = std::max(0, scrollIndex_ + firstCell_ - first);  // so that the light stays on its cell
    firstCell_ = first;
}

void PyramidUI::startScrollAni() {
    slowFlag_ = false;
    ticks_ = -1;
    scrollTime_ = SCROLL_NORMAL_TIME;
    clearMarks();
    walk_.start(scrollTime_, [this] { return step(); });
}

double PyramidUI::step() {
    scrollIndex_ = (scrollIndex_ + 1) % (cellsInAll - firstCell_);
    const Control& cell = *cells_[std::size_t(highlighted())];
    light_->setVisible(true);
    light_->setPosition(cell.getPosition() + Vec2{cell.getContentSize().width / 2, cell.getContentSize().height / 2});
    if (ticks_ >= 0) audioEngineManager().playEffect("light_step");
    return scrollTime_;
}

void PyramidUI::onFrame(double delay) {
    if (ticks_ < 0) return walk_.advance(delay);
    // Fixed ticks keep the speed curve the same at different frame rates: a frame of 0.05 seconds
    // runs about five. ticks_ is checked before each one because tick() can end the draw inside
    // the loop.
    for (untilTick_ -= delay; ticks_ >= 0 && untilTick_ <= 0; untilTick_ += tickSeconds) {
        walk_.advance(tickSeconds);
        tick();
    }
}

// ---- a draw

void PyramidUI::requestDraw(int count) {
    if (mayDrawOrSay()) ask(CS_LOTTERY{count});
}

void PyramidUI::startRollReward(const FestivalReward& reward) {
    unreached_ = reward.list;
    // A prize without a cell could never be reached, and the light would run until the time limit
    // in tick().
    std::erase_if(unreached_, [this](const GamePrize& prize) { return firstCellWith(prize) < 0; });
    if (skips() || unreached_.empty()) return stopRollRewardAni();
    std::ranges::stable_sort(unreached_, {}, &GamePrize::canUp);
    slowFlag_ = false;
    scrollTime_ = SCROLL_NORMAL_TIME;
    clearMarks();
    if (!walk_.isRunning()) walk_.start(0, [this] { return step(); });
    ticks_ = 0;
    untilTick_ = tickSeconds;
}

bool PyramidUI::shows(int cell, const GamePrize& prize) const {
    const std::vector<GamePrize>& list = record().rewardList;
    if (std::size_t(cell) >= list.size()) return false;
    return list[std::size_t(cell)].itemId == prize.itemId && list[std::size_t(cell)].cnt == prize.cnt;
}

int PyramidUI::firstCellWith(const GamePrize& prize) const {
    int found = -1;
    // Runs downwards so that the lowest lit cell wins, and an unlit one counts only if no lit cell
    // has the prize. With firstCell_ 16 and the prize in cells 3, 18 and 20, found becomes 20,
    // then 18, and cell 3 is turned down.
    for (int cell = cellsInAll - 1; cell >= 0; --cell) {
        if (shows(cell, prize) && (canBeLit(cell) || found < 0 || !canBeLit(found))) found = cell;
    }
    return found;
}

void PyramidUI::tick() {
    constexpr int longest = 3000;  // half a minute; a prize that isn't reached by then is no longer on the page
    // This is 0.45 / 50 = 0.009, so the wait falls from 0.5 to 0.05 within 50 ticks; the max below
    // holds it there for the one tick more that <= allows.
    constexpr double quicker = (SCROLL_NORMAL_TIME - SCROLL_FAST_TIME) / (SCROLL_ACCESS_TIME / tickSeconds);
    int now = ticks_++;
    if (now <= int(SCROLL_ACCESS_TIME / tickSeconds)) scrollTime_ = std::max(SCROLL_FAST_TIME, scrollTime_ - quicker);
    if (now > longest) return stopRollRewardAni();
    if (now < int(SCROLL_WAIT_TIME / tickSeconds)) return;
    // Asks the whole reward and not unreached_, which shrinks to one entry during a draw of ten.
    if (record().unshown && record().unshown->list.size() > 1) tickTenReward();
    else tickOneReward();
}

bool PyramidUI::checkRollCanSlow(int target) {
    constexpr int nearest = 6, farthest = 8;
    int way = target - highlighted();
    // The distance is counted in the light's direction: on level 1, from cell 22 to cell 19 it is
    // -3 + 9 = 6, near enough to slow down. Once set, slowFlag_ stays set while the light covers
    // the last steps.
    if (way < 0) way += cellsInAll - firstCell_;
    if (way >= nearest && way <= farthest) slowFlag_ = true;
    return slowFlag_;
}

void PyramidUI::tickOneReward() {
    constexpr double slower = (SCROLL_SLOW_TIME - SCROLL_FAST_TIME) / 100;
    const GamePrize prize = unreached_.front();
    if (!checkRollCanSlow(firstCellWith(prize))) return;
    scrollTime_ = std::min(SCROLL_SLOW_TIME, scrollTime_ + slower);
    // Compares the prize and not the target cell, so the light also stops on another cell with the
    // same item and count.
    if (!shows(highlighted(), prize)) return;
    if (prize.canUp > level()) showLevel(prize.canUp);
    comeToRest();
}

// Of the cells with drawn prizes, the one that the light reaches last.
int PyramidUI::lastToReach() const {
    int walk = cellsInAll - firstCell_;
    // Looks backwards from the light, since the cell just behind it is the farthest ahead: on
    // level 1 with index 2, cell 17 is tried first and is 8 steps away.
    for (int back = 1; back <= walk; ++back) {
        int cell = firstCell_ + (scrollIndex_ - back + walk) % walk;
        if (std::ranges::any_of(unreached_, [&](const GamePrize& prize) { return shows(cell, prize); })) return cell;
    }
    return highlighted();
}

void PyramidUI::tickTenReward() {
    constexpr double slower = (SCROLL_SLOW_TIME - SCROLL_FAST_TIME - 0.1) / 100;
    bool isLast = unreached_.size() == 1, canSlow = checkRollCanSlow(lastToReach());
    if (canSlow && isLast) scrollTime_ = std::min(SCROLL_SLOW_TIME, scrollTime_ + slower);
    auto reached = std::ranges::find_if(unreached_, [this](const GamePrize& prize) {
        // A prize may raise the pyramid by one terrace at most: on level 1, one with canUp 3 is
        // passed over until a prize with canUp 2 has raised it.
        return shows(highlighted(), prize) && prize.canUp <= level() + 1;
    });
    if (reached == unreached_.end()) return;
    GamePrize prize = *reached;
    unreached_.erase(reached);
    if (isLast) return comeToRest();
    mark(highlighted());
    audioEngineManager().playEffect("light_lands");
    if (prize.canUp <= level()) return;
    audioEngineManager().playEffect("pyramid_rises");
    showLevel(prize.canUp);
}

// The light pulses on the prize before the window with the prizes opens.
void PyramidUI::comeToRest() {
    using namespace engine;
    constexpr float beatSeconds = 0.15f, larger = 1.2f;
    // Comes before runAction, since it stops all of the light's actions; it also sets ticks_ to
    // -1, which ends the loop in onFrame.
    stopRoll();
    wasShown_ = true;
    audioEngineManager().playEffect("light_lands");
    auto beat = sequence(scaleTo(beatSeconds, larger), scaleTo(beatSeconds, 1));
    light_->runAction(sequence(repeat(beat, 2), call([this] { stopRollRewardAni(); })));
}

void PyramidUI::stopRoll() {
    walk_.stop();
    ticks_ = -1;
    scrollTime_ = SCROLL_NORMAL_TIME;
    light_->stopAllActions();
    // A draw cut short during the pulse would leave the light enlarged.
    light_->setScale(1);
}

// If the animation was skipped, marks all drawn prizes at once.
void PyramidUI::markResult(const FestivalReward& reward) {
    if (std::exchange(wasShown_, false)) return;
    audioEngineManager().playEffect("light_lands");
    light_->setVisible(false);
    clearMarks();
    for (const GamePrize& prize : reward.list) {
        if (int cell = firstCellWith(prize); cell >= 0) mark(cell);
    }
}

void PyramidUI::mark(int cell) {
    // Marks are reused: the first marksUsed_ images are in use, and a new one is made only when
    // all are.
    if (marksUsed_ == marks_.size()) {
        Ref<Image> made = Image::createWithFile("mark" + std::to_string(marks_.size()), lightPicture);
        made->setAnchorPoint({0.5f, 0.5f});
        award->addChild(made, lightBehindPrizes);
        marks_.push_back(made);
    }
    const Control& place = *cells_[std::size_t(cell)];
    Image& mark = *marks_[marksUsed_++];
    mark.setVisible(true);
    mark.setPosition(place.getPosition() + Vec2{place.getContentSize().width / 2, place.getContentSize().height / 2});
}

void PyramidUI::clearMarks() {
    for (const Ref<Image>& mark : marks_) mark->setVisible(false);
    marksUsed_ = 0;
}
