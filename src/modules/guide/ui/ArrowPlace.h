#pragma once

#include "modules/guide/GuideArrow.h"

// Where an arrow stands: on a side of its widget, with its words along it. Where that would hide what is worth seeing,
// as among icons, the words stand in the nearest free place, and a thin long arrow leads from there to the widget.
struct ArrowPlace {
    GUIDE_ARROW_DIR side;
    std::optional<Vec2> words = {};  // their middle, from that of the picture
    float way = 0;                   // of the long arrow to them; what it crosses counts as well

    bool operator==(const ArrowPlace& other) const { return side == other.side && words == other.words; }
};
ArrowPlace clearPlace(const Control& view, const std::string& text, GUIDE_ARROW_DIR wanted);
bool hidesSomething(const Control& view, const std::string& text, const ArrowPlace& place);

Rect pictureOf(const Control& view);  // in its own space: an icon without its caption, or else all of it
