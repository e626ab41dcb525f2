/*
 * Turns the award groups of a result into one flat list, a cell for each entry. The groups are
 * flattened first, and a team run's fame is split before the sort, so that its extra part can move
 * to its own place. The drops of the couples' dungeon come after the sort and therefore stand at
 * the end unless they join a listed item.
 */
#include "modules/dup/result/ResultAwards.h"

#include "config/AwardRow.h"
#include "config/ItemDefine.h"
#include "modules/mount/MountLogic.h"
#include "protocol/BagProtocol.h"

using ResultAwards = std::vector<ResultAward>;

static bool isBetterGear(const Award& award) {
    BagUnit unit;
    unit.itemTId = award.itemTId;
    unit.step = award.step;
    unit.strength = award.strength;
    return MountLogic::checkHeihtEqeip(unit);
}

static ResultAwards gather(const DupResult& result) {
    ResultAwards list;
    for (const DupAwardGroup& group : result.awards) {
        for (const Award& award : group.awardItem) {
            auto* same = findIf(list, [&](const Award& listed) {
                // Gear of another step or strength keeps its own cell. A merged cell keeps the
                // award type of the first.
                return listed.itemTId == award.itemTId && listed.step == award.step &&
                       listed.strength == award.strength;
            });
            if (result.mode == DupResult::Mode::wipe && same) same->cnt += award.cnt;
            else list.push_back({award, group.awardType, isBetterGear(award)});
        }
    }
    return list;
}

// Shows the team's extra fame in a separate cell, beside the dungeon's usual fame.
static void splitOffExtraFame(ResultAwards& list, int dupId) {
    const DupRow* row = conf::duplicate().find(dupId);
    Awards usual = conf::awardsOf(row ? row->pass_award : 0);
    auto* base = findIn(usual, FAME_ITEM_TID, &Award::itemTId);
    if (!base || base->cnt <= 0) return;
    // Only fame above the usual amount is split: with 100 usual, 140 becomes 100 and an extra 40,
    // while exactly 100 stays whole.
    auto fame =
        std::ranges::find_if(list, [&](auto& one) { return one.itemTId == FAME_ITEM_TID && one.cnt > base->cnt; });
    if (fame == list.end()) return;
    ResultAward extra = *fame;
    extra.cnt -= base->cnt;
    extra.awardType = DupAwardType::extra;
    fame->cnt = base->cnt;
    list.insert(fame + 1, extra);
}

static void addDrops(ResultAwards& list) {
    for (const Award& drop : dupInfo().getDropItemByDupId()) {
        auto* same = findIn(list, drop.itemTId, &Award::itemTId);
        if (!same) list.push_back({drop});
        else same->cnt += drop.cnt;
    }
}

ResultAwards listResultAwards(const DupResult& result) {
    ResultAwards list = gather(result);
    if (result.kind == DupType::MATCH) splitOffExtraFame(list, result.dupId);
    // False sorts before true, so the negation puts better gear first within its award type. Equal
    // entries keep the order of the groups.
    std::ranges::stable_sort(list, {},
                             [](const ResultAward& one) { return std::pair(one.awardType, !one.isBetterGear); });
    if (result.kind == DupType::MARRY) addDrops(list);
    return list;
}
