#pragma once

#include "config/BossRow.h"
#include "core/Kept.h"
#include "protocol/BossProtocol.h"

// Who has hurt a boss most.
struct BossLeader {
    std::string TopPlayer, TopGuild;

    static BossLeader of(const std::vector<BossHurt>& ranking);  // nobody, of an empty one
};

// What the server has told of world and elite bosses: moduleInfo<WorldBossInfo>()
class WorldBossInfo {
public:
    void synBossState(const SC_WORLD_BOSS_PANEL& panel);
    void updateBossState(const WorldBossState& state) { states_[state.bossTId] = state; }
    WorldBossState getBossState(int bossId) const;  // one that wasn't told of is away
    bool isKnownAway(int bossId) const;             // told to be, and not only not told of yet
    bool checkHaveBossToOperate() const;            // a world boss that the player may fight is alive

    // The elite bosses whose return he is told of. They are kept on the device; a fourth takes the oldest one's place.
    static std::vector<int> getBossFollow();
    static void setFollowed(int bossId, bool follows);

    std::vector<BossRefreshTime> refreshTimeList;
    int bossNum = 0;                      // today's boxes of elite bosses
    BossType bossType = BossType::WORLD;  // of the boss map on which he is, or was last
    BossLeader leader;

private:
    std::map<int, WorldBossState> states_;
};

// Of the day's times the first whose minute hasn't begun, else the first of tomorrow: "12:00". Empty without any.
std::string getNextBossShowTime(const std::vector<BossRefreshTime>& times);
// All of them as markup: white those to come, green for half an hour, then grey.
std::string refreshTimesLine(const std::vector<BossRefreshTime>& times);
