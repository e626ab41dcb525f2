// What the player does with a thing in his bag: use it, or throw it away.

#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Helpers.h"
#include "modules/bag/Bag.h"
#include "modules/bag/LineEquip.h"
#include "modules/camp/Camp.h"
#include "modules/dress/Dress.h"
#include "modules/funcOpen/Gate.h"
#include "modules/item/GainWays.h"
#include "modules/item/Item.h"
#include "modules/master/Master.h"
#include "modules/mount/MountLogic.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textExpired = 212, textNoGuild = 21076, textCannotDiscard = 207;
static constexpr int textReallyUse = 84606, textReallyUseTitle = 84608, textYes = 12453, textNo = 12454;
static constexpr int textReallyDiscard = 239, textDiscard = 238, textConfirm = 12468, textCancel = 931;
static constexpr std::int64_t discardQuestionTag = 11102;

// An empty place takes the piece at once. Else it is the line's page that exchanges pieces, or refines the worn one.
static void useLineEquip(const BagUnit& unit, const ItemRow& item) {
    if (!Gate().entry(ENTRY_MOUNT_EQUIP_STEP).ask()) return;
    const BagUnit* worn = Bag::getWornInPlaceOf(item);
    Item::Usable usable = Item::checkItemCanUse(unit, unit.cnt);
    if (!worn) {
        if (usable) Bag::useItem(unit, usable.count);
    } else if (usable && usable.wearState != MOUNT_EQUIP_STATE::CAN_REFINE) {
        Bag::openLineOf(item);
    } else {
        Bag::openRefiningOf(item);
    }
}

void Bag::useItemById(std::int64_t itemId) {
    const BagUnit* found = getBagUnitByItemId(itemId);
    if (!found) return;
    const BagUnit unit = *found;
    const ItemRow& item = Item::getItemConfig(unit.itemTId);
    if (Item::isLineEquip(item) && item.uicode != 0) return useLineEquip(unit, item);
    if (item.uicode != 0 && useCodes().has(item.uicode)) {
        if (checkCanSkip(unit)) useCodes().open(item.uicode, unit);
        return;
    }

    Item::Usable usable = Item::checkItemCanUse(unit, unit.cnt);
    if (!usable) return;
    if (Item::isLineEquip(item)) openLineOf(item);
    else if (item.id == ITEM_CHANGE_CAMP) Camp::showChangeCampTip(itemId);
    else useItem(unit, usable.count);
}

bool Bag::checkCanSkip(const BagUnit& unit) {
    const ItemRow& item = Item::getItemConfig(unit.itemTId);
    Gate gate;
    if (item.funcid != 0) gate.func(SYSFUNCDEFINE(item.funcid));
    gate.when([&] { return !isExpired(unit); }, textExpired);
    gate.when([&] { return !isGuildItem(item.id) || master().attributes().guildId != GuildId::None; }, textNoGuild);
    return gate.ask();
}

void Bag::useItem(const BagUnit& unit, std::int64_t usableCount) {
    const ItemRow& item = Item::getItemConfig(unit.itemTId);
    if (Item::isLineEquip(item)) {
        return network().sendMsg(
            CS_BAG_DRAG{BagType::BAG, unit.pos, ItemType2BagType(item.type).value(), item.subtype});
    }
    auto useOne = [itemId = unit.itemId, itemTId = item.id] {
        if (Dress::owns(itemTId)) Dress::openDressPage();
        else network().sendMsg(CS_USE_BY_ID{itemId, 1});
    };
    if (item.useall == 1) {
        uiManager().openUI(Screen::BagUseUI, unit.itemId, usableCount);
    } else if (item.needqurey == 1) {
        int ownQuestion = directStepUpQuestion(item.id);
        showTips({.text = ownQuestion ? lang(ownQuestion) : richLang(textReallyUse, item.name),
                  .title = lang(textReallyUseTitle),
                  .key = "UseItemQurey",
                  .confirm = useOne,
                  .yes = lang(textYes),
                  .no = lang(textNo)});
    } else {
        useOne();
    }
}

void Bag::discardItemById(std::int64_t itemId, Call<void()> onSent) {
    const BagUnit* unit = getBagUnitByItemId(itemId);
    if (!unit) return;
    const ItemRow& item = Item::getItemConfig(unit->itemTId);
    if (item.destroyable == 0) return say(textCannotDiscard);
    auto discard = [itemId, onSent] {
        network().sendMsg(CS_BAG_DELETE{BagType::BAG, itemId});
        onSent();
    };
    showTips({.text = richLang(textReallyDiscard, Item::colorName(item.id, item.name), unit->cnt),
              .title = lang(textDiscard),
              .key = "DiscardItem",
              .confirm = discard,
              .yes = lang(textConfirm),
              .no = lang(textCancel),
              .tag = discardQuestionTag});
}

void Bag::closeDiscardQuestion() {
    if (openTipsTag() == discardQuestionTag) closeTips();
}
