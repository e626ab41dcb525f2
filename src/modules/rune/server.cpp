/*
 * Keeps the runes a character wears and turns them into attributes. A put request checks the rune,
 * takes it from the bag, fills the slot, returns the previous rune, answers, and then has the
 * attributes recalculated with addRuneShare among their sources. The list has entries just for
 * filled slots, so code looks them up by position and not by index. Deeds and starts at a higher
 * level bring in runes without a request.
 */
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "config/RuneRow.h"
#include "modules/bag/BagServer.h"
#include "modules/mount/MountServer.h"
#include "modules/rune/RuneDefine.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Fight.h"

namespace server {

// The plain rune for a slot has the number plainRunes plus the slot's position.
static constexpr int firstRune = 32010001, plainRunes = 32521000;

struct WornRunes {
    std::vector<RuneSlot> slots;
    RECORD(slots)
};

// Runes add fixed attributes, and percentages of their line's attack and hit points.
static void addRuneShare(Player& player, Attributes& sum) {
    for (const RuneSlot& slot : player.get<WornRunes>().slots) {
        AttLine line = RuneDefine::lineOfSlot(slot.pos);
        // Percentages refer to what the line gives by itself, not to the running sum, so runes
        // don't multiply each other's gains.
        Attributes ofLine = toAttributes(attributesOf(player, RuneDefine::RUNE_LINES[line]));
        for (const RuneAttribute& one : slot.att) {
            if (one.key == growthAttribute(line, ATTACK_PROB))
                sum[UPDATE_ATTACK] += ofLine[UPDATE_ATTACK] * one.value / 10000;
            else if (one.key == growthAttribute(line, HP_PROB))
                sum[UPDATE_MAX_HP] += ofLine[UPDATE_MAX_HP] * one.value / 10000;
            else addTo(sum, toAttributes(LineAttributes{{one.key, one.value}}));
        }
    }
}

static void onCSRunePanel(Player& player, const CS_RUNE_PANEL&) {
    player.send(SC_RUNE_PANEL{player.get<WornRunes>().slots});
}

static bool mayWear(Player& player, const ItemRow& item) {
    const RuneHoleRow* hole = conf::rune_hole_data().find(item.subtype);
    // The level must reach both limits: a slot from level 40 and a rune from level 50 need level
    // 50. This is stricter than the client's getRuneEquipStateByUnit, which accepts an opened
    // function in place of the slot's level.
    return item.type == ITEM_RUNE && hole && player.data.level >= std::max(hole->open_lv, item.minlv);
}

static void onCSRunePut(Player& player, const CS_RUNE_PUT& request) {
    const BagUnit* found = findUnit(player, BagType::BAG, request.itemId);
    if (!found || !mayWear(player, conf::item_data().at(found->itemTId))) return player.send(SC_RUNE_PUT{Refused::yes});
    // Copied before takeUnit, because `found` points at the unit that is about to leave the bag.
    RuneSlot slot{found->itemTId, conf::item_data().at(found->itemTId).subtype, found->isBind, found->rune};
    // Nothing has changed up to here, so a refusal leaves the bag and the slots as they were.
    if (!takeUnit(player, request.itemId)) return player.send(SC_RUNE_PUT{Refused::yes});

    std::vector<RuneSlot>& slots = player.get<WornRunes>().slots;
    auto* before = findIn(slots, slot.pos, &RuneSlot::pos);
    if (!before) {
        slots.push_back(slot);
    } else {
        RuneSlot old = std::exchange(*before, slot);
        // The old rune goes back with its binding and attributes, so it can be worn again
        // unchanged.
        giveUnit(player, {.itemTId = old.id, .cnt = 1, .isBind = old.bind, .rune = old.att}, BagSource::OTHER);
    }
    player.send(SC_RUNE_PUT{Refused::no, slot});
    // Has to follow the change of the slot, or the attributes would still count the old rune.
    refreshAttributes(player);
    did(player, {Did::rune, slot.id});
}

// When runes open, the player gets one for the first slot, where the guide begins.
static void onRuneFunctionOpen(Player& player, const Deed& deed) {
    if (deed.what == Did::open && deed.target == RUNE) grant(player, {{firstRune, 1}}, BagSource::OTHER);
}

// A character that starts at a higher level has a rune in every second slot, some levels after the slot has opened.
static void prepareRunes(Player& player, int level) {
    for (const RuneHoleRow& hole : conf::rune_hole_data().rows()) {
        // With a slot 2 that opens at level 40, the rune is there from level 42 on.
        if (hole.pos % 2 != 0 || level < hole.open_lv + hole.pos) continue;
        int share = growthAttribute(RuneDefine::lineOfSlot(hole.pos), ATTACK_PROB);
        // The rune gives 48 attack and, at 400 ten-thousandths, 4% of its own line's attack.
        player.get<WornRunes>().slots.push_back(
            {plainRunes + hole.pos, hole.pos, 0, {{ATK, 48, 60, 1}, {share, 400, 800}}});
        countPastDeed(player, {Did::rune, plainRunes + hole.pos});
    }
}

static const Feature rune("rune", [](Game& game) {
    game.onAttributes(addRuneShare);
    game.onDeed(onRuneFunctionOpen);
    game.onStartAtLevel(prepareRunes);
    game.on(onCSRunePanel);
    game.on(onCSRunePut);
});

}
