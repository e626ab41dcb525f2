#pragma once
// An offer's price never changes, and its number is never reused: so a buyer pays the price that he saw.

#include "protocol/Ids.h"
#include "protocol/ItemProtocol.h"

struct SaleItem {
    std::int64_t saleId = 0;
    int itemTId = 0;
    std::int64_t itemId = 0;  // the pile from which it was taken
    PlayerId ownerId{};
    std::int64_t count = 0, unitPrice = 0, totalPrice = 0;
    int step = 0, strength = 0;
    std::int64_t power = 0;
    std::vector<RuneAttribute> rune;
    EquipAttributes baseAttr, strengthAttr;
    std::vector<RefineDetail> refine;
    EquipAttributes refinement_attr;
    int refinement_lv = 0;
    std::int64_t endTime = 0;
    RECORD(saleId, itemTId, itemId, ownerId, count, unitPrice, totalPrice, step, strength, power, rune, baseAttr,
           strengthAttr, refine, refinement_attr, refinement_lv, endTime)
};

constexpr int anyQuality = -1;

struct CS_SALE_PAGE {
    using Answer = struct SC_SALE_ITEMLIST;
    int bigTag = 0, subTag = 0;  // the category, and the kind of item in it; subTag 0: all kinds
    int quality = anyQuality;
    int startStep = 0, endStep = 0;  // 0, 0: any step
    int page = 1;
    RECORD(bigTag, subTag, quality, startStep, endStep, page)
};
struct SC_SALE_ITEMLIST {
    int totalPage = 0, page = 0, totalNum = 0;
    int bigTag = 0, subTag = 0, quality = anyQuality, startStep = 0, endStep = 0;  // the filters of the request
    std::vector<SaleItem> list;
    RECORD(totalPage, page, totalNum, bigTag, subTag, quality, startStep, endStep, list)
};

struct CS_SALE_STAT {
    using Answer = struct SC_SALE_STAT;
    int bigTag = 0;
    RECORD(bigTag)
};
struct SaleCount {
    int subTag = 0, count = 0;
    RECORD(subTag, count)
};
struct SC_SALE_STAT {
    int bigTag = 0;
    std::vector<SaleCount> list;
    RECORD(bigTag, list)
};

struct CS_SALE_MYOWN {
    RECORD()
};
struct SC_SALE_MYOWN {  // sent on request, and when an item was sold
    std::vector<SaleItem> list;
    RECORD(list)
};

struct CS_SALE_ADDNEW {
    static constexpr PacketKind packetKind = SPENDS;
    std::int64_t itemId = 0;  // a pile in the bag
    std::int64_t count = 0, totalPrice = 0;
    RECORD(itemId, count, totalPrice)
};
struct CS_SALE_BUY {
    static constexpr PacketKind packetKind = SPENDS | KEPT;
    std::int64_t saleId = 0;
    RECORD(saleId)
};
struct CS_SALE_CANCEL {
    static constexpr PacketKind packetKind = ONCE | KEPT;
    std::int64_t saleId = 0;
    RECORD(saleId)
};

enum class SaleOperation : int { buy = 1, cancel, addNew };
constexpr int SALE_IS_GONE = 111237, SALE_TOO_DEAR = 111238;  // the client does more than show these texts
struct SC_SALE_RESPONSE {
    int code = 0;  // 0: success; else the text with the reason
    SaleOperation operation{};
    std::int64_t saleId = 0;
    RECORD(code, operation, saleId)
};
