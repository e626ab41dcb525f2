/*
 * Plays the login as a user would: a simulated hand taps and types on the real screens, while a
 * test server answers, delays, refuses or drops the connection. `TitleGame` starts at the title
 * and records each entry into the world, which shows whether it was a login or a reconnect. The
 * table of stories brings a game to one state, lets one event happen, waits, and compares status,
 * open screens and entries. The other tests cover character creation, refusals, the title screen,
 * the choice of a server and the counting of days.
 */
#include "core/Hand.h"
#include "core/dialogs/TipsUI.h"
#include "core/scene/MainScene.h"
#include "core/ui/EditBox.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "core/ui/RichText.h"
#include "core/utils/Lang.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/login/LoadingLogic.h"
#include "modules/login/Login.h"
#include "modules/login/Screens.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/sdk/Servers.h"
#include "modules/settings/Settings.h"
#include "platform/engine/Store.h"
#include "platform/zr/Digest.h"
#include "protocol/LoginProtocol.h"
#include "protocol/SystemProtocol.h"
#include "tests/TestGame.h"

namespace {

// A player at the title screen. The account "test" has a character, other accounts have none.
struct TitleGame : TestGame {
    // Time passes between the hand's actions through `pass`, so textures also finish loading while
    // it taps.
    Hand hand{[this] { pass(1 / 30.0); }};
    std::vector<bool> entries;  // for each login to the world: was it a reconnect?
    Scope scope;

    TitleGame() {
        returnToTitle();
        // The listener is bound to `scope`, so it ends with this game and doesn't write into
        // `entries` of a destroyed one.
        eventBus().listen<Event::EnterGameEnd>(
            scope, [this](const Event::EnterGameEnd& event) { entries.push_back(event.isRelogin); });
    }

    void pass(double seconds) {  // all resources load at once
        // Walks in frames of a thirtieth of a second and ends the texture loads before each one,
        // so only steps and timers still take time. Tests that need a load to stay unfinished call
        // `run` instead.
        for (constexpr double frame = 1 / 30.0; seconds > 0; seconds -= frame) {
            textures().finish();
            run(frame);
        }
    }

    void logIn(const std::string& account) {
        // Goes through the switch button, so it works whether or not an account is already
        // selected, but it needs the title screen in front.
        hand.tap("LoginUI/topLeft/switch");
        type("AccountLoginUI/panel/account/editBox", account);
        hand.tap("AccountLoginUI/panel/login");
    }
    void start(const std::string& account) {
        logIn(account);
        hand.tap("LoginUI/startbtn");
    }
    void type(const char* box, const std::string& text) {
        // Emptied directly first, so that the result is just the typed text, whatever stood there
        // before.
        static_cast<EditBox&>(hand.find(box)).setText("");
        hand.tap(box);
        hand.type(text);
    }
    void enter(const std::string& account = "test") {
        start(account);
        // Long enough for connection, first data and loading. A new account is then at the
        // character creation, since it has nothing to enter with.
        pass(3);
    }
    void drop() {
        // Without a session there is nothing to drop, and the call does nothing.
        if (session) server.drop(*session);
    }
    bool isOpen(std::string_view screen) const { return uiManager().isUIOpened(screen); }
    std::string dialogText(const char* dialog) const {  // "": the dialog is closed
        if (!isOpen(dialog)) return "";
        return static_cast<RichText&>(hand.find(dialog + std::string("/ui/rttipcontent"))).getString();
    }
};

}

TEST(Login, ANewPlayerCreatesACharacterAndHasItAtTheNextLogin) {
    TitleGame game;
    game.start("新来的");
    game.pass(2);
    ASSERT_TRUE(game.isOpen("CreatePlayerUI"));
    EXPECT_FALSE(game.isOpen("LoginUI"));
    game.hand.tap("btnWoman");
    game.type("right/btnName/playerNameEditBox", "李🐉");
    game.hand.tap("right/btnStart");
    EXPECT_EQ(game.said(), list(lang(50172001, 2)));           // the second character can't be shown
    game.type("right/btnName/playerNameEditBox", "李<清>玥");  // markup is removed from names
    game.hand.tap("right/btnStart");
    game.pass(3);
    EXPECT_EQ(game.entries, list(false));
    EXPECT_EQ(game.text("BattleUI/topleft/char/nameTxt"), "李玥");
    EXPECT_TRUE(sceneProxy().getPlayerFigure());
    EXPECT_EQ(master().attributes().sex, SEX_WOMAN);

    // Leaving must also remove the figure from the scene, or the next entry would start with an
    // old one.
    Login::backLogin();
    EXPECT_FALSE(sceneProxy().getPlayerFigure());
    game.hand.tap("startbtn");  // account and server are still selected
    game.pass(3);
    EXPECT_EQ(game.text("BattleUI/topleft/char/nameTxt"), "李玥");
    // The second entry is a login too: going back to the title ended the first, so nothing is
    // reconnected.
    EXPECT_EQ(game.entries, list(false, false));
}

TEST(Login, ADisconnectDuringTheCreationKeepsNameAndSex) {
    TitleGame game;
    game.start("新来的");
    game.pass(2);
    for (int sex : {SEX_MAN, SEX_WOMAN}) {  // tries both, as one is preselected by chance
        game.hand.tap(sex == SEX_MAN ? "btnMan" : "btnWoman");
        game.type("right/btnName/playerNameEditBox", "李清照");
        // The drop throws the player back to the title with a message. Confirming and starting
        // again opens a new creation screen, which must show the earlier choice.
        game.drop();
        game.pass(1);
        game.hand.tap("TipsUI/ui/confirm");
        game.hand.tap("startbtn");
        game.pass(2);
        ASSERT_TRUE(game.isOpen("CreatePlayerUI"));
        EXPECT_TRUE(game.hand.find(sex == SEX_MAN ? "right/man" : "right/woman").isVisible());
    }
    // The last round chose the woman and typed the name before the drop; the name is not typed
    // again, so it must have been kept.
    game.hand.tap("right/btnStart");
    game.pass(3);
    EXPECT_EQ(game.text("BattleUI/topleft/char/nameTxt"), "李清照");
}

TEST(Login, QuickTapsOnASlowLineCreateOneCharacter) {
    TitleGame game;
    game.enter("新来的");
    // Answers now take seconds, so all four taps fall into the time before the first one is
    // answered.
    game.server.switches.slow = 3;
    for (const char* tapped : {"btnStart", "btnStart", "btnDice", "btnStart"})
        game.hand.tap(std::string("right/") + tapped);
    game.pass(7);
    EXPECT_EQ(game.entries, list(false));
    // A second request would bring a refusal or another character; neither may happen, and the
    // dice must not disturb the running request.
    EXPECT_TRUE(game.said().empty());
    EXPECT_EQ(game.server.store.players(master().login().accountId).size(), 1u);
}

TEST(Login, ANewCharacterFliesInAfterADisconnectDuringTheCreation) {
    TitleGame game;
    game.enter("新来的");
    int flights = 0;
    Scope scope;
    // Counts the event that accompanies the flight into the world; it must come once, as for any
    // new character.
    eventBus().listen<Event::ShrinkAllLayerEvent>(scope, [&](const Event::ShrinkAllLayerEvent&) { ++flights; });
    // The request reaches the server, but the connection is cut after half a second, before the
    // slow answer arrives. The client therefore never hears that the character exists.
    game.server.switches.slow = 2;
    game.hand.tap("right/btnStart");
    game.run(0.5);
    game.server.dropAll();
    game.server.switches.slow = 0;
    game.pass(3);
    game.hand.tap("TipsUI/ui/confirm");
    // The next login finds a character in the list. `creatingFor` still holds this account, so the
    // character counts as new and the flight is shown.
    game.hand.tap("startbtn");
    game.pass(3);
    EXPECT_EQ(game.entries, list(false));
    EXPECT_EQ(flights, 1);
}

TEST(Login, AMissingMapIsReplacedByTheFirstOne) {
    TitleGame game;
    game.player.data.mapId = 0;  // as in older saves
    game.enter();
    EXPECT_EQ(master().attributes().mapId, 101);
    EXPECT_GT(master().attributes().x, 0);
}

// Points at which an event can strike: during the connection, at the choice of a name, on the
// loading screen, in the world, while the client reconnects by itself, and when it has begun to
// ask the player.
enum State { connecting, creating, loading, playing, waiting, asked };

static void reach(TitleGame& game, State state) {
    switch (state) {
    case connecting:
        // The server accepts the start but doesn't answer, so the client stays in the login.
        game.server.switches.silent = true;
        game.start("test");
        return game.pass(1);
    case creating: return game.enter("新来的");
    case loading:
        game.start("test");
        for (int i = 0; i < 30; ++i) sceneResLoader().addSyncInfo([] {});  // so that loading takes several frames
        while (!game.isOpen("LoadingUI")) game.run(1 / 30.0);
        // Uses `run`, so the textures stay unfinished, and waits longer than the short delay after
        // which the loading screen begins its work.
        game.run(0.1);
        return;
    case playing: return game.enter();
    case waiting:
    case asked:
        game.enter();
        // Closed before the drop, so that no reconnect attempt can succeed in between.
        game.reachable = false;
        game.drop();
        // Ten seconds are still within the automatic attempts; five seconds beyond
        // `RELOIN_AUTO_TIME` the question is on the screen.
        return game.pass(state == waiting ? 10 : RELOIN_AUTO_TIME + 5);
    }
}

// One row of the table below: where the game stands, what happens to it, and what must be true
// `later` seconds afterwards.
struct LoginStory {
    const char* name;
    State state;
    void (*happens)(TitleGame&);
    double later;  // seconds until the result is checked
    LoginStatus status;
    const char* screen;
    const char* dialog;  // "": no dialog is open
    std::vector<bool> entries;
};

// GoogleTest finds this by its name and prints a failing story by its title instead of its raw
// bytes.
void PrintTo(const LoginStory& story, std::ostream* out) { *out << story.name; }

// ---- the events

static void nothing(TitleGame&) {}
static void drop(TitleGame& game) { game.drop(); }

// The kinds differ in the dialog: after 1 the player gets one from which he can log in again,
// after 2 a plain message. The short pass of the server sends the packet off.
static void kick(TitleGame& game, int kind) {
    game.server.send(*game.session, SC_SYS_KICK{kind});
    game.server.pass(0.01);
}
static void kickOne(TitleGame& game) { kick(game, 1); }
static void kickAll(TitleGame& game) { kick(game, 2); }

static void kickAndReturn(TitleGame& game) {
    kick(game, 1);
    game.run(0.1);
    // The new login begins while the first load is unfinished. The story expects one entry, so the
    // load of the ended login must not enter the world as well.
    game.hand.tap("TopTipsUI/ui/yes");
}

static void refuseName(TitleGame& game) {
    game.server.switches.refuseCreate = CREATE_NAME_TAKEN;
    game.hand.tap("CreatePlayerUI/right/btnStart");
}

static void dropUntilBack(TitleGame& game) {
    game.drop();
    while (game.entries.empty()) game.run(1 / 30.0);
    EXPECT_TRUE(game.isOpen("LoadingUI"));
}

static void dropForGood(TitleGame& game) {
    game.reachable = false;
    game.drop();
}

static void dropWithoutRelogin(TitleGame& game) {
    config().NoAutoRelogin = true;
    game.drop();
}

// The connection stays open here, and only the missing answers can show that something is wrong.
static void fallSilent(TitleGame& game) { game.server.switches.silent = true; }

// A phone in standby doesn't notice the lost connection, and sends no heartbeats.
static void wakeOnADeadLine(TitleGame& game) {
    network().enterBackground();
    game.server.switches.silent = true;
    // The time for a heartbeat runs out in the background. After the return the client has to
    // notice the dead line, and once the server speaks again, the reconnect must succeed.
    game.pass(HEART_TIMEOUT);
    network().enterForeground();
    game.pass(8);
    game.server.switches.silent = false;
}

static void dropTwice(TitleGame& game) {
    // The answer to the first attempt would need two seconds, and the second drop comes after one.
    // The client must forget that attempt and begin another.
    game.server.switches.slow = 2;
    game.drop();
    game.pass(1);
    game.server.dropAll();
}

static void dropAndRefuse(TitleGame& game) {
    // The reconnect reaches the server but is refused at the entry, which ends at the title with a
    // message and not in further attempts.
    game.server.switches.refuseEnter = 1;
    game.drop();
}

static void changeAccount(TitleGame& game) {
    Settings::openSettingUI();
    game.pass(0.5);
    game.hand.tap("page:settings/btnSwitch");
    game.pass(0.5);
    game.hand.tap("TipsUI/ui/yes");
}

static void logInTwice(TitleGame& game) {
    // A second client without screens: its end of the connection goes straight to the server and
    // enters with the same player, so the server kicks the first.
    auto [mine, theirs] = zr::memoryTransport();
    game.server.enter(game.server.accept(std::move(theirs)), game.player);
    game.pass(1);
    EXPECT_TRUE(game.isOpen("LoginUI"));
    game.hand.tap("TopTipsUI/ui/yes");
}

static void leaveBeforeTheKick(TitleGame& game) {
    kick(game, 2);  // the packet is on its way when the player leaves
    // The new login uses a new connection. The kick belongs to the old one and must neither end
    // the new login nor show a dialog.
    Login::backLogin();
    game.hand.tap("startbtn");
}

static void comeBackInTime(TitleGame& game) {
    // After ten seconds away the sign of the lost connection must be showing; later the story
    // expects the player online again.
    EXPECT_TRUE(stage().currentScene()->getChild("reloginTips")->isVisible());
    game.reachable = true;
}

static void pressBack(TitleGame&) { uiManager().closeTopUIByKeyEsc(); }
static void tryAgain(TitleGame& game) { game.hand.tap("reloginUI/ui/yes"); }
static void giveUp(TitleGame& game) { game.hand.tap("reloginUI/ui/no"); }

static void comeBackAndTry(TitleGame& game) {
    game.reachable = true;
    tryAgain(game);
}

constexpr LoginStatus offline = LOGIN_STATUS_OFFLINE, online = LOGIN_STATUS_ONLINE, lost = LOGIN_STATUS_DISCONNECT;
// The longest way to the question: the silence must first be noticed, then the automatic attempts
// must run out, with room for two attempts that end by timeout.
constexpr double untilAsked = HEART_TIMEOUT + RELOIN_AUTO_TIME + 2 * RELOIN_TIMEOUT;

// The last column lists the entries in order: `{false}` is a login alone, `{false, true}` a login
// and a reconnect, `{false, false}` two logins. A story that is lost during loading and stays away
// still has one login, because the load ends and opens the world without a connection.
static const LoginStory stories[] = {
    {"no answer", connecting, nothing, LOGIN_TIMEOUT, offline, "LoginUI", "TipsUI", {}},
    {"lost while logging in", connecting, drop, 1, offline, "LoginUI", "TipsUI", {}},
    {"lost while choosing a name", creating, drop, 1, offline, "LoginUI", "TipsUI", {}},
    {"a refused name", creating, refuseName, 1, offline, "CreatePlayerUI", "", {}},
    {"kicked while loading", loading, kickOne, 3, offline, "LoginUI", "TopTipsUI", {}},
    {"reconnected while loading", loading, dropUntilBack, 3, online, "BattleUI", "", {true}},
    {"lost while loading, and still away", loading, dropForGood, 3, lost, "BattleUI", "", {false}},
    {"kicked while loading, and in again at once", loading, kickAndReturn, 3, online, "BattleUI", "", {false}},
    {"lost where nothing reconnects by itself", playing, dropWithoutRelogin, 1, lost, "BattleUI", "reloginUI", {false}},
    {"the server falls silent", playing, fallSilent, untilAsked, lost, "BattleUI", "reloginUI", {false}},
    {"woken, and the line has died meanwhile", playing, wakeOnADeadLine, 3, online, "BattleUI", "", {false, true}},
    {"lost for a moment", playing, drop, 3, online, "BattleUI", "", {false, true}},
    {"lost again before a slow answer has come", playing, dropTwice, 9, online, "BattleUI", "", {false, true}},
    {"the session has run out", playing, dropAndRefuse, 3, offline, "LoginUI", "TipsUI", {false}},
    {"kicked by a second login, and in again", playing, logInTwice, 3, online, "BattleUI", "", {false, false}},
    {"kicked with all others", playing, kickAll, 1, offline, "LoginUI", "TipsUI", {false}},
    {"a late word on the old connection", playing, leaveBeforeTheKick, 3, online, "BattleUI", "", {false, false}},
    {"on to another account", playing, changeAccount, 1, offline, "AccountLoginUI", "", {false}},
    {"away for seconds", waiting, comeBackInTime, 5, online, "BattleUI", "", {false, true}},
    {"still away", waiting, nothing, 1, lost, "BattleUI", "", {false}},
    {"away for minutes; no key ends the question", asked, pressBack, 100, lost, "BattleUI", "reloginUI", {false}},
    {"away for minutes, then on", asked, comeBackAndTry, 3, online, "BattleUI", "", {false, true}},
    {"asked again after another minute",
     asked,
     tryAgain,
     RELOIN_TIME + RELOIN_TIMEOUT + 2,
     lost,
     "BattleUI",
     "reloginUI",
     {false}},
    {"away for minutes, and enough", asked, giveUp, 1, offline, "LoginUI", "", {false}},
};

class Stories : public testing::TestWithParam<LoginStory> {};
INSTANTIATE_TEST_SUITE_P(Login, Stories, testing::ValuesIn(stories));

// Each story gets a game of its own, so no dialog or server switch carries over to the next.
TEST_P(Stories, EndAsExpected) {
    const LoginStory& story = GetParam();
    SCOPED_TRACE(story.name);
    TitleGame game;
    reach(game, story.state);
    story.happens(game);
    game.pass(story.later);
    EXPECT_EQ(master().login().loginStatus, story.status);
    EXPECT_TRUE(game.isOpen(story.screen)) << uiManager().getTopUIName();
    // Checks the unexpected dialogs too: at most the named one may be open. No story names the
    // loading screen, so it must be gone in all of them.
    for (const char* dialog : {"TipsUI", "TopTipsUI", "reloginUI", "LoadingUI"}) {
        EXPECT_EQ(game.isOpen(dialog), dialog == std::string(story.dialog)) << dialog;
    }
    EXPECT_TRUE(story.status == lost || !waitting().isWaiting("login"));  // lost: it may be reconnecting
    EXPECT_EQ(game.entries, story.entries);
}

TEST(Login, WithoutAConnectionAPurchaseIsReportedAsImpossible) {
    TitleGame game;
    game.enter();
    // Opened while the connection still works, so that afterwards only the purchase itself can
    // fail.
    uiManager().openUI("ShopUI", {});
    game.pass(1);
    game.reachable = false;
    game.drop();
    game.pass(1);
    uiManager().openUI("MountUI", {});
    game.pass(1);
    // Opening a window without a connection must stay quiet; the message is meant for something
    // the player asked for. The purchase below then brings it once.
    EXPECT_EQ(std::ranges::count(game.said(), "请等连接恢复后再试"), 0) << "a window only opens";
    uiManager().closeUI("MountUI");
    game.pass(1);
    game.hand.tap("ShopUI/page:shop/right/btnBuy");
    EXPECT_EQ(std::ranges::count(game.said(), "请等连接恢复后再试"), 1);
}

TEST(Login, AnUnansweredReconnectDoesNotBlockTheScreen) {
    TitleGame game;
    network().addMsgWaitting = game.addMsgWaitting;
    game.enter();
    game.server.switches.silent = true;
    game.drop();
    game.pass(8);
    // Makes sure that the client is in the middle of a reconnect, since otherwise the missing
    // indicator would prove nothing.
    ASSERT_TRUE(master().login().isReconnecting());
    EXPECT_FALSE(waitting().isShown()) << "it would keep all touches away, and cover the sign of the lost connection";
}

TEST(Login, ARefusalSaysWhy) {
    TitleGame game;
    // Pairs of the server's result and the expected text. 9 has no text of its own, so its number
    // is added. 5 stands last because confirming it opens the account window over the title, where
    // the next round would have to begin.
    for (auto [result, text] : {std::pair{2, 68007}, {4, 68026}, {9, 68006}, {5, 68027}}) {
        game.server.switches.refuseLogin = result;
        game.enter();
        EXPECT_EQ(game.dialogText("TipsUI"), lang(text) + (result == 9 ? "(9)" : ""));
        game.hand.tap("TipsUI/ui/confirm");
        EXPECT_EQ(game.isOpen("AccountLoginUI"), result == 5);
    }
}

TEST(Login, APrivateBuildMakesItsOwnToken) {
    TitleGame game;
    config().IsPrivate = true;
    config().PrivateKey = std::string("0123456789abcdef");
    game.start("test");
    const LoginState& state = master().login();
    // The expected value is built from the login time that the client noted at the start, so the
    // test doesn't depend on the clock.
    EXPECT_EQ(state.token.reveal(), zr::MD5("test" + std::to_string(state.loginTime) + "0123456789abcdef"));
}

TEST(Login, PlayingForHoursShowsAReminder) {
    // Values at the limits: one second below an hour shows nothing, one hour the first text, four
    // hours the second and five the third. Each round has a new game, so an earlier dialog can't
    // be mistaken for the new one.
    for (auto [seconds, text] : {std::pair{3599, 0}, {3600, 6374}, {14400, 6375}, {18000, 6376}}) {
        TitleGame game;
        game.receive(SC_FCM_INFO{.seconds = seconds});
        EXPECT_EQ(game.dialogText("TopTipsUI"), text ? lang(text, seconds / 3600) : "");
    }
}

TEST(SystemErrors, NamesInThemAreEscaped) {
    TestClient game;
    // The argument looks like markup. Shown as it is, it would break the line instead of appearing
    // as a name.
    game.receive(SC_SYS_ERROR{71024, {"<br/>"}});
    EXPECT_EQ(game.said(), list(lang(71024, "&lt;br/&gt;")));
}

TEST(Title, StartRefusesClosedServers) {
    TitleGame game;
    game.logIn("test");
    // A reference into the client's own list: changes made here take effect at the next tap on
    // start, without loading the list again.
    ServerEntry& server = master().servers().serverList[master().login().serverId];
    auto start = [&] {
        game.hand.tap("LoginUI/startbtn");
        game.pass(1);
        std::string text = game.dialogText("TipsUI");
        game.hand.tap("TipsUI/ui/confirm");
        return text;
    };
    for (auto [state, text] : {std::pair{STATUS_MAINTAIN, 68018}, {STATUS_FULL, 68019}, {STATUS_CLOSE, 89333}}) {
        server.state = state;
        EXPECT_EQ(start(), lang(text));
    }
    // The state is still `STATUS_CLOSE` from the last round, yet the message with the opening time
    // is expected, so a server that hasn't opened yet is recognised before its state is looked at.
    server.isOpen = false;
    server.openTime = std::to_string(gameClock().time({2031, 5, 3, 9}));
    // Month and day are written without leading zeros, the hour with one.
    EXPECT_EQ(start(), lang(89332, "5月3日09:00"));
    // None of the refused starts may have led to a connection.
    EXPECT_FALSE(game.session);
}

TEST(Title, ChoosingAnotherServerCancelsTheStart) {
    for (double seconds : {0.0, 1.0}) {  // after one second the connection has begun
        TitleGame game;
        game.server.switches.slow = 1;
        game.logIn("test");
        game.hand.tap("LoginUI/startbtn");
        if (seconds > 0) game.pass(seconds);
        game.hand.tap("LoginUI/server/change");
        // Enough time for a complete login with slow answers; the cancelled one must not finish
        // behind the list of servers.
        game.pass(5);
        EXPECT_TRUE(uiManager().isUIOpened(Screen::ServerUI));
        EXPECT_TRUE(game.entries.empty());
    }
}

TEST(Title, AnEarlyStartWaitsForTheLoad) {
    TitleGame game;
    game.logIn("test");
    // Lets the load of the title screen end first. The steps added next make the loader unfinished
    // again, so the tap meets a load in progress.
    game.pass(3);
    for (int i = 0; i < 60; ++i) gameResLoader().addSyncInfo([] {});
    game.hand.tap("LoginUI/startbtn");
    EXPECT_TRUE(waitting().isWaiting("waitloading"));
    // Sixty steps take at most about two seconds at one per frame; the rest is for the login,
    // which must go on by itself without a second tap.
    game.pass(5);
    EXPECT_FALSE(waitting().isWaiting("waitloading"));
    EXPECT_EQ(game.entries, list(false));
}

TEST(Title, ChoosingAnotherServerEndsTheWaitForTheLoad) {
    TitleGame game;
    game.logIn("test");
    game.pass(3);
    // More steps than in the test above, so that the load is surely still running when the other
    // button is tapped.
    for (int i = 0; i < 200; ++i) gameResLoader().addSyncInfo([] {});
    game.hand.tap("LoginUI/startbtn");
    ASSERT_TRUE(waitting().isWaiting("waitloading"));
    game.hand.tap("LoginUI/server/change");
    EXPECT_FALSE(waitting().isWaiting("waitloading"));
}

TEST(Creation, ATypedNameStaysAndARandomOneFollowsTheSex) {
    TitleGame game;
    game.enter("新来的");
    auto& name = static_cast<EditBox&>(game.hand.find("right/btnName/playerNameEditBox"));
    game.hand.tap("btnMan");
    std::string his = name.getText();
    // The same sex again must not draw a new name; only a change does.
    game.hand.tap("btnMan");
    EXPECT_EQ(name.getText(), his);
    game.hand.tap("btnWoman");
    EXPECT_NE(name.getText(), his);
    game.hand.run("tap right/btnName/playerNameEditBox; type 云中谁寄锦书来");  // replaces the suggested name
    // Seven characters were typed and six remain, the longest name allowed.
    EXPECT_EQ(name.getText(), "云中谁寄锦书");
    game.type("right/btnName/playerNameEditBox", "一二三四五六七");
    // The sex changes here, but a name typed by the player isn't replaced by a random one.
    game.hand.tap("btnMan");
    EXPECT_EQ(name.getText(), "一二三四五六");
    game.hand.tap("btnClose");
    EXPECT_TRUE(game.isOpen("LoginUI"));
    EXPECT_FALSE(master().login().connected);
}

TEST(Servers, TheAccountsLatestIsPreselected) {
    TitleGame game;
    config().SvrList = {{.sid = 3, .name = "三"}, {.sid = 5, .name = "五"}, {.sid = 9, .name = "九"}};
    // Logs an account in and returns the server that was preselected. A number other than 0 is
    // then played on and saved to the history; 0 only asks, and leaves the history alone.
    auto choose = [](const std::string& account, int server) {
        master().login().account = account;
        Login::onRequestLogin();
        int before = master().login().serverId;
        if (server) {
            master().login().serverId = server;
            Servers::saveHistoryServer();
        }
        return before;
    };
    EXPECT_EQ(choose("甲", 5), 9);  // a new account: the server with the highest number
    EXPECT_EQ(choose("甲", 3), 5);
    EXPECT_EQ(choose("乙", 0), 9);
    EXPECT_EQ(choose("甲", 0), 3);
    // The latest comes first, and the other account's login has left no trace in this one's list.
    EXPECT_EQ(master().servers().historyServerList, list(3, 5));
    // Removes server 3, the latest one played on. The next in the history, 5, takes its place.
    config().SvrList.erase(config().SvrList.begin());
    EXPECT_EQ(choose("甲", 0), 5);
    store().setString("historyServer", "[\"甲\", {\"account\": \"甲\"");  // damaged
    // A history that can't be read counts as empty, so the account is treated like a new one.
    EXPECT_EQ(choose("甲", 0), 9);
}

TEST(Servers, AreChosenFromTheirGroups) {
    TitleGame game;
    config().SvrGroupList = {{1, "旧"}, {2, "新"}};
    config().SvrList = {{.sid = 3, .group = 1, .name = "三", .state = STATUS_MAINTAIN},
                        {.sid = 4, .group = 1, .name = "四"},
                        {.sid = 5, .group = 1, .name = "五"},
                        {.sid = 9, .group = 2, .name = "九", .recommend = true}};
    master().login().account = "甲";
    Login::onRequestLogin();
    auto tap = [&](DisplayObject& node) {
        // Taps the middle of the node's touch area, converted to screen coordinates, because the
        // cells of a list have no unique path for the hand.
        Vec2 at = node.parentNode()->convertToWorldSpace(node.getTouchBox().centre());
        game.hand.tap(std::to_string(at.x) + "," + std::to_string(at.y));
    };
    auto list = [&](const char* name) -> ListView& {
        return static_cast<ListView&>(game.hand.find(std::string("ServerUI/") + name));
    };
    // Rows count from 1, and each holds up to two servers, with the buttons `serverbtn1` and
    // `serverbtn2`.
    auto cell = [&](int row, const char* node) -> DisplayObject& {
        return *static_cast<Control*>(list("server").getItem(row))->find(node);
    };
    game.hand.tap("LoginUI/server/change");
    EXPECT_EQ(list("group").getItemNum(), 4);  // played before, recommended, and the groups, newest first
    EXPECT_EQ(list("server").getItemNum(), 1);
    // The fourth and last entry is the oldest group, 旧, with three servers.
    tap(*list("group").getItem(4));
    EXPECT_EQ(list("server").getItemNum(), 2);  // two rows: 五 and 四, then 三 alone
    EXPECT_FALSE(cell(2, "server2").isVisible());
    // This is 三, which is under maintenance: the tap brings a message, and the preselected server
    // 9 stays chosen.
    tap(cell(2, "serverbtn1"));
    EXPECT_TRUE(game.isOpen("TipsUI"));
    EXPECT_EQ(master().login().serverId, 9);
    game.hand.tap("TipsUI/ui/confirm");
    // The second button of the first row is 四, which is open, so the list closes and the title
    // shows the new name.
    tap(cell(1, "serverbtn2"));
    EXPECT_FALSE(game.isOpen("ServerUI"));
    EXPECT_EQ(game.text("LoginUI/server/nametxt"), "四");
}

TEST(Master, CountsCalendarDays) {
    TestClient game;
    // Noon unless an hour is given, so that a case names one only where midnight matters.
    auto date = [](int year, int month, int day, int hour = 12) {
        return ServerTime{gameClock().time({year, month, day, hour})};
    };
    // The opening day counts as day 1, and midnight begins the next: from noon on 31 December to
    // 0:00 on 1 January is only twelve hours, but day 2. Two years from 1 March 2016 are 730 days
    // later, so day 731. Twenty-three hours within one date stay day 1.
    struct {
        ServerTime open, now;
        int days;
    } cases[] = {{date(2016, 12, 31), date(2017, 1, 1, 0), 2},
                 {date(2017, 12, 31), date(2018, 1, 1), 2},
                 {date(2016, 3, 1), date(2018, 3, 1), 731},
                 {date(2024, 5, 1, 0), date(2024, 5, 1, 23), 1}};
    for (auto& [open, now, days] : cases) {
        master().login().openTime = open;
        EXPECT_EQ(master().getOpenDays(now), days);
    }
}
