/*
 * Declares the page of the story dungeons, with the dungeon list and the sweep's awards and
 * button; onShow subscribes to updates, and refresh redraws both parts from the stored info.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/Helpers.h"
#include "protocol/DupProtocol.h"

class DupStoryUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void refresh();
    void showDungeons(const std::vector<StoryDup>& dungeons);
    void showSweep(const SC_DUP_STORY_INFO& story);
    void checkPoolGuide();

    Child<ListView> dupList{this, "dupList"}, awardList{this, "awardList"};
    Child<Control> sweepAward{this, "sweepAward"};
    Child<Label> awardTXt{this, "sweepAward/awardTXt"}, resetNotic{this, "resetNotic"};
    Child<Button> sweep{this, "sweep"};
};
