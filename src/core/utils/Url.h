#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Url {

using Params = std::vector<std::pair<std::string, std::string>>;

std::string urlEncode(std::string_view text);  // a blank gives "+", a new line %0D%0A
std::string urlDecode(std::string_view text);
std::string makeData(const Params& params);  // name=value&name=value
std::string makeURL(std::string_view base, const Params& params);
// Reads the part after the "?", or the whole text if it has none.
std::map<std::string, std::string> parseURL(std::string_view url);

}
