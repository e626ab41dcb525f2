/*
 * Defines the arena's tables and finds the award for a rank.
 */
#include "config/ArenaRow.h"

#include "core/utils/TableLoader.h"

TABLE(award_1v1, ArenaAwardRow)
TABLE(award_1v1_number, ArenaNumberRow)

const ArenaAwardRow& getAwardConfig(int ranking) {
    // A smaller number is a better rank, so rank 5 fits a row from 4 to 10. The last row is the
    // answer until a range fits; if ranges overlap, the later row wins.
    const std::vector<ArenaAwardRow>& bands = conf::award_1v1().rows();
    require(!bands.empty(), "the arena has no awards");
    const ArenaAwardRow* found = &bands.back();
    for (const ArenaAwardRow& band : bands)
        if (band.ranking_max <= ranking && ranking <= band.ranking_min) found = &band;
    return *found;
}
