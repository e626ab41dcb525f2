/*
 * Builds views from records written in code, leads a finger over them frame by frame, and collects
 * the scroll events as words that a test can compare. A test places a view, calls press(), move()
 * and lift() in that order, and reads the result with takeEvents(), which also empties it.
 */
#pragma once
// For tests of scrolling with a finger, in a view of 300 x 300 at (100, 100).

#include "core/Platform.h"
#include "core/scene/MainScene.h"
#include "core/ui/ScrollView.h"
#include "platform/engine/Input.h"
#include "tests/TestClient.h"

struct ListsFixture : testing::Test {
    TestClient game;
    Hand hand{[this] { game.run(1.0 / 60); }};
    std::string told;

    static LayoutNode box(std::string name, float width, float height, std::vector<LayoutNode> children = {},
                          const char* type = "Container") {
        return {.name = name, .type = type, .width = width, .height = height, .children = std::move(children)};
    }

    template <class View> Ref<View> place(std::vector<LayoutNode> children) {
        auto skin = std::make_shared<LayoutNode>(box("view", 300, 300, std::move(children)));
        skin->x = skin->y = 100;
        // Earlier views go, so that the finger meets just the new one.
        mainScene().uiLayer().removeAllChildren();
        return mainScene().uiLayer().add(create<View>(Skin(skin)));
    }

    // Makes a list with the models "item1", "item2" ..., which have these heights.
    template <class View> Ref<View> list(std::initializer_list<float> heights, const char* type = "Container") {
        LayoutNode inner = box("inner", 0, 0);
        for (float height : heights) {
            // These records are the list's models; it has no items until a test inserts some.
            inner.children.push_back(box("item" + std::to_string(inner.children.size() + 1), 300, height, {}, type));
        }
        return place<View>({inner});
    }

    void listenTo(ScrollView& view) {
        view.on<Event::ScrollEvent>([this](const Event::ScrollEvent& event) {
            // Indexed by the event's type, so the order must match that of its values. Each word
            // is followed by a space, as in "began left ".
            static constexpr const char* names[] = {"began",  "end",       "left", "outLeft", "right",   "outRight",
                                                    "bottom", "outBottom", "top",  "outTop",  "released"};
            told += std::string(names[int(event.etype)]) + " ";
        });
    }
    std::string takeEvents() { return std::exchange(told, ""); }

    // Runs one frame more than `count`, because a new action does nothing in its first frame.
    void frames(int count) {
        for (int i = 0; i <= count; ++i) game.run(0.01);
    }

    // The pause passes before the press. finger_ keeps the place from which move() and lift() go
    // on.
    void press(Vec2 at, double pause = 0.2) { hand.wait(pause), input().began(1, finger_ = at); }
    void move(Vec2 by, int frames = 1) {
        // Goes in equal steps, one a frame: 60 in 3 frames is 20 each time.
        for (int i = 0; i < frames; ++i) {
            input().moved(1, finger_ += by / float(frames));
            game.run(1.0 / 60);
        }
    }
    void lift(bool cancelled = false) { input().ended(1, finger_, cancelled); }
    // Rests for 8 frames, about 0.13 seconds, before the release.
    void restAndLift() { move({}, 8), lift(); }

private:
    Vec2 finger_;
};
