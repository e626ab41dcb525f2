#pragma once

#include "core/base/Panel.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "modules/mount/MountEvents.h"

class MountContentUINew;

// The way from one big step to the next: a bar with five stars on it. Blessing fills the stretch to the next star.
class BlessingBar : public Bound {
public:
    explicit BlessingBar(MountContentUINew& page) : page_(page) {}
    void build();

    void refresh();                                                           // all of it as the line stands, at once
    void gain(int preLucky);                                                  // runs to the line's blessing
    void runFull(const Event::MountUIStepChange& rise, Call<void()> onFull);  // over the stretch that was just left
    void lightStar();                                                         // the one that was just won
    void stop();  // a run that is cut off never tells its end

private:
    Control& starNode(int number) const;
    float getProgressBarScaleX(float fraction, int star) const;
    void show(float fraction, int star);
    void runTo(float from, float to, int star, Call<void()> onEnd = {});
    void floatGain(std::int64_t blessing);
    void updateBottomStep();

    Child<Control> node{this, "bottom/progressnode"};
    Child<Progress> progressbar{this, "bottom/progressnode/progressbar"};
    Child<DisplayObject> marker{this, "bottom/progressnode/expRightTop"};
    Child<DisplayObject> expBg{this, "bottom/progressnode/expBg"}, expBg02{this, "bottom/progressnode/expBg02"};
    Child<Label> stepNow{this, "bottom/stepNow"}, stepNext{this, "bottom/stepNext"}, maxStep{this, "bottom/maxStep"};

    MountContentUINew& page_;
    float fraction_ = 0;  // of its stretch, as shown
};
