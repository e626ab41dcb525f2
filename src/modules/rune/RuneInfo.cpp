/*
 * Keeps the client's copy of the rune slots and decides which runes in the bag are worth wearing.
 * Slots come in through setSlot and are read back as slots or as bag units, so that worn runes and
 * those in the bag go through the same scoring. refreshRedState delays findBetterRunes, which
 * fills isRed; checkRedPoint just reads those bits. Throughout, the subtype of a rune's item row
 * is the slot position it belongs to.
 */
#include "modules/rune/RuneInfo.h"

#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "config/RuneRow.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/Gate.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/rune/RuneDefine.h"

static RuneInfo& runes() { return kept<RuneInfo>(); }

// Numbers the slots from 1, so the slot at index i has position i + 1 even while it is empty.
RuneInfo::RuneInfo() {
    int pos = 0;
    for (RuneSlot& slot : runeData) slot.pos = ++pos;
}

void RuneInfo::setSlot(const RuneSlot& slot) {
    if (!RuneDefine::isSlot(slot.pos)) return;
    // A rune without an item row is dropped and the slot becomes an empty one with its position,
    // so id 0 is enough to recognize an empty slot.
    RuneSlot& own = runeData[std::size_t(slot.pos - 1)] = slot;
    if (!conf::item_data().find(own.id)) own = {.pos = slot.pos};
}

const RuneSlot* RuneInterface::getSlotByPos(int pos) {
    return RuneDefine::isSlot(pos) ? &runes().runeData[std::size_t(pos - 1)] : nullptr;
}

BagUnit RuneInterface::getRuneUnitByPos(int pos) {
    const RuneSlot* slot = getSlotByPos(pos);
    // An unknown position gives the same picture as an empty slot: a unit without an item.
    if (!slot) return {.cnt = 1};
    BagUnit unit{.itemTId = slot->id, .pos = slot->pos, .cnt = 1, .isBind = slot->bind, .rune = slot->att};
    if (const ItemRow* item = conf::item_data().find(slot->id)) {
        unit.strength = item->strength_lv;
        unit.step = item->step;
    }
    return unit;
}

// ---- can it be worn?

bool RuneInterface::isHoleFunctionOpen(int pos) {
    const RuneHoleRow* hole = conf::rune_hole_data().find(pos);
    return hole && FuncOpen::checkFuncOpenWithoutClose(SYSFUNCDEFINE(hole->open));
}

static bool isLevelEnough(int pos) {
    const RuneHoleRow* hole = conf::rune_hole_data().find(pos);
    return hole && master().attributes().level >= hole->open_lv;
}

// An empty slot scores 0, because getRuneSorce returns 0 for a unit without an item row.
std::int64_t RuneInfo::wornScore(int pos) { return RuneInterface::getRuneSorce(RuneInterface::getRuneUnitByPos(pos)); }

RUNE_EQUIP_STATE RuneInterface::getRuneEquipStateByUnit(const BagUnit& unit) {
    const ItemRow* item = conf::item_data().find(unit.itemTId);
    // The slot's function or the player's level is enough here. Red dots need both.
    if (!item || (!isHoleFunctionOpen(item->subtype) && !isLevelEnough(item->subtype))) return RUNE_EQUIP_STATE::NONE;
    if (master().attributes().level < item->minlv) return RUNE_EQUIP_STATE::NONE;
    if (RuneInterface::getRuneUnitByPos(item->subtype).itemTId == 0) return RUNE_EQUIP_STATE::CAN_WEAR;
    // Equal scores give NORMAL, so a rune just as good as the worn one isn't suggested as a swap.
    return RuneInfo::wornScore(item->subtype) < getRuneSorce(unit) ? RUNE_EQUIP_STATE::CAN_SWAP
                                                                   : RUNE_EQUIP_STATE::NORMAL;
}

bool RuneInterface::isWorthWearing(const BagUnit& unit) {
    RUNE_EQUIP_STATE state = getRuneEquipStateByUnit(unit);
    return state == RUNE_EQUIP_STATE::CAN_WEAR || state == RUNE_EQUIP_STATE::CAN_SWAP;
}

// ---- runes in the bag

std::vector<RuneInfo::Candidate> RuneInfo::getItemDataListByPos(int pos) {
    std::vector<Candidate> candidates;
    for (const BagUnit* unit : Bag::getRuneItems()) {
        const ItemRow& item = conf::item_data().at(unit->itemTId);
        if (item.subtype != pos) continue;
        candidates.push_back(
            {*unit, RuneInterface::getRuneSorce(*unit), item.minlv, item.minlv <= master().attributes().level});
    }
    // Compares usability first, then the score, both descending. Usable runes with 100 and 250 and
    // an unusable one with 900 end up as 250, 100, 900. Equal ones keep their order from the bag.
    std::ranges::stable_sort(candidates, std::greater(),
                             [](const Candidate& one) { return std::pair(one.isUsable, one.score); });
    return candidates;
}

bool RuneInterface::isBestInBag(const BagUnit& rune) {
    int pos = conf::item_data().at(rune.itemTId).subtype;
    std::vector<RuneInfo::Candidate> candidates = RuneInfo::getItemDataListByPos(pos);
    // Compares the unit's own id, not its score, so of two equally good runes just the first in
    // the list counts as the best.
    return !candidates.empty() && candidates.front().unit.itemId == rune.itemId;
}

void RuneInfo::findBetterRunes() {
    for (int pos = 1; pos <= RUNE_SLOTS; ++pos) {
        std::vector<Candidate> candidates = getItemDataListByPos(pos);
        bool isOpen = isLevelEnough(pos) && RuneInterface::isHoleFunctionOpen(pos);
        // The first candidate is enough: if it isn't usable, none is, and no other usable one
        // scores higher. Positions start at 1, which leaves bit 0 unset.
        isRed[std::size_t(pos)] =
            isOpen && !candidates.empty() && candidates[0].isUsable && candidates[0].score > wornScore(pos);
    }
    eventBus().dispatch(Event::RefreshAllAworr{});
}

// Many runes may arrive at once, so a single check in a later frame covers all of them.
void RuneInterface::refreshRedState() {
    // Ends a waiting check before starting a new one, so a burst of calls results in one run after
    // the last of them.
    runes().checkTimer.end();
    timers().after(runes().checkTimer, 0.01, [] { runes().findBetterRunes(); });
}

bool RuneInterface::checkRedPoint() { return runes().isRed.any(); }

void RuneInterface::openRuneUI(int pos) {
    if (Gate().func(RUNE).checkOrSay()) uiManager().openUI(Screen::RuneWindowUI, pos);
}
