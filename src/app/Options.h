#pragma once
// What stands on the command line.

#include "platform/base/Errors.h"

#include <string>
#include <vector>

struct Options {
    std::string open;  // a screen's name
    std::vector<std::string> openArgs;
    std::string shot;    // where to save a picture, and end
    std::string script;  // what the scripted hand does
    std::string until;   // the milestone to reach, and end
    int untilTask = 0;   // the main quest at which the story stops; 0: it is played to its end
    bool fast = false;   // a turned clock instead of the real one
    int level = 0;       // of the guest who plays; 0: nobody is logged in
    int width = 1280, height = 720;
    std::string content, userFolder;
    std::string pictures;  // the folder for those of the story

    bool endsByItself() const { return !shot.empty() || !script.empty() || !until.empty(); }
    static const char* const help;
};

// A name or an option that doesn't exist, in one clear line.
class WrongOption : public Error {
public:
    using Error::Error;
};

Options parseOptions(const std::vector<std::string>& args);  // throws that
