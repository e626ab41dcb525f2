/*
 * Looks up the siege's towers, merchants, chariots and tower prices in the configuration tables
 * and keeps no state of its own; the world level decides which chariot and price rows apply.
 */
#include "modules/attackCity/AttackCityDefine.h"

#include "config/CompanionRow.h"

namespace AttackCityDefine {

std::vector<TowerPoint> towerPoints() {
    const CityWarMonRow& row = monRow();
    std::vector<TowerPoint> points;
    // Three pairs and one single point give 3 * 2 + 1 = 7 towers.
    for (const auto* pair : {&row.xpos1, &row.xpos2, &row.xpos3}) {
        for (std::size_t i = 0; i < 2; ++i) points.push_back(pair->at(i));
    }
    points.push_back(row.xpos4.at(0));
    return points;
}

const SceneNpc& merchantOf(bool ofDefenders) {
    const SceneNpc* merchant =
        findIn(conf::scene().at(SIEGE_MAP).npc, ofDefenders ? DEFEND_MERCHANT_ID : ATTACK_MERCHANT_ID, &SceneNpc::id);
    require(merchant, "the siege's map has no merchant");
    return *merchant;
}

static bool isFor(const TransformationRow& car, int worldLevel) {
    return car.level > 0 && car.min_world_level <= worldLevel && worldLevel <= car.max_world_level;
}

const TransformationRow* carOf(int worldLevel, int level) {
    const TransformationRow* last = nullptr;
    for (const TransformationRow& car : conf::figure_cfg().rows()) {
        if (isFor(car, worldLevel) && car.level == level) last = &car;
    }
    return last;
}

int maxCarLevel(int worldLevel) {
    // Starting at 1 makes 1 the answer when no row fits the world level.
    int highest = 1;
    for (const TransformationRow& car : conf::figure_cfg().rows()) {
        if (isFor(car, worldLevel)) highest = std::max(highest, car.level);
    }
    return highest;
}

const TowerPrices* towerPrices(int worldLevel) {
    // A row's world_level is its upper bound: with rows for 100 and 200, world level 150 takes the
    // row for 200, and 201 finds none.
    return findIf(warRow().arrow_list, [&](const TowerPrices& row) { return row.world_level >= worldLevel; });
}

}
