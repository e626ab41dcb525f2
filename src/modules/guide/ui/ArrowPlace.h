#pragma once

#include "modules/guide/GuideArrow.h"

// The place of an arrow: at a side of its widget, with the text beside it. Among icons, each side may hide something
// important. Then the text moves to the nearest free place, and a thin long arrow leads from there to the widget.
struct ArrowPlace {
    GUIDE_ARROW_DIR side;
    // the centre of the text, relative to the centre of the widget's picture; none: beside the arrow
    std::optional<Vec2> textOffset = {};
    float cost = 0;  // length of the long arrow to the text, with extra for what it crosses

    bool operator==(const ArrowPlace& other) const { return side == other.side && textOffset == other.textOffset; }
};
ArrowPlace bestArrowPlace(const Control& view, const std::string& text, GUIDE_ARROW_DIR wanted);
bool hidesSomething(const Control& view, const std::string& text, const ArrowPlace& place);

// The widget's icon without its caption, or else the whole widget; in the widget's own space.
Rect pictureOf(const Control& view);
