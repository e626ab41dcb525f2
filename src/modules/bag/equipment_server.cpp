// Attributes and power of all equipment. Weapons, robes and jewellery are put on in equip/server.cpp.

#include "config/EquipTables.h"
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "modules/bag/BagServer.h"
#include "modules/mount/LineEquip.h"
#include "modules/mount/MountServer.h"
#include "modules/public/PublicDefine.h"
#include "server/Fight.h"

#include <set>

namespace server {

constexpr int textStepTooLow = 52, textTooFewItems = 50137001, textFullyRefined = 50137008;
// Limits step, strength and refining, because a request may have any number.
constexpr int highestLevelOfAnything = 1000;

// ---- attributes

static void addTo(Attributes& sum, const EquipAttributes& more) {
    static const std::map<int, AttrKey> keys = {{ATK, UPDATE_ATTACK},  {DEF, UPDATE_DEFENSE}, {HIT, UPDATE_HIT},
                                                {AVD, UPDATE_EVADE},   {MHP, UPDATE_MAX_HP},  {CRT, UPDATE_CRITICAL},
                                                {STA, UPDATE_TENACITY}};
    for (auto [key, value] : more) {
        // Keys without an entry in the map are skipped, so they add nothing to the attributes or
        // to the power.
        if (auto* summed = findIn(keys, key)) sum[*summed] += value;
    }
}

static EquipAttributes times(const EquipAttribs& attribs, int factor) {
    EquipAttributes attributes;
    for (auto [type, value] : attribs) {
        // A factor of 0 or less gives an empty list, not entries of 0. A value of 12 at strength 5
        // gives 60; at strength 5000 it gives 12000, because the factor stops at 1000.
        if (factor > 0) attributes.push_back({type, value * std::min(factor, highestLevelOfAnything)});
    }
    return attributes;
}

// Measures one group of attributes by itself, for the partial figures in a detail. The total comes
// from the sum of all groups in detailOf(), not from adding these figures.
static std::int64_t powerOf(const EquipAttributes& attributes) {
    Attributes sum;
    addTo(sum, attributes);
    return fightPowerOf(sum);
}

// Adds up the lists that describeRoleEquip() or describeLineEquip() has filled, so it must run
// after them. Stones are looked up here, and a hole whose number has no stone row adds nothing.
static Attributes sumOf(const EquipDetail& detail) {
    Attributes sum;
    addTo(sum, detail.baseAttr);
    addTo(sum, detail.strengthAttr);
    addTo(sum, detail.refinement_attr);
    for (const RefineDetail& refining : detail.refineAttr) addTo(sum, refining.refineAttr);
    for (int hole : detail.stone) {
        if (const StoneRow* stone = Item::getStoneAttr(hole)) addTo(sum, times(stone->attrib, 1));
    }
    return sum;
}

// The table's row 0 has the base attributes. Row 1 has what each level of strength adds.
static void describeRoleEquip(const BagUnit& unit, EquipDetail& detail) {
    if (const EquipAttribRow* row = Item::getEquipAttr(unit.itemTId, 0)) detail.baseAttr = times(row->attrib, 1);
    if (const EquipAttribRow* row = Item::getEquipAttr(unit.itemTId, 1))
        detail.strengthAttr = times(row->attrib, unit.strength);
    const auto& kinds = conf::equip_refine_cfg().rows();
    for (auto [type, count] : unit.refine) {
        // Types count from 1, the rows from 0. An unknown type keeps its entry in the detail but
        // gets no attributes, so it can't read beyond the table.
        bool isKind = type >= 1 && type <= std::ssize(kinds);
        detail.refineAttr.push_back(
            {type, count, isKind ? times(kinds[std::size_t(type - 1)].attrib, count) : EquipAttributes()});
        detail.refinePower += powerOf(detail.refineAttr.back().refineAttr);
    }
}

// Row 0 has what each step adds. A level of refinement adds a quarter of that.
static void describeLineEquip(const BagUnit& unit, EquipDetail& detail) {
    const ItemUpgradeExpRow* plain = Item::getEquipUpgradeExpAttr(unit.itemTId, 0);
    const ItemUpgradeExpRow* strengthened = Item::getEquipUpgradeExpAttr(unit.itemTId, unit.strength);
    // Without row 0 there is nothing to multiply, so the piece keeps empty lists.
    if (!plain) return;
    detail.baseAttr = times(plain->attrib, unit.step);
    // The row for this strength already has the whole bonus, hence the factor 1. Role equipment
    // instead multiplies a single row by its strength.
    if (strengthened && unit.strength > 0) detail.strengthAttr = times(strengthened->attrib, 1);
    for (auto [type, value] : plain->attrib) {
        // Multiplying before dividing loses less to rounding: a value of 10 at level 3 gives 30 /
        // 4 = 7, while 10 / 4 * 3 would give 6. The clamp keeps a negative level from lowering the
        // attributes.
        detail.refinement_attr.push_back({type, value * std::clamp(unit.refinement_lv, 0, highestLevelOfAnything) / 4});
    }
    detail.refinementFight = powerOf(detail.refinement_attr);
}

// Needs nothing but the unit, so it serves worn pieces, new ones and mere descriptions from a
// request alike. Items that aren't equipment come back without base, strength or refinement
// attributes.
EquipDetail detailOf(const BagUnit& unit) {
    EquipDetail detail{.itemId = unit.itemId,
                       .itemTId = unit.itemTId,
                       .step = unit.step,
                       .strength = unit.strength,
                       .stone = unit.stone,
                       .refinement_lv = unit.refinement_lv};
    const ItemRow* item = conf::item_data().find(unit.itemTId);
    if (item && Item::isRoleEquip(*item)) describeRoleEquip(unit, detail);
    if (item && Item::isGrowthLineEquip(*item)) describeLineEquip(unit, detail);
    detail.power = fightPowerOf(sumOf(detail));
    return detail;
}

static void onCSEquipDetailTid(Player& player, const CS_EQUIP_DETAIL_TID& request) {
    if (!conf::item_data().find(request.itemTId)) return;
    // The piece is described from the numbers in the request and isn't looked up among the
    // player's items, so it may be one that the player doesn't have.
    EquipDetail detail = detailOf({.itemId = request.itemId,
                                   .itemTId = request.itemTId,
                                   .strength = request.strength,
                                   .step = request.step,
                                   .stone = request.stone,
                                   .refine = request.refine,
                                   .refinement_lv = request.refinement_lv});
    detail.bagType = request.bagType;
    detail.lv = request.lv;
    player.send(SC_EQUIP_DETAIL{detail});
}

static void addWorn(Player& player, Attributes& sum) {
    // Relies on the numbering of BagType: the containers whose contents count as worn must lie
    // between these two without a gap, and no other container may be put among them.
    for (int type = int(BagType::EQUIP); type <= int(BagType::PET_CAT_EQUIP); ++type) {
        for (const BagUnit& unit : unitsOf(player, BagType(type))) addTo(sum, sumOf(detailOf(unit)));
    }
}

// ---- new items

// One attribute for each quality above green, at least one. The subtype numbers the slots, two for each growth line.
static std::vector<RuneAttribute> rollRune(Dice& dice, const ItemRow& item) {
    auto line = AttLine(std::clamp((item.subtype - 1) / 2, 0, int(ATTR_LINGQI)));
    const std::pair<int, int> highest[] = {
        {ATK, 60}, {growthAttribute(line, ATTACK_PROB), 800}, {MHP, 600}, {growthAttribute(line, HP_PROB), 800}};
    std::vector<RuneAttribute> attributes;
    for (auto [key, max] : highest) {
        // Attributes are taken in the order of the list: a defaultcolor of 4 gives the first
        // three, 1 or 2 just the first. The list's four entries are the upper limit.
        if (std::ssize(attributes) >= std::max(1, item.defaultcolor - 1)) break;
        int tenths = dice.between(4, 10);
        // A roll of 7 on a highest value of 600 gives 420. The last field is set from 8 tenths on,
        // here from 480.
        attributes.push_back({key, max * tenths / 10, max, tenths >= 8});
    }
    return attributes;
}

// The number of upgrade rows is the highest step: with 12 rows, a step of 15 becomes 12. Items
// outside the growth lines keep their step as it is.
int stepWithin(const ItemRow& item, int step) {
    return Item::isGrowthLineEquip(item) ? std::min(step, int(Item::getEquipUpgrade(item.id).size())) : step;
}

// Strength and step from the award win over those in the item's row; 0 or less means that the
// award doesn't set them.
BagUnit newUnit(Game& game, const Award& award) {
    const ItemRow& item = conf::item_data().at(award.itemTId);
    BagUnit unit{.itemTId = item.id,
                 .cnt = award.cnt,
                 .expTime = award.validTime,
                 .strength = award.strength > 0 ? award.strength : item.strength_lv,
                 .step = stepWithin(item, award.step > 0 ? award.step : item.step)};
    if (Item::isRoleEquip(item)) unit.stone.assign(BagDefine::STONE_HOLES, STONE_HOLE_LOCKED);
    if (Item::isRune(item)) unit.rune = rollRune(game.dice, item);
    // Must follow the lines above, because detailOf() reads the step, the strength and the stones.
    unit.power = detailOf(unit).power;
    return unit;
}

// ---- wearing

bool wearFromBag(Player& player, std::int64_t itemId) {
    // All checks come before the first change, so a return of false leaves the bag and the worn
    // pieces as they were.
    const BagUnit* found = findUnit(player, BagType::BAG, itemId);
    const ItemRow* item = found ? conf::item_data().find(found->itemTId) : nullptr;
    if (!item || !Item::isGrowthLineEquip(*item) || !isStepHighEnoughFor(player, *found)) return false;
    BagType container = ItemType2BagType(item->type).value();
    // A copy is needed, because takeUnit() removes the unit that `found` points to.
    BagUnit piece = *found;
    piece.pos = item->subtype;
    takeUnit(player, itemId);
    if (const BagUnit* worn = unitAt(player, container, piece.pos)) {
        BagUnit old = *worn;
        Mount::takeOverRefinement(old, piece);
        // The stored power has to be computed again once takeOverRefinement() has handled both
        // pieces, before the old one goes back into the bag.
        old.power = detailOf(old).power;
        giveUnit(player, old, BagSource::OTHER);
    }
    setUnit(player, container, piece);
    return true;
}

static void onCSBagDrag(Player& player, const CS_BAG_DRAG& request) {
    const BagUnit* piece = request.fromBag == BagType::BAG ? unitAt(player, BagType::BAG, request.fromPos) : nullptr;
    const ItemRow* item = piece ? conf::item_data().find(piece->itemTId) : nullptr;
    // The item's row dictates both the container and the slot, so a request can't put a piece
    // anywhere else. An item type without a container never equals toBag.
    bool fits = item && ItemType2BagType(item->type) == request.toBag && item->subtype == request.toPos;
    if (fits && wearFromBag(player, piece->itemId))
        player.send(SC_BAG_DRAG_SUCCESS{Granted::yes, request.toBag, request.toPos});
    else player.send(SC_ITEM_ERROR{textStepTooLow, {packetType<CS_BAG_DRAG>().id}});
}

// ---- refining a growth line's piece with others of its kind

static void onCSGrowthEquipRefine(Player& player, const CS_GROWTH_EQUIP_REFINE& request) {
    auto refuse = [&](int text) { player.send(SC_GROWTH_EQUIP_REFINE{.code = text}); };
    bool isOfLine = request.bagType >= BagType::EXTKUNG_EQUIP && request.bagType <= BagType::PET_CAT_EQUIP;
    const BagUnit* worn = isOfLine ? findUnit(player, request.bagType, request.itemId) : nullptr;
    if (!worn || request.materials.empty()) return refuse(textTooFewItems);
    // Works on a copy, so a refusal further down leaves the worn piece unchanged.
    BagUnit piece = *worn;
    // A missing row for the next level means that the piece can't be refined further at its step.
    if (!Item::getEquipRefinementAttr(piece.step, piece.refinement_lv + 1)) return refuse(textFullyRefined);

    // The set makes an id that is listed twice in the request count once, so one material can't
    // give its experience twice.
    std::set<std::int64_t> fed(request.materials.begin(), request.materials.end());
    // This pass only checks the materials and adds up their experience. They are taken in the
    // second loop, after all have passed, so a wrong one costs the player nothing.
    for (std::int64_t itemId : fed) {
        const BagUnit* material = findUnit(player, BagType::BAG, itemId);
        if (!material || material->itemTId != piece.itemTId) return refuse(textTooFewItems);
        piece.refinement_exp += Item::getEquipRefineExpByStep(material->step, material->refinement_lv);
    }
    Mount::useRefinementExp(piece);
    for (std::int64_t itemId : fed) takeUnit(player, itemId);
    setUnit(player, request.bagType, piece);
    // Looks the piece up again, so that the answer has what setUnit() stored and not the local
    // copy.
    player.send(SC_GROWTH_EQUIP_REFINE{0, *findUnit(player, request.bagType, request.itemId)});
}

static const Feature equipment("equipment", [](Game& game) {
    game.on(onCSEquipDetailTid);
    game.on(onCSBagDrag);
    game.on(onCSGrowthEquipRefine);
    game.onAttributes(addWorn);
});

}
