#pragma once
// Render objects that show one picture: as it is, or as a nine-patch.

#include "qkgame/view/render/BaseRo.h"
#include "qkgame/view/render/PictureNode.h"

class SpriteRo : public BaseRo {
public:
    explicit SpriteRo(std::string_view name);       // a frame or a file, loaded in the background
    explicit SpriteRo(const engine::Frame& frame);  // a frame of an animation, for an afterimage

    void setFlipX(bool flip) { sprite().picture.flipX = flip; }
    void setAnchorPoint(float x, float y) { sprite().setAnchorPoint(x, y); }
    Size getContentSize() const { return sprite().getContentSize(); }
    PictureNode& sprite() const { return static_cast<PictureNode&>(*getNode()); }
};

// The borders are in the frame's name: "sb_qk.bubble06_12,29,10,29,1,1".
class Sprite9Ro : public SpriteRo {
public:
    Sprite9Ro(std::string_view name, Size size);
    void setContentSize(Size size) { sprite().setContentSize(size); }
};
