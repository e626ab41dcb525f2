#pragma once
// Small pop-ups over the world that show items, which can then fly to the bag. Award.h has the window for long lists.
//     uiManager().openUI(Screen::ItemAwardUI, {.units = awards, .flyToBag = true});

#include "modules/item/Award.h"

#include <optional>

namespace Event {
struct StaminaAwarded {  // stamina from an award has to fly to its display
    Vec2 from;           // in the window
    int count;
};
}

struct AwardButton {
    std::string name = {};  // "": 确定 or 取消
    Call<void()> callback = {};
};

// Without buttons it closes after a countdown. With both, a tap beside them doesn't close it.
struct ItemAward {
    Awards units;
    std::string title = {}, tip = {};  // title "": 恭喜获得; tip: markup below the title
    bool flyToBag = false;
    int countdown = 5;
    std::optional<AwardButton> okBtn = {}, cancelBtn = {};
    Call<void()> closeCallback = {};  // also when another award replaces it; not if it was withdrawn before it opened
    bool notOnlyOkFly = true;         // the items also fly if it closes by a tap beside it or by the countdown
};
SCREEN(ItemAwardUI, ItemAward);
SCREEN(ItemAwardUI2, ItemAward);  // a single line at the top of the window, without tip and buttons

SCREEN(ItemReceiveUI, Awards rows, std::string title);  // the contents of a gift
SCREEN(ItemGainShowUI, Awards items);                   // a strip of cells that fly into the bag

SCREEN(ItemFastUseUI, std::vector<BagUnit> units);  // offers to use them; modules/bag/FastUse.h

inline void showGainItems(Awards items) { uiManager().openUI(Screen::ItemGainShowUI, std::move(items)); }

// The experience that the open ItemAwardUI shows, and its place on the screen.
struct ExpItemFly {
    Vec2 from;
    std::int64_t count;
};
std::optional<ExpItemFly> getExpItemFlyParams();
