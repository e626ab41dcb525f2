#include "modules/luomo/ui/LuoMoListUI.h"

#include "config/SkillRow.h"
#include "core/base/Shader.h"
#include "modules/master/SkillBook.h"

struct LuoMoListUI::Row : Bound {
    Child<Control> cell{this, "."}, condition{this, "condition"}, tips{this, "tips"};
    Child<DisplayObject> chosen{this, "chosen"};
    Child<Image> icon{this, "icon"};
    Child<Label> iconname{this, "iconname"}, lblTip{this, "condition/lblTip"}, mark{this, "tips/mark"};
    int art = 0;
};

void LuoMoListUI::build(const Control& page) {
    bind(page, "list");
    sprArrowUp->setAnchorPointInplace(0.5f, 0.5f);
    sprArrowUp->setRotation(180);
    tbList->on<Event::ScrollEvent>([this](const Event::ScrollEvent&) { refreshArrows(); });
}

// They tell that there are more arts that way, and in red of those with something to do.
void LuoMoListUI::refreshArrows() {
    constexpr Color waits{255, 110, 94}, plain{255, 255, 255};
    float height = tbList->getContentSize().height, shift = tbList->inner().getPositionY();
    bool above = false, below = false, worksAbove = false, worksBelow = false;
    for (const Ref<DisplayObject>& item : tbList->getItems()) {
        float middle = item->getBoundingBox().y + item->getBoundingBox().height / 2 + shift;
        bool hasWork = moduleInfo<LuoMoInfo>().hasWork(rowOf<Row>(*item).art);
        above |= middle > height;
        below |= middle < 0;
        worksAbove |= middle > height && hasWork;
        worksBelow |= middle < 0 && hasWork;
    }
    sprArrowUp->setVisible(above);
    sprArrowDown->setVisible(below);
    sprArrowUp->setColor(worksAbove ? waits : plain);
    sprArrowDown->setColor(worksBelow ? waits : plain);
}

void LuoMoListUI::show(int selected) {
    selected_ = selected;
    fill(*tbList, conf::neigong().rows(), [this](Row& row, const LuoMoRow& art, int) { showRow(row, art); },
         {.fade = 0.2f, .step = 0.04f, .slide = 60, .onDone = [this] { refreshArrows(); }});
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
    const LuoMoInfo& info = moduleInfo<LuoMoInfo>();
    LuoMoStatus status = info.getStatus(art.id);
    bool isWorn = status == ALREADY_GETED && LuoMoInfo::getLuoMoUsingIndex() == art.id;
    row.art = art.id;
    row.chosen->setVisible(art.id == selected_);
    row.icon->setSpriteFrameByName(getSkillRoundIconRes(art.skill));
    if (status == NO_CAN_GETED) row.icon->shader(Shader::SHADER_TYPE_GRAY);
    else row.icon->shader();
    row.iconname->setString(getSkillConfig(art.skill).name);
    row.iconname->setVisible(status != NO_CAN_GETED);
    row.condition->setVisible(status == NO_CAN_GETED);
    if (status == NO_CAN_GETED) row.lblTip->setString(info.getItemConditionStr(art.id));
    row.tips->setVisible(isWorn || status == CAN_GETED);
    row.mark->setString(lang(isWorn ? textWorn : textCanTake));
    commonUI().setRedDot(*row.cell, info.hasWork(art.id), -14, -12);
    onTap(*row.cell, [this, id = art.id] { choose_(id); });
}
