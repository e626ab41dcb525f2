#pragma once
// Remembers where the rows of all lists lay in the last seconds, and finds where they are now.

#include "core/base/Control.h"

#include <deque>

class Scene;

class RowTracker {
public:
    void watch(Control& list);
    void look(double now);  // each frame
    bool has(DisplayObject& touched) const { return around(touched); }

    // Finds the row that lay under the point `at` at the time `then`, and returns where it is now. None: it was
    // removed, or is out of sight. Returns `at` outside of lists, and in lists whose rows have no setTapTarget().
    std::optional<Vec2> follow(Scene& scene, Vec2 at, double then) const;

private:
    struct Spot {            // a button or row
        std::uint64_t what;  // from meaningIn()
        Rect box;            // in the list
        bool operator==(const Spot&) const = default;
    };
    struct Snapshot {
        double since;
        std::vector<Spot> spots;  // from back to front
    };
    struct List {
        WeakRef<Control> list;
        std::deque<Snapshot> snapshots;
    };
    static void gather(Control& list, const Control& parent, const Transform& toList, std::vector<Spot>& spots);
    const List* around(DisplayObject& touched) const;

    std::vector<List> lists_;
};
