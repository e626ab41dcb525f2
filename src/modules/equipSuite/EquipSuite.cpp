/*
 * Counts the worn pieces that reach each quality named in the table of sets, then picks the
 * highest set whose count is met. The map from countWornColors is the input of getEquipColorCfg,
 * and both read only the first condition of a row.
 */
#include "modules/equipSuite/EquipSuite.h"

#include "modules/item/Item.h"
#include "modules/master/Bag.h"

namespace EquipSuiteInterface {

ColorCounts countWornColors() {
    ColorCounts counts;
    for (const SuiteColorRow& row : conf::suite_color_cfg().rows()) {
        if (row.cond_list.empty()) continue;
        int color = row.cond_list[0].needcolor;
        auto reaches = [color](const auto& worn) { return Item::getItemColor(worn.second.itemTId) >= color; };
        // Better pieces count too: with qualities 3, 4 and 5 worn, quality 3 gets 3 and quality 4
        // gets 2.
        counts[color] = int(std::ranges::count_if(Bag::getBagByType(BagType::EQUIP), reaches));
    }
    return counts;
}

const SuiteColorRow* getEquipColorCfg(const ColorCounts& counts) {
    const SuiteColorRow* best = nullptr;
    for (const SuiteColorRow& row : conf::suite_color_cfg().rows()) {
        auto* worn = row.cond_list.empty() ? nullptr : findIn(counts, row.cond_list[0].needcolor);
        bool isMet = worn && *worn >= row.cond_list[0].needcount;
        // The steps are compared, so the order of the rows does not matter.
        if (isMet && (!best || row.step > best->step)) best = &row;
    }
    return best;
}

}
