#pragma once

#include "config/FigureRow.h"

constexpr int openingWeek = 7;  // days

// ---- goals of all players together
struct UpSevenDayRow {
    int id = 0;              // the day
    int type = 0;            // the day's growth line, a MountType
    std::vector<int> stage;  // up to three rows of the stages
    RECORD(id, type, stage)
};
struct StageAward {
    int sort = 0;  // id in packets
    int award = 0;
    RECORD(sort, award)
};
struct UpSevenDayStageRow {
    int id = 0;
    int num = 0;                    // the step that players must reach
    int people = 0;                 // how many players must reach it
    std::vector<StageAward> index;  // one award for the step, and one for a recharge
    RECORD(id, num, people, index)
};

// ---- the race for the highest step
struct StepRaceRow {
    static constexpr int tiers = 3;

    int id = 0;                            // day * 10 + tier (1 to 3)
    int ranking_max = 0, ranking_min = 0;  // the best and the worst rank
    std::vector<StepAward> award;
    // The first tier's row also has the day's growth line, and the award for everybody who reaches the step `stage`.
    int type = 0, stage = 0;
    std::vector<StepAward> stage_award;
    RECORD(id, ranking_max, ranking_min, award, type, stage, stage_award)
};

// ---- goals
enum TargetShowType { StepRwardUI_ShowType = 1, CompleteRewardUI_ShowType };
enum StepAndCompleteCondType {
    JiaoSeDengJi = 1,   // the player's level
    WenDingFuBen,       // floors of the tower
    QiangHuaZhuangBei,  // strengthening
    JingYanFuBen,       // waves of the experience dungeon
    JiangHuBang,        // challenges in the arena
    XiangQianBaoShi,    // inlaid stones
    ZhanDouLi,          // power
    ZhanQi,             // the mount's step
    ShenBing,           // the divine weapon's step
    XianYu,             // the wings' step
    FaQi,               // the artifact's step
    LingWu,             // the step of the pet's weapon
    LingChong,          // the pet's step
    LingQi              // the step of the pet's mount
};
struct TargetRow {
    int id = 0;
    int day = 0;  // the player's day in the game; on a merged server, the day since the merger
    TargetShowType show_type{};
    std::string name;  // the title of the day's page
    std::string desc;  // placeholders {0} to {2}: start of the colour, progress, end of the colour
    StepAndCompleteCondType target_type{};
    int need = 0;  // only the server reads it
    std::vector<StepAward> awards;
    int order = 0;
    RECORD(id, day, show_type, name, desc, target_type, need, awards, order)
};

// ---- the group buy
struct GroupBuyRow {
    int id = 0;
    int day = 0;
    int num = 0;  // how many players must have recharged
    int award = 0;
    int acer = 0;  // gold that the buyer must have recharged; 0: none, 1: any sum
    int sort = 0;
    RECORD(id, day, num, award, acer, sort)
};

// ---- the hunt for world bosses
struct BossKillRow {
    int id = 0;
    int kill = 0;
    int award_id = 0;
    RECORD(id, kill, award_id)
};
struct BossKillRankRow {
    int id = 0;  // the rank
    int award_id = 0;
    RECORD(id, award_id)
};

// ---- rebates for recharges
struct PayFeedbackRow {
    int id = 0;
    int activity = 0, award = 0;  // their ids in packets
    int num = 0;                  // gold that must be recharged on one day
    std::vector<StepAward> awards;
    RECORD(id, activity, award, num, awards)
};

namespace conf {
const Table<UpSevenDayRow>& up_7day();
const Table<UpSevenDayRow>& up_7day_hefu();
const Table<UpSevenDayStageRow>& up_7day_stage();
const Table<UpSevenDayStageRow>& up_7day_stage_hefu();
const Table<StepRaceRow>& go_7day_rank();
const Table<StepRaceRow>& go_7day_rank_hefu();
const Table<TargetRow>& target_activity_cfg();
const Table<TargetRow>& target_activity_cfg_hefu();
const Table<GroupBuyRow>& go_7day_stage();
const Table<GroupBuyRow>& go_7day_stage_hefu();
const Table<BossKillRow>& guild_boss_progress_config();  // awards of the opening week's hunt for world bosses
const Table<BossKillRankRow>& guild_boss_rank_config();
const Table<PayFeedbackRow>& pay_feedback_cfg();
}

class OpeningWeek {
public:
    explicit OpeningWeek(bool merged) : merged_(merged) {}

    const UpSevenDayRow* stagesOf(int day) const;  // nullptr: that day has none
    const UpSevenDayStageRow& stage(int id) const;
    const StepRaceRow* race(int day, int tier = 1) const;
    const Table<TargetRow>& targets() const;
    std::vector<const TargetRow*> targetsOf(int day, TargetShowType showType) const;  // sorted by `order`
    std::vector<const GroupBuyRow*> groupBuy(int day) const;  // sorted by players, then by `sort`
    static const PayFeedbackRow* payFeedback(int activity, int award);

private:
    bool merged_;
};
