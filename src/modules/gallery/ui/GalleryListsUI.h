#pragma once
// The gallery's window of lists, pagers, rich text and layers of screens.

#include "core/frames/TabFrame.h"
#include "modules/gallery/Gallery.h"

class GalleryListsUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;

private:
    std::vector<TabCnf> getTabList() override;
    std::string getUITitle() override { return "列表与文字"; }
};

PageKind galleryRankPage();         // TableView
PageKind galleryAwardPage();        // ListView, fill()
PageKind galleryGroupPage();        // TableView2
PageKind galleryPagerPage();        // PageView, List
PageKind galleryScrollPage();       // ScrollView
PageKind galleryChatPage();         // RichText
PageKind galleryLayerPage();        // UIManager
void addGalleryLayers(UIManager&);  // adds the screens that the page opens

std::string sampleName(int number);  // always the same for a number
