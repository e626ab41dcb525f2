/*
 * Describes the tabs of the bag's window to the frame, which builds them from this list. The first
 * entry is also the one that onPrepare prepares.
 */
#include "modules/bag/ui/BagUI.h"

#include "core/utils/Lang.h"
#include "modules/bag/ui/BagContentUI.h"

static constexpr int textBag = 100084, textAll = 100069, textEquipment = 15106, textMaterial = 100082,
                     textOther = 100083;

std::string BagUI::getUITitle() { return lang(textBag); }

// All tabs give the same page kind and key, so they share one BagContentUI. Only the argument
// differs, and it reaches the page as the tab in onShow.
static TabCnf bagTab(BagTab tab, const char* pageName, int caption, const char* normal, const char* chosen) {
    return {.pageName = pageName,
            .tabName = lang(caption),
            .norImg = normal,
            .choImg = chosen,
            .page = pageKind<BagContentUI>("bag/BagContentUISkin"),
            .pageKey = "bag",
            .argument = tab};
}

std::vector<TabCnf> BagUI::getTabList() {
    return {bagTab(BagTab::ALL, "ALL", textAll, "FrameTab.bagall_nl", "FrameTab.bagall_dn"),
            bagTab(BagTab::EQUIP, "EQUIP", textEquipment, "FrameTab.bagequip_nl", "FrameTab.bagequip_dn"),
            bagTab(BagTab::MATERIAL, "MATERIAL", textMaterial, "FrameTab.bagres_nl", "FrameTab.bagres_dn"),
            bagTab(BagTab::OTHER, "OTHER", textOther, "FrameTab.bagothers_nl", "FrameTab.bagothers_dn")};
}
