#pragma once

#include "config/SwordPoolRow.h"
#include "core/Kept.h"
#include "modules/master/KeptOnReconnect.h"
#include "modules/swordpool/SwordPool.h"
#include "protocol/SwordPoolProtocol.h"

enum class PoolEventState { NO_FINISHED, CAN_ADD_TIMES, FINISHED };  // CAN_ADD_TIMES: more attempts can be bought

struct PoolEventNow {
    const PoolEventRow* row;
    PoolEvent event;
    PoolEventState order;  // events() sorts by it
};

// A new level that wasn't presented yet.
struct PoolLevelUp {
    int from, level;
    std::int64_t powerBefore;
};

class SwordPoolInfo : public KeptOnReconnect<SwordPoolInfo> {
public:
    // ---- packets
    void initData(const SC_ROMO_DATA& data);
    void updateFight(const SC_ROMO_FIGHT& fight);
    void updateEvent(const SC_ROMO_COUNT& count);
    void markTaken(int box);
    SC_ROMO_RETRIEVE_DATA retrieval;
    SC_ROMO_LIVENESS_INFO liveness;

    // ---- level
    int getLevel() const { return level_; }  // -1: unknown
    std::int64_t getExp() const { return exp_; }
    std::int64_t getPower() const { return power_; }
    std::int64_t getNextPower() const { return nextPower_; }
    static const PoolLevelRow* getSPConfig(int level);  // nullptr: above the last level
    static int getMaxLv();
    bool showRedNotice() const;
    std::optional<PoolLevelUp> levelUp;

    // ---- swords. `model` is the id of a sword's effect; PlayerData::romoFigure has the worn sword's.
    const std::vector<int>& models() const { return getSPConfig(level_)->model; }
    struct NextModel {
        int model, level;
    };
    std::optional<NextModel> getNextModel() const;

    // ---- the next level that raises a special attribute
    struct NextPro {
        int level, type, value, before;
    };
    std::optional<NextPro> getNextPro() const;

    // ---- the day's events that the player may join; unfinished ones come first
    std::vector<PoolEventNow> events() const;
    int getCommendEventId() const;  // the recommended one; 0: none
    static std::vector<int> dupsWithinPower(DupType act_type);

    // ---- boxes
    bool isTaken(int box) const { return contains(liveness.awardList, box); }
    int firstBoxToTake() const;  // 0: none

private:
    int level_ = -1;
    std::int64_t exp_ = 0, power_ = 0, nextPower_ = 0;
    std::vector<PoolEvent> eventList_;
};

inline SwordPoolInfo& poolInfo() { return kept<SwordPoolInfo>(); }
