#include "modules/item/ui/ItemGrid.h"

#include "config/ItemRow.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/WidgetFactory.h"
#include "core/utils/Common.h"
#include "modules/item/Item.h"
#include "modules/item/ItemDefine.h"

static const WidgetKind itemGrid = widgetKind<ItemGrid>("ItemGrid");

static constexpr float countSize = 18, countEdge = 6;

ItemGrid::ItemGrid(Skin skin) : Control(std::move(skin)) { touchChildren = false; }

void ItemGrid::init() {
    Control::init();
    bindClickEvent(*this, [this](const TouchRecord&) { if (itemTId_) Item::showItemTipUI(itemTId_, *this); });
}

void ItemGrid::onClear() {
    quality_ = icon_ = nullptr, count_ = nullptr;
    Control::onClear();
}

Ref<Image> ItemGrid::picture(const char* name) {
    auto made = create<Image>();
    made->setName(name);
    made->setAnchorPoint(0.5f, 0.5f);
    addChild(made);
    made->moveToCenter();
    return made;
}

static void show(Image& picture, const std::string& frame) {
    picture.setVisible(!frame.empty());
    if (frame.empty()) return;
    picture.setSpriteFrameByName(frame);
    picture.setFrameSize();
}

void ItemGrid::setIcon(int itemTId) {
    if (itemTId_ == itemTId) return;
    itemTId_ = itemTId;
    const ItemRow* item = conf::item_data().find(itemTId);
    const char* frame = item ? qualityOf(item->defaultcolor).frame : "";
    if (!icon_) {
        quality_ = picture("quality");
        icon_ = picture("icon");
    }
    show(*quality_, frame);
    show(*icon_, item ? Item::getItemIcon(itemTId) : "");
    if (itemTId && !item) warnOnce("no item " + std::to_string(itemTId));
}

void ItemGrid::setCnt(std::int64_t count) {
    if (!count_ && count <= 1) return;
    if (!count_) {
        count_ = Label::createWithText("cnt", "", countSize);
        count_->enableStroke({36, 18, 31, 255}, 2);
        count_->setAnchorPoint(1, 0);
        addChild(count_, 10);
        count_->setPosition(getContentSize().width - countEdge, 2);
    }
    count_->setString(count > 1 ? Common::numToStr(count) : "");
}
