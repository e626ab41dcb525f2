#pragma once

#include "core/ui/Image.h"
#include "modules/unused/charWindows/pages/WardrobePage.h"

struct DressSuitRow;

class DressUI : public WardrobePage {
public:
    using WardrobePage::WardrobePage;
    void onShow();

private:
    void build() override;
    const DressSuitRow& suitOf(int group) const;
    std::string groupName(int group) override;
    std::string groupIcon(int group) override;
    void showRow(DisplayObject& cell, RowPlace place) override;
    void onRowTouched(RowPlace place, bool isOpenGroup) override;
    void refreshView();
    void showFight();

    Child<Image> dressname{this, "dressname"};
    Child<DisplayObject> dress{this, "dress"};  // the mark of the worn costume
    Child<Button> undress{this, "undress"};     // puts the costume on, in spite of the node's name

    std::vector<const DressSuitRow*> suits_;
    int selectId_ = 0;
    bool isOverview_ = true;
};
