/*
 * Sells a single item in a panel that slides in over another screen. showPrice() is the centre: it
 * decides which currencies pay and which shop row is bought, then derives the price, the money
 * available and the largest count. It runs on opening and again whenever the purse or the shop
 * changes, so buy() and showTotal() can rely on the stored values. Leaving goes through
 * slide(false), which closes the panel after the movement, or through close2, which closes it at
 * once. The advertisement is independent of the price and follows the bag.
 */
#include "modules/shop/ui/ShopQuickBuyUI.h"

#include "config/FuncOpenDefine.h"
#include "config/MarryDefine.h"
#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "core/ui/Helpers.h"
#include "core/ui/Rt.h"
#include "core/utils/Lang.h"
#include "modules/item/GainWays.h"
#include "modules/item/Item.h"
#include "modules/item/Tips.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/shop/ShopInfo.h"
#include "modules/shop/ShopLogic.h"

static constexpr int textBoundGoldFirst = 130750, textBack = 50153001, textLeave = 50153002;
static constexpr float SHOP_QUICK_BUY_SHOW_T = 0.2f;  // seconds
static constexpr int offeredVipLevel = 3;

void ShopQuickBuyUI::build() {
    title->setString(lang(ShopDefine::textBuy));
    txtbuybtn->setString(lang(ShopDefine::textBuy));
    txtnum->setString(lang(ShopDefine::textCount));
    txtall->setString(lang(ShopDefine::textTotal));
    tipsTxt->setString(lang(textBoundGoldFirst));
    count_.build(*dec, *add, *max, *itemcount, input.get());
    btnBuy->onClick = [this] { buy(); };
    btnUse->onClick = [this] { useAdvertisement(); };
    close->onClick = [this] { slide(false); };
    close2->onClick = [this] {
        // Moves the function into a local first, because wish_ and this lambda may be gone after
        // closeUI(). It runs last, when the panel is already closed.
        Call<void()> run = std::exchange(wish_.close2Func, {});
        closeUI();
        if (run) run();
    };
    setHarmless(*close2);
    bg->touchEnabled = true;
    bg->on<Event::TouchEvent>([this](const Event::TouchEvent& event) {
        if (event.touch.etype == TouchPhase::began) slide(false);
    });
    itemprice->setDefaultFontColor(ShopDefine::ShopColor);
    total->setDefaultFontColor(ShopDefine::ShopColor);
}

void ShopQuickBuyUI::initLayout() {
    Panel::initLayout();
    // The base layout comes first. Then the background is stretched over the whole panel, so that
    // a touch beside the dialog reaches it and slides the dialog out.
    ui->anchorToRight();
    bg->setPosition(0, 0);
    bg->setContentSize(getContentSize());
}

void ShopQuickBuyUI::onShow(const QuickBuy& wish) {
    wish_ = wish;
    close2->setString(lang(wish.close2Func ? textLeave : textBack));  // close2Func also closes the window behind
    // Must precede the lines below: it sets row_, whose name is shown, and the picker's maximum,
    // which has to be there before the wished count.
    showPrice();
    itemgrid->setIcon(wish.itemTId);
    Item::showName(*itemname, wish.itemTId, row_->name);
    count_.set(wish.count);
    showAdvertisement();
    listen<Event::BagRefresh>(&ShopQuickBuyUI::bagChanged);
    // the player may recharge while the panel is open
    listen<Event::PurseRefresh, Event::ShopRefresh>(&ShopQuickBuyUI::showPrice);
    slide(true);
}

void ShopQuickBuyUI::slide(bool in) {
    Vec2 out = ui->home() + Vec2{ui->getContentSize().width, 0};
    // Stops a slide that is still running, so two movements don't compete. A second slide(false)
    // also drops the first one's closing call and starts again from the current position.
    ui->stopAllActions();
    bg->setVisible(in);  // while the panel slides out, the window behind can be used again
    using namespace engine;
    if (in) {
        ui->setPosition(out);
        ui->runAction(eased(Ease::sineOut, moveTo(SHOP_QUICK_BUY_SHOW_T, ui->home())));
        return;
    }
    ui->runAction(sequence(eased(Ease::sineIn, moveTo(SHOP_QUICK_BUY_SHOW_T, out)), call([this] {
        // Runs after the movement has ended. close2 doesn't pass through here and so doesn't send
        // this event.
        eventBus().dispatch(Event::CloseQuickBuyUI{});
        closeUI();
    })));
}

// The player's money in the currencies that pay for the item, without an overflow.
static std::int64_t payable(const Shop::Price& price) {
    // Half the largest value for each currency, so the sum of two capped amounts still fits.
    constexpr std::int64_t max = std::numeric_limits<std::int64_t>::max() / 2;
    std::int64_t gold = price.gold ? purse().amount("gold") : 0;
    std::int64_t bindGold = price.bindGold ? purse().amount("bindGold") : 0;
    return std::min(gold, max) + std::min(bindGold, max);
}

// Once today's limit for bound gold is used up, gold alone pays.
void ShopQuickBuyUI::showPrice() {
    const ShopInfo& info = shopInfo();
    Shop::Price price = Shop::getPrice(wish_.itemTId);
    const ShopRow* bound = info.getInfoByTabid(wish_.itemTId, ShopTab::bindGold);
    // The bound price is dropped only if gold can replace it. An item sold for bound gold alone
    // keeps its price, and its limit of 0 then brings the maximum count down to 0.
    if (bound && price.gold && info.getLeft(*bound) == 0) price.bindGold = price.bindGoldDis = {};
    // row_ is what buy() sends to the server, so it must belong to the currency that pays: the
    // bound row while bound gold is accepted, otherwise the gold row. onShow() and buy() use it
    // without a check, hence require().
    row_ = price.bindGold ? bound : info.getInfoByTabid(wish_.itemTId, ShopTab::gold);
    require(row_, "not sold for gold: " + std::to_string(wish_.itemTId));

    isSoldForGold_ = price.gold.has_value();
    tipsTxt->setVisible(price.gold && price.bindGold);
    currencyIcons_.clear();
    if (price.gold) currencyIcons_ += rt::picture("qk.img.money01");
    if (price.bindGold) currencyIcons_ += (price.gold ? "/" : "") + rt::picture("qk.img.money02");
    availableMoney_ = payable(price);
    // The first price present wins: gold discount, bound discount, gold, bound gold. With gold at
    // 50 and a bound discount at 40 the result is 40; once the bound limit is used up, that
    // discount was cleared above and the result is 50.
    price_ = price.goldDis.value_or(price.bindGoldDis.value_or(price.gold.value_or(price.bindGold.value_or(0))));
    setPrice(*btnBuy, wish_.itemTId, price_);
    itemprice->setString(priced(price_, " "));
    std::int64_t max =
        wish_.itemTId == MarryDefine::MARRY_NO_WEDDING_RING_ID ? 1 : ShopDefine::maxInDialog;  // nobody wears two
    // The lowest of what the money allows, what is left to buy and the dialog's cap. A row without
    // a limit falls back to the cap.
    count_.setMax(std::min({affordable(availableMoney_, price_), info.getLeft(*row_).value_or(max), max}));
    if (count_.get() > count_.max()) count_.set(count_.max());  // else what the player is typing stays
    showTotal();
}

std::string ShopQuickBuyUI::priced(std::int64_t amount, const char* gap) const {
    // Relies on the icons and the money that showPrice() has stored, so it must not run before
    // them. An amount above the money gets the warning colour.
    return currencyIcons_ + gap +
           rt::color(amount > availableMoney_ ? ShopDefine::tooDear : ShopDefine::ShopColor, std::to_string(amount));
}

void ShopQuickBuyUI::showTotal() { total->setString(priced(price_ * count_.get(), "  ")); }

void ShopQuickBuyUI::buy() {
    std::int64_t cost = price_ * count_.get();
    // One closed tab is enough to refuse, whichever currency would pay.
    bool closed = Shop::checkShopIsClosedEntry(ShopTab::gold) || Shop::checkShopIsClosedEntry(ShopTab::bindGold);
    if (closed) refuse(LANG_FUNC_NOT_OPEN);
    else if (cost > availableMoney_) sayWhatIsMissing(cost);
    else if (wish_.isRing) eventBus().dispatch(Event::BuyMarryRingForOther{});
    else if (purchase_.take()) network().sendMsg(CS_SHOP_BUY{row_->id, int(count_.get())});
}

// Real money only brings gold, so a recharge is offered only where gold pays.
void ShopQuickBuyUI::sayWhatIsMissing(std::int64_t cost) {
    if (isSoldForGold_) master().checkGold(cost);
    else refuse(shopPage(ShopTab::bindGold)->shopErr);
}

static const AdvertisementRow* advertisement(int itemTId) {
    return shopInfo().getAdvertisementPush(master().getOpenDays(), itemTId);
}

void ShopQuickBuyUI::bagChanged() {
    // Each bag event schedules its own lookup, half a second later.
    after(0.5, [this] { showAdvertisement(); });
}

void ShopQuickBuyUI::showAdvertisement() {
    const AdvertisementRow* row = advertisement(wish_.itemTId);
    panZhanqi->setVisible(row);
    if (!row) return;
    // A text_type of 1 fills two labels from text_1 and text_2. Other types put text_1 into the
    // third label, and the unused labels are hidden.
    bool two = row->text_type == 1;
    imgIcon->setIcon(row->icon);
    des1->setVisible(two);
    des2->setVisible(two);
    des3->setVisible(!two);
    if (two) {
        des1->setString(lang(row->text_1));
        des2->setString(lang(row->text_2));
    } else des3->setString(lang(row->text_1));
    labBtnName->setString(lang(row->btnDesc));
}

void ShopQuickBuyUI::useAdvertisement() {
    const AdvertisementRow* row = advertisement(wish_.itemTId);
    // The row is looked up again on the tap, and by then there may be none for this item.
    if (!row) return;
    // Button type 1 leads to another screen, if connect names one. A complete_type of 2 passes
    // level 3 along, other types pass 0.
    if (row->btn_type == 1 && row->connect != 0)
        gainWays().go(row->connect, row->complete_type == 2 ? offeredVipLevel : 0);
    auto piles = Bag::getItemIdByItemTId(row->complete_value);
    // Type 2 uses the first pile of the item in the bag. With an empty bag the tap has no effect.
    if (row->btn_type == 2 && !piles.empty()) eventBus().dispatch(Event::UseBagItem{piles.front()});
}
