#pragma once
// A list with a row for each item, made from the model in its layout. A row is a struct of the nodes that it uses
// (Bound, core/base/Panel.h) and of whatever else it wants to remember.
//     struct Goods : Bound { Child<Label> name{this, "name"}; };
//     fill(*list, goods, [](Goods& row, const ShopRow& item, int number) { row.name->setString(item.name); });
// Rows are used again, so the function sets all of a row, its onClick included; surplus ones go. The items are kept,
// and a reference to one holds until the next fill.
//
// A ListView makes its first rows at once and the others one a frame, until another fill comes or its screen hides. A
// TableView keeps only the rows in sight: for lists that may be long.
//
// A node beside the list that is named after it, `goodsEmpty` for `goods`, shows while there is nothing in it.

#include "core/base/Haste.h"
#include "core/base/Panel.h"

class ListView;
class TableView;

struct FillOptions {
    std::string model = {};  // its name, in a ListView; "": the first
    int atOnce = 12;         // lines made before the first frame, in a ListView
    bool jumpToTop = true;   // off: the list stays where the player has it, and only new lines come in
    float fade = 0;          // seconds in which a line appears; a TableView has its own times
    float step = 0;          // seconds by which each of the first lines comes after the one before
    float slide = 0;         // how far from the right a line comes
    int columns = 1;         // more: a line holds the rows "cell1", "cell2" ..., the last ones hidden
    const char* cell = "cell";
    Call<void()> onDone = {};  // all rows are there
};

using ShowRow = Call<void(DisplayObject& row, int number)>;
void fillRows(ListView& list, int count, ShowRow show, FillOptions options = {});
void fillRows(TableView& table, int count, ShowRow show, FillOptions options = {});

// Tells the items of a list apart. A list that closes up or sorts itself anew has another one under the finger.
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
        actsOn(row, idOf(item));
        if constexpr (std::is_void_v<Row>) show(rowOf<decltype(rowTakenBy(&Show::operator()))>(row), item, number);
        else show(rowOf<Row>(row), item, number);
    }, std::move(options));
}
