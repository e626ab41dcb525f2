#pragma once
// Waits for connections, disks and other threads. They take real time, and on a busy machine a lot of it.

#include <chrono>
#include <thread>

// Returns false if it took too long.
template <class Pass, class Reached> bool untilReally(Pass pass, Reached reached, double seconds = 120) {
    auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    while (!reached()) {
        if (std::chrono::steady_clock::now() > end) return false;
        pass();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}
