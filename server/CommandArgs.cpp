/*
 * Splits a console line into a command's arguments and reads them as numbers.
 */
#include "server/CommandArgs.h"

#include "core/utils/Common.h"
#include "platform/base/Number.h"

namespace server {

double CommandArgs::number(std::size_t place) const {
    require(place < all.size(), "a number is missing");
    std::optional<double> number = numberIn<double>(all[place]);
    // Numbers below 2e9 fit into an int, so whole() can convert them.
    require(number && *number >= 0 && *number < 2e9, "not a number: " + all[place]);
    return *number;
}

std::optional<CommandArgs> CommandArgs::behind(std::string_view verb, std::string_view line) {
    if (line == verb) return CommandArgs{};
    // A line that is longer than the verb has a character there; "activityx 3" isn't "activity".
    if (!line.starts_with(verb) || line[verb.size()] != ' ') return {};
    return CommandArgs{Common::split(line.substr(verb.size() + 1), " ")};
}

}
