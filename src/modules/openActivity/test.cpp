/*
 * Plays the opening week's activities through a simulated game and checks what the client then
 * knows and shows. A test changes the server's state with deeds, commands or skipped hours, lets
 * the game run so that the client hears of it, and then reads openActivityInfo, the texts of the
 * pages or the mails. Taps go through game.hand with paths from pageOf, so they pass through the
 * pages' own buttons. A new game starts on day 1 of the week, and each skip of 24 hours moves it
 * on by one day.
 */
#include "config/AwardRow.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/utils/Lang.h"
#include "modules/chat/mail/MailInfo.h"
#include "modules/dup/DupDefine.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/Bag.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/mount/MountServer.h"
#include "modules/openActivity/OpenActivity.h"
#include "modules/openActivity/OpenActivityInfo.h"
#include "protocol/SystemProtocol.h"
#include "server/Deeds.h"
#include "tests/TestGame.h"

#include <gmock/gmock.h>
#include <set>

static std::string pageOf(const std::string& key) { return "OpenActivityUI/page:" + key + "/"; }
static const std::string firstRow = "items/inner/item1/";

// Stores the step on the server before it tells the client and reports the deed, so both speak of
// the new step. The step is set at once, without the ones between.
static void climb(TestGame& game, MountType line, int step) {
    server::setLineStep(game.player, line, step);
    server::tellLine(game.player, line);
    server::did(game.player, {server::Did::step, line, step});
    game.run(0.2);
}

TEST(OpenActivity, TheRaceIsForMountsOnTheFirstDayAndForWingsOnTheNext) {
    TestGame game;
    const StepRaceRow& race = *openActivityInfo().week().race(1);
    EXPECT_EQ(race.type, TYPE_ZQ);
    EXPECT_FALSE(openActivityPages().hasAward("peopleRushStepRank"));
    // The step equals race.stage exactly, so this also shows that the stage needn't be passed.
    climb(game, TYPE_ZQ, race.stage);
    EXPECT_TRUE(openActivityPages().hasAward("peopleRushStepRank"));
    game.hand.wait(5);  // until the celebration is over
    OpenActivity::showOpenActivity("peopleRushStepRank");
    game.hand.wait(0.5);
    game.hand.tap(pageOf("peopleRushStepRank") + "item4/award");
    game.hand.wait(0.3);
    EXPECT_FALSE(openActivityPages().hasAward("peopleRushStepRank"));
    EXPECT_EQ(Bag::getCntByItemTId(race.stage_award.front().itemTId), race.stage_award.front().cnt);
    EXPECT_NE(game.text(pageOf("peopleRushStepRank") + "item1/firstname"), "");
    game.hand.run("tap " + pageOf("peopleRushStepRank") + "item1/openrank; wait 1.5");
    EXPECT_TRUE(game.hand.find("RankMainUI/page:rank/left/gotoJingjie/jingjie3").isShown());
    uiManager().closeUI("RankMainUI");
    climb(game, TYPE_ZQ, 45);  // the open page shows the new leader
    EXPECT_EQ(game.text(pageOf("peopleRushStepRank") + "item1/firstname"), game.player.data.playerName);

    // Exactly one day crosses one midnight at whatever hour the game starts, so day 1 becomes day
    // 2 and the race changes to the next line.
    game.server.skip(24 * 3600);  // the window stays open over midnight
    game.run(0.5);
    EXPECT_EQ(openActivityInfo().week().race(openActivityInfo().getOpenOrMergeDay())->type, TYPE_XY);
    EXPECT_THAT(game.text(pageOf("peopleRushStepRank") + "top/lefttime"), testing::HasSubstr(lang(50410, 2)));
    EXPECT_EQ(openActivityInfo().isRaceAwardTaken, false);

    // The player's clock reaches the week's end before the server announces it.
    gameClock().serverTimeOffset += 6 * 24 * 3600;
    // Only the client's clock has reached day 8 (2 + 6), past the week's last day. The page is
    // still open and must still lead to the mounts.
    game.hand.tap(pageOf("peopleRushStepRank") + "item2/goto");
    EXPECT_TRUE(uiManager().isUIOpened("MountUI"));
    uiManager().closeUI("MountUI");
    game.server.skip(6 * 24 * 3600);
    game.run(0.5);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::OpenActivityUI));
    EXPECT_FALSE(FuncOpen::checkSysFuncOpen(OPENACTIVITY));
}

TEST(OpenActivity, AStagePaysWhenEnoughPlayersHaveReachedIt) {
    TestGame game;
    game.server.lively = true;
    const UpSevenDayStageRow& highest =
        openActivityInfo().week().stage(openActivityInfo().week().stagesOf(1)->stage.back());
    climb(game, TYPE_ZQ, highest.num);
    int award = highest.index.front().sort;
    EXPECT_EQ(openActivityInfo().peopleAward(award), REWARD_STATE_NO);
    // Goes to 23:00 of the same day, 13 hours on if it's 10:00, because the first day's stages
    // count only until midnight.
    game.server.skip(game.server.dayStart() + 23 * 3600 - game.server.now());
    game.run(1);
    EXPECT_EQ(openActivityInfo().peopleAward(award), REWARD_STATE_GET);
    game.server.skip(24 * 3600);  // the next day is about another growth line
    game.run(1);
    EXPECT_EQ(openActivityInfo().peopleAward(award), REWARD_STATE_NO);
}

TEST(OpenActivity, GoalsPayOnceAndMoveToTheEnd) {
    TestGame game;
    game.player.setLevel(45);
    server::did(game.player, {server::Did::level, 0, 45});
    game.run(0.2);
    OpenActivity::showOpenActivity("completereward");
    game.hand.wait(0.5);
    const TargetRow& goal = *openActivityInfo().week().targetsOf(1, CompleteRewardUI_ShowType).front();
    // ActivityCloseed is the state of a goal that is reached but not yet paid, as the claim below
    // shows. The test stops here if it isn't so, because the tap would then claim nothing.
    ASSERT_EQ(openActivityInfo().getItemActivityInfo(goal.id).status, ActivityCloseed);
    game.hand.tap(pageOf("completereward") + firstRow + "get");
    EXPECT_EQ(game.sent<CS_ACTIVITY_AWARD>().size(), 1u);
    // Sends the same claim again, past the button. The server has to pay only one of the two, or
    // the bag would hold twice the count expected below.
    network().sendMsg(CS_ACTIVITY_AWARD{goal.id});
    game.hand.wait(0.5);
    EXPECT_EQ(openActivityInfo().getItemActivityInfo(goal.id).status, ActivityAlreadGetAward);
    EXPECT_EQ(Bag::getCntByItemTId(goal.awards.front().itemTId), goal.awards.front().cnt);
    // The paid goal has left the first row, so this is another goal's button. The cast throws if
    // the path leads to something other than a Button.
    auto& toForge = dynamic_cast<Button&>(game.hand.find(pageOf("completereward") + firstRow + "goto"));
    EXPECT_TRUE(toForge.isShown());
    EXPECT_EQ(toForge.label()->getString(), "前往");  // the button opens the forge, not the recharge
}

TEST(OpenActivity, AllSweptFloorsCountButNoWavesOfTheGuildsDungeon) {
    constexpr int passTheTower = 41, passWaves = 42;  // goals of the fourth day
    TestGame game;
    game.server.skip(3 * 24 * 3600);
    // A single deed carries the eight floors as its value, so the progress has to grow by that
    // value and not by one for each deed.
    server::did(game.player, {server::Did::passDupKind, int(DupType::STRESS), 8});
    server::did(game.player, {server::Did::wave, DupDefine::Guild_DupID, 10});
    game.run(0.5);
    EXPECT_EQ(openActivityInfo().getItemActivityInfo(passTheTower).progress, 8);
    EXPECT_EQ(openActivityInfo().getItemActivityInfo(passWaves).progress, 0);
}

TEST(OpenActivity, APlayerWhoComesAfterTheWeekGetsNoMailAboutItsGoals) {
    constexpr int textLeftOver = 50147001;
    TestGame game;
    game.server.skip(10 * 24 * 3600);
    game.run(0.5);
    // The week's own end may have brought such mails already, so the last check compares with this
    // number.
    std::size_t before = game.mailed(textLeftOver).size();
    game.player.setLevel(45);
    // Created now, on day 11, with a level that meets goals of the week. The next midnight must
    // not treat them as goals left unclaimed.
    game.player.data.createTime = game.server.now();
    game.server.skip(24 * 3600);
    game.run(0.5);
    EXPECT_EQ(game.mailed(textLeftOver).size(), before);
}

TEST(OpenActivity, ALaterPlayerSeesWhenTheServersWeekEnds) {
    TestGame game;
    game.server.skip(6 * 24 * 3600);
    game.run(0.5);
    // Changes only the client's record of when the player was created, to the server's day 7. The
    // header must therefore count by the server's start and not by the player's.
    master().login().playerCreateTime = gameClock().getServerTime().seconds;
    OpenActivity::showOpenActivity("completereward");
    game.hand.wait(0.5);
    // On the last day, tomorrow's goals aren't named.
    EXPECT_EQ(game.text(pageOf("completereward") + "top/lefttime"), lang(50410, 1));
    EXPECT_THAT(game.text(pageOf("completereward") + "top/toptime"), testing::Not(testing::HasSubstr("天")));
}

TEST(OpenActivity, ARechargeEarnsAwardsAndUnclaimedOnesAreMailed) {
    TestGame game;
    game.server.command("recharge 300");
    game.run(0.2);
    EXPECT_TRUE(openActivityPages().hasAward("accPayReward") && openActivityPages().hasAward("firstPayGroup"));
    OpenActivity::showOpenActivity("accPayReward");
    game.hand.wait(0.5);
    game.hand.tap(pageOf("accPayReward") + firstRow + "get");
    game.hand.wait(0.5);
    EXPECT_EQ(openActivityInfo().chargeFeedback.awards.front().status, REWARD_STATE_GOT);
    // 300 is enough for the second award too. It's left unclaimed here so that midnight has
    // something to mail.
    EXPECT_EQ(openActivityInfo().chargeFeedback.awards.at(1).status, REWARD_STATE_GET);
    int mails = kept<MailInfo>().noReadMailNum();
    game.server.skip(24 * 3600);
    game.run(0.3);
    EXPECT_GT(kept<MailInfo>().noReadMailNum(), mails);
    EXPECT_EQ(openActivityInfo().chargeFeedback.awards.front().status, REWARD_STATE_NO);
}

// Enough players have recharged for the tier whose award is free.
TEST(OpenActivity, TheGroupBuysFreeAwardIsMailedAtMidnight) {
    constexpr int textLeftOver = 50147001;
    TestGame game;
    game.server.skip(game.server.dayStart() + 23 * 3600 - game.server.now());
    // No page is open to ask for the number of players who recharged, so the test sends the
    // request that FirstPayGroupUI sends when shown.
    network().sendMsg(CS_GO_7DAY_INFO{});
    game.run(0.5);
    const GroupBuyRow& free = *openActivityInfo().week().groupBuy(1).front();
    ASSERT_EQ(openActivityInfo().groupBuyAward(free.id), REWARD_STATE_GET);
    // From 23:00 this leads to 01:00 of the next day, past the midnight when unclaimed awards are
    // mailed.
    game.server.skip(2 * 3600);
    game.run(0.5);
    Awards earned = conf::awardsOf(free.award);
    // A mail has to exist before front() may be read. The check below only looks for the free
    // award among its contents, because the mail may carry others.
    ASSERT_EQ(game.mailed(textLeftOver).size(), 1u);
    EXPECT_THAT(game.mailed(textLeftOver).front(),
                testing::Contains(testing::Field(&Award::itemTId, earned.front().itemTId)));
}

TEST(OpenActivity, TheChosenTierOfTheGroupBuyStaysDuringUpdates) {
    TestGame game;
    game.server.command("recharge 300");
    OpenActivity::showOpenActivity("firstPayGroup");
    game.hand.wait(0.5);
    auto& last = static_cast<RadioButton&>(game.hand.find(pageOf("firstPayGroup") + "tabgroup/tab3"));
    EXPECT_FALSE(last.getSelected());
    game.hand.tap(pageOf("firstPayGroup") + "tabgroup/tab3");
    // This refreshes the page. FirstPayGroupUI would go back to a tier with an award ready if it
    // didn't remember that the player tapped one without.
    game.server.command("recharge 60");
    game.hand.wait(0.5);
    EXPECT_TRUE(last.getSelected());
}

TEST(OpenActivity, EachWorldBossCountsOnceForTheNextAward) {
    TestGame game;
    game.server.command("guild join");
    game.run(0.2);
    int before = openActivityInfo().hunt.killNum, need = openActivityInfo().hunt.steps.front().needKillNum;
    constexpr int worldBoss = 1620701, eliteBoss = 1620711, beast = 22401;
    auto kill = [&](int times, int boss = worldBoss) {
        for (; times > 0; --times) server::did(game.player, {server::Did::fightBoss, boss});
        game.run(0.2);
    };
    for (int other : {eliteBoss, beast}) kill(5, other);
    EXPECT_EQ(openActivityInfo().hunt.killNum, before);
    // Each bot reports the same boss before the player does, and all these reports together must
    // still make one kill.
    for (server::Player* comrade : game.server.bots()) server::did(*comrade, {server::Did::fightBoss, worldBoss});
    kill(1);
    EXPECT_EQ(openActivityInfo().hunt.killNum, before + 1)
        << "comrades who fight along don't make one boss into several";
    kill(need);
    EXPECT_GE(openActivityInfo().hunt.killNum, before + need);

    game.server.skip(8 * 24 * 3600);  // the hunt after the opening week has its own count
    game.run(0.5);
    before = openActivityInfo().laterHunt.killNum;
    EXPECT_LT(before, 2 * 8);
    kill(3);
    EXPECT_GE(openActivityInfo().laterHunt.killNum, before + 3);
    // at() throws for a step that has no entry. BossRankRewardUI would show such a step with an
    // empty list of awards.
    for (const KillStep& step : openActivityInfo().laterHunt.steps)
        EXPECT_FALSE(openActivityInfo().laterHunt.stepAwards.at(step.needKillNum).empty());
}

TEST(OpenActivity, TheKillsOfAllGuildsAddUpToTheHuntsTotal) {
    TestGame game;
    game.server.command("guild join");
    server::did(game.player, {server::Did::fightBoss, 1620701});
    // The checks come 5, 29 and 53 hours after the start, so the sum has to hold after at least
    // two midnights as well.
    for (int hours : {5, 24, 24}) {
        game.server.skip(hours * 3600);
        network().sendMsg(CS_KILL_WORLDBOSS_INFO{});
        network().sendMsg(CS_GET_KILLBOSS_RANK{});
        game.run(0.2);
        int sum = 0;
        for (const KillRank& guild : openActivityInfo().hunt.ranks->rankList) sum += guild.killNum;
        // killNum is thus the total of all guilds in the ranking and not the share of the player's
        // own guild.
        EXPECT_EQ(sum, openActivityInfo().hunt.killNum);
        network().sendMsg(CS_OPERA_GET_KILLBOSS_RANK{});
        game.run(0.2);
        EXPECT_EQ(openActivityInfo().laterHunt.killNum, sum) << "both hunts began on the same day";
    }
}

TEST(OpenActivity, TheHuntsRankingOpensOnlyAfterItHasArrived) {
    TestGame game;
    OpenActivity::showOpenActivity("bossRankReward");
    game.hand.wait(0.5);
    for (bool isTold : {false, true}) {
        // The assignment clears the ranking but doesn't refresh the page, so the button can still
        // be tapped and its handler has to check for itself. In the second round an empty ranking
        // is enough, because only its arrival counts.
        if (!isTold) openActivityInfo() = {};  // as before the server's first answer
        else game.receive(SC_GET_KILLBOSS_RANK{});
        game.hand.tap(pageOf("bossRankReward") + "rankfirst/openrank");
        EXPECT_EQ(uiManager().isUIOpened("SubBossRankListUI"), isTold);
    }
}

TEST(OpenActivity, ALockedLinesRankingIsReplacedByAnotherWithAReason) {
    TestGame game(24);
    game.server.skip(6 * 24 * 3600);
    game.run(0.5);
    OpenActivity::showOpenActivity("peopleRushStepRank");
    game.hand.wait(0.5);
    game.hand.run("tap " + pageOf("peopleRushStepRank") + "item1/openrank; wait 0.3");
    // A ranking has to open in spite of the lock, and the message checked below has to give the
    // reason.
    EXPECT_TRUE(uiManager().isUIOpened("RankMainUI"));
    EXPECT_THAT(game.said().back(), testing::HasSubstr("48"));
}

TEST(OpenActivity, TheDaysBestPlayersAndTheBestGuildArePaidByMail) {
    constexpr int textRace = 50147009, textHunt = 50147007, textLeftOver = 50147001;
    TestGame game;
    // Step 22 brings the award in row 3 of the first day's race. Step 45 on the second day brings
    // the one that race(2) returns.
    climb(game, TYPE_ZQ, 22);
    game.server.command("guild join");
    for (int i = 0; i < 40; ++i) server::did(game.player, {server::Did::fightBoss, 1620701});
    game.server.skip(24 * 3600);
    game.run(0.5);
    // ElementsAre demands exactly one race mail here. After the second day Contains is used,
    // because the first day's mail is still in the list.
    EXPECT_THAT(game.mailed(textRace), testing::ElementsAre(toAwards(openActivityInfo().week().race(1, 3)->award)));
    EXPECT_EQ(game.mailed(textLeftOver).size(), 1u);
    climb(game, TYPE_XY, 45);
    game.server.skip(24 * 3600);
    game.run(0.5);
    EXPECT_THAT(game.mailed(textRace), testing::Contains(toAwards(openActivityInfo().week().race(2)->award)));
    EXPECT_THAT(game.mailed(textHunt), testing::IsEmpty());

    game.server.skip(5 * 24 * 3600);
    game.run(0.5);
    EXPECT_EQ(game.mailed(textLeftOver).size(), 4u);  // with the awards of the second day and of both hunts
    Awards ofOpening = conf::awardsOf(conf::guild_boss_rank_config().at(1).award_id);
    // Both hunts are paid within this one skip, and the order of their mails doesn't matter.
    EXPECT_THAT(game.mailed(textHunt),
                testing::UnorderedElementsAre(ofOpening, openActivityInfo().laterHunt.firstGuildAward));
    std::set<std::string> letters;  // they name different hunts
    for (const MailVo& mail : kept<MailInfo>().getMailList()) {
        // Both mails share one title, so only the content can tell them apart. Equal contents
        // would fall together in the set and leave one.
        if (mail.title == lang(textHunt)) letters.insert(mail.content);
    }
    EXPECT_EQ(letters.size(), 2u);
}

TEST(OpenActivity, AMergedServerHasAWeekOfItsOwn) {
    TestGame game;
    game.server.skip(20 * 24 * 3600);
    game.run(0.2);
    EXPECT_FALSE(openActivityPages().isOpen("stepreward"));
    game.server.command("merge");
    game.run(0.2);
    EXPECT_EQ(openActivityInfo().getOpenOrMergeDay(), 1);
    EXPECT_TRUE(FuncOpen::checkSysFuncOpen(OPENACTIVITY));
    EXPECT_TRUE(openActivityPages().isOpen("stepreward") && openActivityPages().isOpen("peopleRushStepRank"));
    const TargetRow& goal = *openActivityInfo().week().targetsOf(1, StepRwardUI_ShowType).front();
    climb(game, TYPE_ZQ, goal.need);
    EXPECT_EQ(openActivityInfo().getItemActivityInfo(goal.id).status, ActivityCloseed);
    EXPECT_FALSE(openActivityInfo().isChargeFeedBackLoop());
    game.server.skip(7 * 24 * 3600);
    game.run(0.2);
    // Day 8 (1 + 7) after the merge is the first day past the merged server's own week.
    EXPECT_TRUE(openActivityInfo().isChargeFeedBackLoop()) << "recharging pays on after the week";
}

TEST(OpenActivity, TheFeedbacksKindFollowsFromItsId) {
    TestClient game;
    // The two kinds are independent: 401 is both, 100, 150 and 300 are neither, and the others are
    // just one of them.
    struct {
        int id;
        bool merged, isOfWeek, goesOn;
    } cases[] = {{99, false, false, true},  {100, false, false, false}, {101, false, true, false},
                 {401, false, true, true},  {150, true, false, false},  {250, true, true, false},
                 {300, true, false, false}, {350, true, false, true}};
    for (const auto& c : cases) {
        std::int64_t now = gameClock().getServerTime().seconds;
        // The third time is that of the merge, with 0 for a server that was never merged. It comes
        // before the feedback, so that the id is judged with the merge already known.
        game.receive(SC_SYS_DATE{now, now, c.merged ? now : 0});
        game.receive(SC_CHARGE_FEEDBACK{c.id});
        EXPECT_EQ(openActivityInfo().isChargeFeedback7(), c.isOfWeek) << c.id;
        EXPECT_EQ(openActivityInfo().isChargeFeedBackLoop(), c.goesOn) << c.id;
    }
}
