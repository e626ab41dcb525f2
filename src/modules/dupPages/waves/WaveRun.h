#pragma once
// The server side of the two dungeons that are fought in waves.

#include "modules/dup/DupServer.h"

namespace server {

struct WaveProgress {
    int today = 0, best = 0;  // the last wave passed since midnight or a reset, and the highest ever
    std::vector<int> gifts;   // claimed gifts: by wave, or in the guild's dungeon by row of dup_guild_award
    RECORD(today, best, gifts)

    int next(const DupRow& row) const { return today < std::ssize(row.mission_list) ? today + 1 : 0; }  // 0: none
};

Awards awardsOfWave(Game&, const DupRow&, const Table<DupBlockRow>& blocks, int wave);

// Starts at the player's next wave. Each wave has its own time limit and pays when it is passed.
class WaveRun : public DupRun {
public:
    WaveRun(Game&, Player& hero, const DupRow& row, const Table<DupBlockRow>& blocks);
    void quit();

protected:
    virtual WaveProgress& progress() = 0;
    virtual bool mayFight(int /*wave*/) { return true; }
    virtual void onWavePassed() {}  // the next wave, if there is one, has already begun
    virtual void report(int lastWave, const Awards& earned) = 0;

    int firstWave = 0;

private:
    void onStart() override;
    void startWave(int wave);
    void onMissionCleared() override;
    void onWin(Player&) override;
    void onLose(Player&) override;

    const Table<DupBlockRow>& blocks_;
    Awards earned_;
    int lastPassed_ = 0;
    bool hasQuit_ = false;
};

}
