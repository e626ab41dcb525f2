#pragma once
// The pages of the dungeon window. The window has each kind's tab, red dot and "double" mark; a feature adds the page:
//     dupPages().add(DupType::EXP, pageKind<DupExpUI>("dup/DupExpUISkin"));
// The page is a Panel with onShow() and onHide(). Its `screen` line in the layout has behind=FrameSmallTabUISkin. A
// kind without a page has no tab. The window is a TabFrame: uiManager().opened<DupUI>(), of ui/DupUI.h.

#include "config/DupRow.h"
#include "core/frames/PageHost.h"

class DupPages {
public:
    void add(DupType kind, PageKind page) { pages_[kind] = std::move(page); }
    const PageKind* find(DupType kind) const { return findIn(pages_, kind); }

private:
    std::map<DupType, PageKind> pages_;
};

DupPages& dupPages();
