#pragma once
// The renderer's result for one frame: batches of triangles over one list of vertices.

#include "platform/engine/Renderer.h"

namespace engine {

struct DrawVertex {
    static constexpr std::uint8_t noTexture = 255;

    Vec2 at;  // on the view, in design units
    Vec2 uv;
    Color color;                    // alpha multiplied in
    std::uint8_t gray, light, red;  // the strength of each effect
    std::uint8_t slot;              // the index in its batch's textures, or noTexture
};

struct Batch {
    static constexpr int slots = 8;  // max. textures; Device::slots() may allow fewer

    std::array<const Texture*, slots> textures{};
    int textureCount = 0;
    bool isPlain = true;         // uses only its first texture, not greyed, lit up or reddened
    const Look* look = nullptr;  // set if the look needs a program of its own
    Blend blend = Blend::normal;
    float order = 0;
    int mask = -1;                  // index in DrawList::masks; -1: none
    std::optional<Rect> scissor;    // set if clipping the vertices wasn't enough
    std::uint32_t firstVertex = 0;  // indices count from here
    std::uint32_t firstIndex = 0, indexCount = 0;
};

// Batches that are drawn together: on the screen, into a texture, or as a mask.
struct Layer {
    const Texture* target = nullptr;  // none: the screen
    Size view;
    std::vector<Batch> batches;
    Rect bounds;           // of everything in the layer
    bool ordered = false;  // a batch has an order other than 0
};

struct Mask {
    int layer = 0;
    int parent = -1;  // the mask around this one; -1: none
    float threshold = 0;
};

struct DrawList {
    std::vector<DrawVertex> vertices;
    std::vector<std::uint16_t> indices;
    std::vector<Layer> layers;  // the first `layerCount` are in use; the rest is spare memory
    std::size_t layerCount = 0;
    std::vector<int> passes;  // layers to draw, in this order; masks are drawn when needed
    std::vector<Mask> masks;
};

}  // namespace engine
