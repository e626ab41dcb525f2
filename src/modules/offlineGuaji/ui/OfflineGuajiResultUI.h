#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/offlineGuaji/OfflineGuajiInfo.h"

// The character's gains while his player was offline. Closing the window claims them.
class OfflineGuajiResultUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void refreshUI();
    void take();
    bool isEmpty() const;
    const SC_OFFLINE_MONSTER_INFO& report() const;
    Awards items() const;  // the best first

    Child<Control> ball{this, "ball"}, reward{this, "reward"};
    Child<Label> exp{this, "exp"}, place{this, "place"}, kills{this, "kills"}, restTime{this, "restTime"};
    Child<Label> time{this, "time"}, cards{this, "cards"}, txtEmpty{this, "txtEmpty"};
    Child<ListView> list{this, "reward/list"};
    Child<Button> btnGet{this, "btnGet"}, btnUse{this, "btnUse"}, btnBuy{this, "btnBuy"}, close{this, "close"};
};

// Offers a card that adds time for auto-fight while offline.
class OfflineItemFastUseUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void refresh();
    Child<ItemGrid> icon{this, "ui/icon"};
    Child<Label> name{this, "ui/name"}, restTime{this, "ui/restTime"};
    Child<Button> btnUse{this, "ui/btnUse"}, btnBuy{this, "ui/btnBuy"}, close{this, "ui/close"};
};
