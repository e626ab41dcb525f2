#pragma once
// A connection that carries whole packets. It never blocks and has no callbacks: its owner checks it once per frame,
// and destroys it to close it. So no packet of an older connection can arrive after a newer one was opened.

#include <memory>
#include <string>
#include <string_view>
#include <utility>

namespace zr {

class Transport {
public:
    enum class State { Opening, Open, Refused, Closed, Broken };  // Closed: by the peer; Broken: by an error

    virtual ~Transport() = default;
    virtual State state() = 0;  // also sends and reads; after the end, receive() still gives what had arrived
    virtual void send(std::string_view packet) = 0;
    virtual bool receive(std::string& packet) = 0;  // false: no whole packet has arrived
};

// Two connected ends in one process.
std::pair<std::unique_ptr<Transport>, std::unique_ptr<Transport>> memoryTransport();

}
