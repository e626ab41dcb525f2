#include "modules/equipSuite/EquipSuite.h"

#include "core/dialogs/InfoTipsUI.h"
#include "core/ui/Helpers.h"
#include "core/utils/ColorText.h"
#include "modules/bag/Bag.h"
#include "modules/funcOpen/FuncOpenDefine.h"
#include "modules/item/Item.h"
#include "modules/item/ItemDefine.h"

static constexpr int firstColorName = 4109010;

namespace EquipSuiteInterface {

ColorCounts countWornColors() {
    ColorCounts counts;
    for (const SuiteColorRow& row : conf::suite_color_cfg().rows()) {
        if (row.cond_list.empty()) continue;
        int color = row.cond_list[0].needcolor;
        auto reaches = [color](const auto& worn) { return Item::getItemColor(worn.second.itemTId) >= color; };
        counts[color] = int(std::ranges::count_if(Bag::getBagByType(BagType::EQUIP), reaches));
    }
    return counts;
}

const SuiteColorRow* getEquipColorCfg(const ColorCounts& counts) {
    const SuiteColorRow* best = nullptr;
    for (const SuiteColorRow& row : conf::suite_color_cfg().rows()) {
        auto worn = row.cond_list.empty() ? counts.end() : counts.find(row.cond_list[0].needcolor);
        bool isMet = worn != counts.end() && worn->second >= row.cond_list[0].needcount;
        if (isMet && (!best || row.step > best->step)) best = &row;
    }
    return best;
}

// Nothing can be strengthened or set with stones so far.
void openEquipSuiteUI(EquipSuiteType type) {
    if (type != EquipSuiteType::color) return say(LANG_FUNC_NOT_OPEN);
    ColorCounts counts = countWornColors();
    std::string sets;
    for (const SuiteColorRow& row : conf::suite_color_cfg().rows()) {
        if (row.cond_list.empty()) continue;
        auto [color, count] = row.cond_list[0];
        std::string name = getColorTxt(qualityOf(color).color, lang(firstColorName + color));
        sets += (sets.empty() ? "" : "<br/>") + lang(4109002, row.step, count, name, std::min(counts[color], count));
    }
    uiManager().openUI(Screen::InfoTipsUI, {.title = lang(4109001), .text = sets});
}

}
