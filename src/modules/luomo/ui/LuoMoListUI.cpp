/*
 * Fills the list of arts and keeps its rows up to date. show() builds the rows, while select() and
 * refresh() redraw those already there; both ways end in showRow(), which asks luoMoInfo() for the
 * status each time.
 */
#include "modules/luomo/ui/LuoMoListUI.h"

#include "config/SkillRow.h"
#include "core/base/Shader.h"
#include "modules/master/SkillBook.h"

struct LuoMoListUI::Row : Bound {
    Child<Control> cell{this, "."}, condition{this, "condition"}, tips{this, "tips"};
    Child<DisplayObject> chosen{this, "chosen"};
    Child<Image> icon{this, "icon"};
    Child<Label> iconname{this, "iconname"}, lblTip{this, "condition/lblTip"}, mark{this, "tips/mark"};
    // 0 until showRow() has filled the row. refresh() passes over such a row, because at() needs
    // the number of a real art.
    int art = 0;
};

void LuoMoListUI::show(int selected) {
    // Set before the rows are filled, since showRow() compares each art with it.
    selected_ = selected;
    fill(*tbList, conf::neigong().rows(), [this](Row& row, const LuoMoRow& art, int) { showRow(row, art); },
         {.fade = 0.2f, .step = 0.04f, .slide = 60});
}

void LuoMoListUI::select(int art) {
    selected_ = art;
    refresh();
}

void LuoMoListUI::refresh() {
    for (const Ref<DisplayObject>& item : tbList->getItems()) {
        Row& row = rowOf<Row>(*item);
        if (row.art) showRow(row, conf::neigong().at(row.art));
    }
}

void LuoMoListUI::showRow(Row& row, const LuoMoRow& art) {
    constexpr int textCanTake = 50138002, textWorn = 50138003;
    const LuoMoInfo& info = luoMoInfo();
    LuoMoStatus status = info.getStatus(art.id);
    bool isWorn = status == ALREADY_GETED && LuoMoInfo::getLuoMoUsingIndex() == art.id;
    row.art = art.id;
    row.chosen->setVisible(art.id == selected_);
    row.icon->setSpriteFrameByName(getSkillRoundIconRes(art.skill));
    // Rows are redrawn in place, so the grey has to be removed again once the art comes within
    // reach.
    if (status == NO_CAN_GETED) row.icon->shader(Shader::SHADER_TYPE_GRAY);
    else row.icon->shader();
    row.iconname->setString(getSkillConfig(art.skill).name);
    row.iconname->setVisible(status != NO_CAN_GETED);
    row.condition->setVisible(status == NO_CAN_GETED);
    if (status == NO_CAN_GETED) row.lblTip->setString(info.getItemConditionStr(art.id));
    row.tips->setVisible(isWorn || status == CAN_GETED);
    row.mark->setString(lang(isWorn ? textWorn : textCanTake));
    commonUI().setRedDot(*row.cell, info.hasWork(art.id), -14, -12);
    // The number is captured by value because the tap comes long after this call.
    onTap(*row.cell, [this, id = art.id] { choose_(id); });
}
