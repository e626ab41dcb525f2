/*
 * Shows two award rows, one for today and one for all days, or a text once the activity's days are
 * over. Both ways in, TempletUI4::onShow and FestivalOnlineUI::onShow, lead to showActivity, which
 * sets the texts, fills the rows through showDays and then fades their items in. A claim sends the
 * day's number to the server, and the update event for the same activity fills the rows again.
 */
#include "modules/operateActivity/ui/TempletUI4.h"

#include "core/base/Shader.h"
#include "core/ui/Motions.h"
#include "modules/festivalActivity/FestivalTabs.h"
#include "modules/operateActivity/ui/ActivityPage.h"

static constexpr int SIGN_IN_ACTIVITY_LANG_REWARD_NOT = 71657;
static constexpr int textOver = 100412;

// Goes straight to showActivity, so the pictures of the layout stay.
void FestivalOnlineUI::onShow() { showActivity(festivals().activityId("LOGINGAME")); }

void TempletUI4::build() {
    today_.bind(*cell1, "the award of today");
    bonus_.bind(*cell2, "the award for all days");
    today_.rtTitle->setVisible(false);
    over->setString(lang(textOver));
}

void TempletUI4::onShow(int activity) {
    if (const OperateActivityRecord* record = operateActivityInfo().getActivityData(activity)) {
        showServersPicture(*sprBgTitle, record->uiDesc.main_back_image1);
        for (Image* ground : {sprCellBg1.get(), sprCellBg2.get()}) {
            showServersPicture(*ground, record->uiDesc.main_back_image2);
        }
    }
    showActivity(activity);
}

void TempletUI4::showActivity(int activity) {
    activityId_ = activity;
    const OperateActivityRecord* record = operateActivityInfo().getActivityData(activity);
    if (!record) return;
    const ActivityDesc& desc = record->uiDesc;
    // The last entry of activity_data is the bonus and not a day: 8 entries mean 7 days.
    rtTitleTips->setString(strArgSub(desc.view_desc2, std::ssize(record->activity_data) - 1));
    showActivityTime(*this, *rtTitleInfo, record->cnf.end_time, desc.view_desc1);
    showDays();
    constexpr float secondsBetween = 0.07f, fadeSeconds = 0.25f;
    // Runs after showDays, which fills the rows. The number restarts for each row, so both fade in
    // side by side.
    for (Day* day : {&today_, &bonus_}) {
        int number = 0;
        for (ItemGrid* cell : day->cells()) {
            actItemShowWithDelay_FadeTo(*cell, ++number, secondsBetween, fadeSeconds);
        }
    }
    listen<Event::OperateActivitySignInUpdate>([this](const Event::OperateActivitySignInUpdate& change) {
        if (change.id == activityId_) showDays();
    });
}

void TempletUI4::showDays() {
    const OperateActivityRecord* record = operateActivityInfo().getActivityData(activityId_);
    if (!record) return;
    int last = int(record->activity_data.size());
    // The bonus has the number after the last day. With 8 entries, today_id 7 is still shown and 8
    // is over.
    bool isOver = record->today_id >= last;
    cells->setVisible(!isOver);
    over->setVisible(isOver);
    const SignInDay* today = record->signInDay(record->today_id);
    if (isOver || !today) return;
    auto claimOf = [](const SignInDay& day) {
        // Any state but "got" counts as ready, so the bonus is checked with isSignInBonusDue
        // before it comes here.
        return day.state == SIGN_IN_ACTIVITY_REWARD_GOT ? Claim::taken : Claim::ready;
    };
    showDay(today_, record->today_id, claimOf(*today));
    showDay(bonus_, last, record->isSignInBonusDue() ? claimOf(*record->signInDay(last)) : Claim::notYet);
    bonus_.rtTitle->setString(strArgSub(record->uiDesc.view_desc4, record->sign_in_day));
}

void TempletUI4::showDay(Day& day, int place, Claim claim) {
    const OperateActivityRecord* record = operateActivityInfo().getActivityData(activityId_);
    day.show({.id = place, .claim = claim, .awards = record->signInDay(place)->award, .take = [this, place] {
        network().sendMsg(CS_SIGN_IN_GET_REWARD{activityId_, place});
    }, .whyNot = [] { refuse(SIGN_IN_ACTIVITY_LANG_REWARD_NOT); }});
    for (Control* cell : {cell1.get(), cell2.get()}) cell->setEffect(Shader::SHADER_EFFECT_TYPE_NONE);
    std::vector<ItemGrid*> shown = day.cells();
    // front() and back() below need at least one cell.
    if (shown.empty()) return;
    float width = shown.back()->getPositionX() + shown.back()->getContentSize().width - shown.front()->getPositionX();
    // Centers the used cells: with the first at 0 and the last at 200, 80 wide, the width is 280,
    // and a parent of 400 puts items at 60.
    day.items->setPositionX((day.items->getParent()->getContentSize().width - width) / 2);
}
