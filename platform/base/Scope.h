#pragma once
// Everything that is to happen later (a listener, a timer, a load) is a counted task in its owner's Scope, and ends
// with it.

#include "platform/base/Ref.h"

#include <vector>

class Scope {
public:
    Scope() = default;
    Scope(const Scope&) = delete;
    Scope& operator=(Scope&& next) {  // the old tasks end, also when the owner is reset with "= {}"
        end();
        closed_ = next.closed_;
        tasks_ = std::move(next.tasks_);
        return *this;
    }
    ~Scope() { end(); }

    void add(Ref<Counted> task) {
        if (closed_) {
            task->clear();
            return;
        }
        if (tasks_.size() == tasks_.capacity()) std::erase_if(tasks_, [](auto& done) { return done->dead(); });
        tasks_.push_back(std::move(task));
    }

    void end() {
        for (Ref<Counted>& task : std::exchange(tasks_, {})) task->clear();
    }
    void close() {  // for good: tasks that are added later end at once
        closed_ = true;
        end();
    }

private:
    bool closed_ = false;
    std::vector<Ref<Counted>> tasks_;
};
