/*
 * Fills the slots below the portrait with the buffs whose row asks for an icon, in the order of
 * the player's buff list. A BuffRefresh redraws the slots and may let the new icon fly in from the
 * player, and a tap on a slot opens the full list. Once a second an expired revival wait is also
 * dropped here.
 */
#include "modules/battleScene/status/BuffSlots.h"

#include "core/ui/Flights.h"
#include "core/ui/Image.h"
#include "modules/battleScene/status/BuffUI.h"
#include "modules/master/Master.h"
#include "qkgame/model/SceneModel.h"

static void dropEndedReliveWait() {
    const BuffData* wait = master().buffs().getBuffInfoByBuffId(reliveWaitBuff);
    // An activeTime of 0 means no end, otherwise it is the end in server seconds. Both the
    // player's and the scene's record have to lose the buff.
    if (!wait || wait->activeTime == 0 || wait->activeTime > gameClock().getServerTime().seconds) return;
    master().buffs().removeBuff(reliveWaitBuff, ActorId(wait->attackerId));
    sceneModel().removeMainPlayerBuff(reliveWaitBuff);
}

static std::vector<const BuffRow*> buffsWithIcon() {
    std::vector<const BuffRow*> rows;
    for (const BuffData& buff : master().buffs().list()) {
        const BuffRow& row = getBuffConfig(buff.buffId);
        if (row.show == BUFF_SHOW_ICON) rows.push_back(&row);
    }
    return rows;
}

void BuffSlots::build() {
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        slots_[i] = &*portrait->find<Button>("buff" + std::to_string(i + 1));
        slots_[i]->adjustTouchBox(1, 6);
        slots_[i]->onClick = [] {
            if (!uiManager().isUIOpened(Screen::BuffUI)) uiManager().openUI(Screen::BuffUI);
        };
    }
    listen(&BuffSlots::onBuffRefresh);
    every(1, dropEndedReliveWait);
}

void BuffSlots::refresh() {
    std::vector<const BuffRow*> rows = buffsWithIcon();
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        slots_[i]->setVisible(i < rows.size());
        if (i < rows.size()) showBuffIcon(*slots_[i]->getChild<Control>("buff"), *rows[i]);
    }
}

void BuffSlots::onBuffRefresh(const Event::BuffRefresh& change) {
    refresh();
    if (change.added == 0) return;
    const BuffRow& row = getBuffConfig(change.added);
    // The new buff is taken to be the last one. With three icons it flies to index 2; a sixth has
    // no slot and doesn't fly.
    std::size_t count = buffsWithIcon().size();
    if (row.show == BUFF_SHOW_ICON && row.is_fly == 1 && count >= 1 && count <= slots_.size())
        flyIn(*slots_[count - 1]);
}

void BuffSlots::flyIn(Button& slot) {
    if (!flightLooks().mainPlayer) return;
    // An earlier flight must stop first, or it would go on moving the slot. The flight ends at
    // home(), so a broken-off one leaves no offset.
    slot.stopAllActions();
    slot.setPosition(portrait->convertToNodeSpace(flightLooks().mainPlayer()));
    slot.runAction(engine::moveTo(0.8f, slot.home()));
}
