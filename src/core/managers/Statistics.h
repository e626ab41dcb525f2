#pragma once
// How much memory the client takes, in megabytes, as of the last look. Over the device's limit, figures get cheaper.

#include "core/Current.h"

class Statistics : public Current<Statistics> {
public:
    void refresh();
    double getProcessMemory() const { return process_; }
    double getGpuMemory() const { return gpu_; }
    double getTotalMemory() const { return process_ + gpu_; }
    bool isExceedMemoryLimit() const { return getTotalMemory() > limit; }

    double limit = 2000;  // the phone's bridge sets 500 or 1200

private:
    double process_ = 0, gpu_ = 0;
};

inline Statistics& statistics() { return Statistics::current(); }
