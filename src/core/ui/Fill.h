#pragma once
// Fills a list with a row for each item, made from the model in its layout. A row is a struct with the nodes that it
// uses (Bound, core/base/Panel.h), and any other data.
//     struct Goods : Bound { Child<Label> name{this, "name"}; };
//     fill(*list, goods, [](Goods& row, const ShopRow& item, int number) { row.name->setString(item.name); });
// Rows are reused, so the function must set everything in a row, also its onClick. The list keeps the items: references
// to them are valid until the next fill.
//
// A ListView makes its first rows at once and the others one per frame, until it is filled again or its screen hides. A
// TableView has only the visible rows: use it for lists that may be long.
//
// A node beside the list with its name and "Empty", such as `goodsEmpty` for `goods`, is shown while the list is empty.

#include "core/base/Panel.h"
#include "core/base/TapMeaning.h"

class ListView;
class TableView;

struct FillOptions {
    std::string model = {};  // the model's name, in a ListView; "": the first
    int atOnce = 12;         // lines made before the first frame, in a ListView
    // true: scrolls to the top, unless the items are the same as before. false: never scrolls; a ListView then animates
    // only new lines, a TableView none.
    bool jumpToTop = true;
    float fade = 0;   // seconds for fading a line in; a TableView has its own times
    float step = 0;   // seconds between the first lines' appearances
    float slide = 0;  // how far from the right a line slides in
    int columns = 1;  // items in a line of the list: the nodes "cell1", "cell2" ...; unused ones are hidden
    const char* cell = "cell";
    Call<void()> onDone = {};  // called when all rows exist
};

using ShowRow = Call<void(DisplayObject& row, int number)>;
void fillRows(ListView& list, int count, ShowRow show, FillOptions options = {});
void fillRows(TableView& table, int count, ShowRow show, FillOptions options = {});

// An item's id. If the list moves or is sorted under the finger, a tap still acts on the item that was meant.
template <class Item> std::int64_t idOf(const Item& item) {
    if constexpr (std::is_pointer_v<Item>) return item ? idOf(*item) : 0;
    else if constexpr (std::is_integral_v<Item> || std::is_enum_v<Item>) return std::int64_t(item);
    else if constexpr (requires { std::int64_t(item.id); }) return std::int64_t(item.id);
    else if constexpr (requires { idOf(*item.row); }) return idOf(*item.row);
    else if constexpr (Record<Item>) return item.fields([](const auto& id, const auto&...) { return idOf(id); });
    else return 0;
}

template <class Show, class Row, class... Rest> Row rowTakenBy(void (Show::*)(Row&, Rest...) const);

template <class Row = void, class Item, class Show, class View>
void fill(View& list, std::vector<Item> items, Show show, FillOptions options = {}) {
    int count = int(items.size());
    fillRows(list, count, [items = std::move(items), show = std::move(show)](DisplayObject& row, int number) {
        const Item& item = items[std::size_t(number - 1)];
        setTapTarget(row, idOf(item));
        if constexpr (std::is_void_v<Row>) show(rowOf<decltype(rowTakenBy(&Show::operator()))>(row), item, number);
        else show(rowOf<Row>(row), item, number);
    }, std::move(options));
}
