#pragma once

#include "core/frames/TracePanel.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "core/ui/Progress.h"
#include "modules/battleScene/boss/BossFightParts.h"
#include "protocol/BossProtocol.h"

// Replaces the list of quests on a boss's map: the boss's life and shield, the damage ranking, and the exit. Redrawn
// once a second, as the server may send updates far more often.
class BossFightPanel : public TracePanel {
public:
    static constexpr ScreenEntry entry = bossFightEntry("worldBoss/WorldBossDamageRankUISkin");
    using TracePanel::TracePanel;

    void setRankList(const std::vector<BossHurt>& ranking, int remainHP) { ranking_ = {ranking, remainHP}; }
    void setMyDamage(int share) { myDamage_ = share; }
    void setBossShield(const SC_WORLD_BOSS_BUFF& shield) { shield_ = shield; }
    void setClosing(std::int64_t closesAt);  // the server then moves all players out; 0: it doesn't
    virtual void onClose() = 0;              // leaves the map, which closes the panel

protected:
    void build() override;
    void showBoss(int title, int bossId, int level);  // also starts auto-fight
    void showAway();                                  // the boss's hours are over: no fight until it is back

    Child<Button> box{this, "panel/box"};
    Child<Label> txtElite{this, "panel/txtElite"};

private:
    struct Ranking {
        std::vector<BossHurt> list;
        int remainHP;  // 10000: full
    };
    void drawNews();
    void drawRanking(const Ranking& ranking);
    void showFallen(bool isFallen);
    void lightExit(bool isLit);
    void leaveWhenDone();

    Child<Label> lblTitle{this, "panel/lblTitle"}, txtbossname{this, "panel/txtbossname"};
    Child<Control> panicon{this, "panel/panicon"}, shield{this, "panel/shield"};
    BossShieldBox shieldBox_;
    Child<Image> bossicon{this, "panel/panicon/bossicon"};
    Child<Progress> damageprogress{this, "panel/damageprogress"};  // the boss's life left
    Child<Label> txtdamage{this, "panel/txtdamage"};
    Child<Label> txtmyhurt{this, "panel/txtmyhurt"};
    Child<DisplayObject> sprKill{this, "panel/sprKill"};
    Child<ListView> ranklist{this, "panel/ranklist"};
    Child<Button> help{this, "panel/help"}, close{this, "close"};
    Child<Label> txtExit{this, "txtExit"};  // the time until the player leaves

    bool isExitLit_ = false, hasMetBoss_ = false;
    void showClosing();

    bool isLeaving_ = false;  // the exit's own countdown runs
    std::int64_t closesAt_ = 0;

    // Updates that aren't drawn yet.
    std::optional<Ranking> ranking_;
    std::optional<int> myDamage_;
    std::optional<SC_WORLD_BOSS_BUFF> shield_;
};

// For world and elite bosses. Elite bosses add today's boxes, or the time until the boss is back.
class WorldBossDamageRankUI : public BossFightPanel {
public:
    using BossFightPanel::BossFightPanel;
    void onShow(int bossId);
    void setEliteBossData(const SC_ELITE_BOSS_INFO& info);
    void onClose() override;
};
