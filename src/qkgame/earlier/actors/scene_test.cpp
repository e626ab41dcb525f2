// Actors in a scene: here a strip of land with water at its right end.

#include "core/scene/MainScene.h"
#include "qkgame/earlier/actors/Actors.h"
#include "qkgame/earlier/actors/StageScene.h"

using namespace BattleDefine;

namespace earlier {

namespace {

// Columns 30 to 39 are water in each row. The walk to x = 1000 further down must end in them, so a
// change of these numbers can break that test.
constexpr int columns = 40, rows = 20, firstWet = 30;

MapRecord strip() {
    MapRecord map{.width = columns * GRID_LENGTH, .height = rows * GRID_LENGTH, .columns = columns, .rows = rows};
    map.ground.assign(std::size_t(columns * rows), 0);
    for (int cell = 0; cell < columns * rows; ++cell) {
        // Cells are counted row by row, so the remainder is the column: cell 75 is column 35 of
        // row 1 and wet, cell 65 is column 25 and dry.
        if (cell % columns >= firstWet) map.ground[std::size_t(cell)] = groundSwim;
    }
    return map;
}

struct Strip final : StageScene {
    // Mutable because getGround() is const but hands out a pointer through which the ground may be
    // changed.
    mutable MapGround ground{strip()};
    Ref<Control> layer = create<Control>();
    bool hasDied = false;

    MapGround* getGround() const override { return &ground; }
    engine::Node* getEffectLayer(EffectLayer) override { return layer.get(); }
    void onDied(Role&) override { hasDied = true; }
};

struct WholeHero : Hero {
    using Hero::Hero;
    // Tests look at the figure's parts straight after setFigrueId(), without a frame in between,
    // so the pieces can't be left for later.
    void buildPieces() override { buildAtOnce(); }
};

struct StagedScene : testing::Test {
    TestClient game;
    Ref<MainScene> main = make<MainScene>();
    Strip scene;
    Ref<WholeHero> hero;
    int arrivals = 0;

    StagedScene() {
        stage().replaceScene(main);
        main->addNode(scene.layer);
        SeenPlayer seen{.playerId = PlayerId(7),
                        .playerName = "阿青",
                        .actor = {.speed = 200, .hp = 100, .maxHp = 100},
                        .sex = SEX_WOMAN,
                        .dressId = 21010010,
                        .ride = 10001,
                        .arms = 10001};
        hero = create<WholeHero>(make<PlayerVo>(seen));
        hero->setScene(&scene);
        hero->setPosition(100, 300);
        main->addNode(hero);
        hero->on<Role::MovePathComplete>([this](const auto&) { ++arrivals; });
    }
    // Stands in for the scene's own loop: act() comes before each frame of 1/30 second. run(1.0 /
    // 30) is exactly one frame, which the jump test needs to count frames.
    void run(double seconds) {
        textures().finish();
        for (double t = 0; t < seconds; t += 1.0 / 30) {
            hero->act();
            game.run(1.0 / 30);
        }
    }
};

}

TEST_F(StagedScene, AHeroWalksJumpsRidesSwimsIsStunnedAndDies) {
    // The path is 100 pixels to the right and then 100 along y. The check after 0.4 s must fall
    // into the first leg, and the one after 1.3 s behind the arrival, so both depend on the speed
    // of 200.
    hero->walk({{.at = {100, 300}}, {.at = {200, 300}}, {.at = {200, 400}}});
    run(0.4);
    EXPECT_EQ(hero->getDirection(), DIRECTION_RIGHT);
    EXPECT_EQ(hero->figure().action(), MODEL_RES_ACTION_MOVE);
    run(0.9);
    EXPECT_EQ(hero->getPosition(), Vec2(200, 400));
    EXPECT_EQ(arrivals, 1);
    EXPECT_EQ(hero->figure().action(), MODEL_RES_ACTION_STAND);

    EXPECT_EQ(hero->jumpTo({500, 400}), ROLE_MOVE_TYPE_JUMP);
    run(0.3);
    EXPECT_GT(hero->figure().height(), 100);
    // Must come while he is still in the air; from the ground it would be a plain jump again.
    EXPECT_EQ(hero->jumpTo({700, 400}), ROLE_MOVE_TYPE_DOUBLE_JUMP);
    run(0.1);
    EXPECT_FALSE(hero->jumpTo({800, 400})) << "a third one";
    run(2);
    EXPECT_EQ(hero->getPosition(), Vec2(700, 400));
    EXPECT_EQ(hero->figure().height(), 0);
    EXPECT_TRUE(hero->isIdleState());

    hero->getVo().setIsRide(ROLE_RIDE_STATE_UP);
    // After 0.4 s he is in the middle of the hop, far above the seat. Once it is over, the height
    // settles at 21.
    run(0.4);
    EXPECT_GT(hero->figure().height(), 100) << "he hops on";
    run(0.6);
    EXPECT_EQ(hero->figure().height(), 21);
    EXPECT_EQ(hero->figure().action(), MODEL_RES_ACTION_RIDE_STAND);
    hero->getVo().setIsRide(ROLE_RIDE_STATE_DOWN);
    run(1);

    // From x = 700 he walks over the shore into the water, where another body part takes over and
    // the weapon is hidden.
    hero->walk({{.at = {1000, 400}}});
    run(2);
    EXPECT_TRUE(hero->getIsSwimState());
    EXPECT_TRUE(hero->figure().get(Figure::swimBody)->isVisible());
    EXPECT_FALSE(hero->figure().get(Figure::body)->isVisible());
    EXPECT_FALSE(hero->figure().get(Figure::weapon)->isVisible());

    constexpr int stun = 1301, heavyStun = 1303;
    // Two stuns overlap. Taking away the first must leave him dizzy and unable to jump, as the
    // second still holds him.
    for (int buff : {stun, heavyStun}) hero->getVo().addBuff({.buffId = buff});
    run(0.1);
    hero->getVo().removeBuff(stun);
    run(0.1);
    EXPECT_EQ(hero->getState(), ROLE_STATE_DIZZY);
    EXPECT_FALSE(hero->jumpTo({1100, 400}));
    hero->getVo().removeBuff(heavyStun);
    run(0.1);
    EXPECT_TRUE(hero->isIdleState());

    hero->getVo().setHp(0);
    run(0.1);
    EXPECT_TRUE(scene.hasDied);
    EXPECT_EQ(hero->figure().action(), MODEL_RES_ACTION_DIE);
}

TEST_F(StagedScene, LongerJumpsTakeLonger) {
    struct {
        // Each case has the length in pixels, the expected seconds and the expected highest point.
        float length, time, height;
    } cases[] = {{100, 0.65f, 120}, {300, 1.01f, 150}, {800, 1.616f, 180}};
    for (auto [length, time, height] : cases) {
        hero->setPosition(20, 300);
        hero->jumpTo({20 + length, 300});
        float highest = 0;
        int frames = 0;
        do {
            run(1.0 / 30);
            // The frame in which he lands isn't counted, because isJumping() is asked first. The
            // limit of 100 frames, over three seconds, ends the loop if a jump doesn't.
            highest = std::max(highest, hero->figure().height());
        } while (hero->isJumping() && ++frames < 100);
        EXPECT_NEAR(float(frames) / 30, time, 0.1) << length;
        EXPECT_NEAR(highest, height, 5) << length;
        EXPECT_EQ(hero->getPosition(), Vec2(20 + length, 300));
    }
}

TEST_F(StagedScene, ShortHorizontalJumpsLookTheSame) {
    for (int leap = 0; leap < 6; ++leap) {
        // He starts at x = 100, so each leap covers 300 pixels, in turn to the right and to the
        // left.
        hero->jumpTo({leap % 2 ? 100.0f : 400.0f, 300});
        run(0.1);
        EXPECT_EQ(hero->figure().action(), MODEL_RES_ACTION_JUMP3);
        // Lets him land, or the next call would be a double jump.
        run(2);
    }
}

TEST_F(StagedScene, AnAttackEndsWithItsPoseAndChangedFiguresHaveTheirOwn) {
    hero->useSkill(2);
    // The checks lie on both sides of the end of the pose: 0.3 s is during it, 0.7 s after it.
    run(0.3);
    EXPECT_EQ(hero->getState(), ROLE_STATE_SKILL);
    run(0.4);
    EXPECT_TRUE(hero->isIdleState()) << "after half a second";

    hero->getVo().setFigrueId(1);
    // A changed figure has no weapon part at all, not just a hidden one. Figure 0 gives him back
    // his own, with the weapon.
    EXPECT_FALSE(hero->figure().get(Figure::weapon));
    EXPECT_EQ(hero->figure().get(Figure::body)->getModelId(), 3101);
    hero->useSkill(2);
    run(0.1);
    EXPECT_EQ(hero->figure().action(), MODEL_RES_ACTION_ATT1);
    hero->getVo().setFigrueId(0);
    EXPECT_TRUE(hero->figure().get(Figure::weapon));
}

}
