/*
 * Shows the cash gift packs and lets the player buy and then claim each. Opening the page, a new
 * day or a change of level redraws all packs through showPacks, while CashGiftRefresh redraws just
 * the buttons. What a button says follows the state in the kept CashGiftInfo, and press reads that
 * state again to choose between claiming and buying. Pack numbers start at 1 in the config, the
 * messages and the state, but packs_ is indexed from 0, so each access subtracts 1.
 */
#include "modules/cashGift/ui/CashGiftUI.h"

#include "config/CashGiftRow.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/cashGift/ui/CashGiftWindowUI.h"
#include "modules/item/Award.h"
#include "modules/master/Master.h"
#include "modules/master/NewDay.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/recharge/Recharge.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textTitle = 132800, textRule = 132801, textBuy = 132802, textTaken = 132803, textTomorrow = 132804,
                     textPack = 50112001;
static constexpr int cellsOfUpperRow = 2;
static constexpr float gap = 14;

WindowData CashGiftWindowUI::getWindowData() {
    return {.page = pageKind<CashGiftUI>("cashGift/CashGiftSkin"),
            .name = lang(textTitle),
            .bg = "ui/qk/qkjpg/qk.jpg.xianjinlibao.jpg"};
}

void CashGiftUI::build() {
    rule->setString(lang(textRule));
    // The skin names its controls pack1, pack2 and so on, hence i + 1 both in the name and in the
    // number given to press.
    for (int i = 0; i < CashGiftRow::packs; ++i) {
        Pack& pack = packs_[std::size_t(i)];
        std::string name = "pack" + std::to_string(i + 1);
        pack.bind(*getChild<Control>(name), name);
        pack.btnGet->onClick = [this, i] { press(i + 1); };
    }
    listen<Event::CashGiftRefresh>(&CashGiftUI::updateButton);
    listen<Event::PassDay>(&CashGiftUI::showPacks);
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        if (update.changed(&PlayerData::level)) showPacks();  // a pack's contents depend on the level
    });
    listen(&CashGiftUI::onGetAward);
}

void CashGiftUI::onShow() {
    // goodsOfPack needs this list to find what a button sells, so it is requested here if none has
    // arrived yet.
    if (rechargeInfo().cashList.empty()) Recharge::requestGoodsList();
    showPacks();
}

void CashGiftUI::showPacks() {
    for (int number = 1; number <= CashGiftRow::packs; ++number) showAwards(number);
    updateButton();
}

// ---- the packs' contents

static void fillRow(Control& row, const std::vector<Award>& awards, std::vector<ItemGrid*>& filled) {
    // Appends to filled instead of replacing it, since showAwards calls this once for each of a
    // pack's two rows.
    ItemCells shown = showIn(cellsOf(row, "cell"), awards);
    centre(shown, gap);
    std::ranges::copy(shown, std::back_inserter(filled));
}

void CashGiftUI::showAwards(int number) {
    const CashGiftRow& row = conf::cashGiftOf(master().getOpenDays(), number);
    Awards upper, lower;
    // An award's index decides its row: with two cells above, indexes 1 and 2 go to the upper row
    // and 3 to the lower.
    for (const CashAward& award : row.awardsFor(master().getOpenDays(), master().attributes().level)) {
        (award.index <= cellsOfUpperRow ? upper : lower).push_back(toAward(award));
    }
    Pack& pack = packs_[std::size_t(number - 1)];
    pack.name->setString(lang(textPack, row.price));
    // Without this, each redraw would add the same cells again and onGetAward would make items fly
    // twice.
    pack.filled.clear();
    fillRow(*pack.upper, upper, pack.filled);
    fillRow(*pack.lower, lower, pack.filled);
}

void CashGiftUI::onGetAward(const Event::CashGiftGetAward& taken) {
    // typeId comes from the server and becomes an array index, so a value outside 1 to packs must
    // be dropped here.
    bool isPack = taken.typeId >= 1 && taken.typeId <= CashGiftRow::packs;
    if (isPack && isVisible()) flyToBag(packs_[std::size_t(taken.typeId - 1)].filled);
}

// ---- buying and taking

void CashGiftUI::updateButton() {
    for (int number = 1; number <= CashGiftRow::packs; ++number) {
        Button& button = *packs_[std::size_t(number - 1)].btnGet;
        CashGiftState state = kept<CashGiftInfo>().getStateByType(number);
        // A pack taken yesterday left its button disabled, so each pass starts by enabling it and
        // disables it again just for the taken state.
        enable(button);
        commonUI().setRedDot(button, state == CashGiftState::bought);
        switch (state) {
        case CashGiftState::bought: button.setString(lang(texts::claim)); break;
        case CashGiftState::taken:
            button.setString(lang(textTaken));
            disable(button, [] { refuse(textTomorrow); });
            break;
        case CashGiftState::canBuy:
        default: button.setString(lang(textBuy, conf::cashGiftOf(master().getOpenDays(), number).price)); break;
        }
    }
}

// The packs are numbered by price, the cheapest first.
static std::optional<RechargeGoods> goodsOfPack(const RechargeInfo& sold, int number) {
    std::vector<RechargeGoods> goods;
    for (const auto& [id, one] : sold.cashList) goods.push_back(one);
    // Equal prices keep the order of cashList. Pack 1 is then the cheapest entry, at index 0, and
    // a number beyond the end of the list gives nullopt.
    std::ranges::stable_sort(goods, {}, &RechargeGoods::price);
    return number <= int(goods.size()) ? std::optional(goods[std::size_t(number - 1)]) : std::nullopt;
}

void CashGiftUI::press(int number) {
    // A bought pack is claimed from the server; in other states the press leads to a purchase.
    if (kept<CashGiftInfo>().getStateByType(number) == CashGiftState::bought)
        return void(network().sendMsg(CS_PLAYER_CASH_AWARDS{number}));
    Recharge::buyFromList([number](const RechargeInfo& sold) { return goodsOfPack(sold, number); });
}
