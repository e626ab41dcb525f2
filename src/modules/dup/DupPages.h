#pragma once
// How a kind's page gets into the dungeon window, which has its tab, red dot and "double" mark ready. In the list of
// what a feature adds:
//     dupPages().add(DupType::EXP, pageKind<DupExpUI>("dup/DupExpUISkin"));
// The page is a Panel with onShow() and onHide(), laid out as `page` behind=FrameSmallTabUISkin. A kind whose page
// nobody has added has no tab. The window itself is a TabFrame: uiManager().opened<DupUI>(), of ui/DupUI.h.

#include "config/DupRow.h"
#include "core/frames/PageHost.h"

class DupPages {
public:
    void add(DupType kind, PageKind page) { pages_[kind] = std::move(page); }
    const PageKind* find(DupType kind) const { return pages_.contains(kind) ? &pages_.at(kind) : nullptr; }

private:
    std::map<DupType, PageKind> pages_;
};

DupPages& dupPages();
