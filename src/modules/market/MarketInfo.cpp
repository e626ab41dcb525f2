#include "modules/market/MarketInfo.h"

#include "core/Client.h"

void MarketInfo::resetData() { *this = {.mySaleItemList = std::move(mySaleItemList)}; }

void MarketInfo::setSaleItemList(const SC_SALE_ITEMLIST& page) {
    auto searchOf = [](const auto& one) {
        return std::tuple(one.bigTag, one.subTag, one.quality, one.startStep, one.endStep);
    };
    bool isAskedAgain = reqNextPage && isLastPageStale;
    bool isFurtherPage = (page.page > 1 || isAskedAgain) && searchOf(page) == searchOf(*this);
    if (isFurtherPage && page.page <= curPage) return;

    totalPage = page.totalPage;
    // If an offer was removed after this request, the page before this one lacks an offer, and is requested next.
    isLastPageStale = isFurtherPage && page.page > curPage + 1;
    if (!isLastPageStale) curPage = page.page;
    if (isFurtherPage) {
        for (const SaleItem& offer : page.list) {
            if (!getSaleItem(offer.saleId)) saleItemList.push_back(offer);
        }
        reqNextPage = false;
        if (curPage >= totalPage) totalNum = int(saleItemList.size());  // other players may have bought some
        return eventBus().dispatch(Event::MarketSeleItemAppend{});
    }
    std::tie(bigTag, subTag, quality, startStep, endStep) = searchOf(page);
    totalNum = page.totalNum;
    saleItemList = page.list;
    eventBus().dispatch(Event::MarketSaleItemRefresh{});
}

void MarketInfo::delSaleItem(std::int64_t saleId, SaleOperation opType, SaleEnd end) {
    int index = placeIn(saleItemList, saleId, &SaleItem::saleId);
    if (index == 0) return;
    saleItemList.erase(saleItemList.begin() + index - 1);
    --totalNum;
    // The offers of later pages have moved up by one, into the last loaded page, so that page is requested again.
    if (curPage < totalPage && !std::exchange(isLastPageStale, true)) --curPage;
    eventBus().dispatch(Event::MarketSaleItemDelete{index, opType, end == SaleEnd::bought});
}

const SaleItem* MarketInfo::getSaleItem(std::int64_t saleId) const {
    return findIn(saleItemList, saleId, &SaleItem::saleId);
}

const MarketSubTag* getConfigByBigTagAndSubTag(int bigTag, int subTag) {
    const MarketRow* row = conf::market().find(bigTag);
    if (!row) return nullptr;
    return findIn(row->sublist, subTag, &MarketSubTag::subtype);
}
