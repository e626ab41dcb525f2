#include "app/App.h"

#include "app/Boot.h"
#include "app/ErrorTrap.h"
#include "app/LogIn.h"
#include "app/Story.h"
#include "config/TaskRow.h"
#include "core/DownloadedContent.h"
#include "core/FrameLog.h"
#include "core/Hand.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/gallery/Gallery.h"
#include "modules/login/Screens.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "platform/base/Log.h"
#include "platform/engine/Background.h"
#include "platform/engine/Device.h"
#include "platform/engine/Director.h"
#include "platform/engine/Files.h"
#include "platform/engine/Store.h"
#include "platform/engine/SystemEvents.h"
#include "platform/engine/Window.h"
#include "platform/phone/Phone.h"
#include "protocol/PlayerProtocol.h"
#include "server/Guest.h"
#include "server/StandIn.h"

#include <chrono>
#include <ctime>
#include <fmt/format.h>
#include <future>
#include <iostream>
#include <random>
#include <sys/utsname.h>
#include <thread>

#ifdef __GLIBC__
#include <malloc.h>
#endif

static constexpr double maxFrameSeconds = 0.25;
static constexpr double milestoneTimeout = 120;   // seconds
static constexpr double settleSeconds = 1.5;      // until a screen has finished opening, sliding and fading
static constexpr int levelForScreens = 90;        // all functions are open by then
static constexpr int fastFramesPerPicture = 240;  // with --fast: to draw each frame would take nearly all the time

static constexpr std::size_t maxTextures = 256 << 20;  // bytes; the story fails if it ever uses more
// Memory is measured after this chapter, when most kinds of content have been loaded.
static constexpr int settledChapter = 2;
static constexpr double maxGrowth = 1.2;  // how much memory may grow from then on, also by fragmentation

static double now() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// Large textures come and go. If their memory were returned to the system each time, the next texture would cause a
// page fault per 4 KB, and the frame would wait for that. All threads share one heap, so that a texture reuses memory
// in which another one was decoded.
static void keepFreedMemory() {
#ifdef __GLIBC__
    mallopt(M_ARENA_MAX, 1);
    mallopt(M_MMAP_THRESHOLD, 30 << 20);
    mallopt(M_TRIM_THRESHOLD, 1 << 30);
#endif
}

static std::string programVersion(const Options& options) try {
    Config built = readConfig(options.content, options.userFolder);
    return fmt::format("{}.{}.{}", built.MajorVersion, built.MidVersion, built.MinorVersion);
} catch (const std::exception&) {  // damaged settings: start() handles them
    return "unknown";
}

// For the support: when the program started, in which version, and on what. Each client adds the version of its content.
static std::string describeStart(const Options& options, const engine::Device& device) {
    char date[40] = "";
    std::time_t now = std::time(nullptr);
    if (std::tm local{}; localtime_r(&now, &local)) std::strftime(date, sizeof date, "%Y-%m-%d %H:%M:%S %z", &local);
    utsname system{};
    uname(&system);
    return fmt::format("{}, version {}, {} {} {}, {}", date, programVersion(options), system.sysname, system.release,
                       system.machine, device.driver());
}

App::App(Options options) : options_(std::move(options)) {
    keepFreedMemory();
    if (options_.content.empty()) options_.content = CONTENT_FOLDER;
    if (options_.userFolder.empty()) options_.userFolder = engine::Files::userFolder();
    lock_.emplace(options_.userFolder);
    constexpr bool verbose = false;
    Log::open(options_.userFolder + "/" + Client::logFile, verbose);  // the client goes on with the same file
    window_ = std::make_unique<engine::Window>("Velkaro", options_.width, options_.height);
    Log::detail(describeStart(options_, window_->device()));
    events_ = std::make_unique<engine::SystemEvents>(*window_);
    setErrorListener(trapError);
}

App::~App() {
    // This is no crash, so downloaded content isn't blamed.
    DownloadedContent::forgetFailedStarts(options_.userFolder + "/");
    endClient();
    setErrorListener(nullptr);
}

// Errors in here are caused by the command line's arguments.
template <class F> static void withCommandLineErrors(F&& run) {
    try {
        run();
    } catch (const Error& error) {
        throw WrongOption(error.what());
    }
}

// If downloaded content breaks the start, it is dropped, and the client starts again.
void App::start() {
    endClient();
    if (std::exchange(hasLostGraphics_, false)) window_->renewDevice();
    Config config = readConfig(options_.content, options_.userFolder);
    if (config.StandIn) startServers(config);
    try {
        startClient(config);
    } catch (const WrongOption&) {
        throw;
    } catch (const std::exception& error) {
        if (!DownloadedContent::refuse(options_.userFolder + "/", error.what())) throw;
        endClient();
        startClient(config);
    }
}

// Closes the servers first: they need the client's clock and tables while the players leave.
void App::endClient() {
    if (standIn_ && client_) standIn_->closeWorld();
    guest_.reset();
    client_.reset();
}

void App::startServers(Config& config) {
    if (!standIn_) {
        auto time = [] { return gameClock().time(); };
        standIn_ = std::make_unique<server::StandIn>(options_.userFolder + "/server", time);
        standIn_->game.lively = true;
        if (!options_.fast) standIn_->game.dice.seed(std::random_device()());  // for other luck at each start
    }
    standIn_->announce(config);
}

// At 10:00 in China. Scripts that begin at this time always meet the same activities.
static std::int64_t latestWednesday() {
    constexpr std::int64_t aWednesday = 1714528800, secondsOfWeek = 7 * secondsOfDay;
    return aWednesday + (std::time(nullptr) - aWednesday) / secondsOfWeek * secondsOfWeek;
}

void App::startClient(const Config& config) {
    window_->fitView();
    client_ = std::make_unique<Client>(
        Client::Setup{options_.content, options_.userFolder, window_.get(), events_.get(), options_.fast, config});
    if (options_.fast) client_->clock.setManual(latestWednesday() * 1000);
    if (events_->inBackground()) Boot::enterBackground(engine::SystemEvents::sleepsInBackground);
    director().setAnimationInterval(1.0 / std::max(1, config.FPS));
    lastFrame_ = nextFrame_ = now();
    if (!options_.open.empty()) withCommandLineErrors([&] { requireScreen(options_.open); });
    if (options_.open.empty() && options_.level == 0) return Boot::main([this] { openFirstScreen(); });
    Boot::start();  // without the logo
    logInGuest();
    openFirstScreen();
}

// Logs a guest in, for --as, or for --open with a screen that needs the world.
void App::logInGuest() {
    bool overTheWorld = !options_.open.empty() && options_.open != Screen::LoginUI.name;
    int level = options_.level > 0 ? options_.level : overTheWorld ? levelForScreens : 0;
    if (!standIn_ || level == 0) return;
    guest_ = std::make_unique<server::Guest>(standIn_->game, "guest" + std::to_string(level), "云游客", level);
    BattleUIInterface::openBattleUI();
    if (options_.level == 0) return;
    uiManager().openUI(Screen::BattleUI);  // brings it to the front
    client_->reach("world");
}

void App::openFirstScreen() {
    if (!options_.open.empty()) withCommandLineErrors([&] { uiManager().openUI(options_.open, options_.openArgs); });
    else if (options_.until == "gallery") uiManager().openUI(Screen::Gallery);
    else if (!guest_) Boot::updateAndShowTitle();
}

void App::run() {
    start();
    try {
        play();
    } catch (Quit) {
        require(!options_.endsByItself(), "closed before the end");
    }
}

void App::play() {
    Hand hand([this] { frame(); });
    hand.shot = [this](const std::string& file) { savePicture(file); };
    hand.restart = Boot::restartGame;
    if (standIn_) hand.server = [this](std::string_view words) { standIn_->command(words); };

    if ((options_.until == "world" || options_.until == "story") && !guest_) logIn(hand);
    if (options_.until == "story") playStory(hand);
    double end = timers().now() + milestoneTimeout;
    while (!options_.until.empty() && !client_->hasReached(options_.until)) {
        require(timers().now() < end, options_.until + " was not reached");
        frame();
    }
    int failures = 0;
    if (options_.script == "-") failures = runCommands(hand);
    else withCommandLineErrors([&] { hand.run(options_.script); });
    if (!options_.shot.empty()) {
        textures().finish();  // a screen opens when its pictures are loaded
        hand.wait(settleSeconds);
        savePicture(options_.shot);
    }
    require(failures == 0, "orders that couldn't be carried out: " + std::to_string(failures));
    while (!options_.endsByItself()) frame();
}

// Runs a script line by line from standard input. Between the lines the game goes on in real time, or stands still with
// --fast. Returns how many lines failed.
int App::runCommands(Hand& hand) {
    int failures = 0;
    while (std::optional<std::string> line = nextCommand()) {
        std::string answer = "done";
        try {
            hand.run(*line);
        } catch (const Error& error) {
            answer = std::string("can't: ") + error.what();
            ++failures;
        }
        std::cout << answer << std::endl;
    }
    return failures;
}

static std::optional<std::string> readLine() {
    std::string line;
    if (!std::getline(std::cin, line)) return std::nullopt;
    return line;
}

std::optional<std::string> App::nextCommand() {
    if (options_.fast) return readLine();
    // A detached thread: it may wait forever for a line, while the player closes the window.
    std::promise<std::optional<std::string>> promise;
    std::future<std::optional<std::string>> line = promise.get_future();
    std::thread([promise = std::move(promise)]() mutable { promise.set_value(readLine()); }).detach();
    while (line.wait_for(std::chrono::seconds(0)) != std::future_status::ready) frame();
    return line.get();
}

// The process's memory in megabytes. Cached textures don't count, as their cache always fills up.
double App::measureMemory() {
    textures().setMaxBytes(0);
    frame();  // frees the dropped textures
    textures().setMaxBytes(engine::Textures::usualMaxBytes);
#ifdef __GLIBC__
    malloc_trim(0);
#endif
    return getUsedMemory();
}

// Prints when each quest arrives, in minutes of play, and how much memory was used. Fails if it was too much.
void App::playStory(Hand& hand) {
    Story story(hand);
    double start = timers().now();
    auto minutes = [start] { return (timers().now() - start) / 60; };
    std::size_t max = 0;
    auto takePeak = [&] {
        std::size_t peak = std::exchange(peakTextureBytes_, 0);
        max = std::max(max, peak);
        return peak >> 20;
    };
    double earlyMemory = 0;
    bool hasStartedEarly = false;  // in settledChapter or before; only then is memory compared
    story.onNewTask = [&](int taskId) {
        std::printf("%5.1f min  quest %d, power %d, %zu MB of textures, at most %zu since the last\n", minutes(),
                    taskId, int(master().attributes().fight), textures().bytes() >> 20, takePeak());
        std::fflush(stdout);
        const ChapterRow* chapter = conf::chapter().find(taskId);
        if (!chapter) return;
        if (chapter->chapterid <= settledChapter) hasStartedEarly = true;
        else if (earlyMemory == 0 && hasStartedEarly) earlyMemory = measureMemory();
    };
    int taken = 0;
    if (!options_.pictures.empty()) {
        engine::makeFolder(options_.pictures);
        story.takePicture = [&](const std::string& what) {
            savePicture(options_.pictures + "/" + std::to_string(1000 + taken++) + "-" + what + ".png");
        };
    }
    story.play(options_.untilTask);
    takePeak();
    std::printf("%5.1f min  the end; at most %zu MB of textures\n", minutes(), max >> 20);
    require(max <= maxTextures, "too many textures");
    if (earlyMemory > 0) {
        double lateMemory = measureMemory();
        std::printf("The process takes %.0f MB, and took %.0f MB after chapter %d\n", lateMemory, earlyMemory,
                    settledChapter);
        require(lateMemory <= earlyMemory * maxGrowth, "the process has grown");
    }
    client_->reach("story");
}

// ---- a frame

void App::frame() {
    double passed = waitForFrame();  // before the touches, so that they are fresh when the frame is drawn
    frameLog().begin();
    events_->poll(input(), textInput(), [this](engine::SystemEvents::News news) {
        using enum engine::SystemEvents::News;
        switch (news) {
        case quit: throw Quit{};
        case graphicsLost:
            hasLostGraphics_ = true;
            DownloadedContent::forgetFailedStarts(options_.userFolder + "/");  // the content isn't to blame
            return Boot::restartGame();                                        // which loads all textures again
        case resized: return client_->resized();
        case foreground: return guarded("foreground", Boot::enterForeground);
        case background:
            guarded("background", [] { Boot::enterBackground(engine::SystemEvents::sleepsInBackground); });
            store().flush();  // a phone may kill the program in the background
            if (standIn_) standIn_->saveAll();
        }
    });
    frameLog().part("touches");
    peakTextureBytes_ = std::max(peakTextureBytes_, textures().bytes());
    if (guest_) guest_->beat();
    if (standIn_) standIn_->pass(passed);
    if (guest_) guest_->pass();
    if (guest_ && guest_->isDropped()) dismissGuest();
    frameLog().part("server");
    if (!client_->frame(passed)) return start();
    if (events_->inBackground() || (options_.fast && frames_++ % fastFramesPerPicture != 0)) return;
    client_->draw();
    window_->present();
    frameLog().part("showing");
    frameLog().end();
    window_->finishOffscreen();
}

// A guest whom the server has dropped reconnects like any player: over a real connection.
void App::dismissGuest() {
    LoginState& login = master().login();
    login.ip = "127.0.0.1";
    login.port = standIn_->gamePort();
    login.account = guest_->account;
    login.accountId = standIn_->game.store.accountOf(master().attributes().playerId);
    guest_.reset();
    network().connection.sendInstead = nullptr;
    bool wasKicked = login.loginStatus == LOGIN_STATUS_OFFLINE;  // the player is at the title already
    if (!wasKicked) network().connection.onDisconnect(0);
}

// Returns the frame's duration in game time.
double App::waitForFrame() {
    double interval = director().getAnimationInterval();
    if (options_.fast) textures().finish();  // loading must keep up with the simulated time
    if (!options_.fast || background().busy()) {
        // measured from the planned time, as each sleep takes a bit longer
        nextFrame_ = std::max(nextFrame_ + interval, now());
        std::this_thread::sleep_for(std::chrono::duration<double>(nextFrame_ - now()));
    }
    double before = std::exchange(lastFrame_, now());
    return options_.fast ? interval : std::min(lastFrame_ - before, maxFrameSeconds);
}

// Loads all pending pictures first. Draws several frames, as a text becomes sharp only once it has stood still.
void App::savePicture(const std::string& file) {
    for (int i = 0; i < 3; ++i) {
        textures().finish();
        frame();
    }
    client_->draw();
    textures().finish();
    client_->draw();
    engine::writeFile(file, engine::writePng(window_->picture()));
}
