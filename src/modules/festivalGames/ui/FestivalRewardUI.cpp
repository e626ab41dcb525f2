/*
 * Shows the prizes of a finished draw, counts down to its own closing and offers the next draw.
 * onShow stores the reward in reward_, on which the other methods rely, and then fills the cells,
 * the lines below them and the gold counter. showLines also runs on later events, so it sets its
 * parts anew from the current record. A further draw goes through the shown GamePage, and closing
 * dispatches an event that this page listens for.
 */
#include "modules/festivalGames/ui/FestivalRewardUI.h"

#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "core/scene/MainScene.h"
#include "core/ui/Helpers.h"
#include "core/utils/Random.h"
#include "modules/festivalGames/ui/GamePage.h"
#include "modules/festivalGames/ui/PrizeMarks.h"
#include "modules/master/Bag.h"

static constexpr int textAgain = 130272, textTenMore = 130160, textExit = 130273, textCloses = 100572,
                     textInTheBag = 100854, textToTheTop = 100843, textRisen = 100842, textTryAgain = 100836,
                     textPaidFromNowOn = 50127006;
static constexpr int secondsOpen = 10;
static constexpr int ingotsInAll = 40;

void FestivalRewardUI::build() {
    won = LabelBMFont::createWithLabel(*won, "LuckyNumber");
    // Read before the icon is first moved. The gold counter takes its height from this place, so
    // repeated showings do not lift the icon further each time.
    wonIconPlace_ = wonIcon->getPosition();
    showCaption(*again, "again", textAgain);
    showCaption(*tenMore, "again", textTenMore);
    showCaption(*exit, "exit", textExit);
    // With the anchor in the middle, popIn scales each cell about its centre and not about a
    // corner.
    for (Control* cells : {once.get(), ten.get(), four.get()}) {
        cells->eachChild([](DisplayObject& cell) { cell.setAnchorPointInplace(0.5f, 0.5f); });
    }
    txtExit->setAnchorPointInplace(0.5f, 0);
    again->onClick = [this] { drawAgain(1); };
    tenMore->onClick = [this] { drawAgain(tenDraws); };
    exit->onClick = [this] { closeUI(); };
}

void FestivalRewardUI::onShow(const FestivalReward& reward) {
    // The window can be shown again while it is open. The ingot rain runs as an action on this
    // panel, and the last reward's rain would go on beside the new one.
    stopAllActions();
    reward_ = reward;
    ++timesShown_;
    for (Button* next : {again.get(), tenMore.get()})
        setTapTarget(*next, timesShown_);  // quick taps pay for one draw only
    showCells();
    showLines();
    showGoldFromPool();
    listen<Event::SearchGoldPanelData, Event::LuckyTurnplatePanelData, Event::PurseRefresh>(
        &FestivalRewardUI::showLines);
    txtExit->setString("");
    // The text shows one less than what is left: at 11 it reads 10, at 1 it reads 0, and at 0 the
    // window closes.
    setCountdown(*txtExit, secondsOpen + 1, [this](int left) {
        if (left == 0) closeUI();
        else txtExit->setString(lang(textCloses, left - 1));
    });
    audioEngineManager().playEffect("draw_won");
}

void FestivalRewardUI::onHide() {
    // The ingots hang in the main scene's effect layer, not under this window, so they have to be
    // removed one by one.
    for (const Ref<DisplayObject>& ingot : ingots_) ingot->removeFromParent();
    ingots_.clear();
    eventBus().dispatch(Event::CloseFestivalRewardUI{reward_.game});
}

// Draws as if the page's own button had been tapped.
void FestivalRewardUI::drawAgain(int count) {
    GamePage* page = festivalGames().shownPage.get();
    // The page may have been hidden, or replaced by another game's, while this window stood open.
    // Then there is nothing to draw on.
    if (!page || page->game() != reward_.game) return closeUI();
    // The first draw that costs gold needs a tap after a pause. After it, quick taps may pay, too.
    bool costsGold = onegold->isVisible() || gold->isVisible();
    // The price lines are hidden for a draw that is free or paid with medals, so their visibility
    // tells whether gold is due. Such a draw also resets hasPaid_, and the next one for gold needs
    // a pause again.
    if (costsGold && !hasPaid_ && mainScene().isTappingFast()) return refuse(textPaidFromNowOn);
    hasPaid_ = costsGold;
    if (count == 1) page->useOneLottery();
    else page->useTenLottery();
}

// ---- the prizes

static void popIn(DisplayObject& cell, int number) {
    using namespace engine;
    constexpr float step = 0.1f;
    // Cells are reused, and one may still be in the animation of the last showing. The cell stays
    // hidden while it waits for its turn: the third waits 0.2 seconds, appears at double size,
    // shrinks to normal within 0.2 seconds and swells once more to 1.2.
    cell.stopAllActions();
    cell.setVisible(false);
    cell.runAction(sequence(delay(step * float(number - 1)), show(), scaleTo(0, 2), scaleTo(2 * step, 1),
                            scaleTo(step, 1.2f), scaleTo(step, 1)));
}

void FestivalRewardUI::showCells() {
    bool isEggs = reward_.game == FestivalGame::eggs;
    // Eggs use their own grid whatever the number of prizes. For the other games a single prize
    // goes to once, and more than one to ten.
    bool isTen = !isEggs && reward_.list.size() > 1;
    once->setVisible(!isEggs && !isTen);
    ten->setVisible(isTen);
    four->setVisible(isEggs);
    constexpr float gap = 16;
    ItemCells shown = showPrizes(cellsOf(isEggs ? *four : isTen ? *ten : *once, "grid"), reward_.list);
    if (isEggs) centre(shown, gap);
    for (std::size_t i = 0; i < shown.size(); ++i) popIn(*shown[i], int(i) + 1);
}

// ---- the lines below them

void FestivalRewardUI::showLines() {
    const FestivalGameState& record = festivalGames().of(reward_.game);
    GamePage* page = festivalGames().shownPage.get();
    bool isEggs = reward_.game == FestivalGame::eggs, isTen = reward_.list.size() > 1;
    bool canGoOn = !isEggs && page && page->game() == reward_.game;
    // Free draws must cover the whole set: a single draw is free from one on, a set only from
    // tenDraws on.
    bool isFree = record.freeTime >= (isTen ? tenDraws : 1);
    again->setVisible(canGoOn && !isTen);
    tenMore->setVisible(canGoOn && isTen);
    // Without a button for the next draw beside it, exit moves to the middle: a parent 600 wide
    // and a button 200 wide put it at 200. The countdown text follows to the button's centre.
    float room = exit->getParent()->getContentSize().width - exit->getContentSize().width;
    exit->setPositionX(canGoOn ? exit->home().x : room / 2);
    txtExit->setPositionX(exit->getPositionX() + exit->getContentSize().width / 2);
    onegold->setVisible(canGoOn && !isTen && !isFree);
    gold->setVisible(canGoOn && isTen && !isFree);
    free->setVisible(canGoOn && isFree);
    free->setString(lang(GameText::freeDraws, record.freeTime));
    // Hidden on each run, because showMedals only turns it on. That call also hides price lines
    // set above, so it has to come after them.
    token->setVisible(false);
    showPrice(*oneGoldText, record.oneGold, record.canPay(record.oneGold));
    showPrice(*goldText, record.priceOfTen(), record.canPay(record.priceOfTen()));
    for (Image* icon : {oneGoldIcon.get(), goldIcon.get()}) icon->setSpriteFrameByName(record.moneyIcon());
    tips2->setString(lang(textInTheBag));
    if (reward_.game == FestivalGame::pyramid) showPyramidTip();
    if (reward_.game == FestivalGame::wheel && canGoOn && !isFree) showMedals();
}

void FestivalRewardUI::showPyramidTip() {
    // A set, so prizes with the same canUp count as one rise. Values 2, 2 and 3 make two rises: at
    // pyramid level 3 that leaves 1 before the draw and gives textRisen, at level 2 it leaves 0
    // and gives textToTheTop.
    std::set<int> risen;
    for (const GamePrize& prize : reward_.list) {
        if (prize.canUp != 0) risen.insert(prize.canUp);
    }
    int before = festivalGames().pyramid.level - int(risen.size());
    tips2->setString(lang(before <= 0 ? textToTheTop : !risen.empty() ? textRisen : textTryAgain));
}

void FestivalRewardUI::showMedals() {
    std::int64_t medals = Bag::getCntByItemTId(wheelMedal);
    int needed = festivalGames().wheel.paidDraws(reward_.list.size() > 1 ? tenDraws : 1);
    // Medals count only if they cover all the paid draws. Otherwise the price lines from showLines
    // stay as they are.
    if (medals < needed) return;
    token->setVisible(true);
    onegold->setVisible(false);
    gold->setVisible(false);
    tokenText->setString(std::to_string(medals) + "/" + std::to_string(needed));
    tokenText->setFontColor({0, 255, 0});
}

// ---- gold from the wheel's pool: a counter and a rain of ingots

void FestivalRewardUI::showGoldFromPool() {
    constexpr float countSeconds = 0.5f, iconLift = 5, secondsPerIngot = 0.1f;
    getmoney->setVisible(reward_.rewardGold > 0);
    if (reward_.rewardGold <= 0) return;
    wonIcon->setSpriteFrameByName(festivalGames().wheel.moneyIcon());
    FestivalInterface::playScrollNumAni(*won, 0, double(reward_.rewardGold), countSeconds, [this] {
        wonIcon->setPosition(won->getPositionX() - wonIcon->getContentSize().width - 8, wonIconPlace_.y + iconLift);
    });
    audioEngineManager().playEffect("gold_rain");
    // One ingot each 0.1 seconds makes 40 in 4 seconds. A fall takes 3 seconds, so the last ones
    // can reuse images that have already landed.
    runAction(engine::repeat(engine::sequence(engine::delay(secondsPerIngot), engine::call([this] { dropIngot(); })),
                             ingotsInAll));
}

void FestivalRewardUI::dropIngot() {
    constexpr float fallSeconds = 3, scale = 1.5f, below = 30, drift = 50, maxDegrees = 1080;
    // An ingot hides itself at the end of its fall, so an invisible one is free to fall again. A
    // new image is made only while all others are still falling.
    auto resting = std::ranges::find_if(ingots_, [](const auto& ingot) { return !ingot->isVisible(); });
    if (resting == ingots_.end()) {
        std::string name = "goldImg" + std::to_string(ingots_.size() + 1);
        std::string file = "ui/yuanbao/yuanbao" + std::to_string(dice().between(1, 10)) + ".png";
        Ref<Image> made = Image::createWithFile(name, file);
        made->setAnchorPoint({0.5f, 0.5f});
        made->setScale(scale);
        mainScene().uiEffectLayer().addChild(made);
        ingots_.push_back(made);
        // push_back may move the vector's storage, which would leave the old iterator invalid.
        resting = std::prev(ingots_.end());
    }
    using namespace engine;
    DisplayObject& ingot = **resting;
    Size window = stage().winSize();
    Vec2 from{float(dice().between(1, int(window.width))), window.height};
    ingot.setVisible(true);
    ingot.setPosition(from);
    ingot.setRotation(0);
    // The fall ends 30 below the window's lower edge, so that the ingot is out of sight before it
    // hides, and up to 50 to either side of its start.
    Vec2 to{from.x + float(dice().between(-int(drift), int(drift))), -below};
    ingot.runAction(
        sequence(together(moveTo(fallSeconds, to), rotateBy(fallSeconds, maxDegrees * float(dice().between(-1, 1)))),
                 engine::hide()));
}
