/*
 * Runs the game with the options from the command line. A std::exception ends it with a message on
 * stderr and exit code 2 for a WrongOption, otherwise 1; a normal end gives 0.
 */
#include "app/App.h"
#include "platform/base/Crash.h"

#include <csignal>
#include <cstdio>

int main(int argc, char** argv) {
    std::vector<std::string> args(argv + 1, argv + argc);
    if (!args.empty() && (args[0] == "--help" || args[0] == "-h")) {
        std::puts(Options::help);
        return 0;
    }
    std::signal(SIGPIPE, SIG_IGN);  // the reader of the game's output may end first
    logCrashes();
    try {
        App(parseOptions(args)).run();
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return dynamic_cast<const WrongOption*>(&error) ? 2 : 1;
    }
}
