#pragma once
// A screen as the layout language leaves it: ui/<feature>/<Name>UISkin, and ui/<feature>/<Name>UISkinList for building
// it step by step. x and y give the lower-left corner of a node's box in its parent's, or the place of its anchor point
// where apx or apy is given.

#include "platform/base/Geometry.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

// How a widget looks in one state: "normal", "down", "disable", "over", or "" for the only one.
struct StateSkin {
    std::string name, status;
    std::string img;                                         // pictures: the frame's name, "" for none
    float x = 0, y = 0, width = 0, height = 0;               // of the shown picture in the node
    std::optional<float> left, bottom, midWidth, midHeight;  // the middle of a nine-slice picture that stretches
    std::string txt, font;                                   // texts
    float size = 0;
    Color color;
    std::string align, valign;  // within the node: "left", "centre", "right"; "top", "middle", "bottom"
    std::optional<Color> stroke;
    int lines = 0;  // more than one: the text wraps, and a label hangs from the top
    RECORD(name, status, img, x, y, width, height, left, bottom, midWidth, midHeight, txt, font, size, color, align,
           valign, stroke, lines)
};

struct LayoutNode {
    std::string name, type;
    float x = 0, y = 0, width = 0, height = 0;
    std::optional<float> apx, apy;
    std::string anchorTo, uiEffect;  // kept on the built object; the second by screens only
    bool hidden = false;             // until the code shows it
    std::vector<StateSkin> states;
    std::vector<LayoutNode> children;  // back-most first
    RECORD(name, type, x, y, width, height, apx, apy, anchorTo, uiEffect, hidden, states, children)

    const StateSkin* state(std::string_view status) const {
        for (const StateSkin& state : states)
            if (state.status == status) return &state;
        return nullptr;
    }
};

// The same nodes one after the other, parents first. Containers hold no children here, widgets still hold their parts.
struct LayoutEntry {
    int parent = -1;  // place of the parent in the list, from 1; -1: the screen itself
    LayoutNode node;
    RECORD(parent, node)
};
struct LayoutList {
    std::vector<LayoutEntry> entries;
    RECORD(entries)
};

// Widgets keep the node they were built from; whoever wants another one copies it first.
using Skin = std::shared_ptr<const LayoutNode>;
