// What happens to objects while code is still running in them.

#include "core/Hand.h"
#include "platform/engine/Input.h"
#include "core/scene/MainScene.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ScrollView.h"
#include "tests/TestClient.h"

struct OnStage : testing::Test {
    TestClient game;
    Hand hand{[this] { game.run(1.0 / 60); }};
    Ref<MainScene> scene = make<MainScene>();
    Control* layer = nullptr;

    void SetUp() override {
        stage().replaceScene(scene);
        layer = &scene->uiLayer();
    }
    Ref<Control> box(const char* name, float x, float y, float width, float height) {
        auto made = create<Control>();
        made->setName(name);
        made->setPosition(x, y);
        made->setContentSize({width, height});
        return made;
    }
    Ref<Button> button(Control& parent, const char* name, float x, float y) {
        auto made = create<Button>();
        made->setName(name);
        made->setPosition(x, y);
        made->setContentSize({100, 50});
        parent.addChild(made);
        return made;
    }
};

TEST_F(OnStage, AButtonMayCloseItsOwnScreen) {
    auto screen = layer->add(box("screen", 100, 100, 400, 300));
    auto close = button(*screen, "close", 20, 20);
    auto title = screen->add(Label::createWithText("title", "设置", 20));
    std::string said;
    close->onClick = [&, name = std::string("goes with the button")] {
        screen->removeFromParent();
        EXPECT_TRUE(close->dead());
        said = name;                                    // what the handler holds lives as long as it runs
    };
    WeakRef<Label> seen = title;
    hand.tap("150,130");
    EXPECT_EQ(said, "goes with the button");
    EXPECT_FALSE(seen);
    hand.tap("150,130");                                // nothing there any more
}

TEST_F(OnStage, ACellMayReloadItsList) {
    auto list = layer->add(box("list", 0, 0, 300, 300));
    int clicks = 0;
    std::function<void()> reload = [&] {
        list->removeAllChildren();
        for (int i = 0; i < 3; ++i) {
            button(*list, ("cell" + std::to_string(i)).c_str(), 0, float(i) * 60)->onClick = [&] { ++clicks, reload(); };
        }
    };
    reload();
    for (int i = 0; i < 3; ++i) hand.tap("20,70");
    EXPECT_EQ(clicks, 3);
    EXPECT_EQ(list->getChildrenCount(), 3);
}

TEST_F(OnStage, ActionsAndTimersEndWithTheirObject) {
    auto screen = layer->add(box("screen", 0, 0, 100, 100));
    auto other = layer->add(box("other", 0, 0, 100, 100));
    int late = 0;
    performWithDelay(*other, [&] { ++late; }, 0.5f);
    other->addTimer([&] { ++late; }, 0.5);
    performWithDelay(*screen, [&] { other->clear(); }, 0.1f);
    screen->addTimer([&] { screen->clear(); }, 0.2);
    game.run(1);
    EXPECT_EQ(late, 0);
    EXPECT_EQ(layer->getChildrenCount(), 0);
}

TEST_F(OnStage, ADetachedObjectWaits) {
    Ref<DisplayObject> label = layer->add(Label::createWithText("late", "", 20));
    int calls = 0;
    performWithDelay(*label, [&] { ++calls; }, 0.2f);
    label->removeFromParent(false);
    game.run(1);
    EXPECT_EQ(calls, 0);
    layer->addChild(label);
    game.run(0.3);
    EXPECT_EQ(calls, 1);
}

// Which objects hear of a touch, and in which order: "name phase".
TEST_F(OnStage, TouchesEnterAndLeave) {
    std::string heard;
    auto listen = [&](DisplayObject& object) {
        object.on<Event::TouchEvent>([&heard, &object](const Event::TouchEvent& event) {
            heard += object.getName() + " " + std::to_string(int(event.touch.etype)) + ", ";
        });
    };
    auto ground = layer->add(box("ground", 0, 0, 400, 200));
    auto a = ground->add(box("a", 0, 0, 100, 100)), b = ground->add(box("b", 200, 0, 100, 100));
    listen(*ground), listen(*a), listen(*b);
    b->touchParent = false;

    auto touch = [&](TouchPhase phase, float x) {
        TouchRecord record{phase, {x, 50}, 1};
        layer->touch(record);
        return std::exchange(heard, "");
    };
    EXPECT_EQ(touch(TouchPhase::began, 50), "a 0, ground 0, ");
    EXPECT_EQ(touch(TouchPhase::moved, 250), "b 3, a 4, b 1, ");
    EXPECT_EQ(touch(TouchPhase::moved, 150), "b 4, ground 1, ");
    a->enabled = false;                                 // covers what lies below it and does nothing itself
    EXPECT_EQ(touch(TouchPhase::moved, 50), "ground 1, ");
    a->touchEnabled = false;
    EXPECT_EQ(touch(TouchPhase::ended, 50), "ground 2, ");
}

TEST_F(OnStage, OneFingerAtATimeAndNeverStuck) {
    std::string heard;
    scene->sceneTouchLayer().on<Event::TouchEvent>([&](const Event::TouchEvent& event) {
        heard += std::to_string(event.touch.id) + ":" + std::to_string(int(event.touch.etype)) + " ";
    });
    input().began(1, {100, 100});
    input().began(2, {200, 100});
    game.run(0.25);
    input().moved(2, {210, 100});
    input().moved(1, {110, 100});
    input().cancelAll();                                // the window has lost its focus
    EXPECT_EQ(heard, "1:0 1:1 1:3 1:4 ");
    game.run(0.25);
    input().began(3, {100, 100});
    EXPECT_TRUE(heard.ends_with("3:0 "));
}

TEST_F(OnStage, ScreensAreLaidOutByTheirRecordsAndNeighbours) {
    auto parent = layer->add(box("parent", 0, 0, 300, 100));
    LayoutNode record{.name = "x", .type = "Container", .x = 100, .y = 200, .width = 80, .height = 24};
    auto child = create<Control>(std::make_shared<const LayoutNode>(record));
    child->setContentSize({80, 20});
    parent->addChild(child);
    child->adjustSkinAnchorPointInplace(0.5f, 0.5f);
    EXPECT_EQ(child->getPosition(), (Vec2{140, 210}));
    child->setAnchorPoint(0, 0);
    child->setPosition(10, 10);
    child->setAnchorPointInplace(0.5f, 0.5f);
    EXPECT_EQ(child->getPosition(), (Vec2{50, 20}));
    child->adjustTouchBox(10, 5);
    EXPECT_EQ(child->getTouchBox(), (Rect{0, 5, 100, 30}));

    child->setLayout(*parent, Layout::high, Layout::centre);
    parent->setContentSize({400, 200});
    child->refreshLayout();
    EXPECT_EQ(child->getBoundingBox(), (Rect{110, 90, 80, 20}));
}
