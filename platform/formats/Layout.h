#pragma once
// A screen as the layout compiler writes it: ui/<feature>/<Name>UISkin. x and y are the lower-left corner of a node's
// box in its parent, or the position of its anchor point if apx or apy is given.

#include "platform/base/Find.h"
#include "platform/base/Geometry.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

// How a widget looks in one state: "normal", "down", "disable", "over", or "" for the only one. "r": a dial.
struct StateSkin {
    std::string name, status;
    std::string img;                                         // pictures: the sprite frame's name; "": none
    float x = 0, y = 0, width = 0, height = 0;               // the box of the shown picture in the node
    std::optional<float> left, bottom, midWidth, midHeight;  // the part of a nine-slice picture that stretches
    std::string txt, font;                                   // for texts, like all below
    float size = 0;
    Color color;
    std::string align, valign;  // within the node: "left", "centre", "right"; "top", "middle", "bottom" (RichText)
    std::optional<Color> stroke;
    int lines = 0;  // more than one: a Label wraps, and starts at the top
    RECORD(name, status, img, x, y, width, height, left, bottom, midWidth, midHeight, txt, font, size, color, align,
           valign, stroke, lines)
};

struct LayoutNode {
    std::string name, type;
    float x = 0, y = 0, width = 0, height = 0;
    std::optional<float> apx, apy;
    std::string anchorTo, uiEffect;  // the client reads neither; only screens have a uiEffect
    bool hidden = false;             // until the code shows it
    std::vector<StateSkin> states;
    std::vector<LayoutNode> children;  // back-most first
    RECORD(name, type, x, y, width, height, apx, apy, anchorTo, uiEffect, hidden, states, children)

    const StateSkin* state(std::string_view status) const { return findIn(states, status, &StateSkin::status); }
};

// <Name>UISkinList, which the client doesn't read: the same nodes in a list, parents before children. Containers have
// no children here; widgets still have their parts.
struct LayoutEntry {
    int parent = -1;  // the parent's number in the list, from 1; -1: this is the screen
    LayoutNode node;
    RECORD(parent, node)
};
struct LayoutList {
    std::vector<LayoutEntry> entries;
    RECORD(entries)
};

// Widgets keep the node from which they were built. To change one, copy it first.
using Skin = std::shared_ptr<const LayoutNode>;
