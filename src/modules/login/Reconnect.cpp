/*
 * Brings the player back after the connection drops, and handles the server's pings, kicks, texts,
 * deliveries and errors. A lost connection sets LOGIN_STATUS_DISCONNECT and calls relogin; an
 * attempt that times out goes to reloginLater, which plans the next one through reloginAfter,
 * until finishLogin or backLogin ends the chain. The status and times live in LoginState, the
 * timers in ReconnectState. updateReloginTips derives the sign from that state and from whether
 * the dialog is open, so it has to run after both have changed.
 */
#include "config/LanguageRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/base/Scene.h"
#include "core/dialogs/Offline.h"
#include "core/dialogs/PlayerMenuUI.h"
#include "core/dialogs/TipsUI.h"
#include "core/scene/MainScene.h"
#include "core/ui/EffectManager.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/Lang.h"
#include "core/utils/Time.h"
#include "modules/login/Login.h"
#include "modules/login/Screens.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "platform/base/Change.h"
#include "protocol/SystemProtocol.h"
#include "qkgame/model/vo/MonsterVo.h"

static constexpr Vec2 RELOGIN_TIPS_POS{0, 110};  // offset from the screen's middle, below the announcements
static constexpr const char* reloginTips = "reloginTips";

// The two scopes are separate so that a new check of the sign doesn't cancel the planned attempt,
// and the other way round.
struct ReconnectState {
    Scope nextAttempt, nextTipCheck;
    double saidAt = 0;  // when the player was last told that a packet wasn't sent
};

// Doesn't touch loginStatus itself: after a timed-out attempt it is still LOGIN_STATUS_DISCONNECT,
// which relogin requires.
void Login::disconnect() {
    network().disconnect();
    master().login().connected = false;
}

// ---- attempts

static void showReloginUI(bool show) {
    constexpr int textAskReconnect = 68001, textTrying = 68029, textReconnect = 68002, textLeave = 68003;
    if (!show) return uiManager().closeSilently(Screen::reloginUI);
    // reloginLater asks for the dialog again after each late attempt; an open one stays as it is.
    if (uiManager().isUIOpened(Screen::reloginUI)) return;
    uiManager().openUI(Screen::reloginUI,
                       {.text = lang(config().NoAutoRelogin ? textAskReconnect : textTrying), .confirm = [] {
        // Restarts the count: secondsOfTrying is 0 again, and isRetryingTooLong now compares with
        // RELOIN_TIME instead of RELOIN_AUTO_TIME.
        master().login().reloginTime = gameClock().time();
        Login::reloginAfter(0.01);
    }, .cancel = Login::backLogin, .yes = lang(textReconnect), .no = lang(textLeave), .mustAnswer = true});
}

// A set reloginTime wins. Lost at 1000, the result at 1030 is 30; if the player retries at 1040,
// it is 5 at 1045.
static std::int64_t secondsOfTrying() {  // since the connection was lost, or the player has asked to retry
    const LoginState& state = master().login();
    return gameClock().time() - (state.reloginTime ? state.reloginTime : state.disconnectTime);
}
static bool isRetryingTooLong() {
    return secondsOfTrying() > (master().login().reloginTime ? RELOIN_TIME : RELOIN_AUTO_TIME);
}

void Login::relogin() {
    // The timer may fire after the player has logged in or gone back to the title; then there is
    // nothing to do.
    if (master().login().loginStatus != LOGIN_STATUS_DISCONNECT) return;
    if (config().NoAutoRelogin && isRetryingTooLong()) {
        // No further attempt is planned here: the dialog's confirm button starts the next one.
        showReloginUI(true);
    } else {
        connect();
        constexpr double never = 2 * RELOIN_TIMEOUT;  // no waiting indicator: the sign for a lost connection shows
        waitting().add("login", {.delay = never, .timeout = RELOIN_TIMEOUT, .onTimeout = [] {
            // The unanswered connection is closed before the next attempt is planned.
            disconnect();
            reloginLater();
        }});
    }
    updateReloginTips();
}

// Keeps trying to reconnect, at growing intervals. After a while the player may leave, or retry at once.
void Login::reloginLater() {
    constexpr double maxDelay = 60;
    waitting().remove("login");
    if (isRetryingTooLong()) showReloginUI(true);
    updateReloginTips();
    // A tenth of the time spent so far: after 300 seconds the next attempt waits 30, and from 600
    // on it waits 60. RELOGIN_DELAY is the lower bound and must not exceed maxDelay, as std::clamp
    // requires. A retry by the player shortens the wait again, because it restarts the count.
    reloginAfter(std::clamp(double(secondsOfTrying()) / 10, RELOGIN_DELAY, maxDelay));
}

void Login::reloginAfter(double seconds) {
    Scope& nextAttempt = kept<ReconnectState>().nextAttempt;
    // Drops the attempt planned before, so that the dialog's button and the automatic retries
    // don't lead to two attempts.
    nextAttempt.end();
    timers().after(nextAttempt, seconds, relogin);
}

static void onSCDisconnect(const SC_DISCONNECT& lost) {
    LoginState& state = master().login();
    state.connected = false;
    waitting().remove("login");
    // Not in the game yet, so there is no session to restore: the login ends with the server's
    // reason.
    if (state.loginStatus == LOGIN_STATUS_OFFLINE) {
        Login::abortLogin(std::to_string(lost.reason));
    } else {
        state.loginStatus = LOGIN_STATUS_DISCONNECT;
        std::int64_t now = gameClock().time();
        // A failed retry may report another disconnect. The first time is kept, so that the total
        // keeps growing until finishLogin or backLogin sets it to 0.
        if (!state.disconnectTime) state.disconnectTime = now;
        // Backdated so that secondsOfTrying gives RELOIN_TIME + 1, just over the limit: relogin
        // then asks the player instead of connecting.
        if (config().NoAutoRelogin) state.reloginTime = now - RELOIN_TIME - 1;
        Login::relogin();
    }
    eventBus().dispatch(Event::Disconnect{});
}

// Both times go back to 0, otherwise the next loss would be counted from this one. The status is
// set before updateReloginTips, which reads it to hide the sign.
void Login::finishLogin() {
    LoginState& state = master().login();
    waitting().remove("login");
    showReloginUI(false);
    state.loginStatus = LOGIN_STATUS_ONLINE;
    state.disconnectTime = state.reloginTime = 0;
    updateReloginTips();
}

// ---- the sign for a lost connection

static constexpr int overScreens = 24;  // above all screens, but below the waiting indicator, which blocks touches

// The sign belongs to the current scene and is looked up there by name. It is built when first
// needed and afterwards only shown or hidden; a scene without one gets its own.
static void showTip(bool show) {
    constexpr int textReconnecting = 68028;
    Scene* scene = stage().currentScene();
    if (!scene) return;
    DisplayObject* tip = scene->getChild(reloginTips);
    if (tip) tip->setVisible(show);
    if (tip || !show) return;
    auto sign = create<Control>();
    sign->setName(reloginTips);
    auto ground = Image9::createWithFrame("ground", "veil.message", {460, 72});
    ground->setAnchorPoint(0.5f, 0.5f);
    sign->addChild(ground);
    auto wheel = EffectManager::createEffectById("wheel", effects::matching);
    wheel->playAnimation(Loop::yes);
    wheel->setScale(0.7f);
    wheel->setPosition(-96, 0);
    sign->addChild(wheel);
    auto words = Label::createWithText("words", lang(textReconnecting), 24);
    words->setAnchorPoint(0, 0.5f);
    words->setPosition(-56, 0);
    sign->addChild(words);
    scene->addChild(sign, overScreens);
    sign->moveToCenter(RELOGIN_TIPS_POS.x, RELOGIN_TIPS_POS.y);
}

// Shows the sign when the connection is lost, or when the heartbeat is overdue and `connected` is
// false. Called after each change of state, and by its own timer.
void Login::updateReloginTips() {
    const LoginState& state = master().login();
    Scope& nextCheck = kept<ReconnectState>().nextTipCheck;
    // Each call replaces the planned check; otherwise each ping would add another.
    nextCheck.end();
    bool isLost = state.loginStatus == LOGIN_STATUS_DISCONNECT, isLate = false;
    if (state.loginStatus == LOGIN_STATUS_ONLINE && state.nextHeartTime) {
        std::int64_t late = gameClock().time() - state.nextHeartTime;
        isLate = late > RELOIN_TIPS_TIME;
        // Checks again at the first second that counts as late. The comparison is strict, hence
        // the + 1: if the heartbeat is 2 seconds overdue, the check comes after RELOIN_TIPS_TIME -
        // 1 seconds, when it is RELOIN_TIPS_TIME + 1 overdue.
        if (!isLate) timers().after(nextCheck, double(RELOIN_TIPS_TIME - late + 1), updateReloginTips);
    }
    bool isSaid = uiManager().isUIOpened(Screen::reloginUI);
    // The dialog takes the place of the sign, so callers open or close it before they call this.
    showTip((isLost || (isLate && !state.connected)) && !isSaid);
}

static void onSCSysPing(const SC_SYS_PING& answer) {
    LoginState& state = master().login();
    // Added to the local time, the offset gives the server's: with 1050 on the server and 1000
    // here it is 50.
    gameClock().serverTimeOffset = Time::clampedTime(answer.serverTime) - gameClock().time();
    if (state.connected) state.nextHeartTime = gameClock().time() + std::int64_t(HEART_INTERVAL);
    // During a reconnect the sign is left to relogin and reloginLater.
    if (state.loginStatus != LOGIN_STATUS_DISCONNECT) Login::updateReloginTips();
}

// Tells the player once per tap, however many packets the tap sends: they are all sent at the same moment.
static void onUnsent(const Event::Unsent&) {
    if (master().login().isReconnecting() && changeTo(kept<ReconnectState>().saidAt, timers().now())) sayIfOffline();
}

static void onSCDelay(const SC_DELAY& delay) { master().login().netDelay = delay.delay; }

// ---- back to the title

void Login::backLogin() {
    LoginState& state = master().login();
    state.disconnectTime = state.reloginTime = 0;
    // Set before disconnect(): a disconnect message handled from here on takes the offline branch
    // of onSCDisconnect, and a late relogin returns at once.
    state.loginStatus = LOGIN_STATUS_OFFLINE;
    disconnect();
    kept<ReconnectState>().nextAttempt.end();
    eventBus().dispatch(Event::BackLogin{});
    mainScene().clearBattleScene();
    uiManager().releaseAllUI();
    updateReloginTips();
    waitting().clear();
    textureCache().delAllGTextureMark();
    audioEngineManager().stopAllEffects();
    // Opened last, because releaseAllUI would release the title too.
    uiManager().openUI(Screen::LoginUI, TitleVisit::again);
}

enum Kick { KICK_OTHER_LOGIN = 1, KICK_ALL = 2 };

static void onSCSysKick(const SC_SYS_KICK& kick) {
    constexpr int textLoggedInElsewhere = 68004, textLogInAgain = 68015, textCancel = 68016, textMaintenance = 68020;
    constexpr int textCutOff = 68005;
    // Comes before the message, since backLogin releases all screens. An unknown kind is shown
    // with its number, such as "(7)".
    Login::backLogin();
    switch (kick.kind) {
    case KICK_OTHER_LOGIN:
        return showTopTips(uiManager().scope(), {.text = lang(textLoggedInElsewhere), .confirm = [] {
            Login::connect();
            Login::waitForServer(ERROR_CODE::KICK_LOGIN);
        }, .yes = lang(textLogInAgain), .no = lang(textCancel)});
    case KICK_ALL: return showTipsOnlyConfirm(lang(textMaintenance));
    default: return showTipsOnlyConfirm(lang(textCutOff) + "<br/>(" + std::to_string(kick.kind) + ")");
    }
}

// ---- the server's messages

enum SysError { CANNOT_ATTACK = 6500, TARGET_PROTECTED = 6501, GATHERED_BY_OTHER = 13602, PLAYER_GONE = 86620 };

static void onSCSysNews(const SC_SYS_NEWS& news) {
    bool known = conf::language().find(news.code);
    if (!known) return warnOnce("the server's text " + std::to_string(news.code) + " is unknown");
    // A missing argument becomes its own placeholder: with two arguments, arg(2) gives "{2}".
    // Arguments after the tenth are ignored.
    auto arg = [&](std::size_t i) { return i < news.args.size() ? news.args[i] : "{" + std::to_string(i) + "}"; };
    say(news.code, arg(0), arg(1), arg(2), arg(3), arg(4), arg(5), arg(6), arg(7), arg(8), arg(9));
}

struct Deliveries : NewAtLogin {
    std::int64_t last = 0;  // the number of the latest delivery
    // During a reconnect the number is kept, so that a repeated delivery is still recognised. A
    // fresh login counts from 0.
    void reset() {
        if (!master().login().isReconnecting()) last = 0;
    }
};

// If the receipt was lost with the connection, the server sends the delivery again.
static void onSCSysDelivery(const SC_SYS_DELIVERY& delivery) {
    // A repeated delivery gets a receipt as well, because the first one may not have arrived.
    network().sendMsg(CS_SYS_RECEIPT{delivery.number});
    std::int64_t& last = kept<Deliveries>().last;
    // Numbers have to grow: after 7, another 7 is dropped and 8 is handled.
    if (delivery.number <= last) return;
    last = delivery.number;
    network().receive(delivery.packet);
}

static void sayProtection() {
    constexpr std::int64_t protectedSeconds = 60;  // from when the target entered the world
    auto* target = dynamic_cast<MonsterVo*>(sceneProxy().getPlayerTarget());
    if (!target) return;
    // The creation time is in milliseconds, the server time in seconds. Created at 1000000 and
    // asked at second 1020: 1000000 + (60 - 1020) * 1000 leaves 40000, shown as 40.
    std::int64_t left = target->getCreateTime() + (protectedSeconds - gameClock().getServerTime().seconds) * 1000;
    if (left > 0) commonUI().showCenterMsg(lang(TARGET_PROTECTED, left / 1000));
}

static void onSCSysError(const SC_SYS_ERROR& error) {
    if (error.code == TARGET_PROTECTED) {
        // Needs the target, so it runs before the switch below resets it. It shows the remaining
        // seconds instead of the plain text.
        sayProtection();
    } else {
        audioEngineManager().playEffect(Sound::REFUSED);
        onSCSysNews({error.code, error.args});
    }
    switch (error.code) {
    case CANNOT_ATTACK:
    case TARGET_PROTECTED: onHook().stopOnHook(); return sceneProxy().resetPlayerTargetId();
    case GATHERED_BY_OTHER:
        // The target is marked before the reset, after which it could no longer be found here.
        if (auto* thing = dynamic_cast<CollectDropVo*>(sceneProxy().getPlayerTarget()))
            thing->setHasCollectByOther(true);
        return sceneProxy().resetPlayerTargetId();
    case PLAYER_GONE: return uiManager().closeSilently(Screen::PlayerMenuUI);
    }
}

// Each handler's parameter type tells which message or event it receives.
static const Feature reconnect("reconnect", [](Client& client) {
    client.on(onSCDisconnect);
    client.on(onSCSysPing);
    client.on(onSCDelay);
    client.hear(onUnsent);
    client.network.ignore("SC_TCP_NODELAY_NORMAL");
    client.on(onSCSysKick);
    client.on(onSCSysNews);
    client.on(onSCSysDelivery);
    client.on(onSCSysError);
});
