#pragma once
// One tap makes one try after the other, until he stops it, it has done its work or anything comes between, which he is
// told. Its page sends the tries, each as the answer to the last one comes, and puts the button right.

#include "core/base/UserAction.h"
#include "platform/base/Call.h"
#include "platform/base/Scope.h"

class AutomaticRun {
public:
    void listen(Scope& shown, Call<void()> stop);  // as its page is shown
    void tryOnce() { wish_ = UserAction(); }       // he has tapped for a single try
    void start();
    bool stop() { return std::exchange(isOn_, false); }  // true: it was on
    bool isOn() const { return isOn_; }
    int wasInterrupted() const { return wasInterrupted_; }  // by itself, since it was started: a text; 0: nothing
    template <class Try> void send(Try&& next) const { wish_.goOn(next); }

private:
    UserAction wish_;  // the tap that all tries come from
    bool isOn_ = false;
    int wasInterrupted_ = 0;
};
