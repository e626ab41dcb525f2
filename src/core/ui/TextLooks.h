#pragma once
// What labels and rich texts have alike: how their layout entry styles them, outlines, shadows, bars, and their box.

#include "core/base/DisplayObject.h"
#include "platform/engine/Text.h"

const StateSkin* textEntry(const Skin&);        // the entry "normal", else the first; nullptr: it has none
engine::TextStyle textStyleOf(const Skin&);     // size, colour and outline; without an entry white, of size 12
engine::HAlign alignOf(std::string_view mode);  // "left", "right", else centred
void addStroke(engine::TextStyle&, Color);      // all outlines are equally wide
void drawBars(engine::Renderer&, const engine::Paint&, const engine::Text&, float underline, float strikeout);

Rect recordBox(const DisplayObject& text);  // of its layout record; one made by code has 24 x 12 at the origin
void hangFromTop(DisplayObject& text);      // of that box
