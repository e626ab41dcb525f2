#pragma once

#include "core/base/Panel.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/swordpool/SwordPoolInfo.h"

// The bronze vessel, whose water shows the progress to the next level
class PoolVessel : public Bound {
public:
    void build(const Control& page);
    void begin();    // shows the current values at once
    void refresh();  // shows lower values at once; rise() adds higher ones
    void rise(double seconds);
    void setWaiting(bool waits) { waits_ = waits; }  // while a spark is flying, the water doesn't change
    bool isSettled() const;                          // has the water reached the current values?
    Control& window() const { return *water_; }      // the opening in the vessel, which shows the water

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
    double due_ = 0;  // points to add, with the fraction left from earlier frames
    bool waits_ = false;
};
