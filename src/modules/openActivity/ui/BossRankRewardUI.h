#pragma once

#include "core/base/Panel.h"
#include "core/net/Network.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "modules/openActivity/OpenActivityInfo.h"

// The guilds' hunt for world bosses: an award for each number of kills, and one more for the guild with the most kills.
class BossRankRewardUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

protected:
    virtual const BossHunt& hunt() const { return openActivityInfo().hunt; }
    virtual void requestRanking();
    virtual bool countsBeyond() const { return true; }  // rows show all kills, even more than they need

private:
    void build() override;
    void refresh();
    void showFirst();
    void goToBosses();

    Child<Label> toptime{this, "top/toptime"}, firstname{this, "rankfirst/firstname"};
    Child<Control> rankfirst{this, "rankfirst"};
    Child<Button> help{this, "help"}, openrank{this, "rankfirst/openrank"};
    Child<ListView> ranklist{this, "ranklist"};
};

// The hunt that begins anew each week, in the hall of activities.
class OperateWorldBossUI : public BossRankRewardUI {
public:
    using BossRankRewardUI::BossRankRewardUI;

private:
    const BossHunt& hunt() const override { return openActivityInfo().laterHunt; }
    void requestRanking() override { network().sendMsg(CS_OPERA_GET_KILLBOSS_RANK{}); }
    bool countsBeyond() const override { return false; }
};

// The guilds' ranking by kills.
class SubBossRankListUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const SC_GET_KILLBOSS_RANK& ranking);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    Child<ListView> rankList{this, "rankList"};
    Child<DisplayObject> noGuild{this, "noGuild"};
    Child<Control> own{this, "hasrank"};
};
