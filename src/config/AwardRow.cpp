/*
 * Defines the award table and converts its rows to plain awards.
 */
#include "config/AwardRow.h"

#include "core/utils/TableLoader.h"

TABLE(award, AwardRow)

Awards conf::awardsOf(int awardId) {
    const AwardRow* row = award().find(awardId);
    return row ? toAwards(row->index) : Awards();
}
