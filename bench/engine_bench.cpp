// Touch handling and loading, with the real client and the sample content.

#include "core/Client.h"
#include "core/scene/MainScene.h"
#include "core/ui/Button.h"
#include "platform/engine/Files.h"
#include "platform/engine/Input.h"
#include "tests/TempFolder.h"

#include <benchmark/benchmark.h>

namespace {

struct Game {
    Game() { stage().replaceScene(make<MainScene>()); }
    TempFolder folder;
    Client client{{.content = CONTENT_FOLDER, .userFolder = folder.path, .clockByHand = true}};
};

// From the touch to the click, on the back-most of 500 buttons in 50 groups.
void tapAmong500Buttons(benchmark::State& state) {
    Game game;
    std::int64_t clicks = 0;
    for (int i = 0; i < 50; ++i) {
        auto group = create<Control>();
        group->setName(std::to_string(i));
        group->setContentSize({120, 140});
        group->setPosition(float(i % 10) * 126, float(i / 10) * 144);
        mainScene().uiLayer().addChild(group);
        for (int k = 0; k < 10; ++k) {
            auto button = create<Button>();
            button->setName(std::to_string(k));
            button->setContentSize({120, 12});
            button->setPosition(0, float(k) * 14);
            button->killClickSound = true;
            button->onClick = [&] { ++clicks; };
            group->addChild(button);
        }
    }
    for (auto _ : state) {
        input().began(1, {60, 6});
        input().ended(1, {60, 6});
        gameClock().advance(1);  // a tap right after another one may be refused
    }
    if (clicks != state.iterations()) state.SkipWithError("taps were lost");
}
BENCHMARK(tapAmong500Buttons)->Unit(benchmark::kMicrosecond);

// Measures real time, because worker threads read and decode the files.
void load(benchmark::State& state, const std::string& folder, const char* ending) {
    Game game;
    std::vector<std::string> paths;
    for (const std::string& file : engine::listFiles(CONTENT_FOLDER "/" + folder)) {
        if (file.ends_with(ending) && paths.size() < 40) paths.push_back(folder + "/" + file);
    }
    textures().fastMode(true);
    std::int64_t bytes = 0;
    for (auto _ : state) {
        std::vector<Ref<engine::Texture>> held;
        for (const std::string& path : paths) held.push_back(textures().load(path, 0));
        textures().finish();
        bytes += std::int64_t(textures().bytes());
        held.clear();
        endFrame();
    }
    state.counters["files"] = double(paths.size());
    state.SetBytesProcessed(bytes);  // bytes of decoded pixels
}
BENCHMARK_CAPTURE(load, mapTiles, "map", ".csprite")->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_CAPTURE(load, heroActions, "model/1000", ".csprite")->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_CAPTURE(load, interfaceSheets, "ui/sheets", ".png")->Unit(benchmark::kMillisecond)->UseRealTime();

void loadAClient(benchmark::State& state) {  // with the index of all pictures, and every feature
    for (auto _ : state) Game();
}
BENCHMARK(loadAClient)->Unit(benchmark::kMillisecond);

}  // namespace
