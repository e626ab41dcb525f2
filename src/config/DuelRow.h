#pragma once

#include "core/utils/Conf.h"

struct DuelStageRow {
    int id = 0;        // from 1
    int maxscore = 0;  // points to the next stage; 0: this is the last stage
    int award = 0;     // per day, of the currency `feats`
    RECORD(id, maxscore, award)
};
// The chest for consecutive wins.
struct DuelWinsRow {
    int id = 0;  // the number of wins
    std::string name;
    int award_id = 0;
    RECORD(id, name, award_id)
};

namespace conf {
const Table<DuelStageRow>& cross_1v1_stage();
const Table<DuelWinsRow>& cross_1v1_win_ctn();
}
