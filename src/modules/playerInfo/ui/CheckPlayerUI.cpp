/*
 * Shows the inspected player's figure, name, worn pieces, attributes and fight value. The window
 * sends the request, not this page: onShow draws at once if PlayerInfo already holds the right
 * player, and otherwise the page stays hidden until an event brings the data.
 */
#include "modules/playerInfo/ui/CheckPlayerUI.h"

#include "modules/friend/FriendInterface.h"
#include "modules/item/Tips.h"
#include "modules/playerInfo/PlayerInfo.h"
#include "modules/playerInfo/ui/PlayerInfoUI.h"

void CheckPlayerUI::build() {
    isClickThrough = true;
    fight_ = createFightEffect(*fightlabel, {.center = true, .fire = false, .scrolls = false});
    figure_ = mid->add(createFigurePortrait());
    figure_->moveToCenter();
    // The callback reads level_ at the tap, so it gets the value from the latest RefreshView.
    worn_.build(*bottom, [this](const BagUnit& piece) {
        Item::showEquipTip({.unit = piece, .bagType = BagType::EQUIP, .isWear = true, .level = level_});
    });
    PlayerInfoUI::bindOperations(*this, *operateatt);
}

void CheckPlayerUI::onShow() {
    // Must come before RefreshView, which takes a hidden `bottom` as the sign to fade the parts
    // in.
    for (Control* part : {mid.get(), right.get(), bottom.get()}) part->setVisible(false);
    RefreshView();
    listen<Event::PlayerCheckInfo, Event::FriendAdd, Event::FriendRemove>(&CheckPlayerUI::RefreshView);
}

void CheckPlayerUI::RefreshView() {
    const OtherPlayerData& who = kept<PlayerInfo>().character;
    if (who.playerId != PlayerInfoUI::inspectedPlayer(*this)) return;
    // Read before the loop, as the fade makes `bottom` visible and showEquip needs the same
    // answer.
    bool fadesIn = !bottom->isVisible();  // an update doesn't fade in again
    for (Control* part : {mid.get(), right.get(), bottom.get()}) {
        if (fadesIn) runLoadEffect(*part, 1);
    }
    level_ = int(who.level);
    figure_->updateFigure(who.dressId, who.arms, who.wing);
    fight_.setString(who.fight);
    worn_.showName(who);
    worn_.showEquip(who.equipList, fadesIn);
    showBaseAtt(*baseatt, who);
    showSpecialAtt(*specialatt, who);
    PlayerInfoUI::showOperations(*this, *operateatt);
}
