#pragma once
// What the player has asked for, and what happens by itself. Fingers and keys come in before each frame; what the frame
// then does, with its timers, packets, countdowns and the ends of motions, nobody has asked for, and nothing that spends
// goes out from there (SPENDS in core/net/Packet.h).
//
// What a tap has begun stays his wish when it takes a while: whoever carries it out keeps a Wish that was made under the
// finger. An automatic run does, too (core/dialogs/AutomaticRun.h):
//     run_.listen(scope(), [this] { stop(); });   // as its page is shown
//     run_.start();                               // as he taps the button
//     run_.send([this] { sendNextTry(); });       // as each answer comes
// It may spend once, whenever that comes, and again only until something comes between: a screen opens over what he looks
// at, he is paid gold, or the connection is lost. So no run spends what was paid in after the tap, nor while he can't see
// and stop it.

#include <memory>
#include <utility>

namespace Event {
// Something has come between: no automatic run spends any more. Whose run ends by it is told why.
struct RunsEnd {
    int why;  // a text of the text table
};
}

class UserAction {
    struct Tap {  // shared by all that goes on from it
        int turn;
        bool hasSpent = false;
    };
    struct Now {
        bool isHis;
        std::shared_ptr<Tap> tap;  // none under the finger itself
    };

public:
    static bool isCurrent() { return now_.isHis; }  // he has asked for what runs now
    static bool maySpend();                         // asked by the connection before each packet that does
    static void interrupt(int why);

    // As long as it lives, what runs happens by itself, or is his wish.
    class Acting {
    public:
        explicit Acting(bool isHis, std::shared_ptr<Tap> tap = nullptr)
            : before_(std::exchange(now_, {isHis, std::move(tap)})) {}
        ~Acting() { now_ = std::move(before_); }
        Acting(const Acting&) = delete;

    private:
        Now before_;
    };

    template <class Run> void goOn(Run&& run) const {
        Acting again(tap_ != nullptr, tap_);
        run();
    }

    // What it has spent on was lost on its way. Who tries again asks the server first what has become of it.
    void maySpendAgain() const {
        if (tap_) tap_->hasSpent = false;
    }

private:
    static std::shared_ptr<Tap> tapOfNow();

    static inline int turn_ = 0;  // counts what has come between
    static inline Now now_{true, nullptr};
    std::shared_ptr<Tap> tap_ = tapOfNow();  // none: it happened by itself
};
