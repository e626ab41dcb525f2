#pragma once
// Small parts that code puts on a screen.

#include "core/ui/Sprite.h"

class Image;
class RichText;

// Copies of a layout's node in a row, `spacing` from one to the next (0: as wide as it is, and a little): around the
// node's place, or from there to the right.
class IntervalItem {
public:
    enum Align { centre, left };
    std::vector<Ref<Control>> itemList;  // those that are shown, the node itself first
    void setItemNum(int count);

private:
    friend IntervalItem createIntervalItem(Control& node, float spacing, Align align);
    std::vector<Ref<Control>> made_;
    float spacing_ = 0;
    Align align_ = centre;
};
IntervalItem createIntervalItem(Control& node, float spacing = 0, IntervalItem::Align align = IntervalItem::centre);

Ref<DisplayObject> createUIWithSkin(const Skin& record, std::string name);  // one more of a layout's node

// A picture of words takes another's place, in the middle of where the layout has it. They differ in length.
void showCaption(Image& image, const std::string& frame);

// A picture file as a child of that name, made with the first call.
Ref<Sprite> addSprite(Control& node, std::string name, const std::string& path, Call<void()> onLoaded = {});

// Shows the markup in a box as wide as it needs, and wraps only beyond `widest`.
Size fitText(RichText& text, const std::string& markup, float widest);

// What somebody says, over his head: as wide as its text, up to so many characters.
struct ChatLabel : Control {
    Ref<RichText> _text;
    Ref<Image9> _bg;
    void setString(const std::string& markup);
    float widest = 0;
};
Ref<ChatLabel> createChatLabelWithRichText(const std::string& markup, float fontSize, Color color,
                                           int charactersPerLine);

// A ground that fills its parent in the layout: for a parent of another size, with its shadow beyond as before.
void fitGround(DisplayObject& ground, Size parent);
