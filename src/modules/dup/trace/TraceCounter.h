#pragma once

#include "config/DupRow.h"
#include "core/base/Panel.h"
#include "core/ui/Label.h"
#include "core/ui/ScrollNumLabel.h"
#include "modules/dup/DupEvents.h"

#include <deque>

namespace Event {
struct RefreshPlayerExp;
}

// The rolling number that replaces the awards in the trace panel: the experience of the run, or the gold from hits on
// a floor of the tower. Its listeners end with the given scope.
class TraceCounter : public Bound {
public:
    void countExp(Scope& scope);
    void countGold(Scope& scope, const DupPressureRow& floor);

    void setWaves(int enterWave, int wave);  // call it with each update of the trace panel
    void cacalAllExp();                      // counts all pending amounts at once
    // the experience from any source since the last call
    std::int64_t takeWaveExp() { return std::exchange(lastTimesExp_, 0); }

private:
    void prepare(bool forGold);
    void onExpRefresh(const Event::RefreshPlayerExp& exp);
    void showNextExp();
    void addToTotal(std::int64_t exp);
    void dropCoins();
    void onGoldArrived();
    void onFloorPaid();
    void showAddTxtAni(std::int64_t amount);

    Child<DisplayObject> expIcon{this, "expIcon"}, gold{this, "gold"}, totalNum{this, "totalNum"};
    Child<Control> addNode{this, "addNode"};
    WeakRef<ScrollNumLabel> number_;
    int risingCount_ = 0;

    std::deque<std::int64_t> waitingExp_;
    std::int64_t lastTimesExp_ = 0, totalExpInOnceFight_ = 0;
    int enterWave_ = 0, wave_ = 0;

    const DupPressureRow* floor_ = nullptr;  // null once the floor's gold was paid
    std::int64_t goldSoFar_ = 0;
    int hits_ = 0;
};
