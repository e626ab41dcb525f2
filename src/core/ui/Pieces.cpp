#include "core/ui/Pieces.h"

#include "core/base/Stage.h"
#include "core/ui/RichText.h"
#include "core/ui/WidgetFactory.h"

IntervalItem createIntervalItem(Control& node, float spacing) {
    require(node.getParent() && node.getSkin(), "not a layout's node: " + node.getName());
    IntervalItem row;
    row.parent_ = node.getParent();
    row.model_ = node.getSkin();
    row.spacing_ = spacing;
    row.itemList = {&node};
    return row;
}

void IntervalItem::setItemNum(int count) {
    require(count >= 0 && parent_, "a row of " + std::to_string(count));
    for (std::size_t i = 0; i < itemList.size(); ++i) itemList[i]->setVisible(int(i) < count);
    while (int(itemList.size()) < count) {
        Ref<DisplayObject> made = makeWidget(model_);
        made->setName(model_->name + "_" + std::to_string(itemList.size() + 1));
        parent_->addChild(made);
        made->setPositionDelta((model_->width + spacing_) * float(itemList.size()), 0);
        itemList.push_back(static_cast<Control*>(made.get()));
    }
}

Ref<Sprite> addSprite(Control& node, std::string name, const std::string& path, Call<void()> onLoaded) {
    node.removeChildByName(name);
    auto sprite = Sprite::create(std::move(name), path, ResourceLoader::PRIORITY_UI, std::move(onLoaded));
    node.addChild(sprite);
    return sprite;
}

// ---- speech

static constexpr float sides = 14, ends = 10;

void ChatLabel::setString(const std::string& markup) {
    _text->ignoreContentAdaptWithSize(true);
    _text->setString(markup);
    if (_text->getContentSize().width > widest) {
        _text->ignoreContentAdaptWithSize(false);
        _text->setWidth(widest);
    }
    Size text = _text->getContentSize(), size{text.width + sides * 2, text.height + ends * 2};
    setContentSize(size);
    _bg->setContentSize(size);
    _text->setPosition(sides, ends);
}

Ref<ChatLabel> createChatLabelWithRichText(const std::string& markup, float fontSize, Color color,
                                           int charactersALine) {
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
    label->widest = fontSize * float(charactersALine);
    label->setString(markup);
    return label;
}

void fitGround(DisplayObject& ground, Size parent) {
    const Skin &own = ground.getSkin(), &around = ground.getParent()->getSkin();
    require(own && around, "not a layout's node: " + ground.getName());
    ground.setContentSize({parent.width + own->width - around->width, parent.height + own->height - around->height});
}

float getBgFullScreenScale(const DisplayObject& picture) {
    Size size = picture.getContentSize();
    if (size.width <= 0 || size.height <= 0) return 1;
    return std::max(stage().width() / size.width, stage().height() / size.height);
}

// ---- countdown

struct NodeCountdown { Ref<TimerRecord> timer; };

void stopCountDown(DisplayObject& node) {
    if (Ref<TimerRecord> timer = std::exchange(node.ext<NodeCountdown>().timer, nullptr)) node.delTimer(timer);
}

void setCountdown(DisplayObject& node, int seconds, Call<void(int)> onTick) {
    stopCountDown(node);
    seconds = std::max(0, seconds);
    if (seconds > 0) {
        auto tick = [onTick, left = seconds]() mutable { onTick(--left); };
        node.ext<NodeCountdown>().timer = node.addTimer(tick, 1, seconds);
    }
    onTick(seconds);
}
