#pragma once

#include "config/CarnivalRow.h"
#include "core/Kept.h"
#include "modules/item/AwardList.h"
#include "protocol/CarnivalProtocol.h"

#include <map>

namespace Event {
struct Happy7DayRefresh {};
}

// The tasks' states, as sent by the server: kept<CarnivalInfo>()
class CarnivalInfo {
public:
    void setOpenSevenDayInfo(const std::vector<CarnivalTask>& list);
    void updateOpenSevenDayInfo(const std::vector<CarnivalTask>& list);

    CarnivalTask task(int id) const;          // by default one that has just begun
    CarnivalState stateOfDay(int day) const;  // something to take, or else tasks left, or else all taken
    bool checkHappy7DayRed() const;           // for the days that have begun

    static std::vector<const CarnivalRow*> tasksOf(int day);
    static Awards awardsOf(const CarnivalRow& row);
    static Awards awardsOfDay(int day);  // of all its tasks, each thing once

private:
    std::map<int, CarnivalTask> tasks_;
};
