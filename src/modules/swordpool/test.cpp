/*
 * Plays the sword pool's client and server together in a test world and checks what the player
 * sees. Most tests report deeds straight to the server or send requests, let the game run for a
 * moment until the packets have arrived, and then read poolInfo() or the controls. The waits are
 * part of the tests: some end before an animation is over, others just after a countdown. Covered
 * are the arrow, boxes, level-ups, the list of activities, bought attempts, swords and buying
 * back.
 */
#include "config/DupRow.h"
#include "config/ItemDefine.h"
#include "core/ui/Badges.h"
#include "core/utils/Lang.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/battleScene/TestHud.h"
#include "modules/guide/GuideArrow.h"
#include "modules/guide/GuideInfo.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/swordpool/SwordPoolInfo.h"
#include "modules/swordpool/ui/PoolGoto.h"
#include "modules/vip/VipServer.h"
#include "protocol/DupProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "tests/TestWorld.h"

#include <gmock/gmock.h>

namespace {

using server::Did;

// Paths of controls in the pool's window start with this.
const std::string page = "SwordPoolUI/page:page/";

// The usual start for these tests: a world whose pool is open at level 0, with helpers that wait
// after each action.
struct PoolGame : TestWorld {
    void tap(const std::string& path, double thenWait = 0.6) {
        hand.tap(path);
        run(thenWait);
    }
    void open() {
        uiManager().openUI(Screen::SwordPoolUI);
        run(1.5);
    }
    bool isOpen(const char* screen) { return uiManager().isUIOpened(screen); }
    // Reports the wins without playing or entering a dungeon, so no attempts are used up. Each win
    // brings 15 experience.
    void passAdvanceDup(int times = 1) {
        for (int i = 0; i < times; ++i) server::did(player, {Did::passDupKind, int(DupType::ADVANCE)});
        run(0.3);
    }
};

}

static bool isPoolPointedAt() {
    return GuideInterface::getGuideArrow(BattleUIInterface::getButton(FUNCBTNDEFINE::POOL));
}

TEST(SwordPool, AnArrowPointsAtItForAWhileOncePerBox) {
    PoolGame game;
    uiManager().openUI("BattleUI", {});
    game.run(1);
    ASSERT_FALSE(isPoolPointedAt());
    game.passAdvanceDup();
    EXPECT_TRUE(isPoolPointedAt());
    // The countdown lasts 10 seconds, so 12 are enough for the arrow to vanish by itself.
    EXPECT_TRUE(game.until([&] { return !isPoolPointedAt(); }, 12)) << "it lies over a fight";
    // The same box is still waiting. Neither this event nor the change of map below may bring a
    // second arrow for it.
    eventBus().dispatch(Event::PoolActivityChange{});
    EXPECT_FALSE(isPoolPointedAt());
    game.goTo(103, {1500, 900});
    EXPECT_FALSE(isPoolPointedAt());
}

TEST(SwordPool, ItsArrowWaitsOutsideDungeons) {
    TestHud game(60);
    auto earnBox = [&game] { server::did(game.player, {Did::passDupKind, int(DupType::ADVANCE)}); };
    // A box earned inside waits and is pointed out after leaving. One earned before entering has
    // already had its arrow, so none may follow outside.
    for (bool isEarnedInside : {true, false}) {
        if (!isEarnedInside) earnBox();
        game.server.command("dup 3001");
        ASSERT_TRUE(game.until(MapTypeUtil::isInDup));
        if (isEarnedInside) earnBox();
        game.run(1);
        EXPECT_FALSE(isPoolPointedAt());
        game.goTo(103, {1500, 900});
        EXPECT_EQ(isPoolPointedAt(), isEarnedInside);
    }
}

TEST(SwordPool, TheGuideToTheNewButtonKeepsItsArrow) {
    TestHud game(23);
    Control* pool = BattleUIInterface::getButton(FUNCBTNDEFINE::POOL);
    GuideInterface::continueRunTask();
    game.player.setLevel(24);  // allows taking the first box, too
    ASSERT_TRUE(game.until([&] { return pool->isVisible() && GuideInterface::getGuideArrow(pool); }, 120));
    // Longer than the 10 seconds of the pool's own arrow. If that one had replaced the guide's,
    // the button would have none by now.
    game.run(12);
    EXPECT_TRUE(guideInfo().isGuide() && GuideInterface::getGuideArrow(pool));
}

TEST(SwordPool, ADungeonAndItsBoxRaiseTheLevel) {
    PoolGame game;
    EXPECT_EQ(poolInfo().getLevel(), 0);
    EXPECT_FALSE(badges().isOn({"pool"}));
    game.passAdvanceDup();
    // Taken after the win and before the box, because only the box leads to the level whose gain
    // is compared below.
    std::int64_t fight = game.player.data.fight;
    EXPECT_TRUE(SwordPool::getAwardBoxState() && badges().isOn({"pool"}));
    EXPECT_EQ(poolInfo().getExp(), 15);

    game.open();
    EXPECT_EQ(game.text(page + "events/lv/inner/item1/times"), "1/3");
    EXPECT_EQ(game.text(page + "middle/progresscon/lblExp"), "15/60");
    game.tap(page + "bottom/item1", 0.4);
    game.tap("ItemAwardUI/root/foot/btn1", 0.1);
    EXPECT_EQ(game.text(page + "middle/progresscon/lblExp"), "15/60");  // the spark is still flying
    // The number has arrived by now, but the window for the new level must not be open yet.
    game.run(0.8);
    EXPECT_FALSE(game.isOpen("MountUpResultUI"));
    game.run(3);
    EXPECT_EQ(poolInfo().getLevel(), 1);
    // The box brings 60 experience: 15 + 60 = 75 passes the step of 60 and leaves 15 of the next
    // 70.
    EXPECT_EQ(game.text(page + "middle/progresscon/lblExp"), "15/70");
    EXPECT_EQ(game.text("MountUpResultUI/result/powercon2/poweradd2"), std::to_string(game.player.data.fight - fight));
    EXPECT_FALSE(SwordPool::getAwardBoxState());
    std::int64_t power = poolInfo().getPower();
    game.player.setLevel(60);
    game.run(0.3);
    // Only the player's level rose, not the pool's. The server has to send the power anew, as the
    // special attributes depend on it.
    EXPECT_GT(poolInfo().getPower(), power);
}

TEST(SwordPool, ABoxCanBeTakenAfterATapWithoutAConnection) {
    PoolGame game;
    game.passAdvanceDup();
    game.open();
    game.tap(page + "bottom/item1", 0.4);
    // The tap can't reach the server now. The contents must stay open, so that the player can try
    // again.
    network().isEnterGame = false;
    game.tap("ItemAwardUI/root/foot/btn1");
    EXPECT_TRUE(game.isOpen("ItemAwardUI"));
    network().isEnterGame = true;
    game.tap("ItemAwardUI/root/foot/btn1", 5);
    EXPECT_EQ(poolInfo().getLevel(), 1);
}

TEST(SwordPool, TheContentsOfABoxCloseWithTheWindow) {
    PoolGame game;
    game.open();
    // This box isn't earned; a tap shows its contents all the same.
    game.tap(page + "bottom/item5", 0.4);
    ASSERT_TRUE(game.isOpen("ItemAwardUI"));
    uiManager().closeUI(Screen::SwordPoolUI);
    game.run(0.4);
    EXPECT_FALSE(game.isOpen("ItemAwardUI"));
}

TEST(SwordPool, ABoxIsPointedAtUntilItIsTaken) {
    PoolGame game;
    game.passAdvanceDup();
    game.open();
    auto isPointedAt = [&] {
        return GuideInterface::getGuideArrow(dynamic_cast<Control*>(&game.hand.find(page + "bottom/item1")));
    };
    EXPECT_TRUE(isPointedAt());
    game.tap(page + "bottom/item1");
    EXPECT_FALSE(isPointedAt());
    game.tap("100,100");  // closes the contents of the box without taking them
    EXPECT_TRUE(isPointedAt());
    game.tap(page + "bottom/item1");
    // No wait follows: the arrow has to go with the tap itself, not later.
    game.tap("ItemAwardUI/root/foot/btn1", 0);
    EXPECT_FALSE(isPointedAt());
}

TEST(SwordPool, AWaitingLevelIsPresentedWhenThePlayerLeaves) {
    PoolGame game;
    game.passAdvanceDup();
    game.open();
    game.tap(page + "bottom/item1", 0.4);
    game.tap("ItemAwardUI/root/foot/btn1", 0.3);
    // Closes the window before it has presented the level, which must then happen outside.
    uiManager().closeUI(Screen::SwordPoolUI);
    game.run(1.5);
    EXPECT_TRUE(game.isOpen("MountUpResultUI"));
    game.tap("MountUpResultUI/result/getreward", 1);
    game.open();  // the level isn't presented again
    EXPECT_EQ(game.text(page + "middle/progresscon/lblCurlevel"), lang(12372, 1));
    EXPECT_FALSE(game.isOpen("MountUpResultUI"));
}

TEST(SwordPool, ALevelReachedDuringAReconnectIsPresented) {
    PoolGame game;
    game.logIn();
    game.open();
    game.server.dropAll();
    ASSERT_TRUE(game.until([&] { return !game.player.session; }));
    std::int64_t fight = game.player.data.fight;
    // 130 experience are exactly the steps of 60 and 70, so the pool reaches level 2 while nobody
    // is connected. The client keeps its old level over the reconnect and can thus notice the
    // rise.
    server::grant(game.player, {{SWORD_POOL_EXP_TID, 130}}, BagSource::OTHER);
    ASSERT_TRUE(game.until([&] { return game.isOpen("MountUpResultUI"); }));
    // Both levels are shown as one rise, with the whole gain of power.
    EXPECT_EQ(game.text("MountUpResultUI/result/powercon2/poweradd2"), std::to_string(game.player.data.fight - fight));
    game.tap("MountUpResultUI/result/getreward", 1);
    EXPECT_TRUE(game.hand.find(page + "btnchange").isVisible());  // the new sword can be worn
}

TEST(SwordPool, ATapOnTheRecommendedActivityOpensIt) {
    PoolGame game;
    game.player.setLevel(30);
    game.run(0.5);
    game.open();
    game.run(1);
    int event = poolInfo().getCommendEventId();
    // Without a recommended event the taps below would prove nothing.
    ASSERT_NE(event, 0);
    EXPECT_TRUE(game.hand.find(page + "events/guideNode").isVisible());
    game.tap(page + "events/lv/inner/item1", 1);
    EXPECT_TRUE(game.isOpen("DupUI"));
}

TEST(SwordPool, ClosingTheWindowEndsItsGuide) {
    PoolGame game;
    game.player.setLevel(30);
    game.passAdvanceDup();
    GuideInfo& guide = guideInfo();
    // Puts the player into the middle of the guide, as if it had led to this window.
    guide.setGuide(true);
    guide.setCurGuideStep(GUIDE_ID::SWORDPOOL_GUIDE, 1);
    game.open();
    game.tap(page + "bottom/item1");
    game.tap("ItemAwardUI/root/foot/btn1", 5);
    ASSERT_TRUE(game.hand.find(page + "events/guideNode").isVisible());
    uiManager().closeUI(Screen::SwordPoolUI);
    EXPECT_FALSE(guide.isGuide());
}

// Follows the link of each listed event at several levels. None may answer that its feature opens
// later.
TEST(SwordPool, ListsOnlyOpenActivities) {
    for (int level : {32, 44, 50, 58}) {
        TestGame game(level);
        for (const PoolEventNow& one : poolInfo().events()) {
            goToPoolEvent(one.row->id);
            game.run(0.3);
            for (const std::string& words : game.said()) {
                EXPECT_EQ(words.find("后开启"), words.npos) << level << " " << one.row->name << ": " << words;
            }
            while (uiManager().isInAWindow()) uiManager().closeUI(uiManager().getTopUIName());
        }
    }
}

TEST(SwordPool, AsksForNoMoreDungeonsThanAreOpen) {
    constexpr int storyEvent = 3, vipEvent = 16;
    // At level 50 one story dungeon is open, at level 58 there are two. Winning each once must
    // complete the event.
    for (auto [level, stories] : {std::pair(50, 1), {58, 2}}) {
        TestGame game(level);
        for (int i = 0; i < stories; ++i) server::did(game.player, {Did::passDupKind, int(DupType::STORY)});
        game.run(0.3);
        std::map<int, PoolEventNow> events;
        for (const PoolEventNow& one : poolInfo().events()) events.emplace(one.row->id, one);
        EXPECT_EQ(events.at(storyEvent).event.buyCount, stories);
        EXPECT_EQ(events.at(storyEvent).order, PoolEventState::FINISHED);
        // With no VIP dungeon open the limit is 0, and the server leaves such events out.
        EXPECT_FALSE(events.contains(vipEvent)) << "he has no VIP level";
        // A day later, the completed story event and the closed VIP event must not be offered as
        // missed, while others are.
        game.server.skip(86400);
        game.player.ask(CS_ROMO_DATA{});
        game.run(0.3);
        EXPECT_FALSE(poolInfo().retrieval.list.empty());
        for (const PoolRetrieval& missed : poolInfo().retrieval.list) {
            EXPECT_TRUE(missed.eventId != storyEvent && missed.eventId != vipEvent) << level;
        }
    }
}

TEST(SwordPool, TheWorldBossEventCountsNoOtherBosses) {
    PoolGame game;
    constexpr int worldBoss = 1620701, eliteBoss = 1620711;
    // The elite boss comes first, so that a wrong count would show before the world boss adds its
    // own.
    for (int boss : {eliteBoss, worldBoss}) {
        server::did(game.player, {Did::fightBoss, boss});
        game.run(0.3);
        std::vector<PoolEventNow> all = poolInfo().events();
        auto* bosses = findIn(all, 6, [](const PoolEventNow& one) { return one.row->id; });
        EXPECT_EQ(bosses->event.num, boss == worldBoss ? 1 : 0);
    }
}

TEST(SwordPool, AShortListPromisesMoreUnlessExperienceWasMissed) {
    TestGame game(32);
    server::gainVipExp(game.player, 100);
    uiManager().openUI(Screen::SwordPoolUI);
    game.run(1);
    for (std::int64_t missed : {50, 0}) {
        // Sent directly instead of being worked out by the server, so that only the reaction of
        // the window is tested.
        game.player.send(SC_ROMO_RETRIEVE_DATA{.retrieveExp = missed});
        game.run(0.5);
        EXPECT_EQ(game.hand.find(page + "events/findback").isVisible(), missed > 0);
        EXPECT_EQ(game.hand.find(page + "events/more").isVisible(), missed == 0);
    }
}

TEST(SwordPool, BoughtAttemptsCountToo) {
    PoolGame game;
    server::gainVipExp(game.player, 100);
    game.player.set(UPDATE_GOLD, 1000);
    auto advance = [] {
        std::vector<PoolEventNow> all = poolInfo().events();
        return *std::ranges::find(all, 5, [](const PoolEventNow& one) { return one.row->id; });
    };
    // One win more than the 3 free attempts; it is neither counted nor rewarded.
    game.passAdvanceDup(4);
    EXPECT_EQ(advance().event.num, 3);
    EXPECT_EQ(advance().order, PoolEventState::CAN_ADD_TIMES);
    std::int64_t exp = poolInfo().getExp();
    int level = poolInfo().getLevel();
    game.player.ask(CS_DUP_ADVANCE_BUY_COUNT{});
    game.player.ask(CS_DUP_ADVANCE_BUY_COUNT{});
    game.player.ask(CS_ROMO_DATA{});
    game.run(0.3);
    // 3 free and 2 bought attempts.
    EXPECT_EQ(advance().event.buyCount, 5);
    game.passAdvanceDup();
    EXPECT_EQ(advance().event.num, 5);
    // The fifth win brings 15 experience once, since the fourth lay beyond the limit of its time.
    // If it completes a level, the remaining experience is smaller, so a higher level is accepted
    // too.
    EXPECT_TRUE(poolInfo().getExp() == exp + 15 || poolInfo().getLevel() > level);
    game.server.skip(86400);  // he hasn't used the bought attempts
    game.player.ask(CS_ROMO_DATA{});
    game.run(0.3);
    EXPECT_EQ(advance().event.buyCount, 5);
}

TEST(SwordPool, OnlyAReachedSwordCanBeWorn) {
    PoolGame game;
    game.open();
    game.tap(page + "btnchange");
    EXPECT_EQ(master().attributes().romoFigure, 34250);
    game.tap(page + "middle/right", 1);
    EXPECT_EQ(game.text(page + "nextmodel"), lang(100515, 2));  // the next sword is still to come
    EXPECT_FALSE(game.hand.find(page + "btnchange").isVisible());
    // The window offers no button for this sword, so the request is sent by hand; the server must
    // ignore it.
    game.player.ask(CS_ROMO_MODE_CHANGE{34255});
    game.run(0.3);
    EXPECT_EQ(master().attributes().romoFigure, 34250);
    game.tap(page + "middle/left", 1);
    game.hand.rush(page + "btnchange", 2);
    game.run(1);
    EXPECT_EQ(master().attributes().romoFigure, 0);  // the second tap must not put it on again
}

TEST(SwordPool, MissedExperienceCanBeBoughtBack) {
    PoolGame game;
    server::gainVipExp(game.player, 1000000);
    game.player.set(UPDATE_GOLD, 1000);
    // 2 of 3 free attempts are done, so 1 will be missing the next day.
    game.passAdvanceDup(2);
    game.server.skip(86400);
    constexpr int worldBosses = 77;
    // Reported after the change of day, so the function counts as opened today and has no missed
    // attempts.
    server::did(game.player, {Did::open, worldBosses});
    game.player.ask(CS_ROMO_DATA{});
    game.run(2);
    auto missed = [](int eventId) {
        for (const PoolRetrieval& one : poolInfo().retrieval.list) {
            if (one.eventId == eventId) return one.times;
        }
        return 0;
    };
    EXPECT_EQ(missed(5), 1);
    EXPECT_EQ(missed(4), 1);
    EXPECT_EQ(missed(6), 0) << "he couldn't fight the world's bosses yesterday";
    std::int64_t all = poolInfo().retrieval.retrieveExp, price = poolInfo().retrieval.money;

    game.open();
    game.tap(page + "events/findback");
    const std::string row = "SPFindBackUI/list/inner/item4/cell1";
    float top = game.hand.place(row).y;
    // Scrolls the list, to see below that a purchase doesn't make it jump back.
    game.hand.drag("640,300", "640,360", 2);
    game.run(1.5);
    float scrolled = game.hand.place(row).y;
    EXPECT_GT(scrolled, top);
    game.tap(row);
    game.tap("TipsUI/ui/yes");
    EXPECT_EQ(game.hand.place(row).y, scrolled);
    EXPECT_LT(poolInfo().retrieval.retrieveExp, all);
    std::int64_t paid = 1000 - game.player.data.gold;
    EXPECT_GT(paid, 0);
    // The bought experience may complete a level, whose window would catch the next tap.
    if (game.isOpen("MountUpResultUI")) game.tap("MountUpResultUI/result/getreward");
    game.tap("SPFindBackUI/findback");
    game.tap("TipsUI/ui/yes");
    EXPECT_EQ(poolInfo().retrieval.retrieveExp, 0);
    // Buying one event first and the rest later costs as much as all at once.
    EXPECT_EQ(game.player.data.gold, 1000 - price);
    game.player.ask(CS_ROMO_RETRIEVE{0});  // nothing is left to buy back
    game.run(0.3);
    EXPECT_EQ(game.player.data.gold, 1000 - price);
}

TEST(SwordPool, AFullPoolSellsNoExperience) {
    PoolGame game;
    server::gainVipExp(game.player, 1000000);
    game.server.skip(86400);
    game.run(2);
    EXPECT_GT(poolInfo().retrieval.money, 0);
    // Far more than all levels need. On reaching the last one the server sends an empty offer by
    // itself.
    game.server.command("pool 100000000");
    game.run(0.5);
    EXPECT_EQ(poolInfo().retrieval.money, 0);
    std::int64_t gold = game.player.data.gold;
    game.player.ask(CS_ROMO_RETRIEVE{0});
    game.run(0.3);
    EXPECT_EQ(game.player.data.gold, gold);
}

TEST(SwordPool, AnAlmostFullPoolSellsWhatItCanTake) {
    PoolGame game;
    server::gainVipExp(game.player, 1000000);
    game.player.set(UPDATE_GOLD, 1000);
    game.server.skip(86400);
    game.run(2);
    // The same sum as the server's: what the levels still need, less the experience already there.
    std::int64_t room = -poolInfo().getExp();
    for (int level = poolInfo().getLevel(); level < SwordPoolInfo::getMaxLv(); ++level)
        room += SwordPoolInfo::getSPConfig(level)->lv_exp;
    // Leaves room for 20, much less than a missed day would bring.
    game.server.command("pool " + std::to_string(room - 20));
    // The command doesn't reach the last level, so the server sends the new offer only when asked.
    game.player.ask(CS_ROMO_DATA{});
    game.run(0.5);
    EXPECT_EQ(poolInfo().retrieval.retrieveExp, 20);
    game.player.ask(CS_ROMO_RETRIEVE{0});
    game.run(0.3);
    EXPECT_EQ(poolInfo().getLevel(), SwordPoolInfo::getMaxLv());
    // 20 experience at a tenth of that cost 2, though the missed events together would cost more.
    EXPECT_EQ(game.player.data.gold, 998);
}

TEST(SwordPool, ALevelAboveTheTablesLastIsPresentedOnlyOnce) {
    PoolGame game;
    // A separate object, so that the level of the running game isn't touched.
    SwordPoolInfo pool;
    pool.initData({.level = 1});
    pool.initData({.level = SwordPoolInfo::getMaxLv() + 1});
    EXPECT_TRUE(std::exchange(pool.levelUp, {}));
    // The first of these packets was limited to the last level; the same one again must not look
    // like a rise from there.
    pool.initData({.level = SwordPoolInfo::getMaxLv() + 1});
    EXPECT_FALSE(pool.levelUp);
}

TEST(SwordPool, AnUnfinishedRetrievalIsNotReportedAsDone) {
    PoolGame game;
    server::gainVipExp(game.player, 1000000);
    game.player.set(UPDATE_GOLD, 1000);
    game.server.skip(86400);
    game.run(2);
    uiManager().openUI(Screen::SPFindBackUI);
    game.run(0.6);
    // The request gets no answer from here on, so the purchase isn't carried out.
    game.server.switches.silent = true;
    game.tap("SPFindBackUI/findback");
    game.tap("TipsUI/ui/yes");
    // Repeats the offer that the client already has. An arriving packet alone must not be taken
    // for a successful purchase.
    game.receive(SC_ROMO_RETRIEVE_DATA(poolInfo().retrieval));
    EXPECT_THAT(game.said(), testing::Not(testing::Contains(testing::HasSubstr("找回"))));
}
