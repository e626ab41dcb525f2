#pragma once
// What other features may ask of the camps.

#include "core/Client.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Helpers.h"
#include "core/utils/Lang.h"
#include "modules/funcOpen/FuncOpenDefine.h"
#include "protocol/BagProtocol.h"

namespace Camp {

// Asks before the item that changes the player's side is used. Least answer: only the question.
inline void showChangeCampTip(std::int64_t itemId) {
    constexpr int textChangeSides = 11102001;
    auto use = [itemId] { network().sendMsg(CS_USE_BY_ID{itemId, 1}); };
    showTips({.text = lang(textChangeSides), .key = "changeCamp", .confirm = use});
}

inline void openCampJoinUI() {}  // where he is due to choose a side. Least answer: there is no screen for that.
inline void onFlyToBag() {}      // Least answer: no screen shows the battlefield's awards.

inline void openEnterUI() { say(LANG_FUNC_NOT_OPEN); }  // Least answer: there is no battlefield yet.

}
