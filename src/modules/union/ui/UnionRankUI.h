#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/TableView.h"
#include "modules/union/UnionInfo.h"

// A ranking of the war with its awards, and the player's own row below.
class UnionRankUI : public Panel {
public:
    using Panel::Panel;
    void onShow(GvgRanking type);

private:
    void build() override;
    void refresh();
    GvgRankRow ownRow() const;

    Child<TableView> ranklist{this, "ranklist"};
    Child<Control> myrank{this, "myrank"};
    Child<Label> tips{this, "tips"};
    Child<Button> help{this, "help"};
    GvgRanking type_ = GvgRanking::today;
};
