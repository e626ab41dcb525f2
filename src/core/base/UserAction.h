#pragma once
// Whether the player started the code that runs now. Touches and keys are handled before each frame. What the frame
// then does (timers, packets, ends of animations) happens by itself, and may not send packets that are SPENDS
// (core/net/Packet.h).
//
// If the work that a tap has started takes a while, it keeps a UserAction made during the tap, and runs each later step
// with goOn(). Automatic runs do so, too (core/dialogs/AutomaticRun.h):
//     run_.listen(scope(), [this] { stop(); });   // when the page is shown
//     run_.start();                               // when the button is tapped
//     run_.send([this] { sendNextTry(); });       // for each answer
// The first packet of such an action that SPENDS is always allowed. Further ones are refused after an interruption: a
// screen opens in front, the player is paid gold, or the connection is lost. So a run doesn't go on with gold that was
// paid in later, or while the player can't see and stop it.

#include <memory>
#include <utility>

namespace Event {
// Sent at an interruption: automatic runs end, and tell the player why.
struct RunsEnd {
    int why;  // id of a text
};
}

class UserAction {
    struct Tap {            // shared by all steps that follow from it
        int interruptions;  // how many interruptions there had been before the tap
        bool hasSpent = false;
    };
    struct Now {
        bool isByPlayer;
        std::shared_ptr<Tap> tap;  // only set while a later step of the tap runs
    };

public:
    static bool isCurrent() { return now_.isByPlayer; }  // the player has started what runs now
    static bool trySpend();                              // the connection asks before each packet that is SPENDS
    static void interrupt(int why);

    // While this lives, the code that runs counts as a step of the tap. Without a tap, it happens by itself.
    class Acting {
    public:
        explicit Acting(const std::shared_ptr<Tap>& tap) : before_(std::exchange(now_, {tap != nullptr, tap})) {}
        ~Acting() { now_ = std::move(before_); }
        Acting(const Acting&) = delete;

    private:
        Now before_;
    };
    struct ByItself : Acting {
        ByItself() : Acting(nullptr) {}
    };

    template <class Run> void goOn(Run&& run) const {
        Acting again(tap_);
        run();
    }

    // Call it if the packet that paid was lost on its way: the action may pay again. Ask the server first whether it
    // was really lost.
    void allowSpendingAgain() const {
        if (tap_) tap_->hasSpent = false;
    }

private:
    static std::shared_ptr<Tap> tapOfNow();

    static inline int interruptions_ = 0;
    static inline Now now_{true, nullptr};
    std::shared_ptr<Tap> tap_ = tapOfNow();  // none: the player hasn't started the code that made this
};
