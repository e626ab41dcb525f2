#pragma once

#include "core/ui/Sprite.h"

class Image;
class RichText;

// Copies of a layout's node in a row: centred around the node's place, or from there to the right. `spacing` is the
// distance from one copy's left edge to the next one's; 0: the node's width and a small gap.
class IntervalItem {
public:
    enum Align { centre, left };
    std::vector<Ref<Control>> itemList;  // the visible ones; the first is the node itself
    void setItemNum(int count);

private:
    friend IntervalItem createIntervalItem(Control& node, float spacing, Align align);
    std::vector<Ref<Control>> made_;
    float spacing_ = 0;
    Align align_ = centre;
};
IntervalItem createIntervalItem(Control& node, float spacing = 0, IntervalItem::Align align = IntervalItem::centre);

Ref<DisplayObject> createUIWithSkin(const Skin& record, std::string name);  // makes another copy of a layout's node

// Replaces a picture of words, and keeps its centre.
void showCaption(Image& image, const std::string& frame);

// Adds a picture file as a child, and removes an earlier child of that name.
Ref<Sprite> addSprite(Control& node, std::string name, const std::string& path, Call<void()> onLoaded = {});

// Shows the markup in a box as wide as the text, and wraps only if it is wider than `widest`.
Size fitText(RichText& text, const std::string& markup, float widest);

// A speech bubble over a figure's head, as wide as its text.
struct ChatLabel : Control {
    Ref<RichText> _text;
    Ref<Image9> _bg;
    void setString(const std::string& markup);
    float widest = 0;
};
Ref<ChatLabel> createChatLabelWithRichText(const std::string& markup, float fontSize, Color color,
                                           int charactersPerLine);

// Resizes a background for a parent of this size. The margins between them stay as in the layout.
void fitBackground(DisplayObject& background, Size parent);
