/*
 * Answers questions about the inner arts from luoMoInfo() and the configured rows, and opens their
 * window once the gate lets the player through.
 */
#include "modules/luomo/LuoMo.h"

#include "config/LuoMoRow.h"
#include "core/utils/SharedTexts.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/Gate.h"
#include "modules/luomo/LuoMoInfo.h"

namespace LuoMo {

void openLuomo() {
    if (Gate().func(CHAR_LUOMO).entry(ENTRY_CHAR_NEIKUNG, texts::functionClosedForNow).checkOrSay())
        uiManager().openUI(Screen::LuoMoWindowUI);
}

// An art within reach counts as out of reach while the function is closed, but a learnt one stays
// learnt. A skill that is no art's halo gives number 0 and so NO_CAN_GETED.
LuoMoStatus getLuoMoStatus(int skillId) {
    LuoMoStatus status = luoMoInfo().getStatus(LuoMoInfo::getLuoMoIDBySkillID(skillId));
    return status == CAN_GETED && !FuncOpen::checkSysFuncOpen(CHAR_LUOMO) ? NO_CAN_GETED : status;
}

bool hasArtOf(int bookTId) {
    return std::ranges::any_of(conf::neigong().rows(), [bookTId](const LuoMoRow& row) {
        return row.item_cond == bookTId && luoMoInfo().getStatus(row.id) == ALREADY_GETED;
    });
}

bool checkRedNotice() {
    return std::ranges::any_of(conf::neigong().rows(), [](const LuoMoRow& row) { return luoMoInfo().hasWork(row.id); });
}

}
