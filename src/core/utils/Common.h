#pragma once

#include "core/utils/Lang.h"

#include <algorithm>
#include <array>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Common {

// "a,,b" gives "a", "" and "b"; an empty text gives one empty piece. With a maximum, the text after the last piece is
// dropped.
std::vector<std::string> split(std::string_view text, std::string_view separator, int maximum = 0);

std::string stripServerName(std::string_view playerName);  // "S12.李白" gives "李白"

std::string numToStr(std::int64_t amount);  // from ten thousand on in units of ten thousand: 12万

template <class List, class T> bool IsInList(const List& list, const T& value) {
    return std::ranges::find(list, value) != std::ranges::end(list);
}

}
