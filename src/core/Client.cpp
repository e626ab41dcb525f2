#include "core/Client.h"

#include "core/Feature.h"
#include "core/FrameLog.h"
#include "core/Installed.h"
#include "core/PlatformParts.h"
#include "core/StartCheck.h"
#include "core/base/UserAction.h"
#include "core/ui/Inks.h"
#include "platform/base/Log.h"
#include "platform/engine/Window.h"

static constexpr const char* logFile = "velkaro.log";
// For loaded pictures. A share of the last frame's time would let one long frame cause the next.
static constexpr double loadMilliseconds = 3.3;

EventDispatcher& eventBus() { return client().eventBus; }
engine::Clock& deviceClock() { return client().clock; }
Config& config() { return client().config; }
Timers& timers() { return client().timers; }
Network& network() { return client().network; }
Kept& kept() { return client().kept; }
Stage& stage() { return client().stage; }
std::int64_t milliseconds() { return gameClock().currentTime(); }

struct NoKeyboard final : engine::Keyboard {
    void open() override {}
    void close() override {}
    void place(const Rect&) override {}
};

static std::unique_ptr<PlatformParts> makePlatformParts(const Client::Setup& setup) {
    static NoKeyboard none;
    engine::Device* device = setup.window ? &setup.window->device() : nullptr;
    engine::makeFolder(setup.userFolder);
    Log::open(setup.userFolder + "/" + logFile, setup.config.Debug);
    Installed::prepare(setup.userFolder + "/", setup.content);
    auto ground = std::make_unique<PlatformParts>(setup.content, setup.userFolder, device,
                                                  setup.keyboard ? *setup.keyboard : none);
    ground->fonts.inkOf = inkOf;
    // An edition's own files hide the common ones, and updates hide both.
    if (const std::string& area = setup.config.Area; setup.config.IsDev && !area.empty()) {
        ground->files.addSearchPath(engine::safePath(setup.content + "/area", area), true);
    }
    ground->files.addSearchPath(Installed::packageFolder(ground->files.writablePath()), true);
    return ground;
}

Client::Client(const Setup& setup)
    : ground_(makePlatformParts(setup)), config(setup.config), audio(ground_->audio), window_(setup.window) {
    if (setup.clockByHand) {  // so that each run is the same
        clock.turnByHand();
        dice.seed(1);
    }
    tables.read = [this](const std::string& path) { return ground_->files.read(path); };
    network.debug = config.Debug;
    resized();
    for (const Feature* feature = Feature::first; feature; feature = feature->next) {
        uiManager.addingFeature = feature->name;
        guarded(feature->name, [&] { feature->add(*this); });
    }
    checkFeatures();
    checkPackets(network, declaredPackets());
}

Client::~Client() {
    network.connection.instead = [](std::string) {
    };  // what closing screens still send is dropped: the receiver may be gone
    uiManager.releaseAllUI();
    stage.replaceScene(nullptr);
    whole_.end();
    timers.clear();
    kept.clear();
    endFrame();  // destructors run while all parts are still there
}

bool Client::frame(double seconds) {
    UserAction::Acting byItself(false);
    FrameLog& log = frameLog();
    if (clock.byHand()) clock.advance(seconds);
    network.frame(seconds);
    log.part("packets");
    double scaled = seconds * ground_->director.timeScale();
    eventBus.dispatch(Event::Frame{scaled});
    timers.pass(scaled);
    log.part("timers");
    ground_->director.advance(float(seconds));
    ground_->textInput.update(float(seconds));
    log.part("nodes");
    if (clock.byHand()) ground_->textures.finish();  // by hand, time mustn't run ahead of other threads
    ground_->textures.poll(loadMilliseconds);
    log.part("pictures");
    ground_->background.poll();
    ground_->audio.poll();
    endFrame();
    log.part("ends");
    return !restart_;
}

void Client::reach(const std::string& milestone) {
    reached_.insert(milestone);
    if (milestone == "title") Installed::noteWaiting(ground_->files.writablePath(), true);
    else Installed::noteWorld(ground_->files.writablePath());
}

void Client::resized() {
    if (window_) stage.setFrameSize(window_->pixels());
}

void Client::draw() {
    engine::Renderer& renderer = ground_->renderer;
    Size view = stage.winSize();
    ground_->fonts.nextFrame(stage.frameSize().width / view.width);
    renderer.begin(view);
    ground_->director.draw(renderer);
    frameLog().part("drawing");
    renderer.end();
    frameLog().part("driver");
}
