/*
 * Splits a frame's processor time into named parts and prints the frame if their sum exceeds a
 * limit. begin() sets the mark, part() closes the span since the previous mark and moves it on,
 * and end() judges and prints, so they must be called in this order and on one thread.
 */
#include "core/FrameLog.h"

#include "core/Kept.h"

#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <fmt/format.h>

FrameLog& frameLog() { return kept<FrameLog>(); }

// This thread's processor time, so that other programs don't count.
static double workedMilliseconds() {
    std::timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

static double secondsNow() {
    std::timespec time{};
    clock_gettime(CLOCK_MONOTONIC, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

FrameLog::FrameLog() : startSeconds_(secondsNow()) {
    // Text that isn't a number gives 0 from atof, which leaves the log switched off.
    if (const char* wanted = std::getenv("VELKARO_FRAMES")) limit_ = std::atof(wanted);
}

void FrameLog::begin() {
    if (limit_ <= 0) return;
    ++frame_;
    parts_.clear();
    began_ = last_ = workedMilliseconds();
}

void FrameLog::part(const char* name) {
    if (limit_ <= 0) return;
    double now = workedMilliseconds();
    parts_.emplace_back(name, now - std::exchange(last_, now));
}

void FrameLog::end() {
    // The total runs up to the last part(), so work between that call and end() isn't counted.
    if (limit_ <= 0 || last_ - began_ <= limit_) return;
    std::string line =
        fmt::format("frame {}, {:.1f} s: {:.1f} ms", frame_, secondsNow() - startSeconds_, last_ - began_);
    const char* comma = ": ";
    for (auto& [name, milliseconds] : parts_) {
        line += fmt::format("{}{} {:.1f}", std::exchange(comma, ", "), name, milliseconds);
    }
    std::puts(line.c_str());
    std::fflush(stdout);
}
