/*
 * Tests easing curves, timed actions and hit testing against known values. The action tests share
 * the Acting fixture, whose director runs a scene with one node: start() begins an action, and
 * each advance() then moves the time on, so a test can look at the node halfway and at the end.
 * The hit test needs no director, as it searches a tree of nodes directly.
 */
#include "platform/engine/Director.h"
#include "platform/engine/MoreActions.h"
#include "platform/zr/HitTest.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

struct Acting : testing::Test {
    Acting() {
        scene->addNode(node);
        director.run(scene);
    }
    void start(Ref<Action> action) {  // also passes the current frame, in which the action does nothing
        running = node->runAction(std::move(action));
        director.advance(1);
    }
    Ref<Action> note(const std::string& text) {
        return call([this, text] { log += text + " "; });
    }

    Director director;
    Ref<Node> scene = make<Node>(), node = make<Node>();
    Ref<Action> running;
    std::string log;
};

}  // namespace

TEST(Eases, HaveTheirKnownValuesAndNoGaps) {
    const std::pair<Ease, float> halfway[] = {
        {Ease::linear, 0.5f},           {Ease::sineIn, 0.293f},     {Ease::sineOut, 0.707f},
        {Ease::quadOut, 0.75f},         {Ease::cubicIn, 0.125f},    {Ease::exponentialIn, 0.031f},
        {Ease::exponentialOut, 0.969f}, {Ease::backIn, -0.088f},    {Ease::backOut, 1.088f},
        {Ease::bounceOut, 0.766f},      {Ease::elasticOut, 1.016f}, {Ease::sineInOut, 0.5f}};
    for (auto [ease, value] : halfway) EXPECT_NEAR(eased(ease, 0.5f), value, 0.001) << int(ease);
    for (int ease = 0; ease <= int(Ease::elasticInOut); ++ease) {
        for (int step = 0; step < 1000; ++step) {
            // Neighbouring points, a thousandth apart, must lie within 0.03 of each other, so a
            // jump between two pieces of a curve fails.
            ASSERT_NEAR(eased(Ease(ease), float(step) / 1000), eased(Ease(ease), float(step + 1) / 1000), 0.03) << ease;
        }
    }
}

TEST_F(Acting, MovesPassWhereTheyShould) {
    struct Way {
        const char* name;
        Ref<Action> action;
        Vec2 halfway, end;
    };
    // Each way is checked after one second and after two, when it must have ended. The Bezier
    // curve's middle is at y = (3 * 80 + 3 * 80) / 8 = 60, and the spline's at y = (9 * 80 + 9 *
    // 80) / 16 = 90, above its points. Of three repeats of 0.4 seconds, two and a half are done
    // after one second, so x = 25.
    const Way ways[] = {
        {"to", moveTo(2, {100, 40}), {50, 20}, {100, 40}},
        {"by, twice at once", together(moveBy(2, {100, 0}), moveBy(1, {0, 40})), {50, 40}, {100, 40}},
        {"bezier", bezierTo(2, {0, 80}, {100, 80}, {100, 0}), {50, 60}, {100, 0}},
        {"jump", jumpTo(2, {100, 0}, 150), {50, 150}, {100, 0}},
        {"spline", splineTo(2, {{0, 0}, {0, 80}, {80, 80}, {80, 0}}), {40, 90}, {80, 0}},
        {"repeated", repeat(moveBy(0.4f, {10, 0}), 3), {25, 0}, {30, 0}},
        {"never", repeat(moveBy(1, {10, 0}), 0), {0, 0}, {0, 0}},
        {"one after the other", sequence(moveTo(0.5f, {10, 0}), moveTo(1, {10, 20})), {10, 10}, {10, 20}}};
    for (const Way& way : ways) {
        node->setPosition(0, 0);
        start(way.action);
        for (Vec2 expected : {way.halfway, way.end}) {
            director.advance(1);
            EXPECT_LT((node->getPosition() - expected).length(), 0.01f) << way.name;
        }
        EXPECT_EQ(node->numberOfRunningActions(), 0) << way.name;
    }
}

TEST_F(Acting, LooksChangeAtTheTimeScale) {
    node->setScale(2);
    node->setRotation(350);
    director.setTimeScale(0.5f);
    start(together(scaleBy(1, 1.5f), rotateTo(1, 10), fadeOut(1)));
    // At half speed, this is 0.5 seconds for the actions: the scale is halfway from 2 to 3, the
    // rotation halfway from 350 to 370, and alpha has fallen from 255 to 127.5, rounded up.
    director.advance(1);
    EXPECT_FLOAT_EQ(node->getScale(), 2.5f);
    EXPECT_FLOAT_EQ(node->getRotation(), 360) << "the shorter way";
    EXPECT_EQ(node->getColor().a, 128);
}

TEST_F(Acting, AStoppedActionCallsNothingMore) {
    // Stops the running action from inside one of its own steps. Neither the next step nor another
    // round may follow.
    auto stop = [this] { return call([this] { node->stopAction(running); }); };
    start(repeatForever(sequence(note("once"), stop(), note("never"))));
    director.advance(1);
    // The node is removed in the innermost sequence, and the notes on all three levels must stay
    // silent.
    start(sequence(together(sequence(removeSelf(), note("never")), note("never")), note("never")));
    director.advance(1);
    director.advance(1);
    EXPECT_EQ(log, "once ");
    node->stopAction(running);  // the node has been removed
}

TEST(HitTest, TheFrontMostVisibleOneOfAWantedType) {
    auto layer = make<Node>();
    layer->setPosition(-1000, 0);  // as if the camera had moved
    auto actor = [&](int id, unsigned type, int z) {
        auto node = make<Node>();
        node->setPosition(1100, 100);
        node->addNode(make<Node>(), -10);
        zr::setCheckIDAndMask(*node, id, type);
        // With the layer's offset, the rectangle spans x 80 to 120 and y 100 to 190, so x = 110
        // hits and x = 130 misses.
        zr::setCheckRect(*node, {-20, 0, 40, 90});
        layer->addNode(node, z);
        return node;
    };
    auto monster = actor(1, 0b01, 5), player = actor(2, 0b10, 3);
    EXPECT_EQ(zr::checkForChildren(*layer, {110, 150}, 0b11), 1);
    // The monster is in front, but this mask passes over its type.
    EXPECT_EQ(zr::checkForChildren(*layer, {110, 150}, 0b10), 2);
    EXPECT_EQ(zr::checkForChildren(*layer, {130, 150}, 0b11), 0);
    // Mirrored and twice as wide, the player now spans x 60 to 140.
    player->setScale(-2, 1);
    EXPECT_EQ(zr::checkForChildren(*layer, {130, 150}, 0b11), 2);
    monster->setVisible(false);
    EXPECT_EQ(zr::checkForChildren(*layer, {110, 150}, 0b11), 2);
    zr::resetCheckInfo(*player);
    EXPECT_EQ(zr::checkForChildren(*layer, {110, 150}, 0b11), 0);
}
