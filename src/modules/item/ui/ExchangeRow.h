#pragma once
// A row that exchanges several items for one.
//     struct Line : ExchangeRow { Child<Label> txtTimes{this, "txtTimes"}; };
//     line.show({.id = row.id, .sources = toAwards(row.source), .target = {row.target},
//                .take = [=] { exchange(row.id); }, .whyNot = [] { refuse(49001); }});

#include "core/ui/Button.h"
#include "modules/item/ui/ItemGrid.h"

struct ExchangeOffer {
    int id = 0;
    Awards sources = {};
    Award target = {};
    bool isAllowed = true;  // all conditions are met, apart from the materials
    Call<void()> take = {};
    Call<void()> whyNot = {};  // for a tap on the grey button
};

// The node names in the layout.
struct ExchangeLook {
    const char *source = "source", *target = "target", *button = "exchange";  // the sources are source1, source2 ...
    int glow = 0;  // the effect around an active button; 0: a red dot instead
};

class ExchangeRow : public Bound {
public:
    explicit ExchangeRow(ExchangeLook look = {}) : look_(look) {}
    void show(const ExchangeOffer& offer);

protected:
    Child<Control> all{this, "."};

private:
    bool showSources(const Awards& sources);  // false: some are missing

    ExchangeLook look_;
    int id_ = 0;
    bool hasFlown_ = false;  // the item has flown to the bag; reset when another exchange is possible
};
