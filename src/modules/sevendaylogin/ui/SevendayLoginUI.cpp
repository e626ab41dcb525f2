/*
 * Shows the login days on four reused cards and turns them as a ring. A card is drawn at its place
 * plus turned_, in card distances. A turn runs from prepareSpare() through moveItemsToDest() to
 * arrive(), which shifts the places and chooses the new day; until then isMoving_ and turned_ hold
 * off another turn. A claim only sends a request: the screen changes when the server's list
 * reaches sevenDays() and its events call flyAwardsIcon() and autoSelectDay().
 */
#include "modules/sevendaylogin/ui/SevendayLoginUI.h"

#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/base/TapMeaning.h"
#include "core/ui/Effects.h"
#include "core/ui/Motions.h"
#include "core/ui/SharedEffects.h"
#include "modules/item/Tips.h"
#include "modules/master/Master.h"
#include "protocol/LoginProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/view/FigurePortrait.h"

static constexpr int LANG_TIPS = 50152001;
static constexpr float ITEM_DELAY = 0.05f, ITEM_DELAY_FADE_TO_1 = 0.2f, SHOW_MODEL_FADE_IN_TIME = 0.3f;
static constexpr float MOVE_TOTAL_TIME = 0.4f, CLICK_DIR_ACC_RATIO = 0.8f;  // a tap turns the ring faster
static constexpr float JUDEG_RATIO = 0.5f;  // in card distances: a longer swipe turns the ring
static constexpr float smallScale = 0.72f, spareScale = 0.5f;
static constexpr Color plainInk{255, 242, 152}, takenInk{142, 138, 127};

// One card of the ring. Its place is counted from the middle, negative to the left, and stays a
// whole number even while the ring is turning.
struct SevendayLoginUI::Card : Bound {
    Child<Control> card{this, "."}, show{this, "show"};
    Child<Image> gift{this, "show/gift"}, dayflag{this, "dayflag"};
    Child<Label> desc{this, "desc"};
    Child<DisplayObject> gotflag{this, "gotflag"};
    int place = 0, day = 0;
};

void SevendayLoginUI::build() {
    for (const char* name : {"bigitem", "smallitemleft", "smallitemright", "smallitemanother"}) {
        auto& node = *middle->getChild<Control>(name);
        Card& card = rowOf<Card>(node);
        node.touchChildren = false;
        node.touchParent = true;  // the parent handles swipes
        bindClickEvent(node, [this, &card](const TouchRecord&) {
            // hasSwiped_ stays set until the next touch begins, so lifting the finger after a
            // swipe doesn't count as a tap on the card.
            if (isMoving_ || turned_ != 0 || hasSwiped_) return;
            // The right neighbour, at place 1, calls turn(-1), which brings it to place 0.
            if (card.place == 0) onBigIconTouchHandler();
            else turn(-card.place);
        });
        cards_.push_back(&card);
    }
    middle->on<Event::TouchEvent>([this](const Event::TouchEvent& event) { onScrollItem(event.touch); });
    left->adjustTouchBox(20);
    right->adjustTouchBox(20);
    close->adjustTouchBox(20);
    left->onClick = [this] { turn(1); };
    right->onClick = [this] { turn(-1); };
    get->onClick = [this] { onGetClickHandler(); };
}

void SevendayLoginUI::onShow(int day) {
    listen<Event::SevenDayLoginStateChange>(&SevendayLoginUI::autoSelectDay);
    listen(&SevendayLoginUI::flyAwardsIcon);
    // dayAfter() with 0 only brings the number into range: 8 becomes 1. The day must be chosen
    // before refreshMiddle(), since the cards count from it.
    setCurSelectedPage(day > 0 ? dayAfter(day, 0) : sevenDays().firstCanGetIndex());
    refreshMiddle();
}

void SevendayLoginUI::onHide() {
    middle->stopAllActions();
    // The stopped turn never reaches arrive(), so the flag is cleared here; otherwise it would
    // still block turns.
    isMoving_ = false;
    curSelectedDay_ = 0;
    drag_.end();
}

// ---- the chosen day's awards

void SevendayLoginUI::setCurSelectedPage(int day) {
    curSelectedDay_ = day;
    // Kept for autoSelectDay(), which has to tell a fresh claim from a day that was already taken
    // when it was chosen.
    wasTaken_ = sevenDays().getState(day) == LoginDayState::taken;
    setAwardInfo();
    refreshGetBtnState();
    auto [before, after] = sevenDays().checkLeftRightHasRewardCanGet(day);
    commonUI().setRedDot(*left, before);
    commonUI().setRedDot(*right, after);
}

static std::string flagOf(int day) { return "DayFlag." + std::to_string(day); }

void SevendayLoginUI::setAwardInfo() {
    dayflag->setSpriteFrameByName(flagOf(curSelectedDay_));
    int place = 0;
    for (ItemGrid* cell : showIn(cellsOf(*bottom, "good"), SevendayLoginInfo::getAwardList(curSelectedDay_))) {
        // The cell may still be fading in for the day that was shown before.
        cell->stopAllActions();
        actItemShowWithDelay_FadeTo(*cell, ++place, ITEM_DELAY, ITEM_DELAY_FADE_TO_1);
    }
}

void SevendayLoginUI::refreshGetBtnState() {
    LoginDayState state = sevenDays().getState(curSelectedDay_);
    bool ready = state == LoginDayState::ready;
    get->setVisible(state != LoginDayState::taken);
    setTapTarget(*get, curSelectedDay_);
    showBtnEffect(*get, effects::stateLight, ready);
    commonUI().setRedDot(*get, ready);
    // The refusal says how many days are left: day 5 with day 2 as the last one reached gives 3.
    // At least 1 is named, even before the states have arrived.
    if (ready) enable(*get);
    else disable(*get, [this] { refuse(LANG_TIPS, std::max(1, curSelectedDay_ - sevenDays().getLastCanGetIndex())); });
}

void SevendayLoginUI::onGetClickHandler() {
    if (sevenDays().getState(curSelectedDay_) == LoginDayState::ready) {
        // Nothing is marked as taken here; that waits for the server's list.
        network().sendMsg(CS_7DAYS_GETAWARD{curSelectedDay_});
    }
}

void SevendayLoginUI::flyAwardsIcon(const Event::SevenDayLoginFlyAward& taken) {
    // The cells show the chosen day's awards, so they may fly only if that is the day that was
    // claimed.
    if (taken.day == curSelectedDay_) flyToBag(cellsOf(*bottom, "good"));
}

// After a claim, the next day is shown. Other updates, as after a lost connection, keep the choice.
void SevendayLoginUI::autoSelectDay() {
    bool isTaken = sevenDays().getState(curSelectedDay_) == LoginDayState::taken && !wasTaken_;
    setCurSelectedPage(isTaken ? sevenDays().getSelectedDayAfterGetReward() : curSelectedDay_);
    refreshMiddle();
}

// ---- the cards

void SevendayLoginUI::refreshMiddle() {
    // A turn that is under way is dropped without arrive(), so each card gets its place and day
    // anew.
    middle->stopAllActions();
    isMoving_ = false;
    // In the order in which build() stored the cards: the big one, left, right, and the spare one.
    constexpr int places[] = {0, -1, 1, 2};
    for (std::size_t i = 0; i < cards_.size(); ++i) showCard(*cards_[i], places[i]);
    moveItems(0);
}

static void addPreview(Control& show, const SevenDaysRow& row, bool taken) {
    const ItemRow* best = row.item_ids.empty() ? nullptr : conf::item_data().find(row.item_ids.front());
    auto add = [&](const Ref<DisplayObject>& node, Vec2 offset) {
        // showCard() finds old previews by this prefix when the card gets another day.
        node->setName("preview" + std::to_string(show.getChildrenCount()));
        show.addChild(node);
        node->moveToCenter(offset.x, offset.y);
        node->setOpacity(0);
        node->runAction(engine::fadeIn(SHOW_MODEL_FADE_IN_TIME));
    };
    if (best && best->type == DRESS) {
        bool isMan = master().attributes().sex == SEX_MAN;
        auto figure = createFigurePortrait();
        // The first figure is for men, the last for women. With a single id, both are the same.
        figure->updateFigure(isMan ? row.effect_ids.front() : row.effect_ids.back());
        figure->setScale(row.effect_scale);
        return add(figure, row.effect_offset);
    }
    for (std::size_t i = 0; i < row.effect_ids.size(); ++i) {
        auto effect = EffectManager::createEffectById("effect", row.effect_ids[i]);
        effect->setScale(row.effect_scale);
        effect->playAnimation(taken ? Loop::no : Loop::yes);
        // An effect without an offset of its own uses just the one of the row.
        Vec2 own = i < row.sub_effect_offsets.size() ? row.sub_effect_offsets[i] : Vec2{};
        add(effect, row.effect_offset + own);
    }
}

void SevendayLoginUI::showCard(Card& card, int place) {
    constexpr int textTodaysGift = 100501;
    card.place = place;
    card.day = dayAfter(curSelectedDay_, place);
    const SevenDaysRow* row = SevendayLoginInfo::row(card.day);
    bool taken = sevenDays().getState(card.day) == LoginDayState::taken;
    card.dayflag->setSpriteFrameByName(flagOf(card.day));
    card.desc->setString(row && !row->desc.empty() ? row->desc : lang(textTodaysGift));
    for (const Ref<DisplayObject>& child : card.show->getChildren()) {
        if (child->getName().starts_with("preview")) child->removeFromParent();
    }
    bool isStill = !row || row->effect_ids.empty();
    card.gift->setVisible(isStill);
    if (isStill) {
        bool named = row && !row->big_icon.empty();
        card.gift->setSpriteFrameByName(named ? row->big_icon : "ShowBigIcon." + std::to_string(card.day));
    } else {
        addPreview(*card.show, *row, taken);
    }
    card.card->setEffect(taken ? Shader::SHADER_EFFECT_TYPE_GRAY : Shader::SHADER_EFFECT_TYPE_NONE);
    card.desc->setFontColor(taken ? takenInk : plainInk);
    card.gotflag->setVisible(taken);
    // The card may just have been greyed as a whole, so this comes after it and gives the mark its
    // colours back.
    card.gotflag->setEffect(Shader::SHADER_EFFECT_TYPE_NONE);
}

// ---- turning

static float between(float from, float to, float part) { return from + (to - from) * std::clamp(part, 0.0f, 1.0f); }

void SevendayLoginUI::moveItems(float turned) {
    turned_ = turned;
    Vec2 centre = home->home() + home->centerInner();
    // The distance comes from the layout's places, because these two controls are cards themselves
    // and move with the ring.
    float step = home->home().x - leftHome->home().x;
    for (Card* card : cards_) {
        float place = float(card->place) + turned, away = std::abs(place);
        // Half way through a turn to the right, the card from place 0 has the scale 0.86, and the
        // one from place 1 has 0.61 and is half transparent.
        float scale = away <= 1 ? between(1, smallScale, away) : between(smallScale, spareScale, away - 1);
        card->card->setAnchorPoint(0.5f, 0.5f);
        card->card->setPosition(centre + Vec2{place * step, 0});
        card->card->setScale(scale);
        card->card->setOpacity(std::uint8_t(away <= 1 ? 255 : between(255, 0, away - 1)));
        card->card->setVisible(away < 2);
        // Cards nearer to the middle lie on top: 10 in the middle, 6 for the neighbours, 2 for the
        // spare one.
        card->card->setZOrder(10 - int(away * 4));
    }
}

// Puts the hidden card on the side from which the next one comes in. With day 3 chosen, it shows
// day 5 at place 2 for a turn to the left, or day 1 at -2 for one to the right.
void SevendayLoginUI::prepareSpare(int way) {
    for (Card* card : cards_) {
        if (std::abs(card->place) == 2) return showCard(*card, way < 0 ? 2 : -2);
    }
}

void SevendayLoginUI::onScrollItem(const TouchRecord& touch) {
    // Moves arrive through the drag's callback instead.
    if (touch.etype == TouchPhase::moved) return;
    drag_.end();
    turnsFrom_.reset();
    if (touch.etype == TouchPhase::began) {
        hasSwiped_ = false;
        // If the ring is still turning, the start is left open, and dragTo() sets it once the ring
        // is at rest.
        if (!isMoving_) turnsFrom_ = touch.p.x;
        drag_.begin(*this, touch.id, touch.p, [this](Vec2 at) { dragTo(at); });
    } else if (!isMoving_ && turned_ != 0) {
        // The finger was lifted before half way, so the ring goes back. A quarter of a card takes
        // 0.1 seconds.
        moveItemsToDest(0, std::abs(turned_) * MOVE_TOTAL_TIME);
    }
}

// From half way on, the ring finishes the turn. If the finger moves back, so does the ring.
void SevendayLoginUI::dragTo(Vec2 finger) {
    constexpr float longestTap = 20, unsteady = 8;  // pixels
    if (!hasSwiped_ && (finger - drag_.start()).length() < longestTap) return;
    hasSwiped_ = true;
    if (isMoving_) return;
    // After a finished turn, counting starts again from the finger's place, so one long swipe can
    // turn the ring by several days.
    if (!turnsFrom_) turnsFrom_ = finger.x;
    float step = home->home().x - leftHome->home().x, turned = (finger.x - *turnsFrom_) / step;
    if (turned == 0) return;
    int way = turned < 0 ? -1 : 1;
    // The finger goes back if it has crossed its start or is nearer to it than the ring was last
    // drawn.
    bool goesBack = turned_ != 0 && (turned * turned_ < 0 || std::abs(turned) < std::abs(turned_));
    if (goesBack && std::abs(turned - turned_) * step < unsteady) return;
    // This has to come before the turn below, as a fast first move can pass half a card at once.
    if (turned_ == 0) prepareSpare(way);
    if (goesBack || std::abs(turned) >= JUDEG_RATIO) {
        turnsFrom_.reset();
        // With cards 300 pixels apart, a swipe of 180 gives 0.6, and the remaining 0.4 takes 0.16
        // seconds.
        float rest = goesBack ? std::abs(turned_) : 1 - std::abs(turned);
        return moveItemsToDest(goesBack ? 0 : way, rest * MOVE_TOTAL_TIME);
    }
    moveItems(turned);
}

void SevendayLoginUI::turn(int way) {
    if (isMoving_ || turned_ != 0) return;
    prepareSpare(way);
    moveItemsToDest(way, MOVE_TOTAL_TIME * CLICK_DIR_ACC_RATIO);
}

void SevendayLoginUI::moveItemsToDest(int way, float seconds) {
    using namespace engine;
    isMoving_ = true;
    // The movement starts at turned_, so after a swipe it goes on from where the ring was last
    // drawn.
    auto move = progress(seconds, turned_, float(way), [this](float turned) { moveItems(turned); });
    middle->runAction(sequence(eased(Ease::sineOut, move), call([this, way] { arrive(way); })));
}

void SevendayLoginUI::arrive(int way) {
    for (Card* card : cards_) {
        card->place += way;
        // After a turn to the left, the places -1, 0, 1, 2 have become -2, -1, 0, 1. The card at
        // -2 is out of sight and becomes the spare one at 2.
        if (std::abs(card->place) > 1) card->place = 2;
    }
    isMoving_ = false;
    moveItems(0);
    // The places run against the turn: way -1 leads from day 3 to day 4. The cards needn't be
    // filled again, as they already show the right days.
    if (way != 0) setCurSelectedPage(dayAfter(curSelectedDay_, -way));
}

void SevendayLoginUI::onBigIconTouchHandler() {
    const SevenDaysRow* row = SevendayLoginInfo::row(curSelectedDay_);
    if (!row || row->item_ids.empty()) return refuse("配置错误：item_ids");
    bool isMan = master().attributes().sex == SEX_MAN;
    int best = isMan ? row->item_ids.front() : row->item_ids.back();  // only costumes have two items, one for each sex
    Awards awards = SevendayLoginInfo::getAwardList(curSelectedDay_);
    // The award from the list is preferred because it has the real amount. An item that isn't in
    // the list is shown on its own.
    auto* given = findIn(awards, best, &Award::itemTId);
    Item::showTipOf(toUnit(given ? *given : Award{.itemTId = best}));
}
