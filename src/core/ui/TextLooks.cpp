/*
 * Turns the text entry of a layout record into an engine style, with defaults for what is missing,
 * and draws bars and aligns text to match the record.
 */
#include "core/ui/TextLooks.h"

#include "platform/engine/Renderer.h"

static constexpr float strokeReach = 1.2f;  // how far an outline of width 2 exceeds the letters

// The pointer leads into the record's own states, so it must not outlive the record.
const StateSkin* textEntry(const Skin& skin) {
    if (!skin || skin->states.empty()) return nullptr;
    const StateSkin* normal = skin->state("normal");
    return normal ? normal : &skin->states.front();
}

engine::TextStyle textStyleOf(const Skin& skin) {
    engine::TextStyle style{.size = 12};
    const StateSkin* entry = textEntry(skin);
    if (!entry) return style;
    // An entry with size 0 keeps the default of 12.
    if (entry->size > 0) style.size = entry->size;
    style.color = entry->color;
    if (entry->stroke) addStroke(style, *entry->stroke);
    return style;
}

engine::HAlign alignOf(std::string_view mode) {
    return mode == "left" ? engine::HAlign::left : mode == "right" ? engine::HAlign::right : engine::HAlign::centre;
}

void addStroke(engine::TextStyle& style, Color color) {
    style.outline = color;
    style.outlineWidth = strokeReach;
}

void drawBars(engine::Renderer& renderer, const engine::Paint& paint, const engine::Text& text, float underline,
              float strikeout) {
    Size size = text.size();
    Color color = text.style().color;
    // A thickness of 0 draws no bar. The strikeout is centred on the height: a bar of 2 in a text
    // 20 high starts at 9.
    if (underline > 0) renderer.fill(paint, {0, 0, size.width, underline}, color);
    if (strikeout > 0) renderer.fill(paint, {0, (size.height - strikeout) / 2, size.width, strikeout}, color);
}

Rect recordBox(const DisplayObject& text) {
    const Skin& skin = text.getSkin();
    if (!skin) return {0, 0, 24, 12};
    return {text.home().x, text.home().y, skin->width, skin->height};
}

// y grows upwards, so maxY() is the top edge. A box from 10 to 40 and a text 24 high give y = 16.
void hangFromTop(DisplayObject& text) { text.setPositionY(recordBox(text).maxY() - text.getBoundingBox().height); }
