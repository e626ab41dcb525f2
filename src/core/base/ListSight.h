#pragma once
// What lay where in the lists a moment ago, and where it is now. A list closes up, sorts itself anew or scrolls while a
// finger is on its way to one of its rows.

#include "core/base/Control.h"

#include <deque>

class Scene;

class ListSight {
public:
    void watch(Control& list);
    void look(double now);  // each frame
    bool has(DisplayObject& touched) const { return around(touched); }

    // Where that is now which lay at this place then: mostly here, also if its list doesn't tell its rows apart. None: it
    // has gone, or lies out of sight.
    std::optional<Vec2> follow(Scene& scene, Vec2 at, double then) const;

private:
    struct Spot {  // that answers taps
        std::uint64_t what;
        Rect box;  // in the list
        bool operator==(const Spot&) const = default;
    };
    struct View {
        double since;
        std::vector<Spot> spots;  // from back to front
    };
    struct List {
        WeakRef<Control> list;
        std::deque<View> views;
    };
    static void gather(Control& list, const Control& parent, const Transform& toList, std::vector<Spot>& spots);
    const List* around(DisplayObject& touched) const;

    std::vector<List> lists_;
};
