/*
 * Plays escorts from both ends: a client whose screen is tapped and read, and the server behind
 * it, whose players and bots can be changed directly. The fixture's helpers bring the game into a
 * state, such as an escort begun or a mate guarded, and the tests then let time pass and compare
 * what the client shows with what the server keeps. guardAMate() must come before anything that
 * uses `owner`, and tests that reconnect log in first. The tests at the end that don't use the
 * fixture restart the server on the same database.
 */
#include "config/ConvoyRow.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "core/utils/Math.h"
#include "modules/arena/Arena.h"
#include "modules/arena/ArenaInfo.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/TestHud.h"
#include "modules/chat/mail/MailInfo.h"
#include "modules/convoy/ConvoyInfo.h"
#include "modules/death/Death.h"
#include "modules/friend/FriendServer.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/guild/GuildServer.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/swordpool/ui/PoolGoto.h"
#include "modules/title/TitleServer.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/model/Attackers.h"
#include "server/Activities.h"
#include "server/Deeds.h"
#include "server/World.h"
#include "tests/Peer.h"
#include "tests/TempFolder.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::HasSubstr;

static const std::string escortPage = "ConvoyWindowUI/page:page/bottom/";

struct ConvoyTest : testing::Test {
    // On the maps 103 and 104. Both must lie within the 300 units that the server accepts as being
    // at the point.
    static constexpr Vec2 start{2160, 990}, ferry{2590, 1060};
    // The player's level is 60, and the expected experience is read from that row of the table.
    TestHud game{60};

    // Opens the escort hours first, so these escorts are paid double. The start is sent as a
    // message, past the window, and therefore takes the lady who is offered at that moment.
    void beginEscort() {
        game.begin(ACTIVITY_ID::CONVOY2);
        game.goTo(103, start);
        game.run(1);
        network().sendMsg(CS_CONVOY_START{});
        game.run(0.5);
        ASSERT_TRUE(EscortState::inConvoying());
    }
    // The guild mate who comes to guard the player.
    server::Player& callGuard() {
        network().sendMsg(CS_CONVOY_GUILD_GUARD{});
        // Longer than the three seconds after which the server sends a bot.
        game.run(4);
        for (server::Player* mate : server::membersOf(game.server, *server::guildOf(game.player))) {
            // Members who didn't come have no place on any map.
            if (mate->isBot() && mate->where().place) return *mate;
        }
        fail("nobody comes");
    }
    server::Player* robber() {
        // Recognized by the mode that sendRobber() sets last. The mode outlasts the robber's
        // death, so a dead one is found as well until it is called off.
        return findIf(game.server.bots(), [&](server::Player* one) { return one->data.pkMode == PK_MODE_ALL; });
    }
    void stopAtTheAmbush() {
        // The client walks to the ferry by itself. If the ferry point is at `ferry`, the robber
        // stands around x = 2590 - 700 = 1890, so a player just past 1700 is within its sight of
        // 450.
        ASSERT_TRUE(game.until([&] { return game.player.data.mapId == 104 && game.here().x > 1700; }, 60));
        // Moving by hand ends the walk, and the player stays where the robber can reach him.
        game.hand.run("drag 160,170 100,230");  // the joystick
    }
    server::Player* owner = nullptr;  // the guild mate whom the player guards

    void guardAMate() {
        game.server.command("escort call");
        game.run(0.5);
        for (server::Player* mate : server::membersOf(game.server, *server::guildOf(game.player))) {
            // Looks for the mate by the level that beginEscort() on the server gives to those who
            // escort.
            if (mate->data.convoyLevel > 0) owner = mate;
        }
        ASSERT_TRUE(owner);
        // Opens the question that a click on the guild's call would open. Only the tap on "yes"
        // below makes the player a guard.
        Convoy::protectConvoyAck({owner->id, owner->data.playerName, 100, 10, 1});
        game.run(0.3);
        game.hand.tap("TopTipsUI/ui/yes");
        game.run(2);
        ASSERT_TRUE(EscortState::inGuarding());
    }
    // Compares the owner's position on the server with the one that the client shows for the
    // player.
    float awayFromOwner() const { return (owner->where().at - *sceneProxy().getPlayerPosition()).length(); }
    void reconnect() {
        game.server.dropAll();
        // Waits for the state to vanish before waiting for its return. Without this the next line
        // would be satisfied at once by what the client still remembers.
        ASSERT_TRUE(game.until([] { return !EscortState::inConvoyOrGuard(); }));
        ASSERT_TRUE(game.until([] { return EscortState::inConvoyOrGuard(); }));
    }
    bool ends() {
        // Up to 120 seconds, as the walk to the ferry may have to be finished first.
        return game.until([] { return uiManager().isUIOpened(Screen::ConvoyResultUI); }, 120);
    }
    static bool readsThatTimeIsUp() {
        // The window must be open already, so this comes after ends().
        return uiManager().getOpenedUI(Screen::ConvoyResultUI)->find("ui/late")->isVisible();
    }
};

// Goes the player's whole way through the windows: the invitation, the walk to the lady, a better
// lady for a token, the escort and its result.
TEST_F(ConvoyTest, AnEscortFromChoiceToArrival) {
    game.begin(ACTIVITY_ID::CONVOY2);
    game.run(0.5);
    uiManager().openUI("SwordPoolUI", {});  // an entry there leads to the escort
    Convoy::openConvoy();
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::ConvoyEnterPromptUI); }));
    game.run(0.3);
    game.hand.tap("ConvoyEnterPromptUI/startescort");
    // The window from which he came has to close too, or it would cover the walk.
    EXPECT_FALSE(uiManager().isInAWindow());
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::ConvoyWindowUI); }, 120));
    game.run(0.5);

    // A single token pays for the step from the first colour to the second, so none is left
    // afterwards.
    server::giveItem(game.player, ConvoyDefine::TokenItemID, 1, BagSource::OTHER);
    game.run(0.3);
    game.hand.tap(escortPage + "upstep");
    game.run(0.3);
    EXPECT_EQ(convoyInfo().curConvoyLevel, 2);
    EXPECT_EQ(server::countItem(game.player, ConvoyDefine::TokenItemID), 0);

    // Taken before the start, because the tally counts over the player's whole life and only the
    // difference matters.
    std::int64_t escorts = server::tally(game.player, server::Did::escort).ever;
    game.hand.tap(escortPage + "convoy");
    game.run(0.5);
    EXPECT_EQ(game.player.data.convoyLevel, 2);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ConvoyWindowUI));
    network().sendMsg(CS_CONVOY_COMPLETE{});  // the player isn't at the ferry yet
    game.run(0.3);
    EXPECT_TRUE(EscortState::inConvoying());
    game.press("bottomright/bag");  // the escort's bar mustn't block the main screen's buttons
    EXPECT_TRUE(uiManager().isUIOpened("BagUI"));
    uiManager().closeUI("BagUI");
    ASSERT_TRUE(ends());
    EXPECT_EQ(game.player.data.convoyLevel, 0);
    EXPECT_EQ(server::tally(game.player, server::Did::escort).ever, escorts + 1);
    // The escort began within the hours, so the result speaks of the double reward.
    EXPECT_THAT(game.text("ConvoyResultUI/ui/succresulttxt"), HasSubstr("200%"));
    game.hand.tap("ConvoyResultUI/ui/continue");
    // "Continue" leads back to the lady for the next escort, which again takes a walk.
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::ConvoyWindowUI); }, 120));
}

TEST_F(ConvoyTest, ARobberIsShownAsAnEnemyWhomThePlayerMayHitBackInAnotherMode) {
    constexpr int textCannotHitBack = 50108030, textPeace = 701;
    beginEscort();
    // The command places a robber for certain; an ordinary start leaves that to chance.
    game.server.command("escort rob");
    stopAtTheAmbush();
    auto isRobbersTurn = [&](bool isTarget) {
        return game.until([&] {
            // Healed at each step, or the robber might kill him and end the escort while the test
            // is still waiting.
            server::heal(game.player, game.player.data.maxHp);
            return (sceneProxy().getPlayerTargetId() == robber()->actorId()) == isTarget;
        });
    };
    ASSERT_TRUE(isRobbersTurn(true)) << "the player has no other target";
    EXPECT_THAT(game.said(), Contains(lang(textCannotHitBack, lang(textPeace))));
    EXPECT_TRUE(Attackers::isAttacker(robber()->actorId()));
    // An attacker is shown as an enemy even though the peaceful mode forbids hitting back. The two
    // questions are answered separately.
    EXPECT_FALSE(sceneProxy().isCanAttack(robber()->actorId()));
    EXPECT_EQ(popUps().fight(), Fight::battle) << "no window opens while he is robbed";

    game.player.set(UPDATE_PK_MODE, PK_MODE_ALL);
    game.run(0.1);
    EXPECT_TRUE(sceneProxy().isCanAttack(robber()->actorId()));
    // A monster close by competes for the target, to show that the attacker is preferred when the
    // player switches.
    sceneProxy().setPlayerTargetId(game.spawn(1001, {30, 0}));
    sceneProxy().playerChangeTarget();
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), robber()->actorId()) << "before all monsters";

    server::hurt(*robber(), game.player, robber()->data.hp);
    EXPECT_TRUE(isRobbersTurn(false)) << "nobody attacks the dead";
}

TEST_F(ConvoyTest, TenEscortsEarnTheTitleAgainAfterItHasExpired) {
    // Returns whether the title is held after the given number of escorts, each on a day of its
    // own.
    auto bring = [this](int ladies) {
        for (int lady = 1; lady <= ladies; ++lady) {
            game.client.clock.advance(secondsOfDay);  // three are allowed per day
            beginEscort();
            // Set down at the ferry directly, as the walk isn't what is tested here.
            game.goTo(104, ferry);
            game.run(0.5);
            network().sendMsg(CS_CONVOY_COMPLETE{});
            game.run(0.5);
        }
        return server::ownsTitle(game.player, ConvoyDefine::ConvoyTitle);
    };
    // In the second round the title of the first has run out, as each escort moves the clock on by
    // a day. The full count then falls back to 0, so one escort less than needed must again leave
    // the player without the title, and the next one earns it.
    for (int time = 1; time <= 2; ++time) {
        EXPECT_FALSE(bring(ConvoyDefine::escortsToTitle - 1));
        EXPECT_TRUE(bring(1));
    }
}

TEST_F(ConvoyTest, TheTitlesOwnerSeesNoButtonForIt) {
    for (bool isWorn : {false, true}) {
        if (isWorn) server::giveTitle(game.player, ConvoyDefine::ConvoyTitle);
        game.run(4);
        server::sendOpenList(game.player);  // as after a reconnect
        game.run(0.5);
        // The entry for the title is open while there is something to earn, and closed once the
        // player has it.
        EXPECT_EQ(FuncOpen::checkSysFuncOpen(CONVOYTITLE), !isWorn);
    }
}

TEST_F(ConvoyTest, DyingEndsTheEscortWithOrWithoutARobber) {
    beginEscort();
    server::Player& robber = *server::freeBots(game.player).front();
    // Ten times his full health, so that defence or luck can't save him. The bot is named as the
    // attacker, and the death therefore counts as a robbery.
    server::hurt(game.player, robber, 10 * game.player.data.maxHp);
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::BattleDeadUI); }, 10));
    game.run(1);
    EXPECT_FALSE(EscortState::inConvoying());
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ConvoyResultUI)) << "it waits behind the other window";
    // The player mustn't pay to be revived beside the lady, as she is lost.
    auto readsThatSheIsLost = [] {
        return uiManager().getOpenedUI(Screen::BattleDeadUI)->find("ladyIsLost")->isVisible();
    };
    EXPECT_TRUE(readsThatSheIsLost());
    game.server.command("relive");
    // The result appears only now that the window about the death has gone.
    ASSERT_TRUE(ends());
    EXPECT_THAT(game.text("ConvoyResultUI/ui/succresulttxt"), HasSubstr(robber.data.playerName));
    EXPECT_FALSE(readsThatTimeIsUp());
    uiManager().closeUI(Screen::ConvoyResultUI);
    // A death without a lady, to show that the note about her isn't left over from the first one.
    game.server.command("die");
    game.run(1);
    EXPECT_FALSE(readsThatSheIsLost());
    game.server.command("relive");
    game.run(1);
    beginEscort();
    // Twenty minutes are more than an escort may last.
    game.server.skip(20 * 60);
    ASSERT_TRUE(ends());
    EXPECT_TRUE(readsThatTimeIsUp());
    // Both escorts were lost, and still two of the three for today are used up: the server counts
    // them at the start.
    EXPECT_EQ(convoyInfo().leftTimes, 1);
}

TEST_F(ConvoyTest, AGuardStandsStillOnceTheEscortIsOver) {
    guardAMate();
    ASSERT_TRUE(ends());
    game.run(1);
    uiManager().closeUI(Screen::ConvoyResultUI);
    Vec2 here = game.here();
    game.run(4);
    // A small tolerance for the last step. A guard who still followed would be much further away
    // after four seconds.
    EXPECT_LT((game.here() - here).length(), 20);
}

TEST_F(ConvoyTest, AGuardWhoHasLeftForAnotherPlaceArrivesThere) {
    guardAMate();
    sceneProxy().playerMoveTo(103, start, {.fly = false});
    game.run(1);
    // The result is handed to the client directly, so that it arrives in the middle of the walk.
    // It must end the guarding without stopping a way that the player chose himself.
    game.receive(SC_CONVOY_RESULT{.who = ConvoyRole::guard});
    game.run(1);
    uiManager().closeUI(Screen::ConvoyResultUI);
    EXPECT_TRUE(game.until([&] { return game.player.data.mapId == 103 && (game.here() - start).length() < 50; }, 90));
}

TEST_F(ConvoyTest, AnEscortThatBeganInTheHoursIsPaidDouble) {
    game.begin(ACTIVITY_ID::CONVOY2);
    // Leaves one minute of the hours. The skip of 120 seconds below then lands a minute after
    // their end, with the escort still under way, so only its beginning can justify the double
    // pay.
    game.server.skip(server::activityEnd(game.server, ACTIVITY_ID::CONVOY2) - game.server.now() - 60);
    game.goTo(103, start);
    game.run(1);
    network().sendMsg(CS_CONVOY_START{});
    game.run(0.5);
    ASSERT_TRUE(EscortState::inConvoying());
    game.server.skip(120);
    ASSERT_TRUE(ends());
    EXPECT_THAT(game.text("ConvoyResultUI/ui/succresulttxt"), HasSubstr("200%"));
}

TEST_F(ConvoyTest, AWaitingRobberAttacks) {
    beginEscort();
    game.server.command("escort rob");
    stopAtTheAmbush();
    // He stands still and doesn't fight, so any missing health shows that the robber has found
    // him.
    EXPECT_TRUE(game.until([&] { return game.player.data.hp < game.player.data.maxHp; }, 60));
    ASSERT_TRUE(ends());
}

TEST_F(ConvoyTest, ARobberIsAStrangerAndBeginsNoEscort) {
    std::vector<server::Player*> bots = server::freeBots(game.player);
    auto isOfOtherGuild = [&](server::Player* one) { return one->data.guildId != game.player.data.guildId; };
    // The first bot of another guild. sendRobber() goes through the same list, so without the
    // check for friends this one would be the likely choice.
    server::Player& friendOfHis = **std::ranges::find_if(bots, isOfOtherGuild);
    server::makeFriends(game.player, friendOfHis);
    game.begin(ACTIVITY_ID::CONVOY2);
    game.server.lively = true;
    game.run(1.5);
    game.server.command("escort rob");
    ASSERT_TRUE(robber());
    EXPECT_NE(robber(), &friendOfHis);
    for (int escorts = 1; escorts <= 6; ++escorts) {  // each by a guild mate or a stranger, at random
        // As long as the server waits between two bots' escorts, so each round allows one more to
        // begin.
        game.server.skip(240);
        game.run(1.5);
        ASSERT_TRUE(robber());
        // A bot that waits as a robber counts as busy and mustn't be picked for an escort.
        EXPECT_EQ(robber()->data.convoyLevel, 0);
    }
}

TEST_F(ConvoyTest, AGuardStaysBesideTheOwnerAndKillsHisRobber) {
    beginEscort();
    callGuard();
    game.server.command("escort rob");
    stopAtTheAmbush();
    // The player does nothing himself. The server sets his guard on the robber as soon as it sees
    // him.
    EXPECT_TRUE(game.until([&] { return robber()->isDead(); }, 10));
    EXPECT_TRUE(EscortState::inConvoying());
}

TEST_F(ConvoyTest, GuardAndBlessingStayDuringAnArenaDuel) {
    constexpr int blessing = 2512001;
    beginEscort();
    // Kept, so that the same guard can be looked for after the duel.
    server::Player& guard = callGuard();
    network().sendMsg(CS_CONVOY_GUARD_SKILL{});
    Arena::requestInfo();
    game.run(1);
    ArenaRival rival = arenaInfo().getMainInfo().rivalList.at(0);
    game.player.ask(CS_ARENA_CHALLENGE{rival.ranking, rival.id});
    // Time for several checks during the duel, in which the guard must neither follow into the
    // arena nor be lost.
    game.run(5);
    ASSERT_TRUE(game.player.currentPlay());
    game.player.ask(CS_ARENA_LEAVE{});
    game.run(5);
    ASSERT_FALSE(game.player.currentPlay());
    EXPECT_TRUE(game.player.hasBuff(blessing));
    // Back on a shared map, the guard has found his way to the owner again.
    EXPECT_EQ(guard.where().place, game.player.where().place);
}

TEST_F(ConvoyTest, ARobberWaitsOnlyWhileHisVictimIsOnline) {
    game.logIn();
    game.run(1);
    beginEscort();
    // A second player keeps the server's checks running. With nobody online checkEscorts() returns
    // at once, and the robber wouldn't be called off.
    server::Player& other = *game.server.create(game.server.store.account("other"), "故人", SEX_WOMAN);
    Peer peer(game.server);
    game.server.enter(*peer.session, other);
    auto waits = [&] { return contains(game.server.bots(), PK_MODE_ALL, [](auto* bot) { return bot->data.pkMode; }); };
    game.server.command("escort rob");
    EXPECT_TRUE(waits());
    game.returnToTitle();
    game.run(2);
    // Called off because the player it waits for has no session any more.
    EXPECT_FALSE(waits());
    game.logIn();
    game.run(2);
    // The escort is still marked as ambushed, so the login brings a robber back.
    EXPECT_TRUE(waits());
}

TEST_F(ConvoyTest, AMateGuardsAndTheEscortSurvivesAReconnect) {
    game.logIn();
    game.run(1);
    beginEscort();
    game.run(1);
    network().sendMsg(CS_CONVOY_GUILD_GUARD{});
    game.run(4);
    EXPECT_THAT(game.said(), Contains(HasSubstr(lang(50116002).substr(3))));
    std::int64_t endTime = convoyInfo().curConvoyEndTime;
    reconnect();
    // The server tells the stored end again. A reconnect mustn't lengthen the escort.
    EXPECT_EQ(convoyInfo().curConvoyEndTime, endTime);
    EXPECT_TRUE(ends());
}

TEST_F(ConvoyTest, OtherActivitiesDontLeadAwayDuringAnEscort) {
    game.begin(ACTIVITY_ID::HEAVENBOX2);
    game.goTo(103, start);
    game.run(1);
    network().sendMsg(CS_CONVOY_START{});
    ASSERT_TRUE(game.untilOn(104, 60));
    game.run(1);
    // An activity elsewhere would take the player away from his lady. The client refuses with a
    // message, and the walk to the ferry still succeeds afterwards.
    goToPoolEvent(17);
    EXPECT_TRUE(game.hasSaid(texts::notWhileEscorting));
    EXPECT_TRUE(ends());
}

TEST_F(ConvoyTest, AHaltOnTheWaySurvivesAReconnect) {
    game.logIn();
    game.run(1);
    beginEscort();
    game.run(1);
    // The player stops on purpose, and a reconnect mustn't set him walking again as a fresh start
    // would.
    game.hand.run("drag 160,170 100,230");  // the joystick
    game.run(0.5);
    Vec2 halt = game.here();
    reconnect();
    game.run(2);
    EXPECT_LT((game.here() - halt).length(), 1);
}

TEST_F(ConvoyTest, TheInvitationOpensAfterALostConnection) {
    game.logIn();
    game.run(1);
    game.begin(ACTIVITY_ID::CONVOY2);
    Convoy::openUI();
    game.run(0.5);
    game.server.dropAll();
    ASSERT_TRUE(game.until([] { return !network().isEnterGame; }));
    // The number of escorts left comes with the server's greeting after a login, so this waits
    // until the client knows it again.
    ASSERT_TRUE(game.until([] { return network().isEnterGame && convoyInfo().leftTimes > 0; }));
    game.run(2);
    uiManager().closeUI(Screen::ConvoyWindowUI);
    // The invitation mustn't open by itself, so that the check at the end shows the effect of
    // openConvoy() alone.
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ConvoyEnterPromptUI));
    Convoy::openConvoy();
    game.run(0.5);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::ConvoyEnterPromptUI));
}

TEST_F(ConvoyTest, AGuardFollowsUntilHeWalksElsewhere) {
    game.begin(ACTIVITY_ID::CONVOY2);
    game.goToTheWild();
    // Automatic fighting is on beforehand, and taking on the guarding has to win over it.
    onHook().startOnHook();
    guardAMate();
    Vec2 before = owner->where().at;
    // The owner must really have moved on; otherwise being near him would prove nothing.
    ASSERT_TRUE(game.until([&] { return (owner->where().at - before).length() > 500; }, 60));
    EXPECT_LT(awayFromOwner(), 450);
    Vec2 here = *sceneProxy().getPlayerPosition();
    // A step by hand ends the following. Five seconds later he must still be about where he went,
    // though the owner has walked on.
    sceneProxy().playerMoveTo({}, here - Vec2{100, 0});
    game.run(5);
    EXPECT_LT(Math::distance(*sceneProxy().getPlayerPosition(), here), 200);
}

TEST_F(ConvoyTest, AGuardWhoHasWalkedAwayStaysThereAfterAReconnect) {
    game.logIn();
    game.run(1);
    guardAMate();
    Vec2 here = *sceneProxy().getPlayerPosition();
    sceneProxy().playerMoveTo({}, here - Vec2{100, 0});
    game.run(1);
    reconnect();
    game.run(4);
    // The owner has gone on in the meantime. The reconnect restores the guarding but not the
    // following.
    EXPECT_GT(awayFromOwner(), 300);
    EXPECT_LT(Math::distance(*sceneProxy().getPlayerPosition(), here), 200);
}

TEST_F(ConvoyTest, AGuardWhoStaysOnAnotherMapIsFree) {
    game.begin(ACTIVITY_ID::CONVOY2);
    guardAMate();
    // Following has to stop first, or the client would lead him back to the owner's map.
    Convoy::stopFollowing();
    game.goTo(101, {1500, 900});
    // Less than the 30 seconds that the server allows for a return. The 15 seconds below make 35
    // together, which is past the limit with time for the check.
    game.run(20);
    EXPECT_TRUE(EscortState::inGuarding()) << "he may still return";
    EXPECT_TRUE(game.until([] { return !EscortState::inGuarding(); }, 15));
}

TEST_F(ConvoyTest, TheLadysWindowWaitsUntilAnotherOneCloses) {
    game.begin(ACTIVITY_ID::CONVOY2);
    game.goTo(103, start);
    auto isOpen = [] { return uiManager().isUIOpened(Screen::ConvoyWindowUI); };
    // At first he walks 300 units away while the bag is open, and the lady's window must stay
    // closed when the bag does. The second time he stays, and it must open.
    for (bool leavesAgain : {true, false}) {
        uiManager().openUI("BagUI", {});
        Convoy::goToAcceptDistination();
        game.run(5);
        EXPECT_FALSE(isOpen());
        if (leavesAgain) sceneProxy().playerMoveTo({}, start - Vec2{300, 0}, {.fly = false});
        game.run(3);
        uiManager().closeUI("BagUI");
        EXPECT_EQ(game.until(isOpen, 3), !leavesAgain);
    }
}

TEST_F(ConvoyTest, ABotTakenIntoADungeonEndsItsEscort) {
    game.begin(ACTIVITY_ID::CONVOY2);
    game.server.command("escort call");
    game.run(1);
    server::Player* mate = nullptr;
    for (server::Player* one : game.server.bots()) {
        if (one->data.convoyLevel > 0) mate = one;
    }
    ASSERT_TRUE(mate);
    server::Play& dungeon = game.server.begin<server::Play>();
    // The bot is moved while it escorts. The next check sees it inside a play and releases it,
    // since there it has to fight.
    server::travel(*mate, dungeon.spot(3001, "entry"));
    game.run(3);
    EXPECT_EQ(mate->currentPlay(), &dungeon);
    EXPECT_EQ(mate->data.convoyLevel, 0);
}

TEST_F(ConvoyTest, AnEscortThatExpiresOfflineIsPaidByMail) {
    game.logIn();
    game.run(1);
    // Once the connection breaks and the client comes back by itself; once the player leaves for
    // the title and has to log in.
    for (bool isAtTitle : {false, true}) {
        beginEscort();
        if (isAtTitle) game.returnToTitle();
        else game.server.dropAll();
        game.server.skip(20 * 60);
        if (isAtTitle) game.logIn();
        ASSERT_TRUE(ends());
        EXPECT_TRUE(readsThatTimeIsUp());
        EXPECT_FALSE(EscortState::inConvoying());
        EXPECT_EQ(game.player.data.convoyLevel, 0);
        network().sendMsg(CS_MAIL_LIST{});
        game.run(0.5);
        const auto& mails = kept<MailInfo>().getMailList();
        // Counts over both rounds: one mail after the first, two after the second.
        ASSERT_EQ(std::ranges::count(mails, lang(50116006), &MailVo::title), isAtTitle ? 2 : 1);
        const MailVo& mail = *std::ranges::find(mails, lang(50116006), &MailVo::title);
        ASSERT_TRUE(mail.awaitsTaking());
        // The lady is of colour 1, as no token was spent, and the hours double the experience. The
        // mail holds 70 percent of it: if the row gave 1000, that would be 2 * 1000 * 70 / 100 =
        // 1400. Experience is the first award in the list.
        std::int64_t onArrival = 2 * conf::convoy_award().at(60).expOf(1);  // during the hours of double experience
        EXPECT_EQ(mail.awardList[0].cnt, onArrival * 70 / 100);
        uiManager().closeUI(Screen::ConvoyResultUI);
    }
}

TEST_F(ConvoyTest, GuardingAMatesEscortIsPaid) {
    game.begin(ACTIVITY_ID::CONVOY2);
    game.run(0.5);
    guardAMate();
    EXPECT_TRUE(game.untilOn(104));
    ASSERT_TRUE(ends());
    // The count comes from the server together with the result.
    EXPECT_EQ(convoyInfo().preProtectTimes, 1);
    EXPECT_FALSE(EscortState::inGuarding());
}

TEST_F(ConvoyTest, GuardingIsPaidAFewTimesADay) {
    game.begin(ACTIVITY_ID::CONVOY2);
    for (int escort = 1; escort <= ConvoyDefine::MaxProtectTimes + 1; ++escort) {
        SCOPED_TRACE(escort);
        guardAMate();
        std::int64_t before = game.player.data.bindGold;
        // Saves the walk. The server's next check finds the bot at the ferry and ends its escort.
        server::moveTo(*owner, ferry);
        ASSERT_TRUE(ends());
        // One escort more than the limit. The last one still ends with a result window, but
        // without gold.
        EXPECT_EQ(game.player.data.bindGold > before, escort <= ConvoyDefine::MaxProtectTimes);
        uiManager().closeUI(Screen::ConvoyResultUI);
        game.run(1);
    }
}

TEST_F(ConvoyTest, AGuardWhoRobsTheEscortIsPaidOnlyAsARobber) {
    guardAMate();
    // The guard kills the owner himself. That counts as a robbery, and as he is the robber, his
    // guarding isn't counted.
    server::hurt(*owner, game.player, owner->data.hp);
    game.run(1);
    EXPECT_EQ(server::tally(game.player, server::Did::rob).ever, 1);
    EXPECT_EQ(convoyInfo().preProtectTimes, 0);
    EXPECT_FALSE(EscortState::inGuarding());
}

TEST_F(ConvoyTest, GuardingGoesOnAfterALostConnection) {
    using BattleUIInterface::IconBar, BattleUIInterface::getIconBar;
    game.logIn();
    game.run(1);
    guardAMate();
    ASSERT_TRUE(getIconBar(IconBar::convoyGuard));
    reconnect();
    EXPECT_TRUE(getIconBar(IconBar::convoyGuard));
    Vec2 here = *sceneProxy().getPlayerPosition();
    game.run(5);
    // The owner walks on, so the guard's own movement shows that the following was resumed after
    // the login.
    EXPECT_GT(Math::distance(*sceneProxy().getPlayerPosition(), here), 200) << "he follows the lady's owner";
    EXPECT_TRUE(ends());
    EXPECT_EQ(convoyInfo().preProtectTimes, 1);
}

TEST(Convoy, GuardingGoesOnAfterARestart) {
    for (bool isInTime : {true, false}) {
        TempFolder folder;
        {
            TestHud game(60, folder / "players.db");
            game.begin(ACTIVITY_ID::CONVOY2);
            game.server.command("escort call");
            for (server::Player* one : game.server.bots()) {
                // Sent directly, without the question on the screen. Only the bot that escorts has
                // a level here.
                if (one->data.convoyLevel > 0) network().sendMsg(CS_CONVOY_ACK{one->id});
            }
            game.run(1);
            ASSERT_TRUE(EscortState::inGuarding());
        }
        TestHud game(60, folder / "players.db");
        // The escort is then overdue when the server starts its checks. The guard is still paid,
        // with the share for a lost lady, and the day's count rises to 1 in both cases.
        if (!isInTime) game.server.skip(20 * 60);
        // Bots are recalled only on a lively server. The recall puts the owner back among those
        // whose escorts are checked, without which the guard would be dropped unpaid.
        game.server.lively = true;
        EXPECT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::ConvoyResultUI); }, 120)) << isInTime;
        EXPECT_EQ(convoyInfo().preProtectTimes, 1) << isInTime;
    }
}

TEST(Convoy, AfterARestartOnlyAKilledRobberIsGone) {
    for (bool isKilled : {false, true}) {
        TempFolder folder;
        {
            TestHud game(60, folder / "players.db");
            game.begin(ACTIVITY_ID::CONVOY2);
            game.goTo(103, ConvoyTest::start);
            game.run(1);
            network().sendMsg(CS_CONVOY_START{});
            game.run(0.5);
            game.server.command("escort rob");
            for (server::Player* one : game.server.bots()) {
                // The robber's death clears the mark in the player's record, and that record is
                // what the next run reads.
                if (isKilled && one->data.pkMode == PK_MODE_ALL) server::hurt(*one, game.player, one->data.hp);
            }
        }
        TestHud game(60, folder / "players.db");
        // Right where a robber would wait. If none was renewed, nobody touches him in the 60
        // seconds.
        game.goTo(104, ConvoyTest::ferry - Vec2{700, 0});
        EXPECT_EQ(game.until([&] { return game.player.data.hp < game.player.data.maxHp; }, 60), !isKilled);
    }
}

TEST(Convoy, BotsOnTheWayAreFreeAfterARestart) {
    TestClient client;  // the server reads the client's data tables
    TempFolder folder;
    // Tests the two marks that a busy bot shows to others: a robber's mode and an escort's level.
    auto areFree = [](server::Game& game) {
        return std::ranges::all_of(game.bots(), [](const server::Player* one) {
            return one->data.pkMode == PK_MODE_PEACE && one->data.convoyLevel == 0;
        });
    };
    // The first run leaves a robber and an escorting bot behind; the second, lively one must
    // release both, since neither is with a real player.
    for (bool isAgain : {false, true}) {
        server::Game game(folder / "players.db");
        game.lively = isAgain;
        // 29 hours after the start of the day is five o'clock on the next one.
        game.skip(game.dayStart() + 29 * 3600 - game.now());  // five in the morning, when no bot starts an escort
        Peer peer(game);
        AccountId account = game.store.account("a");
        // The player is created once and read from the store in the second run.
        if (!isAgain) game.create(account, "青莲", SEX_MAN, 60);
        game.enter(*peer.session, *game.find(game.store.players(account).at(0)));
        game.pass(0.1);
        EXPECT_TRUE(areFree(game));
        if (isAgain) break;
        game.command("escort rob");
        game.command("escort call");
        EXPECT_FALSE(areFree(game));
        // Closed with the bots still busy, so that the next run finds them in that state.
        server::world(game).close(game);
    }
}
