#pragma once

#include "core/frames/TabFrame.h"

// The forge's window. Four of its pages improve a single worn piece, and have the list of pieces at the left.
class EquipUI : public FrameBigTabUI {
public:
    using FrameBigTabUI::FrameBigTabUI;
    void onShow(const std::string& pageName, std::optional<int> chosen);

private:
    void build() override;
    void onHide() override;
    void onClear() override;
    std::vector<TabCnf> getTabList() override;
    void addEvents() override;
    void setPageVisible(int index, bool visible, const std::any& argument) override;
    void pointForGuide();
    void closeAndEndGuide();

    Child<Button> close{this, "top/close"};
    PageHost equipList_{*this, CHILD_ZORDER - 1};
};
