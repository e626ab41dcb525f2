#pragma once

#include "core/ui/Button.h"
#include "core/ui/Helpers.h"
#include "modules/swordpool/SwordPoolInfo.h"

class SwordPoolPage;

// The day's events on bamboo slips. Players with a VIP level can also buy back yesterday's missed experience.
class PoolEvents : public Bound {
public:
    explicit PoolEvents(SwordPoolPage& page) : page_(page) {}
    void build();
    void begin();
    void refresh();
    void refreshRetrieval();
    void pointAt(int eventId);  // an arrow at the event's slip
    void removeGuide();

private:
    struct Slip;
    void onSlip(const PoolEventNow& one);
    void openRetrieval();
    void refreshHint();

    Child<ListView> lv{this, "events/lv"};
    Child<Control> events{this, "events"};
    Child<DisplayObject> lightimg{this, "events/lightimg"};
    Child<Button> findback{this, "events/findback"};
    Child<Label> backexp{this, "events/findback/backexp"}, more{this, "events/more"};

    SwordPoolPage& page_;
    int guideEventId_ = 0;
    Cooldown click_{1};
};
