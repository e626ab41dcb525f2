#pragma once

#include "core/managers/UIManager.h"
#include "core/ui/RichText.h"

#include <set>

struct FragmentSelection {
    std::set<int> selectList = {};
    int selectMaxCnt = 0;
    int curId = 0;  // the fragment to be made
};
SCREEN(ItemSelectUI, FragmentSelection);

namespace Event {
struct ItemPlusEvent {
    std::set<int> selectedList;
};
}

// The player marks the kinds of fragments to use up. When it closes, it dispatches ItemPlusEvent.
class ItemSelectUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const FragmentSelection& selection);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

private:
    void build() override;
    void onHide() override;
    void showKinds();
    int countMarked() const;
    void onKindTap(int fragmentTId);

    Child<Control> laySelectPan{this, "laySelectPan"}, bg{this, "laySelectPan/bg"};
    Child<RichText> rtTips{this, "laySelectPan/bg/rtTips"};
    FragmentSelection selection_;
};
