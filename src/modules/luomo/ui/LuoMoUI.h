#pragma once

#include "core/ui/FightNumber.h"
#include "core/ui/RichText.h"
#include "modules/luomo/ui/LuoMoListUI.h"
#include "modules/luomo/ui/LuoMoZhuling.h"

// The inner arts: a list, and the selected art's figure and attributes. Also a tab of the older character window.
class LuoMoUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    void switchZhulingView(bool on);  // true: the chart of practised levels instead of the figure

private:
    void build() override;
    void onHide() override;
    void refreshSelect(int art);
    void refreshLuomoModel();
    void refreshGetBtnState();
    void refreshRoleAttribute();
    void refreshSkill();
    void takeOrWear();
    void recharge();
    void checkNewGuide();
    bool isWorn() const { return LuoMoInfo::getLuoMoUsingIndex() == selectIndex_; }

    Child<Control> mid{this, "mid"}, model{this, "mid/model"}, tip{this, "mid/tip"}, notGet{this, "mid/notGet"};
    Child<Image> title{this, "mid/title"};
    Child<Label> lblGetTip{this, "mid/tip/lblGetTip"};
    // btnShow learns the art, puts it on or takes it off
    Child<Button> btnShow{this, "mid/btnShow"}, btnZhuling{this, "mid/btnZhuling"}, btnVip{this, "mid/btnVip"};
    Child<Control> right{this, "right"}, attribute{this, "right/attribute"};
    Child<Label> lblPower{this, "right/power/lblPower"}, lblSkillName{this, "right/skill/lblSkillName"},
        lblSkillTitle2{this, "right/skill/lblSkillTitle2"};
    Child<Image> skillIcon{this, "right/skill/skillicon/icon"};
    Child<RichText> rtSkillInfo{this, "right/skill/rtSkillInfo"};

    int selectIndex_ = 0;
    std::vector<std::int64_t> shownValues_;  // of the selected art, to show how much they rise
    FightEffect power_;
    LuoMoListUI tbListUI_{[this](int art) { refreshSelect(art); }};
    LuoMoZhuling zhulingUI_{*this};
};
