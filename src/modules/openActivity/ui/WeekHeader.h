#pragma once

#include "core/ui/Helpers.h"

// The header of the opening week's pages: the day, tomorrow's goals, and the time left.
//     header_.bind(*top, "top");
struct WeekHeader : Bound {
    void show(Panel& page, int day, const std::string& tomorrow);  // "": not shown
    void showTime(Panel& page);                                    // only the time

private:
    Child<Label> toptime{this, "toptime"}, lefttime{this, "lefttime"};
};
