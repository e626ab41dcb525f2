/*
 * Takes panels through opening, getting ready, ticking, hiding and closing, and checks how their
 * layout fits other window sizes. `Watched` writes each hook into `told`, so the order and number
 * of calls can be compared as text. Its screens are made off the stage, and being on the layer is
 * what starts them.
 */
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "tests/OnStage.h"

SCREEN(ClosingUI);

namespace {

struct Rang {};

struct Watched : Panel {
    using Panel::Panel, Panel::adjustContent, Panel::openFrameEvent, Panel::openTimeTick;
    void onPanelOpen() override { told += "open "; }
    void onReady() override {
        told += "ready ";
        listen<Rang>([this](const Rang&) { told += "rang "; });
    }
    void onTick() override { told += "tick "; }
    void onFrame(double) override { told += "frame "; }
    std::string told;
};

}

struct Panels : OnStage {
    Ref<Watched> screen(std::vector<LayoutNode> children = {}) {
        auto record = node("screen", "Container", {0, 0, 1280, 720}, std::move(children));
        return create<Watched>(std::make_shared<const LayoutNode>(std::move(record)));
    }
};

TEST_F(Panels, AButtonMayCloseItsOwnScreen) {
    // Static because a local class can't use the ordinary local variables of the function around
    // it.
    static std::string told;
    struct ClosingUI : Panel {
        using Panel::Panel;
        void onShow() {
            listen<Rang>([](const Rang&) { told += "rang "; });
            after(1, [] { told += "late "; });
            auto ok = add(create<Button>());
            ok->setName("ok");
            ok->setContentSize({100, 40});
            // The button is captured as a plain pointer, since a Ref to it inside its own handler
            // would keep it alive in a circle.
            ok->onClick = [this, ok = ok.get(), kept = std::string("what the handler holds")] {
                closeUI();
                // Nothing hears this, because closing has already ended the panel's listener. The
                // delayed call is dropped too, though the test waits 2 s for it.
                eventBus().dispatch(Rang{});
                told += kept + (dead() && ok->dead() ? ", " : " too early, ") + getName();
            };
        }
    };
    told.clear();
    uiManager().add<ClosingUI>(Screen::ClosingUI, {.layout = "common/WaittingUISkin"});
    WeakRef<Panel> opened = uiManager().openUI(Screen::ClosingUI);
    hand.run("tap ok; wait 2");
    EXPECT_EQ(told, "what the handler holds, ClosingUI");
    EXPECT_FALSE(opened);
}

TEST_F(Panels, IsReadyWhenItsPicturesAreLoadedOrMissing) {
    auto shop = screen({leaf("icon", "Image", {0, 0, 32, 32}, {{.img = "check"}})});
    shop->addChild(Image::createWithFile("banner", "ui/none.png"));
    loadAll();
    // Loaded pictures alone don't make a panel ready; it has to be on the stage as well. The file
    // that can't be found doesn't hold it up.
    EXPECT_EQ(shop->told, "");
    layer->addChild(shop);
    shop->closeTimer();  // being ready doesn't depend on its timers
    game.run(0.2);
    EXPECT_EQ(shop->told, "open ready ");
    EXPECT_TRUE(shop->isReady());

    shop->hide();  // what onReady() started outlasts a hide and the next show
    shop->show({}, [](Panel&, const std::any&) {});
    eventBus().dispatch(Rang{});
    // One more "rang" and no second "open" or "ready": showing again neither repeats these hooks
    // nor doubles the listener.
    EXPECT_EQ(shop->told, "open ready rang ");
}

TEST_F(Panels, GrowsWithTheWindowAndKeepsItsLayoutInTheMiddle) {
    struct {
        Size pixels;
        // The first window is 280 wider than 1280 at the same height, so the middle moves by 140
        // and the corner by 280. The second scales to 1280 by 960, which gives 240 more height:
        // 300 + 120 and 660 + 240.
        Vec2 middle, corner;
    } windows[] = {{{1560, 720}, {740, 300}, {1500, 660}}, {{1024, 768}, {600, 420}, {1220, 900}}};
    for (auto& window : windows) {
        stage().setFrameSize(window.pixels);
        stage().replaceScene(make<MainScene>());
        auto main = mainScene().uiLayer().add(screen(
            {node("middle", "Container", {600, 300, 80, 80}), node("corner", "Container", {1220, 660, 60, 60})}));
        main->getChild("corner")->anchorToRightTop();
        EXPECT_EQ(main->getChild("middle")->convertToWorldSpace({}), window.middle);
        EXPECT_EQ(main->getChild("corner")->convertToWorldSpace({}), window.corner);
    }
}

TEST_F(Panels, TicksAndFramesComeAsOftenAsAskedFor) {
    auto clock = layer->add(screen());
    game.run(0.1);
    // Drops the "open" and "ready" of the first frames.
    clock->told.clear();
    clock->openFrameEvent(3);
    game.run(1);
    // Asking twice doesn't double the ticks: 0.25 s brings two, not four.
    clock->openTimeTick(), clock->openTimeTick();
    game.run(0.25);
    EXPECT_EQ(clock->told, "frame frame frame tick tick ");
}

TEST_F(Panels, AllMissingNodesAreReportedAtOnce) {
    struct Row : Bound {
        Child<Label> name{this, "top/name"}, price{this, "price"};
        Child<Button> buy{this, "top"};
    };
    auto cell = put(node("cell", "Unknown", {}, {node("top", "Container", {}, {node("name", "Label", {})})}));
    try {
        rowOf<Row>(*cell);
        ADD_FAILURE();
    } catch (const Error& error) {
        // The `name` child is found by its path, and the other two faults are gathered in one
        // error, in the order the members are declared.
        EXPECT_STREQ(error.what(), "cell: no Label price; not a Button top;");
    }
}

TEST_F(Panels, TextsKeepTheirPlaceInATallerWindow) {
    LayoutNode story = leaf("story", "RichText", {400, 300, 200, 100}, {{.txt = "一", .size = 20, .valign = "middle"}});
    auto tall = screen({story});
    tall->adjustContent({1280, 960});
    auto& text = part<RichText>(*tall, "story");
    text.setString("二<br/>三");
    // The box's centre is at 300 + 50, and half of the extra 240 is added. Two lines are taller
    // than one, but the middle alignment keeps the centre.
    EXPECT_NEAR(text.getBoundingBox().centre().y, 350 + 120, 0.5);
}
