/*
 * Declares the progress page and four frames, which differ from their base classes only in the
 * pages, and in one case the title, that they return. The page's Child members are tied to nodes
 * by the names given, so those names must match the skin.
 */
#pragma once
// The frames and widgets for which Gallery and GalleryListsUI have no room.

#include "core/frames/FrameOfOpenActivity.h"
#include "core/frames/TabFrame.h"
#include "core/frames/WindowUI.h"
#include "core/ui/Progress.h"
#include "modules/gallery/Gallery.h"

class GalleryBarPage : public Panel {
public:
    using Panel::Panel;
    // A step of zero leaves the percentage as it is but still sends it to the bars.
    void onShow() { change(0); }

private:
    void build() override;
    void change(double by);
    Child<Progress> dial{this, "dial"}, health{this, "health"}, anger{this, "anger"}, energy{this, "energy"};
    Child<Button> btnLess{this, "btnLess"}, btnMore{this, "btnMore"};
    Child<Control> clip{this, "clip"}, mask{this, "mask"}, shades{this, "shades"};
    // Stays within 0 to 100, since change is the only method that writes it. Showing the page
    // again does not reset it.
    double percent_ = 65;
};

class GalleryWindowUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;

private:
    std::vector<TabCnf> getTabList() override;
    std::string getUITitle() override { return "陈列馆"; }
};

class GalleryBigUI : public FrameBigTabUI {
public:
    using FrameBigTabUI::FrameBigTabUI;

private:
    std::vector<TabCnf> getTabList() override;
};

class GallerySingleUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};

class GalleryWeekUI : public FrameOfOpenActivity {
public:
    using FrameOfOpenActivity::FrameOfOpenActivity;

private:
    std::vector<TabInfo> getTabInfos() override;
};
