#pragma once

#include "core/ui/RichText.h"
#include "modules/dupPages/PageParts.h"
#include "modules/dupPages/waves/ExpDupPage.h"

// The dungeon window's page of the experience dungeon. Cards show its waves in blocks of five; a tap on the current
// block enters. Below are the gifts for passing a block the first time.
class DupExpUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void showReset();  // the reset button, if the VIP level allows it
    void refresh();

    void showBlocks();
    void showRules();
    void updateExpItem(Control& card, int number);
    void checkGuides();

    void showGifts();
    void onGiftTapped(const ExpWaveAward& gift, DisplayObject& box);
    void onGiftTaken(const Event::GetExpAwardSuccess& taken);
    void showPreview();
    void hidePreview();

    Child<Control> bg{this, "bg"}, dupList{this, "dupList"}, goods{this, "goods"}, grid{this, "goods/grid"};
    Child<Control> rules{this, "rules"};
    Child<Label> rulesHeading{this, "rules/heading"};
    Child<RichText> rulesText{this, "rules/text"};
    Child<ListView> awardList{this, "awardList"};
    Child<Label> awardTxt{this, "awardTip/awardTxt"}, resetNotic{this, "resetNotic"};
    Child<Label> historyMission{this, "historyMission"}, currentMission{this, "currentMission"};
    Child<Button> help{this, "help"}, sweep{this, "sweep"};  // sweep: the reset button

    Ref<ExpDupPage> dupPage_;
    std::vector<ExpWaveAward> gifts_;  // sorted by wave
    // The gift to which the list last scrolled automatically. It only scrolls again when another one is next.
    int scrolledTo_ = 0;
    int previewedWave_ = 0;  // the wave whose gift the bubble shows; 0: hidden
};
