/*
 * Sets up the character window with its four tabs and the ways into it. Each way in goes through
 * openCharUI, which picks a tab from CharDefine::tabs and refuses if none may be opened.
 */
#include "modules/char/Char.h"

#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Helpers.h"
#include "modules/battleScene/Hud.h"
#include "modules/char/CharDefine.h"
#include "modules/char/ui/CharDressUI.h"
#include "modules/char/ui/CharInfoUI.h"
#include "modules/char/ui/CharSkillUI.h"
#include "modules/char/ui/CharTitleUI.h"
#include "modules/char/ui/CharUI.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"

// ---- the window

static TabCnf tabOf(ClosedEntry entry, const char* pageName, int caption, PageKind page, const char* bg = "") {
    // openFunc asks for the entry's state at each call, so a tab follows an entry that opens or
    // closes later.
    return {.pageName = pageName, .tabName = lang(caption), .page = std::move(page), .bg = bg, .openFunc = [entry] {
        return !master().isClosedEntry(entry);
    }};
}

std::vector<TabCnf> CharDefine::tabs() {
    return {tabOf(ENTRY_CHAR_INFO, "char", 100115, pageKind<CharInfoUI>("char/CharInfoUISkin")),
            tabOf(ENTRY_CHAR_SKILL, "skill", 100116, pageKind<CharSkillUI>("char/CharSkillUISkin"),
                  "ui/qk/qkjpg/qk.jpg.skill01.jpg"),
            tabOf(ENTRY_CHAR_DRESS, "dress", 100117, pageKind<CharDressUI>("char/CharDressUISkin")),
            tabOf(ENTRY_CHAR_TITLE, "title", 100118, pageKind<CharTitleUI>("char/CharTitleUISkin"))};
}

// An empty name takes the first open tab: if the info entry is closed, the skill tab opens. A
// named tab that is closed gets no substitute; the player is told so and the result is null.
Panel* openCharUI(const std::string& pageName, std::optional<int> chosen) {
    for (const TabCnf& tab : CharDefine::tabs()) {
        bool isWanted = (pageName.empty() || tab.pageName == pageName) && tab.openFunc();
        // If the whole window is closed, each tab is skipped and the loop ends in the refusal.
        if (!isWanted || master().isClosedEntry(ENTRY_CHAR)) continue;
        return uiManager().openUI(Screen::CharUI, tab.pageName, chosen);
    }
    refuse(LANG_FUNC_NOT_OPEN);
    return nullptr;
}

static const Feature character("char", [](Client& client) {
    client.uiManager.add<CharUI>(Screen::CharUI, {.layout = FrameBigTabUI::layout, .isFullScreen = true}, "char",
                                 std::nullopt);
    hud().addButton(FUNCBTNDEFINE::ROLE, {.open = [] { openCharUI(); }});
    useCodes().add(8, [](const BagUnit&) { openCharUI("skill"); });
    // The group or dress id is handed on as chosen, for the tab that opens.
    gainWays().add(67, [](int group) { openCharUI("skill", group); });
    gainWays().add(68, [](int dressId) { openCharUI("dress", dressId); });
});
