/*
 * Plays the hall of rewards from both ends: a test drives the client by taps or raw requests,
 * reports deeds to the server in the same process, and then checks what the player owns, what was
 * mailed and what the page shows. The fixture Welfare holds the running game, and its helpers hide
 * much of the waiting. Time is skipped rather than waited for, since sign-in, online awards,
 * stamina and retrieval all depend on the server's clock. The game has to run after a request
 * before its result is read, as answers arrive only then.
 */
#include "config/DupRow.h"
#include "config/ItemRow.h"
#include "config/TaskDefine.h"
#include "config/TaskRow.h"
#include "core/SystemEvents.h"
#include "core/scene/MainScene.h"
#include "core/utils/Lang.h"
#include "modules/CrossServerArena/CrossServerArenaInfo.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/chat/mail/MailInfo.h"
#include "modules/dup/Dup.h"
#include "modules/dup/DupDefine.h"
#include "modules/equip/EquipServer.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Bag.h"
#include "modules/mount/MountDefine.h"
#include "modules/mount/MountServer.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/settings/Settings.h"
#include "modules/sevendaylogin/SevendayLoginInfo.h"
#include "modules/welfareHall/WelfareHallInfo.h"
#include "protocol/SystemProtocol.h"
#include "protocol/TaskProtocol.h"
#include "protocol/WelfareHallProtocol.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "server/Deeds.h"

#include <set>

namespace {

struct Welfare : testing::Test {
    TestHud game;
    Hand& hand = game.hand;

    // Runs on for a little over a second after the jump, so that what the client checks once a
    // second has had its turn.
    void skip(std::int64_t seconds) {
        game.server.command("skip " + std::to_string(seconds));
        game.run(1.2);
    }
    void open(const char* page) {
        WelfareHall::openWelfareHallUI(page);
        game.run(0.5);
    }
    // The hall must be open, as the window is dereferenced. Pages without a tab are left out, and
    // each entry ends in a space, so the expected strings do too.
    std::string tabs() {  // a star means something to take, brackets the selected tab
        std::string all;
        auto& window = *uiManager().opened<FrameOfOpenActivity>();
        for (const TabInfo& tab : welfarePages().tabs()) {
            if (!tab.hasTab) continue;
            bool chosen = window.getSelectedTabKey() == tab.key;
            all += (chosen ? "[" : "") + tab.name + (tab.isRed() ? "*" : "") + (chosen ? "] " : " ");
        }
        return all;
    }
    bool shows(const std::string& path) { return hand.find(path).isShown(); }
    int flying() { return mainScene().uiEffectLayer().getChildrenCount(); }
    std::int64_t boundGold() { return game.player.data.bindGold; }  // items that give bound gold are used at once
    std::int64_t count(int itemTId) { return server::countItem(game.player, itemTId); }
    // The sum comes first: the server reacts to the deed by reading what was paid today.
    void recharge() {
        game.player.add(UPDATE_PAY_TODAY, 60);
        server::did(game.player, {server::Did::recharge, 0, 60});
        game.run(0.1);
    }
};

}

// The server carries out the claim but its answer is lost. The client must then still offer the
// award, and the repeated claim must bring it up to date without paying again.
TEST_F(Welfare, AClaimWithALostAnswerCanBeRepeated) {
    struct {
        Call<void()> claim;
        Call<bool()> isReady;
    } claims[] = {{[] { network().sendMsg(CS_GET_MONTH_AWARD{SignInAward::day}); },
                   [] { return welfareInfo().monthAwardInfo.checkSignNewAwardExist(); }},
                  {[] { network().sendMsg(CS_7DAYS_GETAWARD{1}); }, [] { return sevenDays().checkHasAwardCanGet(); }}};
    for (const auto& each : claims) {
        ASSERT_TRUE(each.isReady());
        game.server.switches.silent = true;
        each.claim();
        game.run(0.2);
        game.server.switches.silent = false;
        game.receive(SC_SYS_PING{gameClock().getServerTime().seconds});  // tells the client that no answer will come
        // Counted after the first claim was carried out, so an equal count below means that the
        // repeat paid nothing.
        std::int64_t stones = count(7170001);
        EXPECT_TRUE(each.isReady());
        each.claim();
        game.run(0.2);
        EXPECT_FALSE(each.isReady());
        EXPECT_EQ(count(7170001), stones);
    }
}

TEST_F(Welfare, SigningInPaysOpensChestsAndIsRepeatedAfterARecharge) {
    game.press("topright/activity/classify");  // the row of buttons is full, so the hall's button is in this list
    hand.run("wait 0.5; tap RightupClassifyActivityUI/content/welfare; wait 0.5");
    EXPECT_EQ(tabs(), "游戏公告 月卡 [每日签到*] 在线奖励 体力赠送 离线挂机 资源找回 礼包兑换 ");
    std::int64_t stones = count(7170001);
    hand.tap("page:signIn/signList/inner/item1/unit1/get");
    game.run(0.1);
    EXPECT_EQ(count(7170001), stones + 10);
    EXPECT_EQ(flying(), 1);
    EXPECT_TRUE(mainScene().getChild("_bagIcon"));  // a copy of the bag's icon, because the window hides the real one
    game.run(3);
    EXPECT_FALSE(mainScene().getChild("_bagIcon"));
    EXPECT_EQ(tabs(), "游戏公告 月卡 [每日签到] 在线奖励 体力赠送 离线挂机 资源找回 礼包兑换 ");
    EXPECT_TRUE(shows("page:signIn/signList/inner/item1/unit2/txtTomorrow"));

    // Before a recharge the second award only leads to a question, which is declined here. The
    // total of 20 below, 10 for each award, shows that this paid nothing.
    hand.tap("page:signIn/signList/inner/item1/unit1/getTwice");
    hand.tap("TipsUI/ui/no");
    recharge();
    hand.run("tap page:signIn/signList/inner/item1/unit1/getTwice; wait 0.1");
    EXPECT_EQ(count(7170001), stones + 20);
    EXPECT_TRUE(shows("page:signIn/signList/inner/item1/unit1/imgGeted"));

    for (const char* cell : {"unit2", "unit3"}) {
        skip(86400);
        hand.run("tap page:signIn/signList/inner/item1/" + std::string(cell) + "/get; wait 0.1");
    }
    std::int64_t before = boundGold();
    // Both passes expect the same sum: the first tap adds 200, the second nothing. The window with
    // the contents is closed so that the next tap can reach the chest.
    for (int press : {1, 2}) {  // the second tap only shows the chest's contents
        hand.run("tap page:signIn/top/stageAward/treasureChest1/treasure; wait 0.3");
        EXPECT_EQ(boundGold(), before + 200) << press;
        uiManager().closeUI("ItemAwardUI");
    }
}

TEST_F(Welfare, TheLastDayOfAMonthShowsNoAwardForTomorrow) {
    constexpr int noon = 12 * 3600;
    engine::DateTime now = gameClock().dateTime(game.server.now());
    // Day 0 of the next month is the last day of this one, as May 0 is April 30. Adding noon and
    // subtracting the present gives the seconds to skip.
    skip(gameClock().time({now.year, now.month + 1, 0}) + noon - game.server.now());
    open("signIn");
    hand.tap("page:signIn/signList/inner/item1/unit1/get");
    game.run(0.1);
    EXPECT_TRUE(shows("page:signIn/signList/inner/item1/unit1/getTwice"));
    EXPECT_FALSE(shows("page:signIn/signList/inner/item1/unit2/txtTomorrow"));
}

// After 365 days the month is the same and only the year differs, so this fails if updatedSignIn
// compares months alone.
TEST_F(Welfare, TheSameMonthOfAnotherYearStartsFromZero) {
    network().sendMsg(CS_GET_MONTH_AWARD{SignInAward::day});
    game.run(0.2);
    EXPECT_EQ(welfareInfo().monthAwardInfo.totalDay, 1);
    skip(365 * 24 * 3600);
    EXPECT_EQ(welfareInfo().monthAwardInfo.totalDay, 0);
}

TEST_F(Welfare, AnUnopenedChestIsMailedAfterTheMonth) {
    constexpr int textMail = 50162009, days = 3;                                         // days until the first chest
    // Skipping 40 days minus today's date lands on the 9th to 12th of the next month, far enough
    // from its end for three sign-ins. From the 5th, that is 35 days.
    game.server.skip(40 * 86400 - gameClock().dateTime(game.server.now()).day * 86400);  // to about the 10th of a month
    for (int day = 0; day < days; ++day) {
        skip(86400);
        network().sendMsg(CS_GET_MONTH_AWARD{SignInAward::day});
        game.run(0.2);
    }
    EXPECT_THAT(game.mailed(textMail), testing::IsEmpty());
    skip(31 * 86400);
    EXPECT_THAT(game.mailed(textMail), testing::ElementsAre(conf::month_award_config().at(days).acc_award));
}

TEST_F(Welfare, AnUnclaimedSecondAwardIsMailedAtMidnight) {
    constexpr int textMail = 50162009;
    // Goes to the middle of a month, so that neither of the midnights below starts a new one and
    // resets the signed days.
    game.server.skip(40 * 86400 - gameClock().dateTime(game.server.now()).day * 86400);
    game.run(0.2);
    network().sendMsg(CS_GET_MONTH_AWARD{SignInAward::day});
    game.run(0.2);
    recharge();
    // The second midnight must not mail the award again: the list still holds a single mail.
    for (int day = 0; day < 2; ++day) {
        skip(86400);
        EXPECT_THAT(game.mailed(textMail), testing::ElementsAre(conf::month_award_config().at(1).pay_award));
    }
}

TEST_F(Welfare, WithoutAPageItOpensTheFirstOneWithSomethingToTake) {
    // This page is chosen because it has nothing to take; otherwise the call below could pass by
    // staying where it is.
    open("activeCode");
    EXPECT_THAT(tabs(), testing::HasSubstr("[礼包兑换]"));
    WelfareHall::openAnyWelfarePage();
    game.run(0.2);
    EXPECT_THAT(tabs(), testing::HasSubstr("[每日签到*]"));
}

TEST_F(Welfare, AnOnlineAwardIsMarkedInTimeAndMovesToTheEnd) {
    auto icon = make<Control>();
    badges().bind(*icon, {"welfare"});
    // Takes today's sign-in award first, since it would light the badge too.
    network().sendMsg(CS_GET_MONTH_AWARD{SignInAward::day});
    // The first award falls due between this skip and the next one of 20 seconds, hence no mark
    // yet and a remaining time below a minute.
    skip(285);
    std::int64_t before = boundGold();
    EXPECT_FALSE(commonUI().isRed(*icon));
    open("onlineAward");
    EXPECT_EQ(game.text("page:onlineAward/content/inner/item1/pbTime/txtOnlineTime").substr(0, 6), "00:00:");
    skip(20);
    EXPECT_TRUE(commonUI().isRed(*icon));
    hand.run("tap page:onlineAward/content/inner/item1/get; wait 0.1");
    EXPECT_EQ(boundGold(), before + 100);
    EXPECT_EQ(flying(), 2);
    // The claimed award has gone to the fourth row, and another has taken its place in the first.
    EXPECT_TRUE(shows("page:onlineAward/content/inner/item4/panFinish"));
    EXPECT_TRUE(shows("page:onlineAward/content/inner/item1/img20"));
    network().sendMsg(CS_GET_WELFARE_ONLINE{1});
    game.run(0.1);
    EXPECT_EQ(boundGold(), before + 100);
    // An hour online earns further awards that stay unclaimed, so midnight has something to mail.
    skip(3600);
    skip(86400);
    EXPECT_TRUE(shows("page:onlineAward/content/inner/item1/img5"));  // a new day begins
    const MailVo& mail = kept<MailInfo>().getMailList().front();
    EXPECT_EQ(mail.title, lang(50162007));  // with the unclaimed awards
}

TEST_F(Welfare, StaminaIsHandedOutAtItsHours) {  // it is ten o'clock
    EXPECT_FALSE(game.shows("topright/activity2/getStamina"));
    skip(2 * 3600);
    ASSERT_TRUE(game.shows("topright/activity2/getStamina"));
    int before = Dup::getMultiDupStaminaInfo()->currStamina;
    game.press("topright/activity2/getStamina");
    hand.run("wait 0.5; tap page:powerGiveOut/right/get; wait 0.2");
    EXPECT_EQ(Dup::getMultiDupStaminaInfo()->currStamina, before + 20);
    EXPECT_FALSE(shows("page:powerGiveOut/right/get"));
    EXPECT_FALSE(game.shows("topright/activity2/getStamina"));
    EXPECT_EQ(WelfareHall::getCurShowData().id, 2);
    // 10 + 2 + 11 hours make 23 o'clock, when the last hand-out of the day is over.
    skip(11 * 3600);
    EXPECT_TRUE(WelfareHall::getCurShowData().isOverToday);
}

TEST_F(Welfare, AfterALongStandbyTheCurrentHandOutIsShown) {
    skip(2 * 3600);
    ASSERT_TRUE(game.shows("topright/activity2/getStamina"));
    // Jumps from one hand-out straight into a later one, so the client must work out the current
    // one afresh instead of waiting for the old one to end. The countdown is compared as text,
    // which works because it is padded with zeros.
    skip(6 * 3600);  // it is six o'clock in the evening
    EXPECT_GT(game.text("topright/activity2/getStamina/lblStaminaTime"), "00:59");
}

TEST_F(Welfare, YesterdaysMissedAwardsCanBeRetrievedForFreeOrForGold) {
    EXPECT_FALSE(welfarePages().hasAward("resFindBack"));
    // Takes part in the answer event today, so tomorrow it isn't among the missed ones.
    server::did(game.player, {server::Did::answer, 1});
    skip(86400);
    open("resFindBack");
    EXPECT_TRUE(welfarePages().hasAward("resFindBack"));
    hand.run("tap page:resFindBack/bottom/findAllGold; wait 0.3");
    EXPECT_TRUE(uiManager().isUIOpened(Screen::ItemAwardUI));
    uiManager().closeUI(Screen::WelfareHallUI);  // as when the player travels
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ItemAwardUI));
    game.run(1);
    open("resFindBack");
    std::int64_t exp = game.player.data.exp, before = boundGold();
    hand.run("tap page:resFindBack/content/inner/item1/findFree; wait 0.3; tap ItemAwardUI/root/foot/btn1; wait 0.2");
    EXPECT_GT(game.player.data.exp, exp);
    EXPECT_EQ(boundGold(), before + 50);
    game.player.set(UPDATE_GOLD, 1000);
    hand.run("wait 1; tap page:resFindBack/bottom/findAllGold; wait 0.3; tap ItemAwardUI/root/foot/btn1; wait 0.2");
    // The five plays left cost 100 together. Not charged are the answer event, which was attended,
    // and the play just retrieved for free.
    EXPECT_EQ(game.player.data.gold, 1000 - 20 - 20 - 30 - 20 - 10);
    EXPECT_FALSE(welfarePages().hasAward("resFindBack"));
}

TEST_F(Welfare, AQuestionAboutFreeAwardsClosesWhenANewDayChangesThem) {
    skip(86400);
    open("resFindBack");
    hand.run("tap page:resFindBack/bottom/findAllFree; wait 0.3");
    ASSERT_TRUE(uiManager().isUIOpened(Screen::ItemAwardUI));
    // Today's answer removes the event from tomorrow's list, so the open question would offer
    // awards that no longer apply.
    server::did(game.player, {server::Did::answer, 1});
    skip(86400);
    game.run(1);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ItemAwardUI));
}

// Any growth line's advance dungeon counts, but a story quest isn't a daily one.
TEST_F(Welfare, OnlyAwardsOfMissedPlaysCanBeRetrieved) {
    // The ids that are shown as missed on the client; rows() also holds plays with another
    // showType, which are left out.
    auto offered = [] {
        std::set<int> plays;
        for (const ResFindBackRow& row : welfareInfo().resFindBackInfo.rows()) {
            if (row.showType == ResFindBack_Show) plays.insert(row.resId);
        }
        return plays;
    };
    constexpr int advance = 2, teamDungeons = 4, dailyQuests = 7;
    server::did(game.player, {server::Did::task, 20017});
    server::did(game.player, {server::Did::taskOfType, int(TaskType::TYPE_MAIN)});
    skip(86400);
    EXPECT_TRUE(offered().contains(advance) && offered().contains(dailyQuests));
    server::did(game.player, {server::Did::passDupKind, int(DupType::ADVANCEshenbing)});
    server::did(game.player, {server::Did::taskOfType, int(TaskType::TYPE_DAILY)});
    skip(86400);
    EXPECT_FALSE(offered().contains(advance) || offered().contains(dailyQuests));

    game.player.setLevel(50);
    network().sendMsg(CS_TASK_ACCEPT{TaskDefine::DAILY_TASK_ID});  // finished by midnight
    game.run(0.2);
    skip(86400);
    EXPECT_FALSE(offered().contains(dailyQuests));
    EXPECT_TRUE(offered().contains(teamDungeons));
    // An opening reported today makes yesterday count as closed. This deed doesn't send the lists
    // again, so the client has to ask for them.
    server::did(game.player, {server::Did::open, DupDefine::MultiPlayerDupOpen});  // it wasn't open yesterday
    game.player.ask(CS_WELFARE_RES_CONFIG{});
    game.run(0.2);
    EXPECT_FALSE(offered().contains(teamDungeons));
    // Now the opening lies one day back and the accepted quest two, so both are offered again.
    skip(86400);
    EXPECT_TRUE(offered().contains(dailyQuests) && offered().contains(teamDungeons));
}

TEST_F(Welfare, MissedAwardsOmitMaterialForACompletedLine) {
    constexpr int advance = 2, rein = 7122001;
    auto isReinOffered = [&] {
        const std::vector<ResFindBackRow>& rows = welfareInfo().resFindBackInfo.rows();
        return contains(std::ranges::find(rows, advance, &ResFindBackRow::resId)->resRewardInfo, rein, &Award::itemTId);
    };
    skip(86400);
    EXPECT_TRUE(isReinOffered());
    int last = MountDefine::kindOf(TYPE_ZQ).lastStep();
    server::setLineStep(game.player, TYPE_ZQ, last);
    // It is the reported deed that makes the server send the shortened awards.
    server::did(game.player, {server::Did::step, TYPE_ZQ, last});
    game.run(0.2);
    EXPECT_FALSE(isReinOffered());
}

TEST_F(Welfare, FourFragmentsBecomeAPieceOnce) {
    EXPECT_FALSE(welfarePages().isOpen("orangeEquipExchange"));
    skip(86400);
    // Enough for all four rows, so that only the rules about pieces can refuse an exchange.
    for (int fragment = 28010001; fragment <= 28010008; ++fragment) {
        server::giveItem(game.player, fragment, 20, BagSource::OTHER);
    }
    open("orangeEquipExchange");
    // The fourth row is tried first and must wait for the pieces of the other three.
    hand.run("tap page:orangeEquipExchange/content/inner/item4/exchange; wait 0.1");
    EXPECT_THAT(game.said(), testing::Contains(lang(84611)));
    for (int row = 1; row <= 4; ++row) {
        hand.run("tap page:orangeEquipExchange/content/inner/item" + std::to_string(row) + "/exchange; wait 0.2");
    }
    EXPECT_TRUE(shows("page:orangeEquipExchange/content/inner/item3/imgFound"));
    ASSERT_EQ(count(9022003), 1);
    EXPECT_EQ(Bag::getItemByItemTId(9022003)->step, conf::item_data().at(9022003).step);
    EXPECT_EQ(count(9088003), 1);
    EXPECT_EQ(welfareInfo().orangeEquipExchangeTimes, 0);
}

TEST_F(Welfare, FragmentsAreNotExchangedForAPieceThatThePlayerDoesNotNeed) {
    constexpr int purpleGoldCrown = 9010105, sunRing = 9088003;  // the crown is as good as the first row's
    skip(86400);
    for (int piece : {purpleGoldCrown, 9055003, 9077003, sunRing}) {
        server::wearItem(game.player, piece, 0, BagSource::OTHER);
    }
    for (int fragment = 28010001; fragment <= 28010008; ++fragment) {
        server::giveItem(game.player, fragment, 20, BagSource::OTHER);
    }
    open("orangeEquipExchange");
    EXPECT_FALSE(hasOrangeEquipExchange());
    // The page shows these rows as done, so the requests are sent directly to test the server's
    // own refusal. The count below stays at 4 because nothing was exchanged.
    for (int row : {1, 4}) {
        EXPECT_TRUE(shows("page:orangeEquipExchange/content/inner/item" + std::to_string(row) + "/imgFound"));
        network().sendMsg(CS_EXCHANGE_ITEM{row});
    }
    game.run(0.2);
    EXPECT_EQ(welfareInfo().orangeEquipExchangeTimes, 4);
}

TEST_F(Welfare, GiftCodesAreRefusedOrGiveTheirGiftOnce) {
    open("activeCode");
    // Types a code and returns what was said. Exactly one of the gift window and a message must
    // appear. Going to another page and back opens the input page anew for the next code.
    auto enter = [&](const std::string& code) {
        hand.run("tap page:activeCode/inputEditBox; type " + code + "; tap page:activeCode/ok; wait 0.2");
        EXPECT_EQ(uiManager().isUIOpened(Screen::ShowAwardUI), game.said().empty());  // the gift, or a reason
        uiManager().closeUI(Screen::ShowAwardUI);
        std::vector<std::string> said = game.said();
        game.run(3);
        open("updateNotice");
        open("activeCode");
        return said;
    };
    // The beginning of a real code doesn't pass, and it gets another refusal than the unknown code
    // below.
    EXPECT_THAT(enter("九歌"), testing::Contains(lang(25118)));
    EXPECT_THAT(enter("'OR''1'='1"), testing::Contains(lang(50162005)));
    enter("九歌永不绝");
    EXPECT_EQ(count(19010002), 1);
    EXPECT_THAT(enter("九歌永不绝"), testing::Contains(lang(50162006)));
    EXPECT_EQ(count(19010002), 1);
    // Spaces and case are ignored, so the spelling in capitals below counts as the same used code.
    enter("tian xuan");  // as a phone's keyboard spells it
    EXPECT_EQ(count(7170001), 20);
    EXPECT_THAT(enter("TIANXUAN"), testing::Contains(lang(50162006)));
}

TEST_F(Welfare, OnlyTheFirstNoticeOpensAutomatically) {
    auto opensForVersion = [&](int version) {
        game.player.send(SC_GAME_NOTICE_INFO{version, "告示", "各位少侠"});
        game.run(0.5);
        bool opened = uiManager().isUIOpened(Screen::WelfareHallUI);
        uiManager().closeUI(Screen::WelfareHallUI);
        return opened;
    };
    // Version 3 opens by itself and is remembered. Version 4 arrives in the same session and stays
    // closed, so 3 remains stored until the page is opened by hand.
    EXPECT_TRUE(opensForVersion(3));
    EXPECT_FALSE(opensForVersion(4));
    EXPECT_EQ(Settings::getSettings(SETTINGS_GAME_NOTICE_VERSION).whole(), 3);
    open("updateNotice");
    EXPECT_EQ(Settings::getSettings(SETTINGS_GAME_NOTICE_VERSION).whole(), 4);
}

TEST_F(Welfare, ANoticeAfterAReconnectDoesNotOpenTheHall) {
    // The same notice opens the hall in the test above; the disconnect before it makes the
    // difference.
    eventBus().dispatch(Event::Disconnect{});
    game.player.send(SC_GAME_NOTICE_INFO{3, "告示", "各位少侠"});
    game.run(0.5);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::WelfareHallUI));
}

TEST_F(Welfare, ANewNoticeWaitsForTheEndOfADuel) {
    game.begin(ACTIVITY_ID::CrossServerArena);
    duelInfo().isMatching = true;
    game.player.ask(CS_CROSS_1V1_MATCH{});
    ASSERT_TRUE(game.until([] { return MapTypeUtil::isInSyn1v1(); }, 20));
    ASSERT_TRUE(game.until([] { return uiManager().foreground() == Foreground::world; }, 20));  // after the countdown
    // Arrives in the middle of the duel, when the hall would cover the fight; it has to be kept
    // and shown later.
    game.player.send(SC_GAME_NOTICE_INFO{3, "告示", "各位少侠"});
    game.run(0.5);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::WelfareHallUI));
    game.server.command("slay");
    game.run(1);
    hand.tap("CrossServerArenaResultUI/resultInfo/Exit");
    game.run(4);
    uiManager().closeUI("CrossServerArenaWindowUI");  // otherwise this window would start the next search
    game.run(1);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::WelfareHallUI));
}
