/*
 * Tells whether illusions are open and whether a growth line has something to do there, and opens
 * the window. Two conditions are kept apart: gate() covers the function as a whole, has() the
 * single growth line. The tests of single illusions belong to IllusionInfo; has() runs them over
 * the table.
 */
#include "modules/illusion/Illusion.h"

#include "core/net/Network.h"
#include "core/utils/SharedTexts.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/Gate.h"
#include "modules/illusion/IllusionInfo.h"

namespace Illusion {

static Gate gate() {
    return Gate().func(ILLUSION).entry(ENTRY_CHAR_NEIKUNG, texts::functionClosedForNow);  // the inner arts' entry
}

bool isOpen() { return gate().ok(); }

bool hasIllusions(MountType type) {
    return std::ranges::any_of(conf::illusion_active_cfg().rows(),
                               [type](const IllusionRow& row) { return row.type == type; });
}

void openIllusion(MountType type) {
    // The gate comes first, so a closed function gives its message even for a line without
    // illusions.
    if (gate().checkOrSay() && hasIllusions(type)) uiManager().openUI(Screen::IllusionWindowUI, type);
}

// False if the growth line isn't open yet.
static bool has(MountType type, bool (IllusionInfo::*test)(const IllusionRow&) const) {
    if (!FuncOpen::checkSysFuncOpen(MountDefine::kindOf(type).function)) return false;
    return std::ranges::any_of(conf::illusion_active_cfg().rows(), [=](const IllusionRow& row) {
        return row.type == type && (kept<IllusionInfo>().*test)(row);
    });
}

bool checkHasIllusionCanBeActivatedByType(MountType type) { return has(type, &IllusionInfo::canBeActivated); }
bool checkHasIllusionCanBeUpStarByType(MountType type) { return has(type, &IllusionInfo::canBeUpStar); }

bool hasSomethingToDo(MountType type) {
    // The two checks look at the growth line alone, so the function as a whole must be asked here.
    return isOpen() && (checkHasIllusionCanBeActivatedByType(type) || checkHasIllusionCanBeUpStarByType(type));
}

void requestIllusionInfo(MountType type) { network().sendMsg(CS_ILLUSION_INFO{type}); }

}
