#pragma once
// A picture of nodes as they look at one moment. It stays as it is, whatever becomes of them, and is drawn like any
// other: as this node, or through texture() by a sprite. The whole screen, to be blurred behind a window:
//     auto still = make<RenderTexture>(textures(), stage().winSize());
//     still->capture(renderer, *stage().currentScene());

#include "platform/engine/Renderer.h"

namespace engine {

class RenderTexture : public Node {
public:
    RenderTexture(Textures&, Size size, float pixelsPerUnit = 1);

    // The node with all below it, placed as in its parent, in place of the picture before. Between frames or while one
    // is drawn; this node itself is left out.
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
