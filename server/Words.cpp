#include "server/Words.h"

#include "core/utils/Common.h"

#include <charconv>

namespace server {

double Words::number(std::size_t place) const {
    require(place < all.size(), "a number is missing");
    const std::string& word = all[place];
    double number = 0;
    auto [stop, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    require(error == std::errc() && *stop == 0 && number >= 0 && number < 2e9, "not a number: " + word);
    return number;
}

std::optional<Words> Words::behind(std::string_view verb, std::string_view line) {
    if (line == verb) return Words{};
    if (!line.starts_with(verb) || line[verb.size()] != ' ') return {};
    return Words{Common::split(line.substr(verb.size() + 1), " ")};
}

}
