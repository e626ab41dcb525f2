/*
 * Splits what follows a command's verb into words, and reads numbers from 0 to below 2e9 out of
 * them, throwing if one is missing or unreadable.
 */
#include "server/Words.h"

#include "core/utils/Common.h"
#include "platform/base/Number.h"

namespace server {

double Words::number(std::size_t place) const {
    require(place < all.size(), "a number is missing");
    std::optional<double> number = numberIn<double>(all[place]);
    require(number && *number >= 0 && *number < 2e9, "not a number: " + all[place]);
    return *number;
}

std::optional<Words> Words::behind(std::string_view verb, std::string_view line) {
    if (line == verb) return Words{};
    // The line is longer than the verb here, as equality was handled above, so this character
    // exists.
    if (!line.starts_with(verb) || line[verb.size()] != ' ') return {};
    return Words{Common::split(line.substr(verb.size() + 1), " ")};
}

}
