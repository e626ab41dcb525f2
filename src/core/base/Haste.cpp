#include "core/base/Haste.h"

#include "core/base/ActsOn.h"
#include "core/base/Scene.h"
#include "core/base/Stage.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"

static constexpr float samePlace = 40;       // a finger that taps again comes down this near
static constexpr double longestFrame = 0.1;  // that counts in full
static constexpr double secondsToRead = 1;   // a question in one sentence
static constexpr double doubleTap = 0.55;    // seconds that may lie between two taps that were meant for the same thing
static constexpr double longestRush = 2.5;   // whoever still taps by then means it
static constexpr double timeToLook = 0.7;    // that a tap on something new takes, at the least
static constexpr const char* harmless[] = {"领取", "停止"};  // on buttons that cost nothing

struct Arrival {
    double at = -1;  // by the scene's count
    double rest = 0;
};

void actsOn(DisplayObject& node, std::int64_t thing) { node.ext<ActsOn>().thing = thing; }

void mustBeRead(DisplayObject& question) {
    if (Scene* scene = stage().currentScene()) scene->haste().arrived(question, secondsToRead);
}

static void mix(std::uint64_t& sum, std::uint64_t value) { sum = (sum ^ value) * 1099511628211u; }

// Without its digits: a price or a countdown is still the same button.
static void mixWords(std::uint64_t& sum, const std::string& words) {
    for (char letter : words) {
        if (letter < '0' || letter > '9') mix(sum, std::uint8_t(letter));
    }
}

static DisplayObject& touchedAt(Scene& scene, Vec2 point) {
    Control* parent = &scene;
    while (DisplayObject* hit = parent->enabled && parent->touchChildren ? parent->getTouchedChild(point) : nullptr) {
        auto* control = dynamic_cast<Control*>(hit);
        if (!control) return *hit;
        parent = control;
    }
    return *parent;
}

static bool isAboutAThing(DisplayObject& node) {
    return node.ext<ActsOn>().thing != 0 || (node.getParent() && isAboutAThing(*node.getParent()));
}

// Whatever is there to be pressed may buy, give away or leave something. A window's cross, an award and the ground behind
// a message don't, and are tapped through in a hurry.
static bool mayCost(DisplayObject& touched) {
    DisplayObject* node = &touched;
    while (node && !dynamic_cast<Button*>(node) && !node->events().hasListener<Event::TouchEvent>())
        node = node->getParent();
    if (!node) return false;
    if (node->getName().find("lose") != std::string::npos) return isAboutAThing(*node);  // of a row: it deletes
    Size size = node->getContentSize();
    if (size.width * size.height > stage().width() * stage().height() / 4) return false;
    auto* button = dynamic_cast<Button*>(node);
    std::string caption = button && button->label() ? button->label()->getString() : "";
    return std::ranges::none_of(harmless, [&](const char* word) { return caption.find(word) != std::string::npos; });
}

// Tells things apart by their place in the tree, since lists make their rows anew.
static std::uint64_t identityOf(DisplayObject& touched) {
    std::uint64_t sum = 14695981039346656037u;
    auto* button = dynamic_cast<Button*>(&touched);
    if (Label* caption = button ? button->label() : nullptr) mixWords(sum, caption->getString());
    if (auto* links = dynamic_cast<RichText*>(&touched)) mixWords(sum, links->getString());
    for (DisplayObject* node = &touched; node; node = node->getParent()) {
        mix(sum, std::hash<std::string>{}(node->getName()));
        mix(sum, std::uint64_t(node->ext<ActsOn>().thing));
    }
    return sum;
}

void Haste::pass(double seconds) {
    now_ += std::min(seconds, longestFrame);
    look();
}

void Haste::look() {
    if (!last_ || isDown_) return;
    std::uint64_t there = identityOf(touchedAt(scene_, last_->at));
    if (there != std::exchange(last_->there, there)) last_->since = now_;
}

void Haste::arrived(DisplayObject& screen, double rest) { screen.ext<Arrival>() = {now_, rest}; }

static void addTapped(DisplayObject& node, std::vector<Rect>& places) {
    if (!node.isVisible()) return;
    if (dynamic_cast<Button*>(&node) || node.events().hasListener<Event::TouchEvent>()) {
        Rect box = node.getTouchBox();
        Vec2 low = node.parentNode()->convertToWorldSpace({box.minX(), box.minY()});
        Vec2 high = node.parentNode()->convertToWorldSpace({box.maxX(), box.maxY()});
        places.push_back(Rect::between(low.x, low.y, high.x, high.y));
    }
    if (auto* control = dynamic_cast<Control*>(&node)) {
        for (const Ref<DisplayObject>& child : control->getChildren()) addTapped(*child, places);
    }
}

void Haste::left(DisplayObject& screen) {
    bool hasSentItAway = now_ - touchedAt_ < timeToLook;
    if (hasSentItAway || !screen.isShown()) return;
    if (now_ - goneAt_ >= moment) gone_.clear();
    goneAt_ = now_;
    addTapped(screen, gone_);
}

bool Haste::isTooSoon(Vec2 at) {
    look();
    // Who goes on tapping hasn't seen it yet.
    double atLeast = now_ - refusedAt_ < moment ? 2 * moment : 0;
    auto isNew = [&](double since, double rest) { return since >= 0 && now_ - since < std::max(rest, atLeast); };
    DisplayObject& touched = touchedAt(scene_, at);
    for (DisplayObject* node = &touched; node; node = node->getParent()) {
        const Arrival& arrival = node->ext<Arrival>();
        if (isNew(arrival.at, arrival.rest)) return true;
    }
    bool isAgain = last_ && (at - last_->at).length() < samePlace;
    if (isAgain && identityOf(touched) == last_->meant) return false;
    auto wasHere = [&](const Rect& button) { return button.contains(at); };
    if (now_ - goneAt_ < moment && std::ranges::any_of(gone_, wasHere)) return true;
    if (!isAgain) return false;
    // Nor does he mean the world's ground, where two taps end what the hero does. Who wants to walk presses longer.
    bool walksAway = touched.getParent() == &scene_ && now_ - refusedAt_ < doubleTap;
    if (!mayCost(touched)) return isNew(last_->since, walksAway ? longestRush : doubleTap);
    return isNew(last_->since, now_ - refusedAt_ < secondsToRead ? longestRush : timeToLook);
}

void Haste::began(Vec2 at) {
    DisplayObject& touched = touchedAt(scene_, at);
    std::uint64_t meant = identityOf(touched);
    last_ = {at, meant, meant};
    touchedAt_ = now_;
    pressed_ = WeakRef<DisplayObject>(&touched);
    isDown_ = true;
}

bool Haste::hasTurned() const { return pressed_ && last_ && identityOf(*pressed_.get()) != last_->meant; }

void Haste::ended(bool wasTap) {
    isDown_ = false;
    touchedAt_ = now_;
    if (!wasTap) last_.reset();
}
