/*
 * Keeps the client's copy of the carnival tasks and answers questions about them. The server's
 * messages fill tasks_, and each accepted one dispatches Happy7DayRefresh so that listeners read
 * the new states. The static methods use only the configuration and work before the server has
 * sent anything.
 */
#include "modules/carnival/CarnivalInfo.h"

#include "core/base/EventDispatcher.h"
#include "modules/carnival/Carnival.h"
#include "modules/master/Master.h"

// Replaces the whole list and, unlike an update, is accepted after the carnival too, so task()
// still knows which awards were taken.
void CarnivalInfo::setOpenSevenDayInfo(const std::vector<CarnivalTask>& list) {
    tasks_.clear();
    for (const CarnivalTask& task : list) tasks_[task.id] = task;
    eventBus().dispatch(Event::Happy7DayRefresh{});
}

void CarnivalInfo::updateOpenSevenDayInfo(const std::vector<CarnivalTask>& list) {
    if (!Carnival::isHappy7DayOpen()) return;
    for (const CarnivalTask& task : list) tasks_[task.id] = task;
    eventBus().dispatch(Event::Happy7DayRefresh{});
}

CarnivalTask CarnivalInfo::task(int id) const { return valueIn(tasks_, id, CarnivalTask{id}); }

CarnivalState CarnivalInfo::stateOfDay(int day) const {
    // An award to take outranks an unfinished task, which outranks a taken one: got, doing and get
    // together give TaskGet. A day without tasks counts as TaskGot.
    CarnivalState state = TaskGot;
    for (const CarnivalRow* row : tasksOf(day)) {
        CarnivalState one = task(row->id).state;
        if (one == TaskGet) return TaskGet;
        if (one == TaskDoing) state = TaskDoing;
    }
    return state;
}

bool CarnivalInfo::checkHappy7DayRed() const {
    if (!Carnival::isHappy7DayOpen()) return false;
    return std::ranges::any_of(tasks_, [today = master().getOpenDays()](const auto& one) {
        const CarnivalRow* row = conf::open_seven_day().find(one.first);
        // The server also reports tasks of later days as ready, so the day is checked here; ids
        // without a row are ignored.
        return row && row->type <= today && one.second.state == TaskGet;
    });
}

std::vector<const CarnivalRow*> CarnivalInfo::tasksOf(int day) {
    std::vector<const CarnivalRow*> tasks;
    for (const CarnivalRow& row : conf::open_seven_day().rows()) {
        if (row.type == day) tasks.push_back(&row);
    }
    // Tasks of equal order stay in the order of the table.
    std::ranges::stable_sort(tasks, {}, &CarnivalRow::order);
    return tasks;
}

Awards CarnivalInfo::awardsOf(const CarnivalRow& row) {
    Awards awards = row.awards;
    for (Award& award : awards) award.validTime = 0;  // a duration, which cells would take for a past date
    return awards;
}

Awards CarnivalInfo::awardsOfDay(int day) {
    Awards all;
    for (const CarnivalRow& row : conf::open_seven_day().rows()) {
        if (row.type != day) continue;
        std::ranges::copy(awardsOf(row), std::back_inserter(all));
    }
    return mergeSame(all);
}
