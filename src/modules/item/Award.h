#pragma once
// Shows awards:
//     showAwards({.awards = toAwards(row.awardList), .title = lang(242)});

#include "core/managers/UIManager.h"
#include "modules/item/AwardList.h"

class ItemGrid;

bool canFlyToBag();                                  // false without a main screen or during a reconnect
void flyToBag(const std::vector<ItemGrid*>& cells);  // except monster cards and items without room

void dropOnMap(const std::vector<BagUnit>& gained, Vec2 point);  // the items fall at the point, then fly to the bag

// A window with awards. The player has them already, or gets them by tapping its button.
struct ShownAwards {
    Awards awards;
    std::string title = {}, line = {};  // title "": 恭喜获得; line: markup below the title
    bool fly = true;                    // the awards fly to the bag when the window closes
    std::string button = {};            // "": 确定
    Call<void()> onButton = {};         // if set, the awards fly only after a tap on the button
};
SCREEN(ShowAwardUI, ShownAwards);
inline void showAwards(ShownAwards shown) { uiManager().openUI(Screen::ShowAwardUI, std::move(shown)); }

// Shows the contents of a chest beside `anchor`.
struct ItemView {
    std::string title;
    Awards awards;
    WeakRef<DisplayObject> anchor = {};
    Vec2 offset = {};
};
SCREEN(ItemViewTipsUI, ItemView);
