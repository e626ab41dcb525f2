/*
 * Declares the guild home's beast panel and a small award popup. Updates from outside enter the
 * panel through updateBossDamageList() and updateBossShieldHP(), which only store something;
 * drawNews() takes it out again on a timer, so neither call touches a control. The ranking itself
 * stays in guildInfo(), while the shield's numbers are held here until drawn.
 */
#pragma once

#include "core/frames/TracePanel.h"
#include "core/ui/ListView.h"
#include "modules/battleScene/boss/BossFightParts.h"
#include "modules/guild/GuildInfo.h"

// Replaces the quests in the guild home. Starts auto-fight at a beast, unless the player has stopped it.
class GuildBossFightUI : public TracePanel {
public:
    explicit GuildBossFightUI(Skin skin) : TracePanel(std::move(skin), {"pan", "pan/btnHide", "btnTaskzoomhide"}) {}
    void onShow();

    // The server may send updates many times a second; they are drawn together.
    void updateBossDamageList() { hasNewRanking_ = true; }
    // A newer pair overwrites one that hasn't been drawn yet, so only the latest shield reaches
    // the screen.
    void updateBossShieldHP(std::int64_t maxHp, std::int64_t hp) { newShield_ = {maxHp, hp}; }

private:
    void build() override;
    void refresh();
    void leaveForAbsentPlayer();
    void showCalling();
    void showFight();
    void showLife(double percent);
    void drawNews();
    void drawRanking();

    Child<Button> btnHelp{this, "pan/btnHelp"}, btnClose{this, "btnClose"};

    // normal and rank are the two views, of which refresh() shows exactly one.
    Child<Control> normal{this, "pan/guildstation/normal"}, awardList{this, "pan/guildstation/normal/awardList"};
    Child<Label> rtBossInfo{this, "pan/guildstation/normal/rtBossInfo"};
    Child<Label> lblCallAwardTitle{this, "pan/guildstation/normal/lblCallAwardTitle"};
    Child<Label> lblCallInfo{this, "pan/guildstation/normal/lblCallInfo"};
    Child<Button> btnCallboss{this, "pan/guildstation/normal/btnCallboss"};

    Child<Control> rank{this, "pan/guildstation/rank"}, bossInfo{this, "pan/guildstation/rank/bossInfo"};
    Child<Image> head{this, "pan/guildstation/rank/bossInfo/head"};
    Child<Button> btnGif{this, "pan/guildstation/rank/btnGif"};
    Child<Label> lblBossname{this, "pan/guildstation/rank/lblBossname"};
    Child<Label> lblHpValue{this, "pan/guildstation/rank/lblHpValue"};
    Child<Label> rtHurtValue{this, "pan/guildstation/rank/rtHurtValue"};
    Child<Progress> pgHp{this, "pan/guildstation/rank/pgHp"};
    Child<Control> shield{this, "pan/guildstation/rank/shield"};
    Child<ListView> rankList{this, "pan/guildstation/rank/rankList"};
    BossShieldBox shieldBox_;

    // Says only that guildInfo() has a new ranking; drawNews() clears it before drawing.
    bool hasNewRanking_ = false;
    struct Shield {
        std::int64_t max, left;
    };
    // Empty means there is nothing to draw, which differs from a shield of 0, a value that must
    // still be shown.
    std::optional<Shield> newShield_;
};

class GuildBossAwardTips : public Panel {
public:
    using Panel::Panel;
    void onShow(int bossId);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

private:
    void build() override;
    Child<Control> awardTips{this, "awardTips"}, killAwardIcon{this, "awardTips/killAwardIcon"};
    Child<Label> bossName{this, "awardTips/bossName"}, bossDesc{this, "awardTips/bossDesc"};
};
