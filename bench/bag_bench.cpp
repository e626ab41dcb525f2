// Opens a full bag over the world, and measures the longest of its first frames.

#include "bench/BenchWorld.h"
#include "config/ItemRow.h"
#include "modules/bag/BagWindow.h"
#include "modules/master/Bag.h"

#include <benchmark/benchmark.h>

namespace {

constexpr int capacity = 300, framesWatched = 30;

// Fills every slot, going round the item table as often as needed, so the table must not be empty.
// Counts grow with the slot up to the item's limit: with a limit of 99, slot 5 holds 5 and slot
// 250 holds 99.
SC_BAG_INIT fullBag() {
    SC_BAG_INIT bag{BagType::BAG, capacity, {}};
    const std::vector<ItemRow>& items = conf::item_data().rows();
    for (int pos = 1; pos <= capacity; ++pos) {
        const ItemRow& item = items[std::size_t(pos) % items.size()];
        bag.units.push_back(
            {.itemId = pos, .itemTId = item.id, .pos = pos, .cnt = std::min(pos, item.maxnum), .step = item.step});
    }
    return bag;
}

void openFullBag(benchmark::State& state) {
    BenchWorld world(BenchWorld::withoutDevice);
    uiManager().prepareUI(Screen::BagUI.name);  // normally done by the loading screen
    world.tell(fullBag());
    world.settle(1);
    auto longestFrame = [&] {
        double before = threadTime();
        uiManager().openUI(Screen::BagUI, "");
        // Opening happens between two frames, so its time is added to the frame that follows.
        double longest = threadTime() - before + world.frame();
        for (int frame = 0; frame < framesWatched; ++frame) longest = std::max(longest, world.frame());
        uiManager().closeSilently(Screen::BagUI);
        // Lets the closing finish outside the measurement, before the bag opens again.
        world.settle(0.1);
        return longest;
    };
    // The first opening is reported apart from the repeated ones, which may find things already
    // loaded.
    state.counters["first, ms"] = longestFrame();
    // Manual time is given in seconds, while the world measures milliseconds.
    for (auto _ : state) state.SetIterationTime(longestFrame() / 1e3);
}
BENCHMARK(openFullBag)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(20);

}
