/*
 * Draws a ground tile that starts as a blurred piece of the map's small picture and swaps to its
 * own picture when that arrives, and a light made of one picture mirrored four ways.
 */
#include "qkgame/view/map/MapBlockRo.h"

#include "core/Platform.h"
#include "core/ResourceLoader.h"

MapBlockRo::MapBlockRo(const std::string& file, float side, Ref<engine::Texture> snapshot, const Rect& piece)
    : BaseRo(make<PictureNode>()) {
    sprite().setAnchorPoint(0, 0);
    sprite().setContentSize({side, side});
    if (snapshot->ready()) sprite().picture.show(std::move(snapshot), piece);
    if (file.empty()) return;
    // Tied to scope_, which closes when the tile is destroyed, because the callback uses `this`.
    ResourceLoader::loadCSpriteAsync(scope_, file, ResourceLoader::PRIORITY_MAP_FRONT, [this](engine::Sheet& sheet) {
        if (sheet.record().frames.empty()) return;  // the file is damaged: the small picture's piece stays
        sprite().picture.show(engine::Frame{&sheet, &sheet.record().frames[0]}, ResourceLoader::PRIORITY_MAP_FRONT);
    });
}

TorchRo::TorchRo(int brightness) {
    // Lets the colour set on the parent node by setBrightness() dim the four quarters as well.
    getNode()->setCascadeColorEnabled(true);
    getNode()->look().blend = engine::Blend::light;
    setBrightness(brightness);
    for (bool right : {false, true}) {
        for (bool lower : {false, true}) {
            auto quarter = make<PictureNode>("map/torch.png");  // the file shows the upper left quarter
            // Anchors each quarter at its inner corner, so that all four meet at the node's
            // position.
            quarter->setAnchorPoint(right ? 0 : 1, lower ? 1 : 0);
            quarter->picture.flipX = right;
            quarter->picture.flipY = lower;
            getNode()->addNode(quarter);
        }
    }
}

void TorchRo::setBrightness(int brightness) {
    // Clamped before the cast: 256 would otherwise wrap to 0 and hide the light.
    auto level = std::uint8_t(std::clamp(brightness, 0, 255));
    getNode()->setColor({level, level, level});
    getNode()->setVisible(level > 0);
}

bool TorchRo::isReady() const {
    // The cast relies on the quarters being the node's only children.
    return std::ranges::all_of(getNode()->nodes(), [](const Ref<engine::Node>& quarter) {
        return static_cast<PictureNode&>(*quarter).picture.ready();
    });
}
