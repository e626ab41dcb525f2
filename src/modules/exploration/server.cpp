/*
 * Keeps each player's board on the server and decides the steps, the prices and the content of the
 * chests. A roll or reset that isn't allowed is answered with the board as it stands, so that the
 * client can correct its picture. An accepted roll is paid first, then moves the player, opens the
 * chests on the way and grants their content. The same record counts the day's rolls and resets.
 */
#include "config/ExplorationRow.h"
#include "config/SystemParamRow.h"
#include "modules/bag/BagServer.h"
#include "modules/exploration/Exploration.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "server/Awards.h"
#include "server/Deeds.h"

namespace server {

constexpr int freeRollsPerDay = 5, resetsPerDay = 2;
constexpr int awardOfChests = 3210900;  // the chest's kind is added to it

struct ExplorationRecord {
    int pos = 0;
    std::vector<ExplorationItem> awards;
    int rolls = 0, resets = 0, day = 0;  // rolls and resets on `day`
    RECORD(pos, awards, rolls, resets, day)
    // A finished board starts again, so that the new day's free rolls can be used.
    void newDay() {
        // The counters start again in both cases. An unfinished board keeps its position and its
        // awards.
        rolls = resets = 0;
        if (pos < ExplorationDefine::lastCell()) return;
        pos = 0;
        awards.clear();
    }
};

static void tellBoard(Player& player) {
    const ExplorationRecord& board = player.get<ExplorationRecord>();
    // Paid rolls are counted too, so after seven rolls 5 - 7 would give -2 without the lower
    // bound.
    player.send(SC_EXPLORATION_INFO{.rreeCount = std::max(0, freeRollsPerDay - board.rolls),
                                    .resetCount = std::max(0, resetsPerDay - board.resets),
                                    .curPos = board.pos,
                                    .awardList = board.awards});
}

static void onCSExplorationInfo(Player& player, const CS_EXPLORATION_INFO&) { tellBoard(player); }

// Material makes a roll cheaper. It is only taken if the player can pay the remaining gold.
static bool payRoll(Player& player, bool usesMaterial) {
    using namespace ExplorationDefine;
    std::int64_t materials =
        usesMaterial ? std::min<std::int64_t>(countItem(player, MATERIAL_ITEMTID), maxMaterials) : 0;
    std::int64_t price = conf::systemParam(SYSTEM_PARAM_ID) - materials * conf::systemParam(SYSTEM_PARAM_ID_2);
    // The discount may exceed the price. The roll then costs nothing, and no negative sum is paid.
    if (!player.pay(UPDATE_GOLD, std::max<std::int64_t>(0, price))) return false;
    if (materials > 0) takeItem(player, MATERIAL_ITEMTID, materials);
    return true;
}

static void openChest(Player& player, const ExplorationRow& cell, std::vector<ExplorationGain>& gains) {
    constexpr int plain = 1, great = 2;
    Awards held = awardsOf(player.game, awardOfChests + cell.box_type);
    if (held.empty()) return;
    // Both ends of between() can come up, hence the - 1. An empty list has no valid index and has
    // returned above.
    const Award& one = held[std::size_t(player.game.dice.between(0, int(held.size()) - 1))];
    // The client chooses its label by this number: 0 for a plain chest, 2 for the other kinds.
    int awardType = cell.box_type == plain ? 0 : great;
    gains.push_back({one.itemTId, one.cnt, cell.id, awardType});
}

static void onCSExplorationRoll(Player& player, const CS_EXPLORATION_ROLL& request) {
    using namespace ExplorationDefine;
    ExplorationRecord& board = player.get<ExplorationRecord>();
    if (!isOpen(player, EXPLORATION) || board.pos >= lastCell()) return tellBoard(player);
    // Taken before the count goes up: after four rolls the fifth is still free, after five the
    // sixth is paid.
    bool isFree = board.rolls < freeRollsPerDay;
    bool isPaid = isFree || payRoll(player, request.useMaterial == 1);
    if (!isPaid) return tellBoard(player);
    ++board.rolls;
    int steps = player.game.dice.between(1, sidesOfDie);
    // With a last cell of 20, a 4 from cell 19 gives min(23, 20) = 20. The client is still told 4
    // and stops its walk at the end by itself.
    int from = std::exchange(board.pos, std::min(board.pos + steps, lastCell()));
    std::vector<ExplorationGain> gains;
    // Chests that are merely passed open as well: on the way from 3 to 7, the cells 4, 5, 6 and 7
    // are looked at.
    for (int pos = from + 1; pos <= board.pos; ++pos) {
        const ExplorationRow& cell = conf::exploration_data().at(pos);
        if (cell.box_type != 0) openChest(player, cell, gains);
    }
    // Sent before the grant, so that the client knows which gains it still has to show when the
    // bag changes.
    player.send(SC_EXPLORATION_ROLL{steps, gains});
    Awards earned;
    for (const ExplorationGain& gain : gains) {
        board.awards.push_back({gain.Tid, gain.num});
        earned.push_back({.itemTId = gain.Tid, .cnt = gain.num});
    }
    // Granted once for each arrival, because a roll from the last cell is refused above. It isn't
    // added to the board's own list.
    if (board.pos == lastCell()) earned.push_back(finalAward());
    grant(player, earned, BagSource::OTHER);
    did(player, {Did::explore});
}

static void onCSExplorationReset(Player& player, const CS_EXPLORATION_RESET&) {
    using namespace ExplorationDefine;
    ExplorationRecord& board = player.get<ExplorationRecord>();
    bool mayReset = isOpen(player, EXPLORATION) && board.pos >= lastCell() && board.resets < resetsPerDay;
    if (!mayReset) return tellBoard(player);
    if (player.pay(UPDATE_GOLD, conf::systemParam(paramResetPrice))) {
        ++board.resets;
        board.pos = 0;
        board.awards.clear();
        grant(player, {resetAward()}, BagSource::OTHER);
    }
    // Also sent when the payment failed; the client then gets the unchanged board.
    tellBoard(player);
}

static void giveFirstMaterials(Player& player, const Deed& deed) {
    constexpr int firstMaterials = 10;
    if (deed.what == Did::open && deed.target == EXPLORATION)
        grant(player, {{.itemTId = ExplorationDefine::MATERIAL_ITEMTID, .cnt = firstMaterials}}, BagSource::OTHER);
}

static const Feature exploration("exploration", [](Game& game) {
    game.on(onCSExplorationInfo);
    game.on(onCSExplorationRoll);
    game.on(onCSExplorationReset);
    game.onDeed(giveFirstMaterials);
    // "explore 12": puts the player on that cell of the board.
    game.addCommand("explore", [](Player& player, const CommandArgs& words) {
        player.get<ExplorationRecord>().pos = std::clamp(words.whole(), 0, ExplorationDefine::lastCell());
        tellBoard(player);
    });
});

}
