// A button that reacts when a finger touches it also reacts when the finger is lifted, even if it shrinks or moves away
// meanwhile. Only a window over it prevents that.

#include "modules/battleScene/TestHud.h"
#include "platform/engine/Input.h"
#include "qkgame/MainUIEvents.h"

namespace {

struct Taps : testing::Test {
    TestHud game{90};

    static void gather(DisplayObject& node, std::vector<Ref<Button>>& buttons) {
        if (!node.isVisible()) return;
        if (auto* button = dynamic_cast<Button*>(&node)) buttons.push_back(button);
        else if (auto* parent = dynamic_cast<Control*>(&node)) {
            parent->eachChild([&](DisplayObject& child) { gather(child, buttons); });
        }
    }

    // For each button of the main screen: calls `prepare`, and presses the button near its left edge for a tenth of a
    // second. Returns how many have reacted.
    int tapEach(const std::function<void()>& prepare) {
        std::vector<Ref<Button>> buttons;
        gather(*uiManager().getOpenedUI(Screen::BattleUI), buttons);
        int pressed = 0;
        for (Ref<Button>& button : buttons) {
            prepare();
            int taps = 0;
            Call<void()> usual = std::exchange(button->onClick, [&taps] { ++taps; });
            Rect box = button->getTouchBox();
            Vec2 rim = button->getParent()->convertToWorldSpace({box.x + 2, box.centre().y});
            input().began(1, rim);
            bool feelsIt = button->getState() == "began";
            game.run(0.1);
            input().ended(1, rim);
            button->onClick = usual;
            pressed += feelsIt;
            EXPECT_EQ(taps, feelsIt) << button->getName();
            game.run(0.5);
        }
        return pressed;
    }
};

}

TEST_F(Taps, CountAtTheEdgeOfAButton) {
    EXPECT_GT(tapEach([] {}), 20);
}

TEST_F(Taps, CountWhileTheMainScreenSlidesBack) {
    EXPECT_GT(tapEach([this] {
        eventBus().dispatch(Event::ShrinkAllLayerEvent{});
        game.run(1);
        eventBus().dispatch(Event::ResetShrinkAllLayerEvent{});
        game.run(0.25);
    }),
              10);
}

TEST_F(Taps, AreCancelledByAWindowThatOpensOverTheButton) {
    game.run(1);
    auto& bag = game.node<Button>("bottomright/bag");
    int taps = 0;
    bag.onClick = [&taps] { ++taps; };
    Vec2 at = game.hand.place("BattleUI/bottomright/bag");
    input().began(1, at);
    EXPECT_EQ(bag.getState(), "began");
    uiManager().openUI("ShopUI", {});
    game.run(0.1);
    input().ended(1, at);
    EXPECT_EQ(taps, 0);
}
