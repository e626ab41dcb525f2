#pragma once
// Small helpers for texts and lists.

#include "core/utils/Lang.h"

#include <algorithm>
#include <array>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Common {

// "a,,b" gives "a", "" and "b"; an empty text one empty piece. With a maximum, what follows the last piece is dropped.
std::vector<std::string> split(std::string_view text, std::string_view separator, int maximum = 0);

std::string stringInsert(std::string_view text, std::string_view separator);  // between its characters
std::string stripServerName(std::string_view playerName);                     // "S12.李白" gives "李白"

std::string getDir(std::string_view path);  // before the last slash; "" for a bare name
std::string getExt(std::string_view path);  // "ogg"; "" when there is none
std::string stripextension(std::string_view path);

std::string changeCoinString(std::int64_t amount);  // 1,234,567
std::string numToStr(std::int64_t amount);          // from ten thousand on in whole ten thousands: 12万

// %d and %s of a text, each replaced by the next number or text.
std::string replaceTags(std::string_view text, std::initializer_list<TextArg> args);
template <class... Args> std::string replaceRegTag(std::string_view text, const Args&... args) {
    return replaceTags(text, {TextArg(args)...});
}

double getTimeOffset(double a, double b);  // a - b in ten-thousandths, rounded up

// As much of a text as fits into so many bytes, up to a blank or a mark if there is one.
std::string_view getNextStr(std::string_view text, std::size_t bytes);

// Hides a number: each digit of the client's run stands for another one, 0 for itself.
class DigitMix {
public:
    DigitMix();
    std::int64_t mixVal(double number) const;  // rounded up first
    std::int64_t demixVal(std::int64_t mixed) const { return exchanged(mixed, back_); }

private:
    using Digits = std::array<int, 10>;
    static std::int64_t exchanged(std::int64_t number, const Digits& digits);
    Digits mix_{}, back_{};
};

template <class List, class T> bool IsInList(const List& list, const T& value) {
    return std::ranges::find(list, value) != std::ranges::end(list);
}
template <class Map, class Key> bool isInTable(const Map& map, const Key& key) { return map.contains(key); }
template <class Map, class T> bool isInTable2(const Map& map, const T& value) {
    return std::ranges::any_of(map, [&](const auto& entry) { return entry.second == value; });
}

// Takes any test, where std::sort needs a strict order. With one that is true of equals, they keep their order.
template <class T, class InOrder = std::less_equal<>> void bubbleSort(std::vector<T>& list, InOrder inOrder = {}) {
    for (std::size_t end = list.size(); end > 1; --end) {
        for (std::size_t i = 1; i < end; ++i)
            if (!inOrder(list[i - 1], list[i])) std::swap(list[i - 1], list[i]);
    }
}

}
