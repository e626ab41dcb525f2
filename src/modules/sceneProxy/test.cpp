/*
 * Plays longer stretches of the game against the test server: ways over several maps, auto-fight
 * for minutes, death and revival, a dungeon's gate, drops, and a newcomer's first steps. The
 * fixtures give a player of a set level with the battle window open. Their tests move him by
 * server commands or sceneProxy() and judge by events, by the server's tally of deeds and by what
 * is on the screen. The newcomer's tests start from the login window instead, and the last test
 * checks the layout of drops without a walk.
 */
#include "config/ItemDefine.h"
#include "config/MonsterRow.h"
#include "core/scene/MainScene.h"
#include "core/ui/EditBox.h"
#include "core/utils/Math.h"
#include "modules/item/drops/DropController.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/settings/Settings.h"
#include "platform/engine/RenderTexture.h"
#include "qkgame/Pursuits.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/AoiManager.h"
#include "server/Deeds.h"
#include "server/World.h"
#include "tests/TestWorld.h"

#include <fmt/format.h>

namespace {

struct WorldWalks : testing::Test {
    explicit WorldWalks(int level = 25) : game{level} { uiManager().openUI("BattleUI", {}); }

    // Counts over the player's whole life, so tests compare two readings or start from a fresh
    // player. Target 0 is used for kills of whatever kind.
    std::int64_t timesDone(server::Did what, int target = 0) { return server::tally(game.player, what, target).ever; }
    // Returns a live counter: the listener writes to the same int that the caller holds.
    template <class E> int& countEvents() {
        int& times = counts.emplace_back();
        eventBus().listen<E>(scope, [&times](const E&) { ++times; });
        return times;
    }

    TestWorld game;
    // A deque, because emplace_back() leaves references to its elements valid, and a test may hold
    // several counters. The scope comes after it and so is destroyed first, before the counters
    // that its listeners write to.
    std::deque<int> counts;
    Scope scope;
};

// There is no main quest left that would lead the player away.
struct WorldAfterMainQuests : WorldWalks {
    WorldAfterMainQuests() : WorldWalks(62) {}
};

}

TEST_F(WorldWalks, WalksAcrossThreeMapsToAnNpcAndFliesBack) {
    game.server.command("go 102");
    game.run(0.5);
    std::vector<int> maps;
    // Registered after the trip to 102 has settled, so the list starts with the walk itself.
    eventBus().listen<Event::MapChange>(scope, [&](const Event::MapChange& change) { maps.push_back(change.mapId); });
    int& talks = countEvents<Event::NPCClicked>();

    sceneProxy().useSkill(1);
    sceneProxy().talkNpc(103, 8024);  // during an attack
    ASSERT_TRUE(game.until([&] { return talks == 1; }, 90));
    // From 102 the way to 103 leads through 101.
    EXPECT_EQ(maps, list(101, 103));
    EXPECT_TRUE(sceneProxy().isInNpcTalk(103, 8024));
    game.run(0.5);
    EXPECT_LT(Math::distance(game.player.where().at, game.here()), 30);

    sceneProxy().talkNpc(102, 8011, true);
    ASSERT_TRUE(game.until([&] { return talks == 2; }, 10));
    // The flight adds 102 alone. A walk would have passed through 101 again, and it couldn't be
    // done in 10 seconds either.
    EXPECT_EQ(maps, list(101, 103, 102));
    EXPECT_TRUE(game.until([] { return sceneProxy().getPlayerIsWait(); }, 1));
}

TEST_F(WorldWalks, TheEndOfAChasedMouseStopsNoOtherWalk) {
    constexpr int mouse = 3310601;
    ActorId target = game.spawn(mouse, {100, 0});
    game.run(0.5);
    // Selected but not followed: the walk below leads the other way, so the mouse's end is no
    // reason to stop.
    sceneProxy().setPlayerTargetId(target);
    bool arrives = false;
    sceneProxy().playerMoveTo({}, game.here() + Vec2{-200, 0}, {.onArrive = [&] { arrives = true; }});
    game.run(0.3);
    game.server.command("slay 1");
    // Makes sure that the mouse is gone while the hero is still on his way.
    ASSERT_FALSE(game.monster(target));
    EXPECT_TRUE(game.until([&] { return arrives; }, 10));
}

TEST_F(WorldWalks, WalksIfNoFlightIsLeft) {
    game.server.command("go 102");
    game.player.set(UPDATE_FLY_LEFT_COUNT, 0);
    game.run(0.5);
    int &talks = countEvents<Event::NPCClicked>(), &maps = countEvents<Event::MapChange>();
    sceneProxy().talkNpc(103, 8024, true);
    EXPECT_TRUE(game.until([&] { return talks == 1; }, 90));
    EXPECT_EQ(master().getCurMapId(), 103);
    // Two changes, to 101 and to 103, show that the hero has walked although he was told to fly. A
    // flight would make one.
    EXPECT_EQ(maps, 2);
}

TEST_F(WorldAfterMainQuests, AutoFightHuntsForTenMinutes) {
    game.server.command("go 103");
    game.run(4);
    // The number to compare with at the end, when the player is back on the same map after the
    // same wait of 4 seconds.
    std::size_t inTheCity = aoiManager().objectCount();
    game.server.command("go 102");
    game.run(0.5);
    // Cards in the bag and gold already credited are added up, so loot counts in either form.
    std::int64_t cards = Bag::getCntByItemTId(BINDGOLD_CARD_TID) + game.player.data.bindGold;
    onHook().startOnHook();
    for (int minute = 1; minute <= 10; ++minute) {
        std::int64_t before = timesDone(server::Did::kill);
        // Steps of a second, so that a dead player is revived soon and the minute isn't lost.
        for (int second = 0; second < 60; ++second) {
            game.run(1);
            if (game.player.isDead()) network().sendMsg(CS_PLAYER_RELIVE{});
        }
        // Checked minute by minute, because a total over ten minutes would hide a hunt that has
        // stalled halfway.
        ASSERT_GE(timesDone(server::Did::kill) - before, 5) << "in minute " << minute;
    }
    EXPECT_GT(Bag::getCntByItemTId(BINDGOLD_CARD_TID) + game.player.data.bindGold, cards);

    onHook().stopOnHook();
    game.server.command("go 103");
    game.run(4);
    // More objects than before would mean that the hunt has left some behind.
    EXPECT_LE(aoiManager().objectCount(), inTheCity);
    EXPECT_TRUE(mainScene().uiEffectLayer().nodes().empty());
}

TEST_F(WorldAfterMainQuests, AutoFightEndsOnAMapWithoutItsTargets) {
    constexpr int village = 101, hare = 1001;
    struct {
        int hunted, toMap;
        bool fightsOn;
    } const cases[] = {{hare, 102, false}, {0, 102, true}, {hare, village, true}};
    // Hares live in the village, so a hunt for them ends on 102 and goes on in the village. A hunt
    // with target 0 goes on anywhere in these cases.
    for (auto [hunted, toMap, fightsOn] : cases) {
        // The start has to differ from the goal, or the next command wouldn't change the map.
        game.server.command("go " + std::to_string(toMap == village ? 103 : village));
        game.run(1);
        onHook().startOnHook(0, {{ObjectType::Monster, hunted}});
        game.server.command("go " + std::to_string(toMap));
        game.run(1);
        EXPECT_EQ(onHook().getIsAutoBattle(), fightsOn) << hunted << " " << toMap;
        onHook().stopOnHook();
    }
}

TEST_F(WorldAfterMainQuests, AutoFightEndsIfADisconnectLeadsToAMapWithoutItsTargets) {
    constexpr int hare = 1001;
    game.logIn();
    game.goTo(101, {860, 1070});
    onHook().startOnHook(0, {{ObjectType::Monster, hare}});
    game.run(1);
    ASSERT_TRUE(pursuits().current());
    // Keeps the client from coming back before the server has moved the player.
    game.reachable = false;
    game.server.dropAll();
    game.run(0.5);
    // Happens while the player is offline, so the client learns of the new map from the login data
    // and not from an ordinary change of map.
    server::travel(game.player, server::commonSpot(game.server, 102));
    game.reachable = true;
    // Both conditions are needed: the map's number alone could be read while the login is still
    // under way.
    ASSERT_TRUE(game.until([] { return network().isLoginDataComplete() && master().getCurMapId() == 102; }));
    game.run(1);
    EXPECT_FALSE(pursuits().current());
}

TEST_F(WorldWalks, BeforeADungeonTheMapChangesBehindAGate) {
    constexpr int dungeon = 3001;
    auto gate = [] { return mainScene().uiEffectLayer().getChild("doorLeft"); };
    // The picture of the old map is a RenderTexture on the effect layer. As long as it is there,
    // the player doesn't see the new map.
    auto isOldScreenKept = [] {
        return std::ranges::any_of(mainScene().uiEffectLayer().nodes(),
                                   [](auto& node) { return dynamic_cast<engine::RenderTexture*>(node.get()); });
    };
    server::travel(game.player, game.server.begin<server::Play>().spot(dungeon, "entry"));
    ASSERT_TRUE(game.until(gate));
    // The gate has to be there during the whole time in which the old picture covers the screen.
    while (isOldScreenKept()) {
        ASSERT_TRUE(gate());
        game.run(0.05);
    }
    ASSERT_TRUE(gate());
    constexpr float shutAt = -12;
    // When the picture goes, the left door must already have reached its closed place, within a
    // pixel.
    EXPECT_NEAR(gate()->getPositionX(), shutAt, 1) << "the new map is seen before the gate is shut";
    ASSERT_TRUE(game.until([&] { return !gate(); }, 8)) << "it opens";
    EXPECT_EQ(sceneProxy().getCurMapId(), dungeon);
}

TEST_F(WorldWalks, AutoFightGathersAndHuntsForAQuest) {
    game.server.command("go 101 760 880");  // the herbs are in view from there
    game.run(1);
    for (HookTarget goal : {HookTarget{ObjectType::Collect, 1101}, HookTarget{ObjectType::Monster, 1004}}) {
        auto deed = goal.kind == ObjectType::Collect ? server::Did::gather : server::Did::kill;
        // The second goal starts without a stop in between, so it has to replace the first.
        onHook().startOnHook(0, {goal});
        // Counts deeds on this very target, so a kill of some other monster on the way doesn't
        // help.
        EXPECT_TRUE(game.until([&] { return timesDone(deed, goal.configId) >= 3; }, 60)) << goal.configId;
    }
}

TEST_F(WorldWalks, AutoFightContinuesAfterARevival) {
    onHook().startOnHook();
    // One kill proves that auto-fight is running before the hero dies.
    ASSERT_TRUE(game.until([&] { return timesDone(server::Did::kill) > 0; }, 30));
    game.server.command("die");
    game.run(2);
    EXPECT_TRUE(sceneProxy().getPlayerIsDead());
    Vec2 fell = game.here();
    // An order to a dead hero must have no effect: his place afterwards is compared exactly,
    // without a tolerance.
    sceneProxy().playerMoveTo({}, fell + Vec2{100, 0});
    game.run(1);
    EXPECT_EQ(game.here(), fell);

    network().sendMsg(CS_PLAYER_RELIVE{BattleDefine::RELIVE_AT_HOME});
    game.run(0.1);
    EXPECT_FALSE(sceneProxy().getPlayerIsDead());
    // Read after the revival, so the kill awaited below has to be a new one.
    std::int64_t kills = timesDone(server::Did::kill);
    EXPECT_TRUE(game.until([&] { return timesDone(server::Did::kill) > kills; }, 30));
}

TEST_F(WorldWalks, RevivesAtHomeAutomaticallyIfSet) {
    Settings::setSettings(SETTINGS_ID_HOOK_HOME, true);
    game.server.command("die");
    game.run(0.4);
    EXPECT_TRUE(sceneProxy().getPlayerIsDead());
    Vec2 fell = game.here();
    // Dead at 0.4 seconds and alive at 0.8, with no request sent by the test: the revival falls
    // between the two.
    game.run(0.4);
    EXPECT_FALSE(sceneProxy().getPlayerIsDead());
    EXPECT_NE(game.here(), fell);
}

TEST_F(WorldWalks, DropsLieForAMomentAndThenFlyToTheBag) {
    // Drops fly to the bag's icon, so the test puts a node of its own there, at a place it knows.
    auto bag = create<Control>();
    bag->setName("bag");
    bag->setPosition(1200, 300);
    mainScene().uiLayer().addChild(bag);
    mainScene()._bagIcon = bag.get();
    int &fallen = countEvents<Event::AddSceneDrops>(), &lifted = countEvents<Event::RemoveSceneDrop>();
    int& arrived = countEvents<Event::DropActionEnd>();

    game.spawn(1006, {150, 0});  // an elite monster always drops something
    game.server.command("slay 1");
    ASSERT_TRUE(game.until([&] { return fallen > 0; }, 1));
    // After at least 1.2 seconds on the ground the drops still lie there, and within one more
    // second the first is lifted.
    game.run(1.2);
    EXPECT_EQ(lifted, 0);
    ASSERT_TRUE(game.until([&] { return lifted > 0; }, 1));
    // The reference keeps the node alive after it has left the layer, so that the last line can
    // still ask it.
    Ref<engine::Node> drop = mainScene().uiEffectLayer().nodes().back();
    game.run(0.9);
    EXPECT_LT(Math::distance(drop->getPosition(), bag->getPosition()), 30);
    // At 0.9 seconds the drop is close to the bag but hasn't ended its flight. It ends within the
    // next 0.6.
    EXPECT_EQ(arrived, 0);
    game.run(0.6);
    EXPECT_EQ(arrived, lifted);
    EXPECT_TRUE(drop->dead());
}

// World is the type that selects the world. Its object is made before the game, for the same
// reason as in the fighting tests.
template <class World> static void aNewcomerLandsAndWalks() {
    World setting;
    TestGame game;
    game.returnToTitle();
    game.hand.tap("LoginUI/topLeft/switch");
    static_cast<EditBox&>(game.hand.find("AccountLoginUI/panel/account/editBox")).setText("newcomer");
    game.hand.tap("AccountLoginUI/panel/login");
    game.hand.tap("LoginUI/startbtn");
    game.run(1);
    game.hand.tap("CreatePlayerUI/right/btnStart");
    // Runs the game in steps of 0.1 seconds and asks once more at the end, so that a success in
    // the last step counts.
    auto until = [&game](auto isDone, double seconds) {
        for (double left = seconds; left > 0 && !isDone(); left -= 0.1) game.run(0.1);
        return isDone();
    };
    // The figure appears later than the window closes, and there is no place to measure from until
    // it is drawn.
    ASSERT_TRUE(until([] { return sceneProxy().getPlayerFigure(); }, 10));
    Vec2 landing = sceneProxy().getPlayerPosition().value_or(Vec2{});
    game.run(2.5);
    for (int tap = 0; tap < 2; ++tap) {  // the first tap only asks whether to leave the quest
        // A tap needs window coordinates, so a point 150 pixels from the landing place is
        // converted. It is done anew for each tap, because the view may have moved.
        Vec2 ground = sceneProxy().toWindow(landing + Vec2{0, -150});
        game.hand.tap(fmt::format("{:.0f},{:.0f}", ground.x, ground.y));
        game.run(0.3);
    }
    game.run(0.5);
    // The second tap was 0.8 seconds ago. A hero still held by his landing would be within 60
    // pixels of it.
    EXPECT_GT(Math::distance(sceneProxy().getPlayerPosition().value_or(Vec2{}), landing), 60);
}

TEST(Newcomer, WalksWithinASecondOfHisLanding) { aNewcomerLandsAndWalks<InNewerWorld>(); }
TEST(Newcomer, WalksWithinASecondOfHisLandingInTheFirstWorldToo) { aNewcomerLandsAndWalks<InEarlierWorld>(); }

TEST(WorldDrops, ABatchFillsThirtyNinePlacesInOrderAndCoinsLieInAFewHeaps) {
    using enum RenderObjectConsts::DropType;
    TestClient game;
    auto typesOf = [](std::vector<Event::SceneDrop> batch) {
        std::vector<RenderObjectConsts::DropType> types;
        for (const DropData& drop : DropController::layOut({batch})) types.push_back(drop.dropType);
        return types;
    };
    // Items come first, then gold, then bound gold, whatever the order in the batch. Two gold make
    // two heaps, but fifty stones make one picture, and an unknown id is laid out as an item.
    EXPECT_EQ(typesOf({{BINDGOLD_CARD_TID, 1}, {GOLD_CARD_TID, 2}, {STRENGTH_STONE_TID, 50}, {424242, 1}}),
              list(Item, Item, Gold, Gold, BindGold));
    // Even a huge sum makes just three heaps.
    EXPECT_EQ(typesOf({{GOLD_CARD_TID, 1'000'000'000'000}, {BINDGOLD_CARD_TID, 1}}), list(Gold, Gold, Gold, BindGold));
    // Fifty items, but places for 39: the rest isn't laid out.
    EXPECT_EQ(typesOf(std::vector(50, Event::SceneDrop{STRENGTH_STONE_TID, 1})), std::vector(39, Item));
    // Five points make two heaps, and the stone of the same batch isn't laid out beside them.
    EXPECT_EQ(typesOf({{STRENGTH_STONE_TID, 1}, {FAME_JUNGONG_TID1, 5}}), list(JunGong, JunGong));

    auto coins = DropController::layOut(
        {{{STRENGTH_STONE_TID, 1}, {DROP_BINDGOLD_TID, 500}, {DROP_BINDGOLD_TID, 1}}, {100, 100}});
    ASSERT_EQ(coins.size(), 3u);
    // With the batch at {100, 100} the first drop lies 60 to the left and 90 further along y, and
    // the third on the spot itself.
    EXPECT_EQ(coins[0].position, (Vec2{40, 190}));
    EXPECT_EQ(coins[2].position, (Vec2{100, 100}));
    // The mark for the end is on the last drop of the batch and not on the one before it.
    EXPECT_EQ(list(coins[1].isEnd, coins[2].isEnd), list(false, true));
}
