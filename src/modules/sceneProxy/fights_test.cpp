/*
 * Checks how the hero chooses targets, casts skills, puts off orders that he can't obey yet, and
 * fights by himself. A test usually spawns monsters at offsets in pixels from the hero, gives an
 * order through sceneProxy(), a tap or onHook(), lets game time run, and then looks at the target,
 * the monsters left or the messages sent. The server's view of the hero, game.player, is compared
 * with the client's, game.here(). The tests rely on game.sent() emptying its list when it is read,
 * so some call it just to forget earlier casts.
 */
#include "core/utils/Lang.h"
#include "core/utils/Math.h"
#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"
#include "modules/master/SkillServer.h"
#include "modules/onHook/OnHook.h"
#include "protocol/MapProtocol.h"
#include "tests/TestWorld.h"

namespace {

constexpr int hare = 1001, demonLord = 1202, herb = 1101;

// Each test runs in both worlds. The parameter is true for the earlier one.
struct Fighting : testing::TestWithParam<bool> {
    // Declared before the game, so the world is chosen before the game starts and is given back
    // after it has ended.
    std::optional<InEarlierWorld> setting = GetParam() ? std::make_optional<InEarlierWorld>() : std::nullopt;
    TestWorld game{60};

    // Shows the hero another player at this offset. The id is fixed, so a second call in a test
    // brings the same player to a new place. He exists through this message, so a test that wants
    // him to move or change his pace has to feed that in too.
    ActorId meetPlayer(Vec2 away) {
        Vec2 at = game.here() + away;
        game.receive(SC_MAP_SEEPLAYER{{.playerId = PlayerId(70001),
                                       .playerName = "过客",
                                       .actor = {.posX = int(at.x), .posY = int(at.y), .hp = 100, .maxHp = 100},
                                       .level = 60,
                                       .sex = SEX_WOMAN,
                                       .dressId = 21010010}});
        // Gives the client time to take him in before a test selects him.
        game.run(0.3);
        return actorId(PlayerId(70001));
    }
};

}

TEST_P(Fighting, ASelectedPasserByDoesNotProtectTheHare) {
    ActorId target = game.spawn(hare, {40, 0});
    sceneProxy().setPlayerTargetId(meetPlayer({-400, 0}));
    Vec2 here = game.here();
    sceneProxy().useSkill(1);
    // The skill has left the passer-by, 400 pixels to the left, for the hare 40 pixels to the
    // right.
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), target);
    EXPECT_TRUE(game.until([&] { return !game.isThere(target); }));
    // Less than 100 pixels: the hero hasn't set out towards the passer-by either.
    EXPECT_LT(Math::distance(game.here(), here), 100);
}

// Such monsters are in the couples' dungeon.
TEST_P(Fighting, AMonsterForTheOtherSexIsNotAttackedAndATapOnItTellsWhy) {
    constexpr int foxForWomen = 1410341, textOtherSex = 132444;
    game.player.set(UPDATE_SEX, SEX_MAN);
    // The fox is nearer, 30 pixels against 70, so a choice by distance alone would fall on it.
    ActorId fox = game.spawn(foxForWomen, {30, 0}), target = game.spawn(hare, {70, 0});
    game.run(0.3);
    sceneProxy().useSkill(1);
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), target);
    EXPECT_TRUE(game.until([&] { return !game.isThere(target); }));
    game.tap(fox);
    // Exactly one text: the tap explains itself, while the skill before it has passed over the fox
    // without a word.
    EXPECT_EQ(game.said(), list(lang(textOtherSex)));
}

TEST_P(Fighting, ACooldownBeginsOnceAtTheCast) {
    constexpr int whirl = 2;
    game.spawn(demonLord, {60, 0});
    game.run(0.3);
    // The server's answers are now late, so what is seen 0.2 seconds after the cast is the
    // client's own doing.
    game.server.switches.slow = 0.5;
    sceneProxy().useSkill(whirl);
    game.run(0.2);
    double left = master().skills().skillList.at(whirl).cd;
    EXPECT_GT(left, 0);
    game.run(1);
    // A second later the answer has come. If it started the cooldown anew after half a second, 0.7
    // seconds of it would have passed by now instead of 1.2, and the difference of 0.5 would
    // exceed the tolerance.
    EXPECT_NEAR(master().skills().skillList.at(whirl).cd, left - 1, 0.3);
}

TEST_P(Fighting, NobodyJumpsOffline) {
    constexpr int textWait = 68030;
    game.logIn();
    game.server.dropAll();
    // The client has to notice the loss first. Until then it would still take itself to be in the
    // game.
    ASSERT_TRUE(game.until([] { return !network().isEnterGame; }));
    sceneProxy().playerDoJump();
    EXPECT_FALSE(sceneProxy().getPlayerIsJump());
    EXPECT_TRUE(game.hasSaid(textWait));
}

TEST_P(Fighting, ATargetThatThePlayerHasLeftBehindIsIgnored) {
    // At the map's right edge the screen ends 250 pixels to the right of the hero, and 1030 to the left.
    struct {
        // The screen is 250 + 1030 = 1280 pixels wide. At 2450 a target at 1430 is 1020 away and
        // still in sight. At 1350, far from the edges, the screen reaches 640 to each side, so a
        // target at 500, 850 away, is out of sight, and one at 750, 600 away, is in sight.
        float heroX, targetX;
        bool isLeftBehind;
    } cases[] = {{2450, 1430, false}, {1350, 500, true}, {1350, 750, false}};
    // Auto-fight and a skill must judge alike. The plus signs turn both lambdas into plain
    // function pointers, since the list needs one type.
    for (auto fight : {+[] { onHook().startOnHook(0); }, +[] { sceneProxy().useSkill(1); }}) {
        for (auto& one : cases) {
            game.goTo(102, {one.heroX, 1180});
            // Gives the hero something else to choose, 50 pixels away.
            game.spawn(demonLord, {-50, 0});
            ActorId target = game.spawn(demonLord, {one.targetX - one.heroX, 0});
            sceneProxy().setPlayerTargetId(target);
            fight();
            game.run(0.5);
            EXPECT_EQ(sceneProxy().getPlayerTargetId() != target, one.isLeftBehind) << one.targetX;
            // Otherwise auto-fight would go on into the next case.
            onHook().stopOnHook();
            game.run(3);
        }
    }
}

TEST_P(Fighting, ASkillFollowsAPlayerWhoFleesUnlessTheHeroHasWalkedAway) {
    constexpr int plainHit = 1;
    // Without this mode the other player couldn't be attacked, and the test would have no enemy.
    game.player.set(UPDATE_PK_MODE, PK_MODE_ALL);
    for (bool walksAway : {false, true}) {
        SCOPED_TRACE(walksAway);
        game.goTo(102, {1600, 1100});
        // The rival target: near enough to be taken if the hero gives the player up.
        game.spawn(demonLord, {50, 0});
        // About 954 pixels away and so out of sight, since the screen reaches 640 to each side
        // here.
        ActorId enemy = meetPlayer({950, 90});
        ASSERT_TRUE(sceneProxy().isCanAttack(enemy));
        sceneProxy().setPlayerTargetId(enemy);
        // A step of 30 pixels is enough: what counts is that the hero has walked by his own order
        // after he selected the enemy.
        if (walksAway) sceneProxy().playerMoveTo({}, game.here() - Vec2{30, 0}, {.fly = false});
        game.run(1);
        sceneProxy().useSkill(plainHit);
        EXPECT_EQ(sceneProxy().getPlayerTargetId() == enemy, !walksAway);
        Vec2 here = game.here();
        game.run(1);
        // In one second the hero has gone over 100 pixels after the enemy, or has stayed with the
        // monster beside him.
        EXPECT_EQ(game.here().x > here.x + 100, !walksAway);
    }
}

TEST_P(Fighting, ASkillHitsTheMonsterAtHandAfterJumpsAwayFromAPlayer) {
    constexpr int plainHit = 1, jumpsOutOfSight = 3;
    game.player.set(UPDATE_PK_MODE, PK_MODE_ALL);
    game.goTo(102, {1100, 1100});
    sceneProxy().playerMoveTo({}, game.here() + Vec2{30, 0}, {.fly = false});
    ASSERT_TRUE(game.untilIdle());
    sceneProxy().setPlayerTargetId(meetPlayer({60, 0}));
    // The player must have been attacked, not just selected, before the hero leaves him.
    sceneProxy().useSkill(plainHit);
    game.run(1);
    for (int jump = 0; jump < jumpsOutOfSight; ++jump) {
        sceneProxy().playerDoJump();
        // Lets each jump end, because the next one has to start from the ground.
        game.run(1.5);
    }
    // Spawned after the jumps, so that it is 60 pixels from where the hero has landed.
    ActorId monster = game.spawn(demonLord, {60, 0});
    sceneProxy().useSkill(plainHit);
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), monster);
}

TEST_P(Fighting, AHerbTappedDuringAnAttackIsGatheredAfterIt) {
    ActorId enemy = game.spawn(demonLord, {60, 0}), plant = game.spawn(herb, {-60, 0});
    game.tap(enemy);
    // Without this wait the herb would be ordered before the attack has begun, and nothing would
    // have to be put off.
    ASSERT_TRUE(game.until([] { return sceneProxy().getPlayerState() == StateConsts::States::Attack; }));
    sceneProxy().playerAutoCollect(plant);
    // Two limits: the gathering starts soon after the attack, within 2 seconds, and may then take
    // up to 8.
    EXPECT_TRUE(game.until([] { return sceneProxy().getPlayerIsCollecting(); }, 2));
    EXPECT_TRUE(game.until([&] { return !game.isThere(plant); }, 8));
}

TEST_P(Fighting, ADistantMonsterTappedDuringAJumpOrStunIsAttackedAfterwards) {
    constexpr int stun = 1303;
    for (bool isStunned : {false, true}) {
        SCOPED_TRACE(isStunned);
        // About 348 pixels away, so the hero has to walk before he can hit it.
        ActorId target = game.spawn(demonLord, {-330, 110});
        // A monster without attack can't hurt the hero and so can't disturb the outcome.
        game.monster(target)->data.attack = 0;
        if (isStunned) game.player.addBuff(stun);
        else sceneProxy().playerDoJump();
        game.run(0.1);
        EXPECT_EQ(sceneProxy().getPlayerIsJump(), !isStunned);
        game.tap(target);
        game.run(0.1);
        EXPECT_TRUE(game.sent<CS_BATTLE_USESKILL>().empty());
        // A stunned hero mustn't set out on the screen while the server still has him at the old
        // place.
        if (isStunned) EXPECT_LT(Math::distance(game.player.where().at, game.here()), 30);
        EXPECT_TRUE(game.until([&] { return !game.sent<CS_BATTLE_USESKILL>().empty(); }, 5));
        EXPECT_EQ(sceneProxy().getPlayerTargetId(), target);
        // Clears the field for the second round: no monster, an idle hero and no casts left in the
        // list.
        game.monster(target)->remove();
        ASSERT_TRUE(game.untilIdle());
        game.sent<CS_BATTLE_USESKILL>();
    }
}

TEST_P(Fighting, IfAMonsterThatWasTappedDuringAStunIsGoneTheHeroAttacksNoOther) {
    constexpr int stun = 1303;
    // The temptation: a monster at hand that the hero must leave alone.
    game.spawn(demonLord, {60, 0});
    ActorId target = game.spawn(demonLord, {-330, 110});
    game.player.addBuff(stun);
    game.run(0.1);
    game.tap(target);
    // It goes while the hero is still stunned, before the delayed attack can begin.
    game.monster(target)->remove();
    game.run(5);
    // Proves that the stun is over. Otherwise the empty list below would say nothing.
    EXPECT_FALSE(game.hero().isStunned());
    EXPECT_TRUE(game.sent<CS_BATTLE_USESKILL>().empty());
}

// The counterpart of the test above: a tapped monster binds the order to itself, but a chosen
// skill is cast anyway.
TEST_P(Fighting, ASkillTappedDuringAJumpIsCastEvenIfItsTargetIsGone) {
    constexpr int thirdSkill = 3;
    ActorId target = game.spawn(demonLord, {-330, 110});
    sceneProxy().setPlayerTargetId(target);
    sceneProxy().playerDoJump();
    game.run(0.1);
    ASSERT_TRUE(sceneProxy().getPlayerIsJump());
    sceneProxy().useSkill(thirdSkill);
    game.monster(target)->remove();
    ASSERT_TRUE(game.untilIdle());
    game.run(1);
    // Read once and kept, because a second reading would find the list empty.
    auto casts = game.sent<CS_BATTLE_USESKILL>();
    ASSERT_FALSE(casts.empty());
    EXPECT_EQ(casts[0].skillId, thirdSkill);
}

TEST_P(Fighting, AutoFightGoesOnAfterTheServerHasMovedTheHero) {
    constexpr int thirdSkill = 3;
    game.goTo(102, {2450, 1180});
    ActorId target = game.spawn(demonLord, {60, 0});
    game.monster(target)->data.attack = 0;
    onHook().startOnHook(0);
    ASSERT_TRUE(game.until([] { return sceneProxy().getPlayerState() == StateConsts::States::Attack; }));
    sceneProxy().useSkill(thirdSkill);
    MapPoint at = MapPoint::of(game.here());
    // The server puts the hero where he already stands. What is tested is the interruption, not
    // the distance.
    game.receive(SC_MAP_RESETPLAYERPOS{at.posX, at.posY});
    game.run(1);
    game.sent<CS_BATTLE_USESKILL>();
    game.run(3);
    // At least three casts in 3 seconds, so the hero hasn't stopped after a single one.
    EXPECT_GT(game.sent<CS_BATTLE_USESKILL>().size(), 2u);
}

// A hit may push a monster into a wall. Here the player has to walk around another one.
TEST_P(Fighting, AutoFightReachesATargetAtTheEdgeOfAWall) {
    constexpr int bandit = 1005;
    for (int kind : {bandit, demonLord}) {  // small and big
        SCOPED_TRACE(kind);
        game.goTo(101, {2835, 735});
        ActorId target = game.spawn(kind, {-420, -300});
        // The first hit kills, so the time limit measures the way there and not the fight.
        game.monster(target)->data.hp = 1;
        onHook().startOnHook(0, {{ObjectType::Monster, kind}});
        EXPECT_TRUE(game.until([&] { return !game.isThere(target); }, 15));
        onHook().stopOnHook();
    }
}

TEST_P(Fighting, AutoFightPassesOverATargetThatNobodyCanReach) {
    constexpr int bandit = 1005, boxFromTheSky = 3210701;
    for (int kind : {bandit, boxFromTheSky}) {
        SCOPED_TRACE(kind);
        game.goTo(102, {2655, 1395});
        // The unreachable one is also the nearer one, about 212 pixels against 295, and it is
        // selected below, so both reasons speak for the wrong target.
        ActorId inTheWall = game.spawn(kind, {-210, 30}), other = game.spawn(bandit, {-120, -270});
        game.monster(other)->data.hp = 1;
        game.run(0.3);
        sceneProxy().setPlayerTargetId(inTheWall);
        onHook().startOnHook(0);
        EXPECT_TRUE(game.until([&] { return !game.isThere(other); }, 15));
        onHook().stopOnHook();
    }
}

// This happens on routes over a stream.
TEST_P(Fighting, AStunInAJumpStopsThePlayerAtTheSamePlaceOnTheServer) {
    constexpr int stun = 1303;
    sceneProxy().playerDoJump();
    game.run(0.1);
    // Ordered in the air, so it has to wait, and the stun comes before it can begin.
    sceneProxy().playerMoveTo({}, game.here() - Vec2{600, 0}, {.queueWhenBusy = true});
    game.player.addBuff(stun);
    game.run(2);
    EXPECT_LT(Math::distance(game.player.where().at, game.here()), 30);
}

TEST_P(Fighting, QuickTapsOnTheAttackButtonDontHitFaster) {
    constexpr int plainHit = 1, thirdSkill = 3;
    game.monster(game.spawn(demonLord, {60, 0}))->data.attack = 0;
    // Twenty taps in 2 seconds. Three to seven hits mean that the pace of the attack decides, not
    // that of the finger.
    for (int i = 0; i < 20; ++i) {
        sceneProxy().useSkill(plainHit);
        game.run(0.1);
    }
    std::size_t hits = game.sent<CS_BATTLE_USESKILL>().size();
    EXPECT_GE(hits, 3u);
    EXPECT_LE(hits, 7u);
    sceneProxy().useSkill(thirdSkill);
    // The plain hit comes at once after the skill, with no game time between, and mustn't push it
    // out of its place.
    sceneProxy().useSkill(plainHit);
    game.run(0.7);
    auto next = game.sent<CS_BATTLE_USESKILL>();
    ASSERT_FALSE(next.empty());
    EXPECT_EQ(next[0].skillId, thirdSkill);
}

TEST_P(Fighting, AutoFightGoesOnAfterTheRageSkillKilledDuringAHit) {
    constexpr int plainHit = 1;
    game.goTo(102, {2450, 1180});
    server::raiseSkill(game.player, BattleDefine::ICE_SKY_SKILL_ID);
    ActorId target = game.spawn(demonLord, {60, 0});
    game.monster(target)->data.attack = 0;
    onHook().startOnHook(0);
    ASSERT_TRUE(game.until([] { return sceneProxy().getPlayerState() == StateConsts::States::Attack; }));
    sceneProxy().useSkill(plainHit);
    // With one point left the rage skill is sure to kill, and the hit ordered just before it loses
    // its target.
    game.monster(target)->data.hp = 1;
    game.player.set(UPDATE_ANGER, BattleDefine::ICE_SKY_FULL_ANGER);
    sceneProxy().useSkill(BattleDefine::ICE_SKY_SKILL_ID);
    ASSERT_TRUE(game.until([&] { return !game.isThere(target); }, 1));
    // Appears after the first target's death. A hero who still waited for the end of that hit
    // would never turn to it.
    ActorId next = game.spawn(hare, {200, 0});
    EXPECT_TRUE(game.until([&] { return !game.isThere(next); }, 10));
}

// Its show darkens the screen and flashes.
TEST_P(Fighting, AutoFightShowsTheRageSkillOnlyWhenItIsReady) {
    game.goTo(102, {2450, 1180});
    server::raiseSkill(game.player, BattleDefine::ICE_SKY_SKILL_ID);
    ActorId target = game.spawn(demonLord, {60, 0});
    game.monster(target)->data.attack = 0;
    // Enough health to outlast the whole test, so that the target's death can't be what ends the
    // casts.
    game.monster(target)->data.hp = game.monster(target)->data.maxHp = 1'000'000'000;
    onHook().startOnHook(0);
    for (int i = 0; i < 20; ++i) {
        // Anger is refilled every 0.2 seconds for 4 seconds, so a lack of it can't be the reason
        // for the single cast.
        game.player.set(UPDATE_ANGER, BattleDefine::ICE_SKY_FULL_ANGER);
        game.run(0.2);
    }
    EXPECT_EQ(std::ranges::count(game.sent<CS_BATTLE_USESKILL>(), BattleDefine::ICE_SKY_SKILL_ID,
                                 &CS_BATTLE_USESKILL::skillId),
              1);
}

TEST_P(Fighting, ATapOnTheGroundComesBeforeAutoFightsNextAttack) {
    game.goTo(102, {2450, 1180});
    game.spawn(demonLord, {60, 0});
    onHook().startOnHook(0);
    ASSERT_TRUE(game.until([] { return sceneProxy().getPlayerState() == StateConsts::States::Attack; }));
    // The goal is on the side away from the monster, so a hero who goes on fighting doesn't come
    // near it by chance.
    Vec2 goal = game.here() - Vec2{200, 0};
    game.tapGround(goal);
    EXPECT_TRUE(game.until([&] { return Math::distance(game.here(), goal) < 60; }, 4));
}

TEST_P(Fighting, ASlowingBuffActsInTheMiddleOfAWalk) {
    // A buff's number, which has nothing to do with the herb of the same number above.
    constexpr int slowed = 1101;
    game.goTo(102, {2450, 1180});
    ActorId self = actorId(game.player.id), other = meetPlayer({0, 0});
    // Long enough for the three measurements of 1.2 seconds: 240 + 168 + 240 = 648 pixels of 900,
    // so nobody arrives while he is measured.
    Vec2 goal = game.here() - Vec2{900, 0};
    // Measures the hero and the other player over the same second, so the distance in pixels is
    // the pace.
    auto expectPace = [&](int pixelsPerSecond) {
        // Gives the other player the pace that the server has set for the hero, so that both can
        // be held to one number.
        game.receive(SC_MAP_UPDATEATTR{other, {{UPDATE_MOVE_SPEED, game.player.data.moveSpeed}}});
        // Lets the new pace take hold before the measurement starts.
        game.run(0.2);
        auto placeOf = [](ActorId id) { return sceneProxy().getRoleByRoleId(id)->getPosition(); };
        Vec2 own = placeOf(self), others = placeOf(other);
        game.run(1);
        EXPECT_NEAR(Math::distance(own, placeOf(self)), pixelsPerSecond, 8);
        EXPECT_NEAR(Math::distance(others, placeOf(other)), pixelsPerSecond, 8);
        EXPECT_LT(Math::distance(game.player.where().at, game.here()), 30);
    };
    sceneProxy().playerMoveTo({}, goal);
    game.receive(SC_MAP_PLAYERMOVE{.playerId = PlayerId(70001), .path = {MapPoint::of(goal)}});
    expectPace(200);
    game.player.addBuff(slowed);
    expectPace(140);
    game.player.removeBuff(slowed);
    expectPace(200);
}

// Bool() supplies false and true, so each test above runs in the newer world and in the earlier
// one.
INSTANTIATE_TEST_SUITE_P(Worlds, Fighting, testing::Bool());
