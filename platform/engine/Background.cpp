/*
 * Pairs worker threads with watches that poll() checks on the main thread. The two sides share a
 * Job: the worker writes its progress, problem and end there, and the watch turns them into
 * callbacks. A cleared watch marks its job as cancelled, but the thread is joined only once it has
 * ended, or in the destructor.
 */
#include "platform/engine/Background.h"

#include "platform/base/Errors.h"

namespace engine {

struct Background::Watch : Counted {
    Watch(std::shared_ptr<Job> job, Call<void()> then, Progress progress)
        : job(std::move(job)), then(std::move(then)), progress(std::move(progress)) {}

    void look() {
        // Read before the counts, so that an ended job's last progress is still told before
        // `then`.
        bool ended = job->ended;
        std::int64_t done = job->done, total = job->total;
        if (progress && (done != toldDone || total != toldTotal)) {
            toldDone = done;
            toldTotal = total;
            guarded("progress", [&] { progress(done, total); });
        }
        if (!ended || dead()) return;
        // clear() empties `then`, so it is copied first. Clearing before the call keeps it from
        // running twice.
        Call<void()> last = then;
        clear();
        if (!job->problem.empty()) guarded("background work", [&] { fail(job->problem); });
        guarded("after background work", [&] { last(); });
    }

    void onClear() override {
        job->cancelled = true;
        then = {};
        progress = {};
    }

    std::shared_ptr<Job> job;
    Call<void()> then;
    Progress progress;
    std::int64_t toldDone = 0, toldTotal = 0;
};

Background::~Background() {
    watches_.each([](Watch& watch) { watch.clear(); });
    // All are told to stop before the first join, so they wind down at the same time.
    for (Worker& worker : workers_) worker.job->cancelled = true;
    for (Worker& worker : workers_) worker.thread.join();
}

Ref<Counted> Background::run(std::function<void(Job&)> work, Call<void()> then, Progress progress) {
    auto job = std::make_shared<Job>();
    workers_.push_back({job, std::thread([job, work = std::move(work)] {
        try {
            work(*job);
        } catch (const std::exception& error) {
            job->problem = error.what();
        }
        job->ended = true;
    })});
    return watch(std::move(job), std::move(then), std::move(progress));
}

Ref<Counted> Background::watch(std::shared_ptr<Job> job, Call<void()> then, Progress progress) {
    auto watch = make<Watch>(std::move(job), std::move(then), std::move(progress));
    watches_.add(watch);
    return watch;
}

bool Background::busy() const { return watches_.count() > 0; }

void Background::poll() {
    watches_.each([](Watch& watch) { watch.look(); });
    std::erase_if(workers_, [](Worker& worker) {
        if (!worker.job->ended) return false;
        worker.thread.join();
        return true;
    });
}

}  // namespace engine
