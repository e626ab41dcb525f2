/*
 * Keeps the server's list of the achievements that a player has reached, and answers the client's
 * requests about them. A deed leads to reach(), which compares the player's totals with the goals
 * in the table and adds claimable entries to Achievements. A claim marks such an entry as claimed
 * and grants its award. Claimed entries carry points, points give a level, and the level gives
 * attributes, so refreshAttributes() has to follow a change of status.
 */
#include "config/AchieveRow.h"
#include "protocol/AchieveProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Fight.h"

namespace server {

// A row's `measure`: the sum of a deed's amounts, or the largest one (isBest).
struct Measure {
    Did deed;
    bool isBest = false;
};
// A row's `measure` is looked up here with at(), which throws for an unknown name, so a new name
// in the table needs an entry here first.
static const std::map<std::string, Measure> measures{
    {"level", {Did::level, true}}, {"power", {Did::power, true}},
    {"step", {Did::step, true}},   {"strengthen", {Did::strengthen, true}},
    {"task", {Did::task}},         {"gather", {Did::gather}},
    {"login", {Did::login}},       {"kill", {Did::kill}},
    {"killBoss", {Did::killBoss}}, {"passDup", {Did::passDup}},
};

struct Achievements {
    std::vector<AchieveStatus> reached;
    RECORD(reached)

    AchieveStatus* find(int achieveId) { return findIn(reached, achieveId, &AchieveStatus::achieveId); }
};

static std::int64_t measured(Player& player, const AchieveRow& row) {
    const Measure& measure = measures.at(row.measure);
    // The level comes from the character itself and not from the tally, so row.target plays no
    // part in it.
    if (measure.deed == Did::level) return player.data.level;
    Tally done = tally(player, measure.deed, row.target);
    return measure.isBest ? done.best : done.ever;
}

// ---- points, and the attributes that they bring

static std::int64_t pointsOf(Player& player) {
    std::int64_t points = 0;
    for (const AchieveStatus& one : player.get<Achievements>().reached) {
        const AchieveRow* row = conf::achievement_con().find(one.achieveId);
        // An id without a row in the table adds nothing, and neither does an award that is still
        // unclaimed.
        if (row && one.status == ACHIEVE_STATE_GOTREWARD) points += row->achieve;
    }
    return points;
}

static std::int64_t pointsOfAll() {
    std::int64_t points = 0;
    for (const AchieveRow& row : conf::achievement_con().rows()) points += row.achieve;
    return points;
}

// The highest level: it takes the points of all achievements.
static int maxLevel() {
    int level = 1;
    while (25 * level * (level + 1) <= pointsOfAll()) ++level;
    return level;
}

// Thresholds are totals, as points are not spent: 50 for level 2, 150 for level 3. The last step
// asks for all points instead. If the table held 400 points, maxLevel() would be 4, and level 3
// would need 400 rather than 300.
static std::int64_t pointsForNextLevel(int level) {
    return level + 1 < maxLevel() ? 25 * level * (level + 1) : pointsOfAll();
}

static int levelOf(std::int64_t points) {
    int level = 1;
    while (level < maxLevel() && points >= pointsForNextLevel(level)) ++level;
    return level;
}

// Level 1 brings nothing. Level 3 brings 400, 20 and 40, in the order of this list.
static std::vector<AchieveAttr> bonusOf(int level) {
    return {{UPDATE_MAX_HP, 200 * (level - 1)}, {UPDATE_DEFENSE, 10 * (level - 1)}, {UPDATE_ATTACK, 20 * (level - 1)}};
}

static void addAchieveShare(Player& player, Attributes& sum) {
    for (const AchieveAttr& bonus : bonusOf(levelOf(pointsOf(player)))) sum[bonus.attrId] += bonus.attr;
}

// ---- reaching achievements

static void reach(Player& player, std::optional<Did> by) {
    for (const AchieveRow& row : conf::achievement_con().rows()) {
        if (by && measures.at(row.measure).deed != *by) continue;
        // Skipping rows that are already in the list keeps its ids unique. Since totals are
        // compared, one deed may reach several rows at once.
        if (player.get<Achievements>().find(row.id) || measured(player, row) < row.goal) continue;
        player.get<Achievements>().reached.push_back({row.id, ACHIEVE_STATE_CANREWARD});
        player.send(SC_ACHIEVE_ADD{row.id, row.goal});
    }
}

static void onAchieveDeed(Player& player, const Deed& deed) {
    if (!player.isTestPlayer() && !player.isBot()) reach(player, deed.what);
}

// A character that starts at a higher level has claimed all awards but the last.
static void claimInitialAwards(Player& player) {
    reach(player, {});
    std::vector<AchieveStatus>& reached = player.get<Achievements>().reached;
    // The entries are in the table's order here. `i + 1 < size()` also copes with an empty list,
    // where `size() - 1` would wrap around. Only the status changes: the awards themselves are not
    // granted.
    for (std::size_t i = 0; i + 1 < reached.size(); ++i) reached[i].status = ACHIEVE_STATE_GOTREWARD;
    refreshAttributes(player);
}

// ---- answers

// The client shows the first ten as the latest achievements. Claimable ones come first.
static void onCSAchieveData(Player& player, const CS_ACHIEVE_DATA&) {
    std::int64_t points = pointsOf(player);
    int level = levelOf(points);
    std::vector<AchieveStatus> latestFirst = player.get<Achievements>().reached;
    std::ranges::reverse(latestFirst);
    // It must be stable to keep the newest first within both groups. If A, B, C, D were reached in
    // that order and B and D are claimable, D, B, C, A are sent.
    std::ranges::stable_partition(latestFirst, [](auto& one) { return one.status == ACHIEVE_STATE_CANREWARD; });
    player.send(SC_ACHIEVE_DATA{.curAttrExp = points,
                                .statusList = latestFirst,
                                .attrList = bonusOf(level),
                                .totalAttrExp = pointsForNextLevel(level),
                                .currentLv = level,
                                .nextAttrList = bonusOf(std::min(level + 1, maxLevel()))});
}

static void onCSAchieveTypeData(Player& player, const CS_ACHIEVE_TYPE_DATA& request) {
    SC_ACHIEVE_TYPE_DATA answer{request.typeId};
    for (const AchieveRow& row : conf::achievement_con().rows()) {
        if (row.subtype != request.typeId) continue;
        // 100 is kept for rows in the list; the others stop at 99. For 20 kills of 200 the answer
        // is 20 * 100 / 200 = 10. Multiplying first matters, because the division drops fractions.
        if (const AchieveStatus* reached = player.get<Achievements>().find(row.id))
            answer.list.push_back({row.id, 100, reached->status});
        else answer.list.push_back({row.id, int(std::min<std::int64_t>(99, measured(player, row) * 100 / row.goal))});
    }
    player.send(answer);
}

static void onCSAchieveAward(Player& player, const CS_ACHIEVE_AWARD& request) {
    AchieveStatus* reached = player.get<Achievements>().find(request.achieveId);
    const AchieveRow* row = conf::achievement_con().find(request.achieveId);
    if (!row || !reached || reached->status != ACHIEVE_STATE_CANREWARD)
        return player.send(SC_ACHIEVE_AWARD{request.achieveId, Granted::no});
    // This comes before the grant, so a repeated request is refused above, and `reached` is no
    // longer needed should the vector grow during grant().
    reached->status = ACHIEVE_STATE_GOTREWARD;
    grant(player, awardsOf(player.game, row->award_id), BagSource::OTHER);
    player.send(SC_ACHIEVE_AWARD{request.achieveId, Granted::yes});
    refreshAttributes(player);
}

static const Feature achieve("achieve", [](Game& game) {
    game.onAttributes(addAchieveShare);
    game.onDeed(onAchieveDeed);
    game.onSettle(claimInitialAwards);
    game.on(onCSAchieveData);
    game.on(onCSAchieveTypeData);
    game.on(onCSAchieveAward);
});

}
