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

// The heap may be damaged, or locked by the thread that has crashed. So the handler allocates nothing, and another
// program looks up the source lines.

namespace {

constexpr int maxFrames = 64;

// Where the program's own code lies in memory. Source lines are looked up only for that.
std::uintptr_t programStart = 0, programEnd = 0;

int findProgram(dl_phdr_info* program, std::size_t, void*) {
    programStart = programEnd = program->dlpi_addr;
    for (int i = 0; i < program->dlpi_phnum; ++i) {
        const auto& part = program->dlpi_phdr[i];
        if (part.p_type == PT_LOAD) programEnd = std::max(programEnd, programStart + part.p_vaddr + part.p_memsz);
    }
    return 1;  // stops after the first, which is the program itself
}

void writeText(int file, const char* text) { std::ignore = write(file, text, std::strlen(text)); }

// Writes the function, file and line of each address, without those of the standard library. $PPID is this program.
constexpr const char* linesScript = R"(command -v addr2line >/dev/null || exit 1
timeout 30 addr2line -Cfip -e "/proc/$PPID/exe" "$@" | sed -E '
  /^( \(inlined by\) )?(std::|.*\/include\/.*c\+\+\/)/d
  s/std::__cxx11::basic_string<char, std::char_traits<char>, std::allocator<char> >/std::string/g
  s|(.*) at (build/[^/]*/)*(\.\./)*|\1 at |')";

// The first address is where the program was interrupted, the others are return addresses.
bool writeLines(int log, void** addresses, int count) {
    static char numbers[maxFrames][20];
    static const char* words[maxFrames + 8] = {"sh", "-c", linesScript, "sh"};
    constexpr int fixedWords = 4;
    int used = fixedWords;
    for (int i = 0; i < count; ++i) {
        auto address = reinterpret_cast<std::uintptr_t>(addresses[i]) - (i > 0);
        if (address < programStart || address >= programEnd) continue;
        std::snprintf(numbers[i], sizeof numbers[i], "%#lx", (unsigned long)(address - programStart));
        words[used++] = numbers[i];
    }
    if (used == fixedWords) return false;
    pid_t child = _Fork();  // unlike fork(), it waits for no lock
    if (child == 0) {
        dup2(log, STDOUT_FILENO);
        execv("/bin/sh", const_cast<char**>(words));
        _exit(1);
    }
    int status = 1;
    return child > 0 && waitpid(child, &status, 0) == child && status == 0;
}

void onCrash(int signal) {
    static std::atomic_flag isReported;
    if (!isReported.test_and_set()) {
        static char line[100];
        std::snprintf(line, sizeof line, "%9.2f  CRASH: SIG%s, %s\n", Log::seconds(), sigabbrev_np(signal),
                      sigdescr_np(signal));
        writeText(STDERR_FILENO, line);
        int log = Log::descriptor();
        if (log < 0) log = STDERR_FILENO;
        else writeText(log, line);
        void* addresses[maxFrames];
        int count = backtrace(addresses, maxFrames);
        // Leaves out this function, the system's one that called it, and _start(), for which addr2line would search
        // long.
        if (!writeLines(log, addresses + 2, count - 3)) backtrace_symbols_fd(addresses, count, log);
    }
    raise(signal);  // ends the program once this function returns
}

}

void logCrashes() {
    void* none[1];
    backtrace(none, 1);  // its first call loads a library, which a crashed program can't do safely
    dl_iterate_phdr(findProgram, nullptr);
    static char ownStack[1 << 16];  // the normal stack may have overflowed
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
