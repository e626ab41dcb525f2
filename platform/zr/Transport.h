#pragma once
// One connection that carries whole packets. It never waits and never calls back: its owner asks it once a frame, and
// to destroy it is to close it. So nothing of an older connection can arrive after a newer one was opened.

#include <memory>
#include <string>
#include <string_view>
#include <utility>

namespace zr {

class Transport {
public:
    enum class State { Opening, Open, Refused, Closed, Broken };  // Closed: by the other side; Broken: by a fault

    virtual ~Transport() = default;
    virtual State state() = 0;  // what came before the end can still be received
    virtual void send(std::string_view packet) = 0;
    virtual bool receive(std::string& packet) = 0;  // false: no whole packet is there
};

// Two ends in one process.
std::pair<std::unique_ptr<Transport>, std::unique_ptr<Transport>> memoryTransport();

}
