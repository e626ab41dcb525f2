#include "modules/welfareHall/ui/OrangeEquipExchange.h"

#include "core/ui/Effects.h"
#include "core/ui/Inks.h"
#include "modules/bag/Bag.h"

#include <set>

static constexpr int exchangeGlow = 34026, sources = 4;

struct OrangeEquipExchange::Line : Bound {
    Child<Control> line{this, "."};
    Child<ItemGrid> target{this, "target"};
    Child<Button> exchange{this, "exchange"};
    Child<DisplayObject> imgFound{this, "imgFound"};
    int id = 0;
    bool iconMoved = false;  // since the row could be exchanged
};

static bool namesPiece(const ItemExchangeRow& row) { return !row.bag_break.empty() || !row.equip_break.empty(); }

static bool isOrangeEquipFull() {
    return std::ranges::all_of(conf::item_exchange_cfg().rows(),
                               [](const ItemExchangeRow& row) { return !namesPiece(row) || hasPieceOf(row); });
}

static bool isBarred(const ItemExchangeRow& row) { return !namesPiece(row) && !isOrangeEquipFull(); }

static int whyNot(const ItemExchangeRow& row) {
    if (welfareInfo().orangeEquipExchangeTimes < 1) return 84505;
    return isBarred(row) ? 84611 : 49001;
}

void OrangeEquipExchange::onShow() {
    listen<Event::OrangeEquipExchangeRefresh, Event::BagRefresh, Event::RoleEquipUpdate>(
        &OrangeEquipExchange::orangeEquipExchange);
    refresh(true);
    content->jumpToTop();
}

void OrangeEquipExchange::refresh(bool enters) {
    txtTimes->setString(lang(84504, welfareInfo().orangeEquipExchangeTimes));
    std::vector<const ItemExchangeRow*> rows;
    for (const ItemExchangeRow& row : conf::item_exchange_cfg().rows()) rows.push_back(&row);
    std::ranges::sort(rows, {}, &ItemExchangeRow::id);
    fill(*content, std::move(rows), [this](Line& line, const ItemExchangeRow* row, int) { showLine(line, *row); },
         {.jumpToTop = false, .fade = enters ? 0.2f : 0, .step = 0.05f});
}

void OrangeEquipExchange::showLine(Line& line, const ItemExchangeRow& row) {
    for (int i = 1; i <= sources; ++i) {
        auto* cell = dynamic_cast<ItemGrid*>(line.line->find("source" + std::to_string(i)));
        if (!cell) break;
        cell->clearGrid();
        if (i > int(row.source_items.size())) continue;
        const ExchangeSource& source = row.source_items[std::size_t(i - 1)];
        std::int64_t owned = Bag::getCntByItemTId(source.item_id);
        cell->setIcon(source.item_id);
        cell->setRightBottomLabel(std::to_string(owned) + "/" + std::to_string(source.count),
                                  owned >= source.count ? ink::jade : ink::red);
    }
    const ExchangeTarget* piece = row.target();
    line.target->setIcon(piece ? piece->item_id : 0, 1, piece ? piece->step : 0, piece ? piece->strength : 0);

    bool owned = hasPieceOf(row);
    bool can = !owned && hasSourcesOf(row) && !isBarred(row) && welfareInfo().orangeEquipExchangeTimes > 0;
    if (can || line.id != row.id) line.iconMoved = false;
    line.id = row.id;
    line.imgFound->setVisible(owned);
    line.exchange->setVisible(!owned);
    line.exchange->setString(lang(49124));
    showBtnEffect(*line.exchange, exchangeGlow, can);
    line.exchange->onClick = [&line, &row] {
        if (welfareInfo().orangeEquipExchangeTimes < 1) return say(84505);
        network().sendMsg(CS_EXCHANGE_ITEM{row.id});
        if (!std::exchange(line.iconMoved, true)) flyToBag({line.target.get()});
    };
    if (can) enable(*line.exchange);
    else disable(*line.exchange, [&row] { say(whyNot(row)); });
}
