#pragma once
// Shows on a slow connection that a tap was received: an hourglass turns where the player tapped, until the server has
// handled the tap's packets. A tap that opens a window or page shows none.
// If he taps there again just as a late answer arrives, this second tap is ignored: he hasn't seen the answer yet.

#include "core/base/DisplayObject.h"
#include "core/net/Packet.h"
#include "platform/engine/Input.h"

class HeardTap final : public engine::TouchListener {
public:
    bool touchBegan(const engine::Finger&) override;
    void sent(const PacketType&);  // called for each packet

private:
    struct Sign;
    Vec2 at_;
    bool isOnWorld_ = false;  // the tap was on the world, where the hero's reaction shows that it was received
    WeakRef<Sign> sign_;      // of the latest tap
};
