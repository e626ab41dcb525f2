/*
 * Shows the goods that the player's VIP level allows, three to a line, and orders those he taps.
 * onShow() asks the server for a new list but draws the known one at once; when the new one
 * arrives, an event leads to refreshGoods() again. This picks and sorts the goods into goods_,
 * from which fillLine() fills the lines that the list asks for. A cell can be filled again with
 * other goods, so fill() sets its parts anew each time, and a tap looks up the id that the cell
 * holds at that moment.
 */
#include "modules/recharge/ui/RechargeUI.h"

#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "core/utils/Lang.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/vip/Vip.h"

static constexpr int COL_PER_ROW = 3;
static constexpr const char* TAG_RES_LIST[] = {"", "Recharge.Sale", "Recharge.TagDoubel"};  // by RechargeTag

struct RechargeUI::Goods : Bound {
    Child<Control> self{this, "."};
    Child<Image> bgImg{this, "bgImg"}, iconImg{this, "iconImg"}, tagImg{this, "tagImg"};
    Child<Control> giveImg{this, "giveImg"};
    Child<Image> badge{this, "giveImg/bg"}, moneyIcon{this, "giveImg/moneyIcon"};
    Child<DisplayObject> firstPayIcon{this, "giveImg/firstPayIcon"}, giveIcon{this, "giveImg/giveIcon"};
    Child<Image> doubled{this, "doubleImg"};
    Child<Label> money{this, "giveImg/money"}, title{this, "title"}, anyTxt{this, "anyTxt"};
    Child<Label> priceTxt{this, "price/priceTxt"};
    std::string id;
    // Cells are filled repeatedly, but the handler is bound only at the first time.
    bool hasTapHandler = false;
};

void RechargeUI::build() {
    constexpr int textRecharge = 10545, textVipRights = 130511;
    titleTxt->setString(lang(textRecharge));
    btnTxt->setString(lang(textVipRights));
    vipBtn->onClick = [this] {
        closeUI();
        Vip::openVipUI();
    };
    list->setItemInterval(12);
    list->setCallBack([this](DisplayObject& line, int number) { fillLine(static_cast<Control&>(line), number); });
    vipBar_.bind(*this, "the VIP bar");
}

void RechargeUI::onShow() {
    // The answer comes later; until then the lines below work with the goods from before.
    Recharge::requestGoodsList();
    vipBar_.refresh();
    refreshGoods();
    list->jumpToTop();
    listen<Event::UpdateRechargeUI>(&RechargeUI::refreshGoods);
    listen<Event::PlayerVipExpUpdate>([this](auto&) { vipBar_.refresh(); });
    listen<Event::VipStateChange>([this](auto&) { vipBar_.refresh(); });
    commonUI().refreshCoinBarUI(*this, {"gold", "bindGold"});
}

void RechargeUI::onHide() { commonUI().removeCoinBarUI(*this); }

// ---- the goods

void RechargeUI::refreshGoods() {
    if (rechargeInfo().goodsList.empty()) return;  // the old list stays until the new one arrives
    goods_.clear();
    for (const auto& [id, goods] : rechargeInfo().goodsList) {
        // Copies, so lines can still be filled from goods_ after goodsList has been replaced.
        if (goods.vip <= vipInfo().getVipLv()) goods_.push_back(goods);
    }
    // goodsList is ordered by id; this restores the server's order.
    std::ranges::sort(goods_, {}, &RechargeGoods::sortId);
    // Rounded up: 9 goods make 3 lines, 10 make 4. The list keeps its scroll position, as this
    // also runs after a payment.
    list->setDataCountInPlace((int(goods_.size()) + COL_PER_ROW - 1) / COL_PER_ROW);
}

void RechargeUI::fillLine(Control& line, int number) {
    for (int column = 0; column < COL_PER_ROW; ++column) {
        auto node = line.getChild<Control>("goods" + std::to_string(column + 1));
        Goods& cell = rowOf<Goods>(*node);
        std::size_t place = std::size_t((number - 1) * COL_PER_ROW + column);
        // The last line may be only partly full, and its spare cells could still show goods from
        // an earlier filling.
        node->setVisible(place < goods_.size());
        if (place >= goods_.size()) continue;
        if (!cell.hasTapHandler) {
            cell.hasTapHandler = true;
            bindClickEvent(*node, [&cell](const TouchRecord&) {
                // The id is looked up at the time of the tap, so goods that have left the list
                // can't be ordered and changed ones are ordered as they are now.
                if (auto* goods = findIn(rechargeInfo().goodsList, cell.id)) Recharge::buyGoods(*goods);
            });
        }
        fill(cell, goods_[place]);
    }
}

static void showFrame(Image& image, std::string_view frame) {
    // An empty name means no picture, so it hides the image and no frame is looked up.
    image.setVisible(!frame.empty());
    if (!frame.empty()) image.setSpriteFrameByName(frame);
}

// With a bonus in gold, the price line shows the total.
static std::string priceText(const RechargeGoods& goods) {
    std::string text = goods.tips, before = std::to_string(goods.gold),
                now = std::to_string(rechargeInfo().goldFrom(goods));
    if (before == now) return text;
    // "¥6 得 60 元宝" becomes "¥6 得 120 元宝". The search goes on behind the inserted number: if the
    // new one contains the old, as 110 contains 10, it would otherwise find it again without end.
    for (std::size_t at = 0; (at = text.find(before, at)) != text.npos; at += now.size()) {
        text.replace(at, before.size(), now);
    }
    return text;
}

void RechargeUI::fill(Goods& cell, const RechargeGoods& goods) {
    constexpr int textAnyAmount = 100354, textForAShortTime = 100355;
    // Keeps the index within TAG_RES_LIST: a tag that the client doesn't know shows no picture.
    bool isBought = rechargeInfo().isBought(goods),
         hasTag = goods.tagType > TAG_NIL && goods.tagType <= TAG_FIRSTDOUBLE;
    cell.id = goods.item_id;
    setTapTarget(*cell.self, std::int64_t(std::hash<std::string>{}(cell.id)));
    cell.anyTxt->setVisible(goods.isCustomAmount());
    cell.title->setVisible(!goods.isCustomAmount());
    cell.title->setString(std::to_string(goods.gold));
    cell.priceTxt->setString(goods.isCustomAmount() ? lang(textAnyAmount) : priceText(goods));
    // Goods on special offer are recognised by their name alone, so this text must stay equal to
    // the name that the server sends.
    cell.bgImg->setSpriteFrameByName(goods.name == lang(textForAShortTime) ? "RechargeUI.goodsbg2"
                                                                           : "RechargeUI.goodsbg1");
    showFrame(*cell.iconImg, goods.isCustomAmount() ? "RechargeIcon.any" : goods.iconRes);
    // The sign for a doubled first purchase goes once that is made, while the sale sign stays.
    bool isSpent = goods.tagType == TAG_FIRSTDOUBLE && isBought;
    showFrame(*cell.tagImg, hasTag && !isSpent ? TAG_RES_LIST[goods.tagType] : "");
    showGift(cell, goods, isBought);
}

void RechargeUI::showGift(Goods& cell, const RechargeGoods& goods, bool isBought) {
    // With 60 gold and a first bonus of -60 the purchase is doubled, and the sign for this
    // replaces the gift's box. A first bonus of 640 on 1280 gold is bound gold, so it is shown as
    // a gift.
    bool isFirst = goods.firstGold != 0 && !isBought, isDoubled = isFirst && -goods.firstGold == goods.gold;
    std::int64_t gift = isFirst ? goods.firstGold : goods.plusGold;
    cell.doubled->setVisible(isDoubled);
    cell.giveImg->setVisible(gift != 0 && !isDoubled);
    cell.firstPayIcon->setVisible(isFirst);
    cell.giveIcon->setVisible(!isFirst);
    cell.badge->setSpriteFrameByName(isFirst ? "Recharge.Give01" : "Recharge.Give02");
    // The sign only tells the kind: -2000 shows as 2000 with the icon for gold, 15 as 15 with the
    // one for bound gold.
    cell.moneyIcon->setSpriteFrameByName(gift < 0 ? "qk.img.money01" : "qk.img.money02");
    cell.money->setString(std::to_string(std::abs(gift)));
}
