#pragma once
// Shared by labels and rich texts.

#include "core/base/DisplayObject.h"
#include "platform/engine/Text.h"

const StateSkin* textEntry(const Skin&);        // the entry "normal", or else the first; null: there is none
engine::TextStyle textStyleOf(const Skin&);     // size, colour and outline; without an entry: white, size 12
engine::HAlign alignOf(std::string_view mode);  // "left" or "right"; anything else: centred
void addStroke(engine::TextStyle&, Color);      // all outlines have the same width
void drawBars(engine::Renderer&, const engine::Paint&, const engine::Text&, float underline, float strikeout);

Rect recordBox(const DisplayObject& text);  // the layout record's box; 24 x 12 at the origin if there is no record
void hangFromTop(DisplayObject& text);      // aligns the text's top with recordBox()
