#include "core/base/Haste.h"

#include "core/base/ActsOn.h"
#include "core/base/Scene.h"
#include "core/base/Stage.h"
#include "core/base/TouchedAt.h"
#include "platform/base/Change.h"

static constexpr float samePlace = 40;       // a finger that taps again comes down this near
static constexpr double longestFrame = 0.1;  // that counts in full
static constexpr double secondsToRead = 1;   // a question in one sentence
static constexpr double answersTake = 0.7;   // until what a tap closes has gone

namespace {

// How long something new under the finger takes no tap. Who has just tapped in vain hasn't seen it yet: for him it rests
// longer.
struct Rest {
    double usual;
    double inARush, rushLasts;  // seconds since the tap in vain
};
constexpr Rest ofGround{0.55, 2.5, 0.55};    // two taps there end what the hero does
constexpr Rest ofHarmless{0.55, 0.7, 0.35};  // two slow taps that were meant for the same thing
constexpr Rest ofCostly{secondsToRead, 2.5, 0.8};
constexpr Rest ofScreen(double itsOwn) { return {itsOwn, std::max(itsOwn, 2 * Haste::moment), Haste::moment}; }

struct Harmless {
    bool isSo = false;
};

}

struct Arrival {
    double at = -1;  // by the scene's count
    double rest = 0;
};

void actsOn(DisplayObject& node, std::int64_t thing) { node.ext<ActsOn>().thing = thing; }

void costsNothing(DisplayObject& button, bool isSo) { button.ext<Harmless>().isSo = isSo; }

void costs(DisplayObject& button, std::int64_t thing, std::int64_t price) {
    ActsOn& now = button.ext<ActsOn>();
    bool isSame = !changeTo(now.sells, thing);
    if (changeTo(now.price, price) && isSame) mustBeRead(button);
}

void mustBeRead(DisplayObject& question) {
    if (Scene* scene = stage().currentScene()) scene->haste().arrived(question, secondsToRead);
}

static void mix(std::uint64_t& sum, std::uint64_t value) { sum = (sum ^ value) * 1099511628211u; }

// Without its digits: a price or a countdown, as in 领取(5), is still the same button.
static void mixWords(std::uint64_t& sum, const std::string& words) {
    for (char letter : words) {
        bool isOfNumber = (letter >= '0' && letter <= '9') || letter == '(' || letter == ')';
        if (!isOfNumber) mix(sum, std::uint8_t(letter));
    }
}

// Whatever is there to be pressed may buy, give away or leave something, unless it says otherwise. The ground behind a
// message doesn't. A button that has just turned grey needs as much time: it doesn't refuse the finger that made it so.
static bool mustBeSeen(DisplayObject& touched) {
    DisplayObject* node = answering(touched);
    return node && (!node->ext<Harmless>().isSo || node->ext<ActsOn>().isGrey);
}

// Tells things apart by their place in the tree, since lists make their rows anew.
std::uint64_t meaningOf(DisplayObject& touched) {
    std::uint64_t sum = 14695981039346656037u;
    mixWords(sum, touched.words());
    for (DisplayObject* node = &touched; node; node = node->getParent()) {
        mix(sum, std::hash<std::string>{}(node->getName()));
        const ActsOn& now = node->ext<ActsOn>();
        mix(sum, std::uint64_t(now.thing) * 2 + now.isGrey);
        mix(sum, std::uint64_t(now.price));
    }
    return sum;
}

void Haste::pass(double seconds) {
    now_ += std::min(seconds, longestFrame);
    look();
}

void Haste::look() {
    if (!last_ || isDown_) return;
    std::uint64_t there = meaningOf(touchedAt(scene_, last_->at));
    if (changeTo(last_->there, there)) last_->since = now_;
}

void Haste::arrived(DisplayObject& screen, double rest) { screen.ext<Arrival>() = {now_, rest}; }

static void addTapped(DisplayObject& node, std::vector<Rect>& places) {
    if (!node.isVisible()) return;
    if (node.answersTouches()) {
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
    bool hasSentItAway = now_ - touchedAt_ < answersTake;
    if (hasSentItAway || !screen.isShown()) return;
    if (now_ - goneAt_ >= moment) gone_.clear();
    goneAt_ = now_;
    addTapped(screen, gone_);
}

bool Haste::isTooSoon(Vec2 at) {
    look();
    auto isNew = [this](double since, const Rest& rest) {
        bool rushes = now_ - refusedAt_ < rest.rushLasts;
        return since >= 0 && now_ - since < (rushes ? rest.inARush : rest.usual);
    };
    DisplayObject& touched = touchedAt(scene_, at);
    for (DisplayObject* node = &touched; node; node = node->getParent()) {
        const Arrival& arrival = node->ext<Arrival>();
        if (isNew(arrival.at, ofScreen(arrival.rest))) return true;
    }
    bool isAgain = last_ && (at - last_->at).length() < samePlace;
    if (isAgain && meaningOf(touched) == last_->meant) return false;
    auto wasHere = [&](const Rect& button) { return button.contains(at); };
    if (now_ - goneAt_ < moment && std::ranges::any_of(gone_, wasHere)) return true;
    if (!isAgain) return false;
    if (mustBeSeen(touched)) return isNew(last_->since, ofCostly);
    bool isGround = touched.getParent() == &scene_;
    return isNew(last_->since, isGround ? ofGround : ofHarmless);
}

void Haste::began(Vec2 at) {
    DisplayObject& touched = touchedAt(scene_, at);
    std::uint64_t meant = meaningOf(touched);
    last_ = {at, meant, meant};
    touchedAt_ = now_;
    pressed_ = WeakRef<DisplayObject>(&touched);
    isDown_ = true;
}

bool Haste::hasTurned() const { return pressed_ && last_ && meaningOf(*pressed_.get()) != last_->meant; }

void Haste::ended(bool wasTap) {
    isDown_ = false;
    touchedAt_ = now_;
    if (!wasTap) last_.reset();
}
