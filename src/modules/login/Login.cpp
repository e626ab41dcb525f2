/*
 * Leads an account through the login by answering the server's packets: each handler stores what
 * it learned in the login state or the player's attributes and sends the next request. A first
 * login and a reconnect share the handlers for the connection and for the end of the first data;
 * `loginStatus` tells them apart, so it must be read before `finishLogin` changes it. A first
 * login goes through the loading screen, a reconnect straight back into the world. Failures of a
 * login end at the title with a message, while a refused reconnect attempt is repeated later.
 */
#include "modules/login/Login.h"

#include "core/Client.h"
#include "core/DownloadedContent.h"
#include "core/Feature.h"
#include "core/dialogs/TipsUI.h"
#include "core/net/WindowRequests.h"
#include "core/ui/Helpers.h"
#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/login/Screens.h"
#include "modules/login/ui/LoadingUI.h"
#include "modules/loginNotice/LoginNotice.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/sdk/SdkInfo.h"
#include "modules/sdk/SdkUser.h"
#include "modules/sdk/Servers.h"
#include "modules/sdk/WebLogic.h"
#include "modules/settings/Settings.h"
#include "platform/engine/Files.h"
#include "platform/zr/Digest.h"
#include "platform/zr/FrameAnimations.h"
#include "protocol/LoginProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "protocol/SystemProtocol.h"

// ---- account and server

static void askWhoPlays(void (*askPlatform)()) {
    if (!config().IsSdkLogin) {
        uiManager().openUI(Screen::AccountLoginUI);
        return;
    }
    // Cleared before the platform is asked, so that the previous account isn't taken for the new
    // one while the answer is pending.
    master().login().account.clear();
    askPlatform();
}

void Login::requestLogin() { askWhoPlays(SdkUser::login); }
void Login::requestSwitch() { askWhoPlays(SdkUser::switchAccount); }

// Joins account, decimal login time and key in this order, without separators. `sendLogin` sends
// account and time next to the token, so neither may change between this call and the login, or
// the token no longer belongs to them.
void Login::updateToken() {
    LoginState& state = master().login();
    state.token = zr::MD5(state.account + std::to_string(state.loginTime) + config().PrivateKey.reveal());
}

void Login::onRequestLogin() {
    // Drops the choice made for the previous account; a server is chosen anew for this one when
    // the list is requested.
    master().login().serverId = 0;
    Servers::requestServerList([] {
        webLogic().uploadLoginStep(LOGIN_STEP_SERVER);
        eventBus().dispatch(Event::ServerChange{});
        eventBus().dispatch(Event::LoginNotice{});
    });
}

// ---- connection

void Login::connect() {
    LoginState& state = master().login();
    // An old connection is closed first. `disconnect` calls no callbacks, so this isn't mistaken
    // for a lost connection.
    if (state.connected) disconnect();
    network().connect(state.ip, state.port);
}

// The timer keeps only the pointer, so `errorCode` must outlive the wait, as a string constant
// does. Whoever ends the wait early has to remove it under the same key, "login"; otherwise the
// timeout throws the player back to the title.
void Login::waitForServer(const char* errorCode) {
    waitting().add("login", {.delay = LOGIN_WAIT_SHIW_TIME, .timeout = LOGIN_TIMEOUT, .onTimeout = [errorCode] {
        abortLogin(errorCode);
    }});
}

std::string Login::failure(const std::string& code) {
    constexpr int textNoAnswer = 68010;
    return lang(textNoAnswer) + "(" + code + ")";
}

// Goes to the title before it shows the message, so the dialog belongs to the title and not to the
// screen being left.
void Login::abortLogin(const std::string& code) {
    backLogin();
    showTipsOnlyConfirm(failure(code));
}

static void sendLogin(const LoginState& state) {
    const ServerEntry* server = Servers::chosen();
    if (!server) return Login::abortLogin(ERROR_CODE::CONNECT);  // the server was removed from the list
    // A platform id that isn't a number is sent as 0, since `atoi` gives 0 for it.
    network().sendMsg(CS_ACCOUNT_LOGIN{.loginTime = state.loginTime,
                                       .serverId = state.serverId,
                                       .account = state.account,
                                       .pfid = std::atoi(sdkInfo().getSdkPfid().c_str()),
                                       .token = state.token,
                                       .channelId = sdkInfo().getSdkChannelId(),
                                       .logServerId = server->logServerId,
                                       .fcm = state.fcm});
}

static void sendRelogin() {
    const LoginState& state = master().login();
    // This may run late, as the callback of a web request. By then the connection may be lost
    // again or the player back at the title, and nothing may be sent.
    if (!state.connected || state.loginStatus != LOGIN_STATUS_DISCONNECT) return;
    PlayerId player = master().attributes().playerId;
    network().sendMsg(CS_ACCOUNT_RELOGIN{.accountId = state.accountId,
                                         .playerId = player,
                                         .session = state.session,
                                         .account = state.account,
                                         .fcm = state.fcm});
}

static void onSCConnect(const SC_CONNECT& answer) {
    LoginState& state = master().login();
    // Only a player who was in the game and lost the connection has this status; a first login
    // hasn't.
    bool isRelogin = state.loginStatus == LOGIN_STATUS_DISCONNECT;
    // A failed login gives up at once, but a failed reconnect leaves the player in the world and
    // plans another attempt.
    if (answer.result != 0) {
        if (!isRelogin) return Login::abortLogin(ERROR_CODE::CONNECT);
        return Login::reloginLater();
    }
    // Must be set before the last lines, because `sendRelogin` sends nothing without it.
    state.connected = true;
    state.nextHeartTime = gameClock().time() + std::int64_t(HEART_INTERVAL);
    // Forgets a character created during an earlier connection; otherwise `enterGame` would report
    // this entry as a first one.
    state.isCreatePlayer = false;
    webLogic().uploadLoginStep(LOGIN_STEP_CONNECT);
    Login::updateReloginTips();
    if (!isRelogin) sendLogin(state);
    else if (state.fcm == 0 && config().IsSdkLogin) webLogic().reloginCheckFCM(sendRelogin);
    else sendRelogin();
}

// ---- account and character

static void onSCAccountLogin(const SC_ACCOUNT_LOGIN& answer) {
    constexpr int textUnverified = 68007, textBanned = 68026, textExpired = 68027, textLoginFailed = 68006;
    if (answer.result == ACCOUNT_OK) {
        // Stored before the list is requested, since the handler of the list compares this id with
        // `creatingFor`.
        master().login().accountId = answer.accountId;
        network().sendMsg(CS_ACCOUNT_PLAYER_LIST{});
        Settings::update();
        return;
    }
    // All refusals lead back to the title first; the cases below differ only in the message, and
    // an expired login also asks for the account again once confirmed. Unlisted results show their
    // number, so 9 ends in "(9)".
    Login::backLogin();
    switch (answer.result) {
    case ACCOUNT_UNVERIFIED: return showTipsOnlyConfirm(lang(textUnverified));
    case ACCOUNT_BANNED: return showTipsOnlyConfirm(lang(textBanned));
    case ACCOUNT_EXPIRED:
        return showTips(uiManager().scope(),
                        {.text = lang(textExpired), .confirm = Login::requestLogin, .onlyConfirm = true});
    default: return showTipsOnlyConfirm(lang(textLoginFailed) + "(" + std::to_string(answer.result) + ")");
    }
}

static void onSCAccountPlayerList(const SC_ACCOUNT_PLAYER_LIST& answer) {
    if (answer.list.empty()) {
        // The player now takes as long as he likes to choose a name, so the login timeout must not
        // go on.
        waitting().remove("login");
        uiManager().closeSilently(Screen::LoginUI);
        uiManager().openUI(Screen::CreatePlayerUI);
        return;
    }
    LoginState& state = master().login();
    // true if the character was created, but the answer was lost
    state.isCreatePlayer = std::exchange(state.creatingFor, {}) == state.accountId;
    const AccountPlayer& player = answer.list.front();  // accounts play their first character
    // Filled in from the list already, before the server sends the full data of the character.
    PlayerData& mine = master().attributes();
    mine.playerId = player.id;
    mine.playerName = player.name;
    mine.profession = player.profession;
    mine.sex = player.sex;
    mine.level = player.level;
    network().sendMsg(CS_ACCOUNT_SELECT_PLAYER{player.id});
}

static void onSCCreatePlayer(const SC_CREATE_PLAYER& answer) {
    LoginState& state = master().login();
    // An answer has come, whatever it says, so the next character list need not find out whether
    // the creation succeeded.
    state.creatingFor = {};
    if (answer.result == CREATE_OK) {
        master().attributes().playerId = answer.playerId;
        state.isCreatePlayer = true;
        state.playerCreateTime = answer.createTime;
        webLogic().uploadLoginStep(LOGIN_STEP_CREATE);
        SdkUser::notifyCreateRole(answer.createTime);
        // The wait for "login" stays on here: the server goes on by itself to the first data.
        // After a refusal it is removed below, so that the player can try another name.
        return;
    }
    waitting().remove("login");
    static constexpr std::pair<CreateResult, int> reasons[] = {{CREATE_NAME_TAKEN, 67005},
                                                               {CREATE_NAME_LENGTH, 67002},
                                                               {CREATE_FULL, 67006},
                                                               {CREATE_NAME_FORBIDDEN, 43},
                                                               {CREATE_REFUSED, 45}};
    for (auto [result, text] : reasons)
        if (result == answer.result) refuse(text);
}

// ---- into the game

static void onSCEnterGame(const SC_ENTER_GAME& answer) {
    if (answer.result != Refused::no) return Login::abortLogin(ERROR_CODE::ENTER_GAME);
    // done now, because the new data arrives right after this packet
    guarded("renewing records", [] { kept().connected(); });
    network().isEnterGame = true;
    // Kept for `sendRelogin`, which identifies the player with it after a lost connection.
    master().login().session = answer.session;
}

static void onSCKeptHeard(const SC_KEPT_HEARD& heard) {
    network().resendLost(heard.count, master().login().isReconnecting());
}

// Used by both ways into the world. After a reconnect the main screen is often still open and must
// not be opened twice; `isRelogin` only decides which events follow.
static void enterGame(bool isRelogin) {
    uiManager().closeSilently(Screen::CreatePlayerUI);
    uiManager().closeSilently(Screen::LoginUI);
    if (!uiManager().isUIOpened(Screen::BattleUI)) uiManager().openUI(Screen::BattleUI);
    network().sendMsg(CS_PLAYER_ENTER_SCENE_SUCCESS{});
    eventBus().dispatch(Event::EnterGameEnd{isRelogin});
    if (isRelogin) eventBus().dispatch(Event::ConnectionIsBack{});
    webLogic().uploadLoginStep(master().login().isCreatePlayer ? LOGIN_STEP_ENTER_GAME_FIRST : LOGIN_STEP_ENTER_GAME);
    client().reach("world");
}

// Opens the loading screen, waits a moment so that it gets drawn, then frees the old scene's
// resources and loads the new ones. The cleaning stands before the start, so it can't remove what
// this load brings in.
static void loadAndEnter() {
    constexpr float firstFrame = 0.01f;                             // shows the screen before the work begins
    DownloadedContent::noteWaiting(files().writablePath(), false);  // a crash from now on counts as a failed start
    auto* screen = static_cast<LoadingUI*>(uiManager().openUI(Screen::LoadingUI, {}));
    performWithDelay(*screen, [screen] {
        textureCache().clearScene();
        animations().removeUnusedAnimationDatas();
        // If a reconnect has already entered the world, it isn't entered again. A return to the title closes the
        // screen, which also cancels this callback.
        screen->start([] {
            if (!uiManager().isUIOpened(Screen::BattleUI)) enterGame(false);
        });
    }, firstFrame);
}

static void onSCPlayerEndData(const SC_PLAYER_END_DATA&) {
    LoginState& state = master().login();
    // Read before `finishLogin`, which sets the player online; afterwards a reconnect would look
    // like a first login.
    bool isRelogin = state.loginStatus == LOGIN_STATUS_DISCONNECT;
    Login::finishLogin();
    eventBus().dispatch(Event::EnterGameStart{isRelogin});
    if (!isRelogin) SdkUser::notifyEnterGame();
    if (!state.connected) {  // a guest, who enters without a login
        eventBus().dispatch(Event::EnterGameEnd{isRelogin});
        return;
    }
    // A reconnecting player still has his world in memory, so he skips the loading screen.
    if (isRelogin) enterGame(true);
    else loadAndEnter();
}

static void onSCFcmInfo(const SC_FCM_INFO& info) {
    // Whole hours, rounded down: 3599 seconds give 0 and no message, 14400 give 4 and the text for
    // three hours or more, 18000 give 5 and the strongest text.
    int hours = info.seconds / 3600;
    if (hours < 1) return;
    std::string text = lang(hours >= 5 ? 6376 : hours >= 3 ? 6375 : 6374, hours);
    showTopTipsOnlyConfirm(uiManager().scope(), text, [] { SdkUser::showFCM(); }, lang(texts::hint));
}

static const Feature login("loginSteps", [](Client& client) {
    client.on(onSCConnect);
    client.on(onSCAccountLogin);
    client.on(onSCAccountPlayerList);
    client.on(onSCCreatePlayer);
    client.on(onSCEnterGame);
    client.on(onSCKeptHeard);
    client.on(onSCPlayerEndData);
    client.network.ignore("SC_ANTI_ADDICTION_TIME");
    client.on(onSCFcmInfo);
});
