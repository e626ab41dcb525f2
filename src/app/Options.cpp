#include "app/Options.h"

#include "platform/base/Errors.h"

#include <cstdio>

static constexpr const char* milestones[] = {"gallery", "title", "world"};

Options parseOptions(const std::vector<std::string>& args) {
    Options options;
    std::size_t at = 0;
    auto value = [&](const std::string& option) {
        require(at < args.size(), option + " needs a value");
        return args[at++];
    };
    while (at < args.size()) {
        std::string option = args[at++];
        if (option == "--open") {
            options.open = value(option);
            while (at < args.size() && !args[at].starts_with("--")) options.openArgs.push_back(args[at++]);
        } else if (option == "--shot") {
            options.shot = value(option);
            require(options.shot.ends_with(".png"), "--shot takes the name of a .png file");
        } else if (option == "--do") {
            options.script = value(option);
        } else if (option == "--until") {
            options.until = value(option);
            bool known = false;
            for (const char* milestone : milestones) known |= options.until == milestone;
            require(known, "no milestone " + options.until);
        } else if (option == "--fast") {
            options.fast = true;
        } else if (option == "--size") {
            std::string size = value(option);
            char rest = 0;
            bool good = std::sscanf(size.c_str(), "%5dx%5d%c", &options.width, &options.height, &rest) == 2;
            require(good && options.width >= 320 && options.height >= 240 && options.width <= 8192 && options.height <= 8192,
                    "--size takes a size like 1280x720");
        } else if (option == "--content") {
            options.content = value(option);
        } else if (option == "--user") {
            options.userFolder = value(option);
        } else {
            fail("unknown option " + option + "; --help tells them");
        }
    }
    return options;
}
