/*
 * Plays through the union windows as a user would and checks both the screen and the player's data
 * behind it. Each test starts its own TestHud with a fresh player, taps elements by their path,
 * and lets time run so that the answers of the server arrive before the checks. Server commands
 * and direct calls stand in for what would take too long, such as passing days or winning cities.
 */
#include "core/ui/Badges.h"
#include "core/utils/Lang.h"
#include "modules/battleScene/TestHud.h"
#include "modules/master/Master.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/union/UnionDefine.h"
#include "modules/union/UnionInfo.h"
#include "modules/union/UnionServer.h"
#include "protocol/ChatProtocol.h"
#include "protocol/MailProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "server/Deeds.h"

#include <gmock/gmock.h>

using namespace Union;

TEST(UnionWindows, TalentsAreLearntUnlockOthersAndCanBeReset) {
    TestHud game(60);
    game.press("bottomright/switch");
    game.run(1);
    game.press("bottomright/entry/union");
    game.run(1);
    game.hand.tap("UnionUI/left/tabList/inner/item4");
    game.run(1);
    const std::string page = "UnionUI/page:talent/", talents = page + "talentView/inner/";
    std::int64_t points = game.player.data.talent;
    // Leaves enough points for the upgrade below.
    ASSERT_GT(points, 3);
    EXPECT_EQ(game.text(talents + "talent1/level"), "3/3");
    game.hand.tap(talents + "talent4");  // available since the first talent is learnt
    std::int64_t power = game.player.data.fight;
    game.hand.tap(page + "bottom/btnUpgrade");
    game.run(1);
    EXPECT_EQ(game.text(talents + "talent4/level"), "1/3");
    // One level costs one point and raises the player's strength.
    EXPECT_EQ(game.player.data.talent, points - 1);
    EXPECT_GT(game.player.data.fight, power);

    game.hand.tap(talents + "talent8");  // needs two other talents first
    game.hand.tap(page + "bottom/btnUpgrade");
    game.run(0.5);
    // The upgrade is refused with a message, so the points stay as they were.
    EXPECT_EQ(game.said().back(), lang(134117));

    game.player.set(UPDATE_GOLD, 60);
    game.run(0.6);
    game.hand.tap(page + "bottom/btnReset");
    game.run(0.5);
    game.hand.tap("TipsUI/ui/yes");
    game.run(0.5);
    // The reset gives back the 3 points of talent1 and the 1 just spent on talent4: points - 1 + 4
    // = points + 3.
    EXPECT_EQ(game.player.data.talent, points + 3);
    // 50 of the 60 gold are the price of the reset.
    EXPECT_EQ(game.player.data.gold, 10);
    EXPECT_EQ(game.text(talents + "talent1/level"), "0/3");
}

TEST(UnionWindows, EnoughPrestigeAllowsAPromotion) {
    TestHud game(60);
    int rank = unionInfo().militaryLv;
    openUnionUI("military");
    game.run(0.6);
    game.hand.tap("UnionUI/page:military/btnUpgrade");
    game.run(0.5);
    // Without enough prestige the button only brings a message, and the badge stays off.
    EXPECT_EQ(game.said().back(), lang(134066));
    EXPECT_FALSE(badges().isOn({"military"}));

    // Enough for one promotion but not for a second, as the badge has to go off again afterwards.
    game.player.set(UPDATE_PRESTIGE, 1500);
    game.run(0.6);
    EXPECT_TRUE(badges().isOn({"military"}));
    std::int64_t points = game.player.data.talent;
    game.hand.tap("UnionUI/page:military/btnUpgrade");
    game.run(0.7);
    EXPECT_EQ(unionInfo().militaryLv, rank + 1);
    EXPECT_GT(game.player.data.talent, points);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::UnionMilitaryResultUI));
    EXPECT_FALSE(badges().isOn({"military"}));
    // Nobody taps the result window; it has to close by itself within this time.
    game.run(11);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::UnionMilitaryResultUI));
}

TEST(UnionWindows, FromTheMapIntoTheWarAndItsTasks) {
    TestHud game(60);
    openUnionUI("battle");
    game.run(0.6);
    game.hand.tap("UnionUI/page:battle/bottom/btnGo");
    // The same number as textNotOpen of the war's server: the button works only while the battle
    // is running.
    EXPECT_EQ(game.said().back(), lang(134114));
    game.begin(ACTIVITY_ID::UNION_BATTLE);
    game.run(0.5);
    game.hand.tap("UnionUI/page:battle/bottom/btnGo");
    game.run(3);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::UnionUI));
    ASSERT_TRUE(uiManager().isUIOpened(Screen::UnionBattleHelpUI));  // the rules are shown the first time
    game.hand.tap("UnionBattleHelpUI/ui/btnClose");
    game.run(1);

    // The war begins in the faction's home, so any other map shows that the task has led the
    // player out.
    int home = master().getCurMapId();
    game.hand.tap("UnionBattleTrackUI/unionTask");
    game.run(1.5);
    game.hand.tap("UnionTaskWindowUI/page:page/right/personal/personallist/inner/item1/btnGo");
    EXPECT_FALSE(uiManager().isUIOpened(Screen::UnionTaskWindowUI));
    ASSERT_TRUE(game.until([&] { return master().getCurMapId() != home; }, 40));

    // A task asks for three killed enemies.
    game.run(8);
    // The wait before this is longer than the 6 seconds after which bringEnemies sends enemies
    // into a city, so there is somebody to slay.
    game.server.command("slay");
    game.run(1);
    EXPECT_GT(unionInfo().integral, 0);
    std::int64_t gold = game.player.data.bindGold;
    game.hand.tap("UnionBattleTrackUI/unionTask");
    game.run(1.5);
    game.hand.tap("UnionTaskWindowUI/page:page/right/personal/personallist/inner/item1/btnGet");
    // Asks for the same award a second time, past the window. The gold may still rise by only 100.
    network().sendMsg(CS_GVG_DRAW_AWARD{GvgAwardKind::personalTask, 1});
    game.run(0.5);
    EXPECT_EQ(game.player.data.bindGold, gold + 100);

    uiManager().openUI(Screen::UnionRankHallUI, "");
    game.run(1);
    // The score in the ranking window must agree with the one the client holds for the player.
    EXPECT_EQ(game.text("UnionRankHallUI/page:benzhou/myrank/score"), std::to_string(unionInfo().integral));
}

TEST(UnionWindows, RulesThatOpenAutomaticallyAlsoClose) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::UNION_BATTLE);
    game.run(0.5);
    Union::reqEnterUnionBattle();
    auto areOpen = [] { return uiManager().isUIOpened(Screen::UnionBattleHelpUI); };
    ASSERT_TRUE(game.until(areOpen, 10));
    // Nothing is tapped here, so the window must close on its own within 12 seconds.
    EXPECT_TRUE(game.until([&] { return !areOpen(); }, 12));
}

TEST(UnionWindows, UnclaimedAwardsAreMailedTheNextDay) {
    TestHud game(60);
    constexpr int wordsInTheChannel = 6;  // the task to write in the faction's channel
    // Looks the task up each time, as the list may have been replaced since the last look.
    auto progress = [&] {
        const std::vector<GvgPersonalTask>& tasks = unionInfo().personlTaskArr;
        return std::ranges::find(tasks, wordsInTheChannel, &GvgPersonalTask::id)->progress;
    };
    did(game.player, {server::Did::chat, int(ServerChannel::faction)});
    game.run(0.5);
    EXPECT_EQ(progress(), 1);
    // 86400 seconds are one day. The task starts again from 0, and its unclaimed award arrives as
    // a single mail.
    game.server.command("skip 86400");
    game.run(1);
    EXPECT_EQ(progress(), 0);
    EXPECT_EQ(game.mailed(50160021).size(), 1u);
}

TEST(UnionWindows, UnclaimedCityAwardsAreMailed) {
    TestHud game(60);
    game.run(0.5);
    for (std::size_t days = 0; days < 3; ++days) {
        // One mail for each day that has passed: 0 at the start, then 1, then 2.
        EXPECT_EQ(game.mailed(50160025).size(), days);
        game.server.command("skip 86400");
        game.run(1);
    }
}

TEST(UnionWindows, ACityWonDuringTheDayIsNotOwedAfterANewLogin) {
    constexpr int textMail = 50160025, freeCity = 10305;
    TestHud game(60);
    // With no city in any faction's hands, only what was already due can still be mailed.
    for (int map : server::warMaps()) server::setOwner(game.server, map, UNION_NONE);
    game.server.command("skip 86400");
    game.run(1);
    // Taken as the base instead of 0, since the first day may have brought a mail for cities held
    // before.
    const std::size_t mailsOfTheFirstDay = game.mailed(textMail).size();
    // The city is won in the middle of the day, and noting the due cities after that must not add
    // it.
    server::setOwner(game.server, freeCity, int(game.player.data.unionId));
    server::noteDueCities(game.player);  // as each login does
    game.server.command("skip 86400");
    game.run(1);
    EXPECT_EQ(game.mailed(textMail).size(), mailsOfTheFirstDay);
}

TEST(UnionWindows, TheWeeksPlaceIsPaidWhenThePlayerReturns) {
    // After one week the battle's week is the last one; after three, empty weeks lie in between.
    for (int weeksAway : {1, 3}) {
        TestHud game(60);
        did(game.player, {server::Did::warScore, 0, 100});
        server::updateScoreAwards(game.player);
        game.server.command("skip " + std::to_string(weeksAway * 7 * 86400));
        game.run(1);
        // The place is paid exactly once, however long the player was away.
        EXPECT_EQ(game.mailed(50160023).size(), 1u);
        // The 100 points count as last week's only after one week. After three, last week had no
        // points.
        EXPECT_EQ(unionInfo().scoreInfo.lastWeekScore, weeksAway == 1 ? 100 : 0);
    }
}
