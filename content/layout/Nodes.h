#pragma once
// Turns boxes into the client's nodes, whose y grows upwards. Nameless boxes that only arrange others get no node.

#include "content/layout/Box.h"
#include "platform/formats/Layout.h"

namespace content::layout {

// A node, with data for the preview.
struct Piece {
    LayoutNode node;  // its children stand in `below`
    const Box* box = nullptr;
    double bleed = 0;  // the node is larger than its box by that much on each side
    bool sample = false;
    std::vector<std::string> only;
    std::vector<Piece> below;
};

// Painted for a layout: several pictures as one (baked=), or one with borders at its final size, because an Image would
// stretch them.
struct Composed {
    struct Layer {
        std::string picture;
        double x, y, width, height, alpha;  // from the upper left corner of the whole picture's box
        bool tiled;
        RECORD(picture, x, y, width, height, alpha, tiled)
    };
    std::string name;  // the name of the picture's frame
    double width = 0, height = 0, bleed = 0;
    std::vector<Layer> layers;
    RECORD(name, width, height, bleed, layers)
};

struct Screen {
    std::string path;    // as the client loads it: "ui/shop/ShopUISkin"
    std::string behind;  // the screen that the preview shows behind this one
    Box box;
    Piece root;  // points at the boxes: a screen is never copied
    std::vector<Composed> composed;

    Screen() = default;
    Screen(const Screen&) = delete;
    LayoutNode layout() const;
};

void makePieces(Screen& screen, const LayoutContext& context);
LayoutList flat(const LayoutNode& screen);

// Reports buttons that can't be tapped everywhere: they stick out of their parent, or a container or widget covers
// them. Even an empty container takes the taps.
void checkTouches(const Piece& screen, Mistakes& mistakes);

}
