#pragma once
// Dialogs and messages, a button for each.

#include "core/Kept.h"
#include "core/base/Motion.h"
#include "core/frames/TabFrame.h"
#include "core/frames/TracePanel.h"
#include "modules/gallery/Gallery.h"

class GalleryDialogsUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;

private:
    std::vector<TabCnf> getTabList() override;
    std::string getUITitle() override { return "对话与提示"; }
};

class GalleryTraceUI : public TracePanel {
public:
    using TracePanel::TracePanel;
    void onShow() { slide(true, Motion::none); }
};

namespace Event {
struct GalleryMail {};
}
struct GalleryMailbox : NewAtLogin {  // unread letters: the sample for a red dot
    int letters = 0;
};
