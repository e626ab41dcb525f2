#pragma once
// The client's memory in megabytes, when it was last measured. Above the device's limit, monsters and other players
// get simpler models.

#include "core/Current.h"

class Statistics : public Current<Statistics> {
public:
    void refresh();
    double getProcessMemory() const { return process_; }
    double getGpuMemory() const { return gpu_; }
    double getTotalMemory() const { return process_ + gpu_; }
    bool isExceedMemoryLimit() const { return getTotalMemory() > limit; }

    double limit = 2000;  // the phone's app sets 500 or 1200

private:
    double process_ = 0, gpu_ = 0;
};

inline Statistics& statistics() { return Statistics::current(); }
