#pragma once

#include "core/base/Panel.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "modules/mount/MountEvents.h"

class MountContentUINew;

// The progress from one big step to the next: a bar with five stars. The blessing fills the section up to the next
// star.
class BlessingBar : public Bound {
public:
    explicit BlessingBar(MountContentUINew& page) : page_(page) {}
    void build();

    void refresh();                                                           // the current state, at once
    void gain(int preLucky);                                                  // runs to the line's current blessing
    void runFull(const Event::MountUIStepChange& rise, Call<void()> onFull);  // fills the section before the new star
    void lightStar();
    void stop();   // stops the animation without calling its callback
    void reset();  // for another line: the previous one's gains disappear, too

private:
    Control& starNode(int number) const;
    float getProgressBarScaleX(float fraction, int star) const;  // the filled share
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
    Ref<Control> gains_;  // holds the words that float up
    float fraction_ = 0;  // how much of the current section is filled
};
