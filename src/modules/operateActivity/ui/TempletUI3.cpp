/*
 * Lists periods of double rewards in two columns, each cell with its day, hours and tips. onShow
 * fills the list with a fade, and each update event fills it again without one. Cell::show
 * compares the server time with the entry's start and end and decides from that what is visible
 * and what a tap does: open the area, or explain when the rewards begin. The tips share their
 * space with title and hours, so showTips moves these whenever it hides or shows the tips.
 */
#include "modules/operateActivity/ui/TempletUI3.h"

#include "core/base/Shader.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/operateActivity/ui/ActivityPage.h"

static constexpr int DOBULE_ACTIVITY_LANG_DATE_OVER = 71652, DOBULE_ACTIVITY_LANG_DATE_TOMORROW = 71653,
                     DOBULE_ACTIVITY_LANG_DATE_OTHER = 71654, textDateAndTime = 100080, textDay = 100781,
                     textDouble = 100411;
static constexpr int rowsWithoutScrolling = 4;

struct TempletUI3::Cell : Bound {
    Child<Control> all{this, "."};
    Child<Label> day{this, "day"}, title{this, "title"}, rtTips{this, "rtTips"}, hours{this, "hours"};
    Child<DisplayObject> sprSelected{this, "sprSelected"}, doubledNow{this, "now"};

    void show(const DoubleActivityRecord& entry, const OperateActivityRecord& activity);
    void explain(const std::string& when);
    void showTips(bool on);

    float lowered = 0;  // how far title and hours are moved down while the tips are hidden
};

static std::string hoursOf(const DoubleActivityRecord& entry) {
    constexpr int textAllDay = 50148005, textFromTo = 50148006;
    std::int64_t start = entry.list_time_start, end = entry.list_time_end;
    // A span of a day or more has no useful clock times, so it gets the all-day text.
    if (end - start >= secondsOfDay) return lang(textAllDay);
    auto clock = [](const engine::DateTime& at) { return twoDigits(at.hour) + ":" + twoDigits(at.min); };
    engine::DateTime until = gameClock().dateTime(end);
    // An end at midnight belongs to the evening before: 20:00 to 00:00 is shown as 20:00 and
    // 24:00.
    if (until.hour == 0 && until.min == 0) until.hour = 24;
    return lang(textFromTo, clock(gameClock().dateTime(start)), clock(until));
}

void TempletUI3::onShow(int activity) {
    activityId_ = activity;
    const OperateActivityRecord* record = operateActivityInfo().getActivityData(activity);
    if (!record) return;
    showServersPicture(*topbg, record->uiDesc.main_back_image);
    showActivityTime(*this, *lefttime, record->cnf.end_time, record->uiDesc.view_desc);
    showSchedule(true);
    // An update passes false, which keeps the player's scroll position and skips the fade.
    listen<Event::OperateActivityDoubleUpdate>([this](auto&) { showSchedule(false); });
}

void TempletUI3::showSchedule(bool enters) {
    const OperateActivityRecord* record = operateActivityInfo().getActivityData(activityId_);
    if (!record) return;
    constexpr float fadeSeconds = 0.1f, secondsBetween = 0.05f;
    fill(*listViewItems, record->double_cfg_list, [this](Cell& cell, const DoubleActivityRecord& entry, int) {
        if (const OperateActivityRecord* now = operateActivityInfo().getActivityData(activityId_))
            cell.show(entry, *now);
    }, {.jumpToTop = enters, .fade = enters ? fadeSeconds : 0, .step = enters ? secondsBetween : 0, .columns = 2});
    // Adding 1 rounds up to full rows of two: 8 entries give 4 rows and don't scroll, 9 give 5 and
    // do.
    listViewItems->setScrollEnabled((std::ssize(record->double_cfg_list) + 1) / 2 > rowsWithoutScrolling);
}

// When the double rewards begin: today's time, "tomorrow" or a date. Afterwards, that they are over.
static std::string startOf(const DoubleActivityRecord& entry) {
    ServerTime now = gameClock().getServerTime(), start{entry.list_time_start};
    if (now.seconds >= entry.list_time_end) return lang(DOBULE_ACTIVITY_LANG_DATE_OVER);
    engine::DateTime day = gameClock().dateTime(start.seconds);
    // Also true for a start on an earlier day, which is why the text carries the full date and not
    // just the time.
    if (start < nextMidnight())
        return lang(textDateAndTime, day.year, day.month, day.day, twoDigits(day.hour), twoDigits(day.min),
                    twoDigits(day.sec));
    if (Time::IsSameDate(start, nextMidnight())) return lang(DOBULE_ACTIVITY_LANG_DATE_TOMORROW);
    return lang(DOBULE_ACTIVITY_LANG_DATE_OTHER, day.month, day.day);
}

void TempletUI3::Cell::show(const DoubleActivityRecord& entry, const OperateActivityRecord& activity) {
    ServerTime now = gameClock().getServerTime();
    // Until double_activity_list has a value, the page can't tell which areas are doubled. Such a
    // cell keeps its tips visible, is never grayed, and a tap on it shows no message about the
    // start.
    bool isKnown = activity.double_activity_list.has_value(), isOver = now.seconds >= entry.list_time_end;
    // The start counts as inside the period and the end as outside, so at list_time_end the entry
    // is already over.
    bool isDouble = !isOver && now.seconds >= entry.list_time_start && activity.isDoubled(entry.area_index);
    day->setString(lang(textDay, gameClock().dateTime(entry.list_time_start).day));
    title->setString(entry.item_title + lang(textDouble));
    rtTips->setString(entry.list_desc);
    showTips(isDouble || !isKnown);
    sprSelected->setVisible(isDouble);
    doubledNow->setVisible(isDouble);
    hours->setVisible(!isDouble);
    hours->setString(hoursOf(entry));
    all->setEffect(isKnown && isOver ? Shader::SHADER_EFFECT_TYPE_GRAY : Shader::SHADER_EFFECT_TYPE_NONE);
    // The capture copies entry, so the tap doesn't depend on the record that the reference came
    // from. startOf reads the clock at the time of the tap.
    onTap(*all, [=, this] {
        if (isDouble) OperateActivity::jumpToFunc(entry.area_index);
        else explain(isKnown ? startOf(entry) : "");
    });
}

void TempletUI3::Cell::showTips(bool on) {
    constexpr float toTheMiddle = 18;
    const float place = on ? 0 : toTheMiddle;
    // Moves by the difference from the current shift, so repeated calls don't add up. The first
    // hiding moves the labels down by 18, a second one by 0, and showing the tips moves them up by
    // 18 again.
    for (Label* text : {title.get(), hours.get()}) text->setPositionY(text->getPositionY() - (place - lowered));
    lowered = place;
    // Ends the timer of an earlier tap, which would otherwise hide the tips too soon. The opacity
    // is reset because a fade may have left it at or near 0.
    rtTips->stopAllActions();
    rtTips->setOpacity(255);
    rtTips->setVisible(on);
}

// Says when the double rewards begin, unless `when` is empty, and shows the area's tips for some seconds.
void TempletUI3::Cell::explain(const std::string& when) {
    constexpr float DOBULE_ACTIVITY_ACT_DELAY_TIME = 3, fadeSeconds = 0.25f;
    if (!when.empty()) commonUI().showCenterMsg(when);
    // Must come before runAction, since showTips stops all actions of rtTips.
    showTips(true);
    rtTips->runAction(engine::sequence(engine::delay(DOBULE_ACTIVITY_ACT_DELAY_TIME), engine::fadeOut(fadeSeconds),
                                       engine::call([this] { showTips(false); })));
}
