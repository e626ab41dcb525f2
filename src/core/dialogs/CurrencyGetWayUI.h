#pragma once
// Where a currency comes from: a short list beside what was tapped. A tap on a way goes there.
//     showGainWay("fame", button);
// The ways have the numbers of the items' gain ways, and the feature that knows them leads there:
//     getWay() = [](int way) { return gainWays().go(way); };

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
Call<bool(int way)>& getWay();  // its answer: whether there is such a way

void showGainWay(std::string_view currency, DisplayObject& anchor);  // a kind of the purse's
inline void showBindGoldGainWay(DisplayObject& anchor) { showGainWay("bindGold", anchor); }
