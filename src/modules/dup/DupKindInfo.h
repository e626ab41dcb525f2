#pragma once
// The records of the three kinds of dungeons that are climbed: experience, tower and guild. They are part of DupInfo.

#include "config/DupRow.h"
#include "platform/base/Geometry.h"
#include "protocol/DupTeamProtocol.h"

// What the server has told of the experience dungeon, and how the present run has gone.
struct ExpDupInfo : SC_DUP_EXP_INFO {
    ExpDupInfo() { wave = -1; }  // nothing was told yet

    int rewardDupID = 0, rewardCurDupID = 0;
    std::vector<ExpWaveAward> rewardList;  // the gifts, one for five waves

    bool isChangeMapByDupBegin = false;  // the run has begun with this change of map
    int enterWave = 0, lastExpWave = 0;  // its first wave, and that of the last trace
    std::int64_t totalExpInOnceFight = 0;
    int nextMapId = 0;  // auto-fight walks to this exit; 0: to none
    Vec2 nextMapPoint;

    void updateExpInfo(const SC_DUP_EXP_INFO& told) { static_cast<SC_DUP_EXP_INFO&>(*this) = told; }
    void updateAwardInfoByWave(int giftWave, GuildDupAwardState state);
    bool getHasAward() const;
};

struct GuildDupInfo : GuildDupState {
    std::optional<GuildDupTopPlayer> TopPlayerInfo;  // once the server has told
    std::vector<GuildWaveAward> awardList;

    void updateDupData(const GuildDupState& told) { static_cast<GuildDupState&>(*this) = told; }
    bool hasAward() const;
    bool isSweep() const { return sweepWave != 0; }
    bool hasDupFight() const { return sweepWave == 0 && nextWave == 1; }
    bool hasRedDot() const { return isSweep() || hasAward() || hasDupFight(); }  // the badge "guildDup"
    static Awards getAwardByWave(int wave);                                      // of its block of five
};

// A floor of the tower: how the player stands with it, and its row.
struct TowerFloor : StressFloor {
    const DupPressureRow* row = nullptr;
};

class StressDupInfo {
public:
    StressDupInfo();
    void updateData(const SC_DUP_STRESS_CHAPTER& told);

    int curChapterId = 0, newChapterId = 0;
    int sweepDupId = 0;  // the last floor that a sweep would reach; 0: none
    int curBuffid = 0;
    int maxPassNum = 0;                // the dungeon of the highest floor passed; 0: none
    std::vector<StressFloor> chapter;  // the current one, as the server has told it

    const std::vector<TowerFloor>& getChapter(int number) const;  // from 1; empty where there is none
    int getChapterCount() const { return int(dup_data_.size()); }
    static int getChpterIDByDupId(int dupId);  // 0: it is no floor
    const TowerFloor* getFloor(int dupId) const;
    int getFightDupId() const;  // the floor to fight now; the first where there is none

private:
    std::vector<std::vector<TowerFloor>> dup_data_;
};
