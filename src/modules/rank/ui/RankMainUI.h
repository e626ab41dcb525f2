#pragma once

#include "core/frames/TabFrame.h"
#include "modules/rank/Rank.h"

// The window of the leaderboards: a tab for each that the player may see, over one page.
class RankMainUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;

private:
    std::vector<TabCnf> getTabList() override;
    std::string getUITitle() override;
};
