/*
 * Answers other modules' questions about the pool from poolInfo() and the tables, and stores
 * nothing itself.
 */
#include "modules/swordpool/SwordPool.h"

#include "config/SystemParamRow.h"
#include "modules/swordpool/SwordPoolInfo.h"

namespace SwordPool {

std::vector<int> getDupsWithinPower(int dupType) { return SwordPoolInfo::dupsWithinPower(DupType(dupType)); }
bool getAwardBoxState() { return poolInfo().firstBoxToTake() != 0; }

int getNextEquipment() {
    // The first match wins, so the rows must be sorted by level.
    for (const PoolPrizeRow& prize : conf::jianchi_equipment().rows()) {
        if (prize.lv > poolInfo().getLevel()) return prize.item_id;
    }
    return 0;
}

}
