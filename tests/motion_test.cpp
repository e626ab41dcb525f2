// What moves under the finger or on the screen moves in each frame.

#include "core/ui/ScrollView.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "platform/engine/Input.h"
#include "tests/EachPage.h"

#include <unordered_map>

static constexpr double frame = 1.0 / 60;

namespace {

// Sums up how one node has moved over a series of looks, one look per frame.
struct Way {
    std::string name;  // the node may be gone at the end
    Vec2 at;
    float length = 0;
    int rest = 0, longestRest = 0;  // frames between two moves
};
using Ways = std::unordered_map<const engine::Node*, Way>;

// Compares a node's position with that at the last look, then does the same for its children. The
// first look only stores the position, so its step is 0. A hidden node is passed over with all
// below it, and its rest doesn't grow meanwhile.
void look(const engine::Node& node, Ways& ways) {
    if (!node.isVisible()) return;
    auto [known, isNew] = ways.try_emplace(&node, Way{node.getName(), node.getPosition()});
    Way& way = known->second;
    float step = (node.getPosition() - std::exchange(way.at, node.getPosition())).length();
    ++way.rest;
    // Only gaps between two moves count: not the wait before the first, when length is still 0,
    // nor the stillness after the last. A node that moves at looks 5, 6 and 9 has gaps of 1 and 3,
    // so longestRest is 3.
    if (step > 0 && way.length > 0) way.longestRest = std::max(way.longestRest, way.rest);
    if (step > 0) way.rest = 0;
    way.length += step;
    for (const Ref<engine::Node>& child : node.nodes()) look(*child, ways);
}

// Everything that handles touches by itself. Rows of a list don't: the list moves them.
void gather(DisplayObject& node, std::vector<WeakRef<DisplayObject>>& found) {
    if (!node.isVisible() || dynamic_cast<Button*>(&node) || dynamic_cast<ScrollView*>(&node)) return;
    if (node.touchEnabled && node.answersTouches() && isInWindow(node)) found.push_back(&node);
    auto* parent = dynamic_cast<Control*>(&node);
    if (parent && parent->touchChildren) parent->eachChild([&](DisplayObject& child) { gather(child, found); });
}

}

TEST(Motion, WhatIsDraggedFollowsInEachFrame) {
    // The finger goes 72 units in 36 frames, 2 in each, so whatever follows it has a step to make
    // every time.
    constexpr int frames = 36;
    constexpr float distance = 72;  // further, and the next page would come
    TestHud game(90);
    std::set<std::string> followers;
    onEachPage(game, [&](Panel& screen, int) {
        const std::string screenName = screen.getName();
        WeakRef<Panel> open = &screen;  // a tap may close it, or it closes by itself
        std::vector<WeakRef<DisplayObject>> places;
        gather(screen, places);
        Ways before;
        // First the screen runs untouched for about as long as a drag lasts, to learn what moves
        // without a finger.
        for (int i = 0; i < frames && open && !places.empty(); ++i) look(*open.get(), before), game.run(frame);
        for (const WeakRef<DisplayObject>& place : places) {
            if (!open || !place || !place->isShown()) continue;
            const std::string name = screenName + "/" + place->getName();
            if (name == "MarketSellOperateUI/bar") continue;  // its slider stops only at whole numbers
            Vec2 from = place->convertToWorldSpace(place->centerInner());
            Ways ways;
            input().began(0, from);
            for (int i = 0; i <= frames && open && place; ++i) {
                look(*open.get(), ways);
                input().moved(0, from + Vec2{-distance * float(i) / frames, 0});
                game.run(frame);
            }
            input().ended(0, from - Vec2{distance, 0});
            for (const auto& [node, way] : ways) {
                // Nodes may be gone by now, so their addresses serve only as keys. A node that
                // `before` doesn't know has no calm run to compare with and is left out.
                bool movesAnyway = !before.contains(node) || before[node].length > 0;
                if (movesAnyway || way.length < 8) continue;
                followers.insert(name);
                // A node that moves in each frame has a rest of 1. One skipped frame makes 2 and
                // still passes, two in a row make 3 and fail.
                EXPECT_LE(way.longestRest, 2) << name << ": " << way.name;
            }
            game.run(0.7);  // until all has slid back
            if (!uiManager().isUIOpened(screenName)) break;
        }
    });
    // Without this, a run that finds nothing to drag would pass.
    EXPECT_GE(followers.size(), 6u);
}

template <class World> static void walkWithUnevenFrames() {
    World world;
    TestHud game(60);
    game.goTo(101, {545, 937});
    sceneProxy().playerMoveTo(101, {2600, 900});
    game.run(3);  // now he is far enough from the map's edges
    Vec2 start = game.here(), place = *sceneProxy().getPlayerPositionInWindow();
    for (double seconds : {0.016, 0.019, 0.014, 0.04, 0.016, 0.015, 0.033, 0.016}) {
        game.run(seconds);
        EXPECT_LT((*sceneProxy().getPlayerPositionInWindow() - place).length(), 0.5f);
    }
    // In these 0.169 seconds he must have covered ground, since a hero who stands still would pass
    // the check above.
    EXPECT_GT((game.here() - start).length(), 20);
}

template <class World> static void jumpOnTheWay() {
    World world;
    TestHud game(60);
    game.goTo(101, {545, 937});
    sceneProxy().playerMoveTo(101, {2600, 900});
    game.run(2);
    sceneProxy().playerDoJump();
    game.run(frame);
    ASSERT_TRUE(sceneProxy().getPlayerIsJump());
    while (sceneProxy().getPlayerIsJump()) game.run(frame);
    // Looked at right after the frame in which the jump ends, so even a short stop on landing
    // would fail.
    EXPECT_EQ(sceneProxy().getPlayerState(), StateConsts::States::Move);
}

TEST(Motion, AHeroWhoLandsOnHisWayRunsOnAtOnce) {
    jumpOnTheWay<InNewerWorld>();
    jumpOnTheWay<InEarlierWorld>();
}

TEST(Motion, AWalkingHeroStaysInHisPlaceOnTheScreen) {
    walkWithUnevenFrames<InNewerWorld>();
    walkWithUnevenFrames<InEarlierWorld>();
}
