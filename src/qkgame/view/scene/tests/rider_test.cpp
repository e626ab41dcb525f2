/*
 * Checks how other players look while they ride, hop, swim, die or change clothes, and who is
 * drawn at all. Most changes go into the player's record, and the tests then ask the scene object
 * which parts it shows, what they play and how high they sit. A change of mount is a hop that
 * takes time, so results are read after settles or a longer run. The last tests cover the drawing
 * limits and the setting that hides others, which must change the picture but not the state behind
 * it.
 */
#include "modules/settings/Settings.h"
#include "qkgame/view/scene/tests/Visitors.h"

using namespace StateConsts;

// Changes the record and not the scene object, then lets a moment pass so that the hop is already
// under way when the caller goes on.
static void changeRide(SceneTest& game, PlayerSo& player, RideState state) {
    player.getVo().setIsRide(state);
    game.run(0.04);
}

static float heightOf(const PlayerSo& player, Parts part) { return player.getRo()->getParts(part)->getPosition().y; }

// Gives the hop up to 1 to finish; false means that it is still going on then.
static bool settles(SceneTest& game, PlayerSo& player) {
    return game.until([&] { return !player.getRideIsChanging(); }, 1);
}

TEST(WorldRider, EachWayOfRidingShowsItsPartsAtItsHeight) {
    SceneTest game;
    PlayerSo& rider = meet(game, strangerAt(game.here()));
    const PlayerVo& record = rider.getVo();
    // The order counts: each row has to differ from the way of riding before it, or there would be
    // no hop to measure.
    struct {
        RideState state;
        float height;
        Parts shown;
        int walks;
    } ways[] = {{MountStates::Up, record.getRideUpHeight(), Parts::HorseBack, Actions::RideMove},
                {MountStates::Stand, record.getRideStandHeight(), Parts::HorseStand, Actions::Stand},
                {MountStates::Down, 0, Parts::ShadowBody, Actions::Move}};
    for (auto& way : ways) {
        // He keeps walking through the hop, so that the action checked at the end is the walking
        // one. On the standing mount his body does not walk but plays Stand.
        rider.doMove(rider.getPosition() + Vec2{-180, 0});
        changeRide(game, rider, way.state);
        game.run(0.15);
        // This height belongs to the whole figure and is above zero only during the hop. The
        // height of the ride itself is in the positions of the parts, which are compared after the
        // landing.
        EXPECT_GT(rider.getRo()->getHeight(), 50);
        ASSERT_TRUE(settles(game, rider));
        EXPECT_EQ(rider.getRo()->getHeight(), 0);
        EXPECT_EQ(heightOf(rider, Parts::Body), way.height);
        EXPECT_EQ(heightOf(rider, Parts::Weapon), way.height);
        // Compares addresses, so exactly the part of the current row must be visible and those of
        // the other two hidden.
        for (auto& other : ways) EXPECT_EQ(shows(rider, other.shown), &other == &way);
        EXPECT_TRUE(plays(rider, way.walks));
        EXPECT_TRUE(shows(rider, Parts::Wing));
    }
}

TEST(WorldRider, AnotherChangeWaitsForTheEndOfTheHop) {
    SceneTest game;
    PlayerSo& rider = meet(game, strangerAt(game.here()));
    changeRide(game, rider, MountStates::Up);
    // A direct call during the hop is refused, whereas a change of the record at the same time is
    // remembered and carried out after the landing.
    EXPECT_FALSE(rider.changeMountState(MountStates::Down));
    changeRide(game, rider, MountStates::Stand);
    game.run(1.5);
    EXPECT_TRUE(rider.getIsRideStand());
}

TEST(WorldRider, APlayerWhoWalksIntoViewIsShownWalking) {
    SceneTest game;
    SeenPlayer seen = strangerAt(game.here() + Vec2{-1200, 0});
    seen.isRide = MountStates::Up;
    PlayerSo& rider = meet(game, seen);
    // At 1200 pixels away he has no render object. It is built while he is already on his way, and
    // so has to pick up the running action instead of starting with a standing one.
    ASSERT_FALSE(rider.getRo());
    rider.doMove(game.here());
    ASSERT_TRUE(game.until([&] { return rider.getRo(); }));
    EXPECT_TRUE(plays(rider, Actions::RideMove));
    EXPECT_TRUE(plays(rider, Actions::Move, Parts::HorseBack));
}

TEST(WorldRider, HeDiesOnFootEvenInMidHopAndRevivesOnHisMount) {
    SceneTest game;
    PlayerSo& rider = meet(game, strangerAt(game.here()));
    changeRide(game, rider, MountStates::Up);
    game.run(0.2);
    // Comes in the middle of the hop. Death must end it: he lies on the ground, without mount and
    // wings.
    rider.getVo().setHp(0);
    game.run(1);
    EXPECT_TRUE(rider.getIsRideDown() && plays(rider, Actions::Die));
    EXPECT_EQ(rider.getRo()->getHeight(), 0);
    EXPECT_FALSE(shows(rider, Parts::HorseBack) || shows(rider, Parts::Wing));

    game.receive(SC_MAP_PLAYER_RELIVE{.playerId = rider.getVo().getPlayerId(), .x = 1500, .y = 900, .hp = 100});
    // The mount returns through a hop of its own, so the parts are checked only once that is over.
    ASSERT_TRUE(settles(game, rider));
    EXPECT_TRUE(plays(rider, Actions::RideStand));
    EXPECT_TRUE(shows(rider, Parts::HorseBack) && shows(rider, Parts::Wing) && shows(rider, Parts::Weapon));
}

TEST(WorldRider, AJumpIntoDeepWaterTakesHimOffHisMountAndHeSwims) {
    SceneTest game;
    Vec2 bank = villagePond + Vec2{0, 300};
    // The hero is taken along to the bank so that the pond and the swimmer are in his view.
    game.goTo(game.village, bank);
    SeenPlayer seen = strangerAt(bank);
    seen.isRide = MountStates::Up;
    PlayerSo& rider = meet(game, seen);
    rider.doJump(villagePond);
    game.run(1.5);
    EXPECT_TRUE(rider.getIsSwimState() && shows(rider, Parts::SwimBody));
    // In the water the swimming body stands in for these parts, and the title is lowered to match
    // it.
    for (Parts dry : {Parts::Body, Parts::Wing, Parts::Weapon, Parts::ShadowBody, Parts::HorseBack})
        EXPECT_FALSE(shows(rider, dry)) << int(dry);
    EXPECT_EQ(heightOf(rider, Parts::Title), TitleOffsetY_InSwim);
    EXPECT_FALSE(rider.changeMountState(MountStates::Up));

    rider.doMove(bank);
    // Waits just until he leaves the water. He is still walking then, so his body must appear with
    // the walking action.
    ASSERT_TRUE(game.until([&] { return !rider.getIsInSwimArea(); }));
    EXPECT_TRUE(shows(rider, Parts::Body) && shows(rider, Parts::Weapon) && !shows(rider, Parts::SwimBody));
    EXPECT_TRUE(plays(rider, Actions::Move));
    EXPECT_EQ(heightOf(rider, Parts::Title), 0);
}

TEST(WorldRider, ASecondJumpOverWaterDoesNotMakeHimSwimInTheAir) {
    SceneTest game;
    Vec2 bank = villagePond + Vec2{0, 300};
    game.goTo(game.village, bank);
    PlayerSo& jumper = meet(game, strangerAt(bank));
    jumper.doJump(villagePond);
    // This becomes true as soon as he is over the pond, even in mid-jump. The second jump starts
    // from there, and the swimming body may show only after he has come down.
    ASSERT_TRUE(game.until([&] { return jumper.getIsInSwimArea(); }));
    jumper.doJump(villagePond, JumpOrder::second);
    game.run(0.1);
    EXPECT_TRUE(jumper.isJumpState() && shows(jumper, Parts::Body));
    game.run(1.5);
    EXPECT_TRUE(shows(jumper, Parts::SwimBody));
}

TEST(WorldRider, NewClothesKeepHisActionButEndAnAttack) {
    SceneTest game;
    SeenPlayer seen = strangerAt(game.here());
    seen.isRide = MountStates::Stand;
    PlayerSo& player = meet(game, seen);
    player.doAttack(1);
    // He attacks while standing on his mount. New clothes and new arms must load the right model,
    // end the attack, and leave the weapon at the height of the mount.
    player.getVo().setDressId(21010002);
    player.getVo().setArms(10002);
    EXPECT_EQ(player.getRo()->getParts<BodyRo>(Parts::Body)->getModelId(), player.getVo().getBodyModelId());
    EXPECT_EQ(heightOf(player, Parts::Weapon), player.getMountStandHeight());
    EXPECT_TRUE(player.isIdleState() && plays(player, Actions::Stand, Parts::Weapon));
}

TEST(WorldRider, TheNumberOfDrawnPlayersIsLimitedAndWhoeverLeavesMakesRoom) {
    SceneTest game;
    // With room for two players and one pet, the first stranger gets both, the second comes
    // without a pet and the third is not drawn at all. When the first leaves, the fourth takes
    // over his place and that of his pet.
    drawLimits().MAX_PLAYER_NUM = 2;
    drawLimits().MAX_PET_NUM = 1;
    PlayerSo& first = meet(game, strangerAt(game.here(), 1));
    PlayerSo& second = meet(game, strangerAt(game.here(), 2));
    EXPECT_TRUE(first.getPetSo() && second.getRo() && !second.getPetSo());
    EXPECT_FALSE(meet(game, strangerAt(game.here(), 3)).getRo());
    game.receive(SC_MAP_REMOVEPLAYER{first.getVo().getPlayerId()});
    EXPECT_TRUE(meet(game, strangerAt(game.here(), 4)).getPetSo());
}

// Players already in view are told by the event. Somebody met later is hidden by the stored value
// alone, as the duel test shows.
static void hideOthers(bool hidden) {
    kept<SettingsInfo>().setSettingsInfo(SETTINGS_ID_MASK_FIGURE, hidden);
    eventBus().dispatch(Event::SettingsUpdate{});
}

TEST(WorldRider, TheSettingReducesOthersToAShadowAndAName) {
    SceneTest game;
    SeenPlayer seen = strangerAt(game.here());
    seen.isRide = MountStates::Up;
    // One player is there before the setting changes and one comes after it, since the two are
    // reduced in different ways.
    PlayerSo& before = meet(game, seen);
    hideOthers(true);
    PlayerSo& after = meet(game, strangerAt(game.here(), 1));
    // A change of the record while he is hidden must not bring the new part into view.
    after.getVo().setWing(10002);
    for (PlayerSo* player : {&before, &after}) {
        EXPECT_TRUE(shows(*player, Parts::Shadow) && shows(*player, Parts::Title));
        EXPECT_FALSE(shows(*player, Parts::Body) || shows(*player, Parts::Wing) || player->getPetSo());
    }
    EXPECT_TRUE(shows(game.hero(), Parts::Body));
    hideOthers(false);
    // Once shown again, he must have his mount, his riding action and his pet back, although none
    // of them was drawn in between.
    EXPECT_TRUE(plays(before, Actions::RideStand) && shows(before, Parts::HorseBack) && before.getPetSo());
    EXPECT_FALSE(shows(after, Parts::Shadow) || shows(after, Parts::HorseBack));
}

TEST(WorldRider, HiddenPlayersShowNeitherSwimmingNorBuffs) {
    constexpr int stun = 1301;
    SceneTest game;
    game.goTo(game.village, villagePond + Vec2{0, 300});
    PlayerSo& before = meet(game, strangerAt(villagePond));
    ASSERT_TRUE(shows(before, Parts::SwimBody));
    hideOthers(true);
    PlayerSo& after = meet(game, strangerAt(villagePond, 1));
    // Both move and are stunned while hidden. Their states must follow as usual, with only the
    // swimming body and the buff left out of the picture.
    for (PlayerSo* player : {&before, &after}) {
        player->doMove(villagePond + Vec2{20, 0});
        game.run(0.3);
        game.receive(SC_MAP_ADDBUF{player->getObjId(), {.buffId = stun}});
        EXPECT_TRUE(player->isDizzyState());
        EXPECT_FALSE(shows(*player, Parts::SwimBody) || shows(*player, Parts::Buff));
        game.receive(SC_MAP_REMOVEBUFF{.buffId = stun, .victimId = player->getObjId()});
        EXPECT_TRUE(player->isIdleState());
    }
    hideOthers(false);
    // Both are still in the pond, so the swimming body must appear without another move.
    EXPECT_TRUE(shows(before, Parts::SwimBody) && shows(after, Parts::SwimBody));
}

TEST(WorldRider, TheOpponentInADuelIsVisibleThoughOthersAreHidden) {
    SceneTest game;
    kept<SettingsInfo>().setSettingsInfo(SETTINGS_ID_MASK_FIGURE, true);
    EXPECT_FALSE(shows(meet(game, strangerAt(game.here(), 1)), Parts::Body));
    auto& map = const_cast<SceneRow&>(conf::scene().at(int(game.player.data.mapId)));
    // The row is shared configuration, so the old type is kept and put back at the end. The check
    // in between is an EXPECT because a failed ASSERT would leave the test before that.
    int usual = std::exchange(map.maptype, BattleDefine::MAP_TYPE_SYN_1V1);
    EXPECT_TRUE(shows(meet(game, strangerAt(game.here(), 2)), Parts::Body));
    map.maptype = usual;
}
