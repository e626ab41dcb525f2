#include "app/Boot.h"

#include "core/Client.h"
#include "core/base/Layer.h"
#include "core/base/Scene.h"
#include "core/scene/MainScene.h"
#include "core/ui/Image.h"
#include "modules/master/Master.h"
#include "modules/master/WebLogic.h"
#include "platform/engine/Director.h"
#include "platform/engine/Store.h"

static constexpr const char* restartKey = "isRestart";
static constexpr const char* logoPicture = "ui/other/logo.png";
static constexpr double logoSeconds = 1, restartDelay = 0.1;

// Told by the client before, and forgotten at once: only the run after a restart sees it.
struct BeganAs {
    bool restart = store().getBool(restartKey);
    BeganAs() {
        store().remove(restartKey);
        store().flush();
    }
};

bool Boot::isRestart() {
    return kept().get<BeganAs>(typeNumber<BeganAs>(), [] { return BeganAs(); }).restart;
}

static void showLogo(Scene& scene) {
    auto logo = Image::createWithFile("zevaviza", logoPicture);
    logo->setAnchorPoint(0.5f, 0.5f);
    scene.addChild(logo);
    logo->moveToCenter();
}

void Boot::main(Call<void()> started) {
    auto scene = make<Scene>("boot");
    stage().replaceScene(scene);
    scene->addChild(make<LayerColor>("white", Color{255, 255, 255, 255}, stage().width(), stage().height()));
    double delay = isRestart() ? restartDelay : config().ShowZevavIzaDelay;
    timers().after(scene->lifetime(), delay, [scene = scene.get()] { showLogo(*scene); });
    timers().after(scene->lifetime(), delay + logoSeconds, [started] {
        start();
        started();
    });
}

void Boot::start() {
    bool again = isRestart();
    stage().replaceScene(make<MainScene>());
    eventBus().dispatch(Event::InitEnd{});
    director().setTimeScale(float(config().timeScale));
    if (!again) webLogic().uploadLoginStep(LOGIN_STEP_OPEN);
}

void Boot::restartGame() {
    client().audio.stopAllEffects();
    client().audio.stopMusic();
    store().setBool(restartKey, true);
    store().flush();
    client().restart();
}

void Boot::enterForeground() {
    client().audio.resumeAllEffects();
    client().audio.resumeMusic();
    network().enterForeground();
    eventBus().dispatch(Event::EnterForeground{});
}

void Boot::enterBackground() {
    client().audio.pauseAllEffects();
    client().audio.pauseMusic();
    eventBus().dispatch(Event::EnterBackground{});
    network().enterBackground();
}
