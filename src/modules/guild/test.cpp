/*
 * Plays the guild features with client and server in one process, and checks the windows, the
 * client's guildInfo and the server's records against each other. Actions come as taps, as packets
 * that bypass the windows, or as direct calls on the server, and game.run then lets time pass so
 * that answers can arrive. The default player has no guild and can found one, while players made
 * with 35 or 60 already belong to one, which several tests make them leave first. Bots supply the
 * other members, applicants and leaders.
 */
#include "core/dialogs/TipsUI.h"
#include "core/scene/MainScene.h"
#include "core/ui/Badges.h"
#include "core/ui/EditBox.h"
#include "core/ui/Helpers.h"
#include "modules/battleScene/TestHud.h"
#include "modules/guide/GuideInterface.h"
#include "modules/guild/Guild.h"
#include "modules/guild/GuildActions.h"
#include "modules/guild/GuildInfo.h"
#include "modules/guild/GuildScreens.h"
#include "modules/guild/GuildServer.h"
#include "modules/master/Master.h"
#include "modules/task/Task.h"
#include "protocol/FriendProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "server/World.h"
#include "tests/Peer.h"
#include "tests/TempFolder.h"

#include <gmock/gmock.h>

#include <set>

using testing::Contains;
using testing::HasSubstr;

// Beginnings of paths to controls; the tests append the name of the control they want.
static const std::string noGuildPage = "GuildNoJoinWindowUI/page:page/";
static const std::string members = "GuildFrameUI/page:memberList/";

// The ranking also creates the bots' guilds, so a guild such as 天机阁 is found even if nothing has
// asked for it before.
static server::Guild& guildNamed(TestGame& game, const std::string& name) {
    for (server::Guild* guild : server::guildsByRank(game.server)) {
        if (guild->name == name) return *guild;
    }
    fail("no guild " + name);
}

static void openGuild(TestGame& game) {
    GuideInterface::setGuideLog(GUIDE_GUILD_INFO, 1);  // the guide of the first visit would take all touches
    // Which window this opens depends on membership: the founding test goes on in
    // GuildNoJoinWindowUI, the welfare test in GuildFrameUI.
    eventBus().dispatch(Event::GuildPanelOpen{});
    game.run(0.5);
}

// The line counts from 1, and so do the menu's buttons. Which buttons there are depends on the
// player's own position, so the number is looked up at each call: the third action offered has
// index 2 and thus button 3.
static void chooseAction(TestGame& game, int line, PlayerMenu action) {
    std::vector<PlayerMenu> actions = GuildUtil::getSelfPositionMenu();
    auto place = std::ranges::find(actions, action) - actions.begin() + 1;
    uiManager().openUI(Screen::GuildFrameUI, GuildDefine::TabBar::MEMBER);
    game.run(0.3);
    game.hand.tap(members + "list/inner/item" + std::to_string(line) + "/action");
    game.run(0.2);
    game.hand.tap("PlayerMenuUI/content/btnCon/" + std::to_string(place));
    game.run(0.2);
}

TEST(Guild, TheQuestLeadsIntoAGuildAndGoesOn) {
    TestHud game(30);
    ASSERT_EQ(taskInfo().getMainTaskId(), 20024);
    game.press("lefttask/task/chapter/bg");
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::GuildNoJoinWindowUI); }));
    game.run(0.5);
    game.hand.tap(noGuildPage + "right/join");
    game.run(1);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::GuildNoJoinWindowUI));
    ASSERT_TRUE(uiManager().isUIOpened(Screen::GuildFrameUI));
    EXPECT_EQ(master().attributes().guildName, "流云山庄");
    EXPECT_TRUE(taskInfo().getMainTask()->isFinish);
    game.hand.run("key back");
    // Nothing else is tapped: after the guild's window has closed, the finished quest must go on
    // by itself.
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::TaskSubmitUI); }, 60));
}

TEST(Guild, AbsenceIsRoundedToWholeMinutes) {
    TestGame game;
    GuildMemberVo member{};
    // 7190 seconds are 119.8 minutes, which round to 120 and so to 2 hours and 0 minutes.
    // Splitting off the hours first would leave 1 hour and 3590 seconds, and these would round to
    // 60 minutes.
    member.lastOnlineTime = gameClock().getServerTime().seconds - 7190;
    std::string twoHours = "2" + lang(50617) + "0" + lang(50618);  // not one hour and sixty minutes
    EXPECT_EQ(GuildActions::onlineText(member), lang(100237, twoHours));
}

TEST(Guild, FromFoundingToLeaving) {
    TestHud game;
    std::int64_t gold = game.player.data.gold;
    openGuild(game);
    game.hand.tap(noGuildPage + "right/create");
    game.run(0.2);
    game.hand.tap("GuildCreateUI/create");
    EXPECT_THAT(game.said(), Contains(lang(100234)));  // the hint in the input line isn't a name
    game.hand.tap("GuildCreateUI/inputEditBox");
    // Three different reasons for a refusal: markup, a reserved word, and an invisible character
    // of zero width within the name.
    for (std::string name : {"听<b>潮", "系统", "听\u200b潮"}) {
        game.hand.tap("GuildCreateUI/inputEditBox");
        game.hand.type(name);
        game.hand.tap("GuildCreateUI/create");
        EXPECT_THAT(game.said(), Contains(lang(50132003)));
        // The window has refused the name already; sent directly, it must be refused by the server
        // as well.
        network().sendMsg(CS_CREATE_GUILD{name, CS_CREATE_GUILD::YB});
        game.run(3);
        EXPECT_FALSE(guildInfo().getHasGuild()) << name;
        // Empties the line, so that the next name isn't typed behind the refused one.
        dynamic_cast<EditBox&>(game.hand.find("GuildCreateUI/inputEditBox")).setText("");
    }
    game.hand.tap("GuildCreateUI/inputEditBox");
    game.hand.type("A B C阁");  // at most three letters and digits; spaces don't count
    game.hand.tap("GuildCreateUI/create");
    network().sendMsg(CS_CREATE_GUILD{"听潮", CS_CREATE_GUILD::YB});  // a second tap, before the answer
    game.run(0.5);
    ASSERT_TRUE(uiManager().isUIOpened(Screen::GuildFrameUI));
    // Only one founding may be paid for. If the second request had been carried out too, another
    // 50 would be gone or the guild would bear the other name.
    EXPECT_EQ(game.player.data.gold, gold - 50);
    EXPECT_EQ(server::guildOf(game.player)->name, "A B C阁");
    EXPECT_EQ(server::guildOf(game.player)->level, 2);
    uiManager().openUI(Screen::GuildFrameUI, GuildDefine::TabBar::MEMBER);
    game.hand.tap(members + "manage");
    game.hand.run("key back");  // closes only the small menu
    EXPECT_FALSE(game.hand.find(members + "menu").isShown());
    game.hand.tap(members + "manage");
    game.hand.tap(members + "menu/quit");
    // the text warns that the guild would be dissolved
    EXPECT_THAT(game.text("TopTipsUI/ui/rttipcontent"), HasSubstr("解散"));
    // Declines, because the rest of the test still needs the guild.
    game.hand.tap("TopTipsUI/ui/no");

    // Each command brings one applicant, so accepting all of them makes three members together
    // with the founder.
    game.server.command("guild apply");
    game.server.command("guild apply");
    game.run(0.2);
    uiManager().openUI(Screen::GuildApplyListUI);
    game.run(0.2);
    game.hand.tap("GuildApplyListUI/agreeAll");
    game.run(0.2);
    ASSERT_EQ(guildInfo().getMemberNum(), 3);

    std::vector<GuildMemberVo> all = guildInfo().getMemberList();
    chooseAction(game, 2, PlayerMenu::GuildPosition);
    game.hand.tap("GuildPositionSetUI/change");  // to the highest free position
    game.run(0.2);
    EXPECT_EQ(guildInfo().getMemberVo(all[1].id)->position, GUILD_POSITION_DEPUTYMAST);
    chooseAction(game, 3, PlayerMenu::GuildKickOut);
    EXPECT_THAT(game.text("TopTipsUI/ui/rttipcontent"), HasSubstr(all[2].name));
    game.hand.tap("TopTipsUI/ui/yes");
    game.run(0.2);
    EXPECT_EQ(guildInfo().getMemberNum(), 2);

    network().sendMsg(CS_GUILD_QUIT{});
    game.run(0.2);
    EXPECT_TRUE(guildInfo().getHasGuild());  // a master can't leave while there are other members
    server::Guild& guild = *server::guildOf(game.player);
    // Set by hand, so that the handover below has a running impeachment to end. Its sender is the
    // very member who becomes the master.
    guild.impeachment = {all[1].id, game.server.now() + 100, 1, {}};
    chooseAction(game, 2, PlayerMenu::Demise);
    game.hand.tap("TopTipsUI/ui/yes");
    game.run(0.2);
    EXPECT_EQ(guild.impeachment.senderId, PlayerId::None);
    // Now an ordinary member, he may leave although another member stays behind, which was refused
    // to him as master above.
    EXPECT_EQ(game.player.data.guildPosition, GUILD_POSITION_NORMAL);
    uiManager().openUI(Screen::GuildFrameUI, GuildDefine::TabBar::MEMBER);
    game.hand.tap(members + "manage");
    game.hand.tap(members + "menu/quit");
    game.hand.tap("TopTipsUI/ui/yes");
    game.run(0.5);
    EXPECT_EQ(master().attributes().guildName, "");
    EXPECT_FALSE(uiManager().isUIOpened(Screen::GuildFrameUI));
    EXPECT_TRUE(uiManager().isUIOpened(Screen::GuildNoJoinWindowUI));
}

TEST(Guild, NeitherRefusedNorBlackListedPlayersApply) {
    TestHud game;
    server::guildsByRank(game.server);  // gives bots their guilds
    std::vector<server::Player*> bots = game.server.bots();
    // The black-listed bot must be one without a guild. One that had a guild would hardly apply
    // anyway, and its absence would prove nothing.
    PlayerId blackListed = (*std::ranges::find_if(bots, [](auto* one) { return !server::guildOf(*one); }))->id;
    game.player.ask(CS_BLACK_ADD{blackListed});
    game.server.lively = true;
    network().sendMsg(CS_CREATE_GUILD{"听潮", CS_CREATE_GUILD::YB});
    std::set<PlayerId> unwanted{blackListed};
    // The checks fall at about 9, 22 and 46 seconds after the founding. Each time exactly one
    // application must be there, so the refused one has gone and a new one has come.
    for (double wait : {9, 13, 24}) {
        game.run(wait);
        const auto& applications = server::guildOf(game.player)->applications;
        ASSERT_EQ(applications.size(), 1u);
        // insert reports false for an id already in the set, that is for the black-listed bot or
        // one refused in an earlier round.
        EXPECT_TRUE(unwanted.insert(applications.front().id).second);
        network().sendMsg(CS_REFUSE_GUILD_APPLY{{applications.front().id}});
    }
    game.returnToTitle();
    game.logIn();  // soon enough for those who hadn't applied yet
    game.run(9);
    // How many have applied by now is left open; what counts is that none of them is unwanted.
    for (const auto& application : server::guildOf(game.player)->applications)
        EXPECT_FALSE(unwanted.contains(application.id));
}

TEST(Guild, ApplicantsComeToANewGuildEvenAfterARestart) {
    TestClient client;  // the server reads the client's data tables
    TempFolder folder;
    // Both passes use the same database. The first founds the guild and ends before anybody
    // applies; the second loads founder and guild from the file and waits for the applicants.
    for (bool isAgain : {false, true}) {
        server::Game game(folder / "players.db");
        game.lively = true;
        Peer peer(game);
        AccountId account = game.store.account("a");
        server::Player& founder =
            isAgain ? *game.find(game.store.players(account).at(0)) : *game.create(account, "青莲", SEX_MAN, 30);
        game.enter(*peer.session, founder);
        // Exactly the price of a founding.
        founder.set(UPDATE_GOLD, 50);
        if (!isAgain) founder.ask(CS_CREATE_GUILD{"听潮阁", CS_CREATE_GUILD::YB});
        // Five seconds are too few for a first application, while fifty are enough for three.
        for (int second = 0; second < (isAgain ? 50 : 5); ++second) game.pass(1);
        EXPECT_EQ(server::guildOf(founder)->applications.size(), isAgain ? 3u : 0u);
        // The second pass opens the same file, so this world has to be closed before the pass
        // ends.
        server::world(game).close(game);
    }
}

TEST(Guild, ActionsDependOnThePosition) {
    TestHud game(35);
    server::Guild& guild = *server::guildOf(game.player);
    PlayerId leader = guild.master().id;
    std::size_t before = guild.members.size();
    // An ordinary member sends what the windows wouldn't offer him: he removes the master,
    // promotes himself, hands over a leadership he doesn't have, changes the options and the
    // bulletin, donates a negative amount and impeaches a master who isn't absent. Only the
    // server's own checks can stop these.
    network().sendMsg(CS_MEMBER_DELETE{{leader}});
    network().sendMsg(CS_GUILD_MANAGER{game.player.id, GUILD_POSITION_MAST});
    network().sendMsg(CS_MASTER_DEMISE{leader});
    network().sendMsg(CS_GUILD_OPTION{GUILD_OPTION_AUTO_ACCEPT, GUILD_OPTION_OFF});
    network().sendMsg(CS_GUILD_BULLETIN{"我是帮主"});
    network().sendMsg(CS_PLAYER_DONATE{CS_PLAYER_DONATE::gold, -100});
    network().sendMsg(CS_GUILD_IMPEACH{});
    game.run(0.3);
    EXPECT_EQ(guild.members.size(), before);
    EXPECT_EQ(guild.master().id, leader);
    EXPECT_TRUE(guild.acceptsAll && guild.impeachment.senderId == PlayerId::None);
    EXPECT_NE(guild.bulletin, "我是帮主");
    // The amount from the start. Had the donation of -100 been subtracted, it would be 2988.
    EXPECT_EQ(game.player.data.gold, 2888);
}

TEST(Guild, AnEarlierAnswerLeavesTheTickForAutomaticAcceptance) {
    TestHud game;
    network().sendMsg(CS_CREATE_GUILD{"听潮", CS_CREATE_GUILD::YB});
    game.run(1);
    uiManager().openUI(Screen::GuildFrameUI, GuildDefine::TabBar::MEMBER);
    game.run(1);
    game.server.switches.slow = 1;
    // The answer to this request is on its way when the tick is set below, and it still carries
    // the old value. It must not undo the tick.
    network().sendMsg(CS_GUILD_OPTION_LIST{});
    game.run(0.1);
    game.hand.tap(members + "autoAccept");
    // Looks right after the tap and then one and two seconds later, so that the late answer falls
    // in between.
    for (int second = 0; second < 3; ++second) {
        EXPECT_TRUE(guildInfo().getAutoAccept()) << second;
        game.run(1);
    }
}

TEST(Guild, ARemovedMemberIsNotifiedOnceAndHisWindowsClose) {
    TestHud game(35);
    openGuild(game);
    uiManager().openUI(Screen::GuildDonateUI);
    game.run(2);
    std::size_t before = game.said().size();
    // The master, a bot, makes the request on the server, so the player's client learns of it only
    // through packets.
    game.server.find(server::guildOf(game.player)->master().id)->ask(CS_MEMBER_DELETE{{game.player.id}});
    game.run(0.5);
    // Several packets tell of the removal, but the player must read just one message.
    EXPECT_EQ(game.said().size(), before + 1);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::GuildDonateUI) || uiManager().isUIOpened(Screen::GuildFrameUI));
    EXPECT_EQ(std::pair(guildInfo().getLvl(), guildInfo().getMemberNum()), std::pair(0, 0));
    EXPECT_EQ(guildInfo().getSelfGuildVo().name, "");
    EXPECT_FALSE(guildInfo().hasFlagValue());
    // Inviting somebody now fails with the message that one has no guild, which shows that the
    // client's state is really cleared.
    GuildInterface::invite(FIRST_BOT);
    EXPECT_EQ(game.said().back(), "你还没有加入帮派");
}

TEST(Guild, RemovalDuringADungeonDoesntInterruptIt) {
    TestHud game(60);
    auto isListOpen = [] { return uiManager().isUIOpened(Screen::GuildNoJoinWindowUI); };
    game.server.command("dup 5000");
    ASSERT_TRUE(game.until([] { return MapTypeUtil::isInDup(); }));
    server::leaveGuild(game.player);
    game.run(3);
    // Normally the list of guilds opens for a player who has lost his guild, but in a dungeon it
    // has to wait.
    EXPECT_FALSE(isListOpen());
    server::goHome(game.player);
    game.run(10);
    uiManager().closeWindows();  // the window of the dungeons has reopened
    // The list is only postponed, not dropped: it comes once the player is home and no other
    // window is in its way.
    EXPECT_TRUE(game.until(isListOpen, 20));
}

TEST(Guild, ANewGuildIsShownOnlyOnce) {
    TestHud game(60);
    server::leaveGuild(game.player);
    game.run(3);
    game.server.command("dup 5000");
    ASSERT_TRUE(game.until([] { return MapTypeUtil::isInDup(); }));
    game.server.command("guild join");
    game.run(1);
    // The player looks at the new guild himself while still in the dungeon. That counts as shown,
    // so the window must not open again on its own at home.
    eventBus().dispatch(Event::GuildPanelOpen{});
    ASSERT_TRUE(uiManager().isUIOpened(Screen::GuildFrameUI));
    uiManager().closeWindows();
    server::goHome(game.player);
    game.run(10);
    uiManager().closeWindows();
    // Here until is expected to run out: ten seconds pass without the window.
    EXPECT_FALSE(game.until([] { return uiManager().isUIOpened(Screen::GuildFrameUI); }, 10));
}

TEST(Guild, AReconnectRefillsTheListAndClosesLostPages) {
    TestHud game(35);
    game.logIn();
    game.run(1);
    GuideInterface::setGuideLog(GUIDE_GUILD_INFO, 1);
    uiManager().openUI(Screen::GuildFrameUI, GuildDefine::TabBar::MEMBER);
    game.run(0.5);
    ASSERT_TRUE(uiManager().isUIOpened(Screen::GuildFrameUI));
    game.server.dropAll();
    game.run(0.05);
    // Without this check the removal might still reach the client by the old connection, and the
    // test would no longer be about reconnecting.
    ASSERT_FALSE(game.player.session);
    server::leaveGuild(game.player);
    // Time enough for the client to reconnect by itself and learn that it has no guild any more.
    game.run(8);
    EXPECT_FALSE(guildInfo().getHasGuild() || uiManager().isUIOpened(Screen::GuildFrameUI));

    GuildInterface::openGuildNoJoinUI();
    game.run(1);
    // The bulletin belongs to the guild selected in the list, so the same text after the reconnect
    // shows that the list was filled again with its selection.
    std::string bulletin = game.text(noGuildPage + "right/bulletin");
    EXPECT_NE(bulletin, "");
    game.reconnect();
    game.run(2);
    ASSERT_TRUE(uiManager().isUIOpened(Screen::GuildNoJoinWindowUI));
    EXPECT_EQ(game.text(noGuildPage + "right/bulletin"), bulletin);
}

TEST(Guild, AcceptanceDuringALostConnectionIsAnnouncedLater) {
    TestHud game(35);
    server::leaveGuild(game.player);
    game.logIn();
    game.run(1);
    ASSERT_FALSE(guildInfo().getHasGuild());
    game.server.dropAll();
    game.run(0.05);
    ASSERT_FALSE(game.player.session);
    // Carried out on the server while no client is connected; the client finds the guild only in
    // the data of its next login.
    game.player.ask(CS_QUICK_JOIN{});
    ASSERT_TRUE(game.until([] { return guildInfo().getHasGuild(); }));
    game.run(1);
    EXPECT_THAT(game.said(), Contains(lang(18036, master().attributes().guildName)));
}

TEST(Guild, AFoundersRedDotIsntShownToTheNextCharacter) {
    TestHud game;
    network().sendMsg(CS_CREATE_GUILD{"听潮阁", CS_CREATE_GUILD::YB});
    game.run(0.5);
    ASSERT_TRUE(badges().isOn({"guildFounded"}));
    game.returnToTitle();
    game.logIn();  // as the next character, who also leads a guild
    // Makes sure that the next character is a master too. Otherwise the red dot might be missing
    // just because of his position.
    ASSERT_EQ(master().attributes().guildPosition, GUILD_POSITION_MAST);
    EXPECT_FALSE(badges().isOn({"guildFounded"}));
}

TEST(Guild, TheGuideStartsAgainAfterALostConnection) {
    TestHud game(35);
    game.logIn();
    game.run(1);
    // The guide puts a child of this name over the windows for as long as it runs.
    auto isIntroductionShown = [] { return mainScene().uiLayer().getChild("middleLayer") != nullptr; };
    // In the first pass the connection is lost after one step, so the guide must start anew in the
    // second. There the three taps finish it, and the visit after the loop has to be without it.
    for (bool isLost : {true, false}) {
        uiManager().openUI(Screen::GuildFrameUI, GuildDefine::TabBar::INFO);
        game.run(0.5);
        ASSERT_TRUE(isIntroductionShown());
        game.hand.run("tap 100,100; wait 0.5");  // the guide's next step
        if (isLost) game.reconnect();
        else game.hand.run("tap 100,100; wait 0.5; tap 100,100");
        game.run(8);
        uiManager().closeWindows();
    }
    uiManager().openUI(Screen::GuildFrameUI, GuildDefine::TabBar::INFO);
    game.run(0.5);
    EXPECT_FALSE(isIntroductionShown());
}

TEST(Guild, TheMemberListGetsNewLevels) {
    TestHud game(35);
    ASSERT_TRUE(guildInfo().getMemberVo(game.player.id));
    game.player.gainExp(10'000'000, 0);
    // The new level must reach the list through an update of this member, as the test doesn't ask
    // for the list again.
    game.run(0.2);
    const PlayerData& own = master().attributes();
    ASSERT_GT(own.level, 35);
    EXPECT_EQ(guildInfo().getMemberVo(game.player.id)->lv, own.level);
    EXPECT_EQ(guildInfo().getMemberVo(game.player.id)->fighting, own.fight);
}

TEST(Guild, WelfareDonationSkillAndRedPacketOfADeputy) {
    TestHud game(60);
    // Goes to 18:00 of the next day: on a new day the welfare can be received, and at this hour
    // the red packet may be sent.
    game.server.skip(game.server.dayStart() + 86400 + 18 * 3600 - game.server.now());
    game.run(0.3);
    openGuild(game);
    const std::string page = "GuildFrameUI/page:guildInfo/";
    std::int64_t bindGold = game.player.data.bindGold, fight = game.player.data.fight;
    game.hand.tap(page + "welfare");
    game.run(0.2);
    EXPECT_EQ(game.player.data.bindGold, bindGold + 300);
    game.run(1);
    // Closed, so that the award doesn't cover the windows that follow.
    uiManager().closeUI("ShowAwardUI");

    std::int64_t donate = game.player.data.guildDonate;
    uiManager().openUI(Screen::GuildDonateUI);
    game.run(0.2);
    game.hand.tap("GuildDonateUI/donate");  // donates what the player has received as welfare
    game.run(0.2);
    // The 300 of bindGold from the welfare give 30, a tenth. Gold counts in full, as
    // LargeGoldDonationsAreAccepted shows.
    EXPECT_EQ(game.player.data.guildDonate, donate + 30);
    uiManager().closeUI(Screen::GuildDonateUI);

    uiManager().openUI(Screen::GuildSkillUI);
    game.run(0.2);
    game.hand.tap("GuildSkillUI/upgrade/levelUp");
    game.run(0.2);
    EXPECT_EQ(game.player.data.fight, fight + 130);
    uiManager().closeUI(Screen::GuildSkillUI);

    uiManager().openUI(Screen::GuildRedpacketUI);
    game.run(0.2);
    std::int64_t listed = 0;
    // The pot on the server must equal the sum of the donations that the client lists for today.
    for (const GuildMemberVo& member : guildInfo().getTodayDonateMemberList()) listed += member.todayContribute;
    EXPECT_EQ(server::guildOf(game.player)->pot.donated, listed);
    game.hand.tap("GuildRedpacketUI/send");
    game.run(0.2);
    EXPECT_TRUE(server::guildOf(game.player)->pot.isSent);
}

TEST(Guild, TheRedPacketWaitsForItsHours) {
    TestHud game(60);
    // 11 * 3600 + 3590 seconds after midnight is 11:59:50. The first tap comes about a second
    // later and is too early; after 15 more seconds it is past 12:00.
    game.server.skip(game.server.dayStart() + 86400 + 11 * 3600 + 3590 - game.server.now());
    game.run(0.3);
    openGuild(game);
    uiManager().openUI(Screen::GuildRedpacketUI);
    game.run(0.2);
    game.hand.tap("GuildRedpacketUI/send");
    EXPECT_EQ(game.said().back(), lang(120018));
    game.run(15);
    game.hand.tap("GuildRedpacketUI/send");
    EXPECT_EQ(game.said().back(), lang(50132027));  // the hours have begun, but the red packet is empty
}

TEST(Guild, BotLeadersSendTheFilledRedPacket) {
    TestHud game(35);
    game.server.lively = true;
    game.server.skip(game.server.dayStart() + 86400 + 21 * 3600 - game.server.now());
    // Looks the guild up at each call, so that a new day has already emptied the pot before it is
    // read.
    auto pot = [&]() -> server::GuildPot& { return server::guildOf(game.player)->pot; };
    game.run(1);
    EXPECT_FALSE(pot().isSent) << "it may still grow";
    // Filled by hand; now a leader should send it within about a minute.
    pot().donated = 200;
    game.run(61);
    EXPECT_TRUE(pot().isSent);
    // It was about 21:01, so this leads to about 21:41 on the following day, with a new pot.
    // Nobody fills it by hand this time, yet at this late hour it must be sent as it is.
    game.server.skip(86400 + 2400);
    game.run(1);
    EXPECT_TRUE(pot().isSent) << "as full as it has become";
}

TEST(Guild, AFullGuildSaysSo) {
    TestHud game(60);
    server::leaveGuild(game.player);
    // The guild is filled up with blank entries, since only their number matters for this refusal.
    server::Guild& guild = guildNamed(game, "天机阁");
    while (!guild.isFull()) guild.members.push_back({});
    network().sendMsg(CS_PLAYER_APPLY{guild.id});
    game.run(0.1);
    EXPECT_EQ(game.said().back(), "帮派人数已满");
}

TEST(Guild, ATickWithoutAConnectionIsntMadeUpFor) {
    TestHud game;
    game.logIn();
    network().sendMsg(CS_CREATE_GUILD{"听潮", CS_CREATE_GUILD::YB});
    game.run(1);
    uiManager().openUI(Screen::GuildFrameUI, GuildDefine::TabBar::MEMBER);
    game.run(1);
    // Keeps the client from reconnecting at once, so that the tap surely falls into the time
    // without a connection.
    game.reachable = false;
    game.server.dropAll();
    ASSERT_TRUE(game.until([] { return !network().isEnterGame; }));
    game.hand.tap(members + "autoAccept");
    game.reachable = true;
    ASSERT_TRUE(game.until([] { return network().isLoginDataComplete(); }, 30));
    EXPECT_FALSE(guildInfo().getAutoAccept()) << "the player was told to try again";
    // Client and server must agree afterwards: the tick isn't kept and then sent after the login.
    EXPECT_FALSE(guildNamed(game, "听潮").acceptsAll);
}

TEST(Guild, ASecondApplicationIsntOffered) {
    TestHud game(60);
    server::leaveGuild(game.player);
    game.run(0.1);
    uiManager().openUI(Screen::GuildNoJoinWindowUI);
    game.run(0.5);
    game.hand.tap("GuildNoJoinWindowUI/page:page/list/inner/item3/action");
    std::string name = game.text("GuildControlUI/ui/guildName");
    // Otherwise the guild would take the player in at once, and there would be no pending
    // application to show. The name is read from the window, because the ranking decides which
    // guild is on the third line.
    guildNamed(game, name).acceptsAll = false;
    game.hand.tap("GuildControlUI/ui/apply");
    game.run(0.2);
    EXPECT_EQ(game.said().back(), "申请已送往" + name);
    EXPECT_EQ(dynamic_cast<Button&>(game.hand.find("GuildControlUI/ui/apply")).getState(), "disable");
}

TEST(Guild, AnAbsentMasterIsImpeached) {
    TestHud game(30);
    // Joined directly on the server, since this test needs a guild whose master is away.
    server::enterGuild(game.player, guildNamed(game, "天机阁"));
    openGuild(game);
    uiManager().openUI(Screen::GuildFrameUI, GuildDefine::TabBar::MEMBER);
    game.run(0.3);
    game.hand.tap(members + "manage");
    game.hand.tap(members + "menu/impeach");
    game.run(0.2);
    game.hand.tap("GuildImpeachUI/impeach");
    game.run(5);
    EXPECT_EQ(game.player.data.guildPosition, GUILD_POSITION_MAST);
    EXPECT_EQ(guildInfo().getSelfGuildVo().mastId, game.player.id);

    // Now the player is the master, and can't impeach himself.
    EXPECT_EQ(dynamic_cast<Button&>(game.hand.find(members + "menu/impeach")).getState(), "disable");
    game.hand.tap(members + "menu/impeach");
    EXPECT_EQ(game.said().back(), lang(100238));
}

TEST(Guild, AMembersImpeachmentOfTheMasterShowsARedDot) {
    TestHud game(60);
    game.run(1);
    // Checked beforehand, so that the dot can only come from the command below.
    EXPECT_FALSE(badges().isOn({"guildImpeach"}));
    game.server.command("guild impeach");
    game.run(0.3);
    EXPECT_TRUE(badges().isOn({"guildImpeach"}));
}

TEST(Guild, TheSkillsWindowLeadsToTheGuildsDungeon) {
    TestHud game(60);
    uiManager().openUI(Screen::GuildSkillUI);
    game.run(0.2);
    game.hand.tap("GuildSkillUI/upgrade/plus");
    game.run(0.5);
    DisplayObject& links = game.hand.find("TipsUI/ui/rttipcontent");
    // The link is a piece of text without a path of its own, so it is tapped by its place: the
    // middle of the width and 12 above the lower edge, where the last line is. Taps need whole
    // screen coordinates, hence the conversion.
    Vec2 last = links.convertToWorldSpace({links.getContentSize().width / 2, 12});
    game.hand.tap(std::to_string(int(last.x)) + "," + std::to_string(int(last.y)));
    game.run(0.5);
    const std::string page = "GuildDupUI/";
    game.hand.tap(page + "passInfo/cheer");
    game.run(0.3);
    EXPECT_THAT(game.text(page + "passInfo/cheerNumInfo"), HasSubstr("1"));
    game.hand.tap(page + "guildDupList/page/item1/fight");
    EXPECT_TRUE(game.until([] { return MapTypeUtil::isInGuildDup(); }));
    // Entering the dungeon must close the window from which it was started.
    EXPECT_FALSE(uiManager().isUIOpened("GuildDupUI"));
}

// The guide also works for players who join a guild later than the story suggests.
TEST(Guild, TheGuideOfTheFirstVisitHasThreeSteps) {
    TestHud game(60);
    eventBus().dispatch(Event::GuildPanelOpen{});
    game.run(1);
    auto lit = [] { return mainScene().uiLayer().getChild("middleLayer"); };
    // Collects where each step points. Three different values of x prove that every tap led to a
    // new step instead of repeating one.
    std::set<float> places;
    for (int step = 1; step <= 3; ++step) {
        ASSERT_TRUE(lit()) << "at step " << step;
        places.insert(lit()->getPosition().x);
        game.hand.tap("100,450");
        game.run(0.2);
    }
    EXPECT_FALSE(lit());
    EXPECT_EQ(places.size(), 3u);
}

TEST(Guild, OnlyTheServersNumberIsRemovedFromNames) {
    // Only an s at the very beginning, followed by digits and then a dot or an underscore, is cut
    // off. So s12.李白 becomes 李白, whereas s7哥哥 has no separator and Boss12a doesn't begin with s,
    // and both stay whole.
    const std::pair<const char*, const char*> names[] = {
        {"s12.李白", "李白"}, {"s3_Anna", "Anna"}, {"Boss12a", "Boss12a"}, {"s12a", "s12a"}, {"s1", "s1"}, {"", ""},
        {"s1mple", "s1mple"}, {"s7哥哥", "s7哥哥"}};
    for (auto [told, shown] : names) EXPECT_EQ(GuildUtil::delNameS(told), shown);
}

TEST(Guild, TheNextCharacterIsNotShownTheLastOnesWelfare) {
    TestGame game(60);
    // The server doesn't answer, so the request for the welfare is still open when the character
    // changes.
    game.server.switches.silent = true;
    guildInfo().requestWelfare();
    guildInfo().reset();
    // This packet says that the welfare has been received, but it is about the next character and
    // must not pass for the answer to the open request.
    game.receive(SC_PLAYER_GUILD{{.id = game.player.data.guildId, .lv = 3, .isGetedWelfare = 1}});
    EXPECT_FALSE(uiManager().isUIOpened("ShowAwardUI"));
}

TEST(Guild, LargeGoldDonationsAreAccepted) {
    TestGame game(60);
    constexpr std::int64_t fortune = 3'000'000;
    game.player.set(UPDATE_GOLD, fortune);
    std::int64_t before = game.player.data.guildDonate;
    game.player.ask(CS_PLAYER_DONATE{CS_PLAYER_DONATE::gold, fortune});
    // The whole amount is taken in one donation and credited one for one.
    EXPECT_EQ(game.player.data.gold, 0);
    EXPECT_EQ(game.player.data.guildDonate, before + fortune);
}
