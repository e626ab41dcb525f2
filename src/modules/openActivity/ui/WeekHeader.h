#pragma once

#include "core/ui/Helpers.h"

// What stands over the pages of the opening week: the day, what tomorrow brings, and how long the week lasts.
//     header_.bind(*top, "top");
struct WeekHeader : Bound {
    void show(Panel& page, int day, const std::string& tomorrow);  // "": nothing is told of it
    void showTime(Panel& page);                                    // the time alone

private:
    Child<Label> toptime{this, "toptime"}, lefttime{this, "lefttime"};
};
