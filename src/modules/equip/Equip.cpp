/*
 * Decides which forge pages may open, which of them show a red dot, and what can be improved with
 * the bag's present contents. COMPONENT_LIST ties a page to its function, its entry and its check;
 * isPageRed evaluates these, and notifyPageRed sends the result as an event. The checks for a
 * single place are spread over the worn pieces by anyWorn. Results are computed afresh from the
 * bag, the tables and kept<EquipInfo>(), so someone must call the notify functions after a change.
 */
#include "modules/equip/Equip.h"

#include "config/EquipTables.h"
#include "core/Kept.h"
#include "core/utils/SharedTexts.h"
#include "modules/equip/Compose.h"
#include "modules/equip/EquipInfo.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/Gate.h"
#include "modules/item/EquipDetails.h"
#include "modules/item/Item.h"
#include "modules/item/Stones.h"
#include "modules/master/Bag.h"

namespace EquipInterface {

// ---- the window

static const EquipDefine::ForgePage* forgePageOf(const std::string& pageName) {
    return findIn(EquipDefine::COMPONENT_LIST, pageName, &EquipDefine::ForgePage::pageName);
}

static Gate gateOf(const std::string& pageName) {
    // An empty or unknown name has no page. The gate then uses the strengthening function and the
    // general entry of the forge.
    const EquipDefine::ForgePage* page = forgePageOf(pageName);
    return Gate()
        .func(page ? page->funcId : EQUIP_STRENGTH)
        .entry(page ? page->entryId : ENTRY_EQUIP, texts::functionClosedForNow);
}

bool openEquipUI(const std::string& pageName, std::optional<int> chosen) {
    return gateOf(pageName).checkOrSay() && uiManager().openUI(Screen::EquipUI, pageName, chosen);
}

bool checkCanOpen(const std::string& pageName) { return gateOf(pageName).ok(); }

// ---- red dots

bool isPageRed(const std::string& pageName) {
    const EquipDefine::ForgePage* page = forgePageOf(pageName);
    // The function is tested before hasWork, so a closed page doesn't search the bag.
    return page && FuncOpen::checkSysFuncOpen(page->funcId) && page->hasWork();
}

void notifyPageRed(const std::string& pageName) {
    eventBus().dispatch(Event::EquipUIRedEvent{pageName, isPageRed(pageName)});
}

void notifyEquipRedPointUpdate() {
    for (const EquipDefine::ForgePage& page : EquipDefine::COMPONENT_LIST) notifyPageRed(page.pageName);
}

// ---- what can be done now

static bool anyWorn(bool (*passes)(int pos)) {
    // The key of a worn item is its place, which is what the checks take.
    return std::ranges::any_of(Bag::getBagByType(BagType::EQUIP),
                               [passes](const auto& worn) { return passes(worn.first); });
}

StrengthConsume getRoleEquipStrengthConsume(int strength) {
    // Keeps the row within 1 to 200: strength 0 reads row 1, and strength 200 reads row 200 again.
    // The result therefore doesn't show that a piece is at its maximum; callers must compare the
    // strength themselves.
    int next = std::clamp(strength, 0, EquipDefine::MAX_ROLE_EQUIP_STRENGTH - 1) + 1;
    const EquipStrengthRow& row = conf::equip_strength_data().at(next);
    std::int64_t inBag = Bag::getCntByItemTId(row.item_id);
    // prob counts hundredths of a percent: 8550 gives 85.5.
    return {row.prob / 100.0, row.item_id, row.num, inBag, inBag >= row.num};
}

static bool canStrengthenBelow(int pos, int limit) {
    const BagUnit* piece = Bag::getItemByPos(BagType::EQUIP, pos);
    // The limit has to be tested here, because the cost of a piece at the maximum can still be
    // sufficient.
    return piece && piece->strength < limit && getRoleEquipStrengthConsume(piece->strength).sufficient;
}

bool checkEquipCanStrengthByPos(int pos) { return canStrengthenBelow(pos, EquipDefine::MAX_ROLE_EQUIP_STRENGTH); }

bool CanAnyEquipStrengthUp() {
    // A piece of strength 49 can light the dot, one of 50 can't, though checkEquipCanStrengthByPos
    // may still be true for it.
    return anyWorn([](int pos) { return canStrengthenBelow(pos, EquipDefine::MAX_ROLE_EQUIP_STRENGTH_RED); });
}

bool CanAnyEquipStoneUp() {
    return anyWorn([](int pos) { return Item::checkEquipStone(pos).any; });
}

bool checkEquipRefine(int pos) {
    const BagUnit* piece = Bag::getItemByPos(BagType::EQUIP, pos);
    // An empty place ends the loop at once and gives false.
    for (int slot = 1; piece && slot <= EquipDefine::REFINE_SLOTS; ++slot) {
        if (kept<EquipInfo>().getRefineSlot(*piece, slot).canRefine()) return true;
    }
    return false;
}

bool checkAnyItemCanRefine() { return anyWorn(checkEquipRefine); }

bool checkEquipCanStepByPos(int pos) {
    const BagUnit* piece = Bag::getItemByPos(BagType::EQUIP, pos);
    const EquipStepRow* row = piece ? conf::equip_step_cfg().find(piece->itemTId) : nullptr;
    // A piece without a row, or whose row lists no materials, has no step to take. The bag's
    // materials matter only after that.
    return row && !row->material_list.empty() && Item::getRoleEquipStepConsume(piece->itemTId) == true;
}

bool checkAnyItemCanStepUp() { return anyWorn(checkEquipCanStepByPos); }

bool checkAnyOtherItemCompose() {
    return std::ranges::any_of(conf::item_compose_cfg().rows(), [](const ItemComposeRow& row) {
        // maxComposable also respects what the player still needs, so enough material alone
        // doesn't light the dot.
        return Compose::maxComposable(EquipDefine::ComposeItemType::ITEM, row.id) > 0;
    });
}

bool isPlainRune(int itemTId) {
    constexpr int green = 1, blue = 2;
    int color = Item::getItemColor(itemTId);
    return color == green || color == blue;
}

bool checkAnyItemCanMelt() {
    // Counts entries of the rune list, whatever amount an entry holds. 19 plain ones give false,
    // 20 give true.
    auto plain = std::ranges::count_if(Bag::getRuneItems(), isPlainRune, &BagUnit::itemTId);
    return plain >= EquipDefine::MAX_MELTING_ITEM_COUNT_TO_NOTICE;
}

// The table itself defines the end: at step 7, the furnace is at its highest step if there is no
// row 8.
bool checkIsMaxStep() { return !conf::smelt().find(std::int64_t(kept<EquipInfo>().meltingInfo.step) + 1); }

// ---- values

std::int64_t getMeltingExp(int itemTId) {
    const MeltingItemRow* row = conf::melting_item().find(itemTId);
    return row ? row->value : 0;
}

std::int64_t getAllEquipPower() {
    std::int64_t sum = 0;
    // A partial sum would look like a loss of power to listeners, so one missing detail holds back
    // the event. With nothing worn, the sum counts as whole and 0 is sent.
    bool isWhole = true;
    for (const auto& [pos, piece] : Bag::getBagByType(BagType::EQUIP)) {
        if (const EquipDetail* detail = Item::getRoleEquipCache(piece)) sum += detail->power;
        else isWhole = false;
    }
    if (isWhole) eventBus().dispatch(Event::UpdateEquipTotalFight{sum});
    return sum;
}

}
