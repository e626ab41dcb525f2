#pragma once
// Drawn glyphs on a few large textures. When these pages are full, the one that wasn't used for the longest time is
// dropped with all its glyphs. Texts watch `droppedPages`, and then look up their glyphs again.

#include "platform/engine/Texture.h"
#include "platform/engine/TrueType.h"

#include <unordered_map>

namespace engine {

class GlyphAtlas {
public:
    static constexpr int width = 2048, height = 1024;  // size of a page
    static constexpr int usualPages = 6;               // more if the page to replace was begun a moment ago

    explicit GlyphAtlas(Textures& textures) : textures_(textures) {}

    struct Spot {
        int page = -1;                            // -1: none, as the glyph is blank or too large
        int x = 0, y = 0, width = 0, height = 0;  // on the page, from its upper left
        int left = 0, top = 0;                    // as in GlyphImage
    };
    Spot find(const TrueType&, unsigned glyph, const GlyphLook&);  // draws a glyph that isn't on a page yet

    const Ref<Texture>& use(int page);  // for drawing in this frame
    void nextFrame();

    long droppedPages = 0;

private:
    struct Shelf {
        int y, height, used;
    };
    struct Page {
        Ref<Texture> texture;
        std::vector<Shelf> shelves;
        int bottom = 0;               // height at which the lowest shelf ends
        long begun = 0, lastUse = 0;  // numbers of frames
    };
    bool place(Spot&);
    static bool placeOnPage(Page&, Spot&);
    Page& freshPage(int& number);

    Textures& textures_;
    std::vector<Page> pages_;
    std::vector<Ref<Texture>> givenUp_;  // dropped pages that this frame may still draw
    std::unordered_map<std::uint64_t, Spot> spots_;
    long frame_ = 0;
};

}  // namespace engine
