#pragma once
// What stands on the command line.

#include <optional>
#include <string>
#include <vector>

struct Options {
    std::string open;                       // a screen's name
    std::vector<std::string> openArgs;
    std::string shot;                       // where to save a picture, and end
    std::string script;                     // what the scripted hand does
    std::string until;                      // the milestone to reach, and end
    bool fast = false;                      // a turned clock instead of the real one
    int width = 1280, height = 720;
    std::string content, userFolder;

    static constexpr const char* help =
        "velkaro [--open SCREEN [ARGS...]] [--shot FILE.png] [--do SCRIPT] [--until MILESTONE] [--fast] [--size 1280x720]\n"
        "  --open SCREEN   starts with that screen open; ARGS are what it takes\n"
        "  --shot FILE     saves a picture of it, and ends\n"
        "  --do SCRIPT     plays: \"tap right/btnBuy; type 12; drag 100,200 400,200; wait 1; key back; shot a.png\"\n"
        "  --until NAME    ends once that milestone is reached: gallery, title, world (logs in)\n"
        "  --fast          time passes as fast as frames are made\n"
        "  --content DIR, --user DIR   other folders for the content package and the player's own files";
};

// Throws an Error with one clear line for what it doesn't know.
Options parseOptions(const std::vector<std::string>& args);
