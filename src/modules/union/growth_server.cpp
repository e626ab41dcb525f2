// Military ranks and talents. A promotion needs prestige, which isn't spent, and gives talent points.

#include "config/SystemParamRow.h"
#include "config/UnionRow.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/mount/MountServer.h"
#include "modules/union/UnionServer.h"
#include "server/Deeds.h"
#include "server/Fight.h"

namespace server {

constexpr int pointsPerPromotion = 5;

// The player's saved part of this feature: his rank, and a grade for each talent he has learnt.
// Points he hasn't spent yet aren't here but in the player's own data.
struct Soldier {
    int rank = 0;
    std::map<int, int> talents;
    RECORD(rank, talents)

    int gradeOf(int talent) const { return valueIn(talents, talent); }
};

// ---- attributes

static Attributes attributesOfRank(int rank) {
    // Rank 0 and the rank after the last one have no row and give empty attributes. tellRank
    // relies on this when it asks for rank + 1 at the top.
    const MilitaryRankRow* row = conf::military_rank_cfg().find(rank);
    return row ? toAttributes(row->attr_list) : Attributes();
}

static void addSoldierAttributes(Player& player, Attributes& sum) {
    const Soldier& own = player.get<Soldier>();
    addTo(sum, attributesOfRank(own.rank));
    for (auto [id, grade] : own.talents) {
        const TalentRow* talent = conf::talent_data().find(id);
        // The attributes of a talent are added once per grade, so grade 3 adds them three times. A
        // talent that the configuration no longer has adds nothing, and its grade stays saved.
        for (int i = 0; talent && i < grade; ++i) addTo(sum, toAttributes(talent->attrs));
    }
}

// ---- military rank

static void tellRank(Player& player) {
    int rank = player.get<Soldier>().rank;
    player.send(SC_MILITARY_RANK_INFO{.prestige = player.data.prestige,
                                      .militaryLv = rank,
                                      .curMilitaryFight = fightPowerOf(attributesOfRank(rank)),
                                      .nextMilitaryFight = fightPowerOf(attributesOfRank(rank + 1))});
}

static void onCSAskMilitaryUpgrade(Player& player, const CS_ASK_MILITARY_UPGRADE&) {
    using Answer = SC_MILITARY_UPGRADE_RESULT;
    Soldier& own = player.get<Soldier>();
    // A promotion goes up by a single rank. At the highest one there is no next row, and the
    // request is refused.
    const MilitaryRankRow* next = conf::military_rank_cfg().find(own.rank + 1);
    if (!next || !isOpen(player, UNION)) return player.send(Answer{Answer::refused});
    if (player.data.prestige < next->prestige) return player.send(Answer{Answer::lacksPrestige});
    // Must be read before the attributes are refreshed, since the answer reports the difference as
    // the gain.
    std::int64_t before = player.data.fight;
    ++own.rank;
    player.add(UPDATE_TALENT, pointsPerPromotion);
    refreshAttributes(player);
    tellRank(player);
    player.send(Answer{Answer::promoted, own.rank, pointsPerPromotion, player.data.fight - before, player.data.fight});
}

// ---- talents

static int pointsSpent(const Soldier& own) {
    // One grade costs one point, so the sum of the grades is what was spent: grades 3 and 2 make
    // 5.
    int points = 0;
    for (auto [id, grade] : own.talents) points += grade;
    return points;
}

static void onCSTalentPanel(Player& player, const CS_TALENT_PANEL&) {
    SC_TALENT_PANEL panel;
    for (auto [id, grade] : player.get<Soldier>().talents) panel.list.push_back({id, grade});
    player.send(panel);
}

// The first obstacle found is the answer, and `learnt` means that there is none. With grades 3 and
// 2, a talent whose use_point is 10 gives hasSpentTooLittle, because only 5 points are spent.
static SC_TALENT_UPGRADE::Code whyNotLearn(Player& player, const TalentRow& talent) {
    using Answer = SC_TALENT_UPGRADE;
    const Soldier& own = player.get<Soldier>();
    auto isMissing = [&](const RequiredTalent& step) { return own.gradeOf(step.id) < step.grade; };
    if (own.gradeOf(talent.id) >= talent.max_lv) return Answer::isFull;
    if (player.data.talent <= 0) return Answer::hasNoPoint;
    if (std::ranges::any_of(talent.front_id, isMissing)) return Answer::lacksOneBefore;
    return pointsSpent(own) < talent.use_point ? Answer::hasSpentTooLittle : Answer::learnt;
}

static void onCSTalentUpgrade(Player& player, const CS_TALENT_UPGRADE& request) {
    using Answer = SC_TALENT_UPGRADE;
    const TalentRow* talent = conf::talent_data().find(request.id);
    if (!talent || !isOpen(player, UNION)) return player.send(Answer{Answer::noSuchTalent, request.id});
    SC_TALENT_UPGRADE::Code refusal = whyNotLearn(player, *talent);
    Soldier& own = player.get<Soldier>();
    if (refusal != Answer::learnt) return player.send(Answer{refusal, request.id, own.gradeOf(request.id)});
    // One point goes and one grade comes, so that onCSTalentReset can later give back exactly the
    // sum of the grades.
    player.add(UPDATE_TALENT, -1);
    int grade = ++own.talents[request.id];
    refreshAttributes(player);
    player.send(Answer{Answer::learnt, request.id, grade});
}

static void onCSTalentReset(Player& player, const CS_TALENT_RESET&) {
    Soldier& own = player.get<Soldier>();
    int points = pointsSpent(own);
    if (points == 0) return;
    // Paid before anything changes: if the payment fails, the talents stay. With nothing learnt,
    // the player isn't charged at all.
    if (!player.pay(UPDATE_GOLD, conf::systemParam(TalentRow::paramResetPrice))) return;
    own.talents.clear();
    player.add(UPDATE_TALENT, points);
    refreshAttributes(player);
    onCSTalentPanel(player, {});
}

// For a character that starts at a higher level: a military rank, and a few talent points to spend.
static void prepareSoldier(Player& player, int level) {
    constexpr int firstLevel = 47, levelsPerRank = 8, firstTalent = 1, gradesLearnt = 3;
    if (level < firstLevel) return;
    Soldier& own = player.get<Soldier>();
    // Level 47 gives rank 1, level 55 rank 2, and from level 63 on it is rank 3.
    own.rank = std::min(1 + (level - firstLevel) / levelsPerRank, 3);
    own.talents[firstTalent] = gradesLearnt;
    player.set(UPDATE_PRESTIGE, conf::military_rank_cfg().at(own.rank).prestige);
    // The grades already learnt are taken off the points of all ranks: rank 2 leaves 2 * 5 - 3 = 7
    // to spend.
    player.set(UPDATE_TALENT, own.rank * pointsPerPromotion - gradesLearnt);

    // The id adds 0 to 399, so characters of equal level differ. Level 50 and id 20 give 500 + 740
    // % 400 = 840, hence 21 kills and 15 deaths.
    std::int64_t score = 10 * level + std::int64_t(player.id) * 37 % 400;
    countPastDeed(player, {Did::warScore, 0, score});
    for (int i = 0; i < score / 40; ++i) countPastDeed(player, {Did::warKill});
    for (int i = 0; i < score / 55; ++i) countPastDeed(player, {Did::warDeath});
}

static const Feature unionGrowth("unionGrowth", [](Game& game) {
    game.on(onCSAskMilitaryUpgrade);
    game.on(onCSTalentPanel);
    game.on(onCSTalentUpgrade);
    game.on(onCSTalentReset);
    game.onEnter(tellRank);
    game.onAttributes(addSoldierAttributes);
    game.onStartAtLevel(prepareSoldier);
});

}
