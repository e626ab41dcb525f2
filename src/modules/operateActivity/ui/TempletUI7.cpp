/*
 * Shows the day's goods in two columns and sells them for gold after a question. onShow asks the
 * server for the list but draws the goods already held at once; each later update draws them
 * again. showGoods also notes the prices, by which the next update decides whether an open
 * purchase dialog is out of date. A purchase only sends a request.
 */
#include "modules/operateActivity/ui/TempletUI7.h"

#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "config/OperateActivityRow.h"
#include "core/base/Shader.h"
#include "core/dialogs/ValidWhileSame.h"
#include "core/ui/Pieces.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/Item.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Master.h"
#include "modules/operateActivity/ui/ActivityPage.h"
#include "protocol/PlayerProtocol.h"

static constexpr int LANG_TITLE = 86001, LANG_TIP_CONTENT_1 = 86002, LANG_TIP_CONTENT_2 = 86003,
                     LANG_GOOD_SELL_OUT = 86004, LANG_GOLD_NOT_ENOUGH = 18096;

struct TempletUI7::Goods : Bound {
    Child<Control> all{this, "."};
    Child<ItemGrid> good{this, "good"};
    Child<Label> rtGoodName{this, "rtGoodName"}, oldPrice{this, "oldPrice/price"}, nowPrice{this, "nowPrice/price"};
    Child<Button> btnBuy{this, "btnBuy"};
    Child<Image> itemstates{this, "itemstates"};
    Child<DisplayObject> soldout{this, "soldout"};

    void show(const RushGood& bargain, bool isSoldOut);
};

void TempletUI7::build() {
    btnRecharge->onClick = [] { master().openRechargeUI(); };
}

// Prices by the good's id, so the order of the list doesn't matter in a comparison. A good that is
// added or removed makes the maps differ, just as a new price does: {1: 50} is neither {1: 40} nor
// {1: 50, 2: 30}.
static std::map<int, std::int64_t> pricesOf(const RushGoods& goods) {
    std::map<int, std::int64_t> prices;
    for (const RushGood& good : goods.list) prices[good.id] = good.price;
    return prices;
}

void TempletUI7::onShow() {
    network().sendMsg(CS_RUSH_GOODS_LIST{});
    showGoods();
    // Only opening the panel scrolls to the top. showGoods leaves the position alone, so an update
    // doesn't move the list under the player's finger.
    listViewItem->jumpToTop();
    listen<Event::OperateActivityDailyBuyUpdate>([this](auto&) {
        // This must come before showGoods, which overwrites prices_ with the new prices. A good
        // that merely sells out leaves the dialog open.
        if (pricesOf(operateActivityInfo().rushGoods) != prices_) uiManager().closeUI(Screen::ItemAwardUI);
        showGoods();
    });
}

void TempletUI7::onHide() {
    uiManager().closeUI(Screen::ItemAwardUI);
    // Reads the flag and clears it in one step, so the red state is announced only on the first
    // hiding after the flag was set.
    bool isFirstTime = std::exchange(operateActivityInfo().rushGoods.noShowedRed, false);
    if (isFirstTime) eventBus().dispatch(Event::OperateActivityRedState{});
}

void TempletUI7::showGoods() {
    const RushGoods& goods = operateActivityInfo().rushGoods;
    prices_ = pricesOf(goods);
    constexpr int textNextGoods = 50148004;
    countdown(*this, *rtTxtActivityTime, nextMidnight(), {.text = timeLeft, .textWithTime = textNextGoods});
    constexpr float fadeSeconds = 0.25f, TIMER_UPDATE = 0.07f;  // seconds from row to row
    fill(*listViewItem, goods.inOrder(), [](Goods& cell, const RushGood& good, int) {
        cell.show(good, operateActivityInfo().rushGoods.isSoldOut(good));
    }, {.jumpToTop = false, .fade = fadeSeconds, .step = TIMER_UPDATE, .columns = 2});
}

static const char* discountPicture(const std::string& discount) {
    static const std::map<std::string, const char*> pictures = {{"zhe5", "qk.type.Templet701"},
                                                                {"zhe7", "qk.type.Templet702"},
                                                                {"zhe75", "qk.type.Templet703"},
                                                                {"zhe8", "qk.type.Templet704"},
                                                                {"zhe85", "qk.type.Templet705"}};
    return findIn(pictures, discount);
}

// The row's item_time is either the marker for tonight, which becomes the next midnight, or a time
// in seconds that is taken as it is.
static ServerTime expiryOf(const RushGoodsRow& row) {
    return row.item_time == row.tonight ? nextMidnight() : ServerTime{row.item_time};
}

static void buy(const RushGood& good, ServerTime expiry) {
    // Gold equal to the price is enough: at a price of 100, 100 passes and 99 is refused before a
    // dialog opens.
    if (master().attributes().gold < good.price) return refuse(LANG_GOLD_NOT_ENOUGH);
    engine::DateTime until = gameClock().dateTime(expiry.seconds);
    // Only goods that expire get the question with a date; for the others, until is not used.
    std::string question = expiry ? lang(LANG_TIP_CONTENT_2, good.price, until.year, until.month, until.day,
                                         twoDigits(until.hour), twoDigits(until.min), twoDigits(until.sec))
                                  : lang(LANG_TIP_CONTENT_1, good.price);
    Panel* popup =
        uiManager().openUI(Screen::ItemAwardUI,
                           {.units = {{good.item_id, good.min_num, good.step, good.streng_lv, expiry.seconds}},
                            .title = lang(LANG_TITLE),
                            .tip = question,
                            .flyToBag = true,
                            .okBtn = AwardButton{.callback = [id = good.id] { network().sendMsg(CS_RUSH_GOODS{id}); }},
                            .cancelBtn = AwardButton{},
                            .notOnlyOkFly = false});
    // Closes if the answer to an earlier purchase leaves too little gold.
    if (!popup) return;
    // The condition holds when the dialog opens, as buy has just checked it, so a change means too
    // little gold. With 150 gold and two goods at 100, the answer to the first purchase leaves 50
    // and closes the dialog for the second.
    closeOnceChanged(*popup, [price = good.price] { return master().attributes().gold >= price; }, [popup] {
        popup->closeUI();
        say(LANG_GOLD_NOT_ENOUGH);
    });
}

void TempletUI7::Goods::show(const RushGood& bargain, bool isSoldOut) {
    const RushGoodsRow* row = conf::rush_goods_data().find(bargain.id);
    const ItemRow* item = conf::item_data().find(bargain.item_id);
    // A good without its row or its item hides the whole cell. Visibility is set both ways, so the
    // cell comes back once both are found.
    all->setVisible(row && item);
    if (!row || !item) return;
    ServerTime expiry = expiryOf(*row);
    good->show(Award{bargain.item_id, bargain.min_num, bargain.step, bargain.streng_lv, expiry.seconds});
    rtGoodName->setString(item->name);
    rtGoodName->setFontColor(qualityOf(Item::getItemColor(bargain.item_id, bargain.step, bargain.streng_lv)).color);
    oldPrice->setString(std::to_string(bargain.show_price));
    nowPrice->setString(std::to_string(bargain.price));
    const char* discount = discountPicture(row->zhekou_icon);
    // A discount without a picture hides the badge.
    itemstates->setVisible(discount);
    if (discount) itemstates->setSpriteFrameByName(discount);

    all->setEffect(isSoldOut ? Shader::SHADER_EFFECT_TYPE_GRAY : Shader::SHADER_EFFECT_TYPE_NONE);
    // Set after the effect of the whole cell, so that the mark keeps its colours on a grey cell.
    soldout->setEffect(Shader::SHADER_EFFECT_TYPE_NONE);
    soldout->setVisible(isSoldOut);
    btnBuy->setVisible(!isSoldOut);
    // The cell has the same tap action as the button. If taps were passed on to it, one tap could
    // start the purchase twice.
    btnBuy->touchParent = good->touchParent = false;
    // Copies the good and its expiry, because the handler runs long after the references passed to
    // show are gone.
    btnBuy->onClick = [bargain, expiry] { buy(bargain, expiry); };
    onTap(*all, isSoldOut ? Call<void()>() : btnBuy->onClick);  // a tap on the prices or the name also buys the item
    // This handler can stay set, since the mark is visible only while the good is sold out.
    onTap(*soldout, [] { refuse(LANG_GOOD_SELL_OUT); });
}
