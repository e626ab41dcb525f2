#pragma once
// Small pop-ups over the world that show items and let them fly to the bag. The window for a long list is in Award.h.
//     uiManager().openUI(Screen::ItemAwardUI, {.units = awards, .flyToBag = true});

#include "modules/item/Award.h"

#include <optional>

namespace Event {
struct StaminaAwarded {  // an award's stamina is to fly to its readout
    Vec2 from;           // in the window
    int count;
};
}

struct AwardButton {
    std::string name = {};  // "": 确定, or 取消
    Call<void()> callback = {};
};

// Without a button it counts down and closes. With both, only they close it.
struct ItemAward {
    Awards units;
    std::string title = {}, tip = {};  // "": 恭喜获得; markup below it
    bool flyToBag = false;
    int countdown = 5;
    std::optional<AwardButton> okBtn = {}, cancelBtn = {};
    Call<void()> closeCallback = {};  // however it ends, also when the next one takes its place
    bool notOnlyOkFly = true;         // false: only the OK button lets them fly
};
SCREEN(ItemAwardUI, ItemAward);
SCREEN(ItemAwardUI2, ItemAward);  // one line at the top of the window, without tip and buttons

SCREEN(ItemReceiveUI, Awards rows, std::string title);  // what a gift held
SCREEN(ItemGainShowUI, Awards items);                   // a strip of cells that glide into the bag

SCREEN(ItemFastUseUI, std::vector<BagUnit> units);  // offers to use them; modules/bag/FastUse.h

inline void showGainItems(Awards items) { uiManager().openUI(Screen::ItemGainShowUI, std::move(items)); }

// Where the open ItemAwardUI shows experience, in the window, and how much.
struct ExpItemFly {
    Vec2 from;
    std::int64_t count;
};
std::optional<ExpItemFly> getExpItemFlyParams();
