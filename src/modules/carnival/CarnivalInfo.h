#pragma once

#include "config/CarnivalRow.h"
#include "core/Kept.h"
#include "modules/item/AwardList.h"
#include "protocol/CarnivalProtocol.h"

#include <map>

namespace Event {
struct Happy7DayRefresh {};
}

// What the server has told of the tasks: kept<CarnivalInfo>()
class CarnivalInfo {
public:
    void setOpenSevenDayInfo(const std::vector<CarnivalTask>& list);
    void updateOpenSevenDayInfo(const std::vector<CarnivalTask>& list);

    CarnivalTask task(int id) const;          // one that wasn't told has just begun
    CarnivalState stateOfDay(int day) const;  // something to take, or else to do, or else all taken
    bool checkHappy7DayRed() const;           // of the days that have come

    static std::vector<const CarnivalRow*> tasksOf(int day);
    static Awards awardsOf(const CarnivalRow& row);
    static Awards awardsOfDay(int day);  // of all its tasks, each thing once

private:
    std::map<int, CarnivalTask> tasks_;
};
