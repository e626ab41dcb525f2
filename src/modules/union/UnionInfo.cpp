/*
 * Holds the player's view of the faction war: cities and their owners, boss attacks, calls to
 * arms, ranks, posts, tasks and awards. Packet data is stored first and an event dispatched
 * afterwards, so listeners that read back find the new values; the two full task lists are stored
 * without an event. Lookups return pointers into these lists, which stay valid only until the list
 * changes. Calls and boss attacks also run out with time, so they are checked against the server
 * clock. Task updates are compared with the stored tasks to offer an award at the moment it is
 * earned.
 */
#include "modules/union/UnionInfo.h"

#include "config/MonsterRow.h"
#include "config/UnionRow.h"
#include "core/ui/Helpers.h"
#include "modules/achieve/Achieve.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerState.h"
#include "modules/miniMap/MiniMapInterface.h"
#include "modules/union/UnionDefine.h"
#include "protocol/PlayerProtocol.h"

static int ownFaction() { return int(master().attributes().unionId); }

template <class E> static void tell(const E& event = {}) { eventBus().dispatch(event); }

// ---- cities

const GvgCity* UnionInfo::getUnionCityInfoBySceneId(std::int64_t sceneId) const {
    return findIn(unionBattleInfo, sceneId, &GvgCity::sceneId);
}

void UnionInfo::setGvgSeizeInfo(const SC_GVG_SEIZE_INFO& packet) {
    // Claimed awards show only in the step from `get` to `got`, so they are collected while the
    // old list still exists. Their events wait until the new list is in place.
    std::vector<int> taken;
    for (const GvgCity& city : packet.list) {
        const GvgCity* before = getUnionCityInfoBySceneId(city.sceneId);
        if (before && before->awardState == CityAward::get && city.awardState == CityAward::got)
            taken.push_back(city.sceneId);
    }
    unionBattleInfo = packet.list;
    battleArea = packet.battleArea;
    for (int sceneId : taken) tell(Event::UnionGetSeizeAwardSuccess{sceneId});
    tell<Event::UnionBattleMapRefresh>();
}

static const GvgOwner* ownerAmong(const std::vector<GvgOwner>& owners, std::int64_t sceneId) {
    return findIn(owners, sceneId, &GvgOwner::sceneId);
}

// The player is told of a capture only if the previous list had another owner. Cities missing in the new list keep
// their owner.
void UnionInfo::setUnionSceneMainInfo(const std::vector<GvgOwner>& owners) {
    // Both owners are looked up before `mainInfoList` is overwritten, because `before` points into
    // it. The very first list has no predecessor and so never reports a capture.
    std::int64_t here = master().getCurMapId();
    const GvgOwner *now = ownerAmong(owners, here), *before = mainInfoList ? ownerAmong(*mainInfoList, here) : nullptr;
    // Without the test for UNION_NONE, a player without a faction would count an unowned city as
    // his own.
    bool isOurs = now && now->unionId != Union::UNION_NONE && now->unionId == ownFaction();
    bool isTaken = isOurs && before && before->unionId != ownFaction();
    mainInfoList = owners;
    for (GvgCity& city : unionBattleInfo) {
        if (const GvgOwner* owner = ownerAmong(owners, city.sceneId)) city.unionId = owner->unionId;
    }
    if (isTaken) tell<Event::UnionSeizeSuccess>();
    tell<Event::UnionBattleMapRefresh>();
}

bool UnionInfo::checkHasCitySeizeAward() const {
    return contains(unionBattleInfo, CityAward::get, &GvgCity::awardState);
}

static bool goesOn(const GvgBossAttack& attack) {
    // An attack whose end is exactly the current server time is already over.
    return attack.endTime > gameClock().getServerTime() && !attack.isDead;
}

void UnionInfo::setBossAttackList(const std::vector<GvgBossAttack>& attacks) {
    bossAttackList = attacks;
    std::erase_if(bossAttackList, [](const GvgBossAttack& attack) { return !goesOn(attack); });
    tell<Event::UnionBossAttackListRefresh>();
}

// Checks again, since an attack may have ended after the list was last filtered.
const GvgBossAttack* UnionInfo::getBossAttackData() const { return findIf(bossAttackList, goesOn); }

// ---- the city where the player stands

void UnionInfo::forgetCity() {
    // Sends no event; the lists of cities and owners are kept.
    unionSceneBossInfo = {};
    flagInfoList.clear();
}

void UnionInfo::refreshMonsterInfoInMiniMap() const {
    Event::UpdateDynamicMonster report;
    const GvgMapRow* map = conf::gvg_cfg().find(master().getCurMapId());
    // The boss is reported only while it is alive and is the one this map has for the current
    // world level. It is then listed at each of the map's boss places; flags are added in either
    // case.
    bool isKnown = map && isBossAlive() && map->bossAt(master().state().worldLevel) == unionSceneBossInfo.bossTID;
    if (isKnown) {
        for (Vec2 place : map->boss) {
            report.extMonserList.push_back({unionSceneBossInfo.bossTID, place.x, place.y});
        }
    }
    for (const GvgFlag& flag : flagInfoList) {
        report.extMonserList.push_back({flag.flagId, float(flag.flagPosX), float(flag.flagPosY), flag.unionId});
    }
    tell(report);
}

// ---- the player and his faction

void UnionInfo::setRankList(const SC_GVG_SCORE_RANK& packet) {
    // Each type has its own list, so a packet for one leaves the others untouched.
    std::vector<GvgRankRow>& rows = rankList[packet.type];
    rows = packet.list;
    std::ranges::stable_sort(rows, {}, &GvgRankRow::num);
    tell<Event::UnionRankRefresh>();
}

void UnionInfo::setUnionJobs(const SC_GVG_UNION_JOBS& packet) {
    unionJobCd = packet.nextTime;
    std::vector<GvgOfficer>& officers = unionJobArr[packet.unionId];
    officers = packet.list;
    std::ranges::stable_sort(officers, {}, &GvgOfficer::playerPos);
    tell<Event::UnionJobsRefresh>();
}

int UnionInfo::freeCallsLeft() const {
    // The allowance depends on the post's row. Without a row there are no free calls, and more
    // uses than allowed count as none left: 3 allowed and 5 used gives 0.
    const GvgPositionRow* post = conf::gvg_position_cfg().find(Union::rowOfPost(scoreInfo.job, ownFaction()));
    return post ? std::max(0, post->together_num - scoreInfo.useFreeCallTimes) : 0;
}

void UnionInfo::sortCalls() {
    // Calls with job 0 come first, the earliest `time` leading. Positive jobs follow from the
    // highest down, and negative ones come last. Jobs 2, 0, -1, 5 become 0, 5, 2, -1; equal keys
    // keep their order.
    auto order = [](const GvgCall& call) {
        int rank = call.callerJob < 0 ? 2 : call.callerJob == 0 ? 0 : 1;
        return std::tuple(rank, -call.callerJob, rank == 0 ? call.time.seconds : 0);
    };
    std::ranges::stable_sort(callList, {}, order);
}

void UnionInfo::setCallListInfo(const std::vector<GvgCall>& calls) {
    callList = calls;
    sortCalls();
    tell<Event::UnionCallListRefresh>();
}

void UnionInfo::addCall(const GvgCall& call) {
    auto known = std::ranges::find(callList, call.callId, &GvgCall::callId);
    // A call with all its answers is of no more use, so it is removed if listed and never added.
    if (std::ssize(call.answerPlayerIdList) >= Union::maxAnswers()) {
        if (known != callList.end()) callList.erase(known);
        return tell<Event::UnionCallListRefresh>();
    }
    // A known call is replaced in its place without sorting, so listeners need to redraw only that
    // one.
    if (known != callList.end()) {
        *known = call;
        return tell<Event::UnionOneCallRefresh>();
    }
    callList.push_back(call);
    sortCalls();
    tell<Event::UnionCallListRefresh>();
}

std::vector<GvgCall> UnionInfo::getCallListExpectMyCall() const {
    std::vector<GvgCall> others = callList;
    // Works on a copy; the player's own calls stay in `callList` and can still be found by id.
    std::erase_if(others, [](const GvgCall& call) { return call.callerId == master().attributes().playerId; });
    return others;
}

const GvgCall* UnionInfo::getCallByCallId(std::int64_t callId) const {
    return findIn(callList, callId, &GvgCall::callId);
}

void UnionInfo::dropExpired() {
    // A call ends when its time is reached, not one second later. Events go out only if something
    // was removed, so calling this often causes no needless refreshes.
    if (std::erase_if(callList, [](const GvgCall& call) { return call.time <= gameClock().getServerTime(); }) > 0)
        tell<Event::UnionCallListRefresh>();
    if (std::erase_if(bossAttackList, [](const GvgBossAttack& attack) { return !goesOn(attack); }) > 0)
        tell<Event::UnionBossAttackListRefresh>();
}

// ---- tasks and awards

static bool isReached(const GvgPersonalTask& task) { return task.progress >= task.num; }
// The state decides here, because progress can't be compared with `maxprogress` when that holds a
// city's scene id.
static bool isReached(const GvgCampTask& task) { return task.state == GvgCampTaskState::done; }
static bool isTaken(const GvgPersonalTask& task) { return task.state == 1; }
static bool isTaken(const GvgCampTask& task) { return task.getstate == 1; }
static bool isClaimable(const auto& task) { return isReached(task) && !isTaken(task); }

static const GvgPersonalTaskRow* rowOf(const GvgPersonalTask& task) {
    return conf::gvg_personal_task_cfg().find(task.id);
}
static const GvgCampTaskRow* rowOf(const GvgCampTask& task) { return conf::gvg_camp_task_cfg().find(task.id); }

// Also removes tasks that the tables don't have.
static void arrange(auto& tasks) {
    std::erase_if(tasks, [](const auto& task) { return !rowOf(task); });
    // Claimable tasks come first, then unfinished ones, and those already claimed go to the end.
    std::ranges::stable_sort(tasks, {}, [](const auto& task) { return !isReached(task) ? 1 : isTaken(task) ? 2 : 0; });
}

static void offerAward(GvgAwardKind kind, std::int64_t id, const std::string& text, const Awards& awards) {
    // The lambda copies `kind` and `id`, so it doesn't depend on the task, which may have moved or
    // changed by the time of the claim. The request is sent only when `claim` runs.
    uiManager().openUI(Screen::AchieveGetUI, 0, FactionAward{.claim = [kind, id] {
        network().sendMsg(CS_GVG_DRAW_AWARD{kind, id});
    }, .text = text, .awards = awards, .target = Union::taskButton()});
}

static void offer(const GvgPersonalTask& task) {
    offerAward(GvgAwardKind::personalTask, task.id, Union::describe(task), rowOf(task)->award);
}

static void offer(const GvgCampTask& task) {
    // Claimed by index, unlike personal tasks, since the id may occur twice in the list.
    offerAward(GvgAwardKind::campTask, task.index, Union::describe(task), rowOf(task)->award);
}

template <class Refresh, class Task>
static void update(std::vector<Task>& tasks, const std::vector<Task>& changed, auto same) {
    // Changes only overwrite tasks already in the list; unknown ones are ignored, not added.
    // Sorting waits until both loops are done, as it would move the elements being walked through.
    for (const Task& now : changed) {
        for (Task& task : tasks) {
            if (!same(task, now) || !rowOf(now)) continue;
            // Must be worked out before `task` is overwritten. Going from 2/3 to an unclaimed 3/3
            // offers the award once; another 3/3 update doesn't offer it again.
            bool isNew = !isReached(task) && isClaimable(now);
            task = now;
            tell<Refresh>();
            if (isNew) offer(now);
        }
    }
    arrange(tasks);  // open windows show this order at the next refresh
}

void UnionInfo::setPersonlTaskArr(std::vector<GvgPersonalTask> tasks) {
    personlTaskArr = std::move(tasks);
    // Awards already claimable in a full list open no offer; they show through `checkTaskRedDot`.
    arrange(personlTaskArr);
}

void UnionInfo::updatePersonlTaskArr(const std::vector<GvgPersonalTask>& changed) {
    update<Event::UnionPersonalTaskRefresh>(personlTaskArr, changed,
                                            [](auto& one, auto& other) { return one.id == other.id; });
}

void UnionInfo::setCampTaskArr(std::vector<GvgCampTask> tasks) {
    campTaskArr = std::move(tasks);
    arrange(campTaskArr);
}

void UnionInfo::updateCampTaskArr(const std::vector<GvgCampTask>& changed) {
    // The same task may come twice on a day, so only the index tells them apart.
    update<Event::UnionCampTaskRefresh>(campTaskArr, changed,
                                        [](auto& one, auto& other) { return one.index == other.index; });
}

void UnionInfo::setRankAward(int place, int state) {
    ranknum = place;
    rewardstate = state;
    tell<Event::UnionRankListRefresh>();
}

void UnionInfo::setScoreAwards(std::int64_t score, const std::vector<GvgScoreAward>& taken) {
    integral = score;
    statearr = taken;
    tell<Event::UnionRankListRefresh>();
}

bool UnionInfo::checkTaskRedDot() const {
    auto isForHisPlace = [&](const GvgRankingRow& row) {
        // Both ends of the range count: places 4 to 10 include 4 and 10.
        return row.ranking_min <= ranknum && ranknum <= row.ranking_max;
    };
    auto isScoreDue = [&](const GvgScoreRow& row) {
        // With a score of 500, steps at 200, 400 and 600, and only 200 in `statearr`, the step at
        // 400 is due.
        return row.score <= integral && !contains(statearr, row.score, &GvgScoreAward::integral);
    };
    return std::ranges::any_of(campTaskArr, isClaimable<GvgCampTask>) ||
           std::ranges::any_of(personlTaskArr, isClaimable<GvgPersonalTask>) ||
           (rewardstate == 0 && std::ranges::any_of(conf::gvg_ranking_cfg().rows(), isForHisPlace)) ||
           std::ranges::any_of(conf::gvg_score_cfg().rows(), isScoreDue);
}

bool UnionInfo::canLearnTalent() const {
    return master().attributes().talent > 0 &&
           std::ranges::any_of(conf::talent_data().rows(), [&](const TalentRow& talent) {
        // A talent missing from `talentList` hasn't been learnt yet, so it counts as one that can
        // be.
        auto* learnt = findIn(talentList, talent.id);
        return !learnt || *learnt < talent.max_lv;
    });
}

bool UnionInfo::checkMilitaryCanUpgrade() const {
    // At the highest level there is no next row, so the answer is false. Prestige equal to the
    // requirement is enough.
    const MilitaryRankRow* next = conf::military_rank_cfg().find(militaryLv + 1);
    return next && next->prestige <= master().attributes().prestige;
}
