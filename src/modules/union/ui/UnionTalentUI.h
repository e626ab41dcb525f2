#pragma once

#include "config/UnionRow.h"
#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "core/ui/ScrollView.h"
#include "modules/union/UnionInfo.h"

#include <set>

// The tree of talents: beads, lit once they can be learnt, and lines between them.
class UnionTalentUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void makeBeads();
    void refreshTree();
    void drawLines();
    void drawLine(const TalentRow& talent, const RequiredTalent& step);
    void refreshPoints();
    void choose(int id);
    void chooseFurthest();
    void showChosen();
    void moveToChosen();
    void onUpgrade(const Event::UnionTalentUpgrade& answer);
    void askToReset();

    int gradeOf(int id) const;
    int spent() const;
    bool canBeLearnt(const TalentRow& talent) const;  // also if it has been learnt

    Child<ScrollView> talentView{this, "talentView"};
    Child<Control> models{this, "models"}, picture{this, "bottom/Icon/picture"};
    // `rest` shows the points already spent
    Child<Label> rest{this, "rest"}, Tips{this, "bottom/Tips"}, level{this, "bottom/level/level"};
    Child<Label> skillName{this, "bottom/state1/name/skillName"};
    Child<Control> state1{this, "bottom/state1"}, state2{this, "bottom/state2"};
    Child<RichText> attBefore{this, "bottom/state1/before/attBefore"}, attAfter{this, "bottom/state1/after/attAfter"};
    Child<RichText> att{this, "bottom/state2/effect/att"}, condition1{this, "bottom/state2/condition/condition1"};
    Child<RichText> condition2{this, "bottom/state2/condition/condition2"}, cost{this, "bottom/cost"};
    Child<Button> btnUpgrade{this, "bottom/btnUpgrade"}, btnReset{this, "bottom/btnReset"}, Icon{this, "bottom/Icon"};

    std::map<int, Ref<Control>> beads_;
    Ref<Control> lines_;
    std::set<std::pair<int, int>> litLines_;  // each line as the two talents that it connects
    std::set<int> learnable_;
    bool isDrawn_ = false;  // true: changes are animated
    int chosen_ = 0;
    bool isChosenByPlayer_ = false;
};
