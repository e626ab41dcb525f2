/*
 * Runs the forge window: a row of tabs with one page each, and a list of worn pieces that several
 * pages share. A request enters at onShow, the tab frame picks the tab, and setPageVisible settles
 * the list before it shows the page. While the window is open, it listens for red dots and guide
 * steps. Closing it with the button also ends the forge guide, if that is the current one. The
 * static object at the end registers the window with the client.
 */
#include "modules/equip/ui/EquipUI.h"

#include "core/Client.h"
#include "core/Feature.h"
#include "modules/equip/furnace/EquipComposeUI.h"
#include "modules/equip/furnace/EquipMeltingUI.h"
#include "modules/equip/furnace/ItemSelectUI.h"
#include "modules/equip/ui/EquipListUI.h"
#include "modules/equip/ui/EquipRefineUI.h"
#include "modules/equip/ui/EquipStepUI.h"
#include "modules/equip/ui/EquipStoneUI.h"
#include "modules/equip/ui/EquipStrengthUI.h"
#include "modules/guide/GuideInterface.h"

void EquipUI::build() {
    FrameBigTabUI::build();
    close->onClick = [this] { closeAndEndGuide(); };
}

// If the requested page is open already, it stays as it is, unless a link or a quest wants another item there.
void EquipUI::onShow(const std::string& pageName, std::optional<int> chosen) {
    // No value and 0 both mean that no particular item is wanted. With the strength page open, a
    // request for it with 0 only runs addEvents, while 3 goes through the frame and reaches the
    // page as its argument.
    bool isOpen = chosenTab() && chosenTab()->pageName == pageName;
    if (isOpen && chosen.value_or(0) == 0) addEvents();
    else TabFrame::onShow(pageName, chosen ? std::any(*chosen) : std::any());
}

void EquipUI::addEvents() {
    listen<Event::EquipUIRedEvent>(
        [this](const Event::EquipUIRedEvent& dot) { setRedPointByPageName(dot.pageName, dot.bRed); });
    listen<Event::UIGuideMsg>(&EquipUI::pointForGuide);
    // The listener for red dots is already in place here, so events sent during this call reach
    // the tabs.
    EquipInterface::notifyEquipRedPointUpdate();
    pointForGuide();
}

void EquipUI::onHide() {
    // The list has its own host and is not one of the frame's tabs, so it has to be hidden here,
    // and cleared in onClear, separately from the pages.
    equipList_.hide();
    FrameBigTabUI::onHide();
    EquipInterface::getAllEquipPower();  // sends the total power as an event
}

void EquipUI::onClear() {
    equipList_.clear();
    FrameBigTabUI::onClear();
}

// ---- pages

static TabCnf forgeTab(const char* pageName, int name, const std::string& picture, const std::string& painting,
                       PageKind page) {
    // The name of the picture is completed here: "inlay" gives FrameTab.inlay_nl and
    // FrameTab.inlay_dn. openFunc keeps only the pointer to the page name, so that text must
    // outlive the tab, as a constant does.
    return {.pageName = pageName,
            .tabName = lang(name),
            .norImg = "FrameTab." + picture + "_nl",
            .choImg = "FrameTab." + picture + "_dn",
            .page = std::move(page),
            .bg = painting,
            .openFunc = [pageName] { return EquipInterface::checkCanOpen(pageName); }};
}

std::vector<TabCnf> EquipUI::getTabList() {
    constexpr int textStrength = 100209, textStone = 100210, textRefine = 100484;
    constexpr int textCompose = 100211, textMelting = 100212, textStep = 100213;
    return {forgeTab(EquipPage::strength, textStrength, "inlay", "ui/qk/qkjpg/qk.jpg.forge01.jpg",
                     pageKind<EquipStrengthUI>("equip/EquipStrengthUISkin")),
            forgeTab(EquipPage::stone, textStone, "jewel", "ui/qk/qkjpg/qk.jpg.forge01.jpg",
                     pageKind<EquipStoneUI>("equip/EquipStoneUISkin")),
            forgeTab(EquipPage::refine, textRefine, "refine", "ui/qk/qkjpg/qk.jpg.jinglian.jpg",
                     pageKind<EquipRefineUI>("equip/EquipRefineSkin")),
            forgeTab(EquipPage::compose, textCompose, "compose", "ui/qk/qkjpg/qk.jpg.forge02.jpg",
                     pageKind<EquipComposeUI>("equip/EquipComposeUISkin")),
            forgeTab(EquipPage::melting, textMelting, "dipper", "ui/qk/qkjpg/qk.jpg.forge04.jpg",
                     pageKind<EquipMeltingUI>("equip/EquipMeltingUISkin")),
            forgeTab(EquipPage::step, textStep, "step", "ui/qk/qkjpg/qk.jpg.forge03.jpg",
                     pageKind<EquipStepUI>("equip/EquipStepUISkin"))};
}

// The list is shown first, because it must receive the page's first selection.
void EquipUI::setPageVisible(int index, bool visible, const std::any& argument) {
    const std::string& pageName = tab(index).pageName;
    // Hiding a page leaves the list alone. Going from strength to stone therefore keeps it and
    // only passes the new page name, while going to compose or melting hides it.
    bool hasList = pageName != EquipPage::compose && pageName != EquipPage::melting;
    if (visible && hasList) equipList_.show("list", pageKind<EquipListUI>("equip/EquipListUISkin"), pageName);
    else if (visible) equipList_.hide();
    FrameBigTabUI::setPageVisible(index, visible, argument);
}

// ---- the guide

void EquipUI::pointForGuide() {
    constexpr int stepAtClose = 5;
    // The check is made with step 4, the one before the step that points at the close button.
    if (!guideInfo().checkInGuide(GUIDE_ID::FORGE_GUIDE, stepAtClose - 1)) return;
    GuideInterface::doGuide(close.get(), GUIDE_ID::FORGE_GUIDE, stepAtClose, {.isShowAni = true});
}

void EquipUI::closeAndEndGuide() {
    closeUI();
    GuideInfo& guide = guideInfo();
    // During another guide, closing the window leaves that guide as it is and does not continue
    // the quest.
    if (guide.getCurGuideStep().guideId != GUIDE_ID::FORGE_GUIDE) return;
    guide.setCurGuideStep(GUIDE_ID::OVER_GUIDE);
    GuideInterface::continueRunTask();
}

static const Feature equipScreens("equipScreens", [](Client& client) {
    // The last two arguments fit the parameters of onShow: the strength page, with no chosen item.
    client.uiManager.add<EquipUI>(Screen::EquipUI, {.layout = EquipUI::layout, .isFullScreen = true},
                                  EquipPage::strength, std::nullopt);
    GuideInterface::addIntroducedWindow(GUIDE_ID::FORGE_GUIDE, Screen::EquipUI);
    client.uiManager.add<ItemSelectUI>(
        Screen::ItemSelectUI,
        {.foreground = Foreground::presentation, .layout = "equip/ItemSelectUISkin", .isUnused = true},
        {.selectMaxCnt = 4, .curId = EquipDefine::CLIP_WEAPON_ID});
});
