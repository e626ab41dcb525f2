/*
 * Declares the leaderboard window, which gives its title and tabs to the frame.
 */
#pragma once

#include "core/frames/TabFrame.h"
#include "modules/rank/Rank.h"

// All tabs share one page.
class RankMainUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;

private:
    std::vector<TabCnf> getTabList() override;
    std::string getUITitle() override;
};
