// Drawings over the map for its designers, switched on in DebugConfig.

#include "core/ui/Label.h"
#include "platform/engine/DrawNode.h"
#include "qkgame/DebugConfig.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/earlier/map/Map.h"

namespace earlier {

// The parent holds the drawing, so callers needn't keep the returned reference.
static Ref<engine::DrawNode> drawingOn(engine::Node& parent) {
    auto drawing = make<engine::DrawNode>();
    parent.addNode(drawing);
    return drawing;
}

// A dot in each cell: green if one can stand there.
static void drawCells(const Map& map, engine::Node& parent) {
    Size size = map.getMapSize();
    // Starts half a cell in, so each point tested is the middle of a cell. On a border,
    // getGridByPixel() would choose the cell before it.
    for (float y = BattleDefine::GRID_LENGTH / 2.0f; y < size.height; y += BattleDefine::GRID_LENGTH) {
        auto row = drawingOn(parent);
        for (float x = BattleDefine::GRID_LENGTH / 2.0f; x < size.width; x += BattleDefine::GRID_LENGTH)
            row->drawDot({x, y}, 4, map.isPixelAttainable({x, y}) ? Color{0, 255, 0, 160} : Color{255, 0, 0, 160});
    }
}

// The coarse grid by which the real servers decide who is near.
static void drawSynLines(const Map& map, engine::Node& parent) {
    constexpr Color red{255, 0, 0};
    Size size = map.getMapSize();
    auto lines = drawingOn(parent);
    // Starts one step in, so no line is drawn along the map's lower edge.
    for (float y = BattleDefine::MAP_SYN_LINE_HEIGHT; y <= size.height; y += BattleDefine::MAP_SYN_LINE_HEIGHT)
        lines->drawLine({0, y}, {size.width, y}, 1, red);
    for (float x = BattleDefine::MAP_SYN_LINE_WIDTH; x <= size.width; x += BattleDefine::MAP_SYN_LINE_WIDTH)
        lines->drawLine({x, 0}, {x, size.height}, 1, red);
}

void Map::drawDebug() {
    // Comes before the check of the switches, so the drawing of the last map goes even if both are
    // off by now.
    if (debugDrawing_) std::exchange(debugDrawing_, nullptr)->clear();
    if (!debugConfig().debugMapGrid && !debugConfig().debugSynLine) return;
    debugDrawing_ = make<engine::Node>();
    // On the scene layer the drawing moves with the camera, so map points can be used as they are.
    sceneLayer_->addNode(debugDrawing_);
    if (debugConfig().debugMapGrid) drawCells(*this, *debugDrawing_);
    if (debugConfig().debugSynLine) drawSynLines(*this, *debugDrawing_);
}

void Map::drawBlockKey(engine::Node& block, int column, int row) const {
    if (!debugConfig().debugMapBlock) return;
    constexpr Color red{255, 0, 0};
    // Drawn in the tile's own coordinates, from 0, 0 to its side length, so the tile's place on
    // the map doesn't matter here.
    drawingOn(block)->drawRect({0, 0, blockSide_, blockSide_}, 1, red);
    // The lower left tile reads 1_1, and the one to its right 2_1.
    Ref<Label> key = Label::createWithText("key", std::to_string(column) + "_" + std::to_string(row), 25, red);
    key->setPosition(blockSide_ / 2, blockSide_ / 2);
    block.addNode(key);
}

}
