/*
 * Fills tips about a line's pills. The base class's show does the common part: it finds the step's
 * pill and limit, draws them and keeps the owned count current, while the derived tips choose the
 * pill kind and add buttons or ways to get the item. The item it returns is what the shop button
 * and the gain ways work with.
 */
#include "modules/mount/popups/PillTips.h"

#include "config/ItemRow.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/item/GainWays.h"
#include "modules/item/Item.h"
#include "modules/item/tips/GainWayUI.h"
#include "modules/master/Bag.h"
#include "modules/mount/MountInfo.h"
#include "modules/shop/Shop.h"

static std::string withBreaks(std::string text) {
    // Searches from the start each time; this ends because the inserted tag contains no newline.
    for (std::size_t at; (at = text.find('\n')) != std::string::npos;) text.replace(at, 1, "<br></br>");
    return text;
}

int PillTipUI::show(const PillTip& tip, Mount::Pill pill) {
    constexpr int textOwned = 69801, textTaken = 69802, textAtNextStep = 69803;
    const StepRow* row = MountInfo::getMountConfig(tip.funStr, tip.step);
    if (!row) {
        closeUI();
        return 0;
    }
    const StepRow* next = MountInfo::getMountConfig(tip.funStr, tip.step + 1);
    PillLimit limit = MountInfo::pillOf(*row, pill);
    cell->setIcon(limit.itemTId);
    cell->setTouchable(false);
    Item::showName(*itemname, limit.itemTId);
    // Captures copies, because the listener below keeps this function after the tip itself may be
    // gone. For another player's line the count stays empty, as the bag is one's own.
    auto showOwned = [this, ofOther = tip.ofOther, item = limit.itemTId] {
        ownnum->setString(ofOther ? "" : lang(textOwned, Bag::getCntByItemTId(item)));
    };
    showOwned();
    listen<Event::BagRefresh>([showOwned](const auto&) { showOwned(); });
    used->setString(lang(textTaken, tip.used, limit.max));
    // After the last step there is no next limit to announce.
    nextuse->setString(next ? lang(textAtNextStep, MountInfo::pillOf(*next, pill).max) : "");
    desc->setString(withBreaks(Item::getItemConfig(limit.itemTId).itemdes));
    return limit.itemTId;
}

void MountGrowUpTips::build() {
    button1->onClick = [this] {
        closeUI();
        Shop::onbuy(ShopTab::feats, item_);
    };
}

void MountQualificationTips::build() {
    constexpr int wayToAdvanceDungeons = 8, wayToVipDungeons = 85;
    button1->onClick = [] { gainWays().goFrom(nullptr, wayToAdvanceDungeons); };
    button2->onClick = [] { gainWays().goFrom(nullptr, wayToVipDungeons); };
    button3->onClick = [] { refuse(texts::functionNotOpen); };
}

void MountPropTip::onShow(Mount::Pill pill, const PillTip& tip) { Item::showGainWay(*this, *card, show(tip, pill)); }
