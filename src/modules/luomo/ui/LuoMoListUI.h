/*
 * A list of the arts that marks the selected one. A tap only passes the art's number to the
 * callback; the mark moves when select() is called.
 */
#pragma once

#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "modules/luomo/LuoMoInfo.h"

class LuoMoListUI : public Bound {
public:
    explicit LuoMoListUI(Call<void(int art)> choose) : choose_(std::move(choose)) {}
    void build(const Control& page) { bind(page, "list"); }
    void show(int selected);
    void select(int art);
    void refresh();

private:
    struct Row;
    void showRow(Row& row, const LuoMoRow& art);

    Child<ListView> tbList{this, "tbList"};
    Call<void(int art)> choose_;
    int selected_ = 0;
};
