#pragma once

#include <utility>

// Sets a variable, and says whether it had another value: if (!changeTo(shownRank_, rank)) return;
template <class T, class Value = T> bool changeTo(T& variable, Value&& value) {
    if (variable == value) return false;
    variable = std::forward<Value>(value);
    return true;
}

// Gives a variable another value until the end of the block, also if an error ends it:
//     Temporarily asking(mayAsk_, true);
template <class T> class Temporarily {
public:
    Temporarily(T& variable, T value) : variable_(variable), before_(std::exchange(variable, std::move(value))) {}
    Temporarily(const Temporarily&) = delete;
    ~Temporarily() { variable_ = std::move(before_); }

private:
    T& variable_;
    T before_;
};
