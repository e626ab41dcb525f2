#pragma once
// Work on other threads, looked after from the main one. Its end and its progress are told by poll(), each call
// guarded. Clearing what run() and watch() give cancels the work: nothing more is told of it.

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
    // What both sides see of a piece of work. The worker sets `ended` last; whatever else it wrote can be read then.
    struct Job {
        virtual ~Job() = default;
        std::atomic<std::int64_t> done = 0, total = 0;  // total 0: not known
        std::atomic<bool> cancelled = false, ended = false;
        std::string problem;  // told once by the main thread
    };
    using Progress = Call<void(std::int64_t done, std::int64_t total)>;

    Background() = default;
    ~Background();  // cancels all work and waits for its threads

    // On a thread of its own. Long work looks at `cancelled` now and then.
    // What it throws is reported before `then` runs.
    Ref<Counted> run(std::function<void(Job&)> work, Call<void()> then, Progress progress = {});
    // Of work that somebody else's thread does.
    Ref<Counted> watch(std::shared_ptr<Job>, Call<void()> then, Progress progress = {});

    void poll();        // by the main loop, once a frame
    bool busy() const;  // somebody waits for work to end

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
