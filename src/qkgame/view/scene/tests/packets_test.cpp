/*
 * Feeds packets about other players and monsters to the client and checks what their scene objects
 * make of them. The helper meet brings a stranger or a wolf into the scene, and later packets
 * address it by its player or object id. The tests then read its state, direction, animation and
 * position, often while an earlier action is still running, because the order in which packets
 * arrive is what is being tested. The last test stands apart and checks that pooled nodes are
 * reset before they are used again.
 */
#include "core/ui/Sprite.h"
#include "platform/zr/HitTest.h"
#include "qkgame/view/scene/tests/Visitors.h"
#include "qkgame/view/scene/util/NodePool.h"

using namespace StateConsts;

// Leaves the results empty, so the skill hits nobody unless the caller fills them in. The aim is
// cut to whole pixels.
static SC_BATTLE_SEESKILL hitOf(const ActorSo& attacker, int skillId, Vec2 aim) {
    return {.attackerId = attacker.getObjId(), .aimX = int(aim.x), .aimY = int(aim.y), .skillId = skillId};
}

TEST(WorldPackets, EachKindOfMoveEndsWhereTheServerSays) {
    // The same move type can lead to different states: for Fly a player jumps while a monster
    // flies, and for Skill2Rush a monster simply rushes.
    struct {
        RoleMoveType type;
        int player, monster;  // the resulting states
    } cases[] = {{MoveType::Move, States::Move, States::Move},
                 {MoveType::FastMove, States::Rush, States::Rush},
                 {MoveType::DoubleJump, States::Jump, States::Jump},
                 {MoveType::Fly, States::Jump, States::Fly},
                 {MoveType::Skill2Rush, States::Skill2Rush, States::Rush}};
    SceneTest game;
    // Raised once for each starting point, so that the second pair of strangers does not share its
    // numbers with the first.
    int number = 0;
    for (Vec2 start : {game.here(), Vec2{2900, 200}}) {  // in sight, and out of it
        PlayerSo& player = meet(game, strangerAt(start, ++number));
        MonsterSo& monster = meet(game, wolfAt(start, number));
        for (const auto& c : cases) {
            SCOPED_TRACE(testing::Message() << "from " << start.x << ", move " << c.type);
            // Measured from where the last move ended, so the five moves form a chain that leads
            // about 300 pixels to the left.
            MapPoint goal = MapPoint::of(player.getPosition() + Vec2{-60, 0});
            game.receive(
                SC_MAP_PLAYERMOVE{.playerId = player.getVo().getPlayerId(), .moveType = c.type, .path = {goal}});
            game.receive(SC_MAP_MONSTERMOVE{{monster.getObjId(), c.type, {goal}}});
            EXPECT_EQ(player.getStatesConsts(), c.player);
            EXPECT_EQ(monster.getStatesConsts(), c.monster);

            ASSERT_TRUE(game.until([&] { return player.isIdleState() && monster.isIdleState(); }, 2));
            EXPECT_EQ(player.getPosition(), goal.point());
            EXPECT_NEAR(monster.getPosition().x, goal.point().x, 15);  // a flight may end a step before its goal
        }
    }
    // Moves of others must not make the client report a move of its own.
    EXPECT_TRUE(game.sent<CS_MAP_PLAYERMOVE>().empty());
}

TEST(WorldPackets, AMoveThatArrivesDuringAJumpFollowsTheLanding) {
    SceneTest game;
    PlayerSo& player = meet(game, strangerAt(game.here()));
    for (RoleMoveType last : {MoveType::Move, MoveType::Jump}) {
        Vec2 at = player.getPosition();
        for (RoleMoveType type : {MoveType::Jump, MoveType::DoubleJump, last}) {
            // The target moves on by 80 pixels with each packet, so three of them add up to 240.
            // He may come to rest only at the last one, although it arrives while he is still in
            // the air.
            at += Vec2{-80, -20};
            game.receive(SC_MAP_PLAYERMOVE{
                .playerId = player.getVo().getPlayerId(), .moveType = type, .path = {MapPoint::of(at)}});
            game.run(0.1);
            EXPECT_TRUE(player.isJumpState());
        }
        EXPECT_TRUE(game.until([&] { return player.isIdleState(); }, 3));
        EXPECT_EQ(player.getPosition(), at) << last;
    }
}

TEST(WorldPackets, APlayerWhoJumpsOutOfAnAttackLandsWhereTheServerSays) {
    SceneTest game;
    PlayerSo& player = meet(game, strangerAt(game.here()));
    // Puts him into an attack first; the jump that follows has to break it off without waiting for
    // its end.
    game.receive(hitOf(player, 1, game.here()));
    MapPoint landing = MapPoint::of(player.getPosition() - Vec2{400, 0});
    game.receive(
        SC_MAP_PLAYERMOVE{.playerId = player.getVo().getPlayerId(), .moveType = MoveType::Jump, .path = {landing}});
    EXPECT_TRUE(player.isJumpState());
    EXPECT_TRUE(game.until([&] { return player.isIdleState(); }, 2));
    EXPECT_EQ(player.getPosition(), landing.point());
}

TEST(WorldPackets, APlayerCyclesThroughFiveAttacksOrFourWithWings) {
    SceneTest game;
    SeenPlayer seen = strangerAt(game.here());
    PlayerSo& winged = meet(game, seen);
    seen = strangerAt(game.here(), 1);
    // The stranger comes with wings unless they are taken away, hence the explicit zero for the
    // plain one.
    seen.wing = 0;
    PlayerSo& plain = meet(game, seen);
    // Six hits go past the end of both rounds. The hit with index 4 is the last of five for the
    // plain player but already the first again for the winged one.
    for (std::size_t hit = 0; hit < 6; ++hit) {
        for (PlayerSo* player : {&winged, &plain}) game.receive(hitOf(*player, 1, game.here()));
        EXPECT_TRUE(plays(plain, AtkActions[hit % 5])) << hit;
        EXPECT_TRUE(plays(winged, AtkActionsWithWing[hit % 4])) << hit;
    }
    EXPECT_TRUE(game.until([&] { return plain.isIdleState(); }, 1));
}

TEST(WorldPackets, AShorterRoundOfAttacksBeginsInTheMiddleOfALongerOne) {
    SceneTest game;
    SeenPlayer seen = strangerAt(game.here());
    seen.wing = 0;
    PlayerSo& winged = meet(game, seen);
    seen = strangerAt(game.here(), 1);
    seen.wing = 0;
    PlayerSo& changed = meet(game, seen);
    auto hit = [&game](PlayerSo& player) { game.receive(hitOf(player, 1, game.here())); };
    // Both have no wings yet and use up four attacks of the round of five.
    for (int i = 0; i < 4; ++i) {
        for (PlayerSo* player : {&winged, &changed}) hit(*player);
    }
    // With wings the round has four attacks, but the count goes on: the next hit is still the
    // fifth and finds no animation, and the one after it starts the round again.
    winged.getVo().setWing(10002);
    hit(winged);
    EXPECT_FALSE(plays(winged, Actions::Atk1));  // this attack has no animation
    hit(winged);
    EXPECT_TRUE(plays(winged, Actions::Atk1));

    // A change of figure, unlike the wings, makes the very next hit start with the first attack.
    changed.getVo().setFigrueId(1);
    hit(changed);
    EXPECT_TRUE(plays(changed, Actions::Atk1));
}

TEST(WorldPackets, AMonsterFacesItsTargetAndSlidesWhileItAttacks) {
    SceneTest game;
    MonsterSo& wolf = meet(game, wolfAt(game.here() + Vec2{100, 0}));
    // Without a target the wolf turns towards the aim, 100 pixels to its right.
    SC_BATTLE_SEESKILL bite = hitOf(wolf, 1, wolf.getPosition() + Vec2{100, 0});
    game.receive(bite);
    EXPECT_EQ(wolf.getDirStateConst(), Directions::Right);
    // The aim still lies to the right, but the hero stands to the left, so a named target must win
    // over the aim.
    bite.results = {{.targetId = game.hero().getObjId(), .hp = 50}};
    game.receive(bite);
    EXPECT_EQ(wolf.getDirStateConst(), Directions::Left);

    Vec2 start = wolf.getPosition();
    game.receive(SC_MAP_MONSTERMOVE{{wolf.getObjId(), MoveType::Move, {MapPoint::of(start + Vec2{0, 200})}}});
    game.run(0.15);
    EXPECT_TRUE(wolf.isAttackState());
    // More than 50 pixels of way while the state is still the attack: the move neither waits for
    // the attack nor ends it.
    EXPECT_GT(wolf.getPosition().y, start.y + 50);

    wolf.destroyRenderObject();  // the end of its attack will never be reported now
    // The attack must therefore end without a report from the animation, or the wolf would stay in
    // it.
    EXPECT_TRUE(game.until([&] { return wolf.isIdleState(); }, 4));
}

TEST(WorldPackets, APlayerRevivesOutOfSight) {
    SceneTest game;
    SeenPlayer fallen = strangerAt({2900, 200});
    fallen.actor.hp = 0;
    PlayerSo& player = meet(game, fallen);
    // He fell far from the hero and revives close to him, so the packet has to change his state,
    // his place and whether he is drawn.
    game.receive(SC_MAP_PLAYER_RELIVE{.playerId = fallen.playerId, .x = 1400, .y = 900, .hp = 100});
    game.run(0.2);
    EXPECT_TRUE(player.isIdleState() && player.getRo());
}

TEST(WorldNodes, AReturnedNodeComesOutLikeNew) {
    TestClient game;
    Ref<engine::Node> parent = NodePool::allocNode(), child = NodePool::allocNode();
    Ref<Sprite> sprite = NodePool::allocSprite();
    Sprite* first = sprite.get();
    // From here on the sprite is given a parent, a child, a picture, a flip, an opacity and a
    // running action, so that anything left over would show in the checks after its return.
    parent->addNode(sprite, 7);
    sprite->addNode(child);
    sprite->setSpriteFrameByName("sign.up");
    sprite->setFlipX(true);
    sprite->setOpacity(9);
    sprite->runAction(engine::fadeOut(1));
    zr::setCheckRect(*sprite, {0, 0, 5, 5});

    NodePool::free(sprite);
    EXPECT_TRUE(parent->nodes().empty());
    EXPECT_FALSE(child->dead());
    sprite = NodePool::allocSprite();
    // The pool must hand out the very same object again; with a fresh one the checks below would
    // say nothing about the reset.
    EXPECT_EQ(sprite.get(), first);
    EXPECT_TRUE(sprite->picture().empty() && !sprite->picture().flipX && sprite->nodes().empty());
    EXPECT_EQ(sprite->getOpacity(), 255);
    EXPECT_EQ(sprite->numberOfRunningActions(), 0);
}
