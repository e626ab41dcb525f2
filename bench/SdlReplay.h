#pragma once
// The pictures of one frame, ready placed, through SDL's own renderer: no tree, no text layout, no animation. Its screen
// is as small as that of BenchWorld.

#include "platform/engine/DrawList.h"

#include <SDL.h>

class SdlReplay {
public:
    struct Copy {
        int texture;
        SDL_FRect to;
    };
    static std::vector<Copy> copiesOf(const engine::DrawList& frame);

    // `driver` is one of SDL's, or null for its own choice. Throws where that isn't to be had.
    SdlReplay(std::vector<Copy> copies, const char* driver, bool batching);
    ~SdlReplay();

    void frame();
    std::string driver() const;

private:
    std::vector<Copy> copies_;
    SDL_Window* window_ = nullptr;
    SDL_Renderer* renderer_ = nullptr;
    std::vector<SDL_Texture*> textures_;
};
