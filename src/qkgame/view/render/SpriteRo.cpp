/*
 * Puts a picture into a render object's node and gives the node the picture's size, skipping a
 * frame that is already shown.
 */
#include "qkgame/view/render/SpriteRo.h"

#include "core/Platform.h"
#include "core/ui/Image.h"

void PictureNode::show(std::string_view name) {
    engine::Frame frame = frames().frame(name);
    if (frame != picture.frame()) show(frame);
}

void PictureNode::show(const engine::Frame& frame) {
    picture.show(frame, ResourceLoader::PRIORITY_ROLE);
    setContentSize(picture.size());
}

void PictureNode::onClear() {
    picture.clear();
    Node::onClear();
}

SpriteRo::SpriteRo(std::string_view name) : BaseRo(make<PictureNode>(name)) {}

SpriteRo::SpriteRo(const engine::Frame& frame) : BaseRo(make<PictureNode>()) { sprite().show(frame); }

Sprite9Ro::Sprite9Ro(std::string_view name, Size size) : SpriteRo(name) {
    sprite().picture.slices = Image9::slicesOf(name);
    // Comes after the picture is shown, because show() sets the node to the picture's own size.
    setContentSize(size);
}
