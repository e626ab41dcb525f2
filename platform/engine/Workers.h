#pragma once
// A few threads that do work in order of its priority, the lowest value first. All calls come from the main thread.

#include <condition_variable>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <thread>
#include <vector>

namespace engine {

class Workers {
public:
    using Id = std::uint64_t;  // never 0

    ~Workers();  // waits for running work, and drops the rest

    Id add(int priority, std::function<void()> work);  // `work` mustn't throw: that would end the program
    bool remove(Id);                                   // false: it has begun
    void hurry(Id, int priority);                      // does nothing if it has begun, or is as urgent already
    std::vector<Id> removeAll(int priority);           // only what hasn't begun; returns its ids
    void setMaxRunning(int threads);

    std::optional<Id> nextDone();  // finished work, each once
    std::optional<Id> waitDone();  // nothing: no work is left

private:
    using Place = std::pair<int, Id>;
    struct Ended {
        Id id;
        std::function<void()> work;  // kept, as its captures must be freed on the main thread
    };

    void run();
    std::optional<Id> takeDone();

    std::mutex lock_;
    std::condition_variable wake_, ended_;
    std::map<Place, std::function<void()>> queue_;
    std::map<Id, int> priorities_;
    std::deque<Ended> done_;
    std::vector<std::thread> threads_;
    Id last_ = 0;
    int running_ = 0, maxRunning_ = 2;
    bool closing_ = false;
};

}  // namespace engine
