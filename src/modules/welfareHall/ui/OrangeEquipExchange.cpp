/*
 * Lists the exchange rows by id and sends the chosen one to the server. Whether a row may be
 * exchanged depends on three things: the exchanges left, whether its piece is already owned and,
 * for a row that names no piece, whether the pieces of the other rows are owned. showLine() packs
 * these into an offer for ExchangeRow, and whyNot() picks the matching refusal. Changes in the
 * bag, the equipment or the exchange data redraw the list without a fade and without scrolling it.
 */
#include "modules/welfareHall/ui/OrangeEquipExchange.h"

#include "core/ui/SharedEffects.h"
#include "modules/item/ui/ExchangeRow.h"
#include "modules/master/Bag.h"

#include <set>

struct OrangeEquipExchange::Line : ExchangeRow {
    Line() : ExchangeRow({.glow = effects::awardLight}) {}
    Child<Button> exchange{this, "exchange"};
    Child<DisplayObject> imgFound{this, "imgFound"};
};

static bool namesPiece(const ItemExchangeRow& row) { return !row.bag_break.empty() || !row.equip_break.empty(); }

// Rows that name no piece count as fulfilled here; otherwise the row waiting for this result would
// block itself.
static bool isOrangeEquipFull() {
    return std::ranges::all_of(conf::item_exchange_cfg().rows(),
                               [](const ItemExchangeRow& row) { return !namesPiece(row) || hasPieceOf(row); });
}

static bool isBarred(const ItemExchangeRow& row) { return !namesPiece(row) && !isOrangeEquipFull(); }

// The first reason that applies wins: with no exchanges left, a barred row still reports
// textNoneLeft. Lacking material is what remains when neither test applies.
static int whyNot(const ItemExchangeRow& row) {
    constexpr int textNoneLeft = 84505, textOthersFirst = 84611, textLacking = 49001;
    if (welfareInfo().orangeEquipExchangeTimes < 1) return textNoneLeft;
    return isBarred(row) ? textOthersFirst : textLacking;
}

void OrangeEquipExchange::onShow() {
    listen<Event::OrangeEquipExchangeRefresh, Event::BagRefresh, Event::RoleEquipUpdate>(
        &OrangeEquipExchange::orangeEquipExchange);
    refresh(true);
    content->jumpToTop();
}

void OrangeEquipExchange::refresh(bool fadesIn) {
    constexpr int textExchangesLeft = 84504;
    txtTimes->setString(lang(textExchangesLeft, welfareInfo().orangeEquipExchangeTimes));
    std::vector<const ItemExchangeRow*> rows;
    for (const ItemExchangeRow& row : conf::item_exchange_cfg().rows()) rows.push_back(&row);
    // The pointers are sorted, so the config table keeps its own order.
    std::ranges::sort(rows, {}, &ItemExchangeRow::id);
    fill(*content, std::move(rows), [this](Line& line, const ItemExchangeRow* row, int) { showLine(line, *row); },
         {.jumpToTop = false, .fade = fadesIn ? 0.2f : 0, .step = 0.05f});
}

void OrangeEquipExchange::showLine(Line& line, const ItemExchangeRow& row) {
    constexpr int textExchange = 49124;
    const ExchangeTarget* piece = row.target();
    bool owned = hasPieceOf(row);
    // A row without a target gets item id 0. The whyNot callback holds a reference to the row, so
    // it relies on the config rows outliving the line, and it works out the reason at the time of
    // the call.
    ExchangeOffer offer{.id = row.id,
                        .target = {piece ? piece->item_id : 0, 1, piece ? piece->step : 0, piece ? piece->strength : 0},
                        .isAllowed = !owned && !isBarred(row) && welfareInfo().orangeEquipExchangeTimes > 0,
                        .take = [id = row.id] { network().sendMsg(CS_EXCHANGE_ITEM{id}); },
                        .whyNot = [&row] { refuse(whyNot(row)); }};
    for (const ExchangeSource& source : row.source_items) offer.sources.push_back({source.item_id, source.count});
    line.show(offer);
    line.imgFound->setVisible(owned);
    line.exchange->setVisible(!owned);
    line.exchange->setString(lang(textExchange));
}
