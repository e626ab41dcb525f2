#pragma once
// The real client against both stand-in servers, over real connections on this machine.

#include "server/StandIn.h"
#include "tests/RealTime.h"
#include "tests/TestClient.h"

struct TestServers : TestClient {
    server::StandIn standIn;

    explicit TestServers(const std::string& folder = "") : standIn(folder, [this] { return client.clock.time(); }) {
        standIn.announce(config());
    }

    // The clocks advance with the frames, never faster than real time. False: it took too long.
    template <class Reached> bool until(Reached reached, double seconds = 120) {
        auto pass = [this] {
            standIn.pass(0.001);
            client.frame(0.001);
        };
        return untilReally(pass, reached, seconds);
    }
};
