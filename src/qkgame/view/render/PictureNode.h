#pragma once
// The lightest node that shows a picture: no touches, no layout. Its anchor is its middle.

#include "platform/engine/Picture.h"

class PictureNode : public engine::Node {
public:
    PictureNode() { setAnchorPoint(0.5f, 0.5f); }
    explicit PictureNode(std::string_view name) : PictureNode() { show(name); }

    // Both functions give the node the picture's size. `name` is a frame's, "qk.img.attack", or a file's,
    // "ui/battle/shadow.png".
    void show(std::string_view name);
    void show(const engine::Frame& frame);

    engine::Picture picture;

protected:
    void draw(engine::Renderer& renderer, const engine::Paint& paint) override {
        picture.draw(renderer, paint, getContentSize());
    }
    void onClear() override;
};
