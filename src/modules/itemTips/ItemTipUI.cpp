/*
 * Shows an item by its template id, with level, owned count, description and expiry. onShow()
 * closes the panel for an unknown id. When the bag changes, only the head is drawn again, as it
 * holds the owned count. The height is set after rows and foot, which it depends on.
 */
#include "modules/itemTips/ItemTipUI.h"

#include "config/ItemRow.h"
#include "core/ui/Rt.h"
#include "modules/item/tips/GainWayUI.h"
#include "modules/itemTips/TipHeads.h"
#include "modules/master/Bag.h"

static constexpr int textCount = 241, textLevel = 130441, textAboutItem = 130444;

void ItemTipUI::showHead(const ItemRow& item, EquipTipType type) {
    TipHead head = Tip::headOf({.itemTId = item.id});
    head.lvLine = Tip::labelled(textLevel, rt::plain(item.usecon));
    std::int64_t owned = Bag::getCntByItemTId(item.id);
    if (owned > 0 && type == EquipTipType::NORMAL)  // beside an offer, this could be mistaken for the offered count
        head.numLine = Tip::labelled(textCount, std::to_string(owned));
    ui->showHead(head);
}

void ItemTipUI::onShow(const ItemTip& tip) {
    const ItemRow* item = conf::item_data().find(tip.itemTId);
    if (!item) return closeUI();

    showHead(*item, tip.tipType);
    // The row pointer and the type are captured by value, because the listener outlives the
    // parameter `tip`.
    listen<Event::BagRefresh>([this, item, type = tip.tipType](const auto&) { showHead(*item, type); });

    std::string text = Tip::descriptionOf(*item, tip.showCnt);
    if (tip.validTime > 0) text = Tip::expiry(tip.validTime) + rt::br + text;
    ui->showRows(Tip::description(textAboutItem, text));

    auto close = [this] { closeUI(); };
    ui->showFoot(ui->showOffer(tip.tipType, tip.paramTable, *this));
    ui->setHeight(tip.tipType == EquipTipType::MARKET_SELL_OPERATE ? ItemCard::marketHeight : ui->wantedHeight());
    // A panel that is shown again may still have the list from before, so an offer hides it.
    if (tip.tipType == EquipTipType::NORMAL) Item::showGainWay(*this, *ui, item->id, {close});
    else Item::hideGainWay(*this);
}
