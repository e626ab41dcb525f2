/*
 * Builds one tab for each entry of MountDefine::TAB_LIST, all with the same page class, and puts a
 * red dot on lines where a better piece is waiting. onUpdateTabs gets from a tab back to its line
 * through pageName. The dots are worked out again on two events and, through the header, at each
 * tab choice.
 */
#include "modules/mount/equipment/MountRefineUI.h"

#include "config/ItemRow.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/mount/LineEquip.h"
#include "modules/mount/equipment/MountRefineContentUI.h"
#include "modules/mount/ui/LineTab.h"

void MountRefineUI::onShow(const EquipRefineChoice& choice) {
    TabFrame::onShow(MountDefine::kindOf(choice.funStr).funStr, choice);
}

std::vector<TabCnf> MountRefineUI::getTabList() {
    std::vector<TabCnf> tabs;
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        TabCnf& tab = tabs.emplace_back(tabOfLine(kind));
        tab.page = pageKind<MountRefineContentUI>("mount/MountRefineUISkin");
        tab.pageKey = "refine";
        tab.argument = EquipRefineChoice{kind.sType};
        tab.bg = "ui/qk/qkjpg/qk.jpg.upgrade.jpg";
    }
    return tabs;
}

void MountRefineUI::addEvents() { listen<Event::ClosedEntryUpdate, Event::BagRefresh>(&MountRefineUI::onUpdateTabs); }

// Loops over the worn pieces, so a place with nothing worn never gives a dot. A higher step alone
// is enough, even with less power.
static bool hasStrongerPiece(const MountKind& kind) {
    for (const auto& [place, worn] : Bag::getBagByType(kind.bagType)) {
        for (const BagUnit* piece : Bag::getItemByTypeAndSubType(kind.equipType, place)) {
            bool isStronger = piece->step > worn.step || piece->power > worn.power;
            if (isStronger && MountLogic::checkCanWear(*piece)) return true;
        }
    }
    return false;
}

static bool hasUseForAPiece(const MountKind& kind) {
    auto hasUse = [](const auto& place) { return Mount::hasMountEquipUse(place.second.front()); };
    return std::ranges::any_of(Item::getItemsByType(kind.equipType), hasUse);
}

// Tabs count from 1, and pageName must stay a name that findKind knows.
void MountRefineUI::onUpdateTabs() {
    for (int index = 1; index <= std::ssize(tabs()); ++index) {
        const MountKind& kind = *MountDefine::findKind(tab(index).pageName);
        setRedPointByPageIndex(index, hasStrongerPiece(kind) && hasUseForAPiece(kind));
    }
}
