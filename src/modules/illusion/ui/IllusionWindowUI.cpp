/*
 * Builds one tab for each growth line that has illusions, all with the same kind of page but with
 * their own line type as argument. onShow translates the requested type into the key by which the
 * frame opens a tab.
 */
#include "modules/illusion/ui/IllusionWindowUI.h"

#include "core/utils/Lang.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/illusion/ui/IllusionUI.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/mount/ui/LineTab.h"

static constexpr int textIllusions = 105160;

void IllusionWindowUI::onShow(MountType type) { FrameSmallTabUI::onShow(MountDefine::kindOf(type).funStr); }

std::string IllusionWindowUI::getUITitle() { return lang(textIllusions); }

std::vector<TabCnf> IllusionWindowUI::getTabList() {
    std::vector<TabCnf> tabs;
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        if (!Illusion::hasIllusions(kind.sType)) continue;
        TabCnf& tab = tabs.emplace_back(tabOfLine(kind));
        tab.page = pageKind<IllusionUI>("illusion/IllusionUISkin");
        tab.pageKey = "illusion";
        tab.argument = kind.sType;
        tab.bg = "ui/qk/qkjpg/qk.jpg.mount01.jpg";
        // The captured reference names the element of TAB_LIST, not the loop variable, so it still
        // works when the dot is evaluated after the loop.
        tab.showRedDot = [&kind] { return Illusion::hasSomethingToDo(kind.sType); };
    }
    return tabs;
}

void IllusionWindowUI::addEvents() {
    // Any of these events can change the answer of hasSomethingToDo, so each one redraws the dots.
    listen<Event::ClosedEntryUpdate, Event::BagRefresh, Event::OpenCertainFunc, Event::IllusionInfoListRefresh,
           Event::IllusionDetailInfoUpdate, Event::MountUIStepSet>(&IllusionWindowUI::showRedDot);
}
