/*
 * Draws an arrow as the child of the widget it points at, either beside it or with the text apart,
 * joined by a ring and a long line. attach() picks the first place, and a timer then calls
 * updatePlace(), which moves the arrow through stand() when another place is better. A touch on
 * the widget, a tap on the text and the end of a countdown all lead to takeStep(), which removes
 * the arrow and runs its action. takesFinger() works for all arrows together, through one kept
 * ArrowsInView.
 */
#include "modules/guide/ui/GuideArrowUI.h"

#include "core/Kept.h"
#include "core/base/Panel.h"
#include "core/base/TapMeaning.h"
#include "core/base/TouchedAt.h"
#include "core/scene/MainScene.h"
#include "core/ui/Helpers.h"
#include "core/ui/ScrollView.h"
#include "modules/lowpower/LowPower.h"
#include "platform/base/Change.h"
#include "qkgame/define/MapDefine.h"

#include <numbers>

static constexpr float GUIDE_ARROWS_LABEL_FONT_SIZE = 20, countingFontSize = 18;
static constexpr Color GUIDE_ARROWS_LABEL_COLOR{254, 239, 195};
static constexpr float GUIDE_ARROWS_LABEL_LENGTH = 55;                        // from the tip to the text
static constexpr float GUIDE_ARROWS_LENGTH1 = -5, GUIDE_ARROWS_LENGTH2 = 10;  // from the widget's edge to the tip
static constexpr float GUIDE_ARROWS_TIME1 = 1, GUIDE_ARROWS_TIME2 = 1;        // seconds for moving away, and back
static constexpr float plateMargin = 20, plateThickness = 56;                 // including its shadow
static constexpr float lineThickness = 10;
static constexpr double secondsBetweenChecks = 0.25, secondsToReturn = 3;

std::string writtenDownwards(std::string_view text) {
    std::string lines;
    for (char byte : text) {
        // In UTF-8, the bytes after a character's first one have the form 10xxxxxx. Breaking
        // before such a byte would split the character. "abc" becomes "a\nb\nc", with no break at
        // the start.
        bool beginsCharacter = (byte & 0xc0) != 0x80;
        if (beginsCharacter && !lines.empty()) lines += '\n';
        lines += byte;
    }
    return lines;
}

GuideArrowUI::GuideArrowUI(std::string text, GUIDE_ARROW_DIR side, Call<void()> action)
    : text_(std::move(text)), wantedSide_(side), action_(std::move(action)), place_{side} {}

// Only a text directly above or below its widget is a column; a text apart is a line, whatever
// place_.side says.
bool GuideArrowUI::isUpright() const {
    return !place_.textOffset && (place_.side == GUIDE_ARROW_DIR::TOP || place_.side == GUIDE_ARROW_DIR::BOTTOM);
}

// Clockwise degrees that turn a picture from pointing down to `direction`.
static float turnOf(Vec2 direction) { return std::atan2(-direction.x, -direction.y) * 180 / std::numbers::pi_v<float>; }

Vec2 GuideArrowUI::away() const {
    // The length isn't zero: freePlace() refuses every place where the text would overlap the
    // widget.
    if (place_.textOffset) return *place_.textOffset / place_.textOffset->length();
    switch (place_.side) {
    case GUIDE_ARROW_DIR::RIGHT: return {1, 0};
    case GUIDE_ARROW_DIR::TOP: return {0, 1};
    case GUIDE_ARROW_DIR::BOTTOM: return {0, -1};
    default: return {-1, 0};
    }
}

void GuideArrowUI::init() {
    setName(childName);
    touchEnabled = false;
    ring_ = add(Image::createWithFrame("ring", "guide.ring"));
    ring_->setAnchorPoint(0.5f, 0.5f);
    pointer_ = add(create<Control>());
    pointer_->touchEnabled = false;
    line_ = pointer_->add(Image9::createWithFrame("line", "sb_guide.line_0,8,0,8,24,10", {}));
    line_->setAnchorPoint(0, 0.5f);
    plate_ = add(Image9::createWithFrame("bg", "sb_guide.plate_20,24,20,24,16,4", {}));
    plate_->setAnchorPoint(0.5f, 0.5f);
    plate_->setVisible(!text_.empty());
    tip_ = pointer_->add(Image::createWithFrame("tip", "guide.arrow"));  // the picture points down
    tip_->setAnchorPoint(0.5f, 0);

    label_ = add(Label::createWithText("text", "", GUIDE_ARROWS_LABEL_FONT_SIZE, GUIDE_ARROWS_LABEL_COLOR));
    label_->setHorizontalAlignment(engine::HAlign::centre);
    label_->setAnchorPoint(0.5f, 0.5f);
}

// Must run again whenever the place or the count changes, as the plate's size and the text's
// centre follow from the measured label.
void GuideArrowUI::showText() {
    std::string shown = isUpright() ? writtenDownwards(text_) : text_;
    // Added after the text has been split, so that the number stays in one piece: "ab" with 12
    // seconds left becomes "a\nb\n(12)" in a column and "ab(12)" in a line.
    if (secondsLeft_) shown += (isUpright() ? "\n(" : "(") + std::to_string(*secondsLeft_) + ")";
    label_->setString(shown);

    float length = isUpright() ? label_->getContentSize().height : label_->getContentSize().width;
    float plateLength = length + 2 * plateMargin;
    plate_->setContentSize(isUpright() ? Size{plateThickness + 4, plateLength} : Size{plateLength, plateThickness});
    Vec2 middle = place_.textOffset.value_or(away() * (GUIDE_ARROWS_LABEL_LENGTH + length / 2));
    label_->setPosition(middle);
    plate_->setPosition(middle);
}

// Shared by all arrows. The references are weak, so an arrow may disappear at any time, even
// between the beginning and the end of a tap on it.
struct ArrowsInView {
    std::vector<WeakRef<GuideArrowUI>> all;
    WeakRef<GuideArrowUI> pressed;
    std::optional<int> finger;  // the finger on the pressed arrow's text
};

void GuideArrowUI::attach(Control& view, const GuideOptions& options, const Control* lastView) {
    constexpr Vec2 fromLastView{-200, 50};
    constexpr int overNeighbours = 1000;
    view.addChild(this, BattleDefine::MAP_ZORDER_MAX);
    view.events().listen<Event::TouchEvent>(lifetime(), [this](const auto& event) { onTouchCallBack(event); });
    kept<ArrowsInView>().all.push_back(this);

    std::optional<Vec2> from;
    // The new arrow seems to come from the last widget. That needs both widgets to have parents,
    // and the point is converted into the new widget's space because the arrow is its child.
    if (options.isShowAni && lastView && lastView->getParent() && view.getParent()) {
        from = view.convertToNodeSpace(lastView->convertToWorldSpace({0, 0})) + fromLastView;
        view.getParent()->setZOrder(overNeighbours);
    }
    // Otherwise the list's next row would cover the arrow.
    for (Control* row = &view; row->getParent(); row = row->getParent()) {
        if (dynamic_cast<ScrollContent*>(row->getParent())) row->setZOrder(overNeighbours);
    }
    offset_ = options.offsetData;
    pressed_ = options.pressed;
    // Without text there is nothing to fit in: the arrow stays on its wanted side and no checks
    // are started.
    bool mayChoose = !text_.empty();
    stand(mayChoose ? bestArrowPlace(view, text_, wantedSide_) : place_, from);
    // Stays transparent until updatePlace() finds the widget at rest, as a free place chosen while
    // a window slides in would soon be wrong.
    if (place_.textOffset) setOpacity(0);
    if (mayChoose) addTimer([this](auto&&...) { updatePlace(); }, secondsBetweenChecks);
    if (options.waitTime > 0) createTimer(int(options.waitTime), options);
}

// Finds a better place when icons or notices have moved. The text moves back to its widget, or closer to it, once there
// has been room for a while. A text away from its widget appears only when the widget stands still.
void GuideArrowUI::updatePlace() {
    Vec2 now = getParent()->convertToWorldSpace({0, 0});
    // A widget that has moved since the last check is left alone: opacity, place and counter stay
    // as they are until a later check finds it where it was.
    bool isMoving = changeTo(viewAt_, now);
    if (isMoving || uiManager().isCovered(*this)) return;
    bool hasJustArrived = getOpacity() == 0;
    setOpacity(255);
    Control& view = *getParent();
    ArrowPlace other = bestArrowPlace(view, text_, wantedSide_), home{wantedSide_};
    constexpr float worthAMove = 0.8f;
    bool isNearer = place_.textOffset && other.textOffset && other.cost < place_.cost * worthAMove;
    // One check without a better place starts the count again. At 0.25 seconds per check, 12 in a
    // row make the 3 seconds after which the text moves back, so that a passing notice doesn't
    // make it jump to and fro.
    betterPlaceChecks_ = isNearer || (place_ != home && other == home) ? betterPlaceChecks_ + 1 : 0;
    if (betterPlaceChecks_ * secondsBetweenChecks >= secondsToReturn) return stand(other);
    bool isWorthIt = hasJustArrived || (place_.textOffset && !other.textOffset) || hidesSomething(view, text_, place_);
    // This quick way skips the wait, so the new place must itself hide hardly anything; otherwise
    // two poor places could take turns at each check.
    if (isWorthIt && other != place_ && !hidesSomething(view, text_, other)) stand(other);
}

// Undoes what either kind of place has left behind before setting up the new one. Beside the
// widget the whole arrow swings; apart from it only pointer_ does, so both must stop and pointer_
// must return to the origin.
void GuideArrowUI::stand(ArrowPlace place, std::optional<Vec2> from) {
    place_ = place;
    stopAllActions();
    pointer_->stopAllActions();
    pointer_->setPosition({});
    tip_->setPosition({});
    tip_->setScale(1);
    tip_->setRotation(turnOf(-away()));
    ring_->setVisible(place.textOffset.has_value());
    line_->setVisible(place.textOffset.has_value());
    showText();
    if (place.textOffset) return showTextApart();
    // The middle of the widget's edge on the arrow's side: away() is {-1, 0} on the left, which
    // gives innerPoint(0, 0.5).
    Vec2 edge = getParent()->innerPoint(0.5f + away().x / 2, 0.5f + away().y / 2);
    swing(*this, edge + away() * GUIDE_ARROWS_LENGTH1 + offset_, from);
}

// A ring marks the icon. The icon is drawn behind its neighbours, and so is the long arrow.
void GuideArrowUI::showTextApart() {
    using namespace engine;
    constexpr int underNeighbours = -1;
    constexpr float aroundIcon = 1.22f, swell = 1.1f, beatSeconds = 0.5f, tipScale = 0.7f, tipLength = 26;
    getParent()->setZOrder(underNeighbours);
    Rect picture = pictureOf(*getParent());
    setPosition(picture.centre());
    // Scaled by width, whatever the size of the ring's own picture: around an icon 100 wide the
    // ring is 122 wide.
    float size = picture.width * aroundIcon / ring_->getContentSize().width;
    ring_->stopAllActions();
    ring_->setScale(size);
    ring_->runAction(repeatForever(sequence(scaleTo(beatSeconds, size * swell), scaleTo(beatSeconds, size))));

    Vec2 way = away();
    // The line fills what is left between the tip and the text's centre. With a picture 100 wide
    // and the text 200 away, it starts at 61 + 26 = 87 and is 200 - 61 - 26 = 113 long.
    float toEdge = picture.width * aroundIcon / 2, length = place_.textOffset->length() - toEdge - tipLength;
    tip_->setScale(tipScale);
    tip_->setPosition(way * toEdge);
    line_->setPosition(way * (toEdge + tipLength));
    // turnOf() counts from a picture that points down, but the line's picture extends to the right
    // from its anchor, hence the quarter turn: for a way to the right, -90 + 90 leaves it
    // unturned.
    line_->setRotation(turnOf(way) + 90);
    // A text very near its icon leaves a negative length, which is cut to no line at all.
    line_->setContentSize({std::max(0.0f, length), lineThickness});
    swing(*pointer_, {}, {});
}

// Moves `node` by 10 - -5 = 15 away from the widget and back, for as long as its actions aren't
// stopped. With `from`, it flies to `start` first; the swing has to begin there, as its targets
// are fixed points.
void GuideArrowUI::swing(Control& node, Vec2 start, std::optional<Vec2> from) {
    using namespace engine;
    constexpr float flightSeconds = 0.7f;
    Vec2 end = start + away() * (GUIDE_ARROWS_LENGTH2 - GUIDE_ARROWS_LENGTH1);
    auto pulse = repeatForever(sequence(moveTo(GUIDE_ARROWS_TIME1, end), moveTo(GUIDE_ARROWS_TIME2, start)));
    node.setPosition(from.value_or(start));
    node.runAction(from ? sequence(moveTo(flightSeconds, start), pulse) : pulse);
}

// The reference is held by value, since handling the first touch may remove the widget and drop
// its other owners. A widget that died from `began` gets no `ended`.
static void pressAsAFingerWould(Ref<Control> view) {
    for (TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) {
        TouchRecord touch{.etype = phase};
        if (!view->dead()) view->touch(touch);
    }
}

static Panel* outermostScreen(Control* node) {
    Panel* screen = nullptr;
    for (; node; node = node->getParent()) {
        if (auto* panel = dynamic_cast<Panel*>(node)) screen = panel;
    }
    return screen;
}

// Asked at the beginning and again at the end of a tap, as the arrow may have been hidden or
// covered in between.
bool GuideArrowUI::hasWordsAt(Vec2 point) const {
    if (text_.empty() || getOpacity() == 0 || !isRunning() || uiManager().isCovered(*this)) return false;
    for (const Control* node = this; node; node = node->getParent()) {
        if (!node->isVisible()) return false;
    }
    if (!plate_->getTouchBox().contains(convertToNodeSpace(point)) || touchHandlerOf(touchedAt(mainScene(), point)))
        return false;
    Control* hit = &mainScene();
    // Follows the touched children down from the scene to the first panel or the scene's own touch
    // layer. The text counts only if that is the touch layer or the panel that holds the arrow's
    // widget; another screen in front keeps its touches.
    while (hit && !dynamic_cast<Panel*>(hit) && hit != &mainScene().sceneTouchLayer()) {
        hit = dynamic_cast<Control*>(hit->getTouchedChild(point));
    }
    return hit == &mainScene().sceneTouchLayer() || hit == outermostScreen(getParent());
}

// Returns whether the touch belongs to an arrow. The finger that began on a text is taken until it
// leaves the screen, even if it slides off the words or the arrow disappears; only a lift on the
// same arrow's words presses it.
bool GuideArrowUI::takesFinger(const TouchRecord& touch) {
    auto& arrows = kept<ArrowsInView>();
    if (touch.etype == TouchPhase::began) {
        if (LowPower::isOn()) return false;
        // Must come before the search, which uses each reference without checking it.
        std::erase_if(arrows.all, [](const auto& arrow) { return !arrow; });
        auto* found = findIf(arrows.all, [&](auto& arrow) { return arrow->hasWordsAt(touch.p); });
        arrows.finger.reset();  // the end of the last touch may have been missed
        if (!found) return false;
        arrows.pressed = *found;
        arrows.finger = touch.id;
        return true;
    }
    // An empty finger differs from every id, so touches that didn't begin on a text end here.
    if (arrows.finger != touch.id) return false;
    if (touch.etype == TouchPhase::moved) return true;
    arrows.finger.reset();
    GuideArrowUI* arrow = arrows.pressed.get();
    if (touch.etype == TouchPhase::ended && arrow && arrow->hasWordsAt(touch.p)) arrow->press();
    return true;
}

void GuideArrowUI::press() {
    // Held strongly, because the action in takeStep() may remove that widget. takeStep() may also
    // destroy this arrow, so only the local variable is used after it.
    Ref<Control> other = pressed_.get();
    // No takeStep() needed here: the widget gets a `began`, and the arrow's own listener answers
    // it.
    if (!other) return pressAsAFingerWould(getParent());
    takeStep();
    pressAsAFingerWould(other);
}

void GuideArrowUI::createTimer(int seconds, const GuideOptions& options) {
    isCountingDown_ = true;
    label_->setFontSize(countingFontSize);
    // The button may have been pressed already, by the program or by a key.
    auto hasNewMeaning = [this, meant = meaningOf(*getParent())] { return meaningOf(*getParent()) != meant; };
    // Runs once per step of the countdown. If the button has come to mean something else since the
    // start, pressing it would do the wrong thing, so the arrow only takes its step. With
    // onlyExplains, it also leaves at zero without a press.
    auto count = [this, presses = !options.onlyExplains, hasNewMeaning](int left) {
        if (hasNewMeaning()) return takeStep();
        secondsLeft_ = left;
        showText();
        auto end = [this, presses, hasNewMeaning] {
            // The meaning is compared again, since it may have changed in the short time after the
            // zero was shown.
            if (presses && !hasNewMeaning()) pressAsAFingerWould(getParent());
            else takeStep();
        };
        if (left == 0) addTimer(end, 0.1, 1);  // a timer, as the arrow's actions stop when it moves aside
    };
    if (!options.isUrgent) return setCountdown(*this, seconds, count);
    // Shows the full number at once and then counts once a second: from 3, the timer's three calls
    // bring 2, 1 and 0.
    count(seconds);
    addTimer([count, left = seconds]() mutable { count(--left); }, 1, seconds);
}

void GuideArrowUI::onTouchCallBack(const Event::TouchEvent& event) {
    if (event.touch.etype == TouchPhase::began) takeStep();
}

// Removes the arrow before the action runs, as that may add the next arrow to the same widget.
void GuideArrowUI::takeStep() {
    // A copy, because removal may destroy this object and action_ with it; no member may be used
    // after removeFromParent().
    Call<void()> action = action_;
    removeFromParent();
    action();
}
