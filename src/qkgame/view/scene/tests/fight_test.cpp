#include "core/utils/Lang.h"
#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"
#include "modules/master/SkillServer.h"
#include "protocol/LoginProtocol.h"
#include "qkgame/MainUIEvents.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/tests/Heard.h"
#include "qkgame/view/scene/tests/SceneTest.h"
#include "qkgame/view/scene/util/CommandQueueUtill.h"
#include "qkgame/view/skill/SkillView.h"

using namespace StateConsts;

static constexpr int weakMonster = 1001, strongMonster = 1202, herb = 1101;
static constexpr int plainHit = 1, secondSkill = 2, thirdSkill = 3, fourthSkill = 4, rageSkill = 5;

static std::vector<int> skillsSent(SceneTest& game) {  // since the last call
    std::vector<int> skills;
    for (const auto& use : game.sent<CS_BATTLE_USESKILL>()) skills.push_back(use.skillId);
    return skills;
}

static std::vector<RoleMoveType> movesSent(SceneTest& game) {  // since the last call
    std::vector<RoleMoveType> moves;
    for (const auto& move : game.sent<CS_MAP_PLAYERMOVE>()) moves.push_back(move.moveType);
    return moves;
}

TEST(WorldFight, AfterOneTapHeDashesToAMonsterAndAttacksUntilItDies) {
    SceneTest game(1);
    Heard<Event::MainPlayerTargetChange> target;
    ActorId id = game.spawn(weakMonster, {-330, 110});
    // The weak reference tells when the object itself is released. That is later than its removal
    // from the scene's lookup, as the monster is still seen falling in between.
    WeakRef<BaseSo> body = game.find(id);
    game.tap(id);
    EXPECT_TRUE(game.hero().isRushState());
    EXPECT_EQ(target.last->targetId, id);

    ASSERT_TRUE(game.until([&] { return !game.find(id); }));
    // A single tap must lead to more than one hit.
    EXPECT_GT(skillsSent(game).size(), 1u);
    EXPECT_EQ(target.last->targetId, ActorId::None);
    ASSERT_TRUE(body && body->getRo()) << "it is seen falling";
    textures().finish();  // its death animation waits for its pictures
    EXPECT_TRUE(game.until([&] { return !body; }, 3));
    EXPECT_TRUE(game.untilIdle(1));
    EXPECT_GT(master().attributes().exp, 0);
}

TEST(WorldFight, TheJoystickDeselectsTheTarget) {
    SceneTest game;
    ActorId id = game.spawn(strongMonster, {100, 0});
    game.run(0.1);
    game.hero().setTargetID(id);
    // The ring is checked before the joystick moves, so that its absence afterwards means
    // something.
    EXPECT_TRUE(SceneRenderObject::chosenFigure());
    SceneController::playerRockerMove(game.here() - Vec2{80, 0});
    EXPECT_EQ(game.hero().getTargetID(), ActorId::None);
    EXPECT_FALSE(SceneRenderObject::chosenFigure()) << "its ring stays";
}

TEST(WorldFight, HeWalksToHisTargetWhileTheDashCoolsDownOrTheTargetIsFar) {
    SceneTest game(1);
    // The dash reaches targets nearer than 580: 579 is within its range and 580 is not.
    EXPECT_TRUE(game.hero().getCanFastMove(game.here() + Vec2{579, 0}, 20));
    EXPECT_FALSE(game.hero().getCanFastMove(game.here() + Vec2{580, 0}, 20));

    ActorId id = game.spawn(weakMonster, {-330, 110});
    // This dash on the spot starts the cool-down. The monster is about 348 away and thus within
    // reach, so it is the cool-down that makes him walk.
    game.hero().doRush(game.here());
    sceneView()->playerAttack(plainHit, id);
    EXPECT_TRUE(game.hero().isMoveState());
}

TEST(WorldFight, EachSkillOfBothSexesDoesDamageAndEnds) {
    SceneTest game(60);
    for (int skill = 1; skill <= 9; ++skill) {
        SCOPED_TRACE(skill);
        // Skills 1 to 5 are used as a man, 6 to 9 as a woman.
        game.player.set(UPDATE_SEX, skill <= rageSkill ? SEX_MAN : SEX_WOMAN);
        // Full anger is given for each skill, so the rage skill has what it needs.
        game.player.set(UPDATE_ANGER, BattleDefine::ICE_SKY_FULL_ANGER);
        if (server::skillLevel(game.player, skill) == 0) server::raiseSkill(game.player, skill);
        game.goTo(SceneTest::village, SceneTest::square);
        ActorId id = game.spawn(strongMonster, {90, 0});
        // The monster neither dodges nor hits back, so a missing loss of hit points is the skill's
        // fault and the player isn't disturbed.
        game.monster(id)->data.evade = game.monster(id)->data.attack = 0;
        game.sent<CS_BATTLE_USESKILL>();

        sceneView()->playerAttack(skill, id);
        auto uses = game.sent<CS_BATTLE_USESKILL>();
        ASSERT_EQ(uses.size(), 1u);
        EXPECT_EQ(uses[0].targets, list(id));
        // The damage must still arrive although the target is deselected right after the skill was
        // sent.
        game.hero().setTargetID({});
        // The record is looked up before waiting, and the hit must show in it within 1 s.
        auto* record = sceneModel().getMonster(id);
        EXPECT_TRUE(game.until([&] { return record->getHp() < record->getMaxHp(); }, 1));

        // Without the monster there is nothing left to fight, so he has to come to rest once the
        // skill is over.
        game.monster(id)->remove();
        EXPECT_TRUE(game.untilIdle(2));
        auto effectsAreOver = [] {
            textures().finish();  // the effects wait for their pictures
            return sceneView()->skillView().playingCount() == 0;
        };
        EXPECT_TRUE(game.until(effectsAreOver, 8));
    }
}

TEST(WorldFight, TheSecondSkillEndsBehindTheMonsterUnlessItsDashCoolsDown) {
    SceneTest game(60);
    ActorId id = game.spawn(strongMonster, {100, 0});
    Vec2 monster = game.find(id)->getPosition();
    game.hero().setTargetID(id);
    int completions = 0;
    // He starts 100 to the left of the monster and must end at least 70 to its right and somewhat
    // above it, having reported one dash to the server.
    game.hero().doAttack(secondSkill, monster, [&] { ++completions; });
    EXPECT_TRUE(game.hero().getSkill2RushFlag());

    ASSERT_TRUE(game.until([&] { return completions > 0; }, 1));
    EXPECT_GE(game.here().x, monster.x + 70);
    EXPECT_GT(game.here().y, monster.y);
    EXPECT_EQ(std::ranges::count(movesSent(game), MoveType::Skill2Rush), 1);

    game.hero().doForceIdle();
    // The dash is still cooling down, so this attack goes without it. It has no callback, and the
    // first one must not run a second time: completions stay at 1.
    game.hero().doAttack(secondSkill, monster);
    EXPECT_FALSE(game.hero().getSkill2RushFlag());
    EXPECT_EQ(completions, 1);
}

TEST(WorldFight, OnlyTheNewestOrderWaitsForTheEndOfAnAttack) {
    SceneTest game(60);
    // Makes an order that can be given later, while the plain hit is running.
    auto attack = [&](int skill) { return [&game, skill] { game.hero().doAttack(skill); }; };
    auto walk = [&] { SceneController::mainPlayerMoveTo({}, game.here() + Vec2{0, 30}); };
    // Skill 4 or a walk replaces a waiting skill 3, and skill 3 replaces a waiting walk. A plain
    // hit doesn't: after skill 3 and then skill 1, it is skill 3 that is sent. The rage skill goes
    // out at once, in the middle of the hit.
    struct {
        const char* name;
        std::vector<std::function<void()>> orders;
        std::vector<int> atOnce, afterwards;  // skills that are sent to the server
        bool walks;
    } cases[] = {
        {"two skills", {attack(thirdSkill), attack(fourthSkill)}, {}, {fourthSkill}, false},
        {"a skill, then a plain hit", {attack(thirdSkill), attack(plainHit)}, {}, {thirdSkill}, false},
        {"a skill, then a walk", {attack(thirdSkill), walk}, {}, {}, true},
        {"a walk, then a skill", {walk, attack(thirdSkill)}, {}, {thirdSkill}, false},
        {"the rage skill never waits", {attack(rageSkill)}, {rageSkill}, {}, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        Vec2 start = game.here();
        game.hero().doAttack(plainHit);
        // Drops the plain hit from the record, so that what follows shows the orders alone.
        skillsSent(game);
        // After 0.1 s the hit is still going on, so the orders meet a busy player.
        game.run(0.1);
        for (const auto& order : c.orders) order();
        EXPECT_EQ(skillsSent(game), c.atOnce);
        ASSERT_TRUE(game.untilIdle(3));
        EXPECT_EQ(skillsSent(game), c.afterwards);
        EXPECT_EQ(game.here() != start, c.walks);
    }
}

// The boss hits the ground beside the player. Only auto-fight waits until that is over.
TEST(WorldFight, ADangerZoneDoesntEndAFightByHand) {
    constexpr int markedGround = 820501;
    SceneTest game(60);
    ActorId id = game.spawn(strongMonster, {90, 0});
    // The monster does no damage and has a huge number of hit points, so neither side can die and
    // end the fight early.
    game.monster(id)->data.attack = 0;
    game.monster(id)->data.hp = game.monster(id)->data.maxHp = 1'000'000'000;
    game.tap(id);
    game.run(2);
    MapPoint middle = MapPoint::of(game.here() + Vec2{250, 0});
    game.receive(SC_BATTLE_TRAP_SKILL{.actorId = id, .skillId = markedGround, .x = middle.posX, .y = middle.posY});
    // Hits from before the danger zone don't count; more than 5 new ones must follow in the next 4
    // s.
    skillsSent(game);
    game.run(4);
    EXPECT_GT(skillsSent(game).size(), 5u);
}

TEST(WorldFight, ASkillOrAStunInMidAirBeginsAfterTheLanding) {
    SceneTest game(60);
    game.hero().doJump(game.here() + Vec2{200, 0});
    game.run(0.1);
    skillsSent(game);
    // Even the rage skill, which interrupts a plain hit, has to wait until he has landed.
    game.hero().doAttack(rageSkill);
    EXPECT_EQ(skillsSent(game), std::vector<int>{});
    ASSERT_TRUE(game.until([&] { return !game.hero().isJumpState(); }, 3));
    game.run(0.1);
    EXPECT_EQ(skillsSent(game), std::vector<int>{rageSkill});

    ASSERT_TRUE(game.untilIdle(10));
    game.hero().doJump(game.here() + Vec2{200, 0});
    game.run(0.1);
    // The buff arrives in mid-air. The jump goes on to its end, and the stun shows after the
    // landing instead of being lost.
    game.hero().getVo().addBuff({.buffId = 1303});  // a stun
    EXPECT_TRUE(game.hero().isJumpState());
    game.run(2);
    EXPECT_TRUE(game.hero().isDizzyState());
}

TEST(WorldFight, AnInterruptedAttackCompletesOnceAndUsesNoOtherSkill) {
    struct {
        void (*breakOff)(MainPlayerSo&);
        int state;
    } cases[] = {
        {[](MainPlayerSo& hero) { hero.doJump(hero.getPosition() + Vec2{0, 90}); }, States::Jump},
        {[](MainPlayerSo& hero) { hero.doDizzy(); }, States::Dizzy},
        {[](MainPlayerSo& hero) { hero.doDied(); }, States::Died},
    };
    SceneTest game(60);
    ActorId id = game.spawn(strongMonster, {100, 0});
    for (int skill : {plainHit, secondSkill}) {
        for (auto [breakOff, state] : cases) {
            SCOPED_TRACE(testing::Message() << "skill " << skill << ", state " << state);
            int completions = 0;
            // Gets him out of the state in which the case before left him, be it a jump, a stun or
            // death.
            game.hero().doForceIdle();
            game.hero().setTargetID(id);
            game.hero().doAttack(skill, {}, [&] { ++completions; });
            // This second skill waits behind the first. Breaking off the first must not send it.
            game.hero().doAttack(thirdSkill);
            skillsSent(game);

            breakOff(game.hero());
            EXPECT_EQ(game.hero().getStatesConsts(), state);
            EXPECT_EQ(completions, 1);
            EXPECT_EQ(skillsSent(game), std::vector<int>());
            // A jump or a stun leaves the waiting skill in the queue, while death empties it.
            EXPECT_EQ(CommandQueueUtill::getCommandNum(), state == States::Died ? 0 : 1);
        }
    }
}

TEST(WorldFight, GoesOnAfterAStun) {
    SceneTest game(60);
    game.tap(game.spawn(strongMonster, {100, 0}));
    auto fights = [&game] { return game.hero().isAttackState(); };
    ASSERT_TRUE(game.until(fights));
    game.hero().doDizzy();
    // No new tap follows: he has to take up the attack on the same target by himself.
    game.hero().stopDizzy();
    EXPECT_TRUE(game.until(fights));
}

TEST(WorldFight, AnOrderForOneMapIsNotCarriedOutOnTheNext) {
    SceneTest game(60);
    game.hero().doDizzy();
    SceneController::mainPlayerMoveTo({}, game.here() + Vec2{200, 0});
    // Being stunned, he can't walk yet, so the order waits. Its point belongs to this map and
    // would be meaningless on the next, which is why the change empties the queue.
    ASSERT_EQ(CommandQueueUtill::getCommandNum(), 1);
    game.goTo(103, {1500, 900});
    EXPECT_EQ(CommandQueueUtill::getCommandNum(), 0);
}

// A walk of the player's own would keep the main quest from continuing.
TEST(WorldFight, ADelayedWalkOfAutoFightIsNotMistakenForThePlayersOwn) {
    SceneTest game(60);
    Heard<Event::PlayerMoveToStart> start;
    game.hero().doDizzy();
    // The order waits until the stun ends, and its flag has to wait with it: the event sent at the
    // real start must still carry it.
    SceneController::mainPlayerMoveTo({}, game.here() + Vec2{200, 0}, {.byAutoFight = true});
    game.hero().stopDizzy();
    ASSERT_TRUE(game.until([&] { return game.hero().isMoveState(); }, 2));
    EXPECT_TRUE(start.last->byAutoFight);
}

TEST(WorldFight, HeWalksToAHerbAndGathersItUnlessHeWalksAway) {
    SceneTest game;
    Heard<Event::MainUIShowCollectBar> shown;
    Heard<Event::MainUIHideCollectBar> hidden;
    ActorId id = game.spawn(herb, {-150, 110});
    game.tap(id);
    ASSERT_TRUE(game.until([&] { return game.hero().isGatherState(); }));
    EXPECT_EQ(shown.last->singDescribe, game.hero().getGatherInfo().singDescribe);

    game.tapGround(game.here() + Vec2{200, -60});
    // Walking off breaks the gathering and gives one message. The herb is still there 3 s later,
    // so the gathering didn't finish in the background.
    EXPECT_TRUE(game.until([&] { return game.said() == list(lang(6003)); }, 1));
    game.run(3);
    ASSERT_TRUE(game.find(id));

    game.tap(id);
    ASSERT_TRUE(game.until([&] { return game.hero().isGatherState(); }));
    // The broken gathering may have hidden the bar already; counting starts again for the one that
    // succeeds.
    hidden.count = 0;
    ASSERT_TRUE(game.until([&] { return !game.find(id); }, 4));
    EXPECT_GT(hidden.count, 0);
    EXPECT_TRUE(game.untilIdle(1));
}

TEST(WorldFight, OnASlowLineHisLatestOrderCountsGatheringOrWalking) {
    SceneTest game;
    ActorId id = game.spawn(herb, {60, -20});
    Vec2 east = game.here() + Vec2{150, -45}, west = game.here() - Vec2{150, 0};
    // From here the server is slow, so orders overlap with the answers to earlier ones.
    game.server.switches.slow = 0.4;
    game.tapGround(east);
    game.run(0.1);
    game.tap(id);
    ASSERT_TRUE(game.until([&] { return game.hero().isGatherState(); }, 1));

    game.tapGround(west);
    // The tap on the herb lies between two walks to the same point. Whatever still arrives about
    // the herb must not hold him back from the last order.
    game.tap(id);
    game.tapGround(west);
    EXPECT_TRUE(game.until([&] { return (game.here() - west).length() < 5; }, 3));
}

TEST(WorldFight, OnASlowLineHisLatestOrderCountsGatheringOrDashing) {
    for (bool gathersLast : {true, false}) {
        SceneTest game;
        ActorId thing = game.spawn(herb, {60, -20}), enemy = game.spawn(strongMonster, {-480, 60});
        game.run(0.1);
        game.server.switches.slow = 0.4;
        // Gives the two orders with the one under test last: first a dash and then the herb, or
        // the other way round.
        for (bool gathers : {!gathersLast, gathersLast}) {
            if (gathers) sceneView()->playerGather(thing);
            else SceneController::playerClickAttack(enemy);
            // The client reacts without waiting for the server: the dash starts at once, and an
            // order to gather ends a dash at once.
            EXPECT_EQ(game.hero().isRushState(), !gathers);
            game.run(0.03);
        }
        ASSERT_TRUE(game.until([&] { return game.hero().isGatherState() || game.hero().isAttackState(); }, 2));
        EXPECT_EQ(game.hero().isGatherState(), gathersLast);
    }
}

TEST(WorldFight, HisTargetHasItsRingAgainWhenHeComesBack) {
    SceneTest game;
    ActorId id = game.spawn(herb, {-150, 110});
    game.run(0.1);
    game.hero().setTargetID(id);
    Vec2 start = game.here();
    // At the far point the herb is out of sight and has neither a render object nor a ring. Back
    // at the start both must exist again, without his choosing the target anew.
    for (Vec2 to : {Vec2{2600, 910}, start}) {
        SceneController::mainPlayerMoveTo({}, to);
        ASSERT_TRUE(game.untilIdle());
        EXPECT_EQ(game.find(id)->getRo() != nullptr, to == start);
        EXPECT_EQ(SceneRenderObject::chosenFigure() != nullptr, to == start);
    }
}

TEST(WorldFight, AfterAMonsterHasKilledHimHeRevivesAndWalksOn) {
    SceneTest game(1);
    game.goTo(SceneTest::village, {400, 810});  // outside the village's safe area
    ActorId id = game.spawn(strongMonster, {100, 0});
    game.tap(id);
    ASSERT_TRUE(game.until([&] { return game.hero().isDiedState(); }));
    game.monster(id)->remove();
    Vec2 fell = game.here();
    // A dead player refuses the order outright instead of queueing it.
    EXPECT_FALSE(SceneController::mainPlayerMoveTo({}, fell + Vec2{100, 0}));

    network().sendMsg(CS_PLAYER_RELIVE{});
    ASSERT_TRUE(game.untilIdle(2));
    EXPECT_NE(game.here(), fell);
    // Nothing from before the revival may be left for this call to carry out, so he is still idle
    // 2 s later. A new order is accepted again.
    sceneProxy().playerDoJump();
    game.run(2);
    EXPECT_TRUE(game.hero().isIdleState()) << "he follows an order from before his revival";
    EXPECT_TRUE(SceneController::mainPlayerMoveTo({}, SceneTest::square));
}
