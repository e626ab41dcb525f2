/*
 * Shows short texts and pictures that go away by themselves: messages in the middle of the window,
 * gains in a place that depends on what the player is looking at, and numbers or words on a node.
 * Messages and gains share showLine(), which pushes the earlier lines up, adds the new one and
 * starts its fading. Gains first pass through a queue, where those of one kind are added up until
 * there is room. The lists hold weak references, so entries that have ended must be removed before
 * a list is counted or its lines are used.
 */
#include "core/ui/Messages.h"

#include "core/Platform.h"
#include "core/base/Stage.h"
#include "core/base/Timers.h"
#include "core/scene/MainScene.h"
#include "core/ui/CommonUI.h"
#include "core/ui/Effects.h"
#include "core/ui/HeldGains.h"
#include "core/ui/Image.h"
#include "core/ui/InSight.h"
#include "core/ui/Label.h"
#include "core/ui/Motions.h"
#include "core/ui/RichText.h"

#include <deque>
#include <optional>

using namespace engine;

static constexpr float lineGap = 4, softEnds = 64, pushSeconds = 0.15f;
static constexpr Color dark{36, 18, 31, 255}, light{248, 236, 212, 255}, jade{143, 227, 181, 255};

// A message that is wider than the window is scaled down.
static void fitToText(Control& line, const MessageOptions& options) {
    // The line must already have its children "text" and "bg".
    DisplayObject& text = *line.getChild("text");
    Size size{text.getContentSize().width + softEnds * 2, options.height};
    line.setContentSize(size);
    line.getChild("bg")->setContentSize(size);
    text.moveToCenter();
    // In a window 1000 wide, a text of 1200 makes a line of 1328, which is scaled to about 0.75
    // and centred at 500. `half` is never more than half the window, so the bounds of the clamp
    // below can't cross.
    float fits = std::min(1.f, stage().width() / size.width), half = std::min(size.width, stage().width()) / 2;
    line.setScale(fits);
    // For a left-aligned line `at.x` is the left edge, but the line is placed by its middle: 256
    // with a width of 400 gives 456.
    float x = options.isLeft ? options.at.x + half : options.at.x;
    line.setPositionX(std::clamp(x, half, stage().width() - half));
}

struct FadingOut {
    // Kept on the line, so that this action can be stopped without the others.
    Ref<Action> way;
};

// A second call restarts the time. Other actions continue: one may be pushing the message up.
static void fadeOutAfter(Control& line, float seconds) {
    line.stopAction(line.ext<FadingOut>().way);
    // The fading may already have begun.
    line.setOpacity(255);
    line.ext<FadingOut>().way = line.runAction(sequence(delay(seconds), fadeOut(0.3f), removeSelf()));
}

Control& showLine(Control& layer, std::vector<WeakRef<Control>>& shown, Ref<DisplayObject> text, std::string name,
                  const MessageOptions& options) {
    // `shown` goes from the oldest line to the newest. Ended lines would count towards the limit,
    // and front() is used below without a check. `options.max` must be at least 1.
    std::erase_if(shown, [](auto& line) { return !line; });
    if (shown.size() >= options.max) {
        shown.front()->clear();
        shown.erase(shown.begin());
    }
    // Makes room for one line: with a height of 40, the earlier ones rise by 44.
    for (auto& line : shown) line->runAction(eased(Ease::sineOut, moveBy(pushSeconds, {0, options.height + lineGap})));

    auto line = create<Control>();
    line->setName(std::move(name));
    line->touchEnabled = false;
    line->setAnchorPoint(0.5f, 0.5f);
    line->addChild(Image9::createWithFrame("bg", "sb_veil.message_0,56,0,56,48,44", {softEnds * 2, options.height}));
    text->setName("text");
    text->setAnchorPoint(0.5f, 0.5f);
    line->addChild(text);
    layer.addChild(line, 100);
    line->setPositionY(options.at.y);
    fitToText(*line, options);
    shown.push_back(line.get());

    // fitToText() may have scaled the line down, so the pop starts from 80% of that scale and ends
    // at it: a line at 0.75 starts at 0.6.
    float size = line->getScale();
    line->setScale(0.8f * size);
    line->runAction(eased(Ease::backOut, scaleTo(0.15f, size)));
    fadeOutAfter(*line, options.seconds);
    return *line;
}

namespace {
struct Obstacles {
    // Weak, so an obstacle needn't be taken off the list when it goes away.
    std::vector<WeakRef<DisplayObject>> all;
};
}

// The node's final box: a card grows while it appears.
static Rect placeOf(const DisplayObject& obstacle) {
    // Leaves out the node's own scale and takes its parent's place in the world into account. The
    // node must have a parent.
    Size size = obstacle.getContentSize();
    Vec2 anchor = obstacle.getAnchorPoint(), at = obstacle.getPosition();
    return obstacle.getParent()->toWorld().box(
        {at.x - anchor.x * size.width, at.y - anchor.y * size.height, size.width, size.height});
}

// The height nearest to the usual one at which the newest of that many messages can be without any of them covering an
// obstacle. The earlier ones are above it.
static float clearHeight(std::size_t messages) {
    const float usual = stage().height() / 2 + 60, half = MessageOptions{}.height / 2 + lineGap;
    // The height of the lines above the newest one. `messages` must be at least 1, because it is
    // unsigned and 0 would wrap around.
    const float earlier = float(messages - 1) * (MessageOptions{}.height + lineGap);
    std::vector<Rect> taken;
    std::vector<float> heights{usual};
    for (auto& obstacle : kept<Obstacles>().all) {
        if (!obstacle || uiManager().isCovered(*obstacle.get())) continue;
        Rect box = taken.emplace_back(placeOf(*obstacle.get()));
        heights.insert(heights.end(), {box.maxY() + half, box.y - half - earlier});
    }
    auto isFree = [&](float height) {
        float top = height + earlier + half, bottom = height - half;
        return bottom >= 0 && top <= stage().height() &&
               std::ranges::none_of(taken, [&](const Rect& box) { return top > box.y && bottom < box.maxY(); });
    };
    // A height that isn't free counts as a whole window away. If none is free, all are equal and
    // the first one, the usual height, is taken.
    auto distance = [&](float height) { return isFree(height) ? std::abs(height - usual) : stage().height(); };
    return std::ranges::min(heights, {}, distance);
}

void keepClearOf(DisplayObject& obstacle) {
    auto& all = kept<Obstacles>().all;
    // Removes an earlier entry of the same node too, so that it is listed once.
    std::erase_if(all, [&](auto& one) { return !one || one.get() == &obstacle; });
    all.emplace_back(&obstacle);

    auto& lines = centerLines().shown;
    std::erase_if(lines, [](auto& line) { return !line; });
    if (lines.empty()) return;
    // The newest line decides, and all move by the same amount, which keeps their distances.
    float rise = clearHeight(lines.size()) - lines.back()->getPositionY();
    for (auto& line : lines) line->setPositionY(line->getPositionY() + rise);
}

// The height for a new message. The earlier ones move with it.
static float placeForNextLine() {
    auto& lines = centerLines().shown;
    std::erase_if(lines, [](auto& line) { return !line; });
    // When the limit is reached, showLine() removes the oldest line, so no room is needed for more
    // than the limit.
    float height = clearHeight(std::min(lines.size() + 1, MessageOptions{}.max));
    // This only brings the newest line to the height of the coming one; showLine() adds the step
    // of one line that separates them.
    float rise = lines.empty() ? 0 : height - lines.back()->getPositionY();
    for (auto& line : lines) line->runAction(eased(Ease::sineOut, moveBy(pushSeconds, {0, rise})));
    return height;
}

// If the newest message is repeated, it stays longer, and no second one appears.
static bool prolongNewest(const std::string& text) {
    CenterLines& lines = centerLines();
    Control* newest = lines.shown.empty() ? nullptr : lines.shown.back().get();
    // Only the newest line is compared: the texts A, B, A give three lines. The colour isn't
    // compared, so a repeat keeps the first one's.
    if (!newest || newest->getChild<RichText>("text")->getString() != text) return false;
    fadeOutAfter(*newest, MessageOptions{}.seconds);
    return true;
}

void CommonUI::showCenterMsg(const std::string& text, Color color, std::optional<Vec2> at) {
    if (!layer_ || text.empty() || (!at && prolongNewest(text))) return;
    constexpr float textSize = 24;
    auto label = create<RichText>();
    label->setName("text");
    label->ignoreContentAdaptWithSize(true);
    label->setDefaultFontSize(textSize);
    label->setDefaultFontColor(color);
    label->enableStroke({36, 18, 31, 255}, 2);
    label->setString(text);
    std::vector<WeakRef<Control>> alone;  // for a message in another place, which pushes nothing up
    if (!at) centerLines().newestAt = timers().now();
    // placeForNextLine() has moved the earlier lines before showLine() starts. A message with its
    // own place stays in the layer after `alone` is gone.
    showLine(*layer_.get(), at ? alone : centerLines().shown, label, "centerMsg" + std::to_string(++messageNumber_),
             {.at = at ? *at : Vec2{stage().width() / 2, placeForNextLine()}});
}

bool CenterLines::isRead() const {
    constexpr double secondsToRead = 1.2;
    // Also true as soon as no line is left, for example after clear(). A repeat that only prolongs
    // the newest message doesn't restart the time.
    return timers().now() >= newestAt + secondsToRead ||
           std::ranges::none_of(shown, [](auto& line) { return bool(line); });
}

void CenterLines::clear() {
    for (auto& line : shown) {
        if (line) line->removeFromParent();
    }
    shown.clear();
}

// ---- gains

namespace {

// "绑元 +65" or "荣誉 -500": what was gained or lost, and how many. A text without such a number at its end isn't split.
struct Gain {
    // A view into the text, which must outlive this object. It includes the sign: "绑元 +" for "绑元
    // +65", so gains and losses are never added to each other.
    std::string_view what;
    std::int64_t count = 0;
    explicit Gain(std::string_view text) : what(text) {
        // For a text of digits only, npos + 1 wraps to 0; nothing is left before the number, and
        // the text isn't split.
        std::size_t digits = text.find_last_not_of("0123456789") + 1;
        auto endsWith = [before = text.substr(0, digits)](const char* sign) { return before.ends_with(sign); };
        // A minus needs a space before it, so "1-3" isn't split. 18 digits fit into 64 bits, and
        // so does the sum of two such numbers.
        if (!(endsWith("+") || endsWith("×") || endsWith(" -")) || digits == text.size() || text.size() - digits > 18)
            return;
        what = text.substr(0, digits);
        count = std::stoll(std::string(text.substr(digits)));
    }
};

std::string withoutDigits(std::string text) {
    std::erase_if(text, [](char letter) { return letter >= '0' && letter <= '9'; });
    return text;
}

// Merges two texts about the same thing: adds their numbers. For a new level ("普攻升至 9 级") the later text replaces the
// earlier.
bool addUp(std::string& text, const std::string& more) {
    Gain first(text), second(more);
    if (first.count > 0 && first.what == second.what) {
        // "绑元 +65" and "绑元 +35" become "绑元 +100". The new string is complete before `text`, into
        // which `first.what` points, is overwritten.
        text = std::string(first.what) + std::to_string(first.count + second.count);
        return true;
    }
    // Texts with different things or with a number on one side only stay apart. Equal texts
    // without numbers pass, so a repeat isn't shown twice.
    if (first.count > 0 || second.count > 0 || withoutDigits(text) != withoutDigits(more)) return false;
    text = more;
    return true;
}

// Messages about gains. During a presentation, or if there is no room, they wait, and those of one kind are added up.
class GainLines {
public:
    void tell(const std::string& markup);
    void forget();

private:
    struct Shown {
        WeakRef<Control> line;
        // The text as it is shown now, to add to it or to queue it again.
        std::string markup;
        double since;
    };
    static constexpr double secondsToRead = 1.2;  // how long a message shows if many wait
    static constexpr std::size_t manyWait = 3, maxWait = 40;

    bool isOverWindow() const { return foreground_ == Foreground::window; }
    MessageOptions options() const;
    bool addToShown(const std::string& markup);
    void followThePlayer();
    void showNext();
    void show(const std::string& markup);

    std::deque<std::string> waiting_;
    std::vector<Shown> shown_;
    // The same lines in the form showLine() needs; shown_ adds their text and time.
    std::vector<WeakRef<Control>> lines_;
    Foreground foreground_ = Foreground::world;
    int number_ = 0;
    Scope timerScope_;
};

MessageOptions GainLines::options() const {
    constexpr float besideQuests = 256, belowTop = 505;  // aligned with the text of gained experience
    constexpr float frameBelowMiddle = 347;
    // With 3 texts waiting a line stays for 2.5 seconds, with 4 for 1.2.
    float seconds = waiting_.size() > manyWait ? float(secondsToRead) : 2.5f;
    float middle = stage().height() / 2;
    if (!isOverWindow())
        return {.at = {besideQuests, stage().height() - belowTop}, .seconds = seconds, .max = 3, .isLeft = true};
    return {.at = {stage().width() / 2, middle - frameBelowMiddle}, .seconds = seconds, .max = 1, .height = 26};
}

void GainLines::tell(const std::string& markup) {
    // Comes first, so that a gain isn't added to a line in a place the player has left.
    followThePlayer();
    if (!areGainsHeldBack() && addToShown(markup)) return;
    // addUp() has already changed the waiting text when it returns true; that text keeps its place
    // in the queue.
    if (std::ranges::any_of(waiting_, [&](auto& text) { return addUp(text, markup); })) return;
    if (waiting_.size() >= maxWait) waiting_.pop_front();  // only a faulty server sends so many
    waiting_.push_back(markup);
    // The first text starts the timer. It runs until showNext() finds nothing shown and nothing
    // waiting, so later texts need no new one.
    if (shown_.empty() && waiting_.size() == 1) {
        timerScope_.end();  // in case the previous timer still runs
        timers().every(timerScope_, 0.1, [this] { showNext(); });
    }
    showNext();
}

void GainLines::forget() {
    waiting_.clear();
    for (Shown& shown : shown_) {
        if (shown.line) shown.line->clear();
    }
    shown_.clear();
}

bool GainLines::addToShown(const std::string& markup) {
    for (Shown& shown : shown_) {
        // The check for an ended line comes first, because addUp() changes the text when it
        // succeeds.
        if (!shown.line || !addUp(shown.markup, markup)) continue;
        Control& line = *shown.line.get();
        line.getChild<RichText>("text")->setString(shown.markup);
        // The sum may be wider than before, so background, scale and place are worked out again.
        fitToText(line, options());
        fadeOutAfter(line, options().seconds);
        shown.since = timers().now();  // the player must still read the sum
        return true;
    }
    return false;
}

// When the player opens or closes a window, messages that he can't have read yet are shown again in the other place.
void GainLines::followThePlayer() {
    // The loop below uses each line without a check.
    std::erase_if(shown_, [](const Shown& shown) { return !shown.line; });
    Foreground now = uiManager().foreground();
    if (now == Foreground::talk) now = Foreground::world;  // a talking character doesn't cover the messages' place
    if (isMapHidden()) now = Foreground::presentation;
    if (foreground_ == now) return;
    foreground_ = now;
    // Goes from the newest to the oldest, because each is put at the front: A and B are queued as
    // A, B again, ahead of the others.
    for (auto shown = shown_.rbegin(); shown != shown_.rend(); ++shown) {
        if (timers().now() - shown->since < secondsToRead) waiting_.push_front(shown->markup);
        shown->line->clear();
    }
    shown_.clear();
}

void GainLines::showNext() {
    followThePlayer();
    if (waiting_.empty() && shown_.empty()) return timerScope_.end();
    bool mustWait = foreground_ == Foreground::presentation || areGainsHeldBack();
    // Texts wait for room here, so showLine() needn't push out a line that is still being read.
    // options() is asked each time, since the display time depends on how many still wait.
    while (!waiting_.empty() && !mustWait && shown_.size() < options().max) {
        std::string markup = std::move(waiting_.front());
        waiting_.pop_front();
        show(markup);
    }
}

void GainLines::show(const std::string& markup) {
    auto text = create<RichText>();
    text->setDefaultFontSize(isOverWindow() ? 18 : 20);
    text->enableStroke(dark, 2);
    text->ignoreContentAdaptWithSize(true);
    text->setString(markup);
    Control& line = showLine(mainScene().messageLayer(), lines_, text, "msg" + std::to_string(++number_), options());
    shown_.push_back({&line, markup, timers().now()});
}

}

static GainLines& gainLines() { return kept<GainLines>(); }

void showMsg(const std::string& markup) {
    if (!markup.empty()) gainLines().tell(markup);
}
void forgetMsgs() { gainLines().forget(); }

// ---- beside a node

namespace {
struct Rising {
    struct One {
        WeakRef<DisplayObject> label;
        // Where the label started, in the world. Others are compared with this and not with where
        // it has risen to.
        Vec2 from;
        float width;
    };
    std::vector<One> all;  // the oldest first
};
}

// If several numbers appear in one place, each starts a line below the previous one, while that is still visible. If
// there is no room left, the number isn't shown.
static std::optional<Vec2> belowOthers(Vec2 at, float width) {
    constexpr float line = 30, lowest = 2 * line;
    const float first = at.y;
    std::vector<Rising::One>& all = kept<Rising>().all;
    std::erase_if(all, [](const Rising::One& one) { return !one.label; });
    // One pass from the oldest is enough for a stack: with others from 500 and 470, a number
    // wanted at 500 goes to 470 and then to 440. A fourth would start at 410, 90 below its place
    // and more than the 60 allowed, so it is left out.
    for (const Rising::One& one : all) {
        // Labels 40 and 60 wide don't overlap if their middles are at least 50 apart.
        bool isBeside = std::abs(one.from.x - at.x) >= (one.width + width) / 2;
        if (!isBeside && std::abs(one.from.y - at.y) < line) at.y = one.from.y - line;
    }
    if (first - at.y > lowest) return {};
    return at;
}

static void rise(DisplayObject& node, const std::string& text, Color color, Vec2 place) {
    auto label = Label::createWithText("rise", text, 24, color);
    label->enableStroke(dark, 2);
    label->setAnchorPoint(0.5f, 0.5f);
    Vec2 wanted = node.convertToWorldSpace(place);
    float width = label->getContentSize().width;
    wanted.x = std::clamp(wanted.x, width / 2, stage().width() - width / 2);
    std::optional<Vec2> at = belowOthers(wanted, width);
    // The label isn't in any layer yet and goes with its reference.
    if (!at) return;
    kept<Rising>().all.push_back({WeakRef<DisplayObject>(label.get()), *at, width});
    addTemporary(mainScene().messageLayer(), label, *at);
    label->setScale(0.6f);
    label->runAction(eased(Ease::backOut, scaleTo(0.2f, 1)));
    label->runAction(eased(Ease::sineOut, moveBy(1.2f, {0, 56})));
    // The three actions run side by side: the fading starts after 0.9 seconds and ends at 1.2,
    // together with the rise.
    label->runAction(sequence(delay(0.9f), fadeOut(0.3f), removeSelf()));
}

void showMsgOnNode(const std::string& text, DisplayObject& node) {
    rise(node, text, light, node.innerPoint(0.5f, 0.5f));
}

void showPowerUp(DisplayObject& node, std::int64_t by) {
    rise(node, "+" + std::to_string(by), jade, node.innerPoint(1, 0.5f) + Vec2{30, 0});
}

void createFlyAddNumAction(Label& label, std::int64_t number) {
    // The label only gives the place; its own text isn't changed.
    rise(label, "+" + std::to_string(number), jade, label.innerPoint(0.5f, 1));
}

void artWordScaleInEffect(DisplayObject& node, std::string_view word) {
    auto picture = Image::createWithFrame("artWord", word);
    picture->setAnchorPoint(0.5f, 0.5f);
    showWhileInSight(*picture, node);
    addTemporary(mainScene().messageLayer(), picture, node.convertToWorldSpace(node.innerPoint(0.5f, 0.5f)));
    // Starts large and invisible, and shrinks to its normal size while it fades in.
    picture->setScale(2.2f);
    picture->setOpacity(0);
    picture->runAction(fadeIn(0.12f));
    // Takes 0.25 + 0.7 + 0.25 = 1.2 seconds in all; the removal has to be the last step.
    picture->runAction(sequence(eased(Ease::backOut, scaleTo(0.25f, 1)), delay(0.7f),
                                together({fadeOut(0.25f), moveBy(0.25f, {0, 30})}), removeSelf()));
}
