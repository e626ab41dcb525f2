/*
 * Shows the ranking of players and guilds together with the awards that can be claimed for them.
 * onShow draws what mazeInfo() already holds, then asks the server for a newer ranking; its
 * arrival, like a claimed award, raises an event that runs refresh() again. The awards go through
 * offerOf, which turns a table row and a claim state into an offer whose take action sends the
 * request.
 */
#include "modules/maze/ui/MazeRankUI.h"

#include "core/net/Network.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/Common.h"
#include "core/utils/SharedTexts.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textSeconds = 6353;
static constexpr ClaimLook claimLook{.stamp = "imgGet", .glow = effects::stateLight};

struct MazeRankUI::Runner : RankLine {
    Child<Label> txtName{this, "txtName"}, txtGuildName{this, "txtGuildName"}, txtTime{this, "txtTime"};
    // Takes the name separately because the player's own row uses the name from his attributes,
    // not the one in the ranking entry. The time stays blank while the result is 0.
    void show(const MazeRanked& runner, const std::string& name) {
        showRank(runner.rank);
        txtName->setString(Common::stripServerName(name));
        txtGuildName->setString(runner.guildName.empty() ? lang(texts::nobody) : runner.guildName);
        txtTime->setString(runner.result > 0 ? lang(textSeconds, runner.result) : "");
    }
};

struct MazeRankUI::Guild : ClaimRow {
    Guild() : ClaimRow(claimLook) {}
    Child<Label> txtGuildName{this, "txtGuildName"}, txtDes{this, "txtDes"};
};

// Translates the maze's claim states into those of the shared claim rows; whatever is neither
// taken nor ready becomes notYet.
static Claim claimOf(MazeClaim claim) {
    if (claim == MazeClaim::taken) return Claim::taken;
    return claim == MazeClaim::ready ? Claim::ready : Claim::notYet;
}

// Awards for a guild's rank can only be claimed after the race.
static Claim claimAfterRace(MazeClaim claim) {
    // Only ready is held back while the maze is open; an award already taken keeps showing as
    // taken.
    return claim == MazeClaim::ready && MazeInterface::checkMazeOpen() ? Claim::notYet : claimOf(claim);
}

static ClaimOffer offerOf(MazeAward kind, Claim claim, const MazeRankAwardRow& row) {
    // The id packs kind and rank, so rank 3 of a kind with value 2 gives 23. Ranks must stay below
    // 10 for this to be reversible. The request itself names only the kind.
    return {.id = int(kind) * 10 + row.rank, .claim = claim, .awards = row.award_items, .take = [kind] {
        MazeInterface::reqGetAward(kind);
    }};
}

// Must run after the row is shown, with the same claim as its offer.
static void hideUnclaimable(Control& row, Claim claim) { row.need(claimLook.button).setVisible(claim == Claim::ready); }

void MazeRankUI::build() {
    help->onClick = [] { uiManager().openUI(Screen::MazeRankAwardTipUI); };
}

void MazeRankUI::onShow() {
    // Listens before asking, so the answer can't be missed.
    listen<Event::MazeRankRefresh, Event::MazeAwardTaken>(&MazeRankUI::refresh);
    refresh();
    network().sendMsg(CS_GET_MAZE_RANK{});
    constexpr double secondsBetweenRankings = 10;
    every(secondsBetweenRankings, [] {
        if (MazeInterface::checkMazeOpen()) network().sendMsg(CS_GET_MAZE_RANK{});  // others may have reached the goal
    });
}

void MazeRankUI::refresh() {
    updateRankList();
    updateGuildRankList();
    initParticipateAward();
    initPersonalAward();
}

void MazeRankUI::updateRankList() {
    const MazeInfo& info = mazeInfo();
    imgNoRank->setVisible(info.rank.empty());
    // Keeps the scroll position, as the list is refilled every ten seconds while the player may be
    // reading it.
    fill(*lvRank, info.rank, [](Runner& row, const MazeRanked& runner, int) { row.show(runner, runner.playerName); },
         {.jumpToTop = false});
    rowOf<Runner>(*ownRow).show(info.myRank, master().attributes().playerName);
}

void MazeRankUI::updateGuildRankList() {
    constexpr int guilds = 3, textGuildRank = 6354;
    std::vector<ClaimOffer> offers;
    for (int rank = 1; rank <= guilds; ++rank) {
        const auto& list = mazeInfo().guildRank;
        // The server's list may be shorter than three guilds; a rank beyond its end has no claim.
        MazeClaim claim = rank <= int(list.size()) ? MazeClaim(list[std::size_t(rank - 1)].status) : MazeClaim::none;
        offers.push_back(offerOf(MazeAward::guildRank, claimAfterRace(claim), conf::maze_guild_rank_award().at(rank)));
    }
    fillClaims<Guild>(*lvGuildRank, std::move(offers), [](Guild& row, const ClaimOffer& offer) {
        const auto& list = mazeInfo().guildRank;
        // Gets the rank back from the id built in offerOf: 23 % 10 = 3.
        int rank = offer.id % 10;
        bool isThere = rank <= int(list.size()) && !list[std::size_t(rank - 1)].guildName.empty();
        row.txtGuildName->setString(isThere ? list[std::size_t(rank - 1)].guildName : lang(texts::nobody));
        row.txtDes->setString(lang(textGuildRank, rank));
        hideUnclaimable(dynamic_cast<Control&>(*row.txtDes->getParent()), offer.claim);
    });
}

void MazeRankUI::initParticipateAward() {
    Claim claim = claimAfterRace(mazeInfo().guildJoinStatus);
    // Row 0 of the guild table holds the award for taking part.
    rowOf<Guild>(*guildRankItem).show(offerOf(MazeAward::guildJoin, claim, conf::maze_guild_rank_award().at(0)));
    hideUnclaimable(*guildRankItem, claim);
    guildsWait->setVisible(claim == Claim::notYet);
}

// If the player has no award, shows that of the first place.
void MazeRankUI::initPersonalAward() {
    constexpr int lastOwnAward = 5;
    const MazeInfo& info = mazeInfo();
    // Ranks 1 to 5 have rows of their own; others use row 0. Rank 3 gives 3, and rank 7 gives 0 if
    // its award is ready or taken, but 1 if the status is none.
    int rank = info.myRank.rank >= 1 && info.myRank.rank <= lastOwnAward ? info.myRank.rank : 0;
    if (info.status == MazeClaim::none && rank == 0) rank = 1;
    Claim claim = claimOf(info.status);
    struct Own : ClaimRow {
        Own() : ClaimRow(claimLook) {}
    };
    rowOf<Own>(*personalAward).show(offerOf(MazeAward::personal, claim, conf::maze_rank_award().at(rank)));
    hideUnclaimable(*personalAward, claim);
}
