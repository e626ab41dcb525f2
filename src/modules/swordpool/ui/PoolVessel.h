#pragma once

#include "core/base/Panel.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/swordpool/SwordPoolInfo.h"

// The bronze vessel. Its water shows the progress to the next level. The water rises point by point, and starts again
// for each new level.
class PoolVessel : public Bound {
public:
    void build(const Control& page);
    void begin();    // shows the current values at once
    void refresh();  // lets the water rise to the current values
    void rise(double seconds);
    void setWaiting(bool waits) { waits_ = waits; }  // while a spark is flying, the water doesn't change
    bool stands() const;                             // has the water reached the current values?
    Control& window() const { return *water_; }

private:
    void addPoint();
    void show();

    Child<Control> vessel{this, "middle/vessel"};
    Child<Label> lblCurlevel{this, "middle/progresscon/lblCurlevel"}, lblExp{this, "middle/progresscon/lblExp"};
    Child<Label> maxlvflag{this, "middle/progresscon/maxlvflag"};
    Ref<Control> water_;  // the visible part of the water
    Ref<Image> waves_;
    int level_ = 0;
    std::int64_t exp_ = 0;
    double due_ = 0;  // how many points the water may rise by now
    bool waits_ = false;
};
