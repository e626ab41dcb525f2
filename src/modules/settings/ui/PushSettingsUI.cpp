/*
 * Lists the activities with their days and times and lets the player switch the reminder for each.
 * A tap changes the setting, marks the window dirty and draws the rows again. Saving and updating
 * the phone's tags wait until the window is hidden, so several taps cost one write.
 */
#include "modules/settings/ui/PushSettingsUI.h"

#include "config/ActivityRow.h"
#include "config/SettingsRow.h"
#include "modules/settings/Settings.h"
#include "modules/settings/SettingsLogic.h"

struct PushLine : Bound {
    Child<Control> line{this, "."};
    Child<Label> activity{this, "activity"}, week{this, "week"}, time{this, "time"};
    Child<DisplayObject> ground{this, "ground"}, on{this, "on"};
};

void PushSettingsUI::build() {
    constexpr int textActivity = 130726, textWeekdays = 130727, textTime = 82127, textPush = 130728;
    activityTitle->setString(lang(textActivity));  // 活动
    weekTitle->setString(lang(textWeekdays));      // 周期
    timeTitle->setString(lang(textTime));          // 时间
    pushTitle->setString(lang(textPush));          // 推送
}

// The row's own text goes first. Without one, the days come from the activity; if that is unknown,
// the text stays empty.
static std::string weekdaysOf(const PushRow& row) {
    const ActivityRow* activity = conf::activity_all().find(row.activity);
    if (!row.week_txt.empty() || !activity) return row.week_txt;
    return SettingsLogic::getWeekTxt(activity->activity_type);
}

void PushSettingsUI::onShow() { showRows(); }

void PushSettingsUI::showRows() {
    // Sorting works on a copy, as the table itself is shared.
    std::vector<PushRow> rows(conf::push().rows().begin(), conf::push().rows().end());
    std::ranges::sort(rows, {}, &PushRow::id);
    fill(*list, rows, [this](PushLine& line, const PushRow& row, int number) {
        std::string id = SettingsLogic::getPushSettingsId(row.tag);
        line.activity->setString(row.activity_name);
        line.week->setString(weekdaysOf(row));
        line.time->setString(row.activity_time);
        line.ground->setVisible(number % 2 == 1);
        line.on->setVisible(Settings::isOn(id));
        onTap(*line.line, [this, id] {
            Settings::setSettings(id, !Settings::isOn(id), true);
            dirty_ = true;
            // Drawn again for the new tick, while jumpToTop = false keeps the place in the list.
            showRows();
        });
    }, {.jumpToTop = false});
}

void PushSettingsUI::onHide() {
    // A visit without a tap writes nothing.
    if (!dirty_) return;
    dirty_ = false;
    Settings::save();
    SettingsLogic::updatePushTag();
}
