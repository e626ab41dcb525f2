#include "core/base/TapGuard.h"

#include "core/base/Scene.h"
#include "core/base/TapMeaning.h"
#include "core/base/TapTarget.h"
#include "core/base/TouchedAt.h"
#include "core/base/UserAction.h"

static constexpr float nearMiss = 20;           // a tap within this distance of a button was meant for it
static constexpr double longestFrame = 0.1;     // seconds; longer frames count as this
static constexpr double tapClosesWithin = 0.7;  // seconds; if a tapped window closes sooner, the tap has closed it

struct Arrival {
    double at = -1;  // when the window appeared, by TapGuard::now_
    double pause = 0;
    bool isByPlayer = false;  // the player's own tap has opened it
};

void TapGuard::pass(double seconds) {
    now_ += std::min(seconds, longestFrame);
    rows_.pass(now_);
    look();
}

// Notes when another button comes to the place of the last tap. Each button counts only once: a
// pulsing one may cover the place again and again.
void TapGuard::look() {
    if (!last_ || isDown_) return;
    bool isNew = last_->known.insert(meaningOf(touchedAt(scene_, last_->at))).second;
    if (isNew) last_->newSince = last_->waitsSince = now_;
}

// If the player's tap has opened the window, `pause` begins at that tap, unless the window must be read.
void TapGuard::appeared(DisplayObject& screen, double pause) {
    bool hasOpenedIt = last_ && acceptedAt_ == now_ && UserAction::isCurrent() && pause < secondsToRead;
    screen.ext<Arrival>() = {hasOpenedIt ? last_->time : now_, pause, hasOpenedIt};
}

static void addTouchable(DisplayObject& node, std::vector<Rect>& places) {
    if (!node.isVisible()) return;
    if (node.answersTouches()) {
        Rect box = node.getTouchBox();
        Vec2 low = node.parentNode()->convertToWorldSpace({box.minX(), box.minY()});
        Vec2 high = node.parentNode()->convertToWorldSpace({box.maxX(), box.maxY()});
        places.push_back(Rect::between(low.x, low.y, high.x, high.y));
    }
    if (auto* control = dynamic_cast<Control*>(&node)) {
        for (const Ref<DisplayObject>& child : control->getChildren()) addTouchable(*child, places);
    }
}

void TapGuard::disappears(DisplayObject& screen) {
    if (!screen.isShown()) return;
    std::vector<Rect> places;
    addTouchable(screen, places);
    auto isTapped = [this](const Rect& place) { return last_ && place.contains(last_->at); };
    bool hasSentItAway = now_ - acceptedAt_ < tapClosesWithin && std::ranges::any_of(places, isTapped);
    if (hasSentItAway) return;
    if (now_ - goneAt_ >= secondsToSee) gone_.clear();
    goneAt_ = now_;
    gone_.insert(gone_.end(), places.begin(), places.end());
}

std::optional<Vec2> TapGuard::aim(Vec2 at) {
    look();
    auto [to, isUnclear] = rows_.aim(at, isAgain(at), last_ ? last_->time : now_);
    DisplayObject& touched = touchedAt(scene_, at);
    bool buysAnother = rows_.isChoiceWrong() && !rows_.isInList(touched) && !isGround(touched);
    DisplayObject* button = touchHandlerOf(touched);
    // a button that uses an item which the game has selected is checked as if it cost something
    bool isAutoChosen = button && button->ext<TapTarget>().isAutoChosen && !isAgain(at);
    bool isUnread = (mayCost(touched) || isAutoChosen) && (isUnclear || buysAnother);
    return to && !isUnread && !unseenScreen(touchedAt(scene_, *to)) && !hasChanged(at) ? to : std::nullopt;
}

Arrival* TapGuard::unseenScreen(DisplayObject& touched) const {
    for (DisplayObject* node = &touched; node; node = node->getParent()) {
        Arrival& arrival = node->ext<Arrival>();
        bool isNew = arrival.at >= 0 && now_ - arrival.at < arrival.pause;
        if (isNew && (mayCost(touched) || !arrival.isByPlayer)) return &arrival;
    }
    return nullptr;
}

bool TapGuard::hasChanged(Vec2 at) const {
    DisplayObject& touched = touchedAt(scene_, at);
    if (isAgain(at) && meaningOf(touched) == last_->meant) return false;
    auto wasHere = [&](const Rect& button) { return button.contains(at); };
    if (now_ - goneAt_ < secondsToSee && std::ranges::any_of(gone_, wasHere)) return true;
    if (!isAgain(at) || last_->newSince < 0) return false;
    if (!mayCost(touched)) return now_ - last_->time < maxDoubleTapPause;
    return now_ - last_->waitsSince < (isGround(touched) ? secondsToSeeGround : secondsToRead);
}

void TapGuard::refused(Vec2 at) {
    DisplayObject& touched = touchedAt(scene_, at);
    rows_.refused(at);
    if (!mayCost(touched)) {  // a tap beside a question that the player hasn't read extends its pause
        Arrival* question = unseenScreen(touched);
        if (question && question->pause >= secondsToRead)
            question->pause = std::min(now_ - question->at + secondsToRead, maxRefusal);
    }
    if (!isAgain(at) || meaningOf(touched) == last_->chosen) return;
    if (now_ - last_->newSince < maxRefusal - secondsToRead) last_->waitsSince = now_;
}

static DisplayObject& meantBy(Scene& scene, Vec2 at) {
    for (Vec2 by : {Vec2{0, 0}, {-nearMiss, 0}, {nearMiss, 0}, {0, -nearMiss}, {0, nearMiss}}) {
        DisplayObject& touched = touchedAt(scene, at + by);
        if (touchHandlerOf(touched)) return touched;
    }
    return touchedAt(scene, at);
}

void TapGuard::began(Vec2 at, Vec2 to) {
    DisplayObject& touched = touchedAt(scene_, to);
    pressed_ = WeakRef<DisplayObject>(&touched);
    pressedAs_ = meaningOf(touched);
    std::uint64_t meant = meaningOf(meantBy(scene_, to));
    std::uint64_t chosen = mayCost(touched) ? meant : isAgain(at) ? last_->chosen : 0;
    std::uint64_t there = meaningOf(touchedAt(scene_, at));
    rows_.began(at, to, isAgain(at));
    last_ = {.at = at, .meant = meant, .chosen = chosen, .known = {meant, pressedAs_, there}, .time = now_};
    acceptedAt_ = now_;
    isDown_ = true;
}

bool TapGuard::pressedHasChanged() const { return pressed_ && meaningOf(*pressed_.get()) != pressedAs_; }

bool TapGuard::lastTapCostsNothing() const { return acceptedAt_ == now_ && last_ && last_->chosen != last_->meant; }

void TapGuard::ended(bool wasTap) {
    isDown_ = false;
    acceptedAt_ = now_;
    rows_.ended(wasTap);
    if (!wasTap) last_.reset();
}
