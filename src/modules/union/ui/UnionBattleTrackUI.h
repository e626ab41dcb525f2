#pragma once

#include "core/base/Motion.h"
#include "core/frames/TracePanel.h"
#include "core/ui/Fill.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "core/ui/RichText.h"
#include "core/ui/TableView.h"
#include "modules/union/UnionDefine.h"

// Redrawn once a second at most, however many packets arrive in a fight.
class CityView : public Bound {
public:
    void refresh();
    void refreshSoon(Panel& panel);

protected:
    virtual void draw() = 0;

private:
    WeakRef<TimerRecord> pending_;
};

// The boss of a free city, and the faction that will get the city.
class UnionBattleBossTrackUI : public CityView {
public:
    void build();

private:
    void draw() override;
    void showShares();

    Child<Label> txtbossname{this, "panel/bg/panBoss/txtbossname"};
    Child<Control> panicon{this, "panel/bg/panBoss/panicon"}, bossicon{this, "panel/bg/panBoss/panicon/bossicon"};
    Child<Progress> damageprogress{this, "panel/bg/panBoss/panicon/damageprogress"};
    Child<Label> txtdamage{this, "panel/bg/panBoss/panicon/txtdamage"};
    Child<Label> noAffiliation{this, "panel/bg/panBoss/affiliation/noAffiliation"};
    Child<Label> affiliation{this, "panel/bg/panBoss/affiliation/affiliation"};
    Child<Label> unionname{this, "panel/bg/panBoss/affiliation/unionname"};
    Child<Label> headRank{this, "panel/bg/panBoss/rankhead/txtrank"},
        headName{this, "panel/bg/panBoss/rankhead/txtname"};
    Child<Label> headDamage{this, "panel/bg/panBoss/rankhead/txtdamage"};
    Child<Control> item1{this, "panel/bg/panBoss/rankGroup/item1"}, item2{this, "panel/bg/panBoss/rankGroup/item2"};
    Child<Label> txtmyhurttitle{this, "panel/bg/panBoss/txtmyhurttitle"}, txtmyhurt{this, "panel/bg/panBoss/txtmyhurt"};
    Child<DisplayObject> sprKill{this, "panel/bg/panBoss/sprKill"};
    Child<Button> help{this, "panel/bg/panBoss/help"}, box{this, "panel/bg/panBoss/box"};
    int bossTId_ = 0;  // the boss whose portrait is shown
};

// The banners of a city, with a button to walk to each.
class UnionBattleFlagTrackUI : public CityView {
public:
    void build();

private:
    void draw() override;

    Child<Label> lblCityName{this, "panel/bg/panFlag/lblCityName"};
    Child<TableView> tbList{this, "panel/bg/panFlag/tbList"};
    Child<Button> btnGift{this, "panel/bg/panFlag/btnGift"}, btnHelp{this, "panel/bg/panFlag/btnHelp"};
};

// The map of the land, and the player's score in this war.
class UnionBattleMapTrackUI : public Bound {
public:
    void build();
    void refreshMapInfo();
    void refreshPlayerInfo();

private:
    Child<RichText> rtKillInfo{this, "panel/bg/panMap/bottom/rtKillInfo"},
        rtFlagInfo{this, "panel/bg/panMap/bottom/rtFlagInfo"};
    Child<Label> lblDes1{this, "panel/bg/panMap/bottom/lblDes1"}, lblDes2{this, "panel/bg/panMap/bottom/lblDes2"};
    Child<Label> lblMySorce{this, "panel/bg/panMap/bottom/lblMySorce"};
    Child<Button> btnRank{this, "panel/bg/panMap/bottom/btnRank"};
    Child<Control> minimap{this, "panel/bg/panMap/minimap"}, land{this, "panel/bg/panMap/minimap/land"};
    Child<DisplayObject> myPos{this, "panel/bg/panMap/minimap/myPos"};
    Child<Label> lblTips{this, "panel/bg/panMap/minimap/lblTips"};
};

// Replaces the list of quests during the war: the remaining time, the current city or the whole land, and buttons to
// the tasks and to an attacking boss.
class UnionBattleTrackUI : public TracePanel {
public:
    using TracePanel::TracePanel;
    void onShow();
    DisplayObject* taskButton() const { return unionTask.get(); }

private:
    void build() override;
    void onSlide(Motion how) override;

    void chooseViews();
    Union::BattleView viewOfCity() const;
    void showView(Union::BattleView view);
    void refreshView();
    void refreshBar();
    void onCityData(Union::BattleView changed);  // new data of the boss or the banners
    void refreshTime();
    void checkGuide();

    UnionBattleBossTrackUI boss_;
    UnionBattleFlagTrackUI flag_;
    UnionBattleMapTrackUI map_;
    Union::BattleView curSelectViewIndex_ = Union::UNION_BATTLE_VIEW_MAP,
                      rightBarViewIndex_ = Union::UNION_BATTLE_VIEW_NONE;

    Child<Control> singleBar{this, "panel/bar/singleBar"}, doubleBar{this, "panel/bar/doubleBar"};
    Child<Label> lblBarName{this, "panel/bar/singleBar/lblBarName"};
    Child<Button> btnHelp{this, "panel/bar/singleBar/btnHelp"};
    Child<Button> btnLeftBar{this, "panel/bar/doubleBar/btnLeftBar"},
        btnRightBar{this, "panel/bar/doubleBar/btnRightBar"};
    Child<Control> panMap{this, "panel/bg/panMap"}, panBoss{this, "panel/bg/panBoss"},
        panFlag{this, "panel/bg/panFlag"};
    Child<Button> btnQuit{this, "btnQuit"}, unionTask{this, "unionTask"}, bossAttack{this, "bossAttack"};
    Child<Label> lblTime{this, "btnQuit/lblTime"}, taskTime{this, "unionTask/time"},
        attackTime{this, "bossAttack/time"};
};
