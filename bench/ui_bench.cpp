// The interface: what a frame of scrolling costs, a chat window, and the opening of a large screen.

#include "core/Client.h"
#include "core/scene/MainScene.h"
#include "core/ui/ListView.h"
#include "core/ui/RichText.h"
#include "core/ui/TableView.h"
#include "core/utils/ColorText.h"

#include <benchmark/benchmark.h>

namespace {

struct Game {
    Client client{{.content = CONTENT_FOLDER, .userFolder = "/tmp/velkaro-bench/", .clockByHand = true}};
    Ref<MainScene> scene = make<MainScene>();
    Game() { stage().replaceScene(scene); }
};

LayoutNode rowOf(int cells) {
    LayoutNode row{.name = "item", .type = "Container", .width = 600, .height = 60};
    for (int i = 0; i < cells; ++i) {
        LayoutNode picture{
            .name = "icon" + std::to_string(i), .type = "Image", .x = float(i) * 100, .width = 50, .height = 50};
        picture.states = {{.img = "cell"}};
        LayoutNode text{
            .name = "text" + std::to_string(i), .type = "Label", .x = float(i) * 100, .width = 90, .height = 24};
        text.states = {{.txt = "回春丹", .size = 20}};
        row.children.push_back(picture);
        row.children.push_back(text);
    }
    return row;
}

Skin listOf(const LayoutNode& row) {
    auto skin = std::make_shared<LayoutNode>();
    *skin = {.name = "list", .width = 600, .height = 600};
    skin->children = {{.name = "inner", .type = "Container", .children = {row}}};
    return skin;
}

void scroll10000Rows(benchmark::State& state) {         // a frame of it, drawing included, without the rasteriser
    Game game;
    auto table = create<TableView>(listOf(rowOf(4)));
    game.scene->uiLayer().addChild(table);
    table->setCallBack([](DisplayObject& cell, int row) {
        static_cast<Label*>(static_cast<Control&>(cell).getChild("text0"))->setString("第" + std::to_string(row) + "名");
    });
    table->setDataCount(10000);
    float y = table->inner().getPositionY();
    for (auto _ : state) {
        table->setInnerPosition({0, y += 37});
        game.client.frame(1.0 / 60);
        game.client.draw();
    }
}
BENCHMARK(scroll10000Rows)->Unit(benchmark::kMillisecond);

void chatWindowOf200Lines(benchmark::State& state) {
    Game game;
    std::vector<std::string> lines;
    for (int i = 0; i < 200; ++i) {
        lines.push_back("<font color='#ffab3d' touch='1'>侠客" + std::to_string(i) + "</font>：" +
                        escapeMarkup("有没有人一起去青云秘境？缺两个人，来了就开，奖励按贡献分，先到先得！") + "<sf src='money.gold'/>");
    }
    for (auto _ : state) {
        std::vector<Ref<RichText>> chat;
        for (const std::string& line : lines) {
            chat.push_back(create<RichText>());
            chat.back()->setDefaultFontSize(18);
            chat.back()->setWidth(350);
            chat.back()->setString(line);
        }
        benchmark::DoNotOptimize(chat.data());
    }
}
BENCHMARK(chatWindowOf200Lines)->Unit(benchmark::kMillisecond);

void openScreenOf500Nodes(benchmark::State& state) {
    Game game;
    auto skin = std::make_shared<LayoutNode>();
    *skin = {.name = "screen", .width = 1280, .height = 720};
    for (int i = 0; i < 50; ++i) {
        skin->children.push_back(rowOf(5));
        skin->children.back().name += std::to_string(i);
    }
    for (auto _ : state) {
        auto screen = create<Panel>(Skin(skin));
        game.scene->uiLayer().addChild(screen);
        game.client.frame(1.0 / 60);
        screen->clear();
    }
}
BENCHMARK(openScreenOf500Nodes)->Unit(benchmark::kMillisecond);

}
