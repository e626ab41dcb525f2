/*
 * Answers requests for a leaderboard and for a player's looks, and tells those online at intervals
 * that the rankings have changed. A ranking is computed from all players at each request and isn't
 * stored. An open leaderboard in the client reacts to the notice by requesting its list again.
 */
#include "modules/mount/MountServer.h"
#include "modules/rank/RankServer.h"
#include "modules/title/TitleServer.h"

namespace server {

constexpr int maxEntries = 100;
constexpr double secondsBetweenUpdates = 1800;

static std::int64_t valueOf(Player& player, const RankKind& kind) {
    if (kind.type == RankType::Fight) return player.data.fight;
    if (kind.type == RankType::Lev) return player.data.level;
    const GrowthLine& line = lineOf(player, *kind.line);
    // A line with figure 0 counts as 0 whatever its step, which keeps the player off the board.
    return line.figure == 0 ? 0 : line.step;
}

std::vector<RankEntry> ranking(Game& game, const RankKind& kind) {
    std::vector<RankEntry> ranking;
    for (Player* ranked : game.everybody()) {
        const PlayerData& data = ranked->data;
        std::int64_t value = valueOf(*ranked, kind);
        if (value <= 0) continue;
        ranking.push_back({.roleId = ranked->id,
                           .name = data.playerName,
                           .vip = int(data.vip),
                           .guildName = data.guildName,
                           .rankValue = value,
                           .fight = data.fight,
                           .unionId = int(data.unionId)});
    }
    // With std::greater, value decides before power: (50, 900) comes before (50, 700), and both
    // before (49, 5000).
    auto order = [](const RankEntry& entry) { return std::pair(entry.rankValue, entry.fight); };
    std::ranges::stable_sort(ranking, std::greater(), order);
    return ranking;
}

static void onCSRankData(Player& player, const CS_RANK_DATA& request) {
    const RankKind* kind = RankDefine::findKind(request.type);
    if (!kind) return;
    SC_RANK_DATA answer{request.type, ranking(player.game, *kind)};
    // Cut here and not in ranking(), whose other callers get everyone. The check is needed because
    // resize would fill a list of 30 up to 100 with empty entries.
    if (answer.list.size() > maxEntries) answer.list.resize(maxEntries);
    player.send(answer);
}

static void onCSRankPlayerData(Player& player, const CS_RANK_PLAYER_DATA& request) {
    Player* ranked = player.game.find(request.playerId);
    if (!ranked) return;
    const PlayerData& data = ranked->data;
    player.send(SC_RANK_PLAYER_DATA{{.cloth = data.dressId,
                                     .wing = data.wingFigure,
                                     .weapon = data.armsFigure,
                                     .sex = int(data.sex),
                                     .carrer = int(data.profession)}});
}

struct RankClock {
    double left = secondsBetweenUpdates;
};

static void announceUpdates(Game& game, double seconds) {
    RankClock& clock = game.unsaved<RankClock>();
    clock.left -= seconds;
    if (clock.left > 0) return;
    // Starts a full interval again and drops the overshoot: with 0.3 seconds left and a pass of
    // 0.5, the next notice is still 1800 seconds away.
    clock.left = secondsBetweenUpdates;
    for (Player* player : game.online()) player->send(SC_RANK_UPDATE{});
}

static const Feature rank("rank", [](Game& game) {
    game.on(onCSRankData);
    game.on(onCSRankPlayerData);
    game.onPass(announceUpdates);
});

}
