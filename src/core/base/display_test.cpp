/*
 * Checks how display objects behave on a stage while touches, timers and removals happen, often
 * from inside their own handlers. The fixture builds plain boxes and buttons under `layer`, `hand`
 * and `input()` supply the touches, and `game.run` lets time pass. Handlers mostly append to a
 * string or raise a counter, so an expectation shows both which of them ran and in what order.
 * Positions are relative to the parent, which matters when working out where a tap lands.
 */
#include "core/base/Layer.h"
#include "core/base/UserAction.h"
#include "core/ui/Label.h"
#include "tests/OnStage.h"

struct Display : OnStage {
    // The box has no parent yet; the caller adds it, whereas button() attaches what it makes.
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

TEST_F(Display, AButtonMayClearItsOwnParent) {
    auto screen = layer->add(box("screen", 100, 100, 400, 300));
    auto close = button(*screen, "close", 20, 20);
    auto title = screen->add(Label::createWithText("title", "设置", 20));
    std::string said;
    close->onClick = [&, name = std::string("goes with the button")] {
        screen->removeFromParent();
        // Removing the screen makes its button dead at once, while the button's handler is still
        // running.
        EXPECT_TRUE(close->dead());
        said = name;  // what the handler captured lives as long as it runs
    };
    WeakRef<Label> seen = title;
    // The button starts at 100 + 20 in both directions and measures 100 by 50, so 150,130 is
    // inside it.
    hand.tap("150,130");
    EXPECT_EQ(said, "goes with the button");
    EXPECT_FALSE(seen);
    // The place is empty now, and a tap there must still get through without trouble.
    hand.tap("150,130");
}

TEST_F(Display, ATapOnAButtonIsNotForItsRow) {
    std::string heard;
    auto row = layer->add(box("row", 0, 0, 400, 100));
    bindClickEvent(*row, [&](const TouchRecord&) { heard += "row "; });
    button(*row, "buy", 0, 0)->onClick = [&] { heard += "buy "; };
    auto soldOut = button(*row, "soldOut", 150, 0);
    soldOut->setState("disable");
    soldOut->onDisableClick = [&](Button&) { heard += "why "; };
    button(*row, "ornament", 300, 0);
    // The taps hit in turn a button with a handler, a disabled one with its own handler, one with
    // no handler, and the row above the buttons, which are 50 high. Only the last two are left to
    // the row.
    for (const char* place : {"50,25", "200,25", "350,25", "200,80"}) hand.tap(place);
    EXPECT_EQ(heard, "buy why row row ");
}

TEST_F(Display, ACellMayReloadItsList) {
    auto list = layer->add(box("list", 0, 0, 300, 300));
    int clicks = 0;
    std::function<void()> reload = [&] {
        list->removeAllChildren();
        for (int i = 0; i < 3; ++i) {
            auto cell = button(*list, ("cell" + std::to_string(i)).c_str(), 0, float(i) * 60);
            // The handler removes the very button that is calling it and builds its successor in
            // the same place.
            cell->onClick = [&] {
                ++clicks;
                reload();
            };
        }
    };
    reload();
    // Cells start at y 0, 60 and 120 and are 50 high, so y 70 hits the middle one each time,
    // freshly built after every click.
    for (int i = 0; i < 3; ++i) hand.tap("20,70");
    EXPECT_EQ(clicks, 3);
    EXPECT_EQ(list->getChildrenCount(), 3);
}

TEST_F(Display, ActionsAndTimersEndWithTheirObject) {
    auto screen = layer->add(box("screen", 0, 0, 100, 100));
    auto other = layer->add(box("other", 0, 0, 100, 100));
    int late = 0;
    performWithDelay(*other, [&] { ++late; }, 0.5f);
    other->addTimer([&] { ++late; }, 0.5);
    // At 0.1 s this clears `other`, whose action and timer would both be due at 0.5 s. At 0.2 s
    // `screen` clears itself from within its own timer. The layer ends up empty, so clear() also
    // takes an object off its parent.
    performWithDelay(*screen, [&] { other->clear(); }, 0.1f);
    screen->addTimer([&] { screen->clear(); }, 0.2);
    game.run(1);
    EXPECT_EQ(late, 0);
    EXPECT_EQ(layer->getChildrenCount(), 0);
}

TEST_F(Display, ADetachedObjectWaits) {
    Ref<DisplayObject> label = layer->add(Label::createWithText("late", "", 20));
    int calls = 0;
    performWithDelay(*label, [&] { ++calls; }, 0.2f);
    // Without cleanup the pending action is kept, but its time stands still: a second off the
    // stage doesn't use up the 0.2 s.
    label->removeFromParent(Cleanup::no);
    game.run(1);
    EXPECT_EQ(calls, 0);
    layer->addChild(label);
    game.run(0.3);
    EXPECT_EQ(calls, 1);
}

// Which objects get a touch, in order: "name phase".
TEST_F(Display, TouchesEnterAndLeave) {
    std::string heard;
    auto listen = [&](DisplayObject& object) {
        object.on<Event::TouchEvent>([&heard, &object](const Event::TouchEvent& event) {
            heard += object.getName() + " " + std::to_string(int(event.touch.etype)) + ", ";
        });
    };
    auto ground = layer->add(box("ground", 0, 0, 400, 200));
    auto a = ground->add(box("a", 0, 0, 100, 100)), b = ground->add(box("b", 200, 0, 100, 100));
    listen(*ground), listen(*a), listen(*b);
    // Keeps the touches of `b` from its parent, so `ground` is absent from the lines where `b` is
    // touched, while `a` passes its touches on.
    b->touchParent = false;

    auto touch = [&](TouchPhase phase, float x) {
        TouchRecord record{phase, {x, 50}, 1};
        // Every call uses the same finger and height, and hands back what was heard since the last
        // call, leaving the string empty for the next.
        layer->touch(record);
        return std::exchange(heard, "");
    };
    EXPECT_EQ(touch(TouchPhase::began, 50), "a 0, ground 0, ");
    // The object the finger comes to hears of it before the one it left, and the move itself
    // follows.
    EXPECT_EQ(touch(TouchPhase::moved, 250), "b 3, a 4, b 1, ");
    EXPECT_EQ(touch(TouchPhase::moved, 150), "b 4, ground 1, ");
    a->enabled = false;  // reports no touches; its parent still does
    EXPECT_EQ(touch(TouchPhase::moved, 50), "ground 1, ");
    a->touchEnabled = false;
    EXPECT_EQ(touch(TouchPhase::ended, 50), "ground 2, ");
}

TEST_F(Display, OneFingerAtATimeAndNeverStuck) {
    std::string heard;
    scene->sceneTouchLayer().on<Event::TouchEvent>([&](const Event::TouchEvent& event) {
        heard += std::to_string(event.touch.id) + ":" + std::to_string(int(event.touch.etype)) + " ";
    });
    input().began(1, {100, 100});
    input().began(2, {200, 100});
    game.run(0.25);
    input().moved(2, {210, 100});
    input().moved(1, {110, 100});
    input().cancelAll();  // the window has lost its focus
    // Finger 2 goes down while finger 1 is held, so neither its start nor its move is reported.
    // cancelAll() finishes the touch of finger 1, after which finger 3 can start a new one.
    EXPECT_EQ(heard, "1:0 1:1 1:3 1:4 ");
    game.run(0.25);
    input().began(3, {100, 100});
    EXPECT_TRUE(heard.ends_with("3:0 "));
}

TEST_F(Display, MovesAreLimitedAndAHeldFingerIsNotIdle) {
    int moves = 0;
    scene->sceneTouchLayer().on<Event::TouchEvent>(
        [&](const auto& event) { moves += event.touch.etype == TouchPhase::moved; });
    EXPECT_EQ(scene->getTouchElipseTimeMS(), 0);
    hand.drag("100,100", "500,100", 1);
    // A drag of one second reports just five moves, however many frames it takes.
    EXPECT_EQ(moves, 5);
    game.run(2);
    EXPECT_TRUE(scene->checkTouchIdNil());
    EXPECT_GE(scene->getTouchElipseTimeMS(), 2000);
    input().began(1, {100, 100});
    game.run(2);
    EXPECT_FALSE(scene->checkTouchIdNil());
    // A finger that rests without moving for two seconds still counts as activity, so the idle
    // time stays 0.
    EXPECT_EQ(scene->getTouchElipseTimeMS(), 0);
}

TEST_F(Display, TouchesPassThroughClickThroughScreens) {
    std::string heard;
    auto watch = [&](Control& object) {
        bindClickEvent(object, [&heard, &object](const TouchRecord&) { heard += object.getName() + " "; });
    };
    auto world = layer->add(box("world", 0, 0, 400, 200)), screen = layer->add(box("screen", 0, 0, 400, 200));
    auto icon = screen->add(box("icon", 0, 0, 100, 100)), veil = screen->add(box("veil", 0, 0, 1, 1));
    // `screen` lies over `world` but lets through what hits none of its children: 50,50 stops at
    // the icon, 300,50 reaches the world. The veil hears both taps although it is 1 by 1, and
    // doesn't keep them from the others.
    screen->isClickThrough = veil->isClickAndThrough = true;
    watch(*world), watch(*icon), watch(*veil);
    int steps = 0;
    veil->on<Event::TouchEvent>([&](const auto&) { steps += UserAction::isCurrent(); });
    hand.run("tap 50,50; tap 300,50; wait 0.1");
    EXPECT_EQ(heard, "icon veil world veil ");
    EXPECT_EQ(steps, 4);  // each tap has 2 events, and the veil gets each event once
}

TEST_F(Display, ChildrenAreOrderedAndHaveUniqueNames) {
    auto add = [&](const char* name, int z) { return layer->addChild(box(name, 0, 0, 10, 10), z); };
    auto first = add("a", 5);
    add("b", 10);
    add("c", 5);
    add("d", 0);
    // Moves `a` behind `c`, its equal in z, but not past `b` with the higher z.
    first->setTop();
    std::string order;
    layer->eachChild([&](DisplayObject& child) { order += child.getName(); });
    EXPECT_EQ(order, "dcab");

    auto twin = box("a", 0, 0, 10, 10);
    // A name may occur once under a parent. The refused newcomer is destroyed, whereas adding
    // `first` a second time throws and leaves it where it was.
    EXPECT_THROW(layer->addChild(twin), Error);
    EXPECT_THROW(layer->addChild(first), Error);
    EXPECT_TRUE(twin->dead());
    EXPECT_EQ(layer->getChild("a"), first.get());
}

TEST_F(Display, CloseTimerDropsAllTimers) {
    auto clock = layer->add(box("clock", 0, 0, 10, 10));
    std::string told;
    int frames = 0;
    clock->on<Event::Frame>([&](const auto&) { ++frames; });
    // `maxTimes` holds the calls still to come and is lowered before the callback, so three calls
    // write 2, 1, 0.
    clock->addTimer([&](TimerRecord& timer) { told += std::to_string(timer.maxTimes); }, 1, 3);
    // Runs at 3.5 s, after the third call of the first timer and before the one due at 4 s.
    clock->addTimer([&] { clock->closeTimer(); }, 3.5, 1);
    clock->addTimer([&] { told += "never"; }, 4, 1);
    game.run(5);
    frames = 0;
    game.run(1);
    EXPECT_EQ(frames, 0);
    // Opening again doesn't bring back the dropped timers, so `told` stays as it was.
    clock->openTimer();
    game.run(5);
    EXPECT_EQ(told, "210");
}

TEST_F(Display, AChangeOfParentKeepsThePlace) {
    auto from = layer->add(box("from", 100, 100, 50, 50));
    auto to = layer->add(create<Layer>("to"));
    to->setPosition(10, 10), to->setOffset({5, 0});
    auto item = from->add(box("item", 20, 30, 10, 10));
    auto place = [&] { return item->convertToWorldSpace({}); };
    EXPECT_EQ(place(), (Vec2{120, 130}));
    item->changeParent(*to);
    // The world place is 120,130 and the new parent starts at 10 + 5, 10, which leaves 105,120.
    // The offset counts for the place but isn't part of getPosition().
    EXPECT_EQ(item->getPosition(), (Vec2{105, 120}));
    EXPECT_EQ(to->getPosition(), (Vec2{10, 10}));
}

TEST_F(Display, VisibleRowsMoveUpIntoGaps) {
    auto row = [](const char* name, float y) { return node(name, "Container", {0, y, 50, 20}); };
    auto menu = put(node("menu", "Container", {0, 0, 50, 100}, {row("low", 0), row("high", 80), row("middle", 40)}));
    menu->getChild("middle")->setVisible(false);
    // Rows are taken by height and not in the order they were added: `high` stays at 80 and `low`
    // moves into the place at 40 that the hidden row leaves.
    menu->layoutVisbileChildren();
    EXPECT_EQ(menu->getChild("high")->getPositionY(), 80);
    EXPECT_EQ(menu->getChild("low")->getPositionY(), 40);
}

TEST_F(Display, ANewAnchorKeepsTheControlInPlaceAndItsTouchBoxGrows) {
    auto parent = layer->add(box("parent", 0, 0, 300, 100));
    LayoutNode record{.name = "x", .type = "Container", .x = 100, .y = 200, .width = 80, .height = 24};
    auto child = create<Control>(std::make_shared<const LayoutNode>(record));
    child->setContentSize({80, 20});
    parent->addChild(child);
    child->setPosition(10, 10);
    child->setAnchorPointInplace(0.5f, 0.5f);
    // Half of 80 by 20 is added to 10,10, so the control stays where it was while its position now
    // names its centre.
    EXPECT_EQ(child->getPosition(), (Vec2{50, 20}));
    child->adjustTouchBox(10, 5);
    // Each side grows by 10 and 5: 80 + 20 wide and 20 + 10 high, starting at 0,5. The height
    // comes from the content size of 20, not from the 24 in the record.
    EXPECT_EQ(child->getTouchBox(), (Rect{0, 5, 100, 30}));
}
