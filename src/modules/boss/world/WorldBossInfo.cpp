/*
 * Keeps the last known state of each boss by id, the followed elite bosses and the texts for the
 * day's refresh times. A panel message replaces all states, single updates overwrite one, and the
 * queries work on the result. The followed bosses live in the device's store instead, under keys
 * for each player.
 */
#include "modules/boss/world/WorldBossInfo.h"

#include "config/TimeOfDay.h"
#include "core/Platform.h"
#include "core/utils/ColorText.h"
#include "core/utils/Time.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/Master.h"
#include "platform/engine/Store.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textRefreshesAt = 13078;
static constexpr std::size_t maxFollowed = 3;
static constexpr int freshSeconds = 30 * 60;

BossLeader BossLeader::of(const std::vector<BossHurt>& ranking) {
    if (ranking.empty()) return {};
    // Relies on the server's order, with the highest damage first.
    return {ranking.front().playerName, ranking.front().guildName};
}

void WorldBossInfo::synBossState(const SC_WORLD_BOSS_PANEL& panel) {
    refreshTimeList = panel.refreshTimeList;
    // Without this, a boss that the new panel leaves out would keep its old state instead of
    // counting as away.
    states_.clear();
    for (const WorldBossState& state : panel.bossState) updateBossState(state);
}

WorldBossState WorldBossInfo::getBossState(int bossId) const {
    return valueIn(states_, bossId, WorldBossState{bossId, WORLD_BOSS_STATE_AWAY});
}

bool WorldBossInfo::isKnownAway(int bossId) const {
    // Unlike getBossState, this tells a boss reported as away from one never reported.
    return states_.contains(bossId) && states_.at(bossId).killed == WORLD_BOSS_STATE_AWAY;
}

bool WorldBossInfo::checkHaveBossToOperate() const {
    auto canBeFought = [this](const BossRow& row) {
        return row.type == BossType::WORLD && row.lev <= master().attributes().level &&
               getBossState(row.id).killed == WORLD_BOSS_STATE_ALIVE;
    };
    return FuncOpen::checkSysFuncOpen(PLAYHALL_BOSS) && std::ranges::any_of(conf::worldboss().rows(), canBeFought);
}

// ---- following

static std::string followKey(std::size_t place) {
    // The player's id is part of the key, so characters on one device keep separate lists. The
    // first place of player 12 is "player12_boss1".
    return "player" + std::to_string(std::uint64_t(master().attributes().playerId)) + "_boss" +
           std::to_string(place + 1);
}

std::vector<int> WorldBossInfo::getBossFollow() {
    std::vector<int> bosses;
    for (std::size_t place = 0; place < maxFollowed; ++place) {
        // 0 marks an empty place.
        if (int id = int(store().getInteger(followKey(place)))) bosses.push_back(id);
    }
    return bosses;
}

void WorldBossInfo::setFollowed(int bossId, bool follows) {
    std::vector<int> bosses = getBossFollow();
    // Erased first, so following a boss again moves it to the front instead of listing it twice.
    std::erase(bosses, bossId);
    if (follows) bosses.insert(bosses.begin(), bossId);
    // Cuts off the oldest or fills up with 0, so every place is overwritten. Following 4 turns {7,
    // 8, 9} into {4, 7, 8}; dropping 8 from that gives {4, 7, 0}.
    bosses.resize(maxFollowed);
    for (std::size_t place = 0; place < maxFollowed; ++place) store().setInteger(followKey(place), bosses[place]);
    store().flush();
}

// ---- the day's times

static std::int64_t secondsSince(BossRefreshTime time) {
    // Negative before the time, in seconds of the same day: for 12:00 it is -60 at 11:59 and 600
    // at 12:10.
    return Time::secondOfDay(gameClock().getServerTime()) - (time.hour * 60LL + time.minute) * 60;
}

static std::string textOf(BossRefreshTime time) { return TimeOfDay{time.hour, time.minute}.text(); }

std::string getNextBossShowTime(const std::vector<BossRefreshTime>& times) {
    if (times.empty()) return {};
    // Takes the first match, so the times must be in ascending order. A time reached this very
    // second gives 0 and is already passed over.
    auto* next = findIf(times, [](BossRefreshTime time) { return secondsSince(time) < 0; });
    return textOf(next ? *next : times.front());
}

std::string refreshTimesLine(const std::vector<BossRefreshTime>& times) {
    constexpr Color toCome{0xff, 0xff, 0xff}, fresh{0x7d, 0xf4, 0x11}, past{0xa0, 0xa3, 0x9d};
    Markup joined;
    for (BossRefreshTime time : times) {
        std::int64_t since = secondsSince(time);
        if (!joined.empty()) joined += ", ";
        // Both ends of the half hour count as fresh: 12:00 is green from 12:00:00 to 12:30:00 and
        // grey a second later.
        joined += getColorTxt(since < 0 ? toCome : since <= freshSeconds ? fresh : past, textOf(time));
    }
    return times.empty() ? Markup() : richLang(textRefreshesAt, joined);
}
