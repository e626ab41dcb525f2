/*
 * Lists the dropped items with their pictures, names and counts against a limit. The first showing
 * and each DropItemUpdate take the same path: refreshListView() reads the kept counts afresh and
 * refills the list, so the panel needs no copy of them.
 */
#include "modules/dropItemCheck/ui/DropItemCheckUI.h"

#include "config/ItemRow.h"
#include "core/Kept.h"
#include "core/ui/RichText.h"
#include "modules/dropItemCheck/DropItemCheck.h"
#include "modules/item/Item.h"
#include "modules/item/ui/ItemGrid.h"

static constexpr int textNoDrops = 84603, textDropped = 84604, textDroppedAll = 84605, textNoLimit = 84607;
static constexpr int dropColumns = 3, rowsInSight = 4;

namespace {
struct DropCell : Bound {
    Child<ItemGrid> goodsItem{this, "goodsItem"};
    Child<Label> nameTxt{this, "nameTxt"};
    Child<RichText> descTxt{this, "descTxt"};
};
}

// An item without a limit row gets the "no limit" text in place of a number. With a limit of 50, a
// count of 49 gets textDropped, and 50 or more gets textDroppedAll.
static std::string countAgainstLimit(const DropCount& drop) {
    const DropLimitRow* row = conf::drop_limit_cfg().find(drop.itemId);
    if (!row) return lang(textDropped, drop.num, lang(textNoLimit));
    return lang(drop.num >= row->limit ? textDroppedAll : textDropped, drop.num, row->limit);
}

void DropItemCheckUI::onShow() {
    noItemTxt->setString(lang(textNoDrops));
    refreshListView(true);
    listen<Event::DropItemUpdate>([this](const Event::DropItemUpdate&) { refreshListView(false); });
}

void DropItemCheckUI::refreshListView(bool isNew) {
    std::vector<DropCount> drops;
    for (auto [itemTId, count] : kept<DropItemCheckInfo>().dropItemList) {
        // Ids that the item table doesn't know are left out here, so they can't keep the "no
        // drops" text hidden.
        if (conf::item_data().find(itemTId)) drops.push_back({itemTId, count});
    }
    noItemTxt->setVisible(drops.empty());
    // Three columns by four rows show 12 items; the list bounces from the 13th on.
    bool isLong = drops.size() > dropColumns * rowsInSight;
    listView->setBounceEnabled(isLong);
    listView->setBounceIfItFits(false);
    auto show = [](DropCell& cell, const DropCount& drop, int) {
        cell.goodsItem->setIcon(drop.itemId);
        Item::showName(*cell.nameTxt, drop.itemId);
        cell.descTxt->setString(countAgainstLimit(drop));
    };
    // Items drop every few seconds, so an update keeps the scroll position.
    fill(*listView, std::move(drops), show,
         {.jumpToTop = isNew, .fade = isNew ? 0.1f : 0, .step = 0.05f, .columns = dropColumns});
}
