#pragma once
// The parts of DupInfo about the experience, tower and guild dungeons.

#include "config/DupRow.h"
#include "protocol/DupTeamProtocol.h"

// The experience dungeon's state from the server, and the course of the present run.
struct ExpDupInfo : SC_DUP_EXP_INFO {
    ExpDupInfo() { wave = -1; }  // no data yet

    int rewardDupID = 0, rewardCurDupID = 0;  // rewardCurDupID: the best wave
    std::vector<ExpWaveAward> rewardList;     // the gifts, one for each five waves

    int enterWave = 0, lastExpWave = 0;  // the run's first wave, and the latest

    void updateExpInfo(const SC_DUP_EXP_INFO& packet) { static_cast<SC_DUP_EXP_INFO&>(*this) = packet; }
    void updateAwardInfoByWave(int giftWave, GuildDupAwardState state);
    bool getHasAward() const;
    bool ExpDupSweepState() const { return sweepDupNo != 0; }  // a sweep is possible
};

struct GuildDupInfo : GuildDupState {
    std::optional<GuildDupTopPlayer> TopPlayerInfo;  // none until the server has sent it
    std::vector<GuildWaveAward> awardList;

    void updateDupData(const GuildDupState& data) { static_cast<GuildDupState&>(*this) = data; }
    bool hasAward() const;
    bool isSweep() const { return sweepWave != 0; }                              // a sweep is possible
    bool hasDupFight() const { return sweepWave == 0 && nextWave == 1; }         // no wave was passed today
    bool hasRedDot() const { return isSweep() || hasAward() || hasDupFight(); }  // the badge "guildDup"
    static Awards getAwardByWave(int wave);  // the gift for the wave's block of five
};

struct TowerFloor : StressFloor {
    const DupPressureRow* row = nullptr;
};

class StressDupInfo {  // the tower
public:
    StressDupInfo();
    void updateData(const SC_DUP_STRESS_CHAPTER& packet);

    int curChapterId = 0, newChapterId = 0;
    int sweepDupId = 0;  // the last floor that a sweep would reach; 0: none
    int curBuffid = 0;
    int maxPassNum = 0;                // the dungeon id of the highest floor passed; 0: none
    std::vector<StressFloor> chapter;  // the current chapter, as the server sent it

    const std::vector<TowerFloor>& getChapter(int number) const;  // from 1; empty if there is none
    int getChapterCount() const { return int(dup_data_.size()); }
    static int getChpterIDByDupId(int dupId);  // 0: it isn't a floor
    const TowerFloor* getFloor(int dupId) const;
    int getFightDupId() const;  // the floor to fight now; if there is none, the first

private:
    std::vector<std::vector<TowerFloor>> dup_data_;
};
