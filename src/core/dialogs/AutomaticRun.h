#pragma once
// Repeats an action after one tap, until it is done, or until the player stops it or something interrupts it. The
// player is told of an interruption. The page sends the next try when the last one is answered, and updates the button.

#include "core/base/UserAction.h"
#include "platform/base/Call.h"
#include "platform/base/Scope.h"

class AutomaticRun {
public:
    void listen(Scope& shown, Call<void()> stop);   // call it when the page is shown
    void rememberTap() { action_ = UserAction(); }  // instead of start(), for a single try
    void start();
    bool stop() { return std::exchange(isOn_, false); }  // returns whether the run was on
    bool isOn() const { return isOn_; }
    int interruptedBy() const { return interruptedBy_; }  // a text's number; 0: not interrupted, or by the player
    template <class Try> void send(Try&& next) const { action_.goOn(next); }

private:
    UserAction action_;  // the tap that started the tries
    bool isOn_ = false;
    int interruptedBy_ = 0;
};
