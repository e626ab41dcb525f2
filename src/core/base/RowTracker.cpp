/*
 * Keeps a short history of where the buttons and rows of each watched list lay, and redirects a
 * touch whose target has moved since the player aimed. look() adds a snapshot when the boxes
 * differ from the last ones; follow() picks the snapshot for a given time and searches for the
 * same row in a fresh gather(). Lists are held weakly and forgotten once they stop running, so one
 * that comes back needs watch() again.
 */
#include "core/base/RowTracker.h"

#include "core/base/TapMeaning.h"
#include "core/base/TouchedAt.h"

static constexpr double remembered = 10;   // seconds; a run of quick taps may last that long
static constexpr double unnoticed = 0.65;  // seconds; a change undone sooner is ignored

void RowTracker::watch(Control& list) {
    auto isIt = [&list](const List& one) { return one.list.get() == &list; };
    if (std::ranges::none_of(lists_, isIt)) lists_.push_back({&list, {}});
}

// Collects the buttons and rows that are visible in the list.
void RowTracker::gather(Control& list, const Control& parent, const Transform& toList, std::vector<Spot>& spots) {
    for (const Ref<engine::Node>& child : parent.nodes()) {
        auto* node = dynamic_cast<DisplayObject*>(child.get());
        // Leaves out all that lies below such a node, too.
        if (!node || !node->isVisible() || !node->touchEnabled) continue;
        Rect box = toList.box(node->getBoundingBox());
        if (box.intersection({0, 0, list.getContentSize().width, list.getContentSize().height}).empty()) continue;
        if (std::uint64_t what = node->answersTouches() ? meaningIn(list, *node) : 0) spots.push_back({what, box});
        auto* control = dynamic_cast<Control*>(node);
        if (control && control->touchChildren) gather(list, *control, toList * node->toParent(), spots);
    }
}

// Of the snapshots older than `remembered`, the newest one stays, because it tells how the list
// looked at the start of that span.
void RowTracker::look(double now) {
    std::erase_if(lists_, [](const List& one) { return !one.list || !one.list->isRunning(); });
    for (auto& [list, snapshots] : lists_) {
        std::vector<Spot> spots;  // none while the list is hidden
        if (list->isShown()) gather(*list.get(), *list.get(), {}, spots);
        // If A changes to B at 5.0 s and A is back at 5.4 s, B is dropped and A goes on with its
        // old time, as if nothing had happened.
        bool isBack =
            snapshots.size() > 1 && snapshots.end()[-2].spots == spots && now - snapshots.back().since < unnoticed;
        if (isBack) snapshots.pop_back();
        else if (snapshots.empty() || snapshots.back().spots != spots) snapshots.push_back({now, std::move(spots)});
        while (snapshots.size() > 1 && snapshots[1].since <= now - remembered) snapshots.pop_front();
    }
}

// The outermost list around the node.
const RowTracker::List* RowTracker::around(DisplayObject& touched) const {
    const List* found = nullptr;
    // Goes on up to the root, and each match replaces the one found below it.
    for (DisplayObject* node = &touched; node; node = node->getParent()) {
        for (const List& one : lists_)
            if (one.list.get() == node) found = &one;
    }
    return found;
}

std::optional<Vec2> RowTracker::follow(Scene& scene, Vec2 at, double then) const {
    const List* list = around(touchedAt(scene, at));
    if (!list || list->snapshots.empty()) return at;

    Control& control = *list->list.get();
    std::vector<Spot> now;
    gather(control, control, {}, now);
    // Spots are stored from back to front, so the reverse search finds the topmost.
    auto find = [](const std::vector<Spot>& spots, const auto& isIt) {
        return findIf(std::views::reverse(spots), isIt);
    };
    auto isThereStill = [&](const Spot& old) {
        return find(now, [&](const Spot& spot) { return spot.what == old.what; });
    };
    // Skips snapshots that share no row with the present one: the list was opened since then, or its page turned.
    auto seen = list->snapshots.begin();
    // With snapshots since 1, 4 and 9 and `then` = 5, the loop stops at 4, or goes on to 9 if the
    // one of 4 has no row in common with the present.
    auto isOther = [&] { return std::ranges::none_of(seen->spots, isThereStill); };
    while (seen + 1 != list->snapshots.end() && (seen[1].since <= then || isOther())) ++seen;

    auto isHere = [inside = control.convertToNodeSpace(at)](const Spot& spot) { return spot.box.contains(inside); };
    const Spot *meant = find(seen->spots, isHere), *there = find(now, isHere);
    if (!meant || (there && there->what == meant->what)) return at;
    const Spot* moved = find(now, [meant](const Spot& spot) { return spot.what == meant->what; });
    // Scene::touch() refuses the touch in this case.
    if (!moved) return {};
    Vec2 shift{moved->box.x - meant->box.x, moved->box.y - meant->box.y};
    Vec2 to = control.convertToWorldSpace(control.convertToNodeSpace(at) + shift);
    // The new place may be covered by something else, or lie outside the list.
    return around(touchedAt(scene, to)) == list ? std::optional(to) : std::nullopt;
}
