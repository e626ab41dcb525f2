#pragma once

#include "core/frames/TabFrame.h"
#include "protocol/Ids.h"

// The window about another player: a tab for his character, and one for each of seven growth lines. It requests the
// data itself, and its pages ignore data about others.
class PlayerInfoUI : public FrameBigTabUI {
public:
    using FrameBigTabUI::FrameBigTabUI;
    void onShow(PlayerId playerId);

    static PlayerId inspectedPlayer(const Panel& page);
    // connects the page's buttons "addfriend" and "contrast"
    static void bindOperations(const Panel& page, Control& buttons);
    static void showOperations(const Panel& page, Control& buttons);

private:
    void build() override;
    std::vector<TabCnf> getTabList() override;
    void refreshBg(const TabCnf& tab) override;
    void refreshTabBar();

    PlayerId playerId_{};
    bool hasBg_ = false;
};
