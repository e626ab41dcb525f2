#pragma once
// The words behind a command's name: the 300 of "activity 300"

#include <optional>
#include <string>
#include <vector>

namespace server {

struct CommandArgs {
    std::vector<std::string> all;

    double number(std::size_t place = 0) const;  // throws if there is none
    int whole(std::size_t place = 0) const { return int(number(place)); }

    // Returns none if the line is another command.
    static std::optional<CommandArgs> behind(std::string_view verb, std::string_view line);
};

}
