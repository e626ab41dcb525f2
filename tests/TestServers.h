#pragma once
// The real client against both stand-in servers, over real connections on this machine: for what is about those.

#include "server/StandIn.h"
#include "tests/TestClient.h"

#include <chrono>
#include <thread>

struct TestServers : TestClient {
    server::StandIn standIn;

    explicit TestServers(const std::string& folder = "") : standIn(folder, [this] { return client.clock.time(); }) {
        standIn.announce(config());
    }

    // The clocks pass with the frames, never faster than the real one. False: it didn't come to that.
    template <class Reached> bool until(Reached reached, double seconds = 20) {
        auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
        while (!reached() && std::chrono::steady_clock::now() < end) {
            standIn.pass(0.001);
            client.frame(0.001);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return reached();
    }
};
