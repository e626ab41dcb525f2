/*
 * Shows a market offer with the means of the bag: toBagUnit() turns it into a bag unit, which the
 * item cell and the equipment tip can display. The tip also carries the price and the sale id for
 * its button.
 */
#include "modules/market/MarketLogic.h"

#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "config/SystemParamRow.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/ui/Label.h"
#include "core/utils/Lang.h"
#include "modules/item/Item.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/market/MarketDefine.h"
#include "modules/master/Bag.h"

static constexpr int textBuy = 132015, textTakeBack = 132036, textRulesTitle = 132018, textRules = 111024;

BagUnit toBagUnit(const SaleItem& offer) {
    return {.itemId = offer.itemId,
            .itemTId = offer.itemTId,
            .cnt = offer.count,
            .isBind = ITEM_NO_BING_KEY,
            .strength = offer.strength,
            .step = offer.step,
            .power = offer.power,
            .refinement_lv = offer.refinement_lv,
            .rune = offer.rune};
}

void showOffer(const SaleItem& offer, ItemGrid& cell, Label& name) {
    cell.show(toBagUnit(offer));
    cell.setTouchable(false);
    const ItemRow& item = Item::getItemConfig(offer.itemTId);
    int color = Item::getShownColor(offer.itemTId, offer.step, offer.strength);
    // Only growth line equipment has its quality written before the name; the colour is set for
    // every item.
    name.setString((Item::isGrowthLineEquip(item) ? equipQualityWord(color) : "") + item.name);
    name.setFontColor(qualityOf(color).color);
}

void showSaleTip(const SaleItem& offer, EquipTipType tipType) {
    const ItemRow& item = Item::getItemConfig(offer.itemTId);
    bool buys = tipType == EquipTipType::MARKET_BUY;
    TipOffer button{lang(buys ? textBuy : textTakeBack), offer.totalPrice, offer.saleId};
    // Role equipment gets the detailed tip only when the player takes it back. A buyer sees the
    // plain item tip, which knows just the kind of item.
    if (Item::isGrowthLineEquip(item) || Item::isRune(item) || (Item::isRoleEquip(item) && !buys)) {
        Item::showEquipTip(
            {.unit = toBagUnit(offer), .tipType = tipType, .paramTable = button, .strengthAttr = offer.strengthAttr});
    } else {
        Item::showItemTipUI(ItemTip{.itemTId = item.id, .tipType = tipType, .paramTable = button});
    }
}

void showMarketHelp(DisplayObject& anchor) {
    // Whole hours: 259200 seconds are shown as 72.
    int hours = conf::systemParam(saleSecondsParam) / 3600;
    showHelp(lang(textRulesTitle), lang(textRules, conf::systemParam(saleLimitParam), hours), &anchor);
}
