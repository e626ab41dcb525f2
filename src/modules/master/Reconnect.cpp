// What happens when the connection is lost, when the server throws the player out, and when it says what has failed.

#include "config/LanguageRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/base/Scene.h"
#include "core/dialogs/TipsUI.h"
#include "core/managers/EffectManager.h"
#include "core/scene/MainScene.h"
#include "core/ui/Label.h"
#include "core/utils/Lang.h"
#include "modules/master/Login.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/master/Screens.h"
#include "protocol/SystemProtocol.h"

static constexpr int reloginEffect = 34220;
static constexpr Vec2 RELOGIN_TIPS_POS{0, 180};         // from the screen's middle
static constexpr const char* reloginTips = "reloginTips";

// Holds the timer of the pending attempt. There is one scope for all of them, so ending it drops
// the attempt that still waits.
struct NextAttempt { Scope timer; };
static Scope& nextAttempt() {
    return kept().get<NextAttempt>(typeNumber<NextAttempt>(), [] { return NextAttempt(); }).timer;
}

void Login::disconnect() {
    network().disconnect();
    master().login().connected = false;
}

// ---- attempts

static void showReloginUI(bool show) {
    // Goes first in both cases: the indicator belongs to the attempts that the player asked for,
    // and these are over when he is asked again or has got in.
    waitting().remove("relogin");
    if (!show) return uiManager().closeUI(Screen::reloginUI, true);
    if (uiManager().isUIOpened(Screen::reloginUI)) return;
    uiManager().openUI(Screen::reloginUI, {.text = lang(68001), .confirm = [] {
        // From here on relogin() measures RELOIN_TIME from the player's answer, no longer
        // RELOIN_AUTO_TIME from the loss. Without this the old time would still be over the limit,
        // and the question would come back at once.
        master().login().reloginTime = gameClock().time();
        Login::reloginSoon(0.01);
        waitting().add("relogin", {.timeout = 0});
    }, .cancel = Login::backLogin, .yes = lang(68002), .no = lang(68003)});
}

void Login::relogin() {
    LoginState& state = master().login();
    // Entering the game or going back to the title changes the status, so an attempt that comes
    // late ends here.
    if (state.loginStatus != LOGIN_STATUS_DISCONNECT) return;
    std::int64_t now = gameClock().time();
    bool givesUp = state.reloginTime ? now - state.reloginTime > RELOIN_TIME
        : now - state.disconnectTime > RELOIN_AUTO_TIME;
    if (givesUp) {
        showReloginUI(true);
    } else {
        connect();
        // The delay is twice the timeout, so the indicator would be due only after the entry has
        // ended. The entry serves as a timer: if entered() doesn't remove it within
        // RELOIN_TIMEOUT, the connection is dropped and relogin() decides anew whether to try or
        // to ask.
        constexpr double never = 2 * RELOIN_TIMEOUT;    // the tip shows instead
        waitting().add("login", {.delay = never, .timeout = RELOIN_TIMEOUT, .onTimeout = [] {
            disconnect();
            relogin();
        }});
    }
    updateReloginTips();
}

void Login::reloginSoon(double seconds) {
    // Ends the earlier timer first, so that two attempts never wait side by side.
    nextAttempt().end();
    timers().after(nextAttempt(), seconds, relogin);
}

static void onSCDisconnect(const SC_DISCONNECT& lost) {
    LoginState& state = master().login();
    state.connected = false;
    // Also drops the "login" entry of the attempt that was running. Its timeout would otherwise
    // cut off the attempt that starts below.
    waitting().clear();
    // Before the player is in the game a lost connection is a failed login, and nothing is tried
    // again.
    if (state.loginStatus == LOGIN_STATUS_OFFLINE) {
        Login::failed(std::to_string(lost.reason));
    } else {
        state.loginStatus = LOGIN_STATUS_DISCONNECT;
        std::int64_t now = gameClock().time();
        // Failed attempts come through here too. The time of the first loss stays, or the limit
        // for automatic attempts would start over with each failure and never be reached.
        if (!state.disconnectTime) state.disconnectTime = now;
        // Puts the start one unit beyond the limit: the time passed is RELOIN_TIME + 1, so
        // relogin() asks the player without trying first.
        if (config().NoAutoRelogin) state.reloginTime = now - RELOIN_TIME - 1;
        Login::relogin();
    }
    eventBus().dispatch(Event::Disconnect{});
}

void Login::entered() {
    LoginState& state = master().login();
    waitting().remove("login");
    showReloginUI(false);
    state.loginStatus = LOGIN_STATUS_ONLINE;
    // With both times at 0 the next loss gets the full period of automatic attempts again.
    state.disconnectTime = state.reloginTime = 0;
    updateReloginTips();
}

// ---- the sign

static void showTip(bool show) {
    Scene* scene = stage().currentScene();
    if (!scene) return;
    // The sign is found by its name in the current scene. It is built when it is first needed
    // there, and afterwards only shown or hidden.
    DisplayObject* tip = scene->getChild(reloginTips);
    if (tip) tip->setVisible(show);
    if (tip || !show) return;
    auto sign = create<Control>();
    sign->setName(reloginTips);
    auto wheel = EffectManager::createEffectById("wheel", reloginEffect);
    wheel->playAnimation(true);
    sign->addChild(wheel);
    auto words = Label::createWithText("words", lang(68028), 22);
    words->enableStroke({36, 18, 31, 255}, 2);
    words->setAnchorPoint(0.5f, 0.5f);
    words->setPosition(0, -56);
    sign->addChild(words);
    scene->addChild(sign, 1);
    sign->moveToCenter(RELOGIN_TIPS_POS.x, RELOGIN_TIPS_POS.y);
}

void Login::updateReloginTips() {
    const LoginState& state = master().login();
    showTip(state.loginStatus == LOGIN_STATUS_DISCONNECT && !state.connected);
}

static void onSCSysPing(const SC_SYS_PING& answer) {
    gameClock().serverTimeOffset = answer.serverTime - gameClock().time();
}

static void onSCDelay(const SC_DELAY& delay) { master().login().netDelay = delay.delay; }
static void onSCTcpNodelayNormal(const SC_TCP_NODELAY_NORMAL&) {}

// ---- back to the title

void Login::backLogin() {
    LoginState& state = master().login();
    state.disconnectTime = state.reloginTime = 0;
    // Set before the connection is closed, so that a relogin() still to come returns without
    // connecting.
    state.loginStatus = LOGIN_STATUS_OFFLINE;
    disconnect();
    nextAttempt().end();
    eventBus().dispatch(Event::BackLogin{});
    mainScene().clearBattleScene();
    uiManager().releaseAllUI();
    updateReloginTips();
    waitting().clear();
    textureCache().delAllGTextureMark();
    audioEngineManager().stopAllEffects();
    // Must come after releaseAllUI(), which would take the title away again.
    uiManager().openUI(Screen::LoginUI, true);
    stage().setDirty("login");
}

enum Kick { KICK_OTHER_LOGIN = 1, KICK_ALL = 2 };

static void onSCSysKick(const SC_SYS_KICK& kick) {
    // Comes before the dialogs, because it releases all UI and they would go with it.
    Login::backLogin();
    switch (kick.kind) {
    case KICK_OTHER_LOGIN:
        return showTopTips({.text = lang(68004), .confirm = [] {
            Login::connect();
            Login::waitForServer(ERROR_CODE::KICK_LOGIN);
        }, .yes = lang(68015), .no = lang(68016)});
    case KICK_ALL: return showTipsOnlyConfirm(lang(68020));
    default: return showTipsOnlyConfirm(lang(68005) + "<br/>(" + std::to_string(kick.kind) + ")");
    }
}

// ---- what the server says

static void onSCSysError(const SC_SYS_ERROR& error) {
    bool known = conf::language().find(error.code);
    if (!known) return warnOnce("the server's error " + std::to_string(error.code) + " has no text");
    // An argument that the server didn't send gives its own placeholder: with two arguments,
    // arg(2) is "{2}", so a gap in the text stays visible.
    auto arg = [&](std::size_t i) { return i < error.args.size() ? error.args[i] : "{" + std::to_string(i) + "}"; };
    std::string text = lang(error.code, arg(0), arg(1), arg(2), arg(3), arg(4), arg(5), arg(6), arg(7), arg(8), arg(9));
    commonUI().showCenterMsg(text);
    if (error.code == 86620) uiManager().closeUI("PlayerMenuUI", true);
}

static const Feature reconnect{"reconnect", [](Client& client) {
    client.on(onSCDisconnect);
    client.on(onSCSysPing);
    client.on(onSCDelay);
    client.on(onSCTcpNodelayNormal);
    client.on(onSCSysKick);
    client.on(onSCSysError);
}};
