/*
 * Decides on the server which step awards a player may take, and pays them. The whole record is
 * sent when the player enters, when a step is reached and when a growth line opens. A claim is
 * checked against the table, the reached step and the list of taken ids, which is kept for each
 * player.
 */
#include "config/AdvanceAwardRow.h"
#include "core/utils/SharedTexts.h"
#include "modules/advanceReward/AdvanceReward.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/mount/MountServer.h"
#include "protocol/WelfareHallProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"

namespace server {

using AdvanceReward::growthLines;

struct AdvanceAwards {
    // Row ids from the award table; an id in here is never paid again.
    std::vector<int> taken;
    RECORD(taken)
};

// None: the player doesn't have that growth line yet.
static std::optional<int> stepOf(Player& player, int kind) {
    // The kind can come straight from a client's request, so it is checked before it is used as an
    // index.
    if (kind < 1 || kind > int(std::size(growthLines))) return {};
    MountType type = growthLines[kind - 1];
    if (!isOpen(player, MountDefine::kindOf(type).function)) return {};
    return lineOf(player, type).step;
}

static void sendAdvanceAwards(Player& player) {
    SC_LOOP_ACTIVITY_JINJIE packet;
    const std::vector<int>& taken = player.get<AdvanceAwards>().taken;
    for (int kind = 1; kind <= int(std::size(growthLines)); ++kind) {
        std::optional<int> reached = stepOf(player, kind);
        if (!reached) continue;
        AdvanceLine line{.id = kind};
        for (const AdvanceAwardRow& row : conf::advance_award().rows()) {
            if (row.kind != kind) continue;
            // The membership test becomes the state, 0 or 1, and the reached step becomes the
            // count that canTake() compares with the award's step.
            line.awards.push_back({row.id, contains(taken, row.id), row.step, *reached, row.award});
        }
        if (!line.awards.empty()) packet.list.push_back(std::move(line));
    }
    player.send(packet);
}

static void onCSLoopActivityJinjie(Player& player, const CS_LOOP_ACTIVITY_JINJIE& request) {
    std::vector<int>& taken = player.get<AdvanceAwards>().taken;
    const AdvanceAwardRow* row = conf::advance_award().find(request.awardId);
    // The row must belong to the requested line, or a high step in one line could pay for an award
    // of another. A line that isn't open counts as step 0.
    bool isEarned = row && row->kind == request.kind && stepOf(player, request.kind).value_or(0) >= row->step;
    // row is read on the right only if isEarned holds, which implies that it was found.
    if (!isEarned || contains(taken, row->id)) {
        // Sends the record again, so that a client with an outdated one shows the real state.
        sendAdvanceAwards(player);
        return player.send(SC_ACTIVITY_ERROR{texts::cannotClaimYet});
    }
    taken.push_back(row->id);
    grant(player, row->award, BagSource::OTHER);
    player.send(SC_LOOP_ACTIVITY_JINJIE_SUCC{request.kind, row->id});
}

static const Feature advanceReward("advanceReward", [](Game& game) {
    game.onEnter(sendAdvanceAwards);
    game.onDeed([](Player& player, const Deed& deed) {
        bool isNewLine = deed.what == Did::open && std::ranges::any_of(growthLines, [&](MountType type) {
            return MountDefine::kindOf(type).function == deed.target;
        });
        if (deed.what == Did::step || isNewLine) sendAdvanceAwards(player);
    });
    game.on(onCSLoopActivityJinjie);
});

}
