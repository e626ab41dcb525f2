#include "modules/char/Char.h"

#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Helpers.h"
#include "core/utils/Math.h"
#include "modules/battleScene/Hud.h"
#include "modules/char/CharDefine.h"
#include "modules/char/ui/CharDressUI.h"
#include "modules/char/ui/CharInfoUI.h"
#include "modules/char/ui/CharSkillUI.h"
#include "modules/char/ui/CharTitleUI.h"
#include "modules/char/ui/CharUI.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/master/MasterDefine.h"
#include "protocol/OtherPlayerProtocol.h"

#include <fmt/format.h>

// ---- the window

static TabCnf tabOf(ClosedEntry entry, const char* pageName, int caption, PageKind page, const char* bg = "") {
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

Panel* openCharUI(const std::string& pageName) {
    for (const TabCnf& tab : CharDefine::tabs()) {
        bool isWanted = (pageName.empty() || tab.pageName == pageName) && tab.openFunc();
        if (isWanted && !master().isClosedEntry(ENTRY_CHAR)) return uiManager().openUI(Screen::CharUI, tab.pageName);
    }
    say(LANG_FUNC_NOT_OPEN);
    return nullptr;
}

// ---- attributes

static Char::AttRow plainRow(int caption, std::int64_t value) { return {lang(caption), std::to_string(value)}; }

Char::AttList Char::getBaseAttList(const OtherPlayerData& who) {
    return {plainRow(86306, who.attack), plainRow(86307, who.defense), plainRow(86308, who.maxHp),
            plainRow(100108, who.hit),   plainRow(100109, who.critic), plainRow(100110, who.evade),
            plainRow(100111, who.tenaci)};
}

Char::AttList Char::getSpecialAttList(const OtherPlayerData& who) {
    auto percent = [](std::int64_t hundredths) {
        return fmt::format("{:.1f}%", Math::getFloorDecimal(double(hundredths) / 100, 1));
    };
    return {{lang(70111), fmt::format("{}%", who.criticalDamage / 100 + DEFAULT_CRITICAL_DAMAGE)},
            {lang(70112), percent(who.deepenDamage)},
            {lang(70113), percent(who.reduceDamage)}};
}

Char::AttList Char::getOtherAttList(const OtherPlayerData& who) {
    return {plainRow(100112, who.evil), plainRow(100113, who.charm), plainRow(100114, who.honey)};
}

static const Feature character("char", [](Client& client) {
    client.uiManager.add<CharUI>(Screen::CharUI, {.layout = FrameBigTabUI::layout, .isFullScreen = true}, "char");
    hud().addButton(FUNCBTNDEFINE::ROLE, {.open = [] { openCharUI(); }});
    useCodes().add(8, [](const BagUnit&) { openCharUI("skill"); });
    gainWays().add(67, [](int) { openCharUI("skill"); });
    gainWays().add(68, [](int) { openCharUI("dress"); });
});
