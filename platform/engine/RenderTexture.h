#pragma once
// A picture of nodes at one moment, which doesn't change with them. It is drawn as this node, or through texture() by a
// sprite.

#include "platform/engine/Renderer.h"

namespace engine {

class RenderTexture : public Node {
public:
    RenderTexture(Textures&, Size size, float pixelsPerUnit = 1);

    // Draws `node` and all below it as the new picture, placed as in its parent, but leaves out this RenderTexture.
    // Works between frames and during one.
    void capture(Renderer&, Node& node);
    const Ref<Texture>& texture() const { return texture_; }

protected:
    void draw(Renderer&, const Paint&) override;

private:
    const Size view_;
    Ref<Texture> texture_;
    bool capturing_ = false, captured_ = false;
};

}  // namespace engine
