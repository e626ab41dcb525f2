#include "modules/settings/ui/PushSettingsUI.h"

#include "config/SettingsRow.h"
#include "modules/settings/Settings.h"
#include "modules/settings/SettingsLogic.h"

struct PushLine : Bound {
    Child<Control> line{this, "."};
    Child<Label> activity{this, "activity"}, week{this, "week"}, time{this, "time"};
    Child<DisplayObject> ground{this, "ground"}, on{this, "on"};
};

void PushSettingsUI::build() {
    activityTitle->setString(lang(130726));  // 活动
    weekTitle->setString(lang(130727));      // 周期
    timeTitle->setString(lang(82127));       // 时间
    pushTitle->setString(lang(130728));      // 推送
}

void PushSettingsUI::onShow() { showRows(); }

void PushSettingsUI::showRows() {
    std::vector<PushRow> rows(conf::push().rows().begin(), conf::push().rows().end());
    std::ranges::sort(rows, {}, &PushRow::id);
    fill(*list, rows, [this](PushLine& line, const PushRow& row, int number) {
        std::string id = SettingsLogic::getPushSettingsId(row.tag);
        line.activity->setString(row.activity_name);
        line.week->setString(row.week_txt);
        line.time->setString(row.activity_time);
        line.ground->setVisible(number % 2 == 1);
        line.on->setVisible(Settings::isOn(id));
        onTap(*line.line, [this, id] {
            Settings::setSettings(id, !Settings::isOn(id), true);
            dirty_ = true;
            showRows();
        });
    }, {.jumpToTop = false});
}

void PushSettingsUI::onHide() {
    if (!dirty_) return;
    dirty_ = false;
    Settings::save();
    SettingsLogic::updatePushTag();
}
