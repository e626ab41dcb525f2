#pragma once
// The strip that shows the player's amounts of two currencies, with buttons to get more. It is placed at the screen's
// node "coinBarPlace", or else at the upper edge.

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"

#include <array>

using CoinKinds = std::array<std::string, 2>;

class CoinBarUI : public Panel {
public:
    using Panel::Panel;
    void refreshCoinBar(const CoinKinds& kinds);
    DisplayObject* slotOf(std::string_view kind) const;  // null: this currency isn't shown

private:
    struct Slot : Bound {
        Child<Image> money{this, "money"};
        Child<Label> lblMoney{this, "lblMoney"};
        Child<Button> btnAdd{this, "btnAdd"};
        std::string coinType;
    };
    void build() override;
    void initLayout() override;
    void refresh();

    Child<Control> top{this, "top"};
    std::array<Slot, 2> slots_;
};
