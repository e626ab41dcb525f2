/*
 * Feeds server messages to a TestClient and checks what the client's record of the war makes of
 * them. The player's own faction, map and level are set directly in master().attributes(), and
 * time passes through game.run(). Results are read from unionInfo(), from counted events, from
 * what the client said and from the requests it sent. Within a test the steps build on each other,
 * so their order matters.
 */
#include "config/UnionRow.h"
#include "core/utils/Lang.h"
#include "modules/master/Master.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/union/UnionDefine.h"
#include "modules/union/UnionInfo.h"
#include "protocol/PlayerProtocol.h"
#include "tests/TestClient.h"

#include <gmock/gmock.h>

using namespace Union;

static constexpr int redHome = 10308, whiteStone = 10304;

namespace {

// Counts events of one type. The argument only tells the constructor which type, as a
// constructor's template arguments can't be written out. The listener holds `this`, so the object
// must stay where it was created.
struct Heard {
    template <class E> explicit Heard(E) {
        eventBus().listen<E>(scope, [this](const E&) { ++times; });
    }
    int times = 0;
    Scope scope;
};

}

TEST(UnionRecord, OnlyCitiesOfTheOwnFactionCountAsCaptured) {
    TestClient game;
    master().attributes().unionId = UNION_JUSTIC;
    master().attributes().mapId = whiteStone;
    Heard taken{Event::UnionSeizeSuccess{}};
    // Sends new owners and returns how many captures were reported since the last call, setting
    // the counter back to 0.
    auto owners = [&](int ofWhiteStone) {
        game.receive(SC_GVG_MAIN_CAMP{{{redHome, UNION_JUSTIC}, {whiteStone, ofWhiteStone}}});
        return std::exchange(taken.times, 0);
    };
    game.receive(SC_GVG_SEIZE_INFO{{{redHome, UNION_JUSTIC}, {whiteStone, UNION_EVIL, CityAward::get}}});
    EXPECT_EQ(owners(UNION_JUSTIC), 0);  // the first list isn't a change
    EXPECT_EQ(owners(UNION_EVIL), 0);
    EXPECT_EQ(owners(UNION_JUSTIC), 1);
    EXPECT_EQ(owners(UNION_JUSTIC), 0);
    // A city that the list doesn't mention has to keep its owner.
    game.receive(SC_GVG_MAIN_CAMP{{{redHome, UNION_JUSTIC}}});  // without the other cities
    EXPECT_EQ(unionInfo().getUnionCityInfoBySceneId(whiteStone)->unionId, UNION_JUSTIC);

    Heard paid{Event::UnionGetSeizeAwardSuccess{}};
    // The claimable state came with the first packet. The lists of owners since then carry no
    // award and must not erase it.
    EXPECT_TRUE(unionInfo().checkHasCitySeizeAward());
    // Only the step from `get` to `got` may report a claimed award. The home arrives as `got` in
    // the same packet and must not add a second event.
    for (CityAward state : {CityAward::got, CityAward::none, CityAward::get})
        game.receive(SC_GVG_SEIZE_INFO{{{whiteStone, UNION_JUSTIC, state}, {redHome, 1, CityAward::got}}});
    EXPECT_EQ(paid.times, 1);
}

TEST(UnionRecord, CallsAreSortedAndExpire) {
    TestClient game;
    ServerTime now = gameClock().getServerTime();
    auto call = [&](int id, int job, int seconds) {
        return GvgCall{.callId = id, .time = now + seconds, .callerId = PlayerId(id), .callerJob = job};
    };
    auto order = [] {
        std::vector<std::int64_t> ids;
        for (const GvgCall& one : unionInfo().callList) ids.push_back(one.callId);
        return ids;
    };
    game.receive(SC_GVG_CALL_UP_LIST{{call(1, -1, 90), call(2, 2, 90), call(3, 0, 90), call(4, 5, 90)}});
    game.receive(SC_GVG_ADD_CALL_UP{call(5, 0, 3)});
    // Posts are 0, 0, 5, 2 and -1 in this order. Call 5 stands before call 3, which has the same
    // post.
    EXPECT_EQ(order(), list<std::int64_t>(5, 3, 4, 2, 1));

    // Call 4 arrives again, now with as many answers as are allowed, and has to disappear. Call 5
    // lasts 3 seconds and is gone after the run below.
    GvgCall full = call(4, 5, 90);
    full.answerPlayerIdList.assign(std::size_t(maxAnswers()), PlayerId(9));
    game.receive(SC_GVG_ADD_CALL_UP{full});
    game.run(3);
    unionInfo().dropExpired();
    EXPECT_EQ(order(), list<std::int64_t>(3, 2, 1));
}

TEST(UnionRecord, ACallThatCantBeAnsweredSaysWhy) {
    TestClient game;
    PlayerData& own = master().attributes();
    own.mapId = 101;
    own.level = 60;
    own.unionId = UNION_JUSTIC;
    ServerTime now = gameClock().getServerTime();
    game.receive(SC_GVG_CALL_UP_LIST{{{.callId = 1, .time = now + 90, .callerId = own.playerId},
                                      {.callId = 2, .time = now + 90, .callerId = PlayerId(77)}}});
    // Returns the latest message. Each step expects a different text, so a message left over from
    // the step before would be noticed.
    auto refusal = [&](int callId) {
        reqEnterUnionBattle(GvgEntry::call, callId);
        return game.said().empty() ? "" : game.said().back();
    };
    // Call 1 is the player's own, and call 3 isn't in the list. After that, call 2 is tried while
    // one obstacle after another is removed: level, map, and finally the activity that isn't open.
    EXPECT_EQ(refusal(1), lang(134075));
    EXPECT_EQ(refusal(3), lang(134111));
    own.level = 10;
    EXPECT_EQ(refusal(2), lang(134112));
    own.level = 60;
    EXPECT_EQ(refusal(2), lang(134113));
    own.mapId = whiteStone;
    EXPECT_EQ(refusal(2), lang(134114));
    EXPECT_TRUE(game.sent<CS_GVG_APPLY_ENTER>().empty());
    game.receive(SC_ACTIVITY_DATA{{{ACTIVITY_ID::UNION_BATTLE, ACTIVITY_STATE_OPEN, 600}}});
    refusal(2);
    EXPECT_EQ(game.sent<CS_GVG_APPLY_ENTER>().size(), 1u);
}

TEST(UnionRecord, ClaimableAwardsAreFirstAndShowARedDot) {
    TestClient game;
    auto tasks = [](int progress, int state) {
        // Task 1 is complete and claimed, task 2 stands at 1 of 2, and task 3 varies. At 2 of 3 it
        // can't be claimed; at 3 of 3 with state 0 it can, and moves to the front.
        return std::vector<GvgPersonalTask>{{1, 3, 3, 1}, {2, 2, 1}, {3, 3, progress, state}};
    };
    game.receive(SC_GVG_TASK_INIT{tasks(2, 0)});
    EXPECT_FALSE(unionInfo().checkTaskRedDot());
    game.receive(SC_GVG_TASK_UPDATE{{{3, 3, 3, 0}}});
    EXPECT_TRUE(unionInfo().checkTaskRedDot());
    EXPECT_THAT(unionInfo().personlTaskArr,
                testing::ElementsAre(testing::Field(&GvgPersonalTask::id, 3), testing::Field(&GvgPersonalTask::id, 2),
                                     testing::Field(&GvgPersonalTask::id, 1)));
    game.receive(SC_GVG_TASK_UPDATE{{{3, 3, 3, 1}}});
    EXPECT_FALSE(unionInfo().checkTaskRedDot());

    game.receive(SC_GVG_SCORE_UPDATE{50, {}});  // an award for points shows a red dot, too
    EXPECT_TRUE(unionInfo().checkTaskRedDot());
    // With the award for 50 taken, a score of 50 leaves nothing to claim.
    game.receive(SC_GVG_SCORE_UPDATE{50, {{50}}});
    EXPECT_FALSE(unionInfo().checkTaskRedDot());
}

TEST(UnionRecord, EqualTasksAreToldApartByTheirIndex) {
    TestClient game;
    auto task = [](int index, int progress, GvgCampTaskState state) {
        return GvgCampTask{.id = 3, .index = index, .type = 3, .progress = progress, .maxprogress = 5, .state = state};
    };
    // Both tasks have id 3. If the update went by id alone, it could overwrite the finished task
    // instead of the one with index 2.
    game.receive(SC_GVG_UNION_TASK_INIT{{task(2, 0, GvgCampTaskState::open), task(1, 5, GvgCampTaskState::done)}});
    game.receive(SC_GVG_UNION_TASK_UPDATE{{task(2, 1, GvgCampTaskState::open)}});
    ASSERT_EQ(unionInfo().campTaskArr.size(), 2u);
    EXPECT_EQ(unionInfo().campTaskArr[0].index, 1);  // the award of this task can be claimed
    EXPECT_EQ(unionInfo().campTaskArr[1].progress, 1);
}

// With an unknown task in the list, the window couldn't show the others.
TEST(UnionRecord, UnknownTasksAreRemoved) {
    // The unknown tasks are complete, so they would light the red dot if they were kept. Just the
    // personal task 2 remains, hence the sum of 1.
    constexpr int unknown = 999;
    TestClient game;
    game.receive(SC_GVG_UNION_TASK_INIT{{{.id = unknown, .index = 1, .state = GvgCampTaskState::done}}});
    game.receive(SC_GVG_TASK_INIT{{{.id = unknown, .num = 1, .progress = 1}, {.id = 2, .num = 2}}});
    game.receive(SC_GVG_TASK_UPDATE{{{.id = unknown, .num = 1, .progress = 1}}});
    EXPECT_EQ(unionInfo().campTaskArr.size() + unionInfo().personlTaskArr.size(), 1u);
    EXPECT_FALSE(unionInfo().checkTaskRedDot());
}

TEST(UnionRecord, TheWorldLevelChoosesTheBoss) {
    GvgMapRow map{.tiers = {{0, 1}, {50, 2}, {80, 3}}};
    EXPECT_EQ(map.bossAt(0), 1);
    // A tier begins above its level: 50 still gives boss 1, and 60 gives boss 2. Level 0 falls
    // back to the first tier, and a map without tiers has boss 0.
    EXPECT_EQ(map.bossAt(50), 1);
    EXPECT_EQ(map.bossAt(60), 2);
    EXPECT_EQ(map.bossAt(99), 3);
    EXPECT_EQ(GvgMapRow().bossAt(60), 0);
}
