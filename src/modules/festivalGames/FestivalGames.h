#pragma once
// The festival's games of chance. Each is a page of the festival's window; these small windows belong to them all.

#include "core/managers/UIManager.h"
#include "protocol/FestivalGamesProtocol.h"

enum class FestivalGame : int { pyramid, wheel, eggs, digging };
const char* keyOf(FestivalGame game);  // of its page

namespace Event {
struct PyramidData {};  // its prizes, level or prices
struct LuckyTurnplateData {};
struct LuckyTurnplatePanelData {};  // how far the player is
struct KickEggData {};
struct KickEggPanelData {};
struct KickEggReset {};
struct SearchGoldPanelData {};
// An answer to a draw has come. FestivalGamesInfo has what was drawn; nothing: the server refused.
struct FestivalRewardData {
    FestivalGame game{};
};
struct FestivalRecordData {
    const std::vector<Winner>& list;
};
// What was drawn has been looked at, or a box was taken.
struct CloseFestivalRewardUI {
    FestivalGame game{};
};
}

// What one draw, or ten, have brought.
struct FestivalReward {
    FestivalGame game{};
    std::vector<GamePrize> list;
    std::int64_t rewardGold = 0;  // from the wheel's pool
};
SCREEN(FestivalRewardUI, FestivalReward);

struct ChestReward {
    FestivalGame game{};
    int boxTime = 0;  // the box that opens after so many draws
};
SCREEN(ChestRewardUI, ChestReward);

struct DrawRecords {
    std::vector<Winner> list;
    bool isAsked = false;  // the server has still to tell them
};
SCREEN(FestivalRecordUI, DrawRecords);

struct PrizePool {
    std::vector<GamePrize> list;
};
SCREEN(FestivalPreviewUI, PrizePool);
