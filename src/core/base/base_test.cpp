/*
 * Checks how the event bus and Timers cope with callbacks that change the lists being worked
 * through, by ending scopes, listening again, throwing, or deleting and adding timers. The
 * listener tests create a TestClient and then dispatch Rang by hand. The timer tests own their
 * Timers and move its time with pass(), so no real waiting is involved.
 */
#include "tests/TestClient.h"

#include <gtest/gtest.h>

struct Rang {
    int count = 0;
};

TEST(EventDispatcher, AnEndedListenerIsNeverCalledAgain) {
    TestClient client;
    Scope first, second, lasting;
    std::string heard;
    eventBus().listen<Rang>(first, [&](const Rang&) {
        heard += "1";
        first.end();
        second.end();
    });
    eventBus().listen<Rang>(second, [&](const Rang&) { heard += "2"; });
    eventBus().listen<Rang>(lasting, [&](const Rang&) {
        heard += "3";
        eventBus().listen<Rang>(lasting, [&](const Rang&) { heard += "4"; });
        fail("on purpose");
    });
    eventBus().dispatch(Rang{});
    EXPECT_EQ(heard, "13");
    eventBus().dispatch(Rang{});
    // The 4 listener is added during the first dispatch but first called in the next, after 3:
    // "13" and then "34". The throw in each dispatch doesn't keep later listeners from their call.
    EXPECT_EQ(heard, "1334");
    EXPECT_EQ(client.takeErrors().size(), 2u);
}

struct Counter {
    int rings = 0;
    void onRang(const Rang& rang) { rings += rang.count; }
};

TEST(EventDispatcher, TheSameMethodCountsOnceForEachOwner) {
    TestClient client;
    Scope scope;
    Counter one, other;
    for (int twice = 0; twice < 2; ++twice) {
        eventBus().listen(scope, &one, &Counter::onRang);
        eventBus().listen(scope, &other, &Counter::onRang);
    }
    // Each owner was registered twice, yet gets 2 and not 4.
    eventBus().dispatch(Rang{2});
    EXPECT_EQ(one.rings, 2);
    EXPECT_EQ(other.rings, 2);
}

TEST(EventDispatcher, AListenerThatEndsItselfIsDestroyedAfterItsCall) {
    TestClient client;
    Scope scope;
    auto held = std::make_shared<int>(0);
    std::weak_ptr<int> seen = held;
    int finished = 0;
    eventBus().listen<Rang>(scope, [&, held = std::move(held)](const Rang&) {
        scope.end();
        // Reads the capture after scope.end(), so the handler has to outlive its own call.
        finished += ++*held;
    });
    eventBus().dispatch(Rang{});
    client.run(0.1);
    EXPECT_TRUE(seen.expired());
    eventBus().dispatch(Rang{});
    EXPECT_EQ(finished, 1);
}

TEST(Timers, CatchUpWithOneCallPerFrameAndSkipNone) {
    Timers timers;
    std::string calls;
    timers.addTimer([&] { calls += "x"; }, 0.1, -1);
    for (double frame : {0.35, 0.016, 0.016, 0.016, 0.016}) {
        timers.pass(frame);
        calls += "|";
    }
    // The frame of 0.35 makes three calls due, paid off over three frames. The total is 0.398 at
    // the fourth, with nothing due, and 0.414 at the fifth.
    EXPECT_EQ(calls, "x|x|x||x|");
}

TEST(Timers, ADelayOfZeroMeansTheNextFrame) {
    Timers timers;
    Scope scope;
    int calls = 0;
    timers.after(scope, 0, [&] { ++calls; });
    EXPECT_EQ(calls, 0);
    for (int frame = 0; frame < 3; ++frame) timers.pass(0.02);
    EXPECT_EQ(calls, 1);
    EXPECT_THROW(timers.every(scope, 0, [] {}), std::exception);
}

TEST(Timers, MayDeleteEachOtherAndAddMore) {
    Timers timers;
    int late = 0, never = 0;
    Ref<TimerRecord> victim;
    timers.addTimer([&] {
        timers.delTimer(victim);
        timers.addTimer([&] { ++late; }, 0.01, 1);
    }, 1, 1);
    victim = timers.addTimer([&] { ++never; }, 1, -1);
    // Both timers are due here, and the first deletes the second before its turn. The timer it
    // adds waits for the next pass, although 5 is far more than 0.01.
    timers.pass(5);
    EXPECT_EQ(late, 0);
    timers.pass(0.02);
    timers.pass(5);
    EXPECT_EQ(late, 1);
    EXPECT_EQ(never, 0);
    EXPECT_TRUE(timers.empty());
}
