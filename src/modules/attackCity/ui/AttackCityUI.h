/*
 * Declares the siege's main window and ties its parts to their paths in the skin. Each show method
 * redraws one part from the shared siege data, so they can be called again whenever that data
 * changes. The window itself remembers only what its posts display.
 */
#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "modules/attackCity/AttackCity.h"
#include "modules/attackCity/AttackCityInfo.h"
#include "modules/item/ui/ItemGrid.h"

// Enough for the Ref in Post; the .cpp includes the full type.
class FigurePortrait;

// The siege's window: the guilds on both sides, the three posts, the daily award, and the way into the battle.
class AttackCityUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    // What showPost() keeps for one panel between its calls, so that the figure can be used again.
    struct Post : Bound {
        Child<Control> panModel{this, "panModel"};
        Child<Label> txtName{this, "panTitle/txtName"};
        Child<RichText> txtGain1{this, "txtGain1"}, txtGain2{this, "txtGain2"};
        Ref<FigurePortrait> figure;
        // Empty before the first drawing, PlayerId::None once a vacant post has been drawn. The
        // two must stay distinct, or showPost() would take a new panel for a finished one.
        std::optional<PlayerId> shownPlayer;
    };

    void build() override;
    void refresh();
    // Runs every second while the window is shown, so costly work here belongs behind a check for
    // changes, as in showPost().
    void showHolder();
    void showPost(Control& panel, AttackCityDefine::Job job);
    void showAwards();
    void showDailyAward();
    void showAttacker();
    void showBattleTime();
    void showApplyButton();
    void onAwardTaken(const Event::AttackCityDailyAwardGeted& news);

    Child<Control> bg{this, "bg"}, panBg{this, "bg/panBg"}, panDefendGuildName{this, "panDefendGuildName"};
    Child<Label> txtCaptureGuildName{this, "panDefendGuildName/txtCaptureGuildName"};
    Child<Label> txtAsisitGuildName{this, "panDefendGuildName/txtAsisitGuildName"};
    Child<Control> panCastellan{this, "panCastellan"}, panGeneral{this, "panDefend/inner/panGeneral"};
    Child<Control> panArmyAdviser{this, "panDefend/inner/panArmyAdviser"};
    Child<Button> defendLeague{this, "panDefend/inner/league"};
    Child<Button> appointGeneral{this, "panDefend/inner/panGeneral/appoint"};
    Child<Button> appointAdviser{this, "panDefend/inner/panArmyAdviser/appoint"};

    // showAttacker() never shows these two together, and hides both when the player may enter the
    // battle.
    Child<Control> attackerInfo{this, "attackerInfo"}, panApplyAtt{this, "panApplyAtt"};
    Child<Label> attGuildName{this, "attackerInfo/attGuildName"}, assistGuildName{this, "attackerInfo/assistGuildName"};
    Child<Label> nextAttTime{this, "attackerInfo/nextAttTime"}, nextAtt{this, "panApplyAtt/nextAtt"};
    Child<Button> attackLeague{this, "attackerInfo/league"}, applyAtt{this, "panApplyAtt/applyAtt"};
    Child<Button> attackCity{this, "attackCity"}, help{this, "help"};

    // Filled from the configuration on each showing; the items also fly from these two grids to
    // the bag when the award is taken.
    Child<ItemGrid> day1{this, "panDailyAward/grid1"}, day2{this, "panDailyAward/grid2"};
    Child<Button> getDailyAward{this, "panDailyAward/getDailyAward"};
    Child<DisplayObject> panGeted{this, "panDailyAward/panGeted"};
    Child<ItemGrid> att1{this, "panAttAward/grid1"}, att2{this, "panAttAward/grid2"};
    Child<ItemGrid> att3{this, "panAttAward/grid3"}, att4{this, "panAttAward/grid4"};
};
