#pragma once

#include "core/base/Panel.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"

// The upper half of the achievement window's first page: the level, its attributes, those of the next level, and how
// much of the achievements' bound gold has been taken. New points are counted up.
class AchieveOverview : public Bound {
public:
    void build();
    void refresh();

private:
    void showAttributes();
    void showGold();
    void showLevel(int level);
    void showPoints(std::int64_t points, std::int64_t needed);
    void countUp(const struct SC_ACHIEVE_DATA& before);

    Child<Control> property{this, "mid/property"}, propertyPanel{this, "mid/property/propertyPanel"};
    Child<Label> propertyAdd{this, "mid/property/propertyAdd"};
    Child<Label> lv1{this, "mid/property/attrProgress/Lv1"}, lv2{this, "mid/property/attrProgress/Lv2"};
    Child<Label> points{this, "mid/property/attrProgress/number"}, gold{this, "mid/money/goldGrogressBar/number"};
    Child<Progress> pointsBar{this, "mid/property/attrProgress/progress"};
    Child<Progress> goldBar{this, "mid/money/goldGrogressBar/progress"};
    Child<Control> gain{this, "mid/money/gain"};
    Child<Label> gainAdd{this, "mid/money/gainAdd"};
    Ref<engine::Action> counting_;
};
