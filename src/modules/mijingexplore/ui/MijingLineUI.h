/*
 * Declares a panel with an intro text and a list, whose rows are bound through Line and filled by
 * showLine.
 */
#pragma once

#include "core/ui/Helpers.h"

class MijingLineUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return kGray; }

private:
    struct Line;
    void showLine(Line& row, const struct AdventureCityRow& line);

    Child<Label> txttopintro{this, "txttopintro"};
    Child<ListView> list{this, "list"};
};
