#pragma once

#include "core/managers/UIManager.h"
#include "protocol/Ids.h"

namespace Event {
struct MiningInfoUpdate {};     // ore that can be dug
struct MyMiningInfoUpdate {};   // the player's own ore
struct AssistInfoUpdate {};     // ore of other members
struct AssistTimesUpdate {};    // how often the player has carried ore today
struct MiningFreeDigUpdate {};  // a red dot may have changed
struct GetMiningAward {         // the player has got the award for his own ore
    std::int64_t produceTime;
};
struct GetAssistAwardSuccess {  // the player has got the award for carrying a member's ore
    PlayerId playerId;
    std::int64_t produceTime;
};
}

struct GuildMineName {
    std::string name;
    Color color;
};

namespace GuildMineInterface {

std::optional<GuildMineName> getMineName(int mineId);
// Opens the page "dragList", "myMineList" or "assistList"; empty: the first with something to do.
bool openGuildMine(const std::string& page);

}

SCREEN(GuildMineUI, std::string page);
