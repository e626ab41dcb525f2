/*
 * Turns the composing tables and the bag's contents into tabs of products, recipes and the number
 * that can be made now. getComposeInfo builds the tabs, and callers hand the list back to
 * getFirstCanComposeIndex or tabWith to find a place in it. The filter, the first selection and
 * checkAnyItemCanCompose share one test, maxComposable, so they agree on what is available.
 * Nothing is kept between calls: a list goes stale when the bag changes.
 */
#include "modules/equip/Compose.h"

#include "config/EquipTables.h"
#include "core/utils/Lang.h"
#include "modules/item/Needed.h"
#include "modules/master/Bag.h"

using EquipDefine::ComposeItemType;

static ComposeTab tabOfItems(int tabId, int title) {
    // Sorts by sort_id. Rows that share a sort_id are kept, in the order of the table.
    std::multimap<int, int> bySort;
    for (const ItemComposeRow& row : conf::item_compose_cfg().rows()) {
        if (row.tab_id == tabId) bySort.emplace(row.sort_id, row.id);
    }
    ComposeTab tab{lang(title), ComposeItemType::ITEM, {}};
    for (auto [sort, product] : bySort) tab.sub.push_back(product);
    return tab;
}

static ComposeTab tabOfStones(int hole) {
    ComposeTab tab{EquipDefine::stoneName(hole), ComposeItemType::STONE, {}};
    // Starts at 2 because recipeOf needs a lower stone as material. Hole 1 gives 8010002 to
    // 8010009.
    for (int level = 2; level <= EquipDefine::MAX_STONE_LV; ++level) {
        tab.sub.push_back(EquipDefine::stoneOf(hole, level));
    }
    return tab;
}

ComposeList Compose::getComposeInfo(bool onlyAvailable) {
    constexpr int textFashion = 100972, textMount = 100973, textFragments = 100189;
    // The order must match EquipDefine::ComposeItem. 0 is no fragment, so otherFragments(0) leaves
    // out none of the eight kinds.
    ComposeList list{tabOfItems(EquipDefine::FASHION, textFashion),
                     tabOfItems(EquipDefine::MOUNT, textMount),
                     tabOfStones(1),
                     tabOfStones(2),
                     tabOfStones(3),
                     {lang(textFragments), ComposeItemType::CLIP, EquipDefine::otherFragments(0)}};
    if (!onlyAvailable) return list;
    for (ComposeTab& tab : list) {
        // Empties tabs but doesn't remove them, so that tab numbers keep their meaning.
        std::erase_if(tab.sub, [&tab](int product) { return maxComposable(tab.type, product) == 0; });
    }
    return list;
}

// Not for CLIP, which would be looked up as a stone. Fragments have no single source.
ComposeRecipe Compose::recipeOf(ComposeItemType type, int product) {
    if (type == ComposeItemType::ITEM) {
        const ItemComposeRow& row = conf::item_compose_cfg().at(product);
        return {row.tid, row.num};
    }
    // The amount is in the row of the lower stone, not in that of the product.
    const StoneRow& lower = conf::stone_data().at(conf::stone_data().at(product).pre_tid);
    return {lower.tid, lower.material_num};
}

std::int64_t Compose::maxComposable(ComposeItemType type, int product) {
    if (type == ComposeItemType::CLIP) {
        std::int64_t others = 0;
        // Other kinds of fragments count together. With 11 others, a weapon fragment (4 each) can
        // be made 2 times, another kind (2 each) 5 times.
        for (int fragment : EquipDefine::otherFragments(product)) others += Bag::getCntByItemTId(fragment);
        return others / EquipDefine::fragmentsNeededFor(product);
    }
    auto [sourceTId, need] = recipeOf(type, product);
    // A need of 0 gives 0 instead of a division by zero. 17 materials at 5 each give 3; if the
    // player still needs 2, the result is 2. Without a known need, the bag alone decides.
    std::int64_t max = need > 0 ? Bag::getCntByItemTId(sourceTId) / need : 0;
    return std::min(max, Item::stillNeeded(product).value_or(max));
}

bool Compose::checkAnyItemCanCompose(const ComposeTab& tab) {
    return std::ranges::any_of(tab.sub, [&tab](int product) { return maxComposable(tab.type, product) > 0; });
}

ComposePlace Compose::getFirstCanComposeIndex(const ComposeList& list, int onlyTab) {
    for (int number = 1; number <= std::ssize(list); ++number) {
        if (onlyTab != 0 && number != onlyTab) continue;
        const ComposeTab& tab = list[std::size_t(number - 1)];
        auto found =
            std::ranges::find_if(tab.sub, [&tab](int product) { return maxComposable(tab.type, product) > 0; });
        if (found != tab.sub.end()) return {number, int(found - tab.sub.begin()) + 1};
    }
    return {std::max(onlyTab, 1), 1};
}

int Compose::tabWith(const ComposeList& list, int itemTId) {
    auto found = std::ranges::find_if(list, [itemTId](const ComposeTab& tab) {
        return std::ranges::any_of(tab.sub, [&](int product) {
            // The type is tested first to keep fragments away from recipeOf.
            bool isSource = tab.type != ComposeItemType::CLIP && recipeOf(tab.type, product).sourceTId == itemTId;
            return product == itemTId || isSource;
        });
    });
    return found == list.end() ? 0 : int(found - list.begin()) + 1;
}
