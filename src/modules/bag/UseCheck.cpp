/*
 * Decides whether an item can be used, how many at once, and what the player is told if it can't.
 * UseCheck starts with the requested count and runs a chain of rules that pass, lower the count or
 * refuse; checkItemCanUse() turns the outcome into a Bag::Usable. The rules read the bag, the worn
 * equipment and the player's attributes as they are now, so a result shouldn't be kept for later.
 * Separate functions choose the page that opens on use and judge which items a pop-up may offer.
 */
#include "modules/bag/UseCheck.h"

#include "config/EquipRow.h"
#include "config/ItemRow.h"
#include "core/game/MapConsts.h"
#include "core/utils/SharedTexts.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/item/GainWays.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/mount/LineEquip.h"
#include "modules/mount/MountLogic.h"
#include "modules/rune/Rune.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "protocol/PlayerProtocol.h"

namespace {

constexpr int textNoneChosen = 69569;
constexpr int textHasNoUse = 69559, textNotForWornPiece = 69570, textNotFromBag = 204, textNotEvil = 15502;
constexpr int textLineTooLowForAptitude = 21081, textLineTooLowForGrowth = 21082;
constexpr int textOnlyInMainCity = 133105, textNotInWater = 133106;

// Does the player wear the piece that this blueprint upgrades?
bool checkMapItemCanUse(int itemTId) {
    return std::ranges::any_of(Bag::getBagByType(BagType::EQUIP), [itemTId](const auto& worn) {
        const EquipBlueprintRow* drawing = conf::equip_step_data().find(worn.second.itemTId);
        return drawing && drawing->item_id == itemTId;
    });
}

// Does the next step of a worn piece need this item?
bool isForForge(int itemTId) {
    return std::ranges::any_of(Bag::getBagByType(BagType::EQUIP), [itemTId](const auto& worn) {
        const EquipStepRow* step = conf::equip_step_cfg().find(worn.second.itemTId);
        return step && contains(step->material_list, itemTId, &EquipMaterial::tid);
    });
}

// Checks one unit. Each rule may lower the count. The first rule that refuses gives the reason, which may be empty.
class UseCheck {
public:
    using Refusal = std::optional<std::string>;

    UseCheck(const BagUnit& unit, const ItemRow& item, std::int64_t count) : unit_(unit), item_(item) {
        usable.count = count;
    }

    // After a refusal, the count still has whatever the earlier rules left, so callers must look
    // at canUse before they use it.
    Bag::Usable usable;

    Refusal run() {
        if (Refusal refusal = firework()) return refusal;  // its reason matters more than the others
        // The order decides which reason the player sees, since the first refusal ends the loop.
        // basics() has to come first: it refuses a count of 0 or less, so the later rules can rely
        // on at least 1.
        for (auto rule : {&UseCheck::basics, &UseCheck::lineEquip, &UseCheck::directUse, &UseCheck::linePill,
                          &UseCheck::evilPill, &UseCheck::healing, &UseCheck::rune}) {
            if (Refusal refusal = (this->*rule)()) return refusal;
        }
        if (item_.useall == 0 || isFirework(item_.id)) atMost(1);
        return {};
    }

private:
    // Taking the minimum means that a later rule can't raise what an earlier one has lowered.
    void atMost(std::int64_t count) { usable.count = std::min(usable.count, count); }

    Refusal basics() {
        constexpr int textExpired = 212, textLevelMissing = 70364;
        if (Bag::isExpired(unit_)) return lang(textExpired);
        if (usable.count <= 0) return lang(textNoneChosen);
        if (item_.minlv > master().attributes().level) return lang(textLevelMissing, item_.minlv);
        if (item_.funcid != 0 && !FuncOpen::checkSysFuncOpen(SYSFUNCDEFINE(item_.funcid))) {
            return FuncOpen::getOpenCondition(SYSFUNCDEFINE(item_.funcid));
        }
        // Pieces for growth lines and runes may have an effect of 0, because they are worn.
        // lineEquip() and rune() judge them instead.
        if (item_.effect == 0 && !Item::isGrowthLineEquip(item_) && !Item::isRune(item_)) return lang(textHasNoUse);
        if (Item::isBlueprint(item_) && !checkMapItemCanUse(item_.id)) return lang(textNotForWornPiece);
        return {};
    }

    // Refuses all but the slot's best piece that can be worn.
    Refusal lineEquip() {
        if (!Item::isGrowthLineEquip(item_)) return {};
        std::optional<BagType> container = ItemType2BagType(item_.type);
        // An empty text is still a refusal: canUse becomes false, and checkItemCanUseOrSay() says
        // nothing. Only an empty optional lets the item pass.
        if (!container) return "";
        Mount::MountEquipItems items = Mount::sortedEquip(container, item_.subtype);
        const BagUnit* best = nullptr;
        for (const BagUnit& piece : items.candidates[*container][item_.subtype]) {
            // Of several wearable pieces with equal power, the first one stays the best.
            if (MountLogic::checkCanWear(piece) && (!best || piece.power > best->power)) best = &piece;
        }
        // Compares the values and not the itemId, so a second piece with the same step, strength
        // and refinement as the best one passes too.
        bool isBest = best && best->step == unit_.step && best->strength == unit_.strength &&
                      best->refinement_lv == unit_.refinement_lv;
        if (!isBest) return "";
        atMost(1);
        return {};
    }

    Refusal directUse() { return item_.is_direct_use == 0 ? Refusal(lang(textNotFromBag)) : Refusal(); }

    Refusal linePill() {
        // The minimum level in the item's row tells the two kinds of pills apart. With any other
        // level, this rule changes nothing.
        bool ofAptitude = item_.minlv == APTITUDE_PILL_MINLV;
        if (!ofAptitude && item_.minlv != GROWTH_PILL_MINLV) return {};
        auto pills = MountLogic::checkItemDanCanUse(item_.id, usable.count,
                                                    ofAptitude ? Mount::USE_PILL_TYPE_ZZ : Mount::USE_PILL_TYPE_CZ);
        if (pills.usable) {
            atMost(pills.count);
            return {};
        }
        // Two reasons have a text for the player. Any other one refuses silently at the end.
        if (pills.reason == MountLogic::PILL_STEP_TOO_LOW) {
            return lang(ofAptitude ? textLineTooLowForAptitude : textLineTooLowForGrowth, pills.lineName);
        }
        if (pills.reason == MountLogic::PILL_LIMIT_REACHED) return lang(pills.textOfFull);
        return "";
    }

    Refusal evilPill() {
        if (item_.id != EVIL_PILL_TID) return {};
        // The lower limit of 1 prevents a division by zero if the table has 0.
        std::int64_t evil = master().attributes().evil, each = std::max(1, item_.effect_param1);
        if (evil <= 0) return lang(textNotEvil);
        // Rounds up, which needs the check above that evil is positive. With 25 evil and 10 for
        // each pill, (25 - 1) / 10 + 1 allows 3, the last one for the remaining 5.
        atMost((evil - 1) / each + 1);
        return {};
    }

    // Allows as many potions as the player needs for full life, but at least one.
    Refusal healing() {
        constexpr int heals = 2;  // the effect that restores a percentage of the life
        if (item_.effect != heals) return {};
        const PlayerData& own = master().attributes();
        // With a maxHp of 2000 and a parameter of 15, each potion gives 300. At 1300 life 700 are
        // missing, and (700 + 299) / 300 allows 3. At full life the division gives 0, which is
        // raised to 1. A small maxHp can make `each` 0, such as 50 at 1 percent; then the count
        // isn't capped, as it would mean dividing by zero.
        std::int64_t each = own.maxHp * item_.effect_param1 / 100, missing = own.maxHp - own.hp;
        if (each > 0) atMost(std::max<std::int64_t>(1, (missing + each - 1) / each));
        return {};
    }

    Refusal rune() {
        if (!Item::isRune(item_)) return {};
        if (!RuneInterface::isWorthWearing(unit_)) return "";
        atMost(1);
        return {};
    }

    Refusal firework() {
        if (!isFirework(item_.id)) return {};
        if (master().getCurMapId() != MapConsts::MainCityID) return lang(textOnlyInMainCity);
        if (sceneProxy().getPlayerIsInWater()) return lang(textNotInWater);
        return {};
    }

    // Both are references, so the unit and its row must outlive the check.
    const BagUnit& unit_;
    const ItemRow& item_;
};

}

Bag::Usable Bag::checkItemCanUse(const BagUnit& unit, std::int64_t count) {
    const ItemRow* item = conf::item_data().find(unit.itemTId);
    // An item without a row gives the default result: not usable, a count of 0 and no reason.
    if (!item) return {};
    UseCheck check(unit, *item, count);
    UseCheck::Refusal refusal = check.run();
    check.usable.canUse = !refusal;
    check.usable.whyNot = refusal.value_or("");
    return check.usable;
}

Bag::Usable Bag::checkItemCanUseOrSay(const BagUnit& unit, std::int64_t count) {
    Usable usable = checkItemCanUse(unit, count);
    if (!usable.whyNot.empty()) refuse(escapeMarkup(usable.whyNot));
    return usable;
}

bool Bag::isUsedWithoutLoss(const ItemRow& item) { return Item::isRoleEquip(item) || item.type == GIFT_BOX; }

bool CS_USE_BY_ID::isFree() const {
    const BagUnit* unit = Bag::getBagUnitByItemId(itemId);
    // A pile that is no longer in the bag doesn't count as free. The request by template needs no
    // such check, because it names the template itself.
    return unit && Bag::isUsedWithoutLoss(Item::getItemConfig(unit->itemTId));
}
bool CS_USE_BY_TID::isFree() const { return Bag::isUsedWithoutLoss(Item::getItemConfig(itemTId)); }

int Bag::useCodeOf(const ItemRow& item) {
    constexpr int codeOfStepPage = 47;
    // A blueprint that fits no worn piece may still be a material for the next step of one. It
    // then opens the step page instead of the page from its own row.
    bool isUsedAtForge = Item::isBlueprint(item) && !checkMapItemCanUse(item.id) && isForForge(item.id);
    int code = isUsedAtForge ? codeOfStepPage : item.uicode;
    return useCodes().has(code) ? code : 0;
}

// ---- quick use

static bool isFinerThanWorn(const ItemRow& piece) {
    const BagUnit* worn = Bag::getWornInPlaceOf(piece);
    // An empty place accepts any piece. Otherwise the quality must be strictly higher, so a piece
    // of equal quality isn't offered.
    return !worn || Item::getItemConfig(worn->itemTId).defaultcolor < piece.defaultcolor;
}

bool Bag::checkItemCanFastUse(int itemTId) {
    const ItemRow* item = conf::item_data().find(itemTId);
    if (item && Item::isRoleEquip(*item)) return isFinerThanWorn(*item);
    // With a fastuse of 30, the item is offered from level 30 on. The test for more than 0 is
    // needed because any level would satisfy a minimum of 0.
    return item && item->fastuse > 0 && master().attributes().level >= item->fastuse;
}
