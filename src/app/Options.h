#pragma once
// The command line's arguments.

#include "platform/base/Errors.h"

#include <string>
#include <vector>

struct Options {
    std::string open;
    std::vector<std::string> openArgs;
    std::string shot;           // the picture to save at the end
    std::string script;         // the commands of --do
    std::string until;          // the milestone to reach
    int untilTask = 0;          // the main quest at which the story stops; 0: after the last one
    bool fast = false;          // simulated time, as fast as possible
    int level = 0;              // of the guest (--as); 0: no guest, unless `open` needs the world
    int width = 0, height = 0;  // of the window; 0: it takes its size from the display
    std::string content, userFolder;
    std::string pictures;  // the folder where --pictures saves screenshots

    bool endsByItself() const { return !shot.empty() || !script.empty() || !until.empty(); }
    static const char* const help;
};

// An argument that can't be used. The message is one line.
class WrongOption : public Error {
public:
    using Error::Error;
};

Options parseOptions(const std::vector<std::string>& args);  // throws a WrongOption
