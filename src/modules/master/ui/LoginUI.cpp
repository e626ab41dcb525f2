/*
 * Shows the title with its moving scenery and leads the player from login and server choice to the
 * connection. onShow fetches the server list if there is none and then asks for the login. The
 * start button runs startGame, which waits for resources and needs an account, then checkServer,
 * which turns away servers that can't be entered, then connect. The loader and the list request
 * may answer after the screen has gone, so their callbacks hold a weak reference and test it
 * first.
 */
#include "modules/master/ui/LoginUI.h"

#include "core/Client.h"
#include "core/dialogs/TipsUI.h"
#include "core/utils/Lang.h"
#include "modules/loginNotice/LoginNotice.h"
#include "modules/master/LoadingLogic.h"
#include "modules/master/Login.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/master/Servers.h"
#include "modules/master/WebLogic.h"
#include "modules/master/ui/Backdrop.h"
#include "modules/sdk/SdkUtil.h"

static constexpr Color LOGIN_UI_SERVER_MAINTAIN_COLOR{182, 162, 133};
static constexpr int heroEffect = 34901, heroineEffect = 34902, swordEffect = 34066;
static constexpr Vec2 heroPlace{376, 184}, heroinePlace{186, 218};
static constexpr float flySpeed = 24;                   // of the land behind, units a second
static constexpr double swordSeconds = 0.6, connectPause = 2;

void LoginUI::build() {
    // updateServer recolours the label, so the layout's own colour is kept for going back.
    nameColor_ = nametxt->getFontColor();
    changetxt->setString(lang(130507));
    starttxt->setString(lang(130503));
    corporation->setString(lang(130508));
    isbn->setString(lang(130509));
    health->setString(lang(130510));
    for (Button* button : {startbtn.get(), notice.get(), switch_.get()}) {
        button->setAnchorPointInplace(0.5f, 0.5f);
        button->setButtonPressEffectType(PressEffect::smaller);
    }
    startbtn->onClick = [this] { startGame(); };
    notice->onClick = LoginNotice::openLoginNoticeUI;
    switch_->onClick = [] { Login::requestSwitch(); };
    // Without an account the button asks for the login, and with one it opens the choice of
    // servers.
    change->onClick = [] {
        if (master().login().account.empty()) Login::requestLogin();
        else uiManager().openUI(Screen::ServerUI);
    };
    using namespace engine;
    chart->setAnchorPointInplace(0.5f, 0.5f);
    chart->runAction(repeatForever(rotateBy(120, 360)));
}

void LoginUI::initLayout() {
    Panel::initLayout();
    topLeft->anchorToLeftTop();
    topRight->anchorToRightTop();
    bottomRight->anchorToRightBottom();
    bottom->anchorToBottom();
    float beside = besideLayout(*this);
    server->setPositionDelta(beside, 0);                // below the words, which hang at the right
    startbtn->setPositionDelta(beside, 0);
    for (int i = 0; i < 2; ++i) {
        scenery_[i] = createBackdrop("bg" + std::to_string(i), "ui/master/LoginUIBg.jpg");
        addChild(scenery_[i], -30);
    }
    scenery_[1]->setFlipX(true);                        // so that their edges meet
    addLedge(*this, "ui/master/LoginUIBg2.png");
    playOn(*this, "heroine", heroineEffect, heroinePlace + Vec2{beside, 0}, -12);
    // startGame puts the swordsman back here before each leap.
    heroPlace_ = heroPlace + Vec2{beside, 0};
    swordsman_ = playOn(*this, "swordsman", heroEffect, heroPlace_, -10);
    letLeavesFall(*this);
    openFrameEvent();
}

void LoginUI::onFrame(double seconds) {
    // One plain and one mirrored picture make a round, so the offset wraps at two widths and the
    // join doesn't show. At width 1280 and flown_ 1500, picture 0 would lie at -1500 and moves to
    // 1060, right behind picture 1 at -220.
    float width = scenery_[0]->getContentSize().width, round = 2 * width;
    flown_ = std::fmod(flown_ + flySpeed * float(seconds), round);
    for (int i = 0; i < 2; ++i) {
        float x = width * float(i) - flown_;
        scenery_[i]->setPosition(x < -width ? x + round : x, 0);
    }
}

void LoginUI::onShow(bool isBack) {
    listen<Event::ServerChange>(&LoginUI::updateServer);
    updateServer();
    updateVersion();
    audioEngineManager().playMusic(Sound::LOGIN_BG_MUSIC_ID);
    gameResLoader().start(loadCommonSceneRes);
    LoginNotice::setIsEnterGame(false);
    // With isBack the step isn't reported again, and begin leaves out the login request.
    if (!isBack) webLogic().uploadLoginStep(LOGIN_STEP_ENTER_LOGIN);
    WeakRef<LoginUI> self = this;
    auto begin = [self, isBack] {
        if (!self) return;
        self->updateServer();
        if (!isBack) Login::requestLogin();
    };
    // The login waits for the list when that is still empty. A list from before is used as it is.
    if (master().servers().serverList.empty()) Servers::requestServerList(begin);
    else begin();
}

void LoginUI::onReady() { client().reach("title"); }
// Takes away the waiting sign that startGame may have put up, without waiting for the load to
// finish.
void LoginUI::onHide() { waitting().remove("waitloading"); }

void LoginUI::hideServerAndLoginBtn(bool hide) {
    server->setVisible(!hide);
    startbtn->setVisible(!hide);
}

void LoginUI::updateServer() {
    const ServerEntry* chosen = Servers::chosen();
    // With no server chosen the name is empty and the mark for smooth shows.
    ServerState state = chosen ? chosen->state : STATUS_SMOOTH;
    nametxt->setString(chosen ? chosen->name : "");
    nametxt->setFontColor(state == STATUS_MAINTAIN ? LOGIN_UI_SERVER_MAINTAIN_COLOR : nameColor_);
    smooth->setVisible(state == STATUS_SMOOTH);
    hot->setVisible(state == STATUS_HOT);
    full->setVisible(state == STATUS_FULL);
    maintain->setVisible(state == STATUS_MAINTAIN || state == STATUS_CLOSE);
}

void LoginUI::updateVersion() {
    const Config& built = config();
    version->setString(lang(100351, built.MajorVersion, built.MidVersion, built.MinorVersion,
        built.ShowVersion.value_or("1")));
}

// ---- the way in

void LoginUI::startGame() {
    if (!gameResLoader().isFinished()) {                // goes on by itself
        waitting().add("waitloading", {.delay = 1, .timeout = WAITING_LOAD});
        WeakRef<LoginUI> self = this;
        // Goes through startGame from the top once the load is done, provided the screen is still
        // in place.
        gameResLoader().start([self] {
            waitting().remove("waitloading");
            if (self && self->parentNode()) self->startGame();
        });
        return;
    }
    audioEngineManager().playEffect(Sound::GAME_START);
    if (master().login().account.empty()) return Login::requestLogin();
    LoginNotice::setIsEnterGame(true);

    using namespace engine;
    if (!swordLight_) swordLight_ = playOn(*this, "swordLight", swordEffect, heroPlace_ + Vec2{150, 170}, -11);
    swordLight_->setVisible(true);
    swordLight_->playAnimation(false);
    // The leap is relative, 23 across and 16 up. Without this reset he would wander further with
    // each press.
    swordsman_->setPosition(heroPlace_);
    swordsman_->runAction(moveBy(0.2f, {23, 16}));
    after(swordSeconds, [this] {
        WeakRef<LoginUI> self = this;
        auto check = [self] { if (self && self->parentNode()) self->checkServer(); };
        // States may have changed since the list came, so one older than LOGIN_SERVER_TIME is
        // fetched again before the check.
        bool old = gameClock().time() - master().servers().lastRequestServerListTime > LOGIN_SERVER_TIME;
        if (old) Servers::requestServerList(check);
        else check();
    });
}

// "5月3日20:30", where the player is.
static std::string openingTime(const ServerEntry& server) {
    engine::Calendar date = gameClock().calendar(std::atoll(server.openTime.c_str()));
    // Holds five characters and the closing zero. The remainders keep hour and minute to two
    // digits.
    char clock[8];
    std::snprintf(clock, sizeof clock, "%02d:%02d", date.hour % 24, date.min % 60);
    return lang(50059, date.month, date.day) + clock;
}

void LoginUI::checkServer() {
    updateServer();
    const ServerEntry* server = Servers::chosen();
    if (!server) return showTipsOnlyConfirm(lang(68017));
    // Comes before the state, so a server that hasn't opened yet shows its opening time whatever
    // its state.
    if (!server->isOpen) return showTipsOnlyConfirm(lang(89332, openingTime(*server)));
    switch (server->state) {
    case STATUS_MAINTAIN: return showTipsOnlyConfirm(lang(68018));
    case STATUS_FULL: return showTipsOnlyConfirm(lang(68019));
    case STATUS_CLOSE: return showTipsOnlyConfirm(lang(89333));
    default: return connect();
    }
}

void LoginUI::connect() {
    // Ignores further tries for two seconds after one that came this far, even if that one is
    // turned away below.
    if (std::exchange(logingCd_, true)) return;
    after(connectPause, [this] { logingCd_ = false; });
    LoginState& state = master().login();
    // checkServer has returned already if no server is chosen, so the pointer isn't null here.
    const ServerEntry& server = *Servers::chosen();
    // A name without a password opens nothing but servers of this machine, unless the build is a developer's.
    bool own = server.ip == "127.0.0.1" || server.ip == "localhost";
    bool proven = config().IsSdkLogin || config().IsPrivate || config().Debug || own;
    if (!proven) return showTipsOnlyConfirm(lang(68006));
    // The address goes into the login state first, because Login::connect is given none.
    state.ip = server.ip;
    state.port = server.port;
    webLogic().uploadLoginStep(LOGIN_STEP_CONNECT_START);
    Login::connect();
    Login::waitForServer(ERROR_CODE::LOGIN_TIMEOUT);
    SdkBugly::setUserId(state.account);
    SdkPush::setAccount(state.account);
    Servers::saveHistoryServer();
}
