/*
 * Plays team dungeons through the client's windows while a server runs beside it in the same
 * program. The fixture opens the lobby, taps controls by their paths and lets time pass, so that
 * requests, answers and timers take their course. The bots of the server fill the teams. Results
 * are checked on both sides: what the client knows through dupInfo, and what the server holds for
 * the player and his play. Many waiting times follow from the server's delays and the lobby's
 * countdown, and must be adjusted along with them.
 */
#include "core/dialogs/TipsUI.h"
#include "core/utils/Common.h"
#include "modules/battleScene/Hud.h"
#include "modules/dup/DupLogic.h"
#include "modules/dup/TestDup.h"
#include "modules/friend/FriendInterface.h"
#include "modules/guild/GuildServer.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/settings/Settings.h"
#include "protocol/FriendProtocol.h"
#include "server/Play.h"

using namespace server;

static constexpr int hall = 6002;  // the hardest dungeon at level 60
// The lobby has two pages: `teams` lists the teams on offer, `own` shows the team the player is
// in.
static const std::string lobby = "DupMultiPlayerUI/", teams = lobby + "page:teams/", own = lobby + "page:own/";

// Reads what the client was told, not the server's list, so an answer needs time to arrive before
// this changes.
static std::size_t teamSize() { return dupInfo().multiDupTeamPlayerList.size(); }
static int stamina() { return Dup::getMultiDupStaminaInfo()->currStamina; }

// True only for a full team: two ready members of a team of three aren't enough.
static bool isTeamReady() {
    return std::ranges::count(dupInfo().multiDupTeamPlayerList, 1, &DupTeamMember::isReady) == dupTeamSize;
}

class DupTeams : public testing::Test, public TestDup {
protected:
    // The short wait lets the request and its answer pass. Tests that must look at the moment in
    // between use hand.tap directly.
    void tap(const std::string& path) {
        hand.tap(path);
        run(0.3);
    }
    void openLobby() {
        Dup::ShowDupByType(DupType::MATCH);
        run(0.3);
    }
    // The player creates a team and calls in the world's chat. The bots come only after this
    // returns, about 1.5 and 3 seconds after the call, so a test has to wait for them.
    void recruitTeam() {
        openLobby();
        tap(teams + "bottom/setup");
        tap(own + "bottom/broadcast");
        tap("dupRecruitChannelUI/recuritui/worldRecurit");
        uiManager().closeUI("dupRecruitChannelUI");
    }
};

TEST_F(DupTeams, AfterTheLobbyClosedAMessageTellsThatTheTeamIsReady) {
    recruitTeam();
    uiManager().closeUI(Screen::DupMultiPlayerUI);
    // The message can only come once the bots have joined and got ready; 60 seconds is a generous
    // limit, not the expected time.
    ASSERT_TRUE(untilOpen(Screen::TipsUI, 60));
    run(0.5);
    hand.tap("TipsUI/ui/yes");
    run(11);  // the lobby's countdown
    EXPECT_TRUE(untilInside());
}

TEST_F(DupTeams, ALeaderWhoClosesTheLobbyDuringItsCountdownIsAskedOnceToStart) {
    recruitTeam();
    // This control shows that the team is full and ready and that the lobby counts down.
    ASSERT_TRUE(until([&] { return hand.find(own + "autoFight").isShown(); }, 60));
    tap(lobby + "close");
    ASSERT_TRUE(untilOpen(Screen::TipsUI));
    tap("TipsUI/ui/no");
    // Having said no once, the leader must not see the question again during the whole default
    // wait.
    EXPECT_FALSE(untilOpen(Screen::TipsUI));
}

TEST_F(DupTeams, TheLobbyThatClosesAsTheRunBeginsAsksNothing) {
    recruitTeam();
    ASSERT_TRUE(untilOpen(Screen::DupEnterCDUI, 60));
    // Slower answers stretch the moment between the closing of the lobby and the arrival in the
    // dungeon, in which the question could wrongly appear.
    server.switches.slow = 3;
    // Waits for either outcome, so that a question which opens is caught by the next line instead
    // of being missed.
    ASSERT_TRUE(until([] { return isOpen(Screen::TipsUI) || Dup::CheckInDupScene(); }, 15));
    EXPECT_FALSE(isOpen(Screen::TipsUI));
}

TEST_F(DupTeams, ADeadMemberIsLeftBehindAndToldSo) {
    constexpr int textLeftBehind = 50120014;
    openLobby();
    tap(teams + "bottom/quickjoin");
    tap(lobby + "close");
    ASSERT_TRUE(untilOpen(Screen::DupEnterCDUI, 15));
    // He dies during the three seconds of the countdown, so the server finds him unfit when the
    // run should start. The six seconds below cover the rest of the countdown.
    server.command("die");
    EXPECT_TRUE(until([&] { return hasSaid(textLeftBehind); }, 6));
    EXPECT_FALSE(player.currentPlay());
    EXPECT_EQ(teamSize(), 0u);
}

TEST_F(DupTeams, ATeamIsGatheredWinsAndGoesOn) {
    Player& buddy = *server.bots().front();
    // The friend is entered on the client's side only, which is enough to fill the list of players
    // to invite.
    friendInfo().initFriendList({{.roleId = buddy.id, .lv = int(buddy.data.level), .onLine = 1}});

    openLobby();
    tap(teams + "bottom/setup");
    tap(own + "middle/mate2/add");
    tap("DupMultiPlayerInviteUI/inviteAll");
    tap("DupMultiPlayerInviteUI/close");
    // The invited friend has joined; the third place is left for the call in the chat.
    ASSERT_TRUE(until([] { return teamSize() == 2; }));
    tap(own + "bottom/broadcast");
    tap("dupRecruitChannelUI/recuritui/worldRecurit");
    ASSERT_TRUE(until(isTeamReady));
    tap(own + "bottom/fight");
    EXPECT_EQ(text("DupEnterCDUI/countdown2/countdownnum"), "3");
    // The repeated request must be refused while the team is running. The single play counted
    // below shows that no second run was started.
    Dup::RequsetJoinDup(hall);  // as the countdown of each member does
    ASSERT_TRUE(untilInside());
    EXPECT_EQ(server.plays().size(), 1u);
    EXPECT_EQ(player.currentPlay()->players().size(), 3u);
    // A full 60 less the 20 that a run costs.
    EXPECT_EQ(stamina(), 40);

    std::int64_t fame = player.data.fame;
    const std::string last = "DupMultPlyerTraceUI/damagerank/rankItem3";
    // The last in the ranking has done damage too, so all three really fight. This must be seen
    // before the monsters are killed.
    ASSERT_TRUE(until([&] { return hand.find(last).isVisible() && text(last + "/powerTxt") != "0"; }));
    killAll();
    ASSERT_TRUE(untilShown("DupSuccessUI/continueGroup"));
    // This button goes on with the same team, in contrast to leaving it.
    hand.tap("DupSuccessUI/continueGroup/right");
    ASSERT_TRUE(untilOutside());
    // The extra fame of the first win, and the usual fame with two teammates.
    EXPECT_EQ(player.data.fame, fame + 150 + 210);
    EXPECT_TRUE(isOpen(Screen::DupMultiPlayerUI));
    ASSERT_TRUE(untilOpen(Screen::DupEnterCDUI, 15));  // the same team starts automatically
    ASSERT_TRUE(untilInside());

    run(0.5);
    // Leaving a run that isn't over also means leaving the team, and the second 20 points of
    // stamina are lost.
    tap("DupMultPlyerTraceUI/exit");
    confirm();
    ASSERT_TRUE(untilOutside());
    run(0.3);
    EXPECT_EQ(teamSize(), 0u);
    EXPECT_TRUE(hand.find(teams + "teamList").isShown());
    EXPECT_EQ(stamina(), 20);
    // With the only player gone the team had just bots and was dissolved; they must not stay
    // behind in a play.
    EXPECT_FALSE(buddy.currentPlay());
    run(20);
    EXPECT_EQ(teamSize(), 0u);  // the player joins no other team automatically
}

TEST_F(DupTeams, WhoAsksForAnotherDungeonLeavesHisTeamEvenIfHeCannotEnter) {
    constexpr int oneOfTheStory = 3001, textReviveFirst = 50120013;
    openLobby();
    tap(teams + "bottom/setup");
    ASSERT_EQ(teamSize(), 1u);
    // Death makes every entry fail, so the test can tell leaving the team apart from entering the
    // other dungeon.
    server.command("die");
    run(0.3);
    Dup::RequsetJoinDup(oneOfTheStory);
    run(0.3);
    EXPECT_TRUE(hasSaid(textReviveFirst));
    EXPECT_EQ(teamSize(), 0u);
}

TEST_F(DupTeams, AutoJoinFindsATeamAndAnUnreadyMemberLeavesWithTheLobby) {
    openLobby();
    // Longer than auto-join needs, to show that nobody is put into a team merely by looking at the
    // list.
    run(20);
    ASSERT_EQ(teamSize(), 0u) << "he only looks";
    tap(teams + "bottom/autoJoin");
    ASSERT_TRUE(until(isTeamReady));
    EXPECT_TRUE(hand.find(own + "autoFight").isShown());
    // Withdrawing stops the countdown and offers getting ready again.
    tap(own + "bottom/cancelReady");
    EXPECT_FALSE(hand.find(own + "autoFight").isShown());
    EXPECT_TRUE(hand.find(own + "bottom/ready").isShown());
    // Unready, he gives up his place by closing the lobby; a ready member keeps it, as
    // AReadyMemberTakesPartAfterClosingTheLobby shows.
    tap(lobby + "close");
    EXPECT_EQ(teamSize(), 0u);
    openLobby();
    run(20);
    EXPECT_EQ(teamSize(), 0u) << "auto-join ended with the first team";
}

TEST_F(DupTeams, APlayerWhoStopsAutoJoinAfterAFailureGetsNoTeam) {
    constexpr int textNoSuchTeam = 70355;
    openLobby();
    tap(teams + "bottom/autoJoin");
    run(14);
    // Put in shortly before auto-join makes its choice, so that a new list from the server doesn't
    // replace it first. Team 99 doesn't exist on the server, and joining must fail.
    Dup::record().teamList = {{.teamID = 99, .eamerNum = 1, .maxTeamerNum = dupTeamSize}};  // dissolved by now
    ASSERT_TRUE(until([&] { return hasSaid(textNoSuchTeam); }, 3));
    // The second tap on the same button switches auto-join off.
    tap(teams + "bottom/autoJoin");
    run(2);
    EXPECT_EQ(teamSize(), 0u);
}

TEST_F(DupTeams, ALateListOfAnotherDungeonsTeamsIsIgnored) {
    constexpr int textNoSuchTeam = 70355;
    openLobby();
    server.switches.slow = 1;
    tap(lobby + "leftlist/inner/item1");
    // The first list takes 1 second and the second one 5. Thus the old dungeon's teams arrive
    // while the new dungeon is already chosen.
    server.switches.slow = 5;
    tap(lobby + "leftlist/inner/item3");
    run(1);  // now the first list has arrived, but not the second one
    tap(teams + "bottom/quickjoin");
    // Enough for the second list to arrive. The join must have waited for it, since a team from
    // the first list would be refused for the wrong dungeon.
    run(6);
    EXPECT_FALSE(hasSaid(textNoSuchTeam));
    EXPECT_EQ(teamSize(), 1u);
}

TEST_F(DupTeams, AReadyMemberTakesPartAfterClosingTheLobby) {
    openLobby();
    tap(teams + "bottom/quickjoin");
    // Quick join leaves him ready, so closing the lobby doesn't cost him his place.
    tap(lobby + "close");
    ASSERT_TRUE(untilOpen(Screen::DupEnterCDUI, 15));
    EXPECT_TRUE(untilInside());
}

TEST_F(DupTeams, FollowingAdviceAfterADefeatDoesNotOpenTheLobby) {
    openLobby();
    tap(teams + "bottom/setup");
    tap(own + "bottom/fight");
    // Starting alone has to be confirmed first.
    confirm();
    ASSERT_TRUE(untilInside());
    server.command("skip 1800");  // past the time limit
    ASSERT_TRUE(untilOpen(Screen::DupFailUI));
    run(0.5);
    // Taps the first piece of advice, which leads elsewhere; the lobby must not open on top of
    // that.
    hand.tap("DupFailUI/itemList/inner/item1");
    ASSERT_TRUE(untilOutside());
    EXPECT_FALSE(isOpen(Screen::DupMultiPlayerUI));
    EXPECT_EQ(Dup::getDupId(), 0);
}

TEST_F(DupTeams, AFailedInvitationIsNotReportedAsSent) {
    constexpr int textWait = 68030, textTakesNone = 50120015, textInvitationSent = 70387;
    Player& buddy = *server.bots().front();
    friendInfo().initFriendList({{.roleId = buddy.id, .lv = int(buddy.data.level), .onLine = 1}});
    openLobby();
    tap(teams + "bottom/setup");
    tap(own + "middle/mate2/add");
    // Makes the client believe that it is offline. The tap below goes through hand.tap, so no time
    // passes in this state.
    network().isEnterGame = false;
    master().login().loginStatus = LOGIN_STATUS_DISCONNECT;
    hand.tap("DupMultiPlayerInviteUI/playerList/inner/item1/invite");
    EXPECT_TRUE(hasSaid(textWait));
    network().isEnterGame = true;
    // Now the invitation does reach the server, which refuses it because the friend has blocked
    // the player.
    buddy.ask(CS_BLACK_ADD{player.id});
    tap("DupMultiPlayerInviteUI/playerList/inner/item1/invite");
    EXPECT_THAT(said(), testing::Contains(lang(textTakesNone, buddy.data.playerName)));
    EXPECT_FALSE(hasSaid(textInvitationSent));
}

TEST_F(DupTeams, NobodyIsInvitedIntoAFullTeam) {
    constexpr int textTeamIsFull = 70357, textInvitationSent = 70387;
    std::vector<FriendEntry> friends;
    // Every free bot becomes a friend, so that the list still has somebody to invite after two of
    // them have joined.
    for (Player* bot : freeBots(player, 60)) friends.push_back({.roleId = bot->id, .lv = 60, .onLine = 1});
    friendInfo().initFriendList(friends);
    openLobby();
    tap(teams + "bottom/setup");
    tap(own + "middle/mate2/add");
    // Sent directly, as the window for invitations is open and has to stay so until the team is
    // full.
    network().sendMsg(CS_MULTIDUP_RECRUIT{hall, RecruitChannel::RecruitInWorld});
    ASSERT_TRUE(until(isTeamReady));
    tap("DupMultiPlayerInviteUI/playerList/inner/item1/invite");
    EXPECT_TRUE(hasSaid(textTeamIsFull));
    EXPECT_FALSE(hasSaid(textInvitationSent));
}

TEST_F(DupTeams, GuildMatesAnswerTheCallInTheirChannel) {
    openLobby();
    tap(teams + "bottom/setup");
    // Bots of the same guild are preferred for such a call, not required. The test therefore needs
    // at least two of them free.
    network().sendMsg(CS_MULTIDUP_RECRUIT{hall, RecruitChannel::RecruitInGuild});
    ASSERT_TRUE(until(isTeamReady));
    for (const DupTeamMember& member : dupInfo().multiDupTeamPlayerList)
        EXPECT_TRUE(guildOf(player)->member(member.playerId)) << member.playerName;
}

TEST_F(DupTeams, NoTeamOfferedIsLedByAPlayerOnTheBlackList) {
    Player& nearest = *freeBots(player, 60).front();
    // Must happen before the lobby opens, since the server picks the leaders when the list is
    // requested. The nearest bot is the one that would otherwise be chosen first.
    player.ask(CS_BLACK_ADD{nearest.id});
    openLobby();
    // Without this, an empty list would pass the loop below unnoticed.
    EXPECT_FALSE(dupInfo().teamList.empty());
    for (const auto& team : dupInfo().teamList) EXPECT_NE(team.leaderName, nearest.data.playerName);
}

TEST_F(DupTeams, TheLeaderSendsAMemberAway) {
    openLobby();
    tap(teams + "bottom/setup");
    tap(own + "bottom/broadcast");
    tap("dupRecruitChannelUI/recuritui/worldRecurit");
    EXPECT_THAT(said(), testing::Contains(lang(50115006)));
    ASSERT_TRUE(until(isTeamReady));
    // Both are read before the removal, because the third member then moves up to the second
    // place.
    PlayerId gone = dupInfo().multiDupTeamPlayerList[1].playerId, third = dupInfo().multiDupTeamPlayerList[2].playerId;
    std::string second = dupInfo().multiDupTeamPlayerList[1].playerName;
    tap(own + "middle/mate2/player");
    // The question must name the right member; the name is shown without its server.
    EXPECT_THAT(text("TipsUI/ui/rttipcontent"), testing::HasSubstr(Common::stripServerName(second)));
    confirm();
    run(0.3);
    ASSERT_EQ(teamSize(), 2u);
    EXPECT_EQ(dupInfo().multiDupTeamPlayerList[1].playerId, third);
    // With a place empty the countdown is off, although the two who remain are ready.
    EXPECT_FALSE(hand.find(own + "autoFight").isShown());

    network().sendMsg(CS_MULTIDUP_RECRUIT{hall, RecruitChannel::RecruitInWorld});
    ASSERT_TRUE(until(isTeamReady));
    // The newcomer is last in the list. Who was sent away is taken again only if nobody else is
    // idle.
    EXPECT_NE(dupInfo().multiDupTeamPlayerList[2].playerId, gone) << "somebody else comes";
}

TEST_F(DupTeams, AMemberWhoIgnoresTheLeadersCallIsMadeReady) {
    openLobby();
    tap(teams + "bottom/quickjoin");
    tap(own + "bottom/cancelReady");
    // The leading bot asks to start while the player isn't ready, which makes the server send him
    // the leader's call.
    server.find(dupInfo().multiDupTeamPlayerList.front().playerId)->ask(CS_DUP_APPLY{hall});
    // The question stays open for about ten seconds: after nine he is still unready, and within
    // two more he is made ready without an answer.
    run(9);
    EXPECT_TRUE(isOpen("TipsUI"));
    EXPECT_FALSE(isTeamReady());
    EXPECT_TRUE(until(isTeamReady, 2));
}

TEST_F(DupTeams, AnInvitationJoinsItsTeamAndChoosingAnotherDungeonLeavesIt) {
    // A bot creates a team for dungeon 6001, the first in the lobby's list, and invites the
    // player.
    server.command("teaminvite 6001");
    run(0.2);
    ASSERT_TRUE(hud().shownMessages.contains(MessageIcon::newteam));
    hud().messageTaps.at(MessageIcon::newteam)();
    run(0.3);
    tap("DupMultiPlayerAgreeUI/Fightlist/inner/item1/agree");
    EXPECT_FALSE(isOpen(Screen::DupMultiPlayerAgreeUI));
    // The tag marks the dungeon of the joined team.
    EXPECT_TRUE(hand.find(lobby + "leftlist/inner/item1/tag").isVisible());

    tap(lobby + "leftlist/inner/item4");  // needs a higher level
    EXPECT_TRUE(hasSaid(70341));
    tap(lobby + "leftlist/inner/item3");
    // Changing the dungeon while in a team has to be confirmed, because it gives up the team.
    confirm();
    run(0.3);
    EXPECT_EQ(teamSize(), 0u);
    EXPECT_TRUE(hand.find(teams + "teamList").isShown());
}

TEST_F(DupTeams, AnInvitationOutlivesALostConnection) {
    logIn();
    server.command("teaminvite 6001");
    run(0.2);
    server.dropAll();
    // First the server must notice the loss, then the client reconnects by itself. Waiting only
    // for the session would succeed at once with the old one.
    ASSERT_TRUE(until([this] { return !player.session; }));
    ASSERT_TRUE(until([this] { return player.session; }));
    run(1);
    hud().messageTaps.at(MessageIcon::newteam)();
    run(0.3);
    tap("DupMultiPlayerAgreeUI/Fightlist/inner/item1/agree");
    EXPECT_GT(teamSize(), 1u);
}

TEST_F(DupTeams, RevivingAtHomeByItselfTakesAsLongAsForTheOthers) {
    logIn();
    openLobby();
    tap(teams + "bottom/quickjoin");
    ASSERT_TRUE(until([] { return Dup::CheckInDupScene(); }, 25));
    ASSERT_TRUE(untilInside());
    // The setting makes the client revive him at home by itself, which must not be faster than the
    // five seconds for everyone.
    kept<SettingsInfo>().setSettingsInfo(SETTINGS_ID_HOOK_HOME, true);
    server.command("die");
    run(0.5);
    EXPECT_EQ(text("BattleUI/revieBuff31000/sign/text"), "复活等待 00:05");
    // 4.5 seconds after his death he still lies there; after 5.5 he must be alive.
    run(4);
    EXPECT_TRUE(player.isDead());
    run(1);
    EXPECT_FALSE(player.isDead());
}

TEST_F(DupTeams, ARunLostWithoutAConnectionCostsNoStamina) {
    logIn();
    openLobby();
    tap(teams + "bottom/quickjoin");
    ASSERT_TRUE(untilOpen(Screen::DupEnterCDUI, 15));
    ASSERT_TRUE(untilInside());
    EXPECT_EQ(stamina(), 40);
    server.dropAll();
    // Lets the server take note of the lost connection without time passing, so that he is still
    // away when the run ends.
    server.pass(0);
    player.currentPlay()->end();
    // The run took 20 points; losing it while disconnected brings them back, and the client learns
    // of it after reconnecting.
    EXPECT_TRUE(until([] { return stamina() == 60; }));
}

TEST_F(DupTeams, ADisconnectAtTheResultDoesNotStartTheNextRun) {
    logIn();
    openLobby();
    tap(teams + "bottom/quickjoin");
    ASSERT_TRUE(untilOpen(Screen::DupEnterCDUI, 15));
    ASSERT_TRUE(untilInside());
    run(4);
    killAll();
    ASSERT_TRUE(untilShown("DupSuccessUI/continueGroup"));
    // The run is already decided here, so he keeps his place, but the end of a run has taken back
    // his readiness.
    server.dropAll();
    ASSERT_TRUE(until([this] { return !player.session; }));
    ASSERT_TRUE(untilOpen(Screen::DupMultiPlayerUI, 20));
    run(2);
    EXPECT_EQ(teamSize(), 3u);
    EXPECT_FALSE(isTeamReady());
    EXPECT_TRUE(hand.find(own + "bottom/ready").isShown());
    run(30);  // the player doesn't answer the question whether he is ready
    EXPECT_FALSE(player.currentPlay());
}

TEST_F(DupTeams, ALostConnectionKeepsTheSelectedDungeon) {
    logIn();
    openLobby();
    auto isChosen = [this] { return hand.find(lobby + "leftlist/inner/item1/selectGroup").isVisible(); };
    // Makes sure that the first dungeon isn't the default choice; otherwise the check at the end
    // would prove nothing.
    ASSERT_FALSE(isChosen());
    tap(lobby + "leftlist/inner/item1");
    ASSERT_TRUE(isChosen());
    server.dropAll();
    ASSERT_TRUE(until([this] { return !player.session; }));
    ASSERT_TRUE(until([this] { return bool(player.session); }));
    run(1);
    EXPECT_TRUE(isChosen());
}

TEST_F(DupTeams, ALostConnectionKeepsThePlaceInTheTeam) {
    logIn();
    openLobby();
    tap(teams + "bottom/setup");
    auto loseConnection = [this] {
        server.dropAll();
        ASSERT_TRUE(until([this] { return !player.session; }));
        ASSERT_TRUE(until([this] { return bool(player.session); }));
        run(1);
    };
    // First the loss is tried in the lobby while he is alone in his team, later during the
    // countdown.
    loseConnection();
    EXPECT_EQ(teamSize(), 1u);
    EXPECT_TRUE(hand.find(own + "bottom/fight").isShown());
    tap(own + "bottom/broadcast");
    tap("dupRecruitChannelUI/recuritui/worldRecurit");
    ASSERT_TRUE(until(isTeamReady));
    tap(own + "bottom/fight");
    // He has to be back before the three seconds are over, because the server leaves behind anyone
    // without a connection at the start.
    loseConnection();
    EXPECT_TRUE(untilInside());
}

TEST_F(DupTeams, TheTeamIsShownAfterTheAnswerToJoiningWasLost) {
    logIn();
    openLobby();
    // The server handles the request but its answers are lost: he is in the team, and the client
    // doesn't know it.
    server.switches.silent = true;
    tap(teams + "bottom/quickjoin");
    server.switches.silent = false;
    reconnect();
    run(1);
    // Only the data sent after the reconnection can have told the client of its team.
    EXPECT_GT(teamSize(), 1u);
    EXPECT_TRUE(hand.find(own + "bottom/cancelReady").isShown());
}

TEST_F(DupTeams, APlaceIsKeptForAMinuteAfterEachDisconnect) {
    logIn();
    openLobby();
    tap(teams + "bottom/setup");
    reconnect(40);
    run(1);
    // 40 and 25 seconds make more than a minute since the first loss. The first timer runs out
    // during the second absence and must not take the place.
    reconnect(25);
    run(1);
    EXPECT_EQ(teamSize(), 1u);
    // This single absence exceeds the 60 seconds, so the place is gone.
    reconnect(65);
    run(1);
    EXPECT_EQ(teamSize(), 0u);
    EXPECT_TRUE(hasSaid(50120012));
}

TEST_F(DupTeams, ATeamCanBeCreatedAfterANewLogin) {
    // The second login finds the team of the first one on the server. If he weren't taken out of
    // it, creating another would be refused.
    for (int time = 0; time < 2; ++time) {
        logIn();
        openLobby();
        tap(teams + "bottom/setup");
        EXPECT_TRUE(hand.find(own + "bottom/fight").isShown());
    }
}

TEST_F(DupTeams, AutoJoinNeverBuysStaminaNorOffersIt) {
    // Less than the 20 points a run costs, so every attempt to join lacks stamina.
    server.command("stamina 5");
    std::int64_t gold = player.data.gold;
    openLobby();
    tap(teams + "bottom/autoJoin");
    auto isTold = [&] { return hasSaid(70397); };
    EXPECT_TRUE(until(isTold, 16));
    run(5);
    // He is told once; auto-join must not repeat the message with further attempts.
    EXPECT_FALSE(until(isTold, 30));
    EXPECT_FALSE(isOpen("TipsUI"));
    EXPECT_EQ(player.data.gold, gold);
}

TEST_F(DupTeams, SkippedLevelsGiveTheirStaminaToo) {
    std::int64_t exp = 0;
    // Adds up what all levels below 66 need, so that a single gain skips the levels between.
    for (std::int64_t level = player.data.level; level < 66; ++level) exp += expOfLevel(level);
    player.gainExp(exp, 0);
    run(0.3);
    EXPECT_EQ(player.data.level, 66);
    // Gifts may exceed the usual maximum of 60, here by 10.
    EXPECT_EQ(stamina(), 70);  // including the gift for level 65
}

TEST_F(DupTeams, StaminaIsBoughtAndRegenerates) {
    server.command("stamina 5");
    std::int64_t gold = player.data.gold;
    server.command("teaminvite 6001");
    run(0.2);
    uiManager().openUI(Screen::DupMultiPlayerAgreeUI);
    tap("DupMultiPlayerAgreeUI/Fightlist/inner/item1/agree");
    EXPECT_TRUE(isOpen("TipsUI")) << "an invitation isn't accepted without stamina, either";
    EXPECT_EQ(teamSize(), 0u);
    uiManager().closeUI(Screen::TipsUI);
    uiManager().closeUI(Screen::DupMultiPlayerAgreeUI);
    openLobby();
    tap(teams + "bottom/quickjoin");
    // Accepts the offer to buy stamina. That alone must not put him into a team.
    confirm();
    run(0.3);
    EXPECT_EQ(teamSize(), 0u);
    EXPECT_EQ(player.data.gold, gold - 20);
    // The 5 points he had and 40 bought for 20 gold.
    EXPECT_EQ(text(lobby + "staminaGroup/staminaTxt"), "45/60");

    tap(lobby + "staminaGroup");  // without a VIP level, one purchase a day is allowed
    confirm();
    run(0.3);
    // The only purchase of the day is used up, so confirming costs nothing more.
    EXPECT_EQ(player.data.gold, gold - 20);
    server.command("skip 1200");
    // The server looks once a second for points that have come back; a little over a second makes
    // sure that the client is told. Two points return in the time skipped.
    run(1.2);
    EXPECT_EQ(stamina(), 47);
}
