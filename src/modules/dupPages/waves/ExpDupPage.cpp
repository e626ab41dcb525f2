/*
 * Maintains a moving window of cards and turns swipes into steps. current_ determines everything:
 * fillWindow() chooses the numbers that have cards, and placeOf() and scaleOf() give their
 * position and size. touch() and release() sort taps from swipes, and autoScroll() animates a step
 * while isStepping_ keeps further touches out. A new page is empty until jumpItem() is called.
 */
#include "modules/dupPages/waves/ExpDupPage.h"

#include "core/utils/Math.h"

static constexpr int windowSize = 7;
static constexpr float currentScale = 1.1f, otherScale = 0.9f;
// Settling takes longer than the step, so the cards have arrived before fillWindow() reassigns
// them.
static constexpr float stepSeconds = 0.25f, settleSeconds = 0.3f;
// Compared with squared distances: a finger that moved by 5 (25) still taps, one that moved by 6
// (36) swipes.
static constexpr float tapDistanceSquared = 30;

Ref<ExpDupPage> ExpDupPage::createPage(Control& holder, int count, DrawCard draw) {
    // The model's skin has to be fetched before the child is removed.
    auto page = create<ExpDupPage>(holder.getChild("item")->getSkin(), count, std::move(draw));
    holder.removeChildByName("item");
    page->setContentSize(holder.getContentSize());
    return holder.add(page);
}

ExpDupPage::ExpDupPage(Skin model, int count, DrawCard draw)
    : ScissorNode("page"), model_(std::move(model)), count_(count), draw_(std::move(draw)) {}

Control* ExpDupPage::getItem(int number) const { return findIn(cards_, number); }

void ExpDupPage::jumpItem(int number) {
    stopAllActions();
    // A jump may interrupt a step; with the flag left set, the strip would ignore touches.
    isStepping_ = false;
    current_ = std::max(1, std::min(number, count_));
    fillWindow();
    // fillWindow() draws only cards that got a new number, so those that stayed are brought up to
    // date here.
    for (auto& [shown, card] : cards_) draw_(*card, shown);
}

// Cards that have left the window are reused for the numbers that enter it.
void ExpDupPage::fillWindow() {
    // Of 20 cards, current 10 shows 7 to 13 and current 20 shows 14 to 20. With 5 cards, the outer
    // max keeps the start at 1.
    int first = std::max(1, std::min(current_ - windowSize / 2, count_ - windowSize + 1));
    int last = std::min(count_, first + windowSize - 1);
    std::vector<Ref<Control>> spare;
    std::erase_if(cards_, [&](auto& entry) {
        bool hasLeft = entry.first < first || entry.first > last;
        if (hasLeft) spare.push_back(entry.second);
        return hasLeft;
    });
    for (int number = first; number <= last; ++number) {
        if (!cards_.contains(number)) {
            if (spare.empty()) {
                auto card = create<Control>(model_);
                card->setName("item" + std::to_string(++made_));
                card->setAnchorPoint({0.5f, 0.5f});
                spare.push_back(add(card));
            }
            cards_[number] = spare.back();
            spare.pop_back();
            draw_(*cards_[number], number);
        }
        cards_[number]->stopAllActions();
        cards_[number]->setPosition(placeOf(number));
        cards_[number]->setScale(scaleOf(number));
    }
}

float ExpDupPage::scaleOf(int number) const { return number == current_ ? currentScale : otherScale; }

Vec2 ExpDupPage::placeOf(int number) const {
    int away = number - current_;
    // Makes up for the larger middle card, so that edges meet: at width 100 the neighbour lies 100
    // away, which is 55 + 45, and the next one 190.
    float beside = away == 0 ? 0 : (currentScale - otherScale) / 2 * (away > 0 ? 1 : -1);
    return centerInner() + Vec2{(float(away) * otherScale + beside) * model_->width, 0};
}

bool ExpDupPage::touch(TouchRecord& touch) {
    if (isStepping_) return false;
    if (touch.etype == TouchPhase::began) {
        touchStart_ = touch.p;
        hasMoved_ = false;
        tell(ScrollKind::began);
    }
    // Drops the rest of a touch whose beginning was missed, for example during a step.
    if (!touchStart_) return false;
    // Once set, it stays set for this touch, even if the finger returns to its start.
    hasMoved_ |= Math::distanceWithNoSqrt(touch.p, *touchStart_) >= tapDistanceSquared;
    if (touch.etype == TouchPhase::ended || touch.etype == TouchPhase::out) release(touch);
    else if (touch.etype != TouchPhase::moved || hasMoved_) Control::touch(touch);
    return false;
}

void ExpDupPage::release(TouchRecord& touch) {
    // A card's tap handler may remove this page; the reference keeps the object valid until dead()
    // has been checked.
    Ref<Control> self = this;
    Vec2 start = *std::exchange(touchStart_, std::nullopt);
    if (hasMoved_) touch.etype = TouchPhase::out;  // a swipe doesn't tap a card
    Control::touch(touch);
    if (dead()) return;
    if (Math::distanceWithNoSqrt(touch.p, start) < tapDistanceSquared) return tell(ScrollKind::end);
    tell(ScrollKind::mouseEndOrOut);
    // Dragging to the right brings the previous card. At either end of the strip there is no step,
    // only the end event.
    if (touch.p.x > start.x && !isLeft()) autoScroll(-1);
    else if (touch.p.x < start.x && !isRight()) autoScroll(1);
    else tell(ScrollKind::end);
}

void ExpDupPage::autoScroll(int step) {
    using namespace engine;
    isStepping_ = true;
    // Changed before the loop, because the targets are computed from the new current card.
    current_ += step;
    for (auto& [number, card] : cards_) {
        card->runAction(together(moveTo(stepSeconds, placeOf(number)), scaleTo(stepSeconds, scaleOf(number))));
    }
    delayCall([this] {
        fillWindow();
        isStepping_ = false;
        tell(ScrollKind::end);
    }, settleSeconds);
}
