/*
 * Turns the time table into one line for each starting minute with seven day cells, and marks
 * today's column. onShow() and each change of day run refresh(), which rebuilds the lines from the
 * configuration and then scrolls to the activity that started last. A tap on a cell jumps to its
 * activity, or says that nothing is open there.
 */
#include "modules/dailyplay/ui/ActivityTimeListUI.h"

#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "core/utils/TimeWindows.h"
#include "modules/master/NewDay.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallInfo.h"

#include <array>

static constexpr int textClosed = 100071;
static constexpr int weekdays = 7;
static constexpr Color todaysCell{255, 255, 255}, otherCell{180, 176, 170};
static constexpr Color todaysHeading{250, 218, 0}, otherHeading{176, 156, 130};

namespace {

// One line of the timetable. A null day has no activity at this minute, and showLine() writes the
// closed text there.
struct Start {
    int minute = 0;                                    // of the day
    std::array<const TimeTableRow*, weekdays> days{};  // from Monday on
};

struct TimetableLine : Bound {
    Child<Control> self{this, "."};
    Child<DisplayObject> bg{this, "bg"};
    Child<Label> timeTxt{this, "timeTxt"};
};

}

static std::vector<Start> startsOfTheWeek() {
    std::map<int, Start> byMinute;
    for (const TimeTableRow& row : conf::time_table().rows()) {
        const ActivityRow* activity = conf::activity_all().find(row.funcId);
        if (!activity) warnOnce("activity_all config id = " + std::to_string(row.funcId) + " is error");
        TimeWindows windows = parseWindows(row.time);
        if (!activity || windows.empty()) continue;
        // Only the first window of a table row decides its line. Rows that start at the same
        // minute share a line, and if two of them fall on the same day, the one later in the table
        // takes the cell.
        Start& start = byMinute[windows.front().from];
        start.minute = windows.front().from;
        for (int day = 1; day <= weekdays; ++day) {
            if (activity->takesPlaceOn(day)) start.days[std::size_t(day - 1)] = &row;
        }
    }
    // The map hands the lines over in order of their minute. lineOfNow() depends on that order,
    // because it uses a count as a position.
    std::vector<Start> starts;
    for (const auto& [minute, start] : byMinute) starts.push_back(start);
    return starts;
}

static void showLine(TimetableLine& line, const Start& start, int today) {
    // Minute 1170 of the day splits into 19 and 30.
    line.timeTxt->setString(TimeOfDay{start.minute / 60, start.minute % 60}.text());
    for (int day = 1; day <= weekdays; ++day) {
        const TimeTableRow* row = start.days[std::size_t(day - 1)];
        std::string cell = "day" + std::to_string(day);
        auto& name = *line.self->find<Label>(cell + "/act");
        name.setString(row ? row->name : lang(textClosed));
        name.setFontColor(day == today ? todaysCell : otherCell);
        onTap(*line.self->find(cell), [row] {
            if (row) PlayHall::jumpToFunc(row->funcId);
            else refuse(texts::functionNotOpen);
        });
    }
}

// The row of the activity that started last, from 1.
static int lineOfNow(const std::vector<Start>& starts) {
    auto now = gameClock().dateTime(gameClock().getServerTime().seconds);
    int minute = now.hour * 60 + now.min;
    auto begun = std::ranges::count_if(starts, [minute](const Start& start) { return start.minute <= minute; });
    return std::max(1, int(begun));
}

void ActivityTimeListUI::onShow() {
    listen<Event::PassDay>(&ActivityTimeListUI::refresh);
    refresh();
}

void ActivityTimeListUI::refresh() {
    int today = PlayHallInfo::weekdayOf(gameClock().getServerTime());
    showHeader(today);
    std::vector<Start> starts = startsOfTheWeek();
    // The line is worked out here, since the next statement moves starts away.
    auto showNow = [this, line = lineOfNow(starts)] { listView->jumpToItem(line); };
    fill(*listView, std::move(starts), [today](TimetableLine& line, const Start& start, int number) {
        line.bg->setVisible(number % 2 == 0);
        showLine(line, start, today);
    }, {.fade = 0.3f, .slide = 400, .onDone = showNow});  // skips the hours that are over
}

void ActivityTimeListUI::showHeader(int today) {
    for (int day = 1; day <= weekdays; ++day) {
        std::string heading = "day" + std::to_string(day);
        topbar->need(heading + "/select").setVisible(day == today);
        topbar->need(heading + "/name").setColor(day == today ? todaysHeading : otherHeading);
    }
}
