#pragma once
// The offers of the last search, as far as the player has scrolled, and the player's own offers.

#include "config/MarketRow.h"
#include "core/Kept.h"
#include "protocol/MarketProtocol.h"

#include <optional>

namespace Event {
struct MarketSaleItemRefresh {};  // the offers of a new search have arrived
struct MarketSeleItemAppend {};   // a further page of offers has arrived
struct MarketSaleItemDelete {
    int index;  // the offer's former place in the list, from 1
    SaleOperation opType;
    bool success;
};
struct MarketSaleStat {
    const std::vector<SaleCount>& list;
};
struct MarketMySaleRefresh {};
}

// kept<MarketInfo>()
enum class SaleEnd { bought, gone };  // gone: another player was faster, or the seller took it back

struct MarketInfo : NewAtLogin {
    int totalPage = 0, curPage = 0;  // pages of the search; how many have arrived in full
    int totalNum = 0;                // offers of the search, including those not yet loaded
    int bigTag = 0, subTag = 0, quality = anyQuality, startStep = 0, endStep = 0;
    std::vector<SaleItem> saleItemList;
    bool reqNextPage = false;
    bool isLastPageStale = false;  // the last loaded page has a gap, and is loaded again

    std::optional<std::vector<SaleItem>> mySaleItemList;  // none: the server hasn't sent them yet

    void resetData();  // forgets the search
    void setSaleItemList(const SC_SALE_ITEMLIST& page);
    void delSaleItem(std::int64_t saleId, SaleOperation opType, SaleEnd end);
    const SaleItem* getSaleItem(std::int64_t saleId) const;
};

const MarketSubTag* getConfigByBigTagAndSubTag(int bigTag, int subTag);  // nullptr: there is no such kind
