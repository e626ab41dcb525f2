#pragma once
// Shows where to get a currency: a short list beside the tapped node. Each line opens a screen that has it.
//     showGainWay("fame", button);
// The ways use the same numbers as the items' gain ways. The item feature sets what a tapped line does:
//     gainWayOpener() = [](int way) { return gainWays().go(way); };

#include "core/managers/UIManager.h"

struct GetWay {
    std::string name;
    int linkIndex = 0;
};
struct GetWays {
    std::vector<GetWay> list;
    std::string title;
    WeakRef<DisplayObject> anchor = {};  // none: in the middle
};
SCREEN(CurrencyGetWayUI, GetWays);

void showCurrecyGetWayUI(std::vector<GetWay> list, std::string title, DisplayObject* anchor = nullptr);
Call<bool(int way)>& gainWayOpener();  // false: there is no such way

void showGainWay(std::string_view currency, DisplayObject& anchor);  // as in core/ui/Purse.h
inline void showBindGoldGainWay(DisplayObject& anchor) { showGainWay("bindGold", anchor); }
