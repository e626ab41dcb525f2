/*
 * Declares the page for one MountType, which is kept in type_ and decides which rows the strip
 * offers. The selection is a pointer to a configuration row, and the methods compare rows by
 * address, so they must all come from the same table. Whether that row is active is looked up
 * through entry() on demand instead of being stored.
 */
#pragma once

#include "config/IllusionRow.h"
#include "core/ui/FightNumber.h"
#include "core/ui/Helpers.h"
#include "modules/illusion/IllusionInfo.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/mount/ui/FigureSwipe.h"
#include "modules/mount/ui/LineModel.h"

// The illusions of one growth line. An active one can be shown instead of the line's own figure.
class IllusionUI : public Panel {
public:
    using Panel::Panel;
    void onShow(MountType type);

private:
    struct Portrait;
    struct Attribute;
    void build() override;
    void onHide() override;

    void refreshStrip();
    // A null row stands for an empty cell.
    void showPortrait(Portrait& portrait, const IllusionRow* row);
    void onInfoListUpdate();
    void refreshPortraits();
    void updateArrows();
    void scrollStrip(int by);

    void select(const IllusionRow& row);
    void selectByPlayer(const IllusionRow& row);
    // by is 1 for the following illusion and -1 for the previous one. It counts as the player's
    // choice, so it clears autoSelect_.
    void selectNext(int by);
    void letSwipe();
    void showFigure(const IllusionRow& row);
    void removeFigure();
    void slideBack();  // if there is no further illusion on that side
    void askForDetail();
    void updateFigureState();
    void updateDetail();
    void updateStars();
    void updateAttributes(const IllusionDetail& detail);

    void updatePromote();
    void showMaterial(const std::vector<EquipMaterial>& materials, bool isEnough);
    // Requires a selection, as does showStepNeeded.
    int bigStepNeeded() const;
    void showStepNeeded();
    void sayWhyNot();
    void promote();

    std::vector<const IllusionRow*> rows() const { return IllusionInfo::illusionsOf(type_); }
    // The pointer is asked for anew in each method rather than kept, so a changed list is picked
    // up at the next call.
    const IllusionEntry* entry() const;  // of the selected illusion; nullptr: it isn't active

    Child<Control> stage{this, "mid/model"}, figurePlace{this, "mid/model/bodynode"};
    Child<Image> mountname{this, "mid/mountname"};
    Child<Button> huanxing{this, "mid/huanxing"};  // "wear"; yihuanxing: "worn"
    Child<Control> yihuanxing{this, "mid/yihuanxing"}, starInfo{this, "mid/starInfo"};
    Child<ListView> itemList{this, "bottom/itemList"};
    Child<Button> turnLeft{this, "bottom/turnLeft"}, turnRight{this, "bottom/turnRight"};
    Child<Label> fight{this, "fight/fight"}, addFight{this, "fight/addFight"};
    Child<DisplayObject> fightArrow{this, "fight/qk.img.rise01"};
    Child<ListView> attrList{this, "property/attrList"};
    Child<Control> skill{this, "skill"};
    Child<Label> heading{this, "promote/heading"};
    Child<Control> upgrade{this, "promote/upgrade"}, max{this, "promote/max"};
    Child<ItemGrid> material{this, "promote/upgrade/material"};
    Child<Label> need{this, "promote/upgrade/need"}, need2{this, "promote/upgrade/need2"};
    Child<Button> btnPromote{this, "promote/upgrade/btnPromote"};

    MountType type_ = TYPE_ZQ;
    // Null before the first selection and after onHide.
    const IllusionRow* selected_ = nullptr;
    bool autoSelect_ = false;  // the next packet may select another illusion
    FightEffect power_;
    // Empty if the selected row has no figure data, in which case swiping is off.
    Ref<LineModel> figure_;
    bool isAppearing_ = false;  // the figure, which can't be dragged then
    FigureSwipe swipe_;
};
