/*
 * Holds what the client knows of the pool and derives from it what the windows and the badge show.
 * The packet methods overwrite the state, and the const methods compute their answers anew from it
 * and the configuration tables. Until the first data packet the level is -1, which getSPConfig()
 * treats like level 0. The recommended event is found by combining the open events with a list of
 * dungeons sorted by their recommended power.
 */
#include "modules/swordpool/SwordPoolInfo.h"

#include "modules/dup/Dup.h"
#include "modules/dup/DupInfo.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

// Ids of events in romo_retrieve for which canBuyMore() knows a way to get more attempts.
static constexpr int arenaEvent = 7, advanceEvent = 5;

// ---- packets

void SwordPoolInfo::initData(const SC_ROMO_DATA& data) {
    // A level above the table's last would have no row. The limit also keeps the comparison below
    // right: if the last level is stored and a higher one is sent again, nothing has risen.
    int level = std::min(data.level, getMaxLv());
    // The first packet after the start finds -1 and only tells the level, so it isn't a rise.
    bool hasRisen = level_ != -1 && level_ < level;
    // A rise that wasn't presented yet is extended, not replaced: 0 to 1 and then 1 to 2 becomes 0
    // to 2, with the power from before the first step. power_ is still the old one here, since the
    // server sends the power after the data.
    PoolLevelUp before = levelUp.value_or(PoolLevelUp{level_, level_, power_});
    level_ = level;
    exp_ = data.exp;
    eventList_ = data.eventList;
    if (hasRisen) levelUp = {before.from, level_, before.powerBefore};
}

void SwordPoolInfo::updateFight(const SC_ROMO_FIGHT& fight) {
    power_ = fight.power;
    nextPower_ = fight.nextPower;
}

void SwordPoolInfo::updateEvent(const SC_ROMO_COUNT& count) {
    for (PoolEvent& event : eventList_) {
        // An event that isn't in the list is ignored; the next data packet brings the whole list.
        if (event.eventId == count.eventId) event = {count.eventId, count.num, count.total};
    }
}

void SwordPoolInfo::markTaken(int box) {
    if (!isTaken(box)) liveness.awardList.push_back(box);
}

// ---- level

const PoolLevelRow* SwordPoolInfo::getSPConfig(int level) { return conf::romo_data().find(std::max(0, level)); }
// The levels start at 0 without gaps, so a table of 11 rows ends at level 10.
int SwordPoolInfo::getMaxLv() { return int(conf::romo_data().rows().size()) - 1; }

bool SwordPoolInfo::showRedNotice() const {
    if (level_ < 0) return false;
    // At the last level the experience no longer matters, but a box still does.
    return (level_ < getMaxLv() && exp_ >= getSPConfig(level_)->lv_exp) || firstBoxToTake() != 0;
}

std::optional<SwordPoolInfo::NextModel> SwordPoolInfo::getNextModel() const {
    for (const PoolLevelRow& row : conf::romo_data().rows()) {
        // The lists of swords grow with the level, so a longer list means a new sword, and its
        // last entry is the new one.
        if (row.id > level_ && row.model.size() > models().size()) return NextModel{row.model.back(), row.id};
    }
    return {};
}

static int valueOf(const EquipAttribs& list, int type) {
    for (auto [key, value] : list) {
        if (key == type) return int(value);
    }
    // A missing attribute counts as 0, so getNextPro() also finds one that appears for the first
    // time.
    return 0;
}

std::optional<SwordPoolInfo::NextPro> SwordPoolInfo::getNextPro() const {
    const EquipAttribs& now = getSPConfig(level_)->activation_property;
    for (const PoolLevelRow& row : conf::romo_data().rows()) {
        if (row.id <= level_) continue;
        for (auto [type, value] : row.activation_property) {
            if (value > valueOf(now, type)) return NextPro{row.id, type, int(value), valueOf(now, type)};
        }
    }
    return {};
}

// ---- the day's events

static bool canBuyMore(const PoolEventRow& row, const PoolEvent& event) {
    // events() asks this only when the present limit is reached. For the arena the table's maximum
    // decides, for the other event the attempts that are left or can be bought.
    if (row.id == arenaEvent) return event.num < row.max_numb;
    return row.id == advanceEvent && (dupInfo().advanceTimes > 0 || Dup::advanceTimesToBuy() > 0);
}

std::vector<PoolEventNow> SwordPoolInfo::events() const {
    std::vector<PoolEventNow> list;
    for (const PoolEvent& event : eventList_) {
        const PoolEventRow* row = conf::romo_retrieve().find(event.eventId);
        if (!row || !FuncOpen::checkSysFuncOpen(SYSFUNCDEFINE(row->funcid))) continue;
        PoolEventState state = event.num < event.buyCount ? PoolEventState::NO_FINISHED
                               : canBuyMore(*row, event)  ? PoolEventState::CAN_ADD_TIMES
                                                          : PoolEventState::FINISHED;
        list.push_back({row, event, state});
    }
    // The state's place in the enum decides first, and the table's `sort` orders events of the
    // same state.
    std::ranges::stable_sort(list, {}, [](const PoolEventNow& one) { return std::pair(one.order, one.row->sort); });
    return list;
}

// A dungeon with a recommended power, or one of its waves.
struct PoweredDup {
    std::int64_t fighting_capacity;
    DupType act_type;
    int act_id;
};

static std::vector<PoweredDup> findPoweredDups() {
    std::vector<PoweredDup> dups;
    for (const DupRow& row : conf::duplicate().rows()) {
        // The advance kinds are merged into one, since an event's row names a single act_type and
        // is compared with this one.
        DupType kind = isAdvanceKind(row.type) ? DupType::ADVANCE : row.type;
        if (kind == DupType::EXP) {
            // For these dungeons act_id is the index of a wave, not the id of a row.
            for (const DupMission& wave : row.mission_list) dups.push_back({wave.fight, kind, wave.index});
        } else if (row.recommend_fighting > 0) {
            dups.push_back({row.recommend_fighting, kind, row.id});
        }
    }
    std::ranges::stable_sort(dups, {}, &PoweredDup::fighting_capacity);
    return dups;
}

// The dungeons within the player's power, the easiest first. If he is too weak for all, only the easiest.
static std::vector<PoweredDup> allDupsWithinPower() {
    using Dups = std::vector<PoweredDup>;
    const Dups& all = kept<Dups>(findPoweredDups);
    Dups within;
    for (const PoweredDup& dup : all) {
        // The list is sorted, so the empty check lets in just the easiest. With 500 power and
        // dungeons of 800 and 900, the result is the one of 800.
        if (within.empty() || dup.fighting_capacity <= master().attributes().fight) within.push_back(dup);
    }
    return within;
}

std::vector<int> SwordPoolInfo::dupsWithinPower(DupType act_type) {
    std::vector<int> ids;
    for (const PoweredDup& dup : allDupsWithinPower()) {
        if (dup.act_type == act_type) ids.push_back(dup.act_id);
    }
    return ids;
}

// Looks only at events with attempts left. The easiest dungeon that can be entered now wins; if
// there is none, a daily quest, a team event and a guild quest are tried in this order.
int SwordPoolInfo::getCommendEventId() const {
    std::vector<PoolEventNow> open = events();
    std::erase_if(open, [](const PoolEventNow& one) { return one.order != PoolEventState::NO_FINISHED; });
    for (const PoweredDup& dup : allDupsWithinPower()) {
        auto* wanted = findIf(open, [&](const PoolEventNow& one) {
            return one.row->type_id == PoolEventRow::dungeon && one.row->act_type == dup.act_type;
        });
        if (wanted && Dup::isDupCanEnter(dup.act_type, dup.act_id)) return wanted->row->id;
    }
    for (PoolEventRow::Group group : {PoolEventRow::dailyQuest, PoolEventRow::team, PoolEventRow::guildQuest}) {
        // Without a guild the player can't do its quests.
        if (group == PoolEventRow::guildQuest && master().attributes().guildName.empty()) continue;
        auto* found = findIn(open, group, [](const PoolEventNow& one) { return one.row->type_id; });
        if (found) return found->row->id;
    }
    return 0;
}

int SwordPoolInfo::firstBoxToTake() const {
    // The table's order decides which box comes first when several are earned.
    for (const PoolBoxRow& box : conf::romo_award_cfg().rows()) {
        if (!isTaken(box.id) && box.value <= liveness.liveness) return box.id;
    }
    return 0;
}
