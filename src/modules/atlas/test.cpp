/*
 * Plays the atlas through client and server together: cards are granted or dropped, buttons are
 * tapped by their paths, and the results are read from the screens, atlasInfo() and the server's
 * player. The tests cover hunting places, slow answers, upgrades, the badge and the card states.
 * AtlasGame lets time run after each action, since packets and windows need it before a check
 * makes sense. Most checks compare text ids or config values, so a change in those tables can
 * matter here.
 */
#include "config/TaskRow.h"
#include "core/game/MapUtil.h"
#include "core/ui/Badges.h"
#include "core/utils/Lang.h"
#include "modules/atlas/AtlasDefine.h"
#include "modules/atlas/AtlasInfo.h"
#include "modules/bag/BagServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/master/Master.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/public/PublicDefine.h"
#include "protocol/PlayerProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "tests/TestWorld.h"

namespace {

constexpr int hare = 26532001, wolf = 26511001, boar = 26532003, frostWolf = 26532006, teamBoss = 26532014,
              lairBoss = 26532019;
const std::string page = "AtlasWindowUI/page:atlas/";

struct AtlasGame : TestWorld {
    using TestWorld::TestWorld;
    // Takes the same path as real awards, and the wait lets the new count reach the client.
    void give(int card, std::int64_t count = 1) {
        server::grant(player, {{.itemTId = card, .cnt = count}}, BagSource::OTHER);
        run(0.3);
    }
    void tap(const std::string& path, double thenWait = 0.5) {
        hand.tap(path);
        run(thenWait);
    }
    void open() {
        uiManager().openUI(Screen::AtlasWindowUI);
        run(1.5);
    }
    std::string button() { return text(page + "info/btnSynthesize/lblDes"); }
};

}

TEST(Atlas, HuntingPlacesCanBeReached) {
    AtlasGame game;
    auto expectReachable = [](int mapId, Vec2 place, int monster) {
        // Names the monster and the map on failure, as one loop checks many rows.
        EXPECT_TRUE(MapUtil::isPixelAttainable(mapId, place)) << monster << " on " << mapId;
    };
    for (const MonsterGuajiRow& row : conf::monster_guaji().rows())
        expectReachable(row.mapid, {float(row.x), float(row.y)}, row.monster_id);
    for (const AtlasRow& row : conf::atlas_data().rows()) {
        // Cards without a home on a map are skipped; for them huntCard() opens a window instead of
        // walking.
        if (auto home = Atlas::homeOfCard(row.id)) expectReachable(home->mapId, home->point, row.model_id);
    }
}

TEST(Atlas, ALateAnswerKeepsTheSelectedCard) {
    AtlasGame game;
    game.give(hare, 9);
    // Slows the server's answers, so that the taps below come before them.
    game.server.switches.slow = 3;
    uiManager().openUI(Screen::AtlasWindowUI);
    game.run(0.6);
    // The second card is selected while the answer to opening the window is still due. When the
    // answer arrives, the page must not return to its own first choice.
    game.tap(page + "tbList/inner/item1/card2", 0.1);
    std::string chosen = game.text(page + "info/lblName");
    game.run(4);
    EXPECT_EQ(game.text(page + "info/lblName"), chosen);

    game.tap(page + "tbList/inner/item1/card1", 1);
    game.tap(page + "info/btnSynthesize", 1);
    // Now the answer to an upgrade is late. The first card has to reach level 1 in the background
    // while the second stays selected.
    game.tap(page + "tbList/inner/item1/card2");
    game.run(8);
    EXPECT_EQ(atlasInfo().getCard(hare).level, 1);
    EXPECT_EQ(game.text(page + "info/lblName"), chosen);
}

TEST(Atlas, AKilledWolfLeavesACardThatMakesThePlayerStronger) {
    AtlasGame game;
    game.open();
    EXPECT_EQ(game.button(), lang(85105));
    uiManager().closeUI(Screen::AtlasWindowUI);
    // The drop is random, so the wolf may have to die many times, and 200 kills is the limit. The
    // short wait after each kill brings the count to the client before the loop checks it, which
    // is why exactly one card is expected below.
    for (int kills = 0; kills < 200 && atlasInfo().getCard(wolf).num == 0; ++kills) {
        server::did(game.player, {server::Did::kill, 1004});
        game.run(0.1);
    }
    ASSERT_EQ(atlasInfo().getCard(wolf).num, 1);
    EXPECT_EQ(server::countItem(game.player, wolf), 0);  // the atlas counts the card
    EXPECT_TRUE(badges().isOn({"photo"}));

    game.open();
    EXPECT_EQ(game.button(), lang(100070));
    // Read before the upgrade. No other card is active, so the gain in fight power must equal the
    // power of the whole atlas.
    std::int64_t power = master().attributes().fight;
    game.tap(page + "info/btnSynthesize", 1);
    EXPECT_EQ(atlasInfo().getCard(wolf).level, 1);
    EXPECT_GT(master().attributes().fight, power);
    EXPECT_EQ(master().attributes().fight - power, atlasInfo().getPower());
    for (const AtlasAttribute& sum : atlasInfo().getProList()) {
        EXPECT_NE(AtlasDefine::attributeName(sum.type), "");
        EXPECT_EQ(sum.value > 0, sum.type == CRT);  // the wolf's only attribute
    }
    // The only copy was spent on level 1, so nothing is left to upgrade.
    EXPECT_FALSE(badges().isOn({"photo"}));
}

// The client requests the cards at login, when the atlas isn't open yet.
TEST(Atlas, OpensWithTheFirstCards) {
    AtlasGame game(1);
    ASSERT_FALSE(server::isOpen(game.player, PHOTO));
    // This request makes the server create empty entries for all cards. Opening the atlas must
    // still count the player as one without cards and give him the first ones.
    game.player.ask(CS_ATLAS_DATA{});
    game.run(0.3);
    server::openFunction(game.player, PHOTO);
    game.run(0.3);
    EXPECT_GT(atlasInfo().getCard(hare).num, 0);
}

TEST(Atlas, ACardWithTooFewCopiesLeadsToItsMonster) {
    AtlasGame game;
    game.open();
    game.tap(page + "tbList/inner/item1/card1");
    game.tap(page + "info/btnSynthesize", 0.5);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::AtlasWindowUI));
    // Being within 300 of the place is enough, as the hero may stop to fight before he reaches the
    // exact point.
    EXPECT_TRUE(game.until([&] { return (game.here() - Atlas::homeOfCard(hare)->point).length() < 300; }, 40));
}

// The lair isn't an open map: the server has to let the player in.
TEST(Atlas, ABossCardLeadsIntoTheLairWhileTheBossIsThere) {
    AtlasGame game(60);
    huntCard(conf::atlas_data().at(lairBoss));
    game.run(3);
    // Before the activity begins the hunt must not bring him into the lair, and the hint about
    // being on his way must not appear.
    EXPECT_NE(sceneProxy().getCurMapId(), 7001);
    EXPECT_EQ(std::ranges::count(game.said(), lang(46039)), 0) << "he isn't on his way";
    game.begin(ACTIVITY_ID::WORLD_BOSS1);
    game.run(1);
    huntCard(conf::atlas_data().at(lairBoss));
    EXPECT_TRUE(game.untilOn(7001, 20));
    huntCard(conf::atlas_data().at(frostWolf));  // no route leads there from here
    EXPECT_EQ(game.said(), list(lang(803)));
}

TEST(Atlas, ATeamDungeonsCardLeadsToTheLobby) {
    AtlasGame game(60);
    // This card has no home on a map, so huntCard() takes the way to the dungeon window.
    huntCard(conf::atlas_data().at(teamBoss));
    game.run(0.5);
    EXPECT_TRUE(uiManager().isUIOpened("DupMultiPlayerUI"));
}

TEST(Atlas, StatesDependOnCopiesAndLevels) {
    AtlasGame game;
    using enum ATLAS_INFO_STATE;
    const AtlasRow& row = conf::atlas_data().at(frostWolf);
    int last = int(row.card.size());
    // Writes the card straight into the client's store, without the server. Each call replaces the
    // whole card, so the cases don't affect each other.
    auto stateWith = [&](int level, std::int64_t num) {
        atlasInfo().updateData({{.id = frostWolf, .level = level, .num = num}});
        return getCardStateById(row);
    };
    // Has to be set before stateWith(), because updateData() builds the list of upgradable cards
    // with the level of that moment.
    master().attributes().level = row.open_lvl - 1;
    EXPECT_EQ(stateWith(0, 5), NOT_OPEN);
    EXPECT_TRUE(atlasInfo().getCanLevelupList().empty());
    master().attributes().level = row.open_lvl;
    EXPECT_EQ(stateWith(0, 0), NOT_ACTIVATE);
    EXPECT_EQ(stateWith(0, 1), CAN_ACTIVATE);
    // card[1] holds the price of level 2. Exactly that many copies are enough, and one fewer is
    // not.
    EXPECT_EQ(stateWith(1, row.card[1].count), CAN_LEVEL_UP);
    EXPECT_EQ(stateWith(1, row.card[1].count - 1), NOT_LEVEL_UP);
    EXPECT_EQ(stateWith(last, 99), LEVEL_MAX);
    // The packet above carried no attributes, so there is no next value to subtract from.
    EXPECT_EQ(getCardAddAttrById(row), "+0");
}

TEST(Atlas, APlaceCanBeSelectedEvenIfNoneOfItsCardsCanBeUpgraded) {
    AtlasGame game;
    game.give(hare);
    game.open();
    game.tap(page + "top/btnSift");
    game.tap("AtlasPlaceListUI/tbList/inner/item3", 1);
    // The chosen place must still be on the button after the wait, although the hare's card could
    // be upgraded elsewhere.
    EXPECT_EQ(game.text(page + "top/btnSift/lblDes"), "望月城");
}

TEST(Atlas, TheStripShowsUpgradableCardsFirstAndUpgradesThem) {
    AtlasGame game;
    game.give(boar);
    uiManager().openUI(Screen::AtlasListView, YeWai, 1);
    game.run(1);
    EXPECT_EQ(game.text("AtlasListView/itemscon/inner/item1/levelup/btntxt1"), "激活");
    // Activating takes the boar's only copy, so the next tap finds none and has to end in a
    // message with the level unchanged.
    game.tap("AtlasListView/itemscon/inner/item1/levelup", 0.6);
    EXPECT_EQ(atlasInfo().getCard(boar).level, 1);
    EXPECT_EQ(game.text("AtlasListView/itemscon/inner/item1/levelup/btntxt1"), "升级");
    game.tap("AtlasListView/itemscon/inner/item1/levelup", 0.3);
    EXPECT_EQ(atlasInfo().getCard(boar).level, 1);
    EXPECT_EQ(game.said().back(), lang(46040));
    game.give(boar);  // from a fight in the background
    // Level 2 costs two copies. The one used for level 1 no longer counts, so the new copy makes
    // it 1 of 2, and the open strip must show this by itself.
    EXPECT_EQ(game.text("AtlasListView/itemscon/inner/item1/progresscon/bartxt"), "1/2");
}
