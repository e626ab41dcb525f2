#pragma once

#include "core/ui/Button.h"
#include "core/ui/ListView.h"
#include "core/ui/Progress.h"
#include "modules/mount/equipment/PiecePanels.h"

#include <set>

class MountEquipUI;

// The page of the equipment window where the worn piece gets strength from other pieces, which may be of any line.
class StrengthPage : public Bound {
public:
    explicit StrengthPage(MountEquipUI& window) : window_(window) {}
    void build();
    void refreshEquipStrengthUI();
    void refreshPanels();
    void onResult(Granted result);
    void actProgress(double seconds);                  // call it once per frame
    void resetProgressTimer();                         // ends the animation, and forgets the request and the selection
    bool isBusy() const { return sent_.has_value(); }  // from the request to the end of the bar's animation
    ItemGrid& mainIcon() { return *rowOf<PieceHolder>(*equip).icon; }

    Child<Control> root{this, "equipStrength"};

private:
    struct Cell;
    struct Strengthening {
        int itemTId, level;
        double exp;         // the experience within that level
        std::int64_t gain;  // the new experience, limited to what the piece can take
        double gainToShow;
        bool isRunning = false;
    };

    const LinePieceView& piece() const;
    void refreshEquipMaterial();
    void toggle(std::int64_t itemId);
    void selectAll(bool all);
    void showSelection();
    void showExp(double exp, double withMaterial, std::int64_t need);
    void askForStrength();
    void startRun();

    MountEquipUI& window_;
    Child<Control> equip{this, "equipStrength/equip"}, singleInfo{this, "equipStrength/equipInfoCur"};
    Child<Control> beforeInfo{this, "equipStrength/equipInfoBefore"}, afterInfo{this, "equipStrength/equipInfoAfter"};
    Child<RichText> rtTipsInfo{this, "equipStrength/rtTipsInfo"};
    Child<Button> btnUp{this, "equipStrength/btnUp"};
    Child<Control> layPg{this, "equipStrength/layPg"}, material{this, "equipStrength/material"};
    Child<Progress> progress{this, "equipStrength/layPg/strengthExpProgress"};
    Child<Progress> progressPre{this, "equipStrength/layPg/progressPre"};
    Child<Label> lblStrengthExp{this, "equipStrength/layPg/lblStrengthExp"};
    Child<Label> lblEquipUpTitle{this, "equipStrength/layPg/lblEquipUpTitle"};
    Child<RichText> rtTitle{this, "equipStrength/material/rtTitle"};
    Child<CheckBox> selectedAll{this, "equipStrength/material/selectedAll"};
    Child<ListView> lvMaterialList{this, "equipStrength/material/lvMaterialList"};

    std::vector<BagUnit> pieces_;
    std::set<std::int64_t> selection_;
    std::optional<Strengthening> sent_;
};
