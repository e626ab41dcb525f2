// A frame of the crowded main screen: 200 animated, walking actors with shadows, titles and bars over map tiles, and
// 500 nodes of interface. The screen has only a few pixels, so that the rasteriser hardly counts.

#include "platform/base/PackageFile.h"
#include "platform/engine/Action.h"
#include "platform/engine/Director.h"
#include "platform/engine/Files.h"
#include "platform/engine/Fonts.h"
#include "platform/engine/Renderer.h"
#include "platform/engine/Text.h"
#include "platform/engine/Window.h"
#include "platform/zr/FrameAnimationSprite.h"
#include "tests/Allocations.h"
#include "tests/TempFolder.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

// A node that stretches one part of a texture over its content size, so small sources can cover
// large areas.
class Image : public Node {
public:
    Image(const Ref<Texture>& texture, Rect part, Size size) {
        picture.show(texture, part);
        setContentSize(size);
    }
    void draw(Renderer& renderer, const Paint& paint) override { picture.draw(renderer, paint, getContentSize()); }
    Picture picture;
};

// Outlined text, laid out once in the constructor and only drawn after that.
class Label : public Node {
public:
    Label(Fonts& fonts, const std::string& words) : text(fonts) {
        text.set(words, {.size = 18, .outline = Color{0, 0, 0}, .outlineWidth = 2});
    }
    void draw(Renderer& renderer, const Paint& paint) override { text.draw(renderer, paint); }
    Text text;
};

// Builds the whole scene from generated pictures, so no game content is needed, and then plays it
// frame by frame. Actors and panels share one interface texture, while the bodies come from sprite
// files written to a temporary folder.
struct Crowd {
    explicit Crowd(Device* device) : textures(files, device) {
        Pixels white{64, 64, 4, std::vector<std::uint8_t>(64 * 64 * 4, 200)};
        SheetRecord sheet{"", 64, 64, 1, {}};
        // The frames are cells of 8 x 8 pixels, eight in a row: frame 13 starts at x 40, y 8.
        for (int i = 0; i < 40; ++i) sheet.frames.push_back({"f", i % 8 * 8, i / 8 * 8, 8, 8, {40, 10}, {120, 160}});
        std::string packedFile = packed(PackedSprite{sheet, writePng(white)});
        // Thirty names for the same bytes. Actors whose numbers differ by a multiple of 30 use the
        // same file, so each file serves six or seven of the 200 actors.
        for (int i = 0; i < 30; ++i) writeFile(folder / std::to_string(i) + ".csprite", packedFile);
        files.addSearchPath(folder.path);

        // Five columns and three rows of 256 make 1280 x 768, which covers the screen. Each tile
        // gets a texture of its own.
        for (int i = 0; i < 15; ++i) {
            auto tile = make<Image>(textures.fromPixels(white), Rect{0, 0, 64, 64}, Size{256, 256});
            tile->setPosition(float(i % 5) * 256, float(i / 5) * 256);
            scene->addNode(tile);
        }
        // Must be set before the actors and panels are added, because their images take it.
        ui = textures.fromPixels(white);
        for (int i = 0; i < 200; ++i) addActor(i);
        for (int i = 0; i < 50; ++i) addPanel(i);
        textures.finish();
        director.run(scene);
    }

    void addActor(int i) {
        auto actor = make<Node>();
        // The multipliers scatter the actors without random numbers, so each run has the same
        // crowd. Actor 20 stands at x 60, y 140.
        actor->setPosition(float(i * 61 % 1200) + 40, float(i * 37 % 620) + 20);
        auto shadow = make<Image>(ui, Rect{0, 0, 32, 16}, Size{60, 24});
        shadow->setAnchorPoint(0.5f, 0.5f);
        actor->addNode(shadow);
        auto body = make<zr::FrameAnimationSprite>();
        // Five pairs of first and last frame, eight frames each, which use up the sheet's 40
        // frames. The animation started below is one of these five.
        const zr::DirectionFrames frames{1, 8, 9, 16, 17, 24, 25, 32, 33, 40};
        std::string file = std::to_string(i % 30) + ".csprite";
        body->switchTo(animations.getDataSetCSprite(i % 30, {file}, frames, 0.1f, 0), 0);
        body->playAnimationInSet(i % 5, Loop::yes);
        actor->addNode(body);
        auto title = make<Label>(fonts, std::array{"青云宗", "望月台", "药农阿福", "赤风苍狼"}[std::size_t(i % 4)]);
        title->setPosition(-30, 90);
        actor->addNode(title);
        for (int part = 0; part < 2; ++part) {
            auto bar = make<Image>(ui, Rect{0, 32, 32, 8}, Size{part ? 40.0f : 60.0f, 6});
            bar->setPosition(-30, 80);
            actor->addNode(bar);
        }
        // One way takes 1 to 2.5 seconds, so the actors fall out of step. Each returns to its
        // starting point, so the crowd doesn't drift off the screen.
        float seconds = 1 + float(i % 7) / 4;
        actor->runAction(repeatForever(sequence(moveBy(seconds, {30, 40}), moveBy(seconds, {-30, -40}))));
        scene->addNode(actor);
        actors.push_back(actor);
    }

    // The panel itself, its ground, six icons and two labels make the ten, and fifty panels make
    // 500.
    void addPanel(int i) {  // of ten nodes
        auto panel = make<Node>();
        panel->setPosition(float(i % 10) * 126, float(i / 10) * 140);
        auto ground = make<Image>(ui, Rect{0, 0, 64, 64}, Size{120, 130});
        ground->picture.slices = Slices{16, 16, 32, 32};
        panel->addNode(ground);
        for (int k = 0; k < 6; ++k) {
            auto icon = make<Image>(ui, Rect{32, 32, 32, 32}, Size{32, 32});
            icon->setPosition(float(k % 3) * 38 + 4, float(k / 3) * 50 + 30);
            panel->addNode(icon);
        }
        for (int k = 0; k < 2; ++k) {
            auto label = make<Label>(fonts, k ? "前往" : "128,560");
            label->setPosition(10, float(k) * 50);
            panel->addNode(label);
        }
        // Above the depths that frame() gives to actors, which stay below 100000.
        scene->addNode(panel, 1000000);
    }

    // Actors move first, so that the depths fit the positions that are then drawn.
    void frame(Renderer& renderer) {
        director.advance(1 / 60.0f);
        for (auto& actor : actors) {  // closer ones are in front
            // Ten steps of depth for each unit of height: y 20 gives 99800, and y 600 gives 94000.
            // Setting it only on a change spares the scene needless reordering.
            int depth = 100000 - int(actor->getPositionY()) * 10;
            if (depth != actor->getZOrder()) actor->setZOrder(depth);
        }
        textures.poll(1);
        fonts.nextFrame(1);
        renderer.begin({1280, 720});
        director.draw(renderer);
        renderer.end();
        endFrame();
    }

    // The order of these members matters: files need the folder, and textures, frames, fonts and
    // animations each refer to members above them. They are destroyed in reverse, users first.
    TempFolder folder;
    Files files{folder / "user"};
    Textures textures;
    Frames frames{files, textures};
    Fonts fonts{files, textures, frames};
    zr::FrameAnimationDataCache animations{frames};
    Director director;
    Ref<Node> scene = make<Node>();
    Ref<Texture> ui;
    std::vector<Ref<Node>> actors;
};

void measure(benchmark::State& state, Crowd& crowd, Renderer& renderer) {
    // This is ten seconds of game time. The slowest walk there and back takes five, so each actor
    // has completed its round at least twice before anything is counted.
    for (int i = 0; i < 600; ++i) crowd.frame(renderer);  // until frames take a constant time
    long before = allocations();
    for (auto _ : state) crowd.frame(renderer);
    double taken = double(allocations() - before);
    // The counter divides the total by the iterations, which gives allocations per frame.
    state.counters["allocations"] = {taken, benchmark::Counter::kAvgIterations};
    state.counters["quads"] = renderer.counts().quads;
    state.counters["batches"] = renderer.counts().batches;
}

void crowdWithoutDevice(benchmark::State& state) {
    Crowd crowd(nullptr);
    Renderer renderer;
    measure(state, crowd, renderer);
}
BENCHMARK(crowdWithoutDevice)->Unit(benchmark::kMicrosecond);

void crowdOnDevice(benchmark::State& state) {
    // SDL reads this when its video starts, so it must be set before the window is made.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Window window("bench");
    window.device().setViewport(16, 9);
    // Declared after the window, so that the crowd's textures are gone before the device is.
    Crowd crowd(&window.device());
    Renderer renderer(&window.device());
    measure(state, crowd, renderer);
}
BENCHMARK(crowdOnDevice)->Unit(benchmark::kMicrosecond);

}  // namespace
