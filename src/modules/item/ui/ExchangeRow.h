#pragma once
// A row that gives one thing for several: what it takes, with how many the player has and needs, and the button.
//     struct Line : ExchangeRow { Child<Label> txtTimes{this, "txtTimes"}; };
//     line.show({.id = row.id, .sources = toAwards(row.source), .target = {row.target},
//                .take = [=] { exchange(row.id); }, .whyNot = [] { say(49001); }});

#include "core/ui/Button.h"
#include "modules/item/ui/ItemGrid.h"

struct ExchangeOffer {
    int id = 0;
    Awards sources = {};
    Award target = {};
    bool isAllowed = true;  // by everything but the things that he lacks
    Call<void()> take = {};
    Call<void()> whyNot = {};  // a tap on the grey button
};

// What a layout calls its nodes.
struct ExchangeLook {
    const char *source = "source", *target = "target", *button = "exchange";  // source1, source2 ...
    int glow = 0;  // the effect around a button that can be pressed; 0: a red dot
};

class ExchangeRow : public Bound {
public:
    explicit ExchangeRow(ExchangeLook look = {}) : look_(look) {}
    void show(const ExchangeOffer& offer);

protected:
    Child<Control> all{this, "."};

private:
    bool showSources(const Awards& sources);  // false: he lacks some

    ExchangeLook look_;
    int id_ = 0;
    bool hasFlown_ = false;  // since the row could be exchanged
};
