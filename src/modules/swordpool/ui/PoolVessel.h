#pragma once

#include "core/base/Panel.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/swordpool/SwordPoolInfo.h"

// The bronze vessel, whose water stands as high as the level is full. It rises point by point, and over the brim into
// the next level.
class PoolVessel : public Bound {
public:
    void build(const Control& page);
    void begin();    // shows what is, at once
    void refresh();  // has it rise to that
    void rise(double seconds);
    void setWaiting(bool waits) { waits_ = waits; }  // a spark is on its way, and brings the news
    bool stands() const;                             // at the player's level
    Control& window() const { return *water_; }

private:
    void addPoint();
    void show();

    Child<Control> vessel{this, "middle/vessel"};
    Child<Label> lblCurlevel{this, "middle/progresscon/lblCurlevel"}, lblExp{this, "middle/progresscon/lblExp"};
    Child<Label> maxlvflag{this, "middle/progresscon/maxlvflag"};
    Ref<Control> water_;  // what is seen through the window
    Ref<Image> waves_;
    int level_ = 0;
    std::int64_t exp_ = 0;
    double due_ = 0;  // points that it has had the time to rise
    bool waits_ = false;
};
