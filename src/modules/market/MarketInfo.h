#pragma once
// What the server has told of the market: the offers of the last search, as far as the player has scrolled, and his
// own ones.

#include "config/MarketRow.h"
#include "protocol/MarketProtocol.h"

#include <optional>

namespace Event {
struct MarketSaleItemRefresh {};  // another search's offers have come
struct MarketSeleItemAppend {};   // a further page of them has
struct MarketSaleItemDelete {
    int index;  // where it stood, from 1
    SaleOperation opType;
    bool success;
};
struct MarketSaleStat {
    const std::vector<SaleCount>& list;
};
struct MarketMySaleRefresh {};
}

// moduleInfo<MarketInfo>()
struct MarketInfo {
    int totalPage = 0, curPage = 0;  // of the search; and so many are held
    int totalNum = 0;                // its offers, also those that haven't come yet
    int bigTag = 0, subTag = 0, quality = anyQuality, startStep = 0, endStep = 0;
    std::vector<SaleItem> saleItemList;
    bool reqNextPage = false;  // it was asked for
    bool isLastPageStale = false;

    std::optional<std::vector<SaleItem>> mySaleItemList;  // nothing: they haven't been told yet

    void resetData();  // forgets the search
    void setSaleItemList(const SC_SALE_ITEMLIST& page);
    void delSaleItem(std::int64_t saleId, SaleOperation opType, bool success);
    const SaleItem* getSaleItem(std::int64_t saleId) const;
};

const MarketSubTag* getConfigByBigTagAndSubTag(int bigTag, int subTag);  // nullptr: there is no such kind
