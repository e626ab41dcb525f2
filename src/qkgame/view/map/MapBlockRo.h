#pragma once
// One tile of the ground. Until its own picture is loaded, it shows its piece of the map's small picture.

#include "qkgame/view/render/BaseRo.h"
#include "qkgame/view/render/PictureNode.h"

class MapBlockRo : public BaseRo {
public:
    // `piece`: in pixels of `snapshot`, from the upper left. Without a file, the tile keeps showing it.
    MapBlockRo(const std::string& file, float side, Ref<engine::Texture> snapshot, const Rect& piece);
    bool showsTile() const { return bool(sprite().picture.frame()); }  // not the snapshot

private:
    PictureNode& sprite() const { return static_cast<PictureNode&>(*getNode()); }
};

// The light around the player: four mirrored quarters that brighten the ground under them.
class TorchRo : public BaseRo {
public:
    explicit TorchRo(int brightness);
    void setBrightness(int brightness);  // 0 to 255
    bool isReady() const;                // its picture is loaded
};
