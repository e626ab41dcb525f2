#pragma once

#include "core/ui/Helpers.h"

struct WeekHeader : Bound {
    void show(Panel& page, int day, const std::string& tomorrow);  // `tomorrow`: the next day's subject; "": none
    void showTime(Panel& page);

private:
    Child<Label> toptime{this, "toptime"}, lefttime{this, "lefttime"};
};
