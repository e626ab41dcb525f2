/*
 * Plays the beast's hours, its awards, the fireworks and the red packets through the game's
 * windows and checks what the player sees and gets. Some tests hand a bare TestClient the server's
 * messages, which suits exact times and answers; others use a server beside the client and move
 * its clock with the beast command and skip. Between such a step and the look at its result some
 * time is usually run, as the client and the server need a moment to act. Item counts are taken
 * before the step that should change them.
 */
#include "config/SceneRow.h"
#include "core/ui/Label.h"
#include "core/ui/PopUps.h"
#include "core/utils/Lang.h"
#include "core/utils/Time.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/Hud.h"
#include "modules/battleScene/TestHud.h"
#include "modules/festivalActivity/FestivalActivity.h"
#include "modules/festivalActivity/FestivalTabs.h"
#include "modules/festivalActivity/NianShou.h"
#include "modules/master/Bag.h"
#include "modules/onHook/OnHook.h"
#include "protocol/SystemProtocol.h"
#include "server/Body.h"
#include "server/Place.h"
#include "tests/TempFolder.h"

#include <gmock/gmock.h>

// A moment of the server's present day: today(12, 30, 1) is midnight plus 45001 seconds.
static std::int64_t today(int hour, int minute, int second = 0) {
    return Time::getZoreTime(gameClock().getServerTime()).seconds + hour * 3600 + minute * 60 + second;
}

static void setTime(TestClient& game, std::int64_t now) { game.receive(SC_SYS_DATE{now, now, 0}); }

TEST(NianShou, IsOnlyFoughtInItsHours) {
    TestClient game;
    game.receive(SC_NIANSHOU_DATA{.activityId = 1, .activityTime = {{12, 0, 12, 30}, {20, 0, 19, 0}, {21, 0, 22, 30}}});
    // The edges of the first hours: 12:00:00 leaves 1800 seconds, 12:30:00 still counts with 0,
    // and one second later there is none. The second hours end before they begin, so 19:30 finds
    // none.
    struct {
        int hour, minute, second;
        std::optional<int> left;
    } cases[] = {{11, 59, 59, {}}, {12, 0, 0, 1800}, {12, 30, 0, 0},
                 {12, 30, 1, {}},  {19, 30, 0, {}},  {21, 0, 0, 5400}};
    for (const auto& c : cases) {
        setTime(game, today(c.hour, c.minute, c.second));
        EXPECT_EQ(FestivalActivity::checkNianShouFighting(), c.left) << c.hour << ":" << c.minute << ":" << c.second;
    }
    // The clock still stands at 21:00, inside the third hours, so none can only come from the data
    // being emptied, which closeById brings about through FestivalActivityClosed.
    festivals().closeById(1);
    EXPECT_FALSE(FestivalActivity::checkNianShouFighting());
}

TEST(NianShou, ThePlayerGoesToItAndIsPaidWhenItIsKilled) {
    TestHud game;
    const std::string page = "FestivalUI/page:NIANSHOU/";
    // The window is opened before the beasts come, so its list has to follow while it is shown.
    FestivalActivity::openFestivalUI("NIANSHOU");
    game.server.command("beast");
    game.run(1.5);
    EXPECT_THAT(game.text(page + "openTime/place2"), testing::HasSubstr("翠屏山（2只）"));
    game.hand.tap(page + "bottom/btnGo");
    game.run(0.3);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::FestivalUI));
    auto beast = [] { return sceneProxy().getRoleIdByTemplateId(newYearBeast); };
    ASSERT_TRUE(game.until([&] { return beast() != ActorId::None; }, 60));
    ASSERT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 60));
    onHook().stopOnHook();
    ActorId target = beast();
    server::Actor& seen = *game.player.where().place->find(target);
    // The beast kills the player with damage equal to his health. onKill must ignore that death,
    // so the beast is still there.
    server::hurt(game.player, seen, game.player.data.hp);
    EXPECT_TRUE(game.isThere(target));
    game.server.command("relive");
    game.run(1);

    int before = Bag::getCntByItemTId(1290036);
    game.server.command("slay");
    ASSERT_TRUE(game.until([&] { return !game.isThere(target); }));
    EXPECT_GT(Bag::getCntByItemTId(1290036), before);
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened("ItemAwardUI"); }));

    FestivalActivity::openFestivalUI("NIANSHOU");
    game.run(1);
    // A killed beast leaves its map with one, which shows as 1只 among the five places.
    auto isBeastMissing = [&] {
        std::string places;
        for (int i = 1; i <= 5; ++i) places += game.text(page + "openTime/place" + std::to_string(i));
        return places.find("0只") != std::string::npos || places.find("1只") != std::string::npos;
    };
    EXPECT_TRUE(isBeastMissing());
    EXPECT_TRUE(game.until([&] { return !isBeastMissing(); }, 70)) << "the next one comes while the page is open";
}

TEST(NianShou, PaysItsAttackersEvenIfItIsNotKilled) {
    constexpr int gift = 1290036;
    TestHud game;
    game.server.command("beast");
    game.run(1.5);
    FestivalActivity::openFestivalUI("NIANSHOU");
    game.run(0.5);
    game.hand.tap("FestivalUI/page:NIANSHOU/bottom/btnGo");
    ASSERT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 60));
    game.run(2);
    ASSERT_NE(sceneProxy().getRoleIdByTemplateId(newYearBeast), ActorId::None);
    int before = Bag::getCntByItemTId(gift);
    // The hours last 30 minutes, so 1800 seconds pass their end whenever the hunt began.
    game.server.skip(1800);
    game.run(2);
    EXPECT_EQ(sceneProxy().getRoleIdByTemplateId(newYearBeast), ActorId::None);
    EXPECT_GT(Bag::getCntByItemTId(gift), before);
}

TEST(NianShou, PaysAttackersWhoWereOfflineWhenItLeft) {
    constexpr int gift = 1290036;
    TempFolder folder;
    std::int64_t before = 0;
    {
        TestHud game(60, folder / "players.db");
        before = server::countItem(game.player, gift);
        game.server.command("beast");
        game.run(1.5);
        auto* beast = game.server.running<server::Play>(
            [](server::Play& one) { return !one.livingMonsters(newYearBeast).empty(); });
        ASSERT_TRUE(beast);
        server::hurt(*beast->livingMonsters(newYearBeast).front(), game.player, 1);
        game.run(16);  // fights are saved each fifteen seconds
        EXPECT_EQ(server::countItem(game.player, gift), before);
    }
    // The end of the block closed the first game; this one reads the same players from the file,
    // like a server after a restart. The hours aren't over, so nothing is paid yet.
    TestHud game(60, folder / "players.db");
    game.run(1.5);
    EXPECT_EQ(server::countItem(game.player, gift), before);
    // He is away as the hours end, so the payment has to come from entering the game.
    game.returnToTitle();
    game.server.skip(1800);
    game.logIn();
    std::int64_t paid = server::countItem(game.player, gift);
    EXPECT_GT(paid, before);
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened("ItemAwardUI"); }));
    // The payment emptied the list, so entering again adds nothing.
    game.logIn();
    EXPECT_EQ(server::countItem(game.player, gift), paid);
}

TEST(NianShou, DoesNotAttackPlayersWhoPassBy) {
    TestHud game(14);
    game.server.command("beast");
    game.run(1.5);
    const auto& actors = game.player.where().place->actors();
    auto* beast =
        findIf(actors, [](server::Actor* one) { return one->monster() && one->monster()->row.id == newYearBeast; });
    ASSERT_TRUE(beast);
    game.goTo(TestWorld::village, beast->where().at + Vec2{100, 0});
    game.run(5);
    EXPECT_NE(beast->body->enemy, game.player.actorId());
}

TEST(NianShou, AppearsAwayFromBossesThatWouldJoinTheFight) {
    constexpr float outOfSight = 300;
    TestGame game;
    // The spots are random, hence six rounds. The hour skipped at the end passes the half hour of
    // a hunt, so the command goes on to new hours.
    for (int day = 0; day < 6; ++day) {
        game.server.command("beast");
        game.run(0.5);
        auto* hunt = game.server.running<server::Play>(
            [](server::Play& one) { return !one.livingMonsters(newYearBeast).empty(); });
        ASSERT_TRUE(hunt);
        for (server::Monster* beast : hunt->livingMonsters(newYearBeast)) {
            server::Place& place = *beast->where().place;
            for (const ScenePoint& point : place.row.monsterpoint) {
                const MonsterRow& other = conf::monster().at(point.monster);
                // Ordinary monsters are passed over, as the beast is placed near one on purpose.
                if (other.type == BattleDefine::MONSTER_TYPE_NORMAL) continue;
                float away = (place.onGrid({point.posx, point.posy}) - beast->where().at).length();
                EXPECT_GT(away, outOfSight) << other.name;
            }
        }
        game.server.skip(3600);
        game.run(0.5);
    }
}

TEST(NianShou, BotsDoNotKillItBeforeThePlayerHasHitIt) {
    constexpr int gift = 1290036;
    TestHud game(100);
    game.server.command("beast");
    game.run(1.5);
    auto* hunt =
        game.server.running<server::Play>([](server::Play& one) { return !one.livingMonsters(newYearBeast).empty(); });
    ASSERT_TRUE(hunt);
    server::Monster* beast = nullptr;
    for (server::Monster* one : hunt->livingMonsters(newYearBeast)) {
        if (one->where().place == game.player.where().place) beast = one;
    }
    ASSERT_TRUE(beast);
    ActorId id = beast->actorId();
    // 300 is within helpRange, so the missing hit is what keeps the bots away; the 20 seconds give
    // sendHelp about ten looks.
    game.goTo(TestWorld::village, beast->where().at + Vec2{300, 0});
    game.run(20);
    // Found by id, so a new beast in the place of a killed one wouldn't pass.
    server::Actor* still = game.player.where().place->find(id);
    ASSERT_TRUE(still);
    int before = Bag::getCntByItemTId(gift);
    // A single point from the player; the bots have to do the rest within 30 seconds for the award
    // to come.
    server::hurt(*still, game.player, 1);
    EXPECT_TRUE(game.until([&] { return Bag::getCntByItemTId(gift) > before; }, 30));
}

TEST(NianShou, ItsButtonDoesNotInterruptADungeon) {
    TestHud game(60);
    game.server.command("beast");
    game.server.command("dup 3001");
    ASSERT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 20));
    FestivalActivity::openFestivalUI("NIANSHOU");
    game.run(1.5);
    ASSERT_TRUE(game.said().empty());
    game.hand.tap("FestivalUI/page:NIANSHOU/bottom/btnGo");
    game.run(0.5);
    EXPECT_FALSE(game.said().empty());
    EXPECT_TRUE(onHook().getIsAutoBattle() && uiManager().isUIOpened(Screen::FestivalUI));
}

TEST(NianShou, AMapAboveThePlayersLevelIsRefusedWithAReason) {
    constexpr int textNeedsLevel = 21068, home = TestWorld::village;
    TestHud game(38);
    FestivalActivity::openFestivalUI("NIANSHOU");
    game.run(1.5);
    Vec2 before = game.player.where().at;
    game.hand.tap("960,132");  // the last place in the list
    game.run(0.3);
    EXPECT_THAT(game.said(), testing::Contains(lang(textNeedsLevel, conf::scene().at(111).lowlevel)));
    // A further second, in which a journey begun in spite of the refusal would change the scene or
    // the position.
    game.run(1);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::FestivalUI));
    EXPECT_EQ(sceneModel().getCurSceneId(), home);
    EXPECT_EQ(game.player.where().at, before);
}

TEST(NianShou, APlayerIsToldWhenAllBeastsAreBeaten) {
    constexpr int textIsBeaten = 50126001;
    TestClient game;
    std::int64_t noon = today(12, 0);
    game.receive(SC_NIANSHOU_DATA{.activityId = 1, .activityTime = {{12, 0, 12, 30}}});
    setTime(game, noon);
    FestivalActivity::openFestivalUI("NIANSHOU");
    game.run(0.5);
    game.hand.tap("FestivalUI/page:NIANSHOU/bottom/btnGo");
    // The server's answer, made by hand: map 102 has an empty list of points, as when both its
    // beasts are dead.
    game.receive(SC_NIANSHOU_REQUEST_ENTER{{{102, {}}}});
    EXPECT_EQ(game.said(), list(lang(textIsBeaten)));
    EXPECT_TRUE(uiManager().isUIOpened(Screen::FestivalUI));
}

TEST(NianShou, ACardAnnouncesItsLastFiveMinutes) {
    TestHud game(60);
    game.server.command("beast");
    game.run(1.5);
    EXPECT_FALSE(uiManager().isUIOpened("FestivalActivityOpenUI"));
    // 25 of the 30 minutes pass, which leaves the five in which the card appears.
    game.server.skip(25 * 60);
    game.run(1.5);
    int home = sceneModel().getCurSceneId();
    game.hand.tap("FestivalActivityOpenUI/ui/goto");
    game.run(0.3);
    EXPECT_TRUE(game.hand.find("FestivalUI/page:NIANSHOU/model").isShown());
    EXPECT_FALSE(uiManager().isUIOpened("FestivalActivityOpenUI"));
    // a hurried second tap must not follow the new page's link to another map
    game.hand.run("wait 0.2; rush 960,246; wait 12");
    EXPECT_EQ(sceneModel().getCurSceneId(), home);
    // The same point works a little later, so the hurried tap was held back and didn't just miss.
    game.hand.tap("960,246");
    EXPECT_TRUE(game.until([home] { return sceneModel().getCurSceneId() != home; }));
}

TEST(NianShou, TheCardDoesNotAppearAfterItHasGone) {
    TestHud game(60);
    game.server.command("beast");
    game.run(1.5);
    bool isFighting = true;
    popUps().fight = [&isFighting] { return isFighting ? Fight::battle : Fight::none; };
    game.server.skip(25 * 60);
    game.run(1.5);
    // 35 minutes in all, past the end of the hours, while the card is still waiting for the fight
    // to end.
    game.server.skip(10 * 60);
    game.run(1.5);
    isFighting = false;
    // Looks after each second, as a card shown for a short time would count too.
    for (int second = 0; second < 20; ++second) {
        game.run(1);
        ASSERT_FALSE(uiManager().isUIOpened("FestivalActivityOpenUI")) << second;
    }
}

TEST(NianShou, ItsAwardWaitsForTheEndOfAFightAndOfOtherWindows) {
    TestHud game(60);
    bool isFighting = true;
    popUps().fight = [&isFighting] { return isFighting ? Fight::battle : Fight::none; };
    auto isShown = [] { return uiManager().isUIOpened("ItemAwardUI"); };
    // Both arrive before a window may show, so onSCNianshouAward adds them to one list.
    for (int beast = 0; beast < 2; ++beast) game.receive(SC_NIANSHOU_AWARD{{{1290036, 2}}});
    game.run(1);
    FestivalActivity::openFestivalUI("NIANSHOU");
    game.run(4);
    EXPECT_FALSE(isShown());
    isFighting = false;
    game.run(4);
    // The fight is over, but the open festival window still holds the awards back.
    EXPECT_FALSE(isShown());
    uiManager().closeUI(Screen::FestivalUI);
    EXPECT_TRUE(game.until(isShown));
    uiManager().closeUI("ItemAwardUI");
    EXPECT_FALSE(game.until(isShown, 5)) << "one window shows the awards of both beasts";

    // A hunt doesn't hold the awards back as a battle does, but showBeastAwards picks the other
    // window for it.
    popUps().fight = [] { return Fight::hunt; };
    game.receive(SC_NIANSHOU_AWARD{{{1290036, 2}}});
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened("ItemAwardUI2"); }, 20));
    EXPECT_FALSE(isShown()) << "it would cover the fight";
}

// The main screen's banner shows the next activity that the player may join, and leads there.
TEST(NianShou, InItsHoursTheBannerStillOpensWhatItShows) {
    TestHud game(35);
    game.server.command("beast");
    game.run(1);
    ASSERT_EQ(game.read("topright/timetable/preshow/btntxt"), "帮派神兽");
    // The beast is there, yet the banner names another activity, so the press has to open that
    // one's window.
    game.press("topright/timetable/preshow");
    game.run(0.5);
    EXPECT_TRUE(uiManager().isUIOpened("GuildFrameUI"));
}

TEST(Fireworks, TheirButtonShowsInTheCapitalAndLightsOneAtATime) {
    TestHud game;
    auto isOffered = [] { return hud().shownMessages.contains(MessageIcon::fireworks); };
    game.server.command("give 1290037 1");
    game.server.command("give 1290039 1");
    game.run(0.3);
    // The fireworks are in the bag, but the player isn't in the capital.
    EXPECT_FALSE(isOffered());
    game.server.command("go 103");
    ASSERT_TRUE(game.untilOn(103));
    game.run(1);
    EXPECT_TRUE(isOffered());
    game.hand.tap("BattleUI/bottommid/chat/yanhua");
    game.run(0.3);
    EXPECT_EQ(Bag::getCntByItemTId(1290037), 0);
    // The first show still burns, so the second waits its turn, but its item is used at once.
    // 1290037 went first because it stands before 1290039 in the array.
    game.hand.tap("BattleUI/bottommid/chat/yanhua");
    game.run(0.3);
    EXPECT_EQ(Bag::getCntByItemTId(1290039), 0);
    EXPECT_FALSE(isOffered());
}

TEST(Festival, RedPacketsAndTheirCountdownHaveDifferentDays) {
    TestGame game;
    // The last second before the packets, the first with them, the last with them and the first
    // after: 1522771200 - 1522166400 = 604800 seconds, seven days.
    struct {
        std::int64_t now;
        bool isOn;
    } cases[] = {{1522166399, false}, {1522166400, true}, {1522771199, true}, {1522771200, false}};
    for (const auto& c : cases) {
        setTime(game, c.now);
        FestivalActivity::checkHongbaoOpen();
        EXPECT_EQ(festivals().isRunning("HONGBAO"), c.isOn) << c.now;
    }
    // The last case ended the packets, so they are started by hand to open the page outside their
    // days.
    festivals().start("HONGBAO", 0);
    FestivalActivity::openFestivalUI("HONGBAO");
    EXPECT_FALSE(game.hand.find("FestivalUI/page:HONGBAO/countTime").isShown());
    uiManager().closeUI(Screen::FestivalUI);
    // One second more than 41 days before the packets start, and here the countdown shows.
    setTime(game, 1518623999);
    FestivalActivity::openFestivalUI("HONGBAO");
    EXPECT_EQ(game.text("FestivalUI/page:HONGBAO/countTime/time"), lang(100852, 8, 0, 0));
}
