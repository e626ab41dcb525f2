/*
 * Checks how monsters, robots and strange players move, react and die in a running scene. Each
 * scene test puts actors in by packets through meet(), gives them commands or further packets, and
 * then lets game time pass with run() or until(). Results are read from the scene object: its
 * state, position, visible parts and playing animation. The first test needs no scene, since a
 * DirectionState works by itself.
 */
#include "platform/engine/Texture.h"
#include "qkgame/view/render/parts/HpBarRo.h"
#include "qkgame/view/render/parts/TitleRo.h"
#include "qkgame/view/scene/scene_objects/monsters/RobotSo.h"
#include "qkgame/view/scene/tests/Visitors.h"

using namespace StateConsts;

TEST(WorldActor, TheThreeDirectionsToTheLeftAreMirrorImages) {
    DirectionState facing;
    Scope scope;
    int turns = 0;
    facing.listen<DirectionState::DirectionChanged>(scope, [&](auto&) { ++turns; });
    // Indexed by direction, so slot 0 is a filler. Directions 6, 7 and 8 reuse the pictures of 4,
    // 3 and 2 and are flipped: 8 is drawn as 2, mirrored.
    const int drawn[] = {0, 1, 2, 3, 4, 5, 4, 3, 2};
    for (int dir = 1; dir <= 8; ++dir) {
        facing.setState(Direction(dir));
        // Setting the same direction again must not send a second event; otherwise the count below
        // would be 16.
        facing.setState(Direction(dir));
        EXPECT_EQ(facing.getViewDir(), drawn[dir]);
        EXPECT_EQ(facing.getViewFlipX(), dir > 5);
    }
    // Neither None nor a direction set under the lock sends an event, so the count stays at one
    // for each of the eight directions.
    facing.setState(Directions::None);
    facing.setLock(true);
    facing.setState(Directions::Up);
    EXPECT_EQ(turns, 8);
}

TEST(WorldActor, APathIsWalkedToItsEndUnlessSomethingInterruptsIt) {
    SceneTest game;
    Vec2 start = game.here() + Vec2{100, 0};
    MonsterSo& wolf = meet(game, wolfAt(start));
    int arrivals = 0;
    wolf.doMovePath({{start}, {start + Vec2{100, 0}}, {start + Vec2{100, 100}}}, [&] { ++arrivals; });
    EXPECT_TRUE(plays(wolf, Actions::Move));
    // At speed 200 the two legs of 100 take 1 s together. After 0.8 s the wolf is on the second
    // leg, which leads up because y grows upwards; after 1.2 s it has arrived.
    game.run(0.8);
    EXPECT_EQ(wolf.getDirStateConst(), Directions::Up);
    EXPECT_TRUE(plays(wolf, Actions::Move));
    game.run(0.4);
    EXPECT_EQ(wolf.getPosition(), (start + Vec2{100, 100}));
    EXPECT_EQ(arrivals, 1);

    // The way back is about 141 long and takes 0.7 s, so a hit after 0.2 s catches the wolf
    // walking. The hit drops the rest of the path and its callback: the wolf is idle short of the
    // start, and the arrivals stay at 1.
    wolf.doMovePath({{start}}, [&] { ++arrivals; });
    game.run(0.2);
    wolf.doHurt();
    game.run(2);
    EXPECT_TRUE(wolf.isIdleState());
    EXPECT_NE(wolf.getPosition(), start);
    EXPECT_EQ(arrivals, 1);
}

TEST(WorldActor, WhichCommandInterruptsWhichState) {
    using Command = void (*)(ActorSo&);
    Command move = [](ActorSo& so) { so.doMove(so.getPosition() + Vec2{200, 0}); };
    Command hurt = [](ActorSo& so) { so.doHurt(); };
    Command stun = [](ActorSo& so) { so.doDizzy(); };
    Command wake = [](ActorSo& so) { so.stopDizzy(); };
    Command fling = [](ActorSo& so) { so.doBeatFly(so.getPosition() - Vec2{50, 0}); };
    Command kill = [](ActorSo& so) { so.doDied(); };
    Command raise = [](ActorSo& so) { so.doRelive(); };
    // Each case holds two commands and the state they must lead to. A stun outlasts a move and a
    // hit but gives way to a throw, waking doesn't cut a throw short, and a dead wolf ignores both
    // a move and waking until it is revived.
    struct {
        Command first, second;
        States ends;
    } cases[] = {{hurt, move, States::Move},  {hurt, kill, States::Died},     {hurt, hurt, States::Hited},
                 {stun, move, States::Dizzy}, {stun, hurt, States::Dizzy},    {stun, fling, States::BeatFly},
                 {stun, wake, States::Idle},  {fling, wake, States::BeatFly}, {fling, kill, States::Died},
                 {kill, move, States::Died},  {kill, wake, States::Died},     {kill, raise, States::Idle}};
    SceneTest game;
    MonsterSo& wolf = meet(game, wolfAt(game.here() + Vec2{100, 0}));
    for (auto& one : cases) {
        // One wolf serves all the cases, and the case before may have left it dead or stunned, so
        // it is brought back first.
        wolf.doRelive();
        one.first(wolf);
        one.second(wolf);
        // The pointer difference is the index of the case, which names it in a failure message.
        EXPECT_EQ(wolf.getStatesConsts(), one.ends) << &one - cases;
    }
}

TEST(WorldActor, AHitPushesAMonsterBackFacingTheAttacker) {
    SceneTest game;
    Vec2 start = game.here() + Vec2{100, 0};
    MonsterSo& wolf = meet(game, wolfAt(start));
    // The callback runs when the push is over, so the hurt state marks the moment at which the
    // wolf must have covered the full 60. It slides to the right but faces left, towards the blow.
    wolf.playBeatBackAction(start + Vec2{60, 0}, [&] { wolf.doHurt(); });
    ASSERT_TRUE(game.until([&] { return wolf.isHurtState(); }, 0.3));
    EXPECT_EQ(wolf.getPosition(), (start + Vec2{60, 0}));
    EXPECT_EQ(wolf.getDirStateConst(), Directions::Left);
    EXPECT_TRUE(plays(wolf, Actions::Hurt));
}

TEST(WorldActor, TheNearerTheKillingHitTheFartherItFlies) {
    SceneTest game;
    Vec2 start = game.here();
    // Each pair is the hitter's distance and the expected flight in multiples of FlyDieDistance: a
    // hit from 50 away throws the wolf 3.5 times that distance, one from 400 away 1.5 times.
    for (auto [distance, times] : {std::pair{50.f, 3.5f}, {200.f, 3.f}, {250.f, 2.5f}, {400.f, 1.5f}}) {
        // The Ref holds on to the wolf, because its position is still read after its death. The
        // wolves share one id, so each has to be dead before the next one appears.
        Ref<MonsterSo> wolf = &meet(game, wolfAt(start));
        // The place of the hit must be known before the hit points reach 0, since that starts the
        // flight. It lies to the left, so the wolf flies to the right.
        wolf->setBeatFlyPoint(start - Vec2{distance, 0});
        wolf->getVo().setHp(0);
        // Halfway through the flight the wolf is near the top of its arc, hence more than 80 % of
        // the full height.
        game.run(FlyDieTime / 2);
        EXPECT_GT(wolf->getRo()->getHeight(), FlyDieHeight * 0.8f);
        ASSERT_TRUE(game.until([&] { return wolf->dead(); }, 2));
        EXPECT_FLOAT_EQ(wolf->getPosition().x - start.x, FlyDieDistance * times);
    }
}

TEST(WorldActor, AKilledMonsterShowsItsDeathAndAnUnseenOneDisappearsAtOnce) {
    SceneTest game;
    // The second wolf gets number 1 for an id of its own, and a place far out of the player's
    // sight.
    Ref<MonsterSo> near = &meet(game, wolfAt(game.here())), far = &meet(game, wolfAt({100, 1800}, 1));
    for (auto& wolf : {near, far}) game.receive(SC_BATTLE_SKILLRESULT{.actorId = wolf->getObjId(), .hp = 0});
    // No time has passed since the packet, so the unseen wolf must be gone as part of handling it.
    // The near one first plays its death animation and may take up to 2 s.
    EXPECT_TRUE(far->dead());
    EXPECT_TRUE(plays(*near, Actions::Die));
    EXPECT_TRUE(game.until([&] { return near->dead(); }, 2));
}

TEST(WorldActor, AStunEndsWithTheLastOfItsBuffsAlsoOutOfSight) {
    constexpr int stun = 1301, heavyStun = 1303;
    SceneTest game;
    MonsterSo& wolf = meet(game, wolfAt(game.here()));
    // The second round takes the render object away while both stuns last, so the end of a stun
    // must not depend on anything being drawn.
    for (bool seen : {true, false}) {
        for (int buff : {stun, heavyStun}) game.receive(SC_MAP_ADDBUF{wolf.getObjId(), {.buffId = buff}});
        if (!seen) wolf.destroyRenderObject();
        game.receive(SC_MAP_REMOVEBUFF{.buffId = stun, .victimId = wolf.getObjId()});
        // One of the two stuns is still there, so removing the first must not wake the wolf.
        EXPECT_TRUE(wolf.isDizzyState());
        game.receive(SC_MAP_REMOVEBUFF{.buffId = heavyStun, .victimId = wolf.getObjId()});
        EXPECT_TRUE(wolf.isIdleState());
    }
}

TEST(WorldActor, AMonsterThatAppearsBehindSceneryFadesInHalfTransparent) {
    SceneTest game;
    constexpr Vec2 behindScenery{2590, 900};
    game.goTo(game.village, behindScenery);
    MonsterSo& wolf = meet(game, wolfAt(behindScenery));
    game.run(2);
    // The fade-in has to stop at the translucent value instead of going on to full opacity.
    EXPECT_EQ(wolf.getRo()->getNode()->getOpacity(), BattleDefine::ROLE_TRANSLUCENCE_VALUE);
}

TEST(WorldActor, AMonsterSwimsInDeepWaterAndShowsItsWholeBodyWhenThrown) {
    SceneTest game;
    game.goTo(game.village, villagePond + Vec2{0, 300});
    MonsterSo& wolf = meet(game, wolfAt(game.here()));
    wolf.doMove(villagePond);
    // The body is exchanged on the way into the pond: the swimming figure replaces the normal one,
    // and the walk goes on with its own move animation.
    ASSERT_TRUE(game.until([&] { return shows(wolf, Parts::SwimBody); }));
    EXPECT_FALSE(shows(wolf, Parts::Body));
    EXPECT_TRUE(plays(wolf, Actions::Move, Parts::SwimBody));
    wolf.doBeatFly(wolf.getPosition() + Vec2{0, 400});
    game.run(0.2);
    EXPECT_TRUE(shows(wolf, Parts::Body));
    EXPECT_FALSE(shows(wolf, Parts::SwimBody));
}

TEST(WorldActor, ARobotLooksLikeAPlayerAndDiesLikeAMonster) {
    SceneTest game;
    SeenMonster seen = wolfAt(game.here() + Vec2{150, 0});
    seen.type = BattleDefine::MONSTER_TYPE_ROBOT;
    // The part up to the dot is not shown on the name plate, which reads only what follows it.
    seen.name = "s1.假人";
    seen.humanFigure = {{UPDATE_DRESS, 21010010}, {UPDATE_RIDE_FIGURE, 10001}, {UPDATE_ARMS_FIGURE, 10002}};
    Ref<MonsterSo> robot = &meet(game, seen);
    EXPECT_TRUE(robot->isPlayerType());
    EXPECT_TRUE(shows(*robot, Parts::HorseStand) && shows(*robot, Parts::Weapon));
    auto* title = robot->getRo()->getParts<TitleRo>(Parts::Title);
    EXPECT_EQ(title->getNameLabel().getString(), "假人");

    robot->doAttack(1, game.here());
    EXPECT_TRUE(game.until([&] { return robot->isIdleState(); }, 2));
    robot->getVo().setHp(25);
    // The robot's maximum is 100 hit points, so 25 of them are 25 percent.
    EXPECT_FLOAT_EQ(title->getHpBar()->getPercentage(), 25);
    robot->getVo().setHp(0);
    EXPECT_TRUE(game.until([&] { return robot->dead(); }, 2));
}

TEST(WorldActor, UnknownFiguresAreDrawnAsCommonOnes) {
    SceneTest game;
    SeenPlayer stranger = strangerAt(game.here() + Vec2{-150, 0});
    // These ids, like the ride state, title, buff, monster type and direction below, stand for
    // values from a server that the client has no data for. None of them may stop the actor from
    // being drawn or from walking.
    stranger.dressId = stranger.ride = stranger.wing = stranger.arms = stranger.extKung = stranger.petArmour = 999;
    stranger.isRide = BattleDefine::RideState(7);
    stranger.convoyLevel = 99;
    stranger.actor.titleList = {999999};
    stranger.actor.buffList = {{.buffId = 999999}};
    SeenMonster monster = wolfAt(game.here() + Vec2{150, 0});
    monster.monTid = 999999;
    monster.dir = BattleDefine::Direction(77);

    for (ActorSo* actor : std::initializer_list<ActorSo*>{&meet(game, stranger), &meet(game, monster)}) {
        actor->doMove(game.here());
        // Pictures load in the background; without this the body might not have its animation data
        // yet.
        textures().finish();
        EXPECT_TRUE(actor->getRo()->getParts<BodyRo>(Parts::Body)->getCurrentAnimationData());
        EXPECT_TRUE(game.until([&] { return actor->isIdleState(); }));
        // A ride state of 7 must count as being on foot.
        EXPECT_TRUE(actor->getIsRideDown());
    }
}
