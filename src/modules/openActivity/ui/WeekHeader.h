#pragma once

#include "core/ui/Helpers.h"

// The header of the opening week's pages: the day, tomorrow's goals, and the time left.
//     header_.bind(*top, "top");
struct WeekHeader : Bound {
    void show(Panel& page, int day, const std::string& tomorrow);  // `tomorrow`: "" hides tomorrow's goals
    void showTime(Panel& page);                                    // updates only the time left

private:
    Child<Label> toptime{this, "toptime"}, lefttime{this, "lefttime"};
};
