// Layout and drawing of texts, and new glyphs.

#include "core/Client.h"
#include "core/ui/RichText.h"
#include "platform/base/Utf8.h"
#include "platform/engine/Files.h"
#include "platform/engine/Fonts.h"
#include "platform/engine/Frames.h"
#include "platform/engine/Text.h"
#include "tests/TempFolder.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

// The members are built in this order and destroyed in the reverse one: each takes those above it,
// so the folder comes first and goes last.
struct Setup {
    TempFolder folder;
    Files files{folder.path};
    Textures textures{files, nullptr};
    Frames frames{files, textures};
    Fonts fonts{files, textures, frames};
};

// Some forty characters, like a player's message.
std::string chatLine(int number) {
    std::string line;
    for (int i = 0; i < 34; ++i) utf8::append(line, char32_t(0x4e00 + (number * 7919 + i * 131) % 3000));
    return line + "，来 3 人！";
}

void chatOf200Lines(benchmark::State& state) {  // splits each message at 350 units, as rich text does
    Setup setup;
    std::vector<std::string> lines;
    for (int i = 0; i < 200; ++i) lines.push_back(chatLine(i));
    const TextStyle style{.size = 18};
    for (auto _ : state) {
        std::vector<std::unique_ptr<Text>> pieces;
        for (std::string_view rest : lines) {
            while (!rest.empty()) {
                // The view moves past the bytes that fit, while the string in lines stays whole
                // for the next iteration. The loop ends only if each fit takes at least one byte.
                std::size_t bytes = setup.fonts.fit(rest, style, 350).bytes;
                pieces.push_back(std::make_unique<Text>(setup.fonts));
                pieces.back()->set(std::string(rest.substr(0, bytes)), style);
                rest.remove_prefix(bytes);
            }
        }
        benchmark::DoNotOptimize(pieces.data());
    }
}
BENCHMARK(chatOf200Lines)->Unit(benchmark::kMillisecond);

void richChatOf200Lines(benchmark::State& state) {  // as text widgets, with a coloured name that can be tapped
    TempFolder folder;
    Client client({.content = folder.path, .userFolder = folder.path, .clockByHand = true});
    for (auto _ : state) {
        std::vector<Ref<RichText>> lines;
        for (int i = 0; i < 200; ++i) {
            lines.push_back(create<RichText>());
            lines.back()->setWidth(350);
            lines.back()->setString("<font color='#f1cf86' touch='1' id='7'>柳如烟</font>：" + chatLine(i));
        }
        benchmark::DoNotOptimize(lines.data());
        // Destroying the widgets and ending the frame stay out of the measured time.
        state.PauseTiming();
        lines.clear();
        endFrame();
        state.ResumeTiming();
    }
}
BENCHMARK(richChatOf200Lines)->Unit(benchmark::kMillisecond);

void wrapLongText(benchmark::State& state) {
    Setup setup;
    std::string text;
    for (int i = 0; i < 25; ++i) text += chatLine(i);
    Text drawn(setup.fonts);
    bool odd = false;
    // The width alternates between 400 and 410, so set() never gets the same arguments twice in a
    // row, and each pass needs a new layout.
    for (auto _ : state) drawn.set(text, {.size = 20, .width = (odd = !odd) ? 400.0f : 410.0f});
    // Counts characters, 25 lines of 34 + 7 = 1025 in each pass, so the report also gives a rate.
    state.SetItemsProcessed(state.iterations() * std::int64_t(utf8::count(text)));
}
BENCHMARK(wrapLongText)->Unit(benchmark::kMicrosecond);

void draw500Labels(benchmark::State& state) {  // outlined, eight characters each, the same in every frame
    Setup setup;
    Renderer renderer;
    std::vector<std::unique_ptr<Text>> labels;
    for (int i = 0; i < 500; ++i) {
        labels.push_back(std::make_unique<Text>(setup.fonts));
        labels.back()->set(std::string(utf8::left(chatLine(i), 8)),
                           {.size = 18, .outline = Color{}, .outlineWidth = 1.2f});
    }
    for (auto _ : state) {
        setup.fonts.nextFrame(1);
        renderer.begin({1280, 720});
        // Eight labels make a row. The last, 499, lands at x = 3 * 150 = 450 and y = 62 * 10 =
        // 620, still inside the view.
        for (int i = 0; i < 500; ++i)
            labels[i]->draw(renderer, {.to = {1, 0, 0, 1, float(i % 8 * 150), float(i / 8 * 10)}});
        renderer.end();
    }
}
BENCHMARK(draw500Labels)->Unit(benchmark::kMicrosecond);

void hundredNewGlyphs(benchmark::State& state) {  // outlined, on a window of twice the usual size
    Setup setup;
    Renderer renderer;
    Text text(setup.fonts);
    int first = 0;
    for (auto _ : state) {
        std::string fresh;
        // The counter runs on across iterations, so each text continues where the last one
        // stopped. After 200 iterations the 20000 code points are used up and the first ones come
        // again.
        for (int i = 0; i < 100; ++i) utf8::append(fresh, char32_t(0x4e00 + first++ % 20000));
        text.set(fresh, {.size = 20, .outline = Color{}, .outlineWidth = 1.2f, .width = 1200});
        setup.fonts.nextFrame(2);
        renderer.begin({1280, 720});
        text.draw(renderer, {});
        renderer.end();
        endFrame();
    }
}
BENCHMARK(hundredNewGlyphs)->Unit(benchmark::kMillisecond);

}  // namespace
