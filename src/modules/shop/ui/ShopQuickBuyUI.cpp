#include "modules/shop/ui/ShopQuickBuyUI.h"

#include "core/Client.h"
#include "core/utils/ColorText.h"
#include "core/ui/Helpers.h"
#include "modules/bag/Bag.h"
#include "modules/item/GainWays.h"
#include "modules/item/Item.h"
#include "modules/item/ItemDefine.h"
#include "modules/master/Master.h"
#include "modules/shop/ShopDefine.h"
#include "modules/shop/ShopInfo.h"

static constexpr int vipWay = 3;                        // what a gain way hears from the offer of VIP level 3

void ShopQuickBuyUI::build() {
    count_.build(*dec, *add, *max, *itemcount, input.get());
    btnBuy->onClick = [this] { buy(); };
    btnUse->onClick = [this] { useAdvertisement(); };
    close->onClick = [this] { slide(false); };
    close2->onClick = [this] {
        Call<void()> run = std::exchange(wish_.close2Func, {});
        closeUI();
        if (run) run();
    };
    bg->on<Event::TouchEvent>([this](const Event::TouchEvent& event) {
        if (event.touch.etype == TouchPhase::began) slide(false);
    });
    itemprice->setDefaultFontColor(ShopColor);
    total->setDefaultFontColor(ShopColor);
}

void ShopQuickBuyUI::initLayout() {
    Panel::initLayout();
    ui->anchorToRight();
    rest_ = ui->getPosition();
}

void ShopQuickBuyUI::onShow(const QuickBuy& wish) {
    wish_ = wish;
    const ShopInfo& info = moduleInfo<ShopInfo>();
    const ShopRow* forGold = info.getInfoByTabid(wish.itemTId, ShopTab::gold);
    const ShopRow* forBindGold = info.getInfoByTabid(wish.itemTId, ShopTab::bindGold);
    row_ = forBindGold ? forBindGold : forGold;
    require(row_, "not sold for gold: " + std::to_string(wish.itemTId));
    marks_ = forGold ? "<sf src='qk.img.money01'></sf>" : "";
    if (forBindGold) marks_ += std::string(forGold ? "/" : "") + "<sf src='qk.img.money02'></sf>";
    payvalue_ = (forGold ? purse().amount("gold") : 0) + (forBindGold ? purse().amount("bindGold") : 0);

    itemgrid->setIcon(wish.itemTId);
    itemname->setString(row_->name);
    itemname->setFontColor(Item::getItemQuality(wish.itemTId).color);
    auto goods = info.getShopItemsByItemTId(wish.itemTId);
    auto isPaidWith = [&](ShopTab tab) {
        return std::ranges::any_of(goods, [&](const ShopRow* row) { return row->pay_type == tab; });
    };
    tipsTxt->setVisible(isPaidWith(ShopTab::gold) && isPaidWith(ShopTab::bindGold));
    price_ = info.getPrice(*row_);                      // what the server will ask for
    itemprice->setString(priced(price_, " "));
    count_.setMost(std::min(price_ > 0 ? payvalue_ / price_ : mostAtOnce, mostAtOnce));
    count_.set(wish.count);
    showAdvertisement();
    listen<Event::BagRefresh>(&ShopQuickBuyUI::bagChanged);
    slide(true);
}

void ShopQuickBuyUI::slide(bool in) {
    Vec2 out = rest_ + Vec2{ui->getContentSize().width, 0};
    ui->stopAllActions();
    using namespace engine;
    if (in) {
        ui->setPosition(out);
        ui->runAction(eased(Ease::sineOut, moveTo(SHOP_QUICK_BUY_SHOW_T, rest_)));
        return;
    }
    ui->runAction(sequence(eased(Ease::sineIn, moveTo(SHOP_QUICK_BUY_SHOW_T, out)), call([this] {
        eventBus().dispatch(Event::CloseQuickBuyUI{});
        closeUI();
    })));
}

// ---- what it costs

std::string ShopQuickBuyUI::priced(std::int64_t amount, const char* gap) const {
    return marks_ + gap + getColorTxt(amount > payvalue_ ? tooDear : ShopColor, std::to_string(amount));
}

void ShopQuickBuyUI::showTotal() { total->setString(priced(price_ * count_.get(), "  ")); }

void ShopQuickBuyUI::buy() {
    std::int64_t cost = price_ * count_.get();
    bool closed = Shop::checkShopIsClosedEntry(ShopTab::gold) || Shop::checkShopIsClosedEntry(ShopTab::bindGold);
    if (closed) say(70549);
    else if (cost > payvalue_) master().checkGold(cost);
    else if (wish_.isRing) eventBus().dispatch(Event::BuyMarryRingForOther{});
    else network().sendMsg(CS_SHOP_BUY{row_->id, int(count_.get())});
}

// ---- what else there is

static const AdvertisementRow* advertisement(int itemTId) {
    return moduleInfo<ShopInfo>().getAdvertisementPush(master().getOpenDays(), itemTId);
}

void ShopQuickBuyUI::bagChanged() { after(0.5, [this] { showAdvertisement(); }); }

void ShopQuickBuyUI::showAdvertisement() {
    const AdvertisementRow* row = advertisement(wish_.itemTId);
    panZhanqi->setVisible(row);
    if (!row) return;
    bool two = row->text_type == 1;
    imgIcon->setIcon(row->icon);
    des1->setVisible(two), des2->setVisible(two), des3->setVisible(!two);
    if (two) des1->setString(lang(row->text_1)), des2->setString(lang(row->text_2));
    else des3->setString(lang(row->text_1));
    labBtnName->setString(lang(row->btnDesc));
}

void ShopQuickBuyUI::useAdvertisement() {
    const AdvertisementRow* row = advertisement(wish_.itemTId);
    if (!row) return;
    if (row->btn_type == 1 && row->connect != 0) gainWays().go(row->connect, row->complete_type == 2 ? vipWay : 0);
    if (row->btn_type != 2) return;
    if (auto piles = Bag::getItemIdByItemTId(row->complete_value); !piles.empty()) Bag::useItemById(piles.front());
}
