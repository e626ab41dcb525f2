/*
 * A test fixture that builds widgets from layout records, puts them in the UI layer of a running
 * client and examines what is drawn. Records come from node() or leaf(), and put() turns them into
 * widgets. drawn() reads the renderer's vertices, and drawnBox() and isGray() rest on it.
 */
#pragma once
// For tests of display objects.

#include "core/PlatformParts.h"
#include "core/base/WidgetFactory.h"
#include "core/scene/MainScene.h"
#include "core/ui/Button.h"
#include "platform/engine/DrawList.h"
#include "platform/engine/Image.h"
#include "tests/TestClient.h"

#include <fstream>

struct OnStage : testing::Test {
    TempFolder pictures;
    // Must stay before `hand`, `scene` and `layer`: members are initialized in this order, and the
    // scene exists only once the client does.
    TestClient game;
    Hand hand{[this] { game.run(1.0 / 60); }};
    Ref<MainScene> scene = &mainScene();
    Control* layer = &scene->uiLayer();

    OnStage() { files().addSearchPath(pictures.path); }

    static LayoutNode node(const char* name, const char* type, Rect box, std::vector<LayoutNode> children = {}) {
        return {.name = name,
                .type = type,
                .x = box.x,
                .y = box.y,
                .width = box.width,
                .height = box.height,
                .children = std::move(children)};
    }
    static LayoutNode leaf(const char* name, const char* type, Rect box, std::vector<StateSkin> states) {
        LayoutNode record = node(name, type, box);
        record.states = std::move(states);
        return record;
    }
    // The record is copied, so the caller's may be a temporary. The cast throws if the record's
    // type makes a widget of another class.
    template <class Widget = Control> Ref<Widget> put(const LayoutNode& record) {
        return &dynamic_cast<Widget&>(*layer->addChild(makeWidget(std::make_shared<const LayoutNode>(record))));
    }
    template <class Widget> static Widget& part(Control& parent, const char* path) {
        DisplayObject* found = parent.find(path);
        require(found, path);
        return dynamic_cast<Widget&>(*found);
    }

    // Red, but the upper right quarter is empty.
    std::string writePicture(const std::string& name, int width, int height) {
        engine::Pixels pixels{width, height, 4, {}};
        for (int i = 0; i < width * height; ++i) {
            // Rows count from the top. In a 4 by 4 picture, pixel 2 (column 2, row 0) is empty and
            // pixel 10 (column 2, row 2) is red.
            std::uint8_t ink = i % width >= width / 2 && i / width < height / 2 ? 0 : 255;
            pixels.bytes.insert(pixels.bytes.end(), {ink, 0, 0, ink});
        }
        std::ofstream(pictures.path + "/" + name, std::ios::binary) << engine::writePng(pixels);
        return name;
    }
    void loadAll() {
        textures().finish();
        game.run(0.1);
    }

    // The vertices that the next frame draws in a part of the window, the back-most first.
    std::vector<engine::DrawVertex> drawn(Rect within = {0, 0, 1280, 720}) {
        textures().finish();
        game.client.draw();
        // A copy, so that the filter below leaves the renderer's list whole.
        auto vertices = PlatformParts::current().renderer.drawn().vertices;
        // Tests single vertices, not shapes: a quad that reaches beyond the part on all sides
        // leaves none.
        std::erase_if(vertices, [&](const engine::DrawVertex& vertex) { return !within.contains(vertex.at); });
        return vertices;
    }
    Rect drawnBox() {
        // Starts with no box, as an empty one at 0, 0 would stretch the union to that corner.
        std::optional<Rect> all;
        for (const engine::DrawVertex& vertex : drawn()) {
            Rect point{std::round(vertex.at.x), std::round(vertex.at.y), 0, 0};
            all = all ? all->unite(point) : point;
        }
        return all.value_or(Rect{});
    }
    bool isGray(const DisplayObject& object) {
        Rect box = object.parentNode()->toWorld().box(object.getBoundingBox());
        // The margin of one pixel keeps corners that lie exactly on the edge or are slightly off
        // through rounding.
        auto vertices = drawn({box.x - 1, box.y - 1, box.width + 2, box.height + 2});
        require(!vertices.empty(), "nothing is drawn of " + object.getName());
        // The last vertex is the front-most, so the answer comes from whatever is drawn on top in
        // this box.
        return vertices.back().gray > 0;
    }
};
