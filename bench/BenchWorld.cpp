/*
 * Runs the client and the simulated server in one process, and moves both forward frame by frame.
 * Queued packets reach the network at the start of a frame's timed part, then the client updates,
 * draws and, with a window, presents. The server's own pass comes before the clock is read, so its
 * work stays out of the result.
 */
#include "bench/BenchWorld.h"

#include "core/FrameLog.h"
#include "core/scene/MainScene.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/guide/GuideInfo.h"
#include "platform/engine/Texture.h"
#include "server/Play.h"
#include "tests/Allocations.h"

#include <ctime>

// At this level a player has a mount, wings and a pet, but auto-fight doesn't start by itself yet.
static constexpr int playersLevel = 45;

static double timeOf(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    // Seconds and nanoseconds both become milliseconds: 2 s and 500000 ns give 2000.5.
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

double threadTime() { return timeOf(CLOCK_THREAD_CPUTIME_ID); }

double processTime() { return timeOf(CLOCK_PROCESS_CPUTIME_ID); }

static std::unique_ptr<engine::Window> tinyWindow(BenchWorld::Drawn drawn) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    // 32 x 18 keeps the shape of the 1280 x 720 stage, at a fortieth of its width and height.
    return drawn == BenchWorld::onDevice ? std::make_unique<engine::Window>("bench", 32, 18) : nullptr;
}

// The members are built in the order of their declaration: the window before the client that gets
// its pointer, and the client before the server, whose time comes from the client's clock.
BenchWorld::BenchWorld(Drawn drawn)
    : window_(tinyWindow(drawn)), client_({.content = CONTENT_FOLDER,
                                           .userFolder = user_.path,
                                           .window = window_.get(),
                                           .clockByHand = true,
                                           .config = {.EnableNewScene = !std::getenv("VELKARO_WORLD")}}),
      server_(":memory:", [this] { return client_.clock.time(); }) {
    stage().setFrameSize({1280, 720});  // fonts are made for this size
    stage().replaceScene(make<MainScene>());
    dice().seed(1);
    guest_.emplace(server_, "bench", "测速", playersLevel);
    guideInfo().setGuide(true);  // while a guide shows, quests don't move the player
    uiManager().openUI(Screen::BattleUI);
    // The guest must exist by now, because each frame dereferences it.
    settle(3);
}

double BenchWorld::frame() {
    if (serverRuns_) server_.pass(frameSeconds);
    long allocationsBefore = allocations();
    double before = threadTime();
    frameLog().begin();

    guest_->pass();
    for (const std::string& packet : packets_) network().receive(packet);
    client_.frame(frameSeconds);
    client_.draw();
    if (window_) window_->present();
    frameLog().end();

    double taken = threadTime() - before;
    allocations_ = allocations() - allocationsBefore;
    // Cleared after the last reading, so a packet arrives once and freeing the strings isn't
    // timed.
    packets_.clear();
    return taken;
}

void BenchWorld::settle(double seconds) {
    for (; seconds > 0; seconds -= frameSeconds) {
        frame();
        textures().finish();
    }
}

void BenchWorld::goTo(int mapId, Vec2 at) { server::travel(guest_->player, server::commonSpot(server_, mapId, at)); }
