#pragma once
// The tag of the question whether to leave a dungeon or a battle. Close this question when the result comes, as leaving
// would then give up the awards:
//     showTips(scope(), {.text = lang(textReallyLeave), .confirm = leave, .tag = leaveQuestion});
//     closeTips(leaveQuestion);

#include "core/dialogs/TipsUI.h"

inline constexpr std::int64_t leaveQuestion = -1;
