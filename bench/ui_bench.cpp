// The interface: a frame of scrolling, a chat window, and the opening of a large screen. Frames are drawn on a real
// device whose screen has only a few pixels, so that the rasteriser hardly counts.

#include "bench/BenchWorld.h"
#include "core/Client.h"
#include "core/scene/MainScene.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "core/ui/RichText.h"
#include "core/ui/Rt.h"
#include "core/ui/TableView.h"

#include <benchmark/benchmark.h>

SCREEN(LargeUI);

namespace {

struct Game {
    int offscreen = setenv("SDL_VIDEODRIVER", "offscreen", 1);
    engine::Window window{"bench", 32, 18};
    TempFolder user;
    Client client{{.content = CONTENT_FOLDER, .userFolder = user.path, .window = &window, .clockByHand = true}};

    Game() {
        stage().setFrameSize({1280, 720});  // fonts are made for this size
        stage().replaceScene(make<MainScene>());
    }
    void frame() {
        client.frame(1.0 / 60);
        client.draw();
        window.present();
    }
    void warmUp(DisplayObject& shown) {  // until the pictures are loaded, and the device has its shaders
        while (!shown.picturesReady()) frame();
        for (int i = 0; i < 5; ++i) frame();
    }
};

template <class F> double timeOf(F&& run) {
    double before = threadTime();
    run();
    return threadTime() - before;
}

LayoutNode rowOf(int cells) {  // each with a picture and a text
    static constexpr const char* names[] = {"回春露", "九转金丹", "青锋剑", "踏云靴", "千年蟠桃"};
    LayoutNode row{.name = "item", .type = "Container", .width = 600, .height = 60};
    for (int i = 0; i < cells; ++i) {
        std::string number = std::to_string(i);
        float x = float(i) * 100;
        row.children.push_back(
            {.name = "icon" + number, .type = "Image", .x = x, .width = 50, .height = 50, .states = {{.img = "cell"}}});
        row.children.push_back({.name = "text" + number,
                                .type = "Label",
                                .x = x,
                                .width = 90,
                                .height = 24,
                                .states = {{.txt = names[i % 5], .size = 20, .stroke = Color{0, 0, 0}}}});
    }
    return row;
}

Skin listOf(const LayoutNode& row, float width) {
    LayoutNode inner{.name = "inner", .type = "Container", .children = {row}};
    return std::make_shared<LayoutNode>(LayoutNode{.name = "list", .width = width, .height = 600, .children = {inner}});
}

void scroll10000Rows(benchmark::State& state) {  // a frame of fast scrolling, up and down
    Game game;
    auto table = mainScene().uiLayer().add(create<TableView>(listOf(rowOf(4), 600)));
    table->setCallBack([](DisplayObject& cell, int row) {
        static_cast<Control&>(cell).eachChild([row](DisplayObject& part) {
            if (auto* label = dynamic_cast<Label*>(&part)) label->setString("第" + std::to_string(row) + "名");
        });
    });
    table->setDataCount(10000);
    game.warmUp(*table);
    float step = 80;
    for (auto _ : state) {
        table->scroll({0, step});
        if (table->isTop() || table->inner().getPositionY() >= 0) step = -step;
        game.frame();
    }
    state.counters["cells"] = table->inner().getChildrenCount();
}
BENCHMARK(scroll10000Rows)->Unit(benchmark::kMillisecond);

void chatWindowOf200Lines(benchmark::State& state) {  // created, laid out and shown; each line wraps twice
    Game game;
    LayoutNode line{.name = "item", .type = "RichText", .width = 350, .height = 24, .states = {{.size = 18}}};
    for (auto _ : state) {
        auto chat = mainScene().uiLayer().add(create<ListView>(listOf(line, 350)));
        chat->setHideInvisible(true);
        for (int i = 0; i < 200; ++i) {
            static_cast<RichText&>(*chat->insertItemModel(Refresh::later))
                .setString(rt::link(1, std::to_string(i), "侠客" + std::to_string(i)) + "：" +
                           rt::plain("有没有人一起去青云秘境？缺两个人，来了就开，奖励按贡献分，先到先得！") +
                           rt::picture("money.gold"));
        }
        chat->refresh();
        chat->jumpToBottom();
        game.frame();
        chat->removeFromParent();
    }
}
BENCHMARK(chatWindowOf200Lines)->Unit(benchmark::kMillisecond);

struct LargeUI : Panel {
    static Skin large() {
        auto skin = std::make_shared<LayoutNode>(LayoutNode{.name = "screen", .width = 1280, .height = 720});
        for (int i = 0; i < 46; ++i) {  // eleven nodes each
            LayoutNode& row = skin->children.emplace_back(rowOf(5));
            row.name += std::to_string(i);
            row.x = float(i % 2) * 640;
            row.y = float(i / 2) * 29;
        }
        return skin;
    }
    explicit LargeUI(Skin) : Panel(large()) {}
    void onShow() {}
    unsigned uiEffect() override { return UI_EFFECT_MASK; }
};

// The longest frame until the screen shows with its pictures: at the first opening, and the average of later ones.
void openScreenOf500Nodes(benchmark::State& state) {
    Game game;
    uiManager().add<LargeUI>(Screen::LargeUI, {.layout = "common/WaittingUISkin", .isPlayAudio = false});
    auto longestFrame = [&] {
        Panel* screen = nullptr;
        double longest = timeOf([&] {
            screen = uiManager().openUI(Screen::LargeUI);
            game.frame();
        });
        while (!screen->isReady()) longest = std::max(longest, timeOf([&] { game.frame(); }));
        uiManager().closeSilently(Screen::LargeUI);
        game.frame();
        return longest;
    };
    game.warmUp(*uiManager().openUI("TipsUI", {}));  // something else was shown before, as in the real game
    uiManager().releaseAllUI();

    state.counters["first, ms"] = longestFrame();
    for (auto _ : state) state.SetIterationTime(longestFrame() / 1e3);
}
BENCHMARK(openScreenOf500Nodes)->Unit(benchmark::kMillisecond)->UseManualTime();

}
