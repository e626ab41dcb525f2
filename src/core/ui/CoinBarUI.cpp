/*
 * Shows the amounts of two currencies and follows the purse. build() binds the slots,
 * refreshCoinBar() gives each slot its currency and picture, and refresh() writes the numbers,
 * also on each purse event. Slots without a currency are skipped, so the bar can listen before it
 * knows what to show.
 */
#include "core/ui/CoinBarUI.h"

#include "core/base/Timers.h"
#include "core/ui/HeldGains.h"
#include "core/ui/Purse.h"
#include "platform/base/Errors.h"

void CoinBarUI::build() {
    top->isClickThrough = true;
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        auto node = top->getChild<Control>("coin" + std::to_string(i + 1));
        require(node, "the currency bar lacks a slot");
        Slot& slot = slots_[i];
        slot.bind(*node, getName());
        slot.lblMoney->setHAlign();
        slot.lblMoney->setString("");
        // The slot is captured by reference, so the button follows a later change of currency.
        slot.btnAdd->onClick = [&slot, node] {
            if (!slot.coinType.empty()) purse().getMore(slot.coinType, *node);
        };
    }
    listen<Event::PurseRefresh>(&CoinBarUI::refresh);
}

void CoinBarUI::initLayout() {
    Panel::initLayout();
    DisplayObject* place = getParent()->getChild("coinBarPlace");
    if (!place) return top->anchorToTop();
    top->getChild("bg")->setVisible(false);
    top->setPosition(top->getPosition() + place->getBoundingBox().centre() - top->getBoundingBox().centre());
}

void CoinBarUI::refreshCoinBar(const CoinKinds& kinds) {
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        if (slots_[i].coinType == kinds[i]) continue;
        const CoinKind* kind = Purse::find(kinds[i]);
        require(kind, "no currency " + kinds[i]);
        slots_[i].coinType = kinds[i];
        slots_[i].money->setSpriteFrameByName(kind->img);
    }
    refresh();
}

DisplayObject* CoinBarUI::slotOf(std::string_view kind) const {
    auto* slot = findIn(slots_, kind, &Slot::coinType);
    return slot ? slot->money->getParent() : nullptr;
}

struct ShownCoins {
    std::map<std::string, std::int64_t> shown;  // by kind
};

void CoinBarUI::refresh() {
    ShownCoins& coins = ext<ShownCoins>();
    bool keepsBack = areGainsHeldBack();
    for (Slot& slot : slots_) {
        if (slot.coinType.empty()) continue;
        std::int64_t amount = purse().amount(slot.coinType),
                     &shown = coins.shown.try_emplace(slot.coinType, amount).first->second;
        // While gains are held back, the number may fall but not rise: with 100 shown, an amount
        // of 150 leaves 100, and 80 gives 80. Afterwards it takes the true amount at the next
        // refresh.
        shown = keepsBack ? std::min(shown, amount) : amount;
        slot.lblMoney->setString(std::to_string(shown));
    }
}
