/*
 * Runs the title screen, from its drifting landscape to the connection with the chosen server. A
 * tap on start leads through startGame, checkServer, checkUpdate, checkVersion and connect, where
 * a version check may be skipped and a refusal ends the path with a message. Steps that wait for a
 * load, a server list or a version check pass on their successor through whileOpen. They share
 * isStarting_: the tap sets it and callOff clears it, so an answer that comes too late no longer
 * moves the login on.
 */
#include "modules/login/ui/LoginUI.h"

#include "core/Client.h"
#include "core/dialogs/TipsUI.h"
#include "core/utils/Lang.h"
#include "modules/download/DownloadLogic.h"
#include "modules/login/LoadingLogic.h"
#include "modules/login/Login.h"
#include "modules/login/ui/Backdrop.h"
#include "modules/loginNotice/LoginNotice.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/sdk/SdkUtil.h"
#include "modules/sdk/Servers.h"
#include "modules/sdk/WebLogic.h"

static constexpr int textChooseServer = 68017;

static constexpr Color LOGIN_UI_SERVER_MAINTAIN_COLOR{182, 162, 133};
static constexpr int swordEffect = 34066;
static constexpr Vec2 swordsmanPlace{395, -12}, artworkPlace{400, -10}, swordLightPlace{215, 415}, lunge{23, 16};
static constexpr float cloudsHeight = 190, cloudsMargin = 60;  // the margin is outside the window
static constexpr float flySpeed = 24;                          // the background's speed, in units per second
// The server is checked swordSeconds after the tap, and connectPause is the shortest time between
// two attempts to connect.
static constexpr double swordSeconds = 0.6, connectPause = 2;

void LoginUI::build() {
    constexpr int textChangeServer = 130507, textStart = 130503, textStudio = 130508, textMotto = 130509,
                  textHealth = 130510;
    // The layout's own colour is kept here because updateServer replaces it for a server under
    // maintenance and needs it again afterwards.
    nameColor_ = nametxt->getFontColor();
    changetxt->setString(lang(textChangeServer));
    starttxt->setString(lang(textStart));
    corporation->setString(lang(textStudio));
    isbn->setString(lang(textMotto));
    health->setString(lang(textHealth));
    for (Button* button : {startbtn.get(), notice.get(), switch_.get()}) {
        button->setAnchorPointInplace(0.5f, 0.5f);
        button->setButtonPressEffectType(PressEffect::smaller);
    }
    startbtn->onClick = [this] {
        // This has to come before startGame, as the callbacks made by whileOpen do nothing while
        // the flag is false.
        isStarting_ = true;
        startGame();
    };
    notice->onClick = LoginNotice::openLoginNoticeUI;
    switch_->onClick = [this] {
        // The running attempt is stopped first, or it could go on to connect while the player is
        // switching.
        callOff();
        Login::requestSwitch();
    };
    change->onClick = [this] {
        callOff();
        // Without an account this button asks for one instead of opening the server list.
        if (master().login().account.empty()) Login::requestLogin();
        else uiManager().openUI(Screen::ServerUI);
    };
    using namespace engine;
    chart->setAnchorPointInplace(0.5f, 0.5f);
    // One full turn takes 120 seconds, which is 3 degrees per second.
    chart->runAction(repeatForever(rotateBy(120, 360)));
}

void LoginUI::initLayout() {
    Panel::initLayout();
    topLeft->anchorToLeftTop();
    topRight->anchorToRightTop();
    bottomRight->anchorToRightBottom();
    bottom->anchorToBottom();
    float beside = layoutOrigin(*this).x;
    server->setPositionDelta(beside, 0);  // below the logo, which is aligned to the right
    startbtn->setPositionDelta(beside, 0);
    // in a high window, keeps the logo near the start button
    topRight->setPositionDelta(0, -layoutOrigin(*this).y / 2);
    addScenery();
    letLeavesFall(*this);
    openFrameEvent();
}

// From back to front: the moving land, a man on a sword, a woman on a cloud, the sea of clouds.
void LoginUI::addScenery() {
    constexpr const char* landFile = "ui/login/LoginUIBg.jpg";
    Ref<engine::Texture> atOnce = textures().loadNow(landFile);  // otherwise the first frames would be black
    // Two copies of the land lie side by side, so that onFrame can move them round without a gap.
    for (int i = 0; i < 2; ++i) {
        scenery_[i] = createBackdrop("bg" + std::to_string(i), landFile);
        addChild(scenery_[i], -40);
    }
    scenery_[1]->setFlipX(true);  // so that the two pictures' edges match

    Vec2 origin = layoutOrigin(*this);
    swordsman_ = addFigure(*this, "swordsman", "ui/login/denglu_jianren", origin + swordsmanPlace, -30);
    Ref<Spine> artwork = addFigure(*this, "artwork", "ui/login/denglu", origin + artworkPlace, -20);
    // The light is a child of the artwork, so swordLightPlace counts from the artwork and not from
    // the window. It stays hidden until startGame plays it.
    swordLight_ = addLoopingEffect(*artwork, "swordLight", swordEffect, swordLightPlace, 1);
    swordLight_->setScale(1.2f);
    swordLight_->setVisible(false);

    Ref<Image> clouds = Image::createWithFile("clouds", "ui/login/LoginUIBg2.png");
    // The picture sticks out by the margin on both sides. In a window 1000 wide it is 1120 wide
    // and reaches from -60 to 1060.
    clouds->setContentSize({getContentSize().width + 2 * cloudsMargin, cloudsHeight + origin.y / 2});
    clouds->setPosition(-cloudsMargin, 0);
    addChild(clouds, -10);
}

// Moves the land to the left and puts a picture that has left the window behind the other one.
// With a width of 1000 and flown_ at 1500, the first picture would be at -1500 and is moved to
// 500, while the second is at -500, so together they cover -500 to 1500. The remainder keeps
// flown_ below two widths, so it doesn't lose precision however long the screen is open.
void LoginUI::onFrame(double seconds) {
    float width = scenery_[0]->getContentSize().width, round = 2 * width;
    flown_ = std::fmod(flown_ + flySpeed * float(seconds), round);
    for (int i = 0; i < 2; ++i) {
        float x = width * float(i) - flown_;
        scenery_[i]->setPosition(x < -width ? x + round : x, 0);
    }
}

// Starts loading in the background, so that startGame may find the resources ready. On a return to
// the title, the login step isn't reported and the account isn't asked for again.
void LoginUI::onShow(TitleVisit visit) {
    const bool isBack = visit == TitleVisit::again;
    listen<Event::ServerChange>(&LoginUI::updateServer);
    updateServer();
    updateVersion();
    audioEngineManager().playMusic(Sound::LOGIN_BG_MUSIC_ID);
    GameResLoader& loader = gameResLoader();
    loader.starAysncLoadSkeletonRes();
    loader.prepare();
    loader.start();
    loader.startAsyncLoadCommonHeroRes();
    LoginNotice::setIsEnterGame(false);
    if (!isBack) webLogic().uploadLoginStep(LOGIN_STEP_ENTER_LOGIN);
    // The server list may arrive after the screen has closed, so the callback holds only a weak
    // reference and checks it.
    WeakRef<LoginUI> self = this;
    auto begin = [self, isBack] {
        if (!self) return;
        self->updateServer();
        if (!isBack) Login::requestLogin();
    };
    // The start button would flash before the window for the account, which shows it again when it closes.
    if (!isBack && !config().IsSdkLogin) hideServerAndLoginBtn(true);
    // The account is asked for after the list is there; with a list from earlier, this happens at
    // once.
    if (master().servers().serverList.empty()) Servers::requestServerList(begin);
    else begin();
}

void LoginUI::onReady() { client().reach("title"); }
// If the screen closes during the load, whileOpen drops the call to startGame that would have
// removed this entry.
void LoginUI::onHide() { waitting().remove("waitloading"); }

void LoginUI::hideServerAndLoginBtn(bool hide) {
    for (Control* node : {topLeft.get(), server.get(), static_cast<Control*>(startbtn.get())}) node->setVisible(!hide);
}

// Without a chosen server the name is empty and the state counts as smooth. A closed server shares
// the maintenance mark but keeps the normal name colour.
void LoginUI::updateServer() {
    const ServerEntry* chosen = Servers::chosen();
    ServerState state = chosen ? chosen->state : STATUS_SMOOTH;
    nametxt->setString(chosen ? chosen->name : "");
    nametxt->setFontColor(state == STATUS_MAINTAIN ? LOGIN_UI_SERVER_MAINTAIN_COLOR : nameColor_);
    smooth->setVisible(state == STATUS_SMOOTH);
    hot->setVisible(state == STATUS_HOT);
    full->setVisible(state == STATUS_FULL);
    maintain->setVisible(state == STATUS_MAINTAIN || state == STATUS_CLOSE);
}

void LoginUI::updateVersion() { version->setString(versionText()); }

// ---- login

Call<void()> LoginUI::whileOpen(void (LoginUI::*step)()) {
    // A panel can still be referenced after it was taken off the screen, so its parent is checked
    // as well as the weak reference.
    return [self = WeakRef<LoginUI>(this), step] {
        if (self && self->parentNode() && self->isStarting_) (self.get()->*step)();
    };
}

void LoginUI::startGame() {
    // If the load isn't finished, this run ends here and the loader calls the function again from
    // the top, which then removes the waiting entry below.
    if (!gameResLoader().isFinished()) {  // this function runs again after the load
        waitting().add("waitloading", {.delay = 1, .timeout = WAITING_LOAD});
        return gameResLoader().start(whileOpen(&LoginUI::startGame));
    }
    waitting().remove("waitloading");
    audioEngineManager().playEffect(Sound::GAME_START);
    if (master().login().account.empty()) return Login::requestLogin();
    LoginNotice::setIsEnterGame(true);

    swordLight_->setVisible(true);
    swordLight_->playAnimation(Loop::no, [this] { swordLight_->setVisible(false); });
    // A second tap may come while the figure is still displaced. Without the reset the lunges
    // would add up: from 395, -12 the first ends at 418, 4 and the next would end at 441, 20.
    swordsman_->stopAllActions();
    swordsman_->setPosition(layoutOrigin(*this) + swordsmanPlace);
    swordsman_->runAction(engine::moveBy(0.2f, lunge));
    after(swordSeconds, [this] {
        // callOff may have run during the delay.
        if (!isStarting_) return;
        // The states in an old list may be out of date, so a new list is fetched before
        // checkServer judges the server.
        bool old = gameClock().time() - master().servers().lastRequestServerListTime > LOGIN_SERVER_TIME;
        if (old) Servers::requestServerList(whileOpen(&LoginUI::checkServer));
        else checkServer();
    });
}

// Ends an attempt at whatever step it has reached. Clearing the flag silences the callbacks from
// whileOpen, and the rest stops work that is already under way and removes its waiting entries.
void LoginUI::callOff() {
    isStarting_ = false;
    hotUpdate().stopDownload();  // the version check of the server chosen before
    Login::disconnect();         // cancels a login that may have begun already
    for (const char* step : {"waitloading", "version", "login"}) waitting().remove(step);
}

// "5月3日20:30", in the player's time zone.
static std::string openingTime(const ServerEntry& server) {
    constexpr int textMonthAndDay = 50059;
    // The time is stored as text, and atoll gives 0 if that doesn't begin with a number.
    engine::DateTime date = gameClock().dateTime(std::atoll(server.openTime.c_str()));
    char clock[8];
    // The remainders keep both parts at two digits, so the text needs five characters and the
    // closing zero, which fit into the buffer.
    std::snprintf(clock, sizeof clock, "%02d:%02d", date.hour % 24, date.min % 60);
    return lang(textMonthAndDay, date.month, date.day) + clock;
}

// Shows the state again first, because a new list may just have arrived. Each refusal ends the
// attempt, and the player has to tap start again.
void LoginUI::checkServer() {
    constexpr int textServerOpensAt = 89332, textServerAtRest = 68018, textServerFull = 68019;
    constexpr int textServerClosed = 89333;
    updateServer();
    const ServerEntry* server = Servers::chosen();
    if (!server) return showTipsOnlyConfirm(lang(textChooseServer));
    if (!server->isOpen) return showTipsOnlyConfirm(lang(textServerOpensAt, openingTime(*server)));
    switch (server->state) {
    case STATUS_MAINTAIN: return showTipsOnlyConfirm(lang(textServerAtRest));
    case STATUS_FULL: return showTipsOnlyConfirm(lang(textServerFull));
    case STATUS_CLOSE: return showTipsOnlyConfirm(lang(textServerClosed));
    // Smooth and busy servers get here; the version check is left out if updates are switched off
    // in the configuration.
    default: return config().IsUpdate ? checkUpdate(*server) : connect();
    }
}

// Connects at once after a recent version check, unless this or the last checked server has its own update address.
void LoginUI::checkUpdate(const ServerEntry& chosen) {
    DownloadLogic& content = hotUpdate();
    // wasOwn must be read before setSecondaryUpdate overwrites it below. It forces a new check
    // after a server with its own address, since that result says nothing about the common one.
    bool wasOwn = content.isSecondaryUpdate(), isOwn = config().IsServerUpdate && chosen.update;
    if (isOwn) content.combineUpdateUrl(chosen.updateurl);
    else content.setUpdateUrl(config().UpdateURL);  // the server chosen before may have set its own address
    content.setSecondaryUpdate(isOwn);
    std::int64_t last = content.getLastCheckVersionTime();
    // A time of 0 means that no check has been recorded, so it never counts as recent.
    bool isFresh = last != 0 && gameClock().time() - last <= LOGIN_UPDATE_TIME;
    if (isFresh && !isOwn && !wasOwn) connect();
    else checkVersion();
}

// Also serves as its own retry: after a failure, the message gets this method as its callback. Any
// check still running is stopped first.
void LoginUI::checkVersion() {
    DownloadLogic& content = hotUpdate();
    content.stopDownload();
    waitting().add("version", {.timeout = 0});  // not "login", as an earlier tap's connection may use that
    content.checkVersion(
        [again = whileOpen(&LoginUI::checkVersion), goOn = whileOpen(&LoginUI::connect)](bool ok, bool newest) {
        // Removed before the branches, so that the entry goes away on failure, on success and
        // before an update alike.
        waitting().remove("version");
        if (!ok) return showTopTipsOnlyConfirm(uiManager().scope(), Login::failure(ERROR_CODE::LOGIN_UPDATE), again);
        if (newest) return goOn();
        Servers::saveHistoryServer();  // after the update the client restarts, and selects this server again
        // If the update screen finds nothing to update, it can still carry on to connect through
        // goOn.
        uiManager().openUI(Screen::UpdateUI, {.update = true, .onUpToDate = goOn});
    });
}

void LoginUI::connect() {
    constexpr int textLoginFailed = 68006;
    // a new list has arrived, without the chosen server
    if (!Servers::chosen()) return showTipsOnlyConfirm(lang(textChooseServer));
    // Further attempts within connectPause, 2 seconds, are dropped without a message.
    if (hasJustTried_) return;
    hasJustTried_ = true;
    after(connectPause, [this] { hasJustTried_ = false; });
    LoginState& state = master().login();
    const ServerEntry& server = *Servers::chosen();
    // An account without a password may only enter servers on this machine, except in developers' builds.
    bool isLocal = server.ip == "127.0.0.1" || server.ip == "localhost";
    bool proven = config().IsSdkLogin || config().IsPrivate || config().Debug || isLocal;
    if (!proven) return showTipsOnlyConfirm(lang(textLoginFailed));
    // Login::connect takes no arguments, so the address has to be in the login state before the
    // call.
    state.ip = server.ip;
    state.port = server.port;
    webLogic().uploadLoginStep(LOGIN_STEP_CONNECT_START);
    Login::connect();
    Login::waitForServer(ERROR_CODE::LOGIN_TIMEOUT);
    SdkBugly::setUserId(state.account);
    SdkPush::setAccount(state.account);
    Servers::saveHistoryServer();
}
