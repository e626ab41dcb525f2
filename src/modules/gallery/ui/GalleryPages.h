/*
 * Declares the gallery window and the pages behind its tabs. The window names the pages in
 * getTabList(), and each page sets up its controls in build().
 */
#pragma once

#include "core/frames/TabFrame.h"
#include "core/ui/ListView.h"
#include "core/ui/RichText.h"
#include "core/ui/TableView.h"
#include "modules/gallery/Gallery.h"

class GalleryListPage : public Panel {
public:
    using Panel::Panel;
    /* Gives the table its row count; the callback that draws the rows comes from build(). */
    void onShow();

private:
    void build() override;
    Child<TableView> table{this, "table"};
    Child<ListView> list{this, "list"};
    Child<Button> btnAdd{this, "btnAdd"}, btnClear{this, "btnClear"};
};

class GalleryTextPage : public Panel {
public:
    using Panel::Panel;
    /* Empty because build() sets all the text, which needs no renewal. */
    void onShow() {}

private:
    void build() override;
    Child<RichText> text{this, "text"};
    Child<Label> tapped{this, "tapped"}, big{this, "big"};
    Child<Control> name{this, "name"};
};

class GalleryWindowUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;

private:
    std::vector<TabCnf> getTabList() override;
    std::string getUITitle() override { return "陈列馆"; }
};
