#pragma once

#include <utility>

// Sets a variable, and says whether it had another value: if (!changeTo(shownRank_, rank)) return;
template <class T, class Value = T> bool changeTo(T& variable, Value&& value) {
    if (variable == value) return false;
    variable = std::forward<Value>(value);
    return true;
}
