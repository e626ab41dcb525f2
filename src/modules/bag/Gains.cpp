// Reactions to new items in the bag. Their source decides whether items are shown, offered for use, dropped on the map,
// or ignored. Features with a source of their own listen to Event::BagAddUnit.

#include "modules/bag/Gains.h"

#include "config/DressTipRow.h"
#include "config/ItemRow.h"
#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/game/MapConsts.h"
#include "core/ui/Messages.h"
#include "core/utils/SharedTexts.h"
#include "modules/dress/Dress.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/Item.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"

static constexpr int textRollAward = 6002, textGained = 71027;

using GainParams = std::vector<std::int64_t>;

// A list shorter than a source expects reads as 0 in the missing places, so callers can test a
// value without checking the length first.
static std::int64_t paramAt(const GainParams& params, std::size_t place) {
    return place < params.size() ? params[place] : 0;
}

// ---- automatic use

static bool isAutoUsed(const BagUnit& unit) { return Item::getItemConfig(unit.itemTId).is_autouse == 1; }

static void mergerItemUse(const Event::BagAddUnit& gain) {  // uses the automatic ones, one packet per kind
    std::map<int, std::int64_t> counts;
    for (const BagUnit& unit : gain.unitList) {
        // Several units may share a template: piles of 3 and 4 of one kind add up to a single
        // request for 7. Units whose itemId is 0 or less are left out.
        if (unit.itemId > 0 && isAutoUsed(unit)) counts[unit.itemTId] += unit.cnt;
    }
    using enum BagSource;
    // The request's last field is 1 for these four sources and 0 for the others, among them the
    // OTHER that useLeftovers() passes.
    bool hasDropped =
        gain.source == DROP || gain.source == WORLD_BOSS || gain.source == SIEGE_WAR || gain.source == SHOWN_APART;
    for (auto [itemTId, count] : counts) network().sendEach(CS_USE_BY_TID{itemTId, count, hasDropped ? 1 : 0});
}

// The list is taken by value because the units that remain are moved out of it. Each costume on
// offer gets an event of its own with a list of one unit; the other units keep their order.
std::vector<BagUnit> Bag::siftGiftFashionItem(std::vector<BagUnit> units) {
    std::vector<BagUnit> others;
    for (BagUnit& unit : units) {
        if (Dress::isOffered(unit.itemTId)) eventBus().dispatch(Event::ItemFastUse{{unit}});
        else others.push_back(std::move(unit));
    }
    return others;
}

// ---- showing

static void showInWindow(const std::vector<BagUnit>& units) { showAwards({.awards = toAwards(units)}); }

static void showAtTop(const std::vector<BagUnit>& units, int title) {
    uiManager().openUI(Screen::ItemAwardUI2, {.units = toAwards(units), .title = lang(title), .flyToBag = true});
}

static void showBySource(BagSource source, const GainParams& params, const std::vector<BagUnit>& units) {
    // Places 1 and 2 hold a point on the map for the sources that drop items. Place 0 is a flag,
    // which VIP and SIEGE_WAR read.
    Vec2 point{float(paramAt(params, 1)), float(paramAt(params, 2))};
    using enum BagSource;
    switch (source) {
    case USE_ITEM:
    case GIFT:
    case CDKEY_GIFT:
    case CAMP_JOIN_AWARD:
    case SOURCE_FASHION_ERRO: return showInWindow(units);
    case VIP:
        if (paramAt(params, 0) == 1) showInWindow(units);
        return;
    case WORLD_BOSS: return showAtTop(units, texts::congratulations);
    case ROLL: return showAtTop(units, textRollAward);
    case DROP:
        // paramAt() gives 0 for a missing coordinate, so this test also covers a list that is too
        // short.
        if (point.x > 0 && point.y > 0) dropOnMap(units, point);
        return;
    case SIEGE_WAR:
        // A coordinate of 0 is accepted here, so the length has to tell whether a point was sent
        // at all: the flag, x and y make three entries.
        if (paramAt(params, 0) == 1 && params.size() >= 3) dropOnMap(units, point);
        return;
    case SOURCE_JG_DROP:
        if (params.size() >= 3) dropOnMap(units, point);
        return;
    case GM:
    case COLLECT:
    case CONVOY:
    case SHOP_BUY:
    case FIRST_PAY:
    case MONTH_CARD_WELFARE:
    // All units go out in one event, while siftGiftFashionItem() has already sent the costumes one
    // by one.
    case PVPPT: return eventBus().dispatch(Event::ItemFastUse{units});
    default: return;
    }
}

static void sayGained(const BagUnit& unit) {
    const ItemRow& item = Item::getItemConfig(unit.itemTId);
    showMsg(richLang(textGained, Item::colorName(item.id, item.name), unit.cnt));
}

// Runs after showBySource() for each source that gets that far, so cards are announced even if
// their source shows nothing. A map without a row in the scene table doesn't silence the messages.
static void announceCards(const std::vector<BagUnit>& units) {
    const SceneRow* map = conf::scene().find(master().getCurMapId());
    if (map && map->maptype == BattleDefine::MAP_TYPE_CROSS_MUL_DUPLICATE) return;
    for (const BagUnit& unit : units) {
        if (Item::getItemConfig(unit.itemTId).type == ATLAS && !isAutoUsed(unit)) sayGained(unit);
    }
}

// Automatic use comes before the return for SHOWN_APART, so it covers that source too. A gain that
// consists only of costumes on offer ends once they have been sifted out.
static void onBagAddUnit(const Event::BagAddUnit& gain) {
    if (network().isLoginDataComplete()) mergerItemUse(gain);  // until then, useLeftovers() would use it again
    if (gain.source == BagSource::SHOWN_APART) return;
    std::vector<BagUnit> units = Bag::siftGiftFashionItem(gain.unitList);
    if (units.empty()) return;
    showBySource(gain.source, gain.paramList, units);
    announceCards(units);
}

// Uses what the bag holds of the items that are used automatically, such as those that came during the login.
static void useLeftovers(const Event::LoginDataComplete&) {
    Event::BagAddUnit left{.source = BagSource::OTHER, .paramList = {}, .unitList = {}};
    for (const auto& [pos, unit] : Bag::getBagByType(BagType::BAG)) left.unitList.push_back(unit);
    // Calling onBagAddUnit() here instead would show and offer the old contents of the bag as if
    // they were new.
    mergerItemUse(left);
}

void Bag::reportMissed(const Event::BagRefresh& missed) {
    std::vector<BagUnit> gained;
    for (const ChangedUnit& unit : missed.unitList) {
        // Keeps the unit's other data but replaces the count by the difference: a pile of 8 with a
        // deltaCnt of 3 is reported as 3. Piles that shrank or stayed the same are skipped.
        if (unit.deltaCnt > 0) gained.emplace_back(unit).cnt = unit.deltaCnt;
    }
    for (const BagUnit& unit : siftGiftFashionItem(std::move(gained))) {
        if (!isAutoUsed(unit)) sayGained(unit);
    }
}

static const Feature gains("gains", [](Client& client) {
    client.hear(onBagAddUnit);
    client.hear(useLeftovers);
});
