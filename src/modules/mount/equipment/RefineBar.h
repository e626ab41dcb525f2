#pragma once

#include "core/base/Panel.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "modules/mount/equipment/Refinement.h"

// The bar of a piece's refinement. After material was used, it runs to the value that the server has confirmed. A level
// takes twenty frames.
class RefineBar : public Bound {
public:
    void build(Control& page);
    void setMaxStep(int maxStep) { maxStep_ = maxStep; }

    void reset(const BagUnit* worn);  // shows the piece at once; nullptr: hides the bar
    void runTo(const BagUnit& worn);
    void refreshProgress();                                // call it once per frame
    void setAddedExp(std::int64_t exp) { addExp_ = exp; }  // shown when the next run ends

    Refinement::Level level() const { return shown_.level; }
    std::int64_t missing() const;  // experience to the next level; 0 at the cap
    bool isRunning() const { return isRunning_; }

    Call<void(int refineLv)> onLevelGained;
    Call<void()> onChange;  // called after each level, and at the end

private:
    struct Values {
        Refinement::Level level;
        double exp = 0;
    };
    static Values valuesOf(const BagUnit& worn);
    void gainLevel(std::int64_t need);
    void stop();
    void refreshBarInfo();

    Child<Control> bar{this, "middle/bar"}, marker{this, "middle/bar/marker"};
    Child<Progress> progress{this, "middle/bar/progress"};
    Child<Label> leftLv{this, "middle/bar/leftLv"}, rightLv{this, "middle/bar/rightLv"}, exp{this, "middle/bar/exp"};
    Child<DisplayObject> capTip{this, "middle/bar/capTip"};

    Values shown_, confirmed_;
    int maxStep_ = 9;
    std::int64_t addExp_ = 0;
    bool isRunning_ = false;
};
