/*
 * Shows the selected skill through the shared SkillSheet and adds what this page needs on top of
 * it.
 */
#include "modules/char/ui/CharSkillDesUI.h"

#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"
#include "modules/luomo/LuoMo.h"

void CharSkillDesUI::build(Control& describe) {
    bind(describe, describe.getName());
    sheet_.build(describe, {.cooldown = texts::seconds, .afterItem = " "}, [] { LuoMo::openLuomo(); });
}

void CharSkillDesUI::show(SkillType type, int skillId) {
    constexpr int textLevelNeeded = 111246;
    SkillDetail detail = sheet_.show(type, skillId);
    full->setVisible(detail.isAtTop);
    // needlv and topSign lie inside `full`, so they are seen only when isAtTop is set. A needed
    // level of 50 shows the label, 0 the sign.
    needlv->setString(lang(textLevelNeeded, detail.levelNeeded));
    needlv->setVisible(detail.levelNeeded > 0);
    topSign->setVisible(detail.levelNeeded <= 0);
}
