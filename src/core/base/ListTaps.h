#pragma once
// Finds the row of a list that a tap is meant for, though the list moves or is sorted meanwhile. The player looks
// before he begins to tap, and when he pauses. His taps mean what he saw at the last look.

#include "core/base/RowTracker.h"

class ListTaps {
public:
    explicit ListTaps(Scene& scene) : scene_(scene) {}

    void watch(Control& list) { lists_.watch(list); }
    void pass(double now);  // each frame
    bool isInList(DisplayObject& touched) const { return lists_.has(touched); }

    struct Aim {
        std::optional<Vec2> to;  // where the row is now. None: it was removed, or is out of sight
        bool isUnclear = false;  // the player may have seen the list's latest change, and mean another row
    };
    // isAgain: the last tap was at the same place, so the row that is there now is meant.
    Aim aim(Vec2 at, bool isAgain, double lastTap) const;

    void refused(Vec2 at);
    void began(Vec2 at, Vec2 to, bool isAgain);  // `to` is from aim()
    void ended(bool wasTap);

    // The selected row isn't what the player wants: the selection changed by itself, or his tap on another row was
    // refused.
    void noteChoiceChanged() { wrongSince_ = wrongAt_ = now_; }
    bool isChoiceWrong() const;

private:
    bool isOngoing() const;  // the player taps without a pause
    bool isRefusedRow(Vec2 at) const;
    bool insistsOn(Vec2 at) const;
    void extendWrongChoice();

    Scene& scene_;
    RowTracker lists_;
    double now_ = 0;
    double watchedUntil_ = -1;  // the player's last look at the lists; after a fling, the time when it ends
    double lastTouch_ = -1;     // also a refused one
    double lastRowTap_ = -1;
    std::optional<Vec2> refusedRow_;
    double refusedAt_ = -1;
    double wrongSince_ = -1;  // when the selection changed by itself, or a tap on a row was refused
    double wrongAt_ = -1;     // isChoiceWrong() ends secondsToRead after this; a tap until then renews it
};

bool isSamePlace(Vec2 one, Vec2 other);  // so close that the finger taps the same place again
