/*
 * Builds the running game from a setup, advances and draws it, and takes it down in an order that
 * keeps parts alive while others still use them. The short functions at the top give other code
 * access to the current client's parts. The constructor prepares the folder, log and files first,
 * then lets each feature register its handlers, and checks the result last.
 */
#include "core/Client.h"

#include "core/DownloadedContent.h"
#include "core/Feature.h"
#include "core/FrameLog.h"
#include "core/PlatformParts.h"
#include "core/StartCheck.h"
#include "core/SystemEvents.h"
#include "core/base/UserAction.h"
#include "core/ui/Inks.h"
#include "platform/base/Log.h"
#include "platform/engine/Window.h"
#include "platform/formats/Paths.h"

// Time per frame to prepare loaded pictures. Not a share of the last frame's time: one long frame would cause the next.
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
    void setTypingArea(const Rect&) override {}
};

static std::unique_ptr<PlatformParts> makePlatformParts(const Client::Setup& setup) {
    // Static, so that a reference to it stays valid after this function returns.
    static NoKeyboard none;
    engine::Device* device = setup.window ? &setup.window->device() : nullptr;
    // The folder must exist before the log is opened in it.
    engine::makeFolder(setup.userFolder);
    Log::open(setup.userFolder + "/" + Client::logFile, setup.config.Debug);
    DownloadedContent::prepare(setup.userFolder + "/", setup.content);
    auto platform = std::make_unique<PlatformParts>(setup.content, setup.userFolder, device,
                                                    setup.keyboard ? *setup.keyboard : none);
    platform->fonts.inkOf = inkOf;
    // An edition's own files hide the common ones, and updates hide both.
    if (const std::string& area = setup.config.Area; setup.config.IsDev && !area.empty()) {
        platform->files.addFirstSearchPath(engine::safePath(setup.content + "/area", area));
    }
    // Added last, so it is searched before the edition's folder.
    platform->files.addFirstSearchPath(DownloadedContent::packageFolder(platform->files.writablePath()));
    if (platform->files.exists(paths::pictureIndex)) platform->frames.loadIndex(paths::pictureIndex);
    return platform;
}

// platform_ is declared before the other members, so it exists when audio takes its part from it,
// and it is destroyed after them.
Client::Client(const Setup& setup)
    : platform_(makePlatformParts(setup)), config(setup.config), audio(platform_->audio), window_(setup.window) {
    if (setup.clockByHand) {  // for scripts and tests
        clock.setManual();
        dice.seed(1);
    }
    tables.read = [this](const std::string& path) { return platform_->files.read(path); };
    network.debug = config.Debug;
    resized();
    for (const Feature* feature = Feature::first; feature; feature = feature->next) {
        uiManager.addingFeature = feature->name;
        guarded(feature->name, [&] { feature->add(*this); });
    }
    // Both checks follow the loop, since only then has each feature had its turn to register.
    checkFeatures();
    checkPackets(network, declaredPackets());
}

Client::~Client() {
    // Drops what closing screens still send: the receiver may be gone.
    network.connection.sendInstead = [](std::string) {};
    // Screens close before the scene, and both before listeners, timers and kept objects go, so
    // that closing code can still use these.
    uiManager.releaseAllUI();
    stage.replaceScene(nullptr);
    lifetime_.end();
    timers.clear();
    kept.clear();
    endFrame();  // destructors run while all parts are still there
}

bool Client::frame(double seconds) {
    UserAction::ByItself byItself;
    FrameLog& log = frameLog();
    if (clock.isManual()) clock.advance(seconds);
    network.frame(seconds);
    log.part("packets");
    // Frame events and timers get scaled time; the network, director and text input get the
    // seconds as passed in. At a scale of 2, a frame of 0.016 seconds moves the timers by 0.032.
    double scaled = seconds * platform_->director.timeScale();
    eventBus.dispatch(Event::Frame{scaled});
    timers.pass(scaled);
    log.part("timers");
    platform_->director.advance(float(seconds));
    platform_->textInput.update(float(seconds));
    eventBus.dispatch(Event::BeforeDrawing{});
    log.part("nodes");
    if (clock.isManual()) platform_->textures.finish();  // loading must keep up with simulated time
    platform_->textures.poll(loadMilliseconds);
    log.part("pictures");
    platform_->background.poll();
    platform_->audio.poll();
    // Destroyed objects keep their memory until here, so this must stay behind the steps that run
    // game code.
    endFrame();
    log.part("ends");
    // restart() only sets this flag, so the current frame still finishes.
    return !restart_;
}

void Client::reach(const std::string& milestone) {
    const std::string& folder = platform_->files.writablePath();
    const bool isFirst = reached_.insert(milestone).second;
    if (milestone != "title") return DownloadedContent::noteWorldReached(folder);
    DownloadedContent::noteWaiting(folder, true);
    // A later return to the title is noted again above but starts no second check.
    if (!isFirst) return;
    // The job runs in the background, so it gets its own copies of both paths instead of a pointer
    // to the client.
    auto check = [folder, content = platform_->content](auto& job) {
        DownloadedContent::checkFiles(folder, content, job.cancelled);
    };
    platform_->background.run(check, [] {});
}

void Client::resized() {
    if (window_) stage.setFrameSize(window_->pixels());
}

void Client::draw() {
    engine::Renderer& renderer = platform_->renderer;
    Size view = stage.winSize();
    // Pixels per unit of the stage: a frame 1920 wide over a view of 960 gives 2.
    platform_->fonts.nextFrame(stage.frameSize().width / view.width);
    renderer.begin(view);
    platform_->director.draw(renderer);
    frameLog().part("drawing");
    renderer.end();
    frameLog().part("driver");
}
