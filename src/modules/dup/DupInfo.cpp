/*
 * Works out what the dungeon screens show from the kept server data and the config tables. Each
 * award getter looks up the dungeon's config row, picks award ids by whether the player has passed
 * it before, and turns them into a preview list. An id without a row gives an empty list. The
 * lists are built anew on each call, so they follow the latest packet; only the drops of the
 * present run are collected in a member, which setDupId empties.
 */
#include "modules/dup/DupInfo.h"

#include "config/AwardRow.h"
#include "core/base/EventDispatcher.h"
#include "modules/dup/Dup.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

// The guide mark changes only together with the dungeon: a second call with the same id keeps the
// mark of the first. The drops are cleared either way.
void DupInfo::setDupId(int dupId, bool isGuided) {
    if (dupId != dupId_) isGuideDup = isGuided;
    dupId_ = dupId;
    tempDropList_.clear();
}

void DupInfo::refreshDropItemData(const Awards& drops) {
    for (const Award& drop : drops) addByItem(tempDropList_, drop);
}

// Keeps one entry for each item: adding 3 to an entry of 5 gives 8. Other fields of the existing
// entry stay as they are.
void addByItem(Awards& list, const Award& more) {
    auto* same = findIn(list, more.itemTId, &Award::itemTId);
    if (!same) list.push_back(more);
    else same->cnt += more.cnt;
}

static DupAwards previewOf(int awardId) {
    DupAwards list;
    for (const Award& award : conf::awardsOf(awardId)) list.push_back({award});
    return list;
}

static DupAwards dropsOf(int awardId) {
    DupAwards list = previewOf(awardId);
    for (DupAward& award : list) award.isDrop = true;
    return list;
}

// Entries already in `list` win, with their own count and isDrop mark; counts aren't added. If an
// item is in the pass awards 10 times and in the drops 3 times, the result has it once, with 10.
static DupAwards withMissing(DupAwards list, const DupAwards& more) {
    for (const DupAward& award : more) {
        if (!contains(list, award.itemTId, &Award::itemTId)) list.push_back(award);
    }
    return list;
}

DupAwards DupInfo::getStoryAwardList(int dupId) const {
    const DupRow* row = conf::duplicate().find(dupId);
    if (!row) return {};
    auto isNew = [&](const StoryDup& dup) { return dup.dupId == dupId && dup.firstPass == 0; };
    // Without story data, or for a dungeon that isn't listed, this is false and the ordinary pass
    // award is shown.
    bool isFirst = storyDupInfo && std::ranges::any_of(storyDupInfo->dupList, isNew);
    return withMissing(previewOf(isFirst ? row->first_award : row->pass_award), dropsOf(row->drop_award));
}

DupAwards DupInfo::getMulitAwardList(int dupId) const {
    const DupRow* row = conf::duplicate().find(dupId);
    if (!row) return {};
    DupAwards list = previewOf(row->drop_award);
    auto* entry = findIn(MulteDupInfo, dupId, &MultiDup::dupID);
    // Whether the first win is still to come is known only from this entry, so without it the
    // preview stops at the drops.
    if (!entry) return list;
    if (entry->firstPass == 0) list = withMissing(list, previewOf(row->first_award));
    return withMissing(list, previewOf(row->pass_award));
}

DupAwards DupInfo::getAdvanceAwardList(int dupId) const {
    // In a guided run the guide's own dungeon stands in for the requested one, both in the search
    // for a passed entry and in the config row.
    if (isGuideDup) dupId = DupDefine::GuideAdvanceID;
    bool isPassed = false;
    for (const auto& group : advanceDupInfoList) {
        for (const AdvanceDup& dup : group) isPassed |= dup.dupId == dupId && dup.starLevel > 0;
    }
    const DupRow* row = conf::duplicate().find(dupId);
    return row ? previewOf(DupDefine::advanceAwardOf(*row, isPassed)) : DupAwards();
}

DupAwards DupInfo::getStressAwardInfo(int dupId) const {
    const DupRow* row = conf::duplicate().find(dupId);
    if (!row) return {};
    const TowerFloor* floor = stressDupIfo.getFloor(dupId);
    bool isFirst = floor && floor->firstPassGet == 0;
    return withMissing(previewOf(isFirst ? row->first_award : row->pass_award), previewOf(row->drop_award));
}

DupAwards DupInfo::getVipAwardList(int dupId) const {
    const DupRow* row = conf::duplicate().find(dupId);
    return row ? dropsOf(row->drop_award) : DupAwards();
}

DupState DupInfo::getVipDupState(int dupId) const {
    auto* found = findIn(vipDupInfo, dupId, &VipDup::dupId);
    return found ? found->state : DupState::open;
}

// Looks at listed dungeons only. One that isn't listed counts as open in getVipDupState, but
// doesn't light the red dot.
bool DupInfo::checkVipDupRed() const { return contains(vipDupInfo, DupState::open, &VipDup::state); }

void DupInfo::refreshAllDupNotice() const {
    // The wave starts at -1, so the experience dungeon counts here only once a positive wave has
    // come.
    bool hasData = expDupInfo.wave > 0 || !stressDupIfo.chapter.empty() || !advanceDupInfo.empty() || storyDupInfo ||
                   !vipDupInfo.empty();
    if (hasData) eventBus().dispatch(Event::DupDataRecv{});
}

bool DupInfo::isDupMultiLeader() const {
    const std::vector<DupTeamMember>& team = multiDupTeamPlayerList;
    return !team.empty() && team.front().playerId == master().attributes().playerId;
}
