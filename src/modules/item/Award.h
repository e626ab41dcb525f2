#pragma once
// Showing the player what he gets or could get:
//     showAwards({.awards = toAwards(row.awardList), .title = lang(242)});

#include "core/managers/UIManager.h"
#include "modules/item/AwardList.h"

class ItemGrid;

bool canFlyToBag();                                  // the main screen is there, and the connection isn't lost
void flyToBag(const std::vector<ItemGrid*>& cells);  // those that have come into it; never monster cards

// What has come into the bag, as it is shown: without the costumes of gifts, each of which is offered for use instead.
Awards shownOf(const std::vector<BagUnit>& gained);
void dropOnMap(const std::vector<BagUnit>& gained, Vec2 point);  // it falls there, and flies to the bag

// A window with what was gained, or with what its button will bring.
struct ShownAwards {
    Awards awards;
    std::string title = {}, line = {};  // "": 恭喜获得; markup below it
    bool fly = true;                    // to the bag, when the player closes it
    std::string button = {};            // "": 确定
    Call<void()> onButton = {};         // with one, only the button lets them fly
};
SCREEN(ShowAwardUI, ShownAwards);
inline void showAwards(ShownAwards shown) { uiManager().openUI(Screen::ShowAwardUI, std::move(shown)); }

// What a chest holds, beside it.
struct ItemView {
    std::string title;
    Awards awards;
    WeakRef<DisplayObject> anchor = {};
    Vec2 offset = {};
};
SCREEN(ItemViewTipsUI, ItemView);
