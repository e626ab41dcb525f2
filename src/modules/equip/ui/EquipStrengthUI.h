#pragma once

#include "core/dialogs/AutomaticRun.h"
#include "core/ui/Button.h"
#include "modules/equip/ui/PiecePage.h"
#include "modules/item/ui/ItemGrid.h"

// Strengthens a worn piece: one attempt, or up to ten automatically. Each success adds a level.
class EquipStrengthUI : public PiecePage {
public:
    using PiecePage::PiecePage;
    void onShow(int position);  // 0: selects a piece that can be strengthened

private:
    void build() override;
    void onHide() override { stopAutoStrength(); }
    void forgetPreviousPiece() override;
    void pointForGuide();

    void showPiece() override;
    void showStars(int strength);
    void showValues(const BagUnit& piece, bool hasNext);
    void showCost(const BagUnit& piece);
    void updateTapMeaning();

    void doStrength();
    std::int64_t goldToBuy();
    bool warnOfGold(int text);
    void onRested();
    void onResult(bool isSuccess);
    void startAutoStrength();
    void stopAutoStrength();
    void showAuto();

    Child<Control> mid{this, "mid"}, stand{this, "mid/piece"}, stars{this, "mid/stars"}, attr{this, "attr"};
    Child<Button> btnSuit{this, "mid/btnSuit"};
    Child<Control> level{this, "attr/level"}, main{this, "attr/main"}, power{this, "attr/power"};
    Child<Label> lblRate{this, "attr/lblRate"};
    Child<Control> bottom{this, "bottom"}, info{this, "bottom/info"};
    Child<DisplayObject> maxTip{this, "bottom/maxTip"};
    Child<ItemGrid> material{this, "bottom/info/material"};
    Child<Label> lblMaterialCnt{this, "bottom/info/lblMaterialCnt"};
    Child<CheckBox> autobuy{this, "bottom/info/autobuy"};
    Child<Button> btnStrength{this, "bottom/info/btnStrength"}, btnAutoStrength{this, "bottom/info/btnAutoStrength"};
    Child<DisplayObject> idle{this, "bottom/info/btnAutoStrength/idle"};
    Child<DisplayObject> running{this, "bottom/info/btnAutoStrength/running"};

    int guidedPosition_ = 0;
    int triedPosition_ = 0;  // the piece of the attempt that was answered last
    AutomaticRun run_;
    int autoStrengthCnt_ = 0;         // attempts answered in this run
    std::int64_t announcedGold_ = 0;  // cost of an attempt, as last told to the player
    bool isResting_ = false;          // an attempt has just been made
    bool isTryWaiting_ = false;
};
