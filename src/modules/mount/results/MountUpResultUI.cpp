/*
 * Fills the result window in onShow and undoes its side effects when it closes. Two flags carry
 * what onShow learned to the later calls: one marks a result of the sword pool, after which the
 * button asks the server to calculate the attributes anew, the other a pause of the power pop-ups.
 */
#include "modules/mount/results/MountUpResultUI.h"

#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "modules/funcOpen/FunctionShow.h"
#include "modules/item/Tips.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/power/Power.h"

struct MountUpResultUI::Row : Bound {
    Child<Label> name{this, "attType"}, value{this, "attValue"};
};

void MountUpResultUI::onShow(const ResultShowParams& params) {
    uiManager().closeUI(Screen::ItemTipUI);
    celebrate(params);
    isOfSwordPool_ = params.funcId == SWORD_POOL;
    if (isOfSwordPool_) namebg->setVisible(false);

    std::size_t place = 0;
    // With a single reward, place is already 1 at the second cell, which is then hidden and gets
    // an empty award.
    for (ItemGrid* cell : {item1.get(), item2.get()}) {
        cell->setVisible(place < params.rewards.size());
        cell->show(cell->isVisible() ? params.rewards[place++] : Award{});
    }
    itemscon->setVisible(!params.attList && !params.rewards.empty());
    attList->setVisible(params.attList.has_value());
    if (!params.attList) return;
    heading->setString(params.heading);
    showsAttributes_ = true;
    Power::setIsPowerPause(true);
    fill(*tbList, *params.attList, [](Row& row, const ResultAttribute& attribute, int) {
        row.name->setString(attribute.attType);
        row.value->setString(attribute.attValue);
    });
}

void MountUpResultUI::onButton() {
    constexpr int textInBag = 50007;
    flyToBag({item1.get(), item2.get()});
    say(textInBag);
    CelebrationUI::onButton();
    if (isOfSwordPool_) network().sendMsg(CS_CALC_ATTR{});
}

void MountUpResultUI::onHide() {
    constexpr int inFront = 250;
    Panel* notice = uiManager().getOpenedUI(Screen::FunctionNoticeFinishUI);
    if (isOfSwordPool_ && notice) {
        notice->setZOrder(inFront);
        uiManager().updateZOrder();
    }
    // Only a window that set the pause lifts it, and only once. The update is dispatched after
    // that, when the pause no longer holds.
    if (!showsAttributes_) return;
    showsAttributes_ = false;
    Power::setIsPowerPause(false);
    eventBus().dispatch(Event::PlayerDataUpdate{});
}
