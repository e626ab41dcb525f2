#pragma once

#include "core/ui/Helpers.h"

// All lines of the secret realm, each with its cities and what it brings.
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
