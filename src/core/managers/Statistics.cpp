#include "core/managers/Statistics.h"

#include "core/Platform.h"

#include <fstream>
#include <unistd.h>

static constexpr double megabyte = 1 << 20;

void Statistics::refresh() {
    double pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    process_ = resident * double(sysconf(_SC_PAGESIZE)) / megabyte;
    gpu_ = double(textures().bytes()) / megabyte;
}
