#include "platform/base/Crash.h"

#include "platform/base/Log.h"

#ifdef __GLIBC__

#include <algorithm>
#include <atomic>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <execinfo.h>
#include <link.h>
#include <sys/wait.h>
#include <tuple>
#include <unistd.h>

// The heap may be damaged, or locked by the thread that has crashed. So the handler allocates nothing, and another program
// looks up the lines.

namespace {

constexpr int maxFrames = 64;
constexpr unsigned secondsForLines = 30;

// Where the program's own code lies in memory. The code of libraries has no lines.
std::uintptr_t programStart = 0, programEnd = 0;

int findProgram(dl_phdr_info* program, std::size_t, void*) {
    programStart = programEnd = program->dlpi_addr;
    for (int i = 0; i < program->dlpi_phnum; ++i) {
        const auto& part = program->dlpi_phdr[i];
        if (part.p_type == PT_LOAD) programEnd = std::max(programEnd, programStart + part.p_vaddr + part.p_memsz);
    }
    return 1;  // the first is the program itself
}

void writeText(int file, const char* text) { std::ignore = write(file, text, std::strlen(text)); }

// Runs "addr2line ... 0x12ab 0x34cd", which writes into the log.
bool writeLines(int log, void** returns, int count) {
    static char program[40], addresses[maxFrames][20];
    static const char* words[maxFrames + 8] = {"addr2line", "-Cfip", "-e", program};
    constexpr int options = 4;
    int used = options;
    std::snprintf(program, sizeof program, "/proc/%d/exe", int(getpid()));
    for (int i = 0; i < count; ++i) {
        auto address = reinterpret_cast<std::uintptr_t>(returns[i]);
        if (address < programStart || address >= programEnd) continue;
        std::snprintf(addresses[i], sizeof addresses[i], "%#lx", (unsigned long)(address - 1 - programStart));
        words[used++] = addresses[i];
    }
    if (used == options) return false;
    pid_t child = _Fork();  // unlike fork(), it waits for no lock
    if (child == 0) {
        alarm(secondsForLines);
        dup2(log, STDOUT_FILENO);
        execvp(words[0], const_cast<char**>(words));
        _exit(1);
    }
    int status = 1;
    return child > 0 && waitpid(child, &status, 0) == child && status == 0;
}

void onCrash(int signal) {
    static std::atomic_flag isTold;
    if (!isTold.test_and_set()) {
        static char line[100];
        std::snprintf(line, sizeof line, "CRASH: SIG%s, %s\n", sigabbrev_np(signal), sigdescr_np(signal));
        writeText(STDERR_FILENO, line);
        int log = Log::descriptor();
        if (log < 0) log = STDERR_FILENO;
        else writeText(log, line);
        void* returns[maxFrames];
        int count = backtrace(returns, maxFrames) - 1;  // without this function
        if (!writeLines(log, returns + 1, count)) backtrace_symbols_fd(returns + 1, count, log);
    }
    raise(signal);  // ends the program once this function returns
}

}

void logCrashes() {
    void* none[1];
    backtrace(none, 1);  // loads what it needs
    dl_iterate_phdr(findProgram, nullptr);
    static char ownStack[1 << 16];  // the usual one may have overflowed
    stack_t stack{.ss_sp = ownStack, .ss_size = sizeof ownStack};
    sigaltstack(&stack, nullptr);
    struct sigaction action{};
    action.sa_handler = onCrash;
    action.sa_flags = SA_ONSTACK | SA_RESETHAND;
    for (int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT, SIGTRAP, SIGSYS}) sigaction(signal, &action, nullptr);
}

#else

void logCrashes() {}

#endif
