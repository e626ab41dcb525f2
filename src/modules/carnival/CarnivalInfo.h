#pragma once

#include "config/CarnivalRow.h"
#include "core/Kept.h"
#include "modules/item/AwardList.h"
#include "protocol/CarnivalProtocol.h"

#include <map>

namespace Event {
struct Happy7DayRefresh {};
}

// The tasks' states, as sent by the server: carnivalInfo()
class CarnivalInfo {
public:
    void setOpenSevenDayInfo(const std::vector<CarnivalTask>& list);
    void updateOpenSevenDayInfo(const std::vector<CarnivalTask>& list);

    CarnivalTask task(int id) const;  // a task that the server hasn't sent counts as just begun
    // TaskGet if an award can be taken; TaskDoing if tasks are left; otherwise TaskGot
    CarnivalState stateOfDay(int day) const;
    bool checkHappy7DayRed() const;  // looks only at days that have begun

    static std::vector<const CarnivalRow*> tasksOf(int day);
    static Awards awardsOf(const CarnivalRow& row);
    static Awards awardsOfDay(int day);  // of all the day's tasks, with equal items merged

private:
    std::map<int, CarnivalTask> tasks_;
};
inline CarnivalInfo& carnivalInfo() { return kept<CarnivalInfo>(); }
