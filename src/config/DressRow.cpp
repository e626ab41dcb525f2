/*
 * Provides the costume tables and finds a costume's star, the copies still needed and the
 * collection bonus.
 */
#include "config/DressRow.h"

#include "core/utils/TableLoader.h"

TABLE(dress_info, DressRow)
TABLE(dress_suit, DressSuitRow)
TABLE(dress_illusion_cfg, DressStarRow)
TABLE(dress_collect_cfg, DressCollectRow)

const DressStarRow* conf::dressStar(int dressId, int star) {
    // Stars stay within 1 to 99, since costume 5 with star 100 would give 600, which belongs to
    // costume 6.
    constexpr std::int64_t keysPerDress = 100;
    return star > 0 && star < keysPerDress ? dress_illusion_cfg().find(dressId * keysPerDress + star) : nullptr;
}

int conf::copiesForStarsAfter(int dressId, int star) {
    // `star` itself is already paid: from star 2 the sum starts with star 3 and ends at the first
    // star without a row.
    int copies = 0;
    while (const DressStarRow* next = dressStar(dressId, ++star)) copies += next->cost();
    return copies;
}

const DressCollectRow& conf::dressCollection(int count) {
    // Any missing count except 0 gets the last row, so a gap in the table would give the highest
    // bonus.
    if (const DressCollectRow* row = dress_collect_cfg().find(count)) return *row;
    return count == 0 ? dress_collect_cfg().at(1) : dress_collect_cfg().rows().back();
}
