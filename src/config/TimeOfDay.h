/*
 * Holds an hour and a minute from a config cell and turns them into seconds since midnight or a
 * padded clock text.
 */
#pragma once

#include "platform/base/Record.h"

#include <cstdint>
#include <string>

// In a cell: hour,minute
struct TimeOfDay {
    int hour = 0, minute = 0;
    RECORD(hour, minute)

    std::int64_t seconds() const { return hour * 3600 + minute * 60; }
    std::string text() const {  // "09:30"
        auto twoDigits = [](int number) { return (number < 10 ? "0" : "") + std::to_string(number); };
        return twoDigits(hour) + ":" + twoDigits(minute);
    }
};
