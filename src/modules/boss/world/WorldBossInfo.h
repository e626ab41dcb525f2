#pragma once

#include "config/BossRow.h"
#include "modules/master/KeptOnReconnect.h"
#include "protocol/BossProtocol.h"

// The player with the most damage to a boss.
struct BossLeader {
    std::string TopPlayer, TopGuild;

    static BossLeader of(const std::vector<BossHurt>& ranking);  // empty for an empty ranking
};

// The world and elite bosses, as received from the server.
class WorldBossInfo : public KeptOnReconnect<WorldBossInfo> {
public:
    void synBossState(const SC_WORLD_BOSS_PANEL& panel);
    void updateBossState(const WorldBossState& state) { states_[state.bossTId] = state; }
    WorldBossState getBossState(int bossId) const;  // away if the server hasn't sent the state
    bool isKnownAway(int bossId) const;             // the server has sent that this boss is away
    bool checkHaveBossToOperate() const;            // a world boss is alive that the player can fight

    // Elite bosses whose return is announced. Stored on the device; a fourth replaces the oldest.
    static std::vector<int> getBossFollow();
    static void setFollowed(int bossId, bool follows);

    std::vector<BossRefreshTime> refreshTimeList;
    int boxesToday = 0;                   // from elite bosses
    BossType bossType = BossType::WORLD;  // kind of the last boss map that the player entered
    BossLeader leader;
    SC_BEST_DICE bestThrow;  // its point is 0 until somebody has thrown

private:
    std::map<int, WorldBossState> states_;
};

// The next of the day's times, or tomorrow's first: "12:00". Empty if there are none.
std::string getNextBossShowTime(const std::vector<BossRefreshTime>& times);
// All times as markup: white before the boss appears, green for half an hour after that, then grey.
std::string refreshTimesLine(const std::vector<BossRefreshTime>& times);
