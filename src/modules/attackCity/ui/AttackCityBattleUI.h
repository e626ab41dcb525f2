#pragma once

#include "core/frames/TracePanel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "modules/item/ui/ItemGrid.h"
#include "protocol/AttackCityProtocol.h"

// Replaces the list of quests during a siege. Shows the player's score and next awards, and the tower to destroy or
// guard.
class AttackCityBattleUI : public TracePanel {
public:
    explicit AttackCityBattleUI(Skin skin) : TracePanel(std::move(skin), {"activeCom", "activeCom/hide", "trace"}) {}
    void onShow();

    void refreshMyTraceInfo(const SiegeTrace& trace);
    void updateMonsterTraceInfo();  // shows the stored target if it is new
    void onHookStart() { isHooking_ = true; }
    void onHookEnd() { isHooking_ = false; }
    // starts auto-fight at the target; traceOnly: an attacking player hits only the tower
    void onHeadClicked(bool traceOnly = false);

private:
    ItemCells cells() const { return cellsOf(*this, "activeCom/panTrace/grid"); }
    void build() override;
    void showTarget(const SC_ATTACK_CITY_TRACE_MONSTER_INFO& target);
    void pointToTarget();
    void showAwards(int grade);
    void playGain(bool isLast);
    void showTime();
    void goToMerchant();
    void askToLeave();
    void setOwnLinesVisible(bool on), setTargetLinesVisible(bool on);

    Child<Button> exit{this, "activeCom/exit"}, help{this, "activeCom/help"}, btnHead{this, "activeCom/btnHead"};
    Child<Image> imgHead{this, "activeCom/btnHead/imgHead"};
    Child<Button> btnExchange{this, "activeCom/btnExchange"};
    Child<Label> txtTime{this, "activeCom/exit/txtTime"};
    Child<Label> txtMySource{this, "activeCom/panTrace/txtMySource"};  // what the player can spend
    Child<Label> txtScoreGoal{this, "activeCom/panTrace/txtScoreGoal"};
    Child<Label> txtCurScore{this, "activeCom/panTrace/txtCurScore"};
    Child<Label> txtObjName{this, "activeCom/panTrace/txtObjName"};
    Child<Label> txtProgressNum{this, "activeCom/panTrace/txtProgressNum"};
    Child<DisplayObject> imgFinalAwardFlag{this, "activeCom/panTrace/imgFinalAwardFlag"};
    Child<DisplayObject> pbBg{this, "activeCom/panTrace/pbBg"};
    Child<Progress> hpPercent{this, "activeCom/panTrace/hpPercent"};

    std::optional<int> grade_;
    std::optional<Vec2> target_;
    int targetTid_ = 0, hookPoint_ = 0;
    bool traceOnly_ = false, isHooking_ = false;
};
