/*
 * Fills the pop-up for one bag unit and buys its contents. onShow() keeps the unit's id and shop
 * row, which onBuy() later needs for the price check and the request. Without a shop row the
 * button is hidden, so onBuy() reads info_ without a test.
 */
#include "modules/bag/ui/BattleFlagUI.h"

#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/dialogs/ValidWhileSame.h"
#include "modules/item/Item.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/mount/MountLogic.h"
#include "modules/shop/Shop.h"
#include "modules/shop/ShopInfo.h"
#include "protocol/ItemProtocol.h"

static constexpr int textBuyFlag = 32;

void BattleFlagUI::build() {
    btnbuy->setString(lang(textBuyFlag));
    btnbuy->onClick = [this] { onBuy(); };
}

void BattleFlagUI::onShow(std::int64_t itemId) {
    const BagUnit* flag = Bag::getBagUnitByItemId(itemId);
    if (!flag) return closeUI();
    const ItemRow& item = Item::getItemConfig(flag->itemTId);
    itemId_ = itemId;
    // Looks the unit up by id at each check, so no pointer into the bag is kept.
    closeOnceChanged(*this, [itemId] { return Bag::getBagUnitByItemId(itemId) != nullptr; });
    info_ = shopInfo().getInfoByTabid(item.id, ShopTab::battleFlag);

    bool comesWithGift = item.id == ITEM_DATA_BATTFLAGID_TYPP_1;
    iconImg1->setVisible(!comesWithGift);
    iconImg2->setVisible(comesWithGift);
    iconGift->setVisible(comesWithGift);
    Item::showName(*name, item.id);
    showContents(item.effect_param1);

    price->setVisible(info_);
    btnbuy->setVisible(info_);
    if (!info_) return;
    price1->setString(info_->price);
    price2->setString(info_->discount_price);
}

void BattleFlagUI::showContents(int giftId) {
    const GiftRow* gift = conf::gift_data().find(giftId);
    Awards contents = gift ? gift->fix_award : Awards();
    // With one award, the first cell shows it and the second is cleared and hidden. An unknown
    // gift gives an empty list and hides both; a third award would not appear.
    for (std::size_t place = 0; ItemGrid * cell : {grld1.get(), grld2.get()}) {
        cell->setVisible(place < contents.size());
        cell->show(place < contents.size() ? contents[place] : Award());
        ++place;
    }
    // With the second cell at x 100, a lone first cell moves to 50. The 0 undoes this when another
    // flag is shown.
    grld1->setPositionX(grld2->isVisible() ? 0 : grld2->getPositionX() / 2);  // a single one is centred
}

void BattleFlagUI::onBuy() {
    if (!master().checkGold(info_->discount_price)) return;
    // The reply may come after the screen is gone, hence the weak reference. The flight starts
    // from the cells, so it goes before closeUI().
    network().sendMsg(CS_USE_BY_ID{itemId_, 1}, [screen = WeakRef(this)] {
        if (!screen) return;
        flyToBag({screen->grld1.get(), screen->grld2.get()});
        screen->closeUI();
        if (uiManager().isUIOpened(Screen::MountUI)) uiManager().closeUI(Screen::ShopQuickBuyUI);
    });
}
