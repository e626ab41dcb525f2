#include "core/base/Haste.h"

#include "core/base/ActsOn.h"
#include "core/base/Scene.h"
#include "core/base/Stage.h"
#include "core/base/TouchedAt.h"
#include "core/base/UserAction.h"
#include "platform/base/Change.h"

static constexpr float samePlace = 40;       // a finger that taps again comes down this near
static constexpr float nearMiss = 20;        // and one that misses a button this far from it
static constexpr double longestFrame = 0.1;  // that counts in full
static constexpr double answersTake = 0.7;   // until what a tap closes has gone
static constexpr double onItsWay = 0.65;     // a finger is so long, and means what lay there as it set out
static constexpr double atOnce = 0.55;       // or only so long. Who taps on as soon hasn't looked in between.
static constexpr double aLook = 0.8;         // takes so long. Then he goes by what lies there now.
static constexpr double flingTakes = 1;      // until a list rests that he has flung

namespace {

struct Harmless {
    bool isSo = false;
};

}

struct Arrival {
    double at = -1;  // by the scene's count
    double rest = 0;
    bool isHis = false;  // his own tap has opened it
};

void actsOn(DisplayObject& node, std::int64_t thing) { node.ext<ActsOn>().thing = thing; }

void costsNothing(DisplayObject& button, bool isSo) { button.ext<Harmless>().isSo = isSo; }

void costs(DisplayObject& button, std::int64_t thing, std::int64_t price) {
    ActsOn& now = button.ext<ActsOn>();
    bool isFirst = now.sells == 0, isOther = changeTo(now.sells, thing), costsOther = changeTo(now.price, price);
    if ((isOther || costsOther) && !isFirst) usesAnother(button);
}

void usesAnother(DisplayObject& button) {
    Scene* scene = stage().currentScene();
    bool isHisChoice = UserAction::isCurrent();
    button.ext<ActsOn>().isUnasked = !isHisChoice;
    if (scene && !isHisChoice) scene->haste().strayed();
}

void mustBeRead(DisplayObject& question) {
    if (Scene* scene = stage().currentScene()) scene->haste().arrived(question, Haste::toRead);
}

static void mix(std::uint64_t& sum, std::uint64_t value) { sum = (sum ^ value) * 1099511628211u; }

// Without its digits: a price or a countdown, as in 领取(5), is still the same button.
static void mixWords(std::uint64_t& sum, const std::string& words) {
    for (char letter : words) {
        bool isOfNumber = (letter >= '0' && letter <= '9') || letter == '(' || letter == ')';
        if (!isOfNumber) mix(sum, std::uint8_t(letter));
    }
}

// A button that has just turned grey doesn't refuse the finger that made it so.
static bool isHarmless(DisplayObject& button) {
    return (button.ext<Harmless>().isSo || saysClaim(button.words())) && !button.ext<ActsOn>().isGrey;
}

static bool isGround(DisplayObject& touched) { return touched.getParent() == stage().currentScene(); }

// What lies between a window's buttons doesn't, but the ground of the world ends what the hero does.
static bool mayCost(DisplayObject& touched) {
    DisplayObject* button = answering(touched);
    return button ? !isHarmless(*button) : isGround(touched);
}

static std::uint64_t sumOfWords(DisplayObject& touched) {
    std::uint64_t sum = 14695981039346656037u;
    if (touched.ext<ActsOn>().sells == 0) mixWords(sum, touched.words());
    return sum;
}

static void mixName(std::uint64_t& sum, const DisplayObject& node) {
    mix(sum, std::hash<std::string>{}(node.getName()));
}

static void mixUse(std::uint64_t& sum, const ActsOn& now) {
    mix(sum, std::uint64_t(now.thing) * 2 + now.isGrey);
    mix(sum, std::uint64_t(now.sells));
    mix(sum, std::uint64_t(now.price));
}

// Tells things apart by their place in the tree, since lists make their rows anew.
std::uint64_t meaningOf(DisplayObject& touched) {
    std::uint64_t sum = sumOfWords(touched);
    for (DisplayObject* node = &touched; node; node = node->getParent()) {
        mixName(sum, *node);
        mixUse(sum, node->ext<ActsOn>());
    }
    return sum;
}

std::uint64_t meaningIn(const Control& list, DisplayObject& touched) {
    std::uint64_t sum = sumOfWords(touched), told = 0;
    for (DisplayObject* node = &touched; node && node != &list; node = node->getParent()) {
        const ActsOn& now = node->ext<ActsOn>();
        mixUse(sum, now);
        if (now.thing != 0) told = sum;  // a row's own name only counts the places
        mixName(sum, *node);
    }
    return told;
}

void Haste::pass(double seconds) {
    now_ += std::min(seconds, longestFrame);
    if (!isInARun()) setOut_ = std::max(setOut_, now_ - onItsWay);
    lists_.look(now_);
    look();
}

bool Haste::isInARun() const { return now_ - handAt_ < aLook; }

static bool isNear(Vec2 one, Vec2 other) { return (one - other).length() < samePlace; }

bool Haste::isAgain(Vec2 at) const { return last_ && isNear(last_->at, at); }

bool Haste::isRefusedRow(Vec2 at) const {
    return missedRow_ && isNear(*missedRow_, at) && now_ - missedAt_ < longestPause;
}

// He has seen that it was refused.
bool Haste::insistsOn(Vec2 at) const { return isRefusedRow(at) && now_ - missedAt_ > atOnce; }

void Haste::strayed() { strayedAt_ = strayedSince_ = now_; }

// He goes on, and hasn't seen it yet.
void Haste::straysOn() {
    if (hasStrayed() && now_ - strayedSince_ < longestPause - toRead) strayedAt_ = now_;
}

// What pulses or swings comes and goes at its edge, and is new there only once.
void Haste::look() {
    if (!last_ || isDown_) return;
    bool isNew = last_->known.insert(meaningOf(touchedAt(scene_, last_->at))).second;
    if (isNew) last_->newSince = last_->restsSince = now_;
}

// What his own tap opens he has expected since his finger came down, and may know by heart, unless it must be read.
void Haste::arrived(DisplayObject& screen, double rest) {
    bool hasOpenedIt = last_ && touchedAt_ == now_ && UserAction::isCurrent() && rest < toRead;
    screen.ext<Arrival>() = {hasOpenedIt ? last_->tappedAt : now_, rest, hasOpenedIt};
}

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
    if (!screen.isShown()) return;
    std::vector<Rect> places;
    addTapped(screen, places);
    auto isTapped = [this](const Rect& place) { return last_ && place.contains(last_->at); };
    bool hasSentItAway = now_ - touchedAt_ < answersTake && std::ranges::any_of(places, isTapped);
    if (hasSentItAway) return;
    if (now_ - goneAt_ >= moment) gone_.clear();
    goneAt_ = now_;
    gone_.insert(gone_.end(), places.begin(), places.end());
}

std::optional<Vec2> Haste::aim(Vec2 at) {
    look();
    bool seesIt = isAgain(at) || insistsOn(at);
    auto follow = [&](double seen) { return seesIt ? at : lists_.follow(scene_, at, seen); };
    std::optional<Vec2> to = follow(setOut_);
    double known = last_ ? std::min(setOut_, std::max(now_ - toRead, last_->tappedAt)) : setOut_;
    double latest = now_ - handAt_ < atOnce ? setOut_ : std::max(setOut_, now_ - atOnce);
    bool hasGone = !follow(known), isUnclear = follow(latest) != to || (isRefusedRow(at) && !seesIt);
    bool buysAnother = hasStrayed() && !lists_.has(touchedAt(scene_, at)) && !isGround(touchedAt(scene_, at));
    DisplayObject* button = answering(touchedAt(scene_, at));
    bool isUnasked = button && button->ext<ActsOn>().isUnasked && !isAgain(at);  // also if it costs nothing
    bool isUnread = (mayCost(touchedAt(scene_, at)) || isUnasked) && (hasGone || isUnclear || buysAnother);
    return to && !isUnread && !justCome(touchedAt(scene_, *to)) && !hasTurned(at) ? to : std::nullopt;
}

Arrival* Haste::justCome(DisplayObject& touched) const {
    for (DisplayObject* node = &touched; node; node = node->getParent()) {
        Arrival& arrival = node->ext<Arrival>();
        bool isNew = arrival.at >= 0 && now_ - arrival.at < arrival.rest;
        if (isNew && (mayCost(touched) || !arrival.isHis)) return &arrival;
    }
    return nullptr;
}

bool Haste::hasTurned(Vec2 at) const {
    DisplayObject& touched = touchedAt(scene_, at);
    if (isAgain(at) && meaningOf(touched) == last_->meant) return false;
    auto wasHere = [&](const Rect& button) { return button.contains(at); };
    if (now_ - goneAt_ < moment && std::ranges::any_of(gone_, wasHere)) return true;
    if (!isAgain(at) || last_->newSince < 0) return false;
    if (!mayCost(touched)) return now_ - last_->tappedAt < doubleTap;
    return now_ - last_->restsSince < (isGround(touched) ? toSeeTheGround : toRead);
}

// Who taps beside a question that he must read goes on with what he was at, and hasn't seen it yet.
void Haste::refused(Vec2 at) {
    DisplayObject& touched = touchedAt(scene_, at);
    handAt_ = now_;
    bool isInList = lists_.has(touched);
    if (isInList && !isRefusedRow(at)) {
        missedRow_ = at;
        missedAt_ = now_;
        strayed();
    }
    straysOn();
    if (!mayCost(touched)) {
        if (isInList) setOut_ = now_;
        Arrival* question = justCome(touched);
        if (question && question->rest >= toRead) question->rest = std::min(now_ - question->at + toRead, longestPause);
    }
    if (!isAgain(at) || meaningOf(touched) == last_->chosen) return;
    if (now_ - last_->newSince < longestPause - toRead) last_->restsSince = now_;
}

// A tap just beside a button was meant for it.
static DisplayObject& meantBy(Scene& scene, Vec2 at) {
    for (Vec2 by : {Vec2{0, 0}, {-nearMiss, 0}, {nearMiss, 0}, {0, -nearMiss}, {0, nearMiss}}) {
        DisplayObject& touched = touchedAt(scene, at + by);
        if (answering(touched)) return touched;
    }
    return touchedAt(scene, at);
}

void Haste::began(Vec2 at, Vec2 to) {
    DisplayObject& touched = touchedAt(scene_, to);
    pressed_ = WeakRef<DisplayObject>(&touched);
    pressedAs_ = meaningOf(touched);
    std::uint64_t meant = meaningOf(meantBy(scene_, to));
    std::uint64_t chosen = mayCost(touched) ? meant : isAgain(at) ? last_->chosen : 0;
    std::uint64_t there = meaningOf(touchedAt(scene_, at));
    // Who taps on goes by what he saw at first, until he pauses or taps one place of a list again.
    bool isInList = lists_.has(touched) && answering(touched);
    bool seesIt = isInList && (isAgain(at) || insistsOn(at));
    if (isInList) rowAt_ = now_;
    bool goesOn = to != at || (isInARun() && now_ - rowAt_ < longestPause && !seesIt);
    if (!goesOn) setOut_ = std::max(setOut_, now_ - moment);  // what has come since he hasn't seen yet
    last_ = {.at = at, .meant = meant, .chosen = chosen, .known = {meant, pressedAs_, there}, .tappedAt = now_};
    if (isInList) missedRow_.reset(), strayedAt_ = -1;
    straysOn();
    touchedAt_ = handAt_ = now_;
    isDown_ = true;
}

bool Haste::pressedHasTurned() const { return pressed_ && meaningOf(*pressed_.get()) != pressedAs_; }

bool Haste::isHarmless() const { return touchedAt_ == now_ && last_ && last_->chosen != last_->meant; }

void Haste::ended(bool wasTap) {
    isDown_ = false;
    touchedAt_ = handAt_ = now_;
    if (wasTap) return;
    last_.reset();
    setOut_ = now_ + flingTakes;  // what he scrolls he sees
}
