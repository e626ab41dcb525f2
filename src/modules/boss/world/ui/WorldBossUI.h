#pragma once

#include "config/BossRow.h"
#include "core/base/Panel.h"
#include "core/ui/ListView.h"
#include "core/ui/RichText.h"

// The boss hall's page of the world bosses, or of the elite ones.
class WorldBossUI : public Panel {
public:
    using Panel::Panel;
    void onShow(BossType type);

private:
    struct Card;
    void refresh();
    void showHint();
    void show(Card& card, const BossRow& row);
    void showState(Card& card, const BossRow& row);
    void pointForGuide();

    Child<ListView> bossList{this, "bossList"};
    Child<RichText> rtTips{this, "tips/rtTips"};
    BossType type_{};
};
