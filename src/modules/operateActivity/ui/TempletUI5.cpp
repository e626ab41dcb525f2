/*
 * Shows which items drop during an activity and buttons that lead to the play areas. The layout
 * has a separate group for each possible count, three for items and two for areas, and the code
 * shows the group that fits and fills its numbered children.
 */
#include "modules/operateActivity/ui/TempletUI5.h"

#include "config/ItemRow.h"
#include "modules/item/Tips.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/operateActivity/PlayAreas.h"
#include "modules/operateActivity/ui/ActivityPage.h"

namespace {
struct DropCell : Bound {
    Child<ItemGrid> icon{this, "icon"};
    Child<Label> txtname{this, "txtname"};
};
}

void TempletUI5::onShow(int activity) {
    const OperateActivityRecord* record = operateActivityInfo().getActivityData(activity);
    if (!record) return;
    showServersPicture(*bg, record->uiDesc.main_back_image);
    showItems(record->dropItems);
    showAreas(record->areas);
    showActivityTime(*this, *rtcd, record->cnf.show_end_time, activityTimeText(), activityOverText());
}

void TempletUI5::showItems(const Awards& items) {
    Control* groups[] = {item1.get(), item2.get(), item3.get()};
    std::size_t shown = std::min(items.size(), std::size(groups));
    // Two items show only item2, with dropitem1 and dropitem2 in it. More than three are cut to
    // three, and an empty list hides all groups.
    for (std::size_t i = 0; i < std::size(groups); ++i) groups[i]->setVisible(i + 1 == shown);
    for (std::size_t i = 0; i < shown; ++i) {
        auto place = groups[shown - 1]->getChild<Control>("dropitem" + std::to_string(i + 1));
        DropCell& cell = rowOf<DropCell>(*place);
        const ItemRow* row = conf::item_data().find(items[i].itemTId);
        cell.icon->show(Award{.itemTId = items[i].itemTId});
        cell.txtname->setString(row ? row->name : "");
    }
    btnGift->setVisible(shown > 0);
    // The id is copied into the handler, so it doesn't refer to the list. It is 0 only while the
    // button is hidden.
    btnGift->onClick = [item = shown ? items.front().itemTId : 0] { Item::showItemTipUI(item); };
}

void TempletUI5::showAreas(const std::vector<AreaDefine>& areas) {
    Control* groups[] = {sysp1.get(), sysp2.get()};
    for (std::size_t i = 0; i < std::size(groups); ++i) groups[i]->setVisible(i + 1 == areas.size());
    // With no areas the body never runs, so size() - 1 can't wrap around.
    for (std::size_t i = 0; i < areas.size() && areas.size() <= std::size(groups); ++i) {
        auto button = groups[areas.size() - 1]->getChild<Button>("sys" + std::to_string(i + 1));
        button->setString(nameOfArea(areas[i]));
        button->onClick = [area = areas[i]] { OperateActivity::jumpToFunc(area); };
    }
}
