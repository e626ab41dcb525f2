/*
 * Keeps the pages of the older character window and decides which one opens. The list starts with
 * names and entries only; the feature at the end registers both screens and gives each page its
 * kind, without which the page counts as closed. openOldCharUI then picks a page that isOpenEntry
 * accepts.
 */
#include "modules/unused/charWindows/CharScreens.h"

#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/heroSkill/HeroSkill.h"
#include "modules/luomo/LuoMo.h"
#include "modules/master/Master.h"
#include "modules/playerInfo/PlayerInfo.h"
#include "modules/unused/charWindows/CharPages.h"
#include "modules/unused/charWindows/pages/DressUI.h"
#include "modules/unused/charWindows/pages/HeroSkillUI.h"
#include "modules/unused/charWindows/pages/TitleUI.h"
#include "modules/unused/charWindows/ui/CharInfoUI.h"
#include "modules/unused/charWindows/ui/CharUI.h"
#include "modules/unused/charWindows/ui/ShowInfoUI.h"

std::vector<CharPage>& charPages() {
    using Pages = std::vector<CharPage>;
    return kept<Pages>([] {
        // The order matters twice: it is that of the tabs, and that in which openOldCharUI
        // searches when it gets no name.
        return Pages{{"char", ENTRY_CHAR_INFO},
                     {"skill", ENTRY_CHAR_SKILL},
                     {"dress", ENTRY_CHAR_DRESS},
                     {"title", ENTRY_CHAR_TITLE},
                     {"neikung", ENTRY_CHAR_NEIKUNG, CHAR_LUOMO}};
    });
}

CharPage* charPage(const std::string& pageName) { return findIn(charPages(), pageName, &CharPage::name); }

static void addCharPage(const std::string& pageName, PageKind kind, Call<bool()> showRedDot = {}) {
    CharPage* page = charPage(pageName);
    // A page takes one kind. An unknown name or a second registration fails here, so two features
    // can't claim the same tab.
    require(page && !page->kind, "the character window has no free page " + pageName);
    page->kind = std::move(kind);
    page->showRedDot = std::move(showRedDot);
}

bool isOpenEntry(const std::string& pageName) {
    const CharPage* page = charPage(pageName);
    return page && page->kind && FuncOpen::checkFuncOpenWithoutClose(page->function, page->entry);
}

Panel* openOldCharUI(const std::string& pageName, int param) {
    // An empty name matches each page, so the first open one wins. With a name only that page will
    // do: if it is locked, no other page replaces it.
    auto* page = findIf(charPages(), [&](const CharPage& one) {
        return (pageName.empty() || one.name == pageName) && isOpenEntry(one.name);
    });
    // ENTRY_CHAR closes the window as a whole, even while some of its pages are open.
    if (page && !master().isClosedEntry(ENTRY_CHAR)) {
        return uiManager().openUI(Screen::OldCharUI, page->name, param);
    }
    refuse(LANG_FUNC_NOT_OPEN);
    return nullptr;
}

static const Feature charScreens("charScreens", [](Client& client) {
    client.uiManager.add<Summary::CharUI>(Screen::OldCharUI, {.layout = "char/CharUISkin"}, "char", 0);
    client.uiManager.add<ShowInfoUI>(Screen::ShowInfoUI, {.layout = "char/ShowInfoUISkin"}, FIRST_BOT);
    addCharPage("char", pageKind<Summary::CharInfoUI>("char/CharSummaryUISkin"));
    addCharPage("skill", pageKind<HeroSkillUI>("char/HeroSkillUISkin"),
                [] { return HeroSkill::getIsCanLevelSkill().has_value(); });
    addCharPage("dress", pageKind<DressUI>("dress/DressUISkin"));
    addCharPage("title", pageKind<TitleUI>("title/TitleUISkin"));
    addCharPage("neikung", LuoMo::page(), LuoMo::checkRedNotice);
});
