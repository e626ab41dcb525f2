/*
 * Plays fights, gathering and auto fight in a test world and checks what the player does, sends
 * and says. A test places actors and sets values through game, gives an order by a tap,
 * sceneProxy, Fights or OnHookController, and lets time pass with run or until. The condition
 * given to until is evaluated again and again, so some conditions also act. sent and said hand
 * over what has gathered since the call before, so a call whose result is dropped clears the
 * record. An actor's scene object can appear later than its id, which is why many tests wait for
 * it first.
 */
#include "config/CompanionRow.h"
#include "core/ui/Label.h"
#include "core/utils/Lang.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/earlier/fights/Fights.h"
#include "qkgame/earlier/others/Monster.h"
#include "qkgame/earlier/tests/EarlierWorldPlay.h"
#include "qkgame/view/scene/tests/Heard.h"

namespace earlier {

TEST_F(EarlierWorldPlay, OneTapAttacksUntilTheMonsterIsDead) {
    ActorId hare = game.spawn(1001, {300, 0});
    game.tap(hare);
    // No time has passed since the tap, so the tap itself must set the target. The blows then have
    // to repeat without another tap, and the death must clear the target.
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), hare);
    ASSERT_TRUE(game.until([&] { return !game.isThere(hare); }));
    EXPECT_FALSE(game.sent<CS_BATTLE_USESKILL>().empty());
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), ActorId::None);
}

// The monster stands behind the player: first it isn't his target, then it is.
TEST_F(EarlierWorldPlay, OneTapOnTheAttackButtonAttacksUntilTheMonsterIsDead) {
    for (bool isChosen : {false, true}) {
        // The hare stands 40 to the right while the player looks left, so a search limited to the
        // area in front of him would not find it.
        ActorId hare = game.spawn(1001, {40, 0});
        ASSERT_TRUE(game.until([&] { return game.isThere(hare); }));
        mainPlayer().setDirection(BattleDefine::DIRECTION_LEFT);
        sceneProxy().setPlayerTargetId(isChosen ? hare : ActorId::None);
        sceneProxy().useSkill(1);
        EXPECT_TRUE(game.until([&] { return !game.isThere(hare); }));
    }
}

TEST_F(EarlierWorldPlay, ASkillThatHitsAMonsterBehindThePlayerTurnsHimToIt) {
    constexpr int secondSkill = 2;  // hits all enemies around the player
    ActorId demon = game.spawn(1202, {280, 0});
    ASSERT_TRUE(game.until([&] { return battleScene()->getObj(demon); }));
    mainPlayer().setDirection(BattleDefine::DIRECTION_LEFT);
    sceneProxy().useSkill(secondSkill);
    // No time runs between the skill and these checks: useSkill itself must choose the demon, 280
    // to the right, and turn the player from left to right.
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), demon);
    EXPECT_EQ(mainPlayer().getDirection(), BattleDefine::DIRECTION_RIGHT);
}

// The hero mounts after a tap, if the answer comes late, or automatically after setting out.
TEST_F(EarlierWorldPlay, WhoAttacksJustAfterMountingStandsDuringTheBlow) {
    constexpr int someMount = 10002;
    game.player.set(UPDATE_RIDE_FIGURE, someMount);
    // The plus turns each lambda into a plain function pointer. Without it the two would have
    // different types and could not share one braced list.
    for (auto mount :
         {+[] { sceneProxy().playerUpRide(); }, +[] { sceneProxy().playerMoveTo({}, {400, 900}, {.fly = false}); }}) {
        game.server.switches.slow = 0;
        game.goTo(TestWorld::village, TestWorld::square);
        game.spawn(1202, {60, 0});
        game.run(1);
        // The delay is zero during the setup and raised only for the mount. The skill comes after
        // 0.15, before an answer delayed by 0.2, so the answer arrives during the blow.
        game.server.switches.slow = 0.2;
        mount();
        game.run(0.15);
        sceneProxy().useSkill(1);
        EXPECT_EQ(mainPlayer().getState(), BattleDefine::ROLE_STATE_SKILL);
        // Twenty frames cover a third of a second. Each frame is checked, since a single look at
        // the end would miss a hero who mounts only for a moment.
        for (int frame = 0; frame < 20; ++frame) {
            game.run(1.0 / 60);
            EXPECT_FALSE(mainPlayer().getIsRideUp());
        }
        game.server.command("slay");
        game.run(2);
    }
}

// For example a siege tower behind a wall: the player must not end up inside it.
TEST_F(EarlierWorldPlay, TheWayAroundACornerEndsInFrontOfTheTarget) {
    constexpr int banner = 2410211;
    constexpr float reach = 60, step = 30;  // more than the banner's radius, and the search's step
    game.goTo(TestWorld::village, {400, 810});
    const Map& map = battleScene()->getMap();
    Vec2 away;
    for (float x = 300; x < 600; x += step) {
        for (float y = -300; y < 300; y += step) {
            // The second point lies 60 nearer to the player on the straight line. For the offset
            // {360, 270} the length is 450 and the factor 60 / 450, so it is moved by {48, 36} to
            // the offset {312, 234}.
            Vec2 at = game.here() + Vec2{x, y}, before = at - Vec2{x, y} * (reach / Vec2{x, y}.length());
            // A fitting place can be stood on and is outside the safe grid, but the point just in
            // front of it is blocked, so the direct way ends at an obstacle.
            bool isHidden = map.isPixelAttainable(at) && !map.isPixelAttainable(before) && !map.isSafeGrid(at);
            // The search goes on after a find, so the last fitting offset wins.
            if (isHidden) away = {x, y};
        }
    }
    // Each tested x is at least 300, so an unchanged value means that the map has no fitting place
    // in this range.
    ASSERT_NE(away, Vec2());
    ActorId enemy = game.spawn(banner, away);
    ASSERT_TRUE(game.until([&] { return game.isThere(enemy); }));
    Vec2 at = battleScene()->getObj(enemy)->getPosition();
    mainPlayer().setTargetObj(battleScene()->getObj(enemy));
    Fights::playerUseSkill(1);
    ASSERT_TRUE(game.until([&] { return !game.sent<CS_BATTLE_USESKILL>().empty(); }));
    // The first blow is sent where the approach ended, so the distance at that moment shows
    // whether he stopped in front of the banner or inside it.
    EXPECT_GE((game.here() - at).length(), step);
}

TEST_F(EarlierWorldPlay, AnAttackEndsAnAutomaticWalk) {
    sceneProxy().playerMoveTo({}, game.here() - Vec2{400, 0});
    game.run(0.3);
    ASSERT_TRUE(sceneProxy().playerIsAutoFindPath());
    // The test spawns no monster: the order to attack must end the walk even without a chosen
    // target.
    sceneProxy().useSkill(1);
    game.run(1);
    EXPECT_FALSE(sceneProxy().playerIsAutoFindPath());
}

TEST_F(EarlierWorldPlay, AnAttackWaitsForTheEndOfAJumpOrStun) {
    ActorId giant = game.spawn(1201, {200, 0});
    ASSERT_TRUE(game.until([&] { return battleScene()->getObj(giant); }));
    Vec2 from = game.here(), landing = from + Vec2{250, 0};
    // Orders an attack while the player can't act and checks that 0.2 seconds later nothing has
    // been sent. The caller must have cleared the record of sent skills before, or an older blow
    // would fail the check.
    auto waits = [&] {
        game.run(0.2);
        sceneProxy().setPlayerTargetId(giant);
        sceneProxy().useSkill(1);
        game.run(0.2);
        EXPECT_TRUE(game.sent<CS_BATTLE_USESKILL>().empty());
    };
    for (bool holdsJoystick : {false, true}) {
        // The goal is relative to the present position, so it has to be renewed in each check of
        // until; a single push would only lead 80 to the left.
        auto pushLeft = [&] {
            if (holdsJoystick) sceneProxy().playerRockerMove(game.here() - Vec2{80, 0});
        };
        // The second round must not inherit the attack, the movement or the place of the first, so
        // all three are reset before the record of sent skills is cleared.
        Fights::stopAutoAttTarget();
        mainPlayer().resetToStand();
        mainPlayer().placeAt(from);
        game.sent<CS_BATTLE_USESKILL>();
        pushLeft();
        // A jump to the landing point, then a way back on foot. The giant stands at 200 and the
        // landing is at 250, so the blow is possible from there, between the two parts of the
        // path.
        mainPlayer().walk({{landing, BattleDefine::ROLE_MOVE_TYPE_JUMP}, {from}});
        waits();
        EXPECT_TRUE(mainPlayer().isJumping());
        ASSERT_TRUE(game.until(
            [&] {
            pushLeft();
            return !game.sent<CS_BATTLE_USESKILL>().empty();
        }, 5))
            << holdsJoystick;
        // Exact equality shows both that the blow did not come in mid-air and that he had not yet
        // set out on the way back.
        EXPECT_EQ(game.here(), landing);
        if (!holdsJoystick) continue;
        // With the joystick still held, the fight must not pin him down. He has to get from 250 to
        // less than 150, measured from the start.
        EXPECT_TRUE(game.until([&] {
            pushLeft();
            return game.here().x < landing.x - 100;
        }, 5));
        // Released here, so that the part with the stun begins without a pushed joystick.
        sceneProxy().playerRockerStand();
    }

    mainPlayer().resetToStand();
    mainPlayer().placeAt(from - Vec2{200, 0});  // out of reach: he would dash there
    mainPlayer().doDizzy();
    game.sent<CS_BATTLE_USESKILL>();
    waits();
    // From here the giant is 400 away. An unchanged position shows that the stun holds back the
    // approach as well as the blow; both may follow once it ends.
    EXPECT_EQ(game.here(), from - Vec2(200, 0));
    mainPlayer().stopDizzy();
    EXPECT_TRUE(game.until([&] { return !game.sent<CS_BATTLE_USESKILL>().empty(); }, 5));
}

// Starts a fight, lets the given order lead the player 170 to the left and checks that he stays
// there without another blow. A failed ASSERT leaves only this function, so a caller should do
// nothing after it that relies on its success.
static void leavesAFightInPeace(TestWorld& game, Call<void(Vec2)> leave) {
    game.tap(game.spawn(1201, {150, 0}));
    game.run(1);
    EXPECT_FALSE(game.sent<CS_BATTLE_USESKILL>().empty());
    Vec2 goal = game.here() - Vec2{170, 0};
    leave(goal);
    ASSERT_TRUE(game.until([&] { return Math::distance(game.here(), goal) < 1; }));
    // Blows from before the arrival don't count. Only the two seconds after it must be free of
    // them, and he must not have returned to the giant, who is still there to be fought.
    game.sent<CS_BATTLE_USESKILL>();
    game.run(2);
    EXPECT_TRUE(game.sent<CS_BATTLE_USESKILL>().empty());
    EXPECT_EQ(game.here(), goal);
}

TEST_F(EarlierWorldPlay, WalkingAwayEndsAFight) {
    leavesAFightInPeace(game, [this](Vec2 goal) { game.tapGround(goal); });
}

TEST_F(EarlierWorldPlay, AnAutomaticWalkEndsAFight) {
    leavesAFightInPeace(game, [](Vec2 goal) { sceneProxy().playerMoveTo({}, goal, {.queueWhenBusy = true}); });
}

TEST_F(EarlierWorldPlay, OneTapOnTheGroundDoesNotEndGathering) {
    ActorId herb = game.spawn(1101, {60, 0});
    game.tap(herb);
    ASSERT_TRUE(game.until([] { return sceneProxy().getPlayerIsCollecting(); }));
    Vec2 at = game.here();
    // The first tap only brings a message, and he stays where he is. The second tap ends the
    // gathering and makes him walk, so a single slip of the finger costs nothing.
    game.tapGround(at - Vec2{300, 0});
    game.run(0.3);
    EXPECT_EQ(game.said(), list(lang(6013)));
    EXPECT_EQ(game.here(), at);
    game.tapGround(at - Vec2{300, 0});
    game.run(0.3);
    EXPECT_NE(game.here(), at);
    EXPECT_FALSE(sceneProxy().getPlayerIsCollecting());
}

TEST_F(EarlierWorldPlay, ATapDuringGatheringInAutoFightShowsOneMessage) {
    game.spawn(1101, {60, 0});
    OnHookController::startOnHook({}, {{ObjectType::Collect, 1101}});
    ASSERT_TRUE(game.until([] { return sceneProxy().getPlayerIsCollecting(); }));
    game.tapGround(game.here() - Vec2{300, 0});
    game.run(0.3);
    // Comparing the whole list also rules out a second message, such as the 6013 that a tap brings
    // when the player gathers without auto fight.
    EXPECT_EQ(game.said(), list(lang(6011)));
    game.tapGround(game.here() - Vec2{300, 0});
    game.run(0.3);
    // Both must have ended after the second tap: either one still active makes the condition true
    // and the test fail.
    EXPECT_FALSE(OnHookController::isActive() || sceneProxy().getPlayerIsCollecting());
}

TEST_F(EarlierWorldPlay, AChangeOfMapEndsGathering) {
    game.tap(game.spawn(1101, {60, 0}));
    ASSERT_TRUE(game.until([] { return sceneProxy().getPlayerIsCollecting(); }));
    game.goTo(103, {1500, 900});
    EXPECT_FALSE(sceneProxy().getPlayerIsCollecting());
}

TEST_F(EarlierWorldPlay, GatheringThatSomebodyElseFinishedIsReportedOnce) {
    ActorId herb = game.spawn(1101, {60, 0});
    game.tap(herb);
    ASSERT_TRUE(game.until([] { return sceneProxy().getPlayerIsCollecting(); }));
    // The herb disappears first, and this alone must end the gathering. The message about the
    // broken gathering follows for the same event and must not lead to a second report.
    game.receive(SC_MAP_REMOVEMONSTER{herb});
    EXPECT_FALSE(sceneProxy().getPlayerIsCollecting());
    game.receive(SC_BATTLE_SING{.actorId = game.hero().getObjId(),
                                .skillId = BattleDefine::COLLECT_SKILL_ID,
                                .stopReason = BattleDefine::SING_STOP_REASON_BREAK});
    EXPECT_EQ(game.said(), list(lang(6003)));
}

TEST_F(EarlierWorldPlay, ATapOnAHerbDuringAWalkGathersIt) {
    ActorId herb = game.spawn(1101, {-60, 0});
    // The walk to 300 on the left leads past the herb at 60, so the tap has to replace an order
    // that is still being carried out.
    game.tapGround(game.here() - Vec2{300, 0});
    game.run(0.1);
    game.tap(herb);
    EXPECT_TRUE(game.until([&] { return !game.isThere(herb); }, 5));
    EXPECT_EQ(game.said(), std::vector<std::string>());
}

TEST_F(EarlierWorldPlay, DropsAndEffectsDontStayOnTheNextMap) {
    Heard<Event::RemoveSceneDrop> lifted;
    // The reference is used again after the change of map, so the layer has to remain the same
    // object. Its usual size is taken before the effect is added.
    auto& lights = battleScene()->getMap().getFrontEffectLayer();
    std::size_t usual = lights.nodes().size();
    mainPlayer().setDirection(BattleDefine::DIRECTION_DOWN);
    Fights::showSkill(BattleDefine::ICE_SKY_SKILL_ID, mainPlayer(), {});
    battleScene()->addSceneDrop({.position = game.here()});
    game.goTo(103, {1500, 900});
    EXPECT_EQ(lifted.count, 1);
    // The next map may have fewer effects of its own, so only a larger number would show that
    // something stayed behind.
    EXPECT_LE(lights.nodes().size(), usual);
}

TEST_F(EarlierWorldPlay, RageSkillsOfOthersArentShownButTakeRoomForEffects) {
    constexpr int hit = 2, maxEffects = 20;
    meet(1, {100, 0});
    game.run(0.5);
    // Compares the size of the layer directly before and after the call. No time runs in between
    // or between the calls below, so no effect can end and hide a new one or free its place.
    auto isShown = [](int skill) {
        const auto& lights = battleScene()->getMap().getFrontEffectLayer().nodes();
        std::size_t before = lights.size();
        Fights::showSkill(skill, *shownHero(1), {});
        return lights.size() > before;
    };
    EXPECT_TRUE(isShown(hit));
    // The hit before counts as one and these 19 calls as 19 more, though none of them is shown.
    // That makes 20, the limit, so the next hit finds no room.
    for (int i = 1; i < maxEffects; ++i) EXPECT_FALSE(isShown(BattleDefine::ICE_SKY_SKILL_ID));
    EXPECT_FALSE(isShown(hit));
}

TEST_F(EarlierWorldPlay, TheMagicWeaponDoesntAttackAMerelySelectedTarget) {
    game.hero().setExtKung(10001);
    mainPlayer().setTargetObj(battleScene()->getRoleByRoleId(game.spawn(1201, {80, 0})));
    game.run(3);
    // Without this check the test would also pass if the target had been lost, because then there
    // would be nothing to attack.
    ASSERT_TRUE(mainPlayer().getTarget());
    EXPECT_TRUE(game.sent<CS_BATTLE_FBSKILL>().empty());
}

TEST_F(EarlierWorldPlay, HitPointsCanBeSetWithoutAnAttack) {
    ActorId giant = game.spawn(1201, {80, 0});
    auto* record = sceneModel().getMonster(giant);
    ASSERT_TRUE(record);
    std::size_t effects = battleScene()->getEffectLayer(EffectLayer::front)->nodes().size();
    // The entry only sets the hit points to 7. It must reach the monster's record but add no node
    // to the front layer, where the number of nodes was taken before.
    game.receive(SC_BATTLE_SEEHURT{giant, {{BattleDefine::BATTLE_HURT_TYPE_UPDTATE_HP, 7}}});
    game.run(0.1);
    EXPECT_EQ(record->getHp(), 7);
    EXPECT_EQ(battleScene()->getEffectLayer(EffectLayer::front)->nodes().size(), effects) << "no number shows";
}

TEST_F(EarlierWorldPlay, AMonsterThrownBackContinuesStraight) {
    ActorId giant = game.spawn(1201, {0, 0});
    ASSERT_TRUE(game.until([&] { return battleScene()->getObj(giant) != nullptr; }, 2));
    auto& monster = dynamic_cast<Monster&>(*battleScene()->getObj(giant));
    Vec2 start = monster.getPosition(), thrown = start + Vec2{0, 90}, goal = start + Vec2{300, 0};
    // The walk is ordered at once, without waiting for the end of the throw, so it has to continue
    // from the place he was thrown to.
    monster.beatBackAction(thrown);
    monster.walk({{.at = goal}});
    ASSERT_TRUE(game.until([&] { return monster.getPosition().x > start.x + 150; }, 10));
    // The straight line from {0, 90} to {300, 0} has the height 90 * (1 - 150 / 300) = 45 at half
    // of the way. The tolerance of 8 allows for the distance covered between two checks: at x =
    // 170 the height is 39.
    EXPECT_NEAR(monster.getPosition().y, start.y + 45, 8) << "half of the way is half of the height";
}

TEST_F(EarlierWorldPlay, HealedHitPointsRiseAsANumber) {
    // Collects the texts of the labels directly below the main player's node. Nodes of other types
    // are skipped, and labels deeper in the tree are not found.
    auto numbers = [] {
        std::vector<std::string> texts;
        for (const Ref<engine::Node>& node : mainPlayer().nodes()) {
            if (auto* label = dynamic_cast<Label*>(node.get())) texts.push_back(label->getString());
        }
        return texts;
    };
    game.player.set(UPDATE_HP, 100);
    game.run(1);
    EXPECT_EQ(numbers(), std::vector<std::string>());
    game.player.set(UPDATE_HP, 112);
    EXPECT_TRUE(game.until([&] { return numbers() == list(std::string("ZQR")); }, 2)) << "+12";
}

TEST_F(EarlierWorldPlay, AfterAReconnectAutoFightHuntsTheSameMonsters) {
    game.logIn();
    HookTargets giants{{ObjectType::Monster, 1201}};
    OnHookController::startOnHook({}, giants);
    game.run(0.5);
    game.server.dropAll();
    // The loss of the connection has to be seen first. Otherwise the next condition could already
    // be true in the old session, and the test would check nothing.
    ASSERT_TRUE(game.until([] { return !network().isEnterGame; }));
    ASSERT_TRUE(game.until([] { return network().isEnterGame && OnHookController::getIsAutoBattle(); }));
    EXPECT_EQ(OnHookController::getTargetTypeList(), giants);
}

TEST_F(EarlierWorldPlay, ADeadPlayerIsStillDeadAfterAReconnect) {
    game.logIn();
    game.server.command("die");
    game.run(0.5);
    game.server.dropAll();
    ASSERT_TRUE(game.until([] { return !network().isEnterGame; }));
    ASSERT_TRUE(game.until([] { return network().isEnterGame && sceneProxy().getPlayerFigure(); }));
    game.run(0.5);
    // The figure must lie dead again right after the new login, and the relive command must still
    // free the player from that state.
    EXPECT_EQ(mainPlayer().figure().action(), BattleDefine::MODEL_RES_ACTION_DIE);
    game.server.command("relive");
    game.run(0.5);
    EXPECT_TRUE(sceneProxy().getPlayerIsWait());
}

// For example a stone chariot, after the siege has ended without the player.
TEST_F(EarlierWorldPlay, AfterAReconnectOnAnotherMapThePlayerHasHisOwnFigureAndIsFree) {
    game.logIn();
    game.hero().setFigrueId(conf::figure_cfg().rows().front().id);
    mainPlayer().doDizzy();
    game.run(0.2);
    ASSERT_TRUE(mainPlayer().getIsChangingFigure());
    game.server.dropAll();
    ASSERT_TRUE(game.until([] { return !network().isEnterGame; }));
    // The journey happens on the server while the client is cut off, so the client learns of the
    // new map only when it enters the game again. The changed figure and the stun must not survive
    // this.
    server::travel(game.player, server::commonSpot(game.server, 103, {1500, 900}));
    ASSERT_TRUE(game.until([] { return network().isEnterGame && sceneModel().getCurSceneId() == 103; }));
    game.run(0.5);
    EXPECT_FALSE(mainPlayer().getIsChangingFigure());
    EXPECT_TRUE(sceneProxy().getPlayerIsWait());
}

TEST_F(EarlierWorldPlay, AutoFightOpensBoxesFromTheSky) {
    game.player.setLevel(34);  // from then on, they give something
    ActorId box = game.spawn(3210701, {120, 0});
    OnHookController::startOnHook(0);
    EXPECT_TRUE(game.until([] { return sceneProxy().getPlayerIsCollecting(); }));
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), box);
}

TEST_F(EarlierWorldPlay, AutoFightIgnoresPlayersUntilAllMonstersAreDrawn) {
    game.player.set(UPDATE_PK_MODE, PK_MODE_ALL);
    game.goTo(102, {1700, 700});
    auto& play = game.server.begin<server::Play>();
    meet(1, {60, 0});
    ASSERT_TRUE(game.until([] { return shownHero(1); }));
    // The other player stands at 60, nearer than the hare at 150, and can be attacked. If he is
    // not chosen, neither distance nor permission is the reason.
    ASSERT_TRUE(sceneProxy().isCanAttack(shownHero(1)->getObjId()));
    // Each removal changes the container, so the loop takes the first entry anew instead of
    // keeping an iterator.
    while (!sceneModel().getAllMonsters().empty())
        sceneModel().removeMonster(sceneModel().getAllMonsters().begin()->first);
    ActorId hare = play.spawn(1001, play.spot(102, game.here() + Vec2{150, 0})).actorId();
    while (!sceneModel().getActor(hare)) game.run(0.001);
    // Waiting in steps of a millisecond catches the moment when the model knows the hare but the
    // scene has no object for it. If it were already drawn, the test would miss its case.
    ASSERT_FALSE(battleScene()->getObj(hare));
    OnHookController::startOnHook(0, {{ObjectType::Monster}, {ObjectType::Player}});
    EXPECT_TRUE(game.until([&] { return sceneProxy().getPlayerTargetId() != ActorId::None; }));
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), hare);
}

TEST_F(EarlierWorldPlay, AutoFightAttacksTheNearestOfSeveralNewMonsters) {
    game.goTo(102, {1700, 700});
    while (!sceneModel().getAllMonsters().empty())
        sceneModel().removeMonster(sceneModel().getAllMonsters().begin()->first);
    auto& play = game.server.begin<server::Play>();
    auto spawnAt = [&](float x) { return play.spawn(1001, play.spot(102, game.here() + Vec2{x, 0})).actorId(); };
    // Twelve hares at 450 come first and the near one, at 100, last. A choice by order of arrival
    // would therefore take a wrong one.
    for (int i = 0; i < 12; ++i) spawnAt(450);
    ActorId near = spawnAt(100);
    while (!sceneModel().getActor(near)) game.run(0.001);
    OnHookController::startOnHook(0);
    ASSERT_TRUE(game.until([&] { return sceneProxy().getPlayerTargetId() != ActorId::None; }));
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), near);
}

TEST_F(EarlierWorldPlay, AnAttackOnAMonsterDoesntSelectAPlayer) {
    game.player.set(UPDATE_PK_MODE, PK_MODE_ALL);
    game.goTo(102, {1700, 700});
    meet(1, {40, 0});
    ASSERT_TRUE(game.until([] { return shownHero(1); }));
    mainPlayer().setDirection(BattleDefine::DIRECTION_RIGHT);
    sceneProxy().useSkill(1);
    game.run(0.2);
    auto hits = game.sent<CS_BATTLE_USESKILL>();
    ASSERT_FALSE(hits.empty());
    // The blow must have hit something, and yet the player at 40 to the right, in the direction of
    // the blow, must not become the selected target.
    EXPECT_FALSE(hits.front().targets.empty());
    EXPECT_NE(sceneProxy().getPlayerTargetId(), shownHero(1)->getObjId());
}

TEST_F(EarlierWorldPlay, TheButtonCanSelectEachNearTarget) {
    game.player.set(UPDATE_PK_MODE, PK_MODE_ALL);
    game.goTo(102, {1700, 700});
    meet(1, {60, 0});
    game.spawn(1001, {150, 0});
    game.spawn(1001, {-150, 0});
    ASSERT_TRUE(game.until([] { return shownHero(1); }));
    for (int i = 0; i < 20; ++i) {
        // Clearing the target makes each round a first press. The other player at 60 is nearer
        // than the hares at 150, so the kind of target must count before the distance.
        sceneProxy().setPlayerTargetId(ActorId::None);
        sceneProxy().playerChangeTarget();
        EXPECT_NE(sceneProxy().getPlayerTargetId(), shownHero(1)->getObjId());  // monsters come first
    }
    std::set<ActorId> chosen;
    // Now the target is kept between presses, so each press must move on to another one. More than
    // two different targets, with the player among them, show that it doesn't just swap between
    // two monsters.
    for (int i = 0; i < 50; ++i) {
        ActorId before = sceneProxy().getPlayerTargetId();
        sceneProxy().playerChangeTarget();
        EXPECT_NE(sceneProxy().getPlayerTargetId(), before);
        chosen.insert(sceneProxy().getPlayerTargetId());
    }
    EXPECT_GT(chosen.size(), 2u);
    EXPECT_TRUE(chosen.contains(shownHero(1)->getObjId()));
}

TEST_F(EarlierWorldPlay, AutoFightStartsAfterAnIdleMinute) {
    onHookModel().autoStart = true;
    game.goTo(101, {1760, 1040});
    // More than two idle minutes, so a start that was merely late would also be noticed.
    game.run(130);
    EXPECT_FALSE(OnHookController::getIsAutoBattle());  // in the village's safe middle
    game.goTo(102, {1700, 700});
    game.hero().setConvoyLevel(1);
    game.run(62);
    EXPECT_FALSE(OnHookController::getIsAutoBattle());  // it would lead the escorted lady astray
    game.hero().setConvoyLevel(0);
    // The limit of 70 seconds leaves room for a whole new minute, counted from the end of the
    // escort.
    EXPECT_TRUE(game.until([] { return OnHookController::getIsAutoBattle(); }, 70));
}

}
