#pragma once

#include "core/ui/Button.h"
#include "modules/equip/ui/PiecePage.h"
#include "modules/item/ui/ItemGrid.h"

struct EquipStepRow;

// Upgrades a worn piece to the next one, which is shown beside it. If the worn piece has no steps, tells where to get
// one that has some.
class EquipStepUI : public PiecePage {
public:
    using PiecePage::PiecePage;
    void onShow();

private:
    enum class State { NORMAL, MAX, NO_STEPS };
    void build() override;
    void forgetPreviousPiece() override {
        attr1->setVisible(false);
        attr2->setVisible(false);
    }
    void showPiece() override;
    void layoutUI(State state);
    void showValues(const BagUnit& worn, const std::optional<BagUnit>& next);
    void showMaterials(const EquipStepRow& row);
    void showSource();
    std::optional<BagUnit> nextPiece() const;
    void onStepped(const Event::EquipStepCallbackEvent& done);

    Child<Control> mid{this, "mid"}, equipCur{this, "mid/equipCur"}, equipNext{this, "mid/equipNext"};
    Child<DisplayObject> arrow{this, "mid/arrow"}, bestTips{this, "bottom/bestTips"};
    Child<Control> attr{this, "attr"}, attr1{this, "attr/attr1"}, attr2{this, "attr/attr2"};
    // levelLimited: for a piece without steps
    Child<Control> material{this, "bottom/material"}, levelLimited{this, "bottom/levelLimited"};
    Child<ItemGrid> materials[2]{{this, "bottom/material/material1"}, {this, "bottom/material/material2"}};
    Child<Label> counts[2]{{this, "bottom/material/lblMaterialCnt1"}, {this, "bottom/material/lblMaterialCnt2"}};
    Child<Label> lblStepTips{this, "lblStepTips"}, title{this, "bottom/material/title"};
    Child<Label> lblGetTitle{this, "bottom/levelLimited/lblGetTitle"};
    Child<Label> rtLblGetTips{this, "bottom/levelLimited/rtLblGetTips"};
    Child<Button> btnStep{this, "bottom/btnStep"}, btnLink{this, "bottom/levelLimited/btnLink"};
};
