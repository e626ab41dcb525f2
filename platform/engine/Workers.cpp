/*
 * Runs queued functions on threads that start with the first add(). The main thread queues work,
 * run() takes the first entry and executes it, and its id waits in done_ until nextDone() or
 * waitDone() collects it. One lock guards the queue, the results and the counters. priorities_
 * mirrors the queue, so that an id alone finds its entry.
 */
#include "platform/engine/Workers.h"

namespace engine {

constexpr std::size_t maxUncollected = 32;  // results; so that decoded pictures don't fill the memory
constexpr int maxThreads = 4;

Workers::~Workers() {
    {
        std::lock_guard held(lock_);
        closing_ = true;
    }
    // run() checks closing_ before it takes work, so the threads leave without starting what is
    // still queued.
    wake_.notify_all();
    for (std::thread& thread : threads_) thread.join();
}

Workers::Id Workers::add(int priority, std::function<void()> work) {
    if (threads_.empty()) {
        for (int i = 0; i < maxThreads; ++i) threads_.emplace_back([this] { run(); });
    }
    std::lock_guard held(lock_);
    Id id = ++last_;
    queue_.emplace(Place{priority, id}, std::move(work));
    priorities_[id] = priority;
    wake_.notify_one();
    return id;
}

bool Workers::remove(Id id) {
    std::lock_guard held(lock_);
    auto found = priorities_.find(id);
    if (found == priorities_.end()) return false;
    queue_.erase({found->second, id});
    priorities_.erase(found);
    return true;
}

void Workers::hurry(Id id, int priority) {
    std::lock_guard held(lock_);
    auto* found = findIn(priorities_, id);
    if (!found || *found <= priority) return;
    auto work = queue_.extract({*found, id});
    // Map keys can't be changed in place, so the entry is taken out and put back. priorities_ gets
    // the same value, or remove() would miss the entry.
    work.key().first = *found = priority;
    queue_.insert(std::move(work));
}

std::vector<Workers::Id> Workers::removeAll(int priority) {
    std::lock_guard held(lock_);
    std::vector<Id> removed;
    // Ids start at 1, so the range from {3, 0} up to {4, 0} holds all work of priority 3.
    auto first = queue_.lower_bound({priority, 0}), last = queue_.lower_bound({priority + 1, 0});
    for (auto at = first; at != last; ++at) {
        removed.push_back(at->first.second);
        priorities_.erase(at->first.second);
    }
    queue_.erase(first, last);
    return removed;
}

void Workers::setMaxRunning(int threads) {
    std::lock_guard held(lock_);
    maxRunning_ = threads;
    wake_.notify_all();
}

std::optional<Workers::Id> Workers::takeDone() {
    if (done_.empty()) return {};
    Id id = done_.front().id;
    done_.pop_front();
    // A worker may be waiting for a free place among the results.
    wake_.notify_one();
    return id;
}

std::optional<Workers::Id> Workers::nextDone() {
    std::lock_guard held(lock_);
    return takeDone();
}

std::optional<Workers::Id> Workers::waitDone() {
    std::unique_lock held(lock_);
    ended_.wait(held, [&] { return !done_.empty() || (queue_.empty() && running_ == 0); });
    return takeDone();
}

void Workers::run() {
    std::unique_lock held(lock_);
    for (;;) {
        wake_.wait(held, [&] {
            return closing_ || (!queue_.empty() && running_ < maxRunning_ && done_.size() < maxUncollected);
        });
        if (closing_) return;
        auto next = queue_.extract(queue_.begin());
        Id id = next.key().second;
        priorities_.erase(id);
        ++running_;
        // Unlocked, so that other threads can go on. Meanwhile running_ tells waitDone() that a
        // result is still to come.
        held.unlock();
        next.mapped()();
        held.lock();
        --running_;
        done_.push_back({id, std::move(next.mapped())});
        ended_.notify_all();
        wake_.notify_one();
    }
}

}  // namespace engine
