/*
 * Declares the title page, which adds a title picture and two buttons to the common wardrobe page.
 */
#pragma once

#include "core/ui/Image.h"
#include "modules/unused/charWindows/pages/WardrobePage.h"

class TitleUI : public WardrobePage {
public:
    using WardrobePage::WardrobePage;
    void onShow();

private:
    void build() override;
    std::string groupName(int group) override;
    void showRow(DisplayObject& cell, RowPlace place) override;
    void onRowTouched(RowPlace place, bool isOpenGroup) override;
    void refreshView();
    void askToWear(bool wanted);

    Child<Image> title{this, "title"};
    /* refreshView() shows undress for the worn title, dress for another owned one, and neither
       otherwise. */
    Child<Button> dress{this, "dress"}, undress{this, "undress"};

    int selectId_ = 0;
};
