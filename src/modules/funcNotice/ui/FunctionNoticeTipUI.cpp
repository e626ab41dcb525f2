/*
 * Fills a tip about a function: its picture or model, name, description, power, attribute gains
 * and opening condition. onShow() looks up the row, gives it to showModel() and the id to
 * showTexts(), and then sets up a watch whose callback calls onShow() again or closes the panel.
 * No row is stored between calls; each step reads the kept FuncNoticeInfo afresh.
 */
#include "modules/funcNotice/ui/FunctionNoticeTipUI.h"

#include "config/FigureRow.h"
#include "core/Kept.h"
#include "core/dialogs/ValidWhileSame.h"
#include "core/ui/EffectAnimation.h"
#include "core/utils/Lang.h"
#include "modules/funcNotice/ui/Showcase.h"
#include "modules/public/Public.h"

void FunctionNoticeTipUI::build() {
    // showTexts() writes the power through fight_, so it has to exist before the first onShow().
    fight_ = createFightEffect(*txtFightPower);
    btnClose->onClick = [this] { closeUI(); };
}

void FunctionNoticeTipUI::onPanelOpen() { ui->anchorToLeftTop(); }  // beside the preview

void FunctionNoticeTipUI::onShow(float posX, std::optional<int> functionId) {
    const FuncNoticeInfo& info = kept<FuncNoticeInfo>();
    int shown = functionId.value_or(info.functionId);
    // Counted from home(), not from the current position, so that a repeated onShow() with the
    // same posX doesn't move the panel further.
    ui->setPositionX(ui->home().x + posX);
    // showModel() only adds children. Without this, a refresh would put the new model on top of
    // the old one.
    effect->removeAllChildren();
    if (const FunctionNoticeRow* row = info.getResInfo(shown)) showModel(*row);
    showTexts(shown);
    // Captures the optional rather than `shown`. With none, the next function is looked up again,
    // so a step from function 5 to 6 changes the pair even if both have the same condition text.
    auto watched = [functionId] {
        const FuncNoticeInfo& now = kept<FuncNoticeInfo>();
        return std::pair(functionId.value_or(now.functionId), now.getFuncOpenCond(functionId));
    };
    closeOnceChanged(*this, watched, [this, posX, functionId] {
        if (kept<FuncNoticeInfo>().getResInfo(functionId)) onShow(posX, functionId);
        else closeUI();  // all functions are open
    });
}

void FunctionNoticeTipUI::showModel(const FunctionNoticeRow& row) {
    // function_icon is the number of a picture here, but the id of an effect in the last branch,
    // which takes every other res_type.
    if (row.res_type == NOTICE_PICTURE) Showcase::addPicture(*effect, row.function_icon);
    else if (row.res_type == NOTICE_MODEL) showFigure(row);
    else Showcase::addModel(*effect, "effectnode", row.function_icon)->playAnimation(Loop::yes);
}

// Plays the figure's entrance first, if it has one.
void FunctionNoticeTipUI::showFigure(const FunctionNoticeRow& row) {
    const FigureRow& figure = conf::figure(row.show1).at(row.show2);
    Vec2 addedOffset{figure.show_add_offset_x.value_or(0), figure.show_add_offset_y.value_or(0)};
    auto still = Showcase::addModel(*effect, "stillModel", figure.show_id, figure.show_add_id.value_or(0), addedOffset);
    still->playAnimation(Loop::yes);
    if (figure.show_id2.value_or(0) <= 0) return;
    // The looping model is already in place and merely hidden, so the callback only has to swap
    // the two.
    still->setVisible(false);
    auto entrance = Showcase::addModel(*effect, "actModel", *figure.show_id2);
    entrance->playAnimation(Loop::no, [still = still.get(), entrance = entrance.get()] {
        entrance->setVisible(false);
        still->setVisible(true);
    });
}

void FunctionNoticeTipUI::showTexts(int functionId) {
    constexpr int secondPet = 9, pet = 7;  // they share a description
    const FuncNoticeInfo& info = kept<FuncNoticeInfo>();
    const FunctionNoticeRow* row = info.getResInfo(functionId);
    // Only the description, power and attributes are shared: 9 reads those of 7, but keeps its own
    // name and opening condition.
    int described = functionId == secondPet ? pet : functionId;
    const FunctionNoticeTipRow* tip = info.getTipInfo(described);
    const FuncOpenShowRow* show = tip ? conf::funcopen_show().find(tip->module_id) : nullptr;
    bool addsPower = tip && tip->fight > 0;
    power->setVisible(addsPower);
    if (addsPower) fight_.setString(tip->fight);
    std::string gains;
    for (const FuncNoticeInfo::Attribute& gain : info.getFuncIncreaseAtt(described)) {
        gains += (gains.empty() ? "" : "  ") + gain.name + Public::getAttVal(gain.attId, gain.val);
    }
    attributes->setString(gains);
    txtDec->setString(tip ? lang(tip->des) : "");
    txtDec->setPositionY(txtDec->home().y + (addsPower ? 0 : 20));
    txtname->setString(row ? row->module_name : show ? show->module_name : " ");
    txtOpen->setString(info.getFuncOpenCond(functionId));
}
