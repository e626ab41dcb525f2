/*
 * Tests of small helpers that don't depend on one another: a cache of components by name, an
 * object pool, growth formulas, two kinds of touch control and a path search on a grid. The touch
 * tests send raw finger events through input() and compare what was heard with an exact sequence.
 * The others call the helpers directly and compare the results with numbers worked out beforehand.
 */
#include "core/Layouts.h"
#include "core/scene/MainScene.h"
#include "modules/unused/AStar.h"
#include "modules/unused/BaseMath.h"
#include "modules/unused/CollectPool.h"
#include "modules/unused/ComponentCache.h"
#include "modules/unused/ControllerUI.h"
#include "platform/engine/Input.h"
#include "tests/OnStage.h"
#include "tests/TestClient.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(ComponentCache, KeepsTheFirstOfAName) {
    TestClient game;
    stage().replaceScene(make<MainScene>());
    ComponentCache cache(mainScene());
    Ref<DisplayObject> first = create<Control>(), second = create<Control>();
    first->setName("wings"), second->setName("wings");
    cache.addComponent(first);
    cache.addComponent(second);
    EXPECT_EQ(cache.getComponentByName("wings"), first.get());
    // Removing takes the component off its parent but doesn't destroy it, as the test still holds
    // a reference. The second "wings" was not kept in reserve, so the name then finds nothing.
    cache.removeComponentByName("wings");
    EXPECT_TRUE(!first->dead() && !first->parentNode() && !cache.getComponentByName("wings"));
}

TEST(CollectPool, TheLastReturnedIsReusedFirst) {
    int made = 0;
    std::string destroyed;
    CollectPool<int> pool([&] { return ++made; }, [&](int& item) { destroyed += std::to_string(item); }, [](int&) {});
    int a = pool.create(), b = pool.create();
    // The free items are now 1 and 2, with 2 returned last, so the next create() hands out 2
    // without making a third.
    pool.free(a), pool.free(b);
    EXPECT_EQ(pool.create(), b);
    pool.clear();
    // Item 2 is in use at this moment and is destroyed as well: clear() covers what was handed
    // out, not just what lies in the pool. The next create() therefore has to make number 3.
    EXPECT_EQ(destroyed, "12");
    EXPECT_EQ(pool.create(), 3);
}

TEST(BaseMath, Growth) {
    TestClient game;
    using namespace BaseMath;
    auto numbers = [](auto... all) { return std::vector<std::int64_t>{all...}; };
    EXPECT_EQ(numbers(getSkillUpgradeCost(1), getSkillUpgradeCost(2), getSkillUpgradeCost(10)), numbers(82, 86, 175));
    EXPECT_EQ(numbers(getPowerUpExp(1), getPowerUpExp(10), getPowerAttr(1), getPowerAttr(10)),
              numbers(16, 74, 83, 338));
    EXPECT_EQ(list(getHero_maxHp(10, 1.5, 2), getHero_attr(10), getHero_cost(10)), (list<std::int64_t>(2850, 120, 30)));
    EXPECT_EQ(getHeroRecruitFrag(3).quality, MAX_QUALITY);
    // A level with no known cost gives an empty result, not a zero.
    EXPECT_FALSE(getHumanLvUpExp(1000));
}

using MultipleTouchLayerTest = OnStage;

TEST_F(MultipleTouchLayerTest, ReceivesEveryTouchWhileButtonsWork) {
    std::string heard;
    auto skill = layer->add(create<Button>());
    skill->setPosition(500, 100);
    skill->setContentSize({100, 50});
    skill->onClick = [&] { heard += "skill "; };
    // Added after the button and as large as the stage, so it lies over the button and would
    // swallow the click if it kept touches to itself.
    auto fingers = layer->add(create<MultipleTouchLayer>("touchLayer"));
    fingers->setContentSize(stage().winSize());
    fingers->on<Event::MultiTouchEvent>([&](const auto& step) {
        // The distance is measured from where the finger came down, not from the previous step:
        // 110 - 100 = 10, then 130 - 100 = 30.
        if (step.etype == TouchPhase::moved) heard += std::to_string(int(step.p.x - step.beganTouchPos.x)) + " ";
    });
    input().began(1, {550, 120}), input().began(2, {100, 100});
    input().moved(2, {110, 100}), input().moved(2, {130, 100});
    input().ended(1, {550, 120});
    EXPECT_EQ(heard, "10 30 skill ");
}

TEST(ControllerUI, SteersInEightDirectionsWithinTheLeftHalf) {
    using namespace BattleDefine;
    constexpr int finger = 7;  // the hand has one of its own
    TestClient game;
    auto stick = mainScene().uiLayer().add(create<ControllerUI>(loadLayout("ui/battleScene/controllerSkin")));
    std::vector<Direction> directions;
    stick->setBattleScene(
        {.setControllerCmd = [&](Direction way) { directions.push_back(way); }, .resetPlayerAutoMove = {}});
    // The first touch already steers. The next seven points go round (160, 150) counterclockwise,
    // one for each remaining direction, and the last one, far to the right, gives DIRECTION_NIL.
    input().began(finger, {230, 150});
    for (Vec2 at : {Vec2{230, 220}, {160, 250}, {90, 220}, {60, 150}, {90, 80}, {160, 50}, {230, 80}, {700, 150}})
        input().moved(finger, at);
    // A second finger while the first is still down must add no direction.
    input().began(finger + 1, {231, 100});
    EXPECT_EQ(directions, list(DIRECTION_RIGHT, DIRECTION_RIGHT_UP, DIRECTION_UP, DIRECTION_LEFT_UP, DIRECTION_LEFT,
                               DIRECTION_LEFT_DOWN, DIRECTION_DOWN, DIRECTION_RIGHT_DOWN, DIRECTION_NIL));
    // The fingers were not lifted, so release them before the test ends.
    input().cancelAll();
}

TEST(AStar, PlainSearchAndStraightLines) {
    std::vector<bool> free;  // the lowest row first
    for (std::string_view row : {"...###....#####.....", "..........#####.....", "..........#####....."}) {
        for (char cell : row) free.push_back(cell == '.');
    }
    // Cells count from 1. Columns 11 to 15 are blocked in all three rows, which cuts the map in
    // two; columns 4 to 6 are blocked in the lowest row alone.
    AStar2 map(20, 3, free);
    // Diagonal steps are allowed: four columns and two rows take four steps, so five cells with
    // the start.
    EXPECT_EQ(AStar::pathFind(map, {1, 1}, {5, 3}).cells.size(), 5u);
    EXPECT_EQ(AStar::pathFind(map, {2, 2}, {2, 2}).cells.size(), 1u);
    AStar::Result walled = AStar::pathFind(map, {1, 1}, {20, 1});
    EXPECT_FALSE(walled.found);
    // A failed search still returns the cells it reached: 3 rows of 10, less the 3 blocked ones.
    EXPECT_EQ(walled.cells.size(), 27u);  // all free cells west of the wall
    EXPECT_THAT(AStar::each({2, 2}, {2, 2}), ElementsAre(GridCell{2, 2}));
    // A line through the corners of cells also touches the neighbours on both sides: 3 cells on
    // the diagonal and 4 beside it.
    EXPECT_EQ(AStar::each({1, 1}, {3, 3}).size(), 7u);
    // The cells come in order of rising x here, although the line was asked for from right to
    // left.
    EXPECT_THAT(AStar::each({4, 2}, {1, 1}),
                ElementsAre(GridCell{1, 1}, GridCell{2, 1}, GridCell{2, 2}, GridCell{3, 2}, GridCell{4, 2}));
    std::vector<GridCell> way{{1, 3}, {2, 3}, {3, 3}, {4, 3}, {5, 3}};
    // The row is free, so (3, 3) and (4, 3) can be left out. The second cell stays along with both
    // ends.
    EXPECT_THAT(AStar::optimizePath(map, way), ElementsAre(way[0], way[1], way[4]));
}
