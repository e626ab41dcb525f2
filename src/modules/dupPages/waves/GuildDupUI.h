#pragma once

#include "modules/dupPages/PageParts.h"
#include "modules/dupPages/waves/ExpDupPage.h"

// The lobby of the guild's dungeon: cards with its waves in blocks of five, the guild's best player with a button to
// cheer for him, and today's gifts. The more members have passed a block, the more tiers of its gift can be taken.
class GuildDupUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void refresh();

    void updateDupInfo();
    void updateDupItem(Control& card, int number);
    void updateAward();
    void updateLastPlayerInfo();  // the best player

    Child<Control> bg{this, "bg"}, guildDupList{this, "guildDupList"};
    Child<ListView> awardList{this, "awardList"};
    Child<DisplayObject> arrowLeft{this, "arrowLeft"}, arrowRight{this, "arrowRight"};
    Child<Control> passInfo{this, "passInfo"};
    Child<Label> topName{this, "passInfo/name"}, topPasses{this, "passInfo/passInfo"};
    Child<Label> buffName{this, "passInfo/buffName"}, cheerNumInfo{this, "passInfo/cheerNumInfo"};
    Child<Label> passNum{this, "passInfo/infoGroup/passNum"};
    Child<Image> playeravater{this, "passInfo/playerIcon/playeravater"};
    Child<Button> cheer{this, "passInfo/cheer"}, getAwardOneKey{this, "getAwardOneKey"}, sweep{this, "sweep"};
    Ref<ExpDupPage> dupPage_;
    int scrolledTo_ = 0;  // the gift that the list last scrolled to
};

// The awards of each tier of a block's gift, and how many members have passed the block.
class GuildDupAwardTips : public Panel {
public:
    using Panel::Panel;
    void onShow(const std::vector<GuildWaveAward>& tiers);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

private:
    void build() override;

    Child<Control> root4{this, "root4"}, reward{this, "root4/reward"};
    Child<Label> awardTitle{this, "root4/awardTitle"}, todayPassNum{this, "root4/todayPassNum"};
    Child<Button> confirm{this, "root4/confirm"};
};
