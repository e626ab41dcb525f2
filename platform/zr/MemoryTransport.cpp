/*
 * Connects two transports within one process through a shared pair of queues. Destroying either
 * end closes both, but packets that are already waiting can still be received.
 */
#include "platform/zr/Transport.h"

#include <deque>

namespace zr {

namespace {

struct Pipe {
    std::deque<std::string> packets[2];
    bool closed = false;
};

class MemoryTransport : public Transport {
public:
    MemoryTransport(std::shared_ptr<Pipe> pipe, int side) : pipe_(std::move(pipe)), side_(side) {}
    ~MemoryTransport() override { pipe_->closed = true; }

    State state() override { return pipe_->closed ? State::Closed : State::Open; }
    void send(std::string_view packet) override { pipe_->packets[side_].emplace_back(packet); }
    bool receive(std::string& packet) override {
        // Each side sends into its own queue and reads the other's: side 0 fills packets[0] and
        // empties packets[1].
        auto& waiting = pipe_->packets[1 - side_];
        if (waiting.empty()) return false;
        packet = std::move(waiting.front());
        waiting.pop_front();
        return true;
    }

private:
    std::shared_ptr<Pipe> pipe_;
    int side_;
};

}

std::pair<std::unique_ptr<Transport>, std::unique_ptr<Transport>> memoryTransport() {
    auto pipe = std::make_shared<Pipe>();
    return {std::make_unique<MemoryTransport>(pipe, 0), std::make_unique<MemoryTransport>(pipe, 1)};
}

}
