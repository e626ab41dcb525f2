#pragma once
// What the player has asked for, and what happens by itself. Fingers and keys come in before each frame; what the frame
// then does, with its timers, packets, countdowns and the ends of motions, nobody has asked for, and nothing that spends
// goes out from there (protocol/Spending.h).
//
// What a tap has begun stays his wish when it takes a while: whoever carries it out keeps a Wish that was made under the
// finger. An automatic run does, too, and rests while he couldn't see and stop it:
//     wish_ = Wish();                                                  // as he taps the button
//     if (isInSight(*btnStop)) wish_.goOn([this] { sendNextTry(); });  // as each answer comes

#include <utility>

class Wish {
public:
    static bool isThere() { return isHis_; }  // he has asked for what runs now

    // As long as it lives, what runs happens by itself, or is his wish.
    class Acting {
    public:
        explicit Acting(bool isHis) : before_(std::exchange(isHis_, isHis)) {}
        ~Acting() { isHis_ = before_; }
        Acting(const Acting&) = delete;

    private:
        bool before_;
    };

    template <class Run> void goOn(Run&& run) const {
        Acting again(wasHis_);
        run();
    }

private:
    static inline bool isHis_ = true;
    bool wasHis_ = isHis_;
};
