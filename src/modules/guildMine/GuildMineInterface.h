#pragma once
// The guild's mine, as other features see it.

#include "core/managers/UIManager.h"
#include "protocol/Ids.h"

namespace Event {
struct MiningInfoUpdate {};     // what there is to dig
struct MyMiningInfoUpdate {};   // the player's own mines
struct AssistInfoUpdate {};     // his mates'
struct AssistTimesUpdate {};    // how many he has carried today
struct MiningFreeDigUpdate {};  // a red dot may have changed
// He has got what his own mine, or carrying a mate's, brings.
struct GetMiningAward {
    std::int64_t produceTime;
};
struct GetAssistAwardSuccess {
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
// On the page "dragList", "myMineList" or "assistList"; "": where there is most to do.
void openGuildMine(const std::string& page);

}

SCREEN(GuildMineUI, std::string page);
