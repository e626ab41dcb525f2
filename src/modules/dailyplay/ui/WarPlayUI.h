#pragma once

#include "core/base/Panel.h"
#include "core/ui/ListView.h"

struct WarPlay;

// The hall's page of battlefields: a tall card for each.
class WarPlayUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    struct Card;
    void refresh() { updateUI(false); }
    void updateUI(bool slidesIn);
    void show(Card& card, const WarPlay& play);
    void showTimes(Card& card, const WarPlay& play);

    Child<ListView> warlist{this, "warlist"};
};
