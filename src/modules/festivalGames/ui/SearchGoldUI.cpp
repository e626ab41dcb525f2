/*
 * Lights up places in a ring of prizes, either as an idle walk or as a draw that slows down and
 * marks what was won. Both modes run on steps_ and move scrollIndex_, so a draw begins where the
 * idle light was. refreshView fills the places; requestDraw sends the request, startRollReward
 * sets up the chase, rollStep and slowDown move state_ from fast to slowing to stop, and
 * stopRollRewardAni ends it. rewardClosed then goes back to the idle walk.
 */
#include "modules/festivalGames/ui/SearchGoldUI.h"

#include "core/Client.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/ui/Helpers.h"
#include "core/ui/Purse.h"
#include "core/utils/SharedTexts.h"

static constexpr int placesInAll = 16;

static DiggingState& diggingRecord() { return festivalGames().digging; }

void SearchGoldUI::build() {
    // next() divides by the size of places_, so the list must be filled before a light can move.
    for (int i = 1; i <= placesInAll; ++i)
        places_.push_back(&rowOf<Place>(*goods->getChild("common" + std::to_string(i))));
    column_.build(*right, game_);
    showCaption(*one, "one", GameText::one);
    showCaption(*ten, "ten", GameText::ten);
    showCaption(*check, "record", GameText::records);
    wire({*one, *ten, *check, *skip, *tick}, [] { network().sendMsg(CS_SEARCHGOLD_LOGS{}); });
    help->onClick = [this] {
        constexpr int textRules = 133219;
        const DiggingState& info = diggingRecord();
        showHelp(lang(GameText::help), lang(textRules, info.consumeForFree, info.dayFreeTime), help.get());
    };
}

void SearchGoldUI::addEvents() {
    listen<Event::SearchGoldPanelData>(&SearchGoldUI::refreshSearchGoldPanel);
    listen<Event::PurseRefresh>(&SearchGoldUI::refreshCostTypeView);
    openFrameEvent();
}

// ---- the page's data

void SearchGoldUI::refreshView() {
    constexpr int textSpendMore = 133221;
    if (!record().isRunning()) return;
    const DiggingState& info = diggingRecord();
    for (std::size_t i = 0; i < places_.size(); ++i) {
        Place& place = *places_[i];
        place.all->setVisible(i < info.rewardList.size());
        if (!place.all->isVisible()) continue;
        const GamePrize& prize = info.rewardList[i];
        place.rewardId = prize.awardId;
        showPrizes({place.good.get()}, {prize});
    }
    tips->setString(lang(textSpendMore, info.consumeForFree));
    refreshCostTypeView();
    network().sendMsg(CS_SEARCHGOLD_PANEL{});
    normalScroll();
}

void SearchGoldUI::refreshSearchGoldPanel() {
    refreshCostTypeView();
    column_.refresh();
    refreshRedDots();
}

void SearchGoldUI::refreshCostTypeView() {
    const DiggingState& info = diggingRecord();
    std::int64_t gold = purse().amount("gold");  // decides the prices' colours, even if the game takes bound gold
    showPrice(*onePrice, info.oneGold, gold >= info.oneGold);
    showPrice(*tenPrice, info.priceOfTen(), gold >= info.priceOfTen());
    for (Image* icon : {oneIcon.get(), tenIcon.get()}) icon->setSpriteFrameByName(info.moneyIcon());
    freeTime->setString(lang(GameText::freeDraws, info.freeTime));
    freeTime->setVisible(info.freeTime > 0);
    oneMoney->setVisible(info.freeTime <= 0);
}

void SearchGoldUI::rewardClosed() {
    refreshCostTypeView();
    normalScroll();
}

// ---- without a draw the light moves by one prize a second

void SearchGoldUI::normalScroll() {
    random->setVisible(true);
    award->setVisible(false);
    for (Place* place : places_) {
        place->selected = false;
        // The prize marked last stays lit until the light passes it. The test against 0 keeps
        // places whose rewardId was never set from matching before the first draw.
        place->select->setVisible(place->rewardId == lastSelect_ && lastSelect_ != 0);
    }
    constexpr double secondsPerStep = 1;
    steps_.start(secondsPerStep, [this] {
        // Fifteen steps forward are one step back: from place 0 this is place 15.
        place(next(scrollIndex_, placesInAll - 1)).select->setVisible(false);
        place(scrollIndex_).select->setVisible(true);
        scrollIndex_ = next(scrollIndex_);
        return secondsPerStep;
    });
}

// ---- a draw

bool SearchGoldUI::enoughGold(int count) const {
    const DiggingState& info = diggingRecord();
    // Free draws count only if they cover the whole request: with 3 left, ten draws need the full
    // price of ten.
    return info.freeTime >= count || info.canPay(count == 1 ? info.oneGold : info.priceOfTen());
}

void SearchGoldUI::requestDraw(int count) {
    if (!mayDrawOrSay()) return;
    if (!enoughGold(count)) return refuse(texts::noGold);
    ask(CS_SEARCHGOLD_RANDOM{count});
}

void SearchGoldUI::reportShown() { network().sendMsg(CS_SEARCHGOLD_AWARD{}); }

void SearchGoldUI::startRollReward(const FestivalReward& reward) {
    constexpr double firstDelay = 0.1, firstMore = 0.01;
    if (skips() || reward.list.empty()) return stopRollRewardAni();
    state_ = SCROLL_STATE_FASTROLLING;
    delay_ = firstDelay;
    more_ = firstMore;
    stepsMade_ = 0;
    lastDrawn_ = reward.list.back().awardId;
    remaining_.clear();
    for (const GamePrize& prize : reward.list) remaining_.push_back(prize.awardId);
    steps_.start(delay_, [this] { return rollStep(); });
}

void SearchGoldUI::showInCore(const Place& place) {
    random->setVisible(false);
    award->setVisible(true);
    award->show(place.good->shown());
}

double SearchGoldUI::rollStep() {
    constexpr int SCROLL_ONE_WAITTIME = 50;  // steps before the light may slow down
    constexpr float pause = 0.5f;
    Place& here = place(scrollIndex_);
    Place& before = place(next(scrollIndex_, placesInAll - 1));
    here.select->setVisible(true);
    if (!before.selected) before.select->setVisible(false);
    showInCore(here);
    // Slowing starts one place past the final prize, so that a full lap follows: if that prize is
    // at place 4, the lap begins at 5 and reaches 4 on its sixteenth step, after the other drawn
    // prizes.
    bool isPast = place(next(scrollIndex_, placesInAll - 1)).rewardId == lastDrawn_;
    if (state_ == SCROLL_STATE_FASTROLLING && stepsMade_ >= SCROLL_ONE_WAITTIME && isPast)
        state_ = SCROLL_STATE_SLOWING;
    audioEngineManager().playEffect("light_step");
    // Runs in the same step that begins the slowing, as the place under the light already belongs
    // to the lap.
    if (state_ == SCROLL_STATE_SLOWING) slowDown();
    ++stepsMade_;
    if (state_ == SCROLL_STATE_STOP) {
        delayCall([this] { stopRollRewardAni(); }, pause);
        // scrollIndex_ isn't moved on, so the idle walk later starts from the place of the last
        // prize.
        return 0;
    }
    scrollIndex_ = next(scrollIndex_);
    return delay_;
}

// Slows the light down on its last lap, and marks the drawn prizes. A prize drawn twice is marked once.
void SearchGoldUI::slowDown() {
    constexpr double maxDelay = 0.5, growth = 1.1;
    // With 0.1 and 0.01 at the start, the waits are 0.11, 0.121, 0.1331 and so on, about 0.46
    // seconds on the sixteenth step, just under the limit.
    delay_ = std::min(maxDelay, delay_ + more_);
    more_ *= growth;
    Place& here = place(scrollIndex_);
    // Removes every copy of the id; a leftover copy would send the light round for another lap.
    if (std::erase(remaining_, here.rewardId) == 0) return;
    here.selected = true;
    lastSelect_ = here.rewardId;
    audioEngineManager().playEffect("light_lands");
    if (remaining_.empty()) state_ = SCROLL_STATE_STOP;
}

void SearchGoldUI::stopRoll() {
    stopAllActions();
    steps_.stop();
    state_ = SCROLL_STATE_FASTROLLING;
}
