#pragma once
// The festival's games of chance. Each is a page of the festival's window.

#include "core/managers/UIManager.h"
#include "protocol/FestivalGamesProtocol.h"

enum class FestivalGame : int { pyramid, wheel, eggs, digging };
const char* keyOf(FestivalGame game);  // the key of the game's page

namespace Event {
struct PyramidData {};  // the pyramid's data has arrived, or the gold recharged and spent has changed
struct LuckyTurnplateData {};
struct LuckyTurnplatePanelData {};  // the player's progress
struct KickEggData {};
struct KickEggPanelData {};
struct KickEggReset {};
struct SearchGoldPanelData {};
// The answer to a draw has arrived. If FestivalGamesInfo has no prizes, the server refused the draw, or has mailed them.
struct FestivalRewardData {
    FestivalGame game{};
};
struct FestivalRecordData {
    const std::vector<Winner>& list;
};
// The player has seen the prizes, or taken a box of the egg game.
struct CloseFestivalRewardUI {
    FestivalGame game{};
};
}

// The prizes of one draw, or of several at once.
struct FestivalReward {
    FestivalGame game{};
    std::vector<GamePrize> list;
    std::int64_t rewardGold = 0;  // gold won from the wheel's pool
};
SCREEN(FestivalRewardUI, FestivalReward);

struct ChestReward {
    FestivalGame game{};
    int boxTime = 0;  // the number of draws that opens the box
};
SCREEN(ChestRewardUI, ChestReward);

struct DrawRecords {
    std::vector<Winner> list;
    bool isAsked = false;  // requested, but not received yet
};
SCREEN(FestivalRecordUI, DrawRecords);

struct PrizeList {
    std::vector<GamePrize> list;
};
SCREEN(FestivalPreviewUI, PrizeList);
