#pragma once
// Shows on a slow line that a tap was heard: where the finger was, a small hourglass turns until the server has dealt with
// what the tap has sent to it. A quick answer comes before it can be seen, and where a window or page opens, he knows.
// Who taps again because nothing happened, just as the answer comes, hasn't seen it yet, and so does nothing twice.

#include "core/base/DisplayObject.h"
#include "core/net/Packet.h"
#include "platform/engine/Input.h"

class HeardTap final : public engine::TouchListener {
public:
    bool touchBegan(const engine::Finger&) override;
    void sent(const PacketType&);  // by the connection, just now

private:
    struct Sign;
    Vec2 at_;
    bool isOnGround_ = false;  // where the hero shows by himself that he has heard
    WeakRef<Sign> sign_;       // of the latest tap
};
