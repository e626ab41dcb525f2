#include "modules/swordpool/SwordPool.h"

#include "config/SystemParamRow.h"
#include "modules/swordpool/SwordPoolInfo.h"

namespace SwordPool {

bool getPoolGuiding() { return poolInfo().poolGuiding; }
void setPoolGuiding(bool on) { poolInfo().poolGuiding = on; }
std::vector<int> getDupsWithinPower(int dupType) { return SwordPoolInfo::dupsWithinPower(DupType(dupType)); }
bool getAwardBoxState() { return poolInfo().firstOpenBox() != 0; }
int getLevel() { return poolInfo().getLevel(); }

int getNextEquipment() {
    for (const PoolPrizeRow& prize : conf::jianchi_equipment().rows()) {
        if (prize.lv > poolInfo().getLevel()) return prize.item_id;
    }
    return 0;
}

std::optional<int> getNextPurpleSwordPoolLevel() {
    constexpr int paramLastLevel = 197;
    constexpr int drawings[] = {7280001, 7290002, 7300003, 7310004, 7320005, 7330006, 7340007, 7350008};
    for (int level = std::max(0, getLevel()); level <= conf::systemParam(paramLastLevel); ++level) {
        const PoolLevelRow* row = SwordPoolInfo::getSPConfig(level);
        if (!row) return {};
        for (const AwardItem& award : row->award_list) {
            if (std::ranges::count(drawings, award.award_item)) return level + 1;
        }
    }
    return {};
}

}
