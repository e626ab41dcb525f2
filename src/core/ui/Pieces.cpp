/*
 * Builds and resizes small interface parts from nodes that a layout already holds. A row made by
 * createIntervalItem() starts with the node alone, and setItemNum() then adds copies beside it. A
 * chat label measures its text with fitText() and wraps its background around the result. The
 * helpers here that need layout sizes read them from the skin, so they call require() first.
 */
#include "core/ui/Pieces.h"

#include "core/base/Stage.h"
#include "core/base/WidgetFactory.h"
#include "core/ui/Image.h"
#include "core/ui/RichText.h"

Ref<DisplayObject> createUIWithSkin(const Skin& record, std::string name) {
    Ref<DisplayObject> made = makeWidget(record);
    made->setName(std::move(name));
    return made;
}

IntervalItem createIntervalItem(Control& node, float spacing, IntervalItem::Align align) {
    require(node.getParent() && node.getSkin(), "not a layout's node: " + node.getName());
    IntervalItem row;
    row.itemList = row.made_ = {&node};
    // A negative spacing counts as 0: for a node 80 wide, both give 92.
    row.spacing_ = spacing > 0 ? spacing : node.getSkin()->width + 12;
    row.align_ = align;
    return row;
}

// Copies are made when first needed and later hidden, not removed, so made_ never shrinks, while
// itemList holds just the first `count`. With 0 the node itself is hidden too.
void IntervalItem::setItemNum(int count) {
    require(count >= 0 && !made_.empty(), "a row of " + std::to_string(count));
    Control& first = *made_.front();
    while (int(made_.size()) < count) {
        auto copy = createUIWithSkin(first.getSkin(), first.getName() + "_" + std::to_string(made_.size() + 1));
        first.getParent()->addChild(copy, first.getZOrder());
        made_.push_back(static_cast<Control*>(copy.get()));
    }
    // Centred, with a spacing of 100 and 3 items, start is -100 and the offsets are -100, 0 and
    // 100.
    float start = align_ == centre ? -spacing_ * float(count - 1) / 2 : 0;
    for (int i = 0; auto& item : made_) {
        item->setVisible(i < count);
        item->setPosition(first.home() + Vec2{start + spacing_ * float(i++), 0});
    }
    itemList.assign(made_.begin(), made_.begin() + count);
}

Ref<Sprite> addSprite(Control& node, std::string name, const std::string& path, Call<void()> onLoaded) {
    node.removeChildByName(name);
    auto sprite = Sprite::create(std::move(name), path, ResourceLoader::PRIORITY_UI, std::move(onLoaded));
    node.addChild(sprite);
    return sprite;
}

static constexpr float sides = 22, ends = 18;  // margins around the text, with the background's shadow

Size fitText(RichText& text, const std::string& markup, float widest) {
    // An earlier call may have left wrapping on, and then the width would be the set one, not the
    // text's own.
    text.ignoreContentAdaptWithSize(true);
    text.setString(markup);
    if (text.getContentSize().width > widest) {
        text.setWidth(widest);
        text.ignoreContentAdaptWithSize(false);
    }
    return text.getContentSize();
}

void ChatLabel::setString(const std::string& markup) {
    // A text of 100 by 30 gives a bubble of 144 by 66.
    Size text = fitText(*_text, markup, widest), size{text.width + sides * 2, text.height + ends * 2};
    setContentSize(size);
    _bg->setContentSize(size);
    _text->setPosition(sides, ends);
}

Ref<ChatLabel> createChatLabelWithRichText(const std::string& markup, float fontSize, Color color,
                                           int charactersPerLine) {
    auto label = create<ChatLabel>();
    label->touchEnabled = false;
    label->setAnchorPoint(0.5f, 0);
    label->_bg = Image9::createWithFrame("_bg", "sb_qk.list11_24,24,24,24,1,1", {50, 50});
    label->_text = create<RichText>();
    label->_text->setName("_text");
    label->_text->setDefaultFontSize(fontSize);
    label->_text->setDefaultFontColor(color);
    label->addChild(label->_bg);
    label->addChild(label->_text);
    // Must come before setString(), which hands it to fitText(). A font size of 20 and 12
    // characters give 240.
    label->widest = fontSize * float(charactersPerLine);
    label->setString(markup);
    return label;
}

void fitBackground(DisplayObject& background, Size parent) {
    const Skin &own = background.getSkin(), &around = background.getParent()->getSkin();
    require(own && around, "not a layout's node: " + background.getName());
    // If the layout has a background of 200 in a parent of 220, a parent of 300 gives 280.
    background.setContentSize(
        {parent.width + own->width - around->width, parent.height + own->height - around->height});
}

void showCaption(Image& image, const std::string& frame) {
    // The anchor moves to the middle before the size changes, so that the new size spreads to both
    // sides.
    image.setAnchorPointInplace(0.5f, 0.5f);
    image.setSpriteFrameByName(frame);
    image.setFrameSize();
}
