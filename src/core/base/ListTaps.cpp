#include "core/base/ListTaps.h"

#include "core/base/TapGuard.h"
#include "core/base/TapMeaning.h"
#include "core/base/TouchedAt.h"

// In seconds:
static constexpr double maxLookToTap = 0.65;
static constexpr double minPauseToLook = 0.55;  // in a shorter pause even a quick player doesn't look
static constexpr double pauseWithLook = 0.8;    // in a pause this long the player surely looks
static constexpr double flingSeconds = 1;       // until a list stands still after a fling

bool isSamePlace(Vec2 one, Vec2 other) {
    static constexpr float apart = 40;
    return (one - other).length() < apart;
}

void ListTaps::pass(double now) {
    now_ = now;
    if (!isOngoing()) watchedUntil_ = std::max(watchedUntil_, now_ - maxLookToTap);
    lists_.look(now_);
}

bool ListTaps::isOngoing() const { return now_ - lastTouch_ < pauseWithLook; }

bool ListTaps::isRefusedRow(Vec2 at) const {
    return refusedRow_ && isSamePlace(*refusedRow_, at) && now_ - refusedAt_ < TapGuard::maxRefusal;
}

// The player has seen that his tap was refused, and taps there again.
bool ListTaps::insistsOn(Vec2 at) const { return isRefusedRow(at) && now_ - refusedAt_ > minPauseToLook; }

ListTaps::Aim ListTaps::aim(Vec2 at, bool isAgain, double lastTap) const {
    bool seesIt = isAgain || insistsOn(at);
    auto follow = [&](double seen) { return seesIt ? at : lists_.follow(scene_, at, seen); };
    std::optional<Vec2> to = follow(watchedUntil_);
    double atLastTap = std::min(watchedUntil_, std::max(now_ - TapGuard::secondsToRead, lastTap));
    double ifHeLookedAgain =
        now_ - lastTouch_ < minPauseToLook ? watchedUntil_ : std::max(watchedUntil_, now_ - minPauseToLook);
    return {to, !follow(atLastTap) || follow(ifHeLookedAgain) != to || (isRefusedRow(at) && !seesIt)};
}

void ListTaps::refused(Vec2 at) {
    DisplayObject& touched = touchedAt(scene_, at);
    lastTouch_ = now_;
    if (isInList(touched) && !isRefusedRow(at)) {
        refusedRow_ = at;
        refusedAt_ = now_;
        noteChoiceChanged();
    }
    extendWrongChoice();
    if (isInList(touched) && !mayCost(touched)) watchedUntil_ = now_;
}

void ListTaps::began(Vec2 at, Vec2 to, bool isAgain) {
    DisplayObject& touched = touchedAt(scene_, to);
    bool isRow = isInList(touched) && touchHandlerOf(touched);
    bool seesIt = isRow && (isAgain || insistsOn(at));
    if (isRow) lastRowTap_ = now_;
    bool goesOn = to != at || (isOngoing() && now_ - lastRowTap_ < TapGuard::maxRefusal && !seesIt);
    if (!goesOn) watchedUntil_ = std::max(watchedUntil_, now_ - TapGuard::secondsToSee);
    if (isRow) {
        refusedRow_.reset();
        wrongAt_ = -1;
    }
    extendWrongChoice();
    lastTouch_ = now_;
}

void ListTaps::ended(bool wasTap) {
    lastTouch_ = now_;
    if (!wasTap) watchedUntil_ = now_ + flingSeconds;
}

bool ListTaps::isChoiceWrong() const { return now_ - wrongAt_ < TapGuard::secondsToRead; }

// A player who taps on without a pause hasn't yet seen that the wrong row is selected.
void ListTaps::extendWrongChoice() {
    if (isChoiceWrong() && now_ - wrongSince_ < TapGuard::maxRefusal - TapGuard::secondsToRead) wrongAt_ = now_;
}
