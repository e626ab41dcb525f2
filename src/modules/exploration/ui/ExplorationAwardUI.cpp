/*
 * Shows what the end of the board gave and offers the next thing to do: a new board while resets
 * are left, otherwise the shop. It closes by button or when its countdown ends, and on hiding it
 * hands over to the board, which then shows its own reset button.
 */
#include "modules/exploration/ui/ExplorationAwardUI.h"

#include "config/SystemParamRow.h"
#include "core/utils/Lang.h"
#include "modules/exploration/ui/ExplorationBattleUI.h"
#include "modules/item/Item.h"
#include "modules/shop/Shop.h"

void ExplorationAwardUI::build() {
    constexpr int textResetPrice = 130250, textAgain = 130251, textExchange = 130252, textSure = 130253;
    Award resetGift = ExplorationDefine::resetAward();
    moneyText->setString(std::to_string(conf::systemParam(ExplorationDefine::paramResetPrice)));
    text1->setString(Item::getItemName(resetGift.itemTId) + "×" + std::to_string(resetGift.cnt));
    text2->setString(lang(textResetPrice));
    reset->setString(lang(textAgain));
    exchange->setString(lang(textExchange));
    sure->setString(lang(textSure));
    sure->onClick = [this] { closeUI(); };
    reset->onClick = [] {
        Exploration::askReset([] {  // this screen may have closed while the question was open
            if (auto* award = uiManager().opened<ExplorationAwardUI>()) award->closeUI();
        });
    };
    exchange->onClick = [this] {
        Shop::onbuy(ShopTab::exploration);
        closeUI();
    };
}

void ExplorationAwardUI::onShow(std::optional<ExplorationGain> last) {
    constexpr int textLeavesIn = 70212;
    constexpr double secondsToRead = 10;
    bool mayReset = explorationInfo().resetCount > 0;
    reset->setVisible(mayReset);
    exchange->setVisible(!mayReset);
    // The casts give the pointers one common type, which the braced list needs for its element
    // type to be deduced.
    for (DisplayObject* offer : {static_cast<DisplayObject*>(text1.get()), static_cast<DisplayObject*>(text2.get()),
                                 static_cast<DisplayObject*>(moneyText.get()), money.get()}) {
        offer->setVisible(mayReset);
    }
    // Without a chest on the last cell the final award moves into the first grid, and the second
    // stays hidden.
    Award first = last ? Award{.itemTId = last->Tid, .cnt = last->num} : ExplorationDefine::finalAward();
    award1->show(first);
    award2->setVisible(last.has_value());
    award2->show(ExplorationDefine::finalAward());
    countdown(*this, *time, secondsToRead, {.text = [](double seconds) {
        // Cuts off the fraction, so 9.6 seconds are shown as 9.
        return lang(textLeavesIn, std::max(0, int(seconds)));
    }, .onEnd = [this] { closeUI(); }});
}

void ExplorationAwardUI::onHide() {
    // Runs for each way of closing, but the board itself may already be gone.
    if (auto* board = uiManager().opened<ExplorationBattleUI>()) board->updateReset();
}
