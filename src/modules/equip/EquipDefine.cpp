/*
 * Holds the table of forge pages and works out from the configuration how many blueprints,
 * fragments or pieces a player can still use. The three needed functions learn what is worn
 * through the callback wornTIdAt, so they don't touch the bag themselves. An empty result means
 * that the rule has nothing to say about the item, while 0 means that no more are needed; callers
 * must keep the two apart. Steps form a chain in equip_step_cfg: a row's tid names the next piece,
 * and 0 ends the chain.
 */
#include "modules/equip/EquipDefine.h"

#include "config/EquipRow.h"
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "config/SystemParamRow.h"
#include "core/utils/Lang.h"
#include "modules/public/PublicDefine.h"

namespace EquipDefine {

// At the highest step the dot stays dark, however many plain runes there are.
static bool isTimeToMelt() { return EquipInterface::checkAnyItemCanMelt() && !EquipInterface::checkIsMaxStep(); }

const std::array<ForgePage, 6> COMPONENT_LIST = {{
    {EquipPage::strength, EQUIP_STRENGTH, ENTRY_EQUIP_STRENGTH, EquipInterface::CanAnyEquipStrengthUp},
    {EquipPage::stone, EQUIP_INLAY, ENTRY_EQUIP_STONE, EquipInterface::CanAnyEquipStoneUp},
    {EquipPage::refine, EQUIP_REFINE, ENTRY_EQUIP_REFINE, EquipInterface::checkAnyItemCanRefine},
    {EquipPage::compose, EQUIP_COMPOSE, ENTRY_EQUIP_COMPOSE, EquipInterface::checkAnyOtherItemCompose},
    {EquipPage::melting, EQUIP_MELT, ENTRY_EQUIP_MELTING, isTimeToMelt},
    {EquipPage::step, EQUIP_FOUNDRY, ENTRY_EQUIP_STEP, EquipInterface::checkAnyItemCanStepUp},
}};

std::string attrName(int key) {
    std::optional<AttCnf> attribute = attCnf(key);
    return attribute && attribute->langId ? lang(attribute->langId) : "";
}

std::string stoneName(int hole) {
    constexpr int textAttackStone = 69532;
    // The three texts have consecutive ids: hole 3 reads 69534.
    return lang(textAttackStone + hole - 1);
}

int refineRequirementOf(int slot) {
    constexpr int paramOfFirstSlot = 246;
    // The parameters are consecutive, too: slot 1 reads 246, slot 6 reads 251.
    return conf::systemParam(paramOfFirstSlot + slot - 1);
}

static std::int64_t countIn(const EquipStepRow& row, int materialTId) {
    auto* found = findIn(row.material_list, materialTId, &EquipMaterial::tid);
    return found ? found->num : 0;
}

std::optional<std::int64_t> neededBlueprints(int itemTId, const Call<int(int pos)>& wornTIdAt) {
    const Table<EquipStepRow>& steps = conf::equip_step_cfg();
    const ItemRow* item = conf::item_data().find(itemTId);
    if (!item || !Item::isBlueprint(*item)) return {};
    // Any row that uses the blueprint tells its kind of equipment. The subtype of that row's piece
    // is the place to look at.
    auto* first = findIf(steps.rows(), [&](const EquipStepRow& row) { return countIn(row, itemTId) > 0; });
    if (!first) return {};
    const EquipStepRow* step = steps.find(wornTIdAt(conf::item_data().at(first->id).subtype));
    if (!step) return {};
    std::int64_t needed = 0;
    // Starts at the worn piece, so steps already taken don't count. Rows that want 5, 0 and 10
    // give 15. The chain must not lead back to an earlier piece, or the loop wouldn't end.
    for (; step; step = steps.find(step->tid)) needed += countIn(*step, itemTId);
    return needed;
}

// A fragment, or an item that contains only fragments.
static bool bringsFragments(int itemTId) {
    const ItemRow* item = conf::item_data().find(itemTId);
    const GiftRow* gift = item ? conf::gift_data().find(item->effect_param1) : nullptr;
    if (!gift) return isClip(itemTId);
    // all_of is true for an empty list, hence the separate test of fix_award. A random award
    // disqualifies the item, since it may bring something else.
    return !gift->fix_award.empty() && gift->random_award.empty() &&
           std::ranges::all_of(gift->fix_award, isClip, &Award::itemTId);
}

std::optional<std::int64_t> neededFragments(int itemTId, const Call<int(int pos)>& wornTIdAt) {
    auto isAtItsTop = [&wornTIdAt](int pos) {
        const EquipStepRow* step = conf::equip_step_cfg().find(wornTIdAt(pos));
        // A place whose piece has no row doesn't count as finished, so fragments are still wanted.
        return step && step->tid == 0;
    };
    if (!bringsFragments(itemTId)) return {};
    for (int pos = 1; pos <= BagDefine::WORN_PLACES; ++pos) {
        if (!isAtItsTop(pos)) return {};
    }
    return 0;
}

std::optional<std::int64_t> neededPieces(int itemTId, const Call<int(int pos)>& wornTIdAt) {
    const ItemRow* piece = conf::item_data().find(itemTId);
    const EquipStepRow* step = conf::equip_step_cfg().find(itemTId);
    // A piece that can still step up is left out, even if it is better than the worn one. One
    // without a row counts as final.
    if (!piece || piece->type != EQUIP_ROLE || (step && step->tid != 0)) return {};
    const ItemRow* worn = conf::item_data().find(wornTIdAt(piece->subtype));
    // Equal colour is good enough: worn 4 against a new 4 gives 0, against a new 5 gives 1. An
    // empty place gives 1.
    return worn && worn->defaultcolor >= piece->defaultcolor ? 0 : 1;
}

std::vector<int> otherFragments(int fragmentTId) {
    std::vector<int> others;
    // Fragment ids are consecutive, from 28010001 to 28010008. One of these as argument gives the
    // seven others.
    for (int other = CLIP_WEAPON_ID; isClip(other); ++other) {
        if (other != fragmentTId) others.push_back(other);
    }
    return others;
}

}
