#pragma once
// What somebody does by himself, told to the main screen as signs to show and to hide. The main screen doesn't depend
// on it: on Event::BehaviorChange it asks for itself.

#include "qkgame/define/StateConsts.h"

class BehaviorState {
public:
    void setState(StateConsts::BehaviorType kind) { state_ = kind; }  // tells nobody
    void refreshStateView() const;                                    // shows its sign; without any, hides them all

private:
    StateConsts::BehaviorType state_ = StateConsts::BehaviorType::None;
};
