/*
 * Plays the realm through its window against a test server, and checks the client's state after
 * each step. RealmGame wraps the usual moves: it opens the window, taps a city and waits for the
 * animations, or uses up all explorations with direct requests. Which cities appear is left to
 * chance, so the tests read them from the state, and refresh until the one they need is offered.
 * The later tests cover slow and lost connections, purchases and the stored gains.
 */
#include "core/Platform.h"
#include "modules/master/Master.h"
#include "modules/mijingexplore/MijingExploreInfo.h"
#include "platform/engine/Input.h"
#include "platform/engine/Store.h"
#include "protocol/PlayerProtocol.h"
#include "tests/TestWorld.h"

namespace {

const std::string screen = "MijingExploreUI/";

struct RealmGame : TestWorld {
    // Enough for the refreshes beyond the free ones and for buying explorations.
    RealmGame() { player.set(UPDATE_GOLD, 1000); }
    void open() {
        uiManager().openUI(Screen::MijingExploreUI);
        run(1.5);
    }
    void tap(const std::string& path, double thenWait = 0.5) {
        hand.tap(path);
        run(thenWait);
    }
    // Four seconds cover the effect, the server's answer, the flight to the line and the change of
    // cities. They also outlast the 1.7 seconds in which the window ignores further taps.
    void explore(int city) { tap(screen + "panelbg/citys/city" + std::to_string(city), 4); }
    // Giving up a route with two or more explored cities needs a confirmation.
    void exploreFirst() {
        int city = state().treasureList.front(), done = state().curLineIndex;
        // Mirrors the window's own rule. With done at 2, the third entry of the line is the next
        // city, and any other leads to the question.
        bool isAsked = done >= 2 && state().lineIdList.at(std::size_t(done)) != city;
        explore(city);
        if (isAsked) tap("TipsUI/ui/yes", 4);
    }
    void useUp() {
        // Fetches the current state first, since the loop below decides by it.
        player.ask(CS_MIJINGEXPLORE_INFO{});
        run(0.2);
        // The server refuses to explore while a complete route waits for its award, so that award
        // is claimed in between. The loop therefore ends with an unfinished route and no
        // exploration left.
        while (state().exploreCount > 0 || mijingInfo().isRouteComplete()) {
            if (mijingInfo().isRouteComplete()) player.ask(CS_MIJINGEXPLORE_GETFINAL{});
            else player.ask(CS_MIJINGEXPLORE_EXPLORE{state().treasureList.front()});
            run(0.2);
        }
    }
    static const MijingState& state() { return mijingInfo().state(); }
    static bool isOffered(int city) { return contains(state().treasureList, city); }
};

}

TEST(SecretRealm, ExploringALineInItsOrderOpensTheBox) {
    RealmGame game;
    game.open();
    ASSERT_EQ(RealmGame::state().treasureList.size(), 5u);
    game.explore(RealmGame::state().treasureList.front());
    ASSERT_EQ(RealmGame::state().curLineIndex, 1);
    EXPECT_EQ(mijingInfo().history().size(), 1u);
    while (!mijingInfo().isRouteComplete()) {
        int next = RealmGame::state().lineIdList.at(std::size_t(RealmGame::state().curLineIndex));
        // The server adds the next city to a draw with a chance of 70 percent, so a few refreshes
        // normally do. Each wait is long enough for the old cities to shrink and the new ones to
        // grow.
        while (!RealmGame::isOffered(next)) {
            game.player.ask(CS_MIJINGEXPLORE_REFRESH{});
            game.run(0.8);
        }
        int done = RealmGame::state().curLineIndex;
        game.explore(next);
        ASSERT_EQ(RealmGame::state().curLineIndex, done + 1);
    }
    // Read before the claim, because finalAward() gives nullptr once the route is gone.
    int award = mijingInfo().finalAward()->itemTId;
    EXPECT_FALSE(game.hand.find(screen + "refresh").isVisible());
    game.tap(screen + "panelbg/getFinalBox/getFinalBox", 3);
    EXPECT_EQ(mijingInfo().history().back().itemTid, award);
    ASSERT_TRUE(uiManager().isUIOpened("ItemAwardUI"));
    EXPECT_FALSE(game.hand.find(screen + "refresh").isVisible());  // the new cities appear after ItemAwardUI has closed
    game.run(7);
    EXPECT_TRUE(game.hand.find(screen + "refresh").isVisible());
    EXPECT_TRUE(RealmGame::state().lineIdList.empty());
}

TEST(SecretRealm, LeavingALongLineNeedsAConfirmation) {
    RealmGame game;
    game.open();
    game.explore(RealmGame::state().treasureList.front());
    while (RealmGame::state().curLineIndex < 2) {
        // One city is explored at this point, so index 1 is the next.
        int next = RealmGame::state().lineIdList.at(1);
        while (!RealmGame::isOffered(next)) {
            game.player.ask(CS_MIJINGEXPLORE_REFRESH{});
            game.run(0.8);
        }
        game.explore(next);
    }
    // A reference to the kept state, so the checks below see each update without fetching it
    // again.
    const MijingState& now = RealmGame::state();
    // At most one of the five cities is the route's next, so this search finds another.
    int stray = *std::ranges::find_if(now.treasureList, [&](int city) { return city != now.lineIdList.at(2); });
    game.explore(stray);
    EXPECT_EQ(now.curLineIndex, 2);
    game.tap("TipsUI/ui/yes", 4);
    EXPECT_EQ(now.curLineIndex, 1);
    // A route begins with the city that started it, which is now the stray one.
    EXPECT_EQ(now.lineIdList.front(), stray);
}

// On a slow connection, a second tap must not explore one of the old cities, which are still shown.
TEST(SecretRealm, OneCityIsExploredAtATime) {
    RealmGame game;
    game.open();
    std::vector<int> cities = RealmGame::state().treasureList;
    game.server.switches.slow = 8;
    game.explore(cities.at(0));
    // By now the 1.7-second block has passed, and the first exploration alone must keep this tap
    // from counting.
    game.explore(cities.at(1));
    auto isShown = [&](int place) {
        return game.hand.find(screen + "panelbg/citys/city" + std::to_string(cities.at(std::size_t(place))))
            .isVisible();
    };
    EXPECT_FALSE(isShown(0));
    EXPECT_TRUE(isShown(1));
}

TEST(SecretRealm, ACityTappedWhileItGrowsGetsItsFullSize) {
    RealmGame game;
    uiManager().openUI(Screen::MijingExploreUI);
    const std::string cities = screen + "panelbg/citys";
    DisplayObject* city = nullptr;
    ASSERT_TRUE(game.until([&] {
        // The city has to be caught between 0.2 and 0.8 of its size, so the test polls instead of
        // waiting a fixed time. The child may not exist yet, hence the check for null.
        std::string name = "city" + std::to_string(RealmGame::state().treasureList.back());
        city = dynamic_cast<Control&>(game.hand.find(cities)).getChild(name);
        return city && city->getScale() > 0.2f;
    }, 2));
    ASSERT_LT(city->getScale(), 0.8f);
    constexpr int finger = 0;
    Vec2 at = game.hand.place(cities + "/" + city->getName());
    // Pressing and releasing are separate steps, because the press is what stops the growing and
    // sets the full size.
    input().began(finger, at);
    game.run(0.05);
    input().ended(finger, at);
    game.run(0.4);
    EXPECT_EQ(city->getScale(), 1);
}

TEST(SecretRealm, AClaimWithoutAwardsEnds) {
    RealmGame game;
    game.open();
    // There is no complete route, so the server answers with the state alone. The window waits a
    // second for a pop-up and then ends the claim.
    mijingInfo().reqGetFinalAward();
    game.run(2.5);
    EXPECT_FALSE(mijingInfo().isPreFinalAward);
}

TEST(SecretRealm, ALostConnectionKeepsTheOpenWindowTheTappedCityAndTheGains) {
    RealmGame game;
    game.logIn();
    game.open();
    game.explore(RealmGame::state().treasureList.front());
    int next = RealmGame::state().treasureList.front();
    // The short wait leaves the city in the middle of being explored when the connection drops.
    game.tap(screen + "panelbg/citys/city" + std::to_string(next), 0.1);
    game.server.dropAll();
    ASSERT_TRUE(game.until([&] { return !game.player.session; }));
    EXPECT_TRUE(uiManager().isUIOpened(Screen::MijingExploreUI));
    ASSERT_TRUE(game.until([&] { return bool(game.player.session); }));
    game.run(4);
    // reset() emptied the known cities at the new login, so the window draws all of them again.
    for (int city : RealmGame::state().treasureList)
        EXPECT_TRUE(game.hand.find(screen + "panelbg/citys/city" + std::to_string(city)).isShown());
    EXPECT_GE(mijingInfo().history().size(), 1u);
}

TEST(SecretRealm, ATapWithoutExplorationsBuysOneForThatCity) {
    RealmGame game;
    game.useUp();
    game.open();
    std::int64_t gold = game.player.data.gold;
    std::size_t finds = mijingInfo().history().size();
    game.exploreFirst();
    game.tap("TipsUI2/yes", 4);
    EXPECT_EQ(game.player.data.gold, gold - RealmGame::state().exploreBuyCost);
    // Five purchases a day, less this one.
    EXPECT_EQ(RealmGame::state().exploreDayBuyCurCount, 4);
    EXPECT_EQ(mijingInfo().history().size(), finds + 1);

    // The first round has gold and gets the question to buy. It ends by taking the gold away, so
    // the second gets the offer to recharge.
    for (const char* question : {"TipsUI2", "TipsUI"}) {  // the offer to buy an exploration, or to recharge
        uiManager().closeUI(Screen::MijingExploreUI);
        game.useUp();
        game.open();
        game.exploreFirst();
        EXPECT_TRUE(uiManager().isUIOpened(question));
        // A day in seconds. The count of explorations changes, and with it the state on which the
        // open question depends.
        game.server.command("skip 86400");  // the new day has free explorations
        game.run(2);
        EXPECT_FALSE(uiManager().isUIOpened(question));
        game.player.set(UPDATE_GOLD, 0);
        game.run(0.6);
    }
}

TEST(SecretRealm, TheLastTwentyGainsAreStored) {
    RealmGame game;
    game.open();
    Event::BagAddUnit gain{MIJING_SOURCE, {1}, {{.itemTId = 8300002, .cnt = 3}}};
    for (int i = 0; i < 21; ++i) mijingInfo().onBagAddUnit(gain);
    gain.source = BagSource::OTHER;
    mijingInfo().onBagAddUnit(gain);
    EXPECT_EQ(mijingInfo().history().size(), 20u);
    // Closing the window saves the gains; the new MijingExploreInfo below reads them in its
    // constructor.
    uiManager().closeUI(Screen::MijingExploreUI);
    EXPECT_EQ(MijingExploreInfo().history().size(), 20u);
    // Three values make one pair, and the item without a number is dropped.
    store().setString("mijinghistroy", "8300001,2,8300002");
    EXPECT_EQ(MijingExploreInfo().history().size(), 1u);
}
