#include "config/CompanionRow.h"
#include "core/SystemEvents.h"
#include "core/game/MapUtil.h"
#include "core/scene/MainScene.h"
#include "core/ui/Label.h"
#include "core/utils/Lang.h"
#include "core/utils/Math.h"
#include "modules/settings/Settings.h"
#include "protocol/GuildProtocol.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/earlier/fights/Fights.h"
#include "qkgame/earlier/mainPlayer/Flights.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/mainPlayer/PlayerManager.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/earlier/others/Monster.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/tests/Heard.h"
#include "tests/TestWorld.h"

namespace earlier {

struct EarlierWorldPlay : testing::Test {
    InEarlierWorld setting;
    TestWorld game;

    static Player& he() { return *battleScene()->getPlayer(); }
    static float petsDistance() { return Math::distance(he().getPet()->getPosition(), he().getPosition()); }
};

TEST_F(EarlierWorldPlay, OneTapAndHeStrikesUntilItFalls) {
    ActorId wolf = game.spawn(1001, {300, 0});
    game.tap(wolf);
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), wolf);
    ASSERT_TRUE(game.until([&] { return !game.isThere(wolf); }));
    EXPECT_FALSE(game.sent<CS_BATTLE_USESKILL>().empty());
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), ActorId::None);
}

static void leavesAFightInPeace(TestWorld& game, Call<void(Vec2)> leave) {
    game.tap(game.spawn(1201, {150, 0}));
    game.run(1);
    EXPECT_FALSE(game.sent<CS_BATTLE_USESKILL>().empty());
    Vec2 goal = game.here() - Vec2{170, 0};
    leave(goal);
    ASSERT_TRUE(game.until([&] { return Math::distance(game.here(), goal) < 1; }));
    game.sent<CS_BATTLE_USESKILL>();
    game.run(2);
    EXPECT_TRUE(game.sent<CS_BATTLE_USESKILL>().empty());
    EXPECT_EQ(game.here(), goal);
}

TEST_F(EarlierWorldPlay, WhoWalksAwayFromAFightIsLeftInPeace) {
    leavesAFightInPeace(game, [this](Vec2 goal) { game.tapGround(goal); });
}

TEST_F(EarlierWorldPlay, WhoIsSentAwayFromAFightDoesNotGoBackToIt) {
    leavesAFightInPeace(game, [](Vec2 goal) { sceneProxy().playerMoveTo({}, goal, {.queueWhenBusy = true}); });
}

TEST_F(EarlierWorldPlay, OneTapOnTheGroundDoesNotEndHisGathering) {
    ActorId herb = game.spawn(1101, {60, 0});
    game.tap(herb);
    ASSERT_TRUE(game.until([] { return sceneProxy().getPlayerIsCollecting(); }));
    Vec2 at = game.here();
    game.said();
    game.tapGround(at - Vec2{300, 0});
    game.run(0.3);
    EXPECT_EQ(game.said(), list(lang(6013)));
    EXPECT_EQ(game.here(), at);
    game.tapGround(at - Vec2{300, 0});
    game.run(0.3);
    EXPECT_NE(game.here(), at);
    EXPECT_FALSE(sceneProxy().getPlayerIsCollecting());
}

TEST_F(EarlierWorldPlay, WhoIsTakenAwayGathersNoMore) {
    game.tap(game.spawn(1101, {60, 0}));
    ASSERT_TRUE(game.until([] { return sceneProxy().getPlayerIsCollecting(); }));
    game.goTo(103, {1500, 900});
    EXPECT_FALSE(sceneProxy().getPlayerIsCollecting());
}

TEST_F(EarlierWorldPlay, WhoIsTakenAwayFromAnErrandNoLongerFindsHisWay) {
    sceneProxy().playerMoveTo({}, game.here() + Vec2{900, 0});
    EXPECT_TRUE(sceneProxy().playerIsAutoFindPath());
    game.goTo(103, {1500, 1100});
    EXPECT_FALSE(sceneProxy().playerIsAutoFindPath());
}

TEST_F(EarlierWorldPlay, WhomSomebodyForestallsIsToldOnce) {
    ActorId herb = game.spawn(1101, {60, 0});
    game.tap(herb);
    ASSERT_TRUE(game.until([] { return sceneProxy().getPlayerIsCollecting(); }));
    game.said();
    game.receive(SC_MAP_REMOVEMONSTER{herb});
    EXPECT_FALSE(sceneProxy().getPlayerIsCollecting());
    game.receive(SC_BATTLE_SING{game.hero().getObjId(), BattleDefine::COLLECT_SKILL_ID, 0,
                                BattleDefine::SING_STOP_REASON_BREAK});
    EXPECT_EQ(game.said(), list(lang(6003)));
}

TEST_F(EarlierWorldPlay, WhoPassesAHerbStopsToGatherIt) {
    ActorId herb = game.spawn(1101, {-60, 0});
    game.tapGround(game.here() - Vec2{300, 0});
    game.run(0.1);
    game.tap(herb);
    EXPECT_TRUE(game.until([&] { return !game.isThere(herb); }, 5));
    EXPECT_EQ(game.said(), std::vector<std::string>());
}

// Beyond the point where one stands to talk, the folk don't hear him: he comes nearer.
TEST_F(EarlierWorldPlay, WhereverHeStandsHeCanTalkToWhomHeTaps) {
    constexpr int herbalist = 8001;
    const SceneNpc& npc = SceneModel::getNpcConfig(TestWorld::village, herbalist);
    Vec2 folk{npc.posx, npc.posy}, aside = Vec2{npc.talkx, npc.talky} - folk;
    for (float away : {20.f, 87.f, 95.f, 152.f, 155.f, 250.f}) {
        game.goTo(TestWorld::village, folk + aside * (away / aside.length()));
        game.run(1);
        Heard<Event::NPCClicked> talk;
        sceneProxy().talkNpc({}, herbalist);
        EXPECT_TRUE(game.until([&] { return talk.count > 0; }, 5)) << away;
    }
}

TEST_F(EarlierWorldPlay, WhatFallsBeforeItIsShownKeepsNoOtherFromBeingSeen) {
    game.run(5);  // by now he has seen those of the village
    std::size_t before = sceneModel().getAllMonsters().size();
    auto& play = game.server.begin<server::Play>();
    auto spawnHare = [&]() -> server::Monster& {
        return play.spawn(1001, play.spot(TestWorld::village, game.here() + Vec2{300, 0}));
    };
    std::vector<server::Monster*> hares;
    for (int i = 0; i < 30; ++i) hares.push_back(&spawnHare());
    ActorId living = spawnHare().actorId();
    game.run(0.05);
    for (server::Monster* hare : hares) server::hurt(*hare, game.player, 1'000'000);
    game.run(0.5);
    EXPECT_TRUE(battleScene()->getObj(living));
    EXPECT_EQ(sceneModel().getAllMonsters().size(), before + 1);
}

TEST_F(EarlierWorldPlay, ATowerShowsHowFarItReaches) {
    auto marks = [] { return battleScene()->getEffectLayer(EffectLayer::back)->nodes().size(); };
    std::size_t before = marks();
    game.spawn(2510201, {400, 0});
    game.run(0.5);
    EXPECT_EQ(marks(), before + 1);
    he().placeAt(game.here() - Vec2{150, 0});
    game.run(0.5);
    EXPECT_EQ(marks(), before);
}

static SeenPlayer passerBy(int number, Vec2 at) {
    return {.playerId = PlayerId(70000 + number),
            .playerName = "过客",
            .actor = {.posX = int(at.x), .posY = int(at.y), .hp = 100, .maxHp = 100},
            .level = 60,
            .sex = SEX_WOMAN,
            .dressId = 21010010};
}

static void meet(TestWorld& game, int number, Vec2 away) {
    game.receive(SC_MAP_SEEPLAYER{passerBy(number, game.here() + away)});
}

static Hero* shownHero(int number) {
    return dynamic_cast<Hero*>(battleScene()->getObj(actorId(PlayerId(70000 + number))));
}

TEST_F(EarlierWorldPlay, OfACrowdTheFirstTenShowOnceHeHasChosen) {
    for (int i = 1; i <= 12; ++i) meet(game, i, {float(i * 20), 60});
    game.run(2);
    auto shown = [] {
        std::vector<int> numbers;
        for (int i = 1; i <= 12; ++i) {
            Hero* hero = shownHero(i);
            if (hero && !hero->figure().isRiderMasked()) numbers.push_back(i);
        }
        return numbers;
    };
    EXPECT_EQ(shown().size(), 12u);
    Settings::setSettings(SETTINGS_ID_MASK_FIGURE, true);
    EXPECT_EQ(shown().size(), 0u);
    Settings::setSettings(SETTINGS_ID_MASK_FIGURE, false);
    EXPECT_EQ(shown(), list(1, 2, 3, 4, 5, 6, 7, 8, 9, 10));
}

TEST_F(EarlierWorldPlay, InACrowdOneComesForEachWhoGoes) {
    constexpr int most = 50;
    for (int i = 1; i <= most + 1; ++i) meet(game, i, {float(i * 10 - 250), 60});
    game.run(6);
    EXPECT_TRUE(shownHero(most));
    EXPECT_FALSE(shownHero(most + 1));
    game.receive(SC_MAP_REMOVEPLAYER{PlayerId(70001)});
    game.run(0.2);
    EXPECT_TRUE(shownHero(most + 1));
}

TEST_F(EarlierWorldPlay, ATapOnAnotherPlayerChoosesHimAndKeepsThePeace) {
    constexpr PlayerId stranger{70001};
    meet(game, 1, {150, 0});
    game.run(0.5);
    game.tap(actorId(stranger));
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), actorId(stranger));
    game.run(1);
    EXPECT_TRUE(game.sent<CS_BATTLE_USESKILL>().empty());
}

TEST_F(EarlierWorldPlay, WhoLeavesTheViewIsNoLongerChosen) {
    constexpr PlayerId stranger{70001};
    meet(game, 1, {150, 0});
    game.run(0.5);
    game.tap(actorId(stranger));
    Heard<Event::MainPlayerTargetChange> change;
    game.receive(SC_MAP_REMOVEPLAYER{stranger});
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), ActorId::None);
    EXPECT_EQ(change.count, 1);
}

TEST_F(EarlierWorldPlay, WhoComesBackSoonIsTheSameAndWearsWhatIsNew) {
    meet(game, 1, {150, 0});
    game.run(2);
    Ref<Hero> before = shownHero(1);
    ASSERT_TRUE(before);
    game.receive(SC_MAP_REMOVEPLAYER{PlayerId(70001)});
    EXPECT_FALSE(shownHero(1));
    SeenPlayer changed = passerBy(1, game.here() + Vec2{-150, 0});
    changed.arms = 10001;
    changed.petArmour = 10001;
    game.receive(SC_MAP_SEEPLAYER{changed});
    game.run(0.5);
    ASSERT_EQ(shownHero(1), before.get());
    EXPECT_EQ(before->getPosition(), game.here() + Vec2(-150, 0));
    EXPECT_EQ(list(before->isShown(), bool(before->figure().get(Figure::weapon)), bool(before->getPet())),
              list(true, true, true));
    game.receive(SC_MAP_UPDATEATTR{actorId(PlayerId(70001)), {{UPDATE_HP, 0}}});
    game.run(0.5);
    EXPECT_EQ(before->getState(), BattleDefine::ROLE_STATE_DIE);
}

TEST_F(EarlierWorldPlay, WhoHidesOthersDoesNotSeeTheirNewPets) {
    meet(game, 1, {150, 0});
    game.run(0.5);
    Settings::setSettings(SETTINGS_ID_MASK_FIGURE, true);
    sceneModel().getPlayer(actorId(PlayerId(70001)))->setPetArmour(10001);
    ASSERT_TRUE(shownHero(1)->getPet());
    EXPECT_FALSE(shownHero(1)->getPet()->isVisible());
    Settings::setSettings(SETTINGS_ID_MASK_FIGURE, false);
    EXPECT_TRUE(shownHero(1)->getPet()->isVisible());
}

TEST_F(EarlierWorldPlay, OnABattlefieldEverybodyFightsWithoutPets) {
    constexpr int siege = 910;
    server::travel(game.player, game.server.begin<server::Play>().spot(siege, "west"));
    ASSERT_TRUE(game.untilOn(siege));
    SeenPlayer other = passerBy(1, game.here() + Vec2{100, 0});
    other.petArmour = other.extKung = 10001;
    game.receive(SC_MAP_SEEPLAYER{other});
    game.run(0.5);
    ASSERT_TRUE(shownHero(1));
    EXPECT_FALSE(shownHero(1)->getPet() || shownHero(1)->getExtKung());
}

TEST_F(EarlierWorldPlay, WhoAppearsInDeepWaterSwims) {
    game.goTo(TestWorld::village, {2300, 700});
    game.receive(SC_MAP_SEEPLAYER{passerBy(1, {2350, 590})});
    game.run(0.5);
    ASSERT_TRUE(shownHero(1));
    EXPECT_TRUE(shownHero(1)->getIsSwimState());
}

// ---- others in flight

TEST_F(EarlierWorldPlay, WhoLeavesTheViewInFlightLandsFirst) {
    using namespace BattleDefine;
    meet(game, 1, {150, 0});
    game.run(0.5);
    MapPoint first = MapPoint::of(game.here() + Vec2{600, 0}), last = MapPoint::of(game.here() + Vec2{1200, 0});
    PlayerId flyer{70001};
    game.receive(SC_MAP_PLAYERMOVE{flyer, ROLE_MOVE_TYPE_FLY, ROLE_FLY_STATE_FLY, {first}});
    game.run(0.2);
    game.receive(SC_MAP_PLAYERMOVE{flyer, ROLE_MOVE_TYPE_FLY, ROLE_FLY_STATE_FLY_FALL, {last}});
    game.receive(SC_MAP_REMOVEPLAYER{flyer});
    ASSERT_TRUE(shownHero(1));
    Ref<Hero> hero = shownHero(1);
    EXPECT_TRUE(game.until([] { return !shownHero(1); }, 10));
    EXPECT_EQ(hero->getPosition(), last.point());
}

TEST_F(EarlierWorldPlay, WhoComesIntoViewInFlightCrossesTheScreen) {
    SeenPlayer flyer = passerBy(1, game.here());
    flyer.flyState = BattleDefine::ROLE_FLY_STATE_FLY;
    flyer.tPostX = int(game.here().x) + 3000;
    flyer.tPostY = int(game.here().y);
    game.receive(SC_MAP_SEEPLAYER{flyer});
    ASSERT_TRUE(game.until([] { return shownHero(1); }));
    auto place = [] { return sceneProxy().toWindow(shownHero(1)->getPosition()).x; };
    EXPECT_LT(place(), -700);
    EXPECT_TRUE(game.until([&] { return place() > 0 && place() < 1280; }));
    EXPECT_TRUE(game.until([&] { return !shownHero(1)->getIsFlyMap(); }));
    EXPECT_GT(place(), 1280 + 700);
}

TEST_F(EarlierWorldPlay, WhoFliesToAnotherMapSeesItMeanwhile) {
    Heard<Event::MapChange> change;
    Heard<Event::MapChangeEnd> end;
    ASSERT_TRUE(sceneProxy().playerMoveTo(103, {1500, 900}, {.fly = true}));
    ASSERT_TRUE(game.until([&] { return change.count == 1; }));
    game.run(0.5);
    EXPECT_EQ(end.count, 0);
    EXPECT_TRUE(he().getIsChangeMapIng());
    EXPECT_FALSE(mainScene().uiEffectLayer().getChild("mapChange") ||
                 mainScene().uiEffectLayer().getChild("mapChanged"));
    EXPECT_TRUE(game.until([&] { return end.count == 1; }));
}

TEST_F(EarlierWorldPlay, AStickLetGoInFlightIsLetGo) {
    sceneProxy().playerRockerMove(game.here() + Vec2{60, 0});
    game.run(0.1);
    Flights::flyAcross({2600, 910});
    game.run(0.5);
    ASSERT_TRUE(he().getIsFlyMap());
    sceneProxy().playerRockerStand();
    ASSERT_TRUE(game.until([] { return !he().getIsFlyMap(); }));
    game.run(0.5);
    Vec2 goal = game.here() - Vec2{200, 0};
    game.tapGround(goal);
    EXPECT_TRUE(game.until([&] { return game.here() == goal; }, 5));
}

TEST_F(EarlierWorldPlay, WhoIsSentOnWhileHeComesDownSetsOutOnceHeHasLanded) {
    Heard<Event::MapChange> change;
    Heard<Event::MapChangeEnd> end;
    sceneProxy().playerMoveTo(103, {1500, 900}, {.fly = true});
    ASSERT_TRUE(game.until([&] { return change.count == 1; }));
    Vec2 landing = game.here(), goal = landing + Vec2{200, 0};
    int arrivals = 0;
    sceneProxy().playerMoveTo({}, goal, {.onArrive = [&] { ++arrivals; }});
    game.run(0.5);
    EXPECT_EQ(end.count, 0);
    EXPECT_EQ(game.here(), landing);
    EXPECT_TRUE(game.until([&] { return arrivals == 1; }, 6));
    EXPECT_EQ(game.here(), goal);
}

TEST_F(EarlierWorldPlay, ATapInMidAirCountsOnceHeHasLanded) {
    Vec2 goal = game.here() + Vec2{400, 50};
    sceneProxy().playerMoveTo({}, goal + Vec2{500, 0}, {.isAutoPath = false});
    game.run(0.3);
    sceneProxy().playerDoJump();
    game.run(0.3);
    ASSERT_TRUE(he().isJumping());
    game.tapGround(goal);
    game.run(4);
    EXPECT_LT(Math::distance(game.here(), goal), 30);  // the ground has moved under the finger
}

TEST_F(EarlierWorldPlay, WhoFliesHearsNothingOfTheSafeAreasBelow) {
    game.goTo(TestWorld::village, {2700, 900});
    game.said();
    Flights::flyAcross({635, 157});
    std::size_t messages = 0;
    ASSERT_TRUE(game.until([&] {
        messages += game.said().size();
        return !he().getIsFlyMap();
    }));
    EXPECT_LE(messages, 1u);
}

TEST_F(EarlierWorldPlay, WhoWalksAlongASafeAreasEdgeIsToldAtMostOnce) {
    Vec2 from{2069, 1125}, to{2230, 1206};
    game.goTo(103, from);
    int crossings = 0;
    for (float part = 0; part < 1; part += 0.02f) {
        auto isSafe = [&](float way) { return battleScene()->getMap().isSafeGrid(from + (to - from) * way); };
        crossings += isSafe(part) != isSafe(part + 0.02f);
    }
    ASSERT_GT(crossings, 2);
    ASSERT_TRUE(game.until([&] { return game.said().empty(); }));
    game.tapGround(to);
    std::size_t most = 0;
    double end = client().timers.now() + 3;
    game.until([&] {
        most = std::max(most, game.said().size());
        return client().timers.now() > end;
    });
    EXPECT_EQ(game.here(), to);
    EXPECT_LE(most, 1u);
}

TEST_F(EarlierWorldPlay, WhoFallsInFlightCanTapAgain) {
    Heard<Event::MapFlyComplete> end;
    Vec2 from = game.here();
    Flights::flyAcross({2600, 910});
    game.run(0.5);
    ASSERT_TRUE(he().getIsFlyMap());
    EXPECT_TRUE(mainScene().uiLayer().getChild("maskLayer"));
    game.server.command("die");
    game.run(0.5);
    EXPECT_FALSE(he().getIsFlyMap() || mainScene().uiLayer().getChild("maskLayer"));
    EXPECT_EQ(end.count, 1);
    EXPECT_NE(game.here(), from);
}

TEST_F(EarlierWorldPlay, HeStandsStillWhenToldToAndWithoutAConnection) {
    auto stopsAt = [&](auto event) {
        sceneProxy().playerMoveTo(103, {1500, 900}, {});
        game.run(0.5);
        EXPECT_TRUE(he().getIsAutoFindPath());
        eventBus().dispatch(event);
        Vec2 at = game.here();
        game.run(0.5);
        EXPECT_EQ(game.here(), at);
        EXPECT_FALSE(he().getIsAutoFindPath());
    };
    stopsAt(Event::PlayerStopAutoPath{});
    stopsAt(Event::Disconnect{});
}

TEST_F(EarlierWorldPlay, ARefusedFlightSaysWhy) {
    constexpr int textNoFlightLeft = 9900005;
    game.player.set(UPDATE_FLY_LEFT_COUNT, 0);
    EXPECT_TRUE(sceneProxy().playerMoveTo(103, {1500, 900}, {.fly = true}));
    game.run(0.5);
    EXPECT_EQ(game.said(), list(lang(textNoFlightLeft)));

    Vec2 elsewhere{1500, 1100};  // on that map, where he no longer goes by himself
    game.goTo(103, elsewhere);
    game.run(1);
    EXPECT_EQ(game.here(), elsewhere);
}

TEST_F(EarlierWorldPlay, WhoFliesOnFromTheEntranceHasPaidForTheWholeJourney) {
    const SceneRow& city = conf::scene().at(103);
    Vec2 entrance{city.safeposx, city.safeposy}, farAway{105, 105};
    while (!MapUtil::isPixelAttainable(city.id, farAway)) farAway.x += 30;
    ASSERT_GT(Math::distance(entrance, farAway), BattleDefine::ROLE_MAP_FLY_DISTANCE);
    game.player.set(UPDATE_LEVEL, 60);
    game.player.set(UPDATE_FLY_LEFT_COUNT, 5);
    ASSERT_TRUE(sceneProxy().playerMoveTo(city.id, farAway, {.fly = true}));
    Heard<Event::MapFlyComplete> landed;
    ASSERT_TRUE(game.until([&] { return landed.count > 0; }, 20));
    EXPECT_EQ(game.player.data.flyLeftCount, 4);
}

TEST_F(EarlierWorldPlay, WhoFliesToSomebodyLandsBesideHimAndTalks) {
    constexpr int city = 103, envoy = 8053, smith = 8022;  // the smith has a place of his own for talks
    auto fliesAndTalks = [&](int npcId) {
        const SceneNpc& npc = SceneModel::getNpcConfig(city, npcId);
        Heard<Event::NPCClicked> talk;
        sceneProxy().talkNpc(city, npcId, true);
        EXPECT_TRUE(game.until([&] { return talk.count > 0; }, 20)) << npcId;
        EXPECT_GT(Math::distance(game.here(), {npc.posx, npc.posy}), 30) << npcId;
    };
    game.player.set(UPDATE_LEVEL, 60);
    for (int npcId : {envoy, smith}) {
        game.goTo(TestWorld::village, TestWorld::square);
        fliesAndTalks(npcId);
        Vec2 corner{105, 105};
        while (!MapUtil::isPixelAttainable(city, corner)) corner.x += 30;
        game.goTo(city, corner);
        fliesAndTalks(npcId);
    }
}

TEST_F(EarlierWorldPlay, HisPetFollowsHimAndStrikesWhomHeFights) {
    game.hero().setPetArmour(10001);
    game.hero().setExtKung(10001);
    ASSERT_TRUE(he().getPet());
    game.tapGround(game.here() + Vec2{400, 0});
    ASSERT_TRUE(game.untilIdle());
    game.run(1);
    EXPECT_LE(petsDistance(), 200);

    ActorId ape = game.spawn(1201, {80, 0});
    game.tap(ape);
    game.run(3);
    auto petSkills = game.sent<CS_BATTLE_PETSKILL>();
    ASSERT_FALSE(petSkills.empty());
    EXPECT_EQ(petSkills[0].targets, list(ape));
    EXPECT_FALSE(game.sent<CS_BATTLE_FBSKILL>().empty());

    game.goTo(103, {1500, 900});
    game.run(0.5);
    EXPECT_LE(petsDistance(), 200);
}

TEST_F(EarlierWorldPlay, InTheSiegeHeFightsAloneAlsoOnceHisChariotIsGone) {
    constexpr int chariot = 2511101;
    auto areThere = [] { return he().getPet()->isVisible() && he().getExtKung()->isVisible(); };
    game.hero().setPetArmour(10001);
    game.hero().setExtKung(10001);
    EXPECT_TRUE(areThere());
    auto& map = const_cast<SceneRow&>(conf::scene().at(TestWorld::village));
    int usual = std::exchange(map.maptype, BattleDefine::MAP_TYPE_CITY_BATTLE);
    game.hero().setFigrueId(chariot);
    game.hero().setFigrueId(0);
    EXPECT_FALSE(areThere());
    map.maptype = usual;
    game.goTo(103, {1500, 900});
    EXPECT_TRUE(areThere());
}

TEST_F(EarlierWorldPlay, TheNextMapIsFreeOfWhatTheLastFightLeft) {
    Heard<Event::RemoveSceneDrop> lifted;
    auto& lights = battleScene()->getMap().getFrontEffectLayer();
    std::size_t usual = lights.nodes().size();
    he().setDirection(BattleDefine::DIRECTION_DOWN);
    Fights::showSkill(BattleDefine::ICE_SKY_SKILL_ID, he(), {});
    battleScene()->addSceneDrop({.position = game.here()});
    game.goTo(103, {1500, 900});
    EXPECT_EQ(lifted.count, 1);
    EXPECT_LE(lights.nodes().size(), usual);
}

TEST_F(EarlierWorldPlay, HisMagicWeaponLeavesAloneWhomHeHasOnlyChosen) {
    game.hero().setExtKung(10001);
    he().setTargetObj(battleScene()->getRoleByRoleId(game.spawn(1201, {80, 0})));
    game.run(3);
    ASSERT_TRUE(he().getTarget());
    EXPECT_TRUE(game.sent<CS_BATTLE_FBSKILL>().empty());
}

TEST_F(EarlierWorldPlay, OthersBringTheirPetsAsFarAsThereIsRoom) {
    auto pets = [] { return battleScene()->getMap().getPetCount(); };
    int before = pets();
    for (int i = 1; i <= 4; ++i) {
        SeenPlayer owner = passerBy(i, game.here() + Vec2{float(i * 40), 60});
        owner.petArmour = 10001;
        game.receive(SC_MAP_SEEPLAYER{owner});
    }
    game.run(2);
    EXPECT_EQ(pets(), before + 3);
}

TEST_F(EarlierWorldPlay, HitPointsCanBeSetWithoutABlow) {
    ActorId ape = game.spawn(1201, {80, 0});
    auto* record = sceneModel().getMonster(ape);
    ASSERT_TRUE(record);
    std::size_t effects = battleScene()->getEffectLayer(EffectLayer::front)->nodes().size();
    game.receive(SC_BATTLE_SEEHURT{ape, {{BattleDefine::BATTLE_HURT_TYPE_UPDTATE_HP, 7}}});
    game.run(0.1);
    EXPECT_EQ(record->getHp(), 7);
    EXPECT_EQ(battleScene()->getEffectLayer(EffectLayer::front)->nodes().size(), effects) << "no number shows";
}

TEST_F(EarlierWorldPlay, WhatIsThrownBackOnItsWayGoesOnStraight) {
    ActorId ape = game.spawn(1201, {0, 0});
    ASSERT_TRUE(game.until([&] { return battleScene()->getObj(ape) != nullptr; }, 2));
    auto& monster = dynamic_cast<Monster&>(*battleScene()->getObj(ape));
    Vec2 start = monster.getPosition(), thrown = start + Vec2{0, 90}, goal = start + Vec2{300, 0};
    monster.beatBackAction(thrown);
    monster.walk({{.at = goal}});
    ASSERT_TRUE(game.until([&] { return monster.getPosition().x > start.x + 150; }, 10));
    EXPECT_NEAR(monster.getPosition().y, start.y + 45, 8) << "half of the way is half of the height";
}

TEST_F(EarlierWorldPlay, WhatHeWinsBackRisesFromHim) {
    auto numbers = [] {
        std::vector<std::string> texts;
        for (const Ref<engine::Node>& node : he().nodes()) {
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

TEST_F(EarlierWorldPlay, HisGuildStandsOverHisHead) {
    game.receive(SC_PLAYER_GUILD{{.id = GuildId(7), .position = GuildPosition(1), .name = "青云会", .lv = 1}});
    EXPECT_EQ(game.hero().getGuildName(), "青云会");
}

TEST_F(EarlierWorldPlay, WhoDashesIntoWaterStandsOnHisMountThere) {
    constexpr Vec2 shore{2250, 590}, lake{2350, 590};
    game.player.set(UPDATE_RIDE_FIGURE, 10001);
    game.goTo(TestWorld::village, shore);
    PlayerManager::playerFastMove(lake, {});
    ASSERT_TRUE(game.untilIdle());
    game.run(0.2);
    EXPECT_TRUE(he().getIsSwimState());
    EXPECT_EQ(sceneProxy().getPlayerRideState(), BattleDefine::ROLE_RIDE_STATE_STAND);
}

TEST_F(EarlierWorldPlay, AfterALostConnectionHeGoesOnAfterTheSameFoes) {
    game.logIn();
    HookTargets apes{{ObjectType::Monster, 1201}};
    OnHookController::startOnHook({}, apes);
    game.run(0.5);
    game.server.dropAll();
    ASSERT_TRUE(game.until([] { return !network().isEnterGame; }));
    ASSERT_TRUE(game.until([] { return network().isEnterGame && OnHookController::getIsAutoBattle(); }));
    EXPECT_EQ(OnHookController::getTargetTypeList(), apes);
}

TEST_F(EarlierWorldPlay, WhoLayDeadWhenTheConnectionWasLostStillDoes) {
    game.logIn();
    game.server.command("die");
    game.run(0.5);
    game.server.dropAll();
    ASSERT_TRUE(game.until([] { return !network().isEnterGame; }));
    ASSERT_TRUE(game.until([] { return network().isEnterGame && sceneProxy().getPlayerFigure(); }));
    game.run(0.5);
    EXPECT_EQ(he().figure().action(), BattleDefine::MODEL_RES_ACTION_DIE);
    game.server.command("relive");
    game.run(0.5);
    EXPECT_TRUE(sceneProxy().getPlayerIsWait());
}

TEST_F(EarlierWorldPlay, AStunStopsHimAndThenHeGoesOn) {
    Vec2 goal = game.here() + Vec2{400, 0};
    bool hasArrived = false;
    sceneProxy().playerMoveTo({}, goal, {.fly = false, .onArrive = [&] { hasArrived = true; }});
    game.run(0.3);
    he().doDizzy();
    game.run(0.1);
    Vec2 stunnedAt = he().getPosition();
    game.run(1);
    EXPECT_EQ(he().getPosition(), stunnedAt);
    he().stopDizzy();
    EXPECT_TRUE(game.until([&] { return hasArrived; })) << "what he was going for is forgotten";
    EXPECT_LE(Math::distance(he().getPosition(), goal), 40);
}

TEST_F(EarlierWorldPlay, WhoArrivesChangedIntoSomebodyElseComesWithoutWeaponAndPet) {
    game.hero().setPetArmour(10001);
    auto shows = [] { return std::pair(he().getPet()->isVisible(), bool(he().figure().get(Figure::weapon))); };
    EXPECT_EQ(shows(), std::pair(true, true));
    game.hero().setFigrueId(conf::figure_cfg().rows().front().id);
    game.goTo(103, {1500, 900});
    EXPECT_EQ(shows(), std::pair(false, false));
    game.hero().setFigrueId(0);
    EXPECT_EQ(shows(), std::pair(true, true));
}

TEST_F(EarlierWorldPlay, TheLadyWhomHeEscortsFloatsBehindHim) {
    auto lady = [] { return battleScene()->getMap().getRoleLayer().getChildByType("Beauty"); };
    game.hero().setConvoyLevel(1);
    ASSERT_TRUE(lady());
    game.tapGround(game.here() + Vec2{400, 0});
    ASSERT_TRUE(game.untilIdle());
    EXPECT_LE(Math::distance(lady()->getPosition(), game.here()), 251);
    game.goTo(103, {1500, 900});
    game.run(0.5);
    EXPECT_LE(Math::distance(lady()->getPosition(), game.here()), 251);
    game.hero().setConvoyLevel(0);
    EXPECT_FALSE(lady());
}

TEST_F(EarlierWorldPlay, ThePlayerHidesWhatHeDoesNotWantToSee) {
    using Line = Event::ChangeMountFigureShowState::Line;
    game.hero().setPetArmour(10001);
    game.hero().setWing(10001);
    auto shows = [] { return std::pair(he().getPet()->isVisible(), bool(he().figure().get(Figure::wing))); };
    EXPECT_EQ(shows(), std::pair(true, true));
    eventBus().dispatch(Event::ChangeMountFigureShowState{Line::pet, false});
    eventBus().dispatch(Event::ChangeMountFigureShowState{Line::wing, false});
    EXPECT_EQ(shows(), std::pair(false, false));
    game.goTo(103, {1500, 900});
    EXPECT_EQ(shows(), std::pair(false, false));
    eventBus().dispatch(Event::ChangeMountFigureShowState{Line::pet, true});
    eventBus().dispatch(Event::ChangeMountFigureShowState{Line::wing, true});
    EXPECT_EQ(shows(), std::pair(true, true));
}

TEST_F(EarlierWorldPlay, AutoFightOpensTheBoxesThatFallFromHeaven) {
    ActorId box = game.spawn(3210701, {120, 0});
    OnHookController::startOnHook(0);
    EXPECT_TRUE(game.until([] { return sceneProxy().getPlayerIsCollecting(); }));
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), box);
}

TEST_F(EarlierWorldPlay, AutoFightLeavesPlayersAloneWhileMonstersAreStillToCome) {
    game.player.set(UPDATE_PK_MODE, PK_MODE_ALL);
    game.goTo(102, {1700, 700});
    auto& play = game.server.begin<server::Play>();
    meet(game, 1, {60, 0});
    ASSERT_TRUE(game.until([] { return shownHero(1); }));
    ASSERT_TRUE(sceneProxy().isCanAttack(shownHero(1)->getObjId()));
    while (!sceneModel().getAllMonsters().empty())
        sceneModel().removeMonster(sceneModel().getAllMonsters().begin()->first);
    ActorId wolf = play.spawn(1001, play.spot(102, game.here() + Vec2{150, 0})).actorId();
    while (!sceneModel().getActor(wolf)) game.run(0.001);
    ASSERT_FALSE(battleScene()->getObj(wolf));
    OnHookController::startOnHook(0, {{ObjectType::Monster}, {ObjectType::Player}});
    EXPECT_TRUE(game.until([&] { return sceneProxy().getPlayerTargetId() != ActorId::None; }));
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), wolf);
}

TEST_F(EarlierWorldPlay, OfAllAroundHimEachCanBeChosenByTheButton) {
    game.player.set(UPDATE_PK_MODE, PK_MODE_ALL);
    game.goTo(102, {1700, 700});
    meet(game, 1, {60, 0});
    game.spawn(1001, {150, 0});
    game.spawn(1001, {-150, 0});
    ASSERT_TRUE(game.until([] { return shownHero(1); }));
    std::set<ActorId> chosen;
    for (int i = 0; i < 50; ++i) {
        ActorId before = sceneProxy().getPlayerTargetId();
        sceneProxy().playerChangeTarget(true);
        EXPECT_NE(sceneProxy().getPlayerTargetId(), before);
        chosen.insert(sceneProxy().getPlayerTargetId());
    }
    EXPECT_GT(chosen.size(), 2u);
    EXPECT_TRUE(chosen.contains(shownHero(1)->getObjId()));
}

TEST_F(EarlierWorldPlay, WhoStandsIdleForAMinuteGoesOnFighting) {
    onHookModel().autoStart = true;
    game.goTo(102, {1700, 700});
    game.run(50);
    EXPECT_FALSE(OnHookController::getIsAutoBattle());
    EXPECT_TRUE(game.until([] { return OnHookController::getIsAutoBattle(); }));
}

TEST_F(EarlierWorldPlay, ASwipeIsMeantForHisMountWhomeverItMeets) {
    using namespace BattleDefine;
    game.player.set(UPDATE_RIDE_FIGURE, 10001);
    game.run(1);
    game.spawn(1001, {0, 120});
    game.run(0.5);
    Vec2 onHim = sceneProxy().toWindow(he().getPosition() + Vec2{0, 140});
    auto swipe = [&](float from, float to) {
        auto place = [&](float rise) { return fmt::format("{},{}", int(onHim.x), int(onHim.y + rise)); };
        game.hand.drag(place(from), place(to));
        game.run(1);
    };
    swipe(-130, 0);
    EXPECT_EQ(sceneProxy().getPlayerRideState(), ROLE_RIDE_STATE_UP);
    swipe(0, -130);
    EXPECT_EQ(sceneProxy().getPlayerRideState(), ROLE_RIDE_STATE_DOWN);
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), ActorId::None);
}

TEST_F(EarlierWorldPlay, HeMountsAndDismountsAsTheServerSays) {
    using namespace BattleDefine;
    game.player.set(UPDATE_RIDE_FIGURE, 10001);
    game.run(1);
    sceneProxy().playerUpRide();
    game.run(0.5);
    EXPECT_EQ(sceneProxy().getPlayerRideState(), ROLE_RIDE_STATE_UP);
    sceneProxy().playerDownRide();
    game.run(0.5);
    EXPECT_EQ(sceneProxy().getPlayerRideState(), ROLE_RIDE_STATE_UP) << "he was still getting on";
    sceneProxy().playerDownRide();
    game.run(0.5);
    EXPECT_EQ(sceneProxy().getPlayerRideState(), ROLE_RIDE_STATE_DOWN);
}

}
