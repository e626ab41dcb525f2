#pragma once
// Runs work on other threads. poll() calls the callbacks on the main thread; if one throws, the others still run.
// Clearing the result of run() or watch() cancels the work: no more callbacks come.

#include "platform/base/Call.h"
#include "platform/base/LiveList.h"

#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <thread>
#include <vector>

namespace engine {

class Background {
public:
    // Shared by both threads. The worker sets `ended` last: everything else that it wrote can be read after that.
    struct Job {
        virtual ~Job() = default;
        std::atomic<std::int64_t> done = 0, total = 0;  // total 0: not known
        std::atomic<bool> cancelled = false, ended = false;
        std::string problem;  // logged once by the main thread
    };
    using Progress = Call<void(std::int64_t done, std::int64_t total)>;

    Background() = default;
    ~Background();  // cancels all work and waits for its threads

    // Calls `work` on its own thread. Long work must check `cancelled` now and then. If it throws, that is reported
    // before `then` runs.
    Ref<Counted> run(std::function<void(Job&)> work, Call<void()> then, Progress progress = {});
    // For work on a thread that somebody else runs.
    Ref<Counted> watch(std::shared_ptr<Job>, Call<void()> then, Progress progress = {});

    void poll();        // once a frame
    bool busy() const;  // some work hasn't called `then` yet

private:
    struct Watch;
    struct Worker {
        std::shared_ptr<Job> job;
        std::thread thread;
    };

    LiveList<Watch> watches_;
    std::vector<Worker> workers_;
};

}  // namespace engine
