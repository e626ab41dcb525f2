#pragma once
// Whether he really wants to leave a dungeon or a battle. The question goes when the result comes, for yes would now give
// its awards up:
//     showTips(scope(), {.text = lang(textReallyLeave), .confirm = leave, .tag = leaveQuestion});
//     closeTips(leaveQuestion);

#include "core/dialogs/TipsUI.h"

inline constexpr std::int64_t leaveQuestion = -1;
