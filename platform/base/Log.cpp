/*
 * Writes messages to the terminal and to a log file. The writing functions all end in tell(),
 * which holds one lock for both places, so messages of several threads don't mix. The file's lines
 * get times, the terminal's don't. Before open() there is no file, and only the terminal is
 * served.
 */
#include "platform/base/Log.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdio>
#include <mutex>
#include <set>
#include <utility>

namespace {

constexpr long maxFileSize = 16 << 20;  // bytes; after that, only the terminal is used
constexpr std::size_t maxRemembered = 10000;

// The lock is recursive because problemOnce() and detail() hold it while they call tell(), which
// takes it again.
struct Logging {
    std::recursive_mutex lock;
    std::FILE* file = nullptr;
    std::string path;
    bool verbose = false;
    std::set<std::string> logged;
};

Logging& logging() {
    static auto* lasting = new Logging;  // never destroyed: detached threads may log after main()
    return *lasting;
}

// A copy of the file's descriptor outside the lock: a signal handler must not wait for a lock that
// the interrupted thread may hold.
std::atomic<int> openFile = -1;
const auto started = std::chrono::steady_clock::now();

void put(std::FILE* to, std::string_view text) {
    std::fprintf(to, "%.*s\n", int(text.size()), text.data());
    std::fflush(to);
}

void putTimed(std::FILE* to, std::string_view text) {
    // Each line of the text gets its own time: "a\nb" gives two timed lines, and an empty text
    // gives one.
    for (std::size_t start = 0, end = 0; start <= text.size(); start = end + 1) {
        end = std::min(text.find('\n', start), text.size());
        std::fprintf(to, "%9.2f  %.*s\n", Log::seconds(), int(end - start), text.data() + start);
    }
    std::fflush(to);  // the last line before a crash is the one that counts
}

void tell(std::FILE* terminal, std::string_view text) {
    std::lock_guard held(logging().lock);
    if (terminal) put(terminal, text);
    if (std::FILE* file = logging().file; file && std::ftell(file) < maxFileSize) putTimed(file, text);
}

}

void Log::open(const std::string& path, bool verbose) {
    std::lock_guard held(logging().lock);
    // The stored path is empty at first, so the first call renames the last run's file; a later
    // call with the same path doesn't.
    if (std::exchange(logging().path, path) != path) std::rename(path.c_str(), (path + ".old").c_str());
    if (logging().file) std::fclose(logging().file);
    logging().file = std::fopen(path.c_str(), "ae");
    // tell() compares ftell() with the limit, so the position must count what the file already
    // holds.
    if (logging().file) std::fseek(logging().file, 0, SEEK_END);
    openFile = logging().file ? fileno(logging().file) : -1;
    logging().verbose = verbose;
    logging().logged.clear();
}

int Log::descriptor() { return openFile; }

double Log::seconds() { return std::chrono::duration<double>(std::chrono::steady_clock::now() - started).count(); }

void Log::problem(std::string_view text) { tell(stderr, text); }

void Log::problemOnce(const std::string& text) {
    std::lock_guard held(logging().lock);
    if (logging().logged.size() < maxRemembered && logging().logged.insert(text).second) problem(text);
}

void Log::line(std::string_view text) { tell(stdout, text); }

void Log::detail(std::string_view text) {
    std::lock_guard held(logging().lock);
    tell(logging().verbose ? stdout : nullptr, text);
}
