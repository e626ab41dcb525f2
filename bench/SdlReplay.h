#pragma once
// Draws the pictures of one frame, with their final positions, through SDL's own renderer: without a node tree, text
// layout or animation. Its screen is as small as that of BenchWorld.

#include "platform/engine/DrawList.h"

#include <SDL.h>

class SdlReplay {
public:
    struct Quad {
        int texture;
        SDL_FRect to;
    };
    static std::vector<Quad> quadsOf(const engine::DrawList& frame);

    explicit SdlReplay(std::vector<Quad> quads);
    ~SdlReplay();

    void frame();
    std::string driver() const;

private:
    std::vector<Quad> quads_;
    SDL_Window* window_ = nullptr;
    SDL_Renderer* renderer_ = nullptr;
    std::vector<SDL_Texture*> textures_;
};
