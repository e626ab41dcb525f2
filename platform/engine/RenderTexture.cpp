/*
 * Draws a node and all below it into a texture through the renderer's target stack, and shows that
 * texture as this node's picture.
 */
#include "platform/engine/RenderTexture.h"

namespace engine {

RenderTexture::RenderTexture(Textures& textures, Size size, float pixelsPerUnit)
    : view_(size), texture_(textures.target(int(std::ceil(size.width * pixelsPerUnit)),
                                            int(std::ceil(size.height * pixelsPerUnit)))) {
    setContentSize(size);
}

void RenderTexture::capture(Renderer& renderer, Node& node) {
    if (std::exchange(capturing_, true)) return;  // called by something in the picture
    renderer.pushTarget(texture_, view_);
    guarded("capture", [&] { node.visit(renderer, {}); });
    renderer.popTarget();
    capturing_ = false;
    captured_ = true;
}

void RenderTexture::draw(Renderer& renderer, const Paint& paint) {
    Size size = getContentSize();
    // During a capture the texture is the target itself, and it can't be read and filled in the
    // same pass.
    if (captured_ && !capturing_) renderer.picture(texture_, paint, {0, 0, size.width, size.height}, {0, 0, 1, 1});
}

}  // namespace engine
