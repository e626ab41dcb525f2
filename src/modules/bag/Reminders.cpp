/*
 * Opens pop-ups about items in the bag: those that expired or soon will, those worth using, and
 * blueprints for worn pieces. BagReminders holds what was already shown; followBag() matches its
 * list of expiring piles to the bag, and checkLimitTimeItemFastUse() then compares the time left
 * with that of its previous call, so it has to be called repeatedly. A blueprint's offer blocks
 * further ones until its entry is 0 again. Opening the bag triggers the page for discarding and
 * the offers of useful items.
 */
#include "modules/bag/Reminders.h"

#include "config/EquipRow.h"
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/Client.h"
#include "modules/bag/BagDefine.h"
#include "modules/bag/BagWindow.h"
#include "modules/bag/FastUse.h"
#include "modules/bag/UseCheck.h"
#include "modules/funcNotice/FuncNotice.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/Gate.h"
#include "modules/master/Bag.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/mount/LineEquip.h"
#include "modules/rune/Rune.h"
#include "platform/engine/Store.h"

#include <ctime>

static constexpr const char* DB_KEY_DISCARD = "DonotRemindDiscard";
static constexpr std::int64_t warningsAt[] = {3600, 600, -1};  // seconds before an item expires; -1: after it

void Bag::openBagUI() {
    if (!Gate().entry(ENTRY_BAG).checkOrSay()) return;
    uiManager().openUI(Screen::BagUI, "");
    std::vector<std::int64_t> expired = getExpireItemId();
    if (!checkDiscardRemind() && !expired.empty()) uiManager().openUI(Screen::BagDiscardUI, expired);
    checkHasFastUseItem();
}

// ---- items that have expired or will soon

// A key for today: the server, the account and the device's date.
static std::string todayHere() {
    std::time_t now = gameClock().deviceTime().seconds;
    std::tm local{};
    localtime_r(&now, &local);
    char date[16];
    std::strftime(date, sizeof date, "%Y%m%d", &local);
    return std::to_string(master().login().serverId) + master().login().account + date;
}

// Stores today's key instead of a flag, so the choice lapses by itself when the date changes and
// doesn't carry over to another account or server. "false" can't match a key, because a key ends
// with the date.
void Bag::setDiscardRemind(bool offForToday) {
    store().setString(DB_KEY_DISCARD, offForToday ? todayHere() : "false");
    store().flush();
}

bool Bag::checkDiscardRemind() { return store().getString(DB_KEY_DISCARD) == todayHere(); }

static std::int64_t secondsLeftOf(const BagUnit& unit) { return unit.expTime - gameClock().getServerTime().seconds; }

void BagReminders::followBag() {
    // Entries go when their pile has left the bag or no longer expires. Otherwise the list would
    // keep growing during a session.
    std::erase_if(secondsLeft, [](const auto& known) {
        const BagUnit* unit = Bag::getBagUnitByItemId(known.first);
        return !unit || unit->expTime <= 0;
    });
    for (const auto& [pos, unit] : Bag::getBagByType(BagType::BAG)) {
        // try_emplace leaves known piles alone, so their last checked value survives. A new pile
        // starts one second higher, so that a mark reached right now still counts: 600 left is
        // stored as 601, and 600 <= 600 < 601 holds. A pile that arrives with 500 left has missed
        // that mark and is first announced at -1.
        if (unit.expTime > 0) secondsLeft.try_emplace(unit.itemId, secondsLeftOf(unit) + 1);
    }
}

void Bag::checkLimitTimeItemFastUse() {
    for (auto& [itemId, known] : kept<BagReminders>().secondsLeft) {
        const BagUnit* unit = getBagUnitByItemId(itemId);
        if (!unit) continue;
        std::int64_t left = secondsLeftOf(*unit), before = std::exchange(known, left);
        // The lower end is included and the upper one isn't, so a mark counts once: going from 601
        // to 600 passes 600, going from 600 to 599 doesn't. After a long pause, say from 4000 to
        // 300, two marks are passed, but any_of() opens just one window.
        auto isPassed = [&](std::int64_t mark) { return left <= mark && mark < before; };
        if (std::ranges::any_of(warningsAt, isPassed)) uiManager().openUI(Screen::LimitItemFastUseUI, *unit);
    }
}

// ---- items that are worth using

void Bag::checkHasFastUseItem() {
    std::vector<BagUnit> offer;
    bool hasRune = false;
    for (const auto& [pos, unit] : getBagByType(BagType::BAG)) {
        const ItemRow& item = Item::getItemConfig(unit.itemTId);
        bool worthIt = false;
        if (Item::isGrowthLineEquip(item)) {
            worthIt = Mount::hasMountEquipUse(item.id);
        } else if (Item::isRune(item) && !hasRune) {
            // The first rune worth wearing closes this branch for the rest of the loop, so that
            // several runes don't compete in one offer. It counts only if the RUNE function is
            // open.
            worthIt = hasRune = RuneInterface::isWorthWearing(unit) && FuncOpen::checkSysFuncOpen(RUNE);
        } else if (Item::isRoleEquip(item)) {
            worthIt = Bag::checkItemCanFastUse(item.id);
        } else {
            // A gift box needs free space, because its contents go into the bag.
            worthIt = item.fastuse > 0 && (item.type != GIFT_BOX || getRemainCapacity() > 0);
        }
        // Declined items are remembered by template, so declining one pile silences the others of
        // its kind too.
        if (worthIt && !kept<BagReminders>().declined.contains(item.id)) offer.push_back(unit);
    }
    openFastUseUI(offer);
}

void Bag::checkLvUpDan() {
    if (const BagUnit* pill = getItemByItemTId(BagDefine::ROLE_LV_UP_DAN_ID)) openFastUseUI({*pill});
}

// While the pop-up waits for the end of a fight, the player may use the blueprint himself.
static bool canUpgrade(int wornPos, int wornTid, std::int64_t blueprintId) {
    const BagUnit* worn = Bag::getItemByPos(BagType::EQUIP, wornPos);
    // The template is compared as well as the place: once the piece has been upgraded or exchanged
    // for another kind, the offer no longer applies.
    return worn && worn->itemTId == wornTid && Bag::getBagUnitByItemId(blueprintId);
}

// If the blueprint wasn't used, no answer from the server will end its offer.
static void onBlueprintPopUpClosed(std::int64_t blueprintId, bool isUsed) {
    BagReminders& reminders = kept<BagReminders>();
    reminders.isBlueprintShown = false;
    // The comparison of ids keeps a late callback from clearing the offer of another pile.
    if (!isUsed && reminders.offeredBlueprint == blueprintId) reminders.offeredBlueprint = 0;
}

// One pop-up at a time, because a closing pop-up uses its blueprint. The next one comes with a later change of the bag.
void Bag::checkMapItem() {
    // This is a reference, so the assignment below records the offer in BagReminders, and later
    // calls return at once until it is 0 again.
    std::int64_t& offered = kept<BagReminders>().offeredBlueprint;
    if (offered != 0) return;
    for (const auto& [pos, worn] : getBagByType(BagType::EQUIP)) {
        const EquipBlueprintRow* blueprint = conf::equip_step_data().find(worn.itemTId);
        // Two lookups: the worn template leads to the blueprint's item, and that item to the
        // equipment it yields. Pieces without either row are passed over.
        const BlueprintResultRow* result = blueprint ? conf::equip_change_drawing().find(blueprint->item_id) : nullptr;
        if (!result || getCntByItemTId(blueprint->item_id) <= 0) continue;
        offered = getItemByItemTId(blueprint->item_id)->itemId;
        kept<BagReminders>().isBlueprintShown = true;
        // The place, the template and the pile's id are copied, because the pop-up may call this
        // after the loop and its references are gone.
        auto isUsable = [at = pos, tid = worn.itemTId, itemId = offered] { return canUpgrade(at, tid, itemId); };
        return FuncNotice::openFunctionNoticeFinishUI(
            {.showId = result->equip_id,
             .isNewEquip = true,
             .gainItemId = offered,
             .callback = [isUsable, itemId = offered] { onBlueprintPopUpClosed(itemId, isUsable()); },
             .isStillNew = isUsable});
    }
}
