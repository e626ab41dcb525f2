#include "app/Boot.h"

#include "core/Client.h"
#include "core/DownloadedContent.h"
#include "core/Feature.h"
#include "core/Layouts.h"
#include "core/base/Layer.h"
#include "core/base/Scene.h"
#include "core/scene/MainScene.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/Notch.h"
#include "modules/download/DownloadLogic.h"
#include "modules/login/Login.h"
#include "modules/login/Screens.h"
#include "modules/lowpower/LowPower.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/sdk/SdkInfo.h"
#include "modules/sdk/WebLogic.h"
#include "modules/settings/Settings.h"
#include "platform/base/Log.h"
#include "platform/engine/Background.h"
#include "platform/engine/Director.h"
#include "platform/engine/Files.h"
#include "platform/engine/Store.h"

#include <fmt/format.h>

static constexpr const char* restartKey = "isRestart";
static constexpr const char* logoPicture = "ui/other/logo.png";
static constexpr double logoSeconds = 1, restartDelay = 0.1;
static constexpr Size iphoneX{2436, 1125};

namespace {

struct RunState {
    // Set by restartGame(), and deleted as it is read: only the next client sees it.
    bool isRestart = store().getBool(restartKey);
    RunState() {
        store().remove(restartKey);
        store().flush();
    }
};

RunState& runState() { return kept<RunState>(); }

}

// ---- start

bool Boot::isRestart() { return runState().isRestart; }

static void showLogo(Scene& scene) {
    auto logo = Image::createWithFile("logo", logoPicture);
    logo->setAnchorPoint(0.5f, 0.5f);
    scene.addChild(logo);
    logo->moveToCenter();
}

static void showFrameRate(Scene& scene) {
    constexpr float textSize = 16;
    constexpr Vec2 place{4, 24};  // above the memory figures
    constexpr int overScreens = 9998;
    auto label = Label::createWithText("frameRate", "", textSize, {255, 255, 255, 255});
    label->enableStroke({0, 0, 0, 255}, 1);
    label->setPosition(place);
    label->touchEnabled = false;
    scene.addChild(label, overScreens);
    label->addTimer([label = label.get(), before = director().frameNumber(), since = milliseconds()]() mutable {
        double seconds = double(std::max<std::int64_t>(1, milliseconds() - since)) / 1000;
        label->setString(std::to_string(std::lround(double(director().frameNumber() - before) / seconds)) + " FPS");
        before = director().frameNumber();
        since = milliseconds();
    }, 1);
}

void Boot::main(Call<void()> started) {
    auto scene = make<Scene>("boot");
    stage().replaceScene(scene);
    scene->addChild(make<LayerColor>("white", Color{255, 255, 255, 255}, stage().width(), stage().height()));
    auto goOn = [started] {
        start();
        started();
    };
    if (sdkInfo().isIos) return goOn();
    double delay = isRestart() ? restartDelay : config().ShowZevavIzaDelay;
    timers().after(scene->lifetime(), delay, [scene = scene.get()] { showLogo(*scene); });
    timers().after(scene->lifetime(), delay + logoSeconds, goOn);
}

// With the version as the title shows it.
static void logStart() {
    const Config& built = config();
    Log::detail(fmt::format("{}, version {}.{}.{}.{}", Boot::isRestart() ? "start, after a restart" : "start",
                            built.MajorVersion, built.MidVersion, built.MinorVersion,
                            built.ShowVersion.value_or(hotUpdate().packageVersion())));
}

void Boot::start() {
    guarded("version", logStart);
    if (sdkInfo().isIos && stage().frameSize() == iphoneX) config().IsIphoneX = true;
    stage().replaceScene(make<MainScene>());
    if (config().Debug) showFrameRate(mainScene());
    guarded("settings", Settings::init);  // if their table is damaged, an update may repair it
    eventBus().dispatch(Event::InitEnd{});
    textureCache().removeTexture(logoPicture);
    director().setTimeScale(float(config().timeScale));
    if (!isRestart()) webLogic().uploadLoginStep(LOGIN_STEP_OPEN);
}

// If the content was just updated from a game server's own address, the usual address would undo that: it isn't asked.
void Boot::updateAndShowTitle() {
    bool keepsContent = isRestart() && hotUpdate().isSecondaryUpdate();
    uiManager().openUI(Screen::UpdateUI,
                       {.webUpdate = config().IsWebUpdate,
                        .update = config().IsUpdate && !keepsContent,
                        .onUpToDate = [] { uiManager().openUI(Screen::LoginUI, TitleVisit::first); }});
}

void Boot::restartGame() {
    Log::detail("restart");
    runState();  // reads and deletes the old restart note, before a new one is written
    client().audio.stopAllEffects();
    client().audio.stopMusic(true);
    store().setBool(restartKey, true);
    store().flush();
    client().restart();
}

// ---- downloaded content that prevents the login

// No screen is open, or only the update screen, and nothing is loading: the update has failed. Any other screen gives
// the player something to do.
static bool isStuck() {
    std::string front = uiManager().getTopUIName();
    return !client().hasReached("title") && !background().busy() && (front.empty() || front == Screen::UpdateUI.name);
}

namespace {

struct Watch {
    int secondsStuck = 0;
    Scope scope;
};

}

static bool isDownloaded(const std::string& file) {
    return files().find(file).starts_with(DownloadedContent::packageFolder(files().writablePath()));
}

// If a screen's layout is damaged before the player is in the world, the login may need that screen: the client
// restarts without the update. If he is in the world, he plays on, and the next start drops the update.
static void watchDownloads() {
    constexpr int patience = 10;
    Watch& watch = kept<Watch>();
    bool isInWorld = client().hasReached("world");
    watch.secondsStuck = isStuck() ? watch.secondsStuck + 1 : 0;
    bool isLockedOut = !isInWorld && (watch.secondsStuck >= patience || !damagedLayouts().empty());
    if (!isLockedOut && std::ranges::none_of(damagedLayouts(), isDownloaded)) return;
    watch.scope.end();
    std::string reason = damagedLayouts().empty() ? "no screen has come" : *damagedLayouts().begin() + " is damaged";
    if (DownloadedContent::refuse(files().writablePath(), reason) && !isInWorld) Boot::restartGame();
}

// ---- what the system reports

void Boot::enterForeground() {
    Log::detail("foreground");
    LowPower::toForeground();
    client().audio.setSilent(false);
    network().enterForeground();
    if (!master().login().connected) Login::relogin();  // otherwise the next automatic attempt may be a minute away
}

void Boot::enterBackground(bool sleeps) {
    Log::detail("background");
    LowPower::toBackground();
    client().audio.setSilent(true);
    master().login().stopTime = gameClock().time();
    eventBus().dispatch(Event::EnterBackground{});
    if (sleeps) network().enterBackground();
}

void Boot::barOrientationLeft() {
    if (config().IsIphoneX) setNotch(Notch::Left);
}

void Boot::barOrientationRight() {
    if (config().IsIphoneX) setNotch(Notch::Right);
}

void Boot::onOrientationChanged(std::string_view orientation) {
    Log::detail("orientation " + std::string(orientation));
}

static void onRestartGame(const Event::RestartGame&) { Boot::restartGame(); }
static const Feature boot("boot", [](Client& client) {
    client.hear(onRestartGame);
    client.timers.every(kept<Watch>().scope, 1, watchDownloads);
});
