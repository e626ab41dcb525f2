/*
 * Turns a finished draw list into plain textured rectangles and draws these with SDL, as a
 * yardstick for the engine's renderer. quadsOf() reduces textures to numbers, and the constructor
 * makes one blank texture for each number, so only the count and order of texture changes survive,
 * not the pictures. Quads given to the constructor must be numbered as quadsOf() does it.
 */
#include "bench/SdlReplay.h"

#include "platform/base/Errors.h"

#include <map>

using namespace engine;

static constexpr int screenWidth = 32, screenHeight = 18, textureSize = 64;

std::vector<SdlReplay::Quad> SdlReplay::quadsOf(const DrawList& frame) {
    std::map<const Texture*, int> numbers;
    std::vector<Quad> quads;
    for (const Batch& batch : frame.layers[0].batches) {
        // Six indices are the two triangles of one quad. An incomplete rest at the end of a batch
        // is left out.
        for (std::uint32_t first = 0; first + 6 <= batch.indexCount; first += 6) {
            auto vertex = [&](std::uint32_t i) -> const DrawVertex& {
                return frame.vertices[batch.firstVertex + frame.indices[batch.firstIndex + first + i]];
            };
            if (vertex(0).slot == DrawVertex::noTexture) continue;
            Rect box{vertex(0).at.x, vertex(0).at.y};
            // The box around all corners: a rotated quad becomes an upright one.
            for (std::uint32_t i = 1; i < 6; ++i) box = box.unite({vertex(i).at.x, vertex(i).at.y});
            // Textures are numbered as they first appear: A, B, A gives 0, 1, 0.
            int texture = numbers.try_emplace(batch.textures[vertex(0).slot], int(numbers.size())).first->second;
            quads.push_back({texture, {box.x, box.y, box.width, box.height}});
        }
    }
    return quads;
}

SdlReplay::SdlReplay(std::vector<Quad> quads) : quads_(std::move(quads)) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    window_ = SDL_CreateWindow("bench", 0, 0, screenWidth, screenHeight, 0);
    renderer_ = SDL_CreateRenderer(window_, -1, SDL_RENDERER_ACCELERATED);
    require(renderer_, SDL_GetError());
    // Both factors are 0.025, so positions made for 1280 x 720 fit the small window.
    SDL_RenderSetScale(renderer_, screenWidth / 1280.0f, screenHeight / 720.0f);

    for (const Quad& quad : quads_) {
        // New numbers appear in rising order without gaps, so a number not yet covered is exactly
        // the index that push_back fills.
        if (quad.texture < int(textures_.size())) continue;
        textures_.push_back(
            SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, textureSize, textureSize));
        SDL_SetTextureBlendMode(textures_.back(), SDL_BLENDMODE_BLEND);
    }
    for (int i = 0; i < 20; ++i) frame();  // the driver compiles its shaders
}

SdlReplay::~SdlReplay() {
    // This also frees the renderer's textures, so they need no calls of their own. The renderer
    // goes before its window.
    SDL_DestroyRenderer(renderer_);
    SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void SdlReplay::frame() {
    SDL_RenderClear(renderer_);
    for (const Quad& quad : quads_) SDL_RenderCopyF(renderer_, textures_[std::size_t(quad.texture)], nullptr, &quad.to);
    SDL_RenderPresent(renderer_);
}

std::string SdlReplay::driver() const {
    SDL_RendererInfo info;
    SDL_GetRendererInfo(renderer_, &info);
    return info.name;
}
