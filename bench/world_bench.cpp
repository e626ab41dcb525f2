// The world under the main screen: a melee, a long walk, changes of map. docs/speed.md has the goals and results.

#include "bench/Melee.h"
#include "bench/SdlReplay.h"
#include "core/PlatformParts.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/union/UnionDefine.h"
#include "qkgame/model/SceneModel.h"

#include <benchmark/benchmark.h>
#include <malloc.h>
#include <thread>

namespace {

constexpr int framesOfTenSeconds = 600;
constexpr int largestMap = 103;

// A driver without a graphics card allocates megabytes for each frame and frees them again. If they were returned to
// the system, page faults would be measured: on a busy machine they cost up to ten times the frame.
const bool keepsFreedMemory = mallopt(M_TRIM_THRESHOLD, 1 << 30) && mallopt(M_MMAP_THRESHOLD, 30 << 20) &&
                              mallopt(M_ARENA_MAX, 1);  // App.cpp sets the same

double megabytes(std::size_t bytes) { return double(bytes) / (1 << 20); }

void warmUp(BenchWorld& world, Melee& melee) {
    for (int i = 0; i < framesOfTenSeconds; ++i) {
        melee.fight();
        world.settle(BenchWorld::frameSeconds);
    }
}

void fight(benchmark::State& state, BenchWorld& world, Melee&& melee) {
    warmUp(world, melee);
    double longest = 0;
    for (auto _ : state) {
        melee.fight();
        double taken = world.frame();
        state.SetIterationTime(taken / 1e3);
        longest = std::max(longest, taken);
    }
    state.counters["actors"] = melee.actorsDrawn();
    state.counters["quads"] = PlatformParts::current().renderer.counts().quads;
    state.counters["batches"] = PlatformParts::current().renderer.counts().batches;
    state.counters["longest, ms"] = longest;
    state.counters["textures, MB"] = megabytes(textures().bytes());
}

void meleeOf200(benchmark::State& state, BenchWorld::Drawn drawn) {
    BenchWorld world(drawn);
    fight(state, world, Melee(world));
}

// The factions' war: sixty players, half of them with pets, four monsters instead of the boss and the banners, and the
// war's panel.
void meleeOfTheWar(benchmark::State& state, BenchWorld::Drawn drawn) {
    BenchWorld world(drawn);
    uiManager().openUI(Screen::UnionBattleTrackUI);
    fight(state, world, Melee(world, 60, 4));
}

// Counts the allocations of frames in which no actor appears or disappears.
void crowdOf200Walks(benchmark::State& state) {
    BenchWorld world(BenchWorld::withoutDevice);
    Melee melee(world);
    world.stopServer();
    melee.walkFor(40);
    world.settle(20);
    long allocations = 0, framesWithSome = 0;
    for (auto _ : state) {
        state.SetIterationTime(world.frame() / 1e3);
        allocations += world.allocationsOfLastFrame();
        framesWithSome += world.allocationsOfLastFrame() > 0;
    }
    state.counters["allocations"] = double(allocations);
    state.counters["frames with some"] = double(framesWithSome);
}

void meleeThroughSdl(benchmark::State& state) {
    static const std::vector<SdlReplay::Quad> quads = [] {
        BenchWorld world(BenchWorld::withoutDevice);
        Melee melee(world);
        warmUp(world, melee);
        return SdlReplay::quadsOf(PlatformParts::current().renderer.drawn());
    }();
    SdlReplay replay(quads);
    for (auto _ : state) {
        double before = threadTime();
        replay.frame();
        state.SetIterationTime((threadTime() - before) / 1e3);
    }
    state.counters["quads"] = double(quads.size());
    state.SetLabel(replay.driver());
}

// Walks at the game's normal speed, because other threads load the map's pictures during the walk.
void walkAcrossTheLargestMap(benchmark::State& state, BenchWorld::Drawn drawn) {
    BenchWorld world(drawn);
    world.goTo(largestMap, {300, 1280});
    world.settle(1);
    double longest = 0, max = 0;
    for (auto _ : state) {
        double sum = 0;
        int frames = 0;
        for (Vec2 goal : {Vec2{3300, 1280}, Vec2{1800, 1800}, Vec2{1800, 300}}) {
            require(sceneProxy().playerMoveTo({}, goal), "there is no way across the map");
            for (; !sceneProxy().getPlayerIsWait(); ++frames) {
                auto next = std::chrono::steady_clock::now() + std::chrono::duration<double>(BenchWorld::frameSeconds);
                double taken = world.frame();
                sum += taken;
                longest = std::max(longest, taken);
                max = std::max(max, megabytes(textures().bytes()));
                std::this_thread::sleep_until(next);
            }
        }
        state.SetIterationTime(sum / frames / 1e3);
        state.counters["frames"] = frames;
    }
    state.counters["longest, ms"] = longest;
    state.counters["textures, MB"] = max;
}

// Processor time of all threads, including the server's, until the new map shows with all its pictures. With a device,
// heap use isn't reported: it would include the driver's pictures and temporary memory.
void fiftyChangesOfMap(benchmark::State& state, BenchWorld::Drawn drawn) {
    constexpr int maps[] = {102, 103, 104, 105, 101};
    BenchWorld world(drawn);
    int changes = 0;
    double longest = 0, max = 0;
    for (auto _ : state) {
        const SceneRow& map = SceneModel::getMapConfig(maps[changes++ % 5]);
        double before = processTime();
        world.goTo(map.id, {map.safeposx, map.safeposy});
        world.settle(0.1);
        double taken = processTime() - before;
        require(sceneModel().getCurSceneId() == map.id, "the map has not changed");
        state.SetIterationTime(taken / 1e3);
        longest = std::max(longest, taken);

        world.settle(3);  // the previous map's pictures are released after a while
        max = std::max(max, megabytes(textures().bytes()));
        if (drawn == BenchWorld::onDevice || (changes != 5 && changes != 50)) continue;
        std::string when = " after " + std::to_string(changes) + ", MB";
        state.counters["heap" + when] = megabytes(mallinfo2().uordblks + mallinfo2().hblkhd);
        state.counters["textures" + when] = megabytes(textures().bytes());
    }
    state.counters["longest, ms"] = longest;
    state.counters["textures, MB"] = max;
}

#define TIMED_BY_HAND(times) Iterations(times)->UseManualTime()->Unit(benchmark::kMillisecond)

BENCHMARK_CAPTURE(meleeOf200, withoutDevice, BenchWorld::withoutDevice)->TIMED_BY_HAND(2 * framesOfTenSeconds);
BENCHMARK_CAPTURE(meleeOf200, onDevice, BenchWorld::onDevice)->TIMED_BY_HAND(framesOfTenSeconds);
BENCHMARK_CAPTURE(meleeOfTheWar, withoutDevice, BenchWorld::withoutDevice)->TIMED_BY_HAND(framesOfTenSeconds);
BENCHMARK_CAPTURE(meleeOfTheWar, onDevice, BenchWorld::onDevice)->TIMED_BY_HAND(framesOfTenSeconds);
BENCHMARK(meleeThroughSdl)->TIMED_BY_HAND(framesOfTenSeconds);
BENCHMARK(crowdOf200Walks)->TIMED_BY_HAND(framesOfTenSeconds);
BENCHMARK_CAPTURE(walkAcrossTheLargestMap, withoutDevice, BenchWorld::withoutDevice)->TIMED_BY_HAND(1);
BENCHMARK_CAPTURE(walkAcrossTheLargestMap, onDevice, BenchWorld::onDevice)->TIMED_BY_HAND(1);
BENCHMARK_CAPTURE(fiftyChangesOfMap, withoutDevice, BenchWorld::withoutDevice)->TIMED_BY_HAND(50);
BENCHMARK_CAPTURE(fiftyChangesOfMap, onDevice, BenchWorld::onDevice)->TIMED_BY_HAND(50);

}
