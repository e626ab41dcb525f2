/*
 * Fills the banner with the first of these that applies: the fight with the beast, a running
 * activity, or the next start if it is near; otherwise the banner is hidden. showRunningActivity
 * makes the choice and sets end_, which the other methods share: while it is set a countdown is
 * shown, while it is empty the start time is. The choice is made again on activity and boss news,
 * once a minute and just after the end, while a one-second timer updates the countdown in between.
 * A tap follows the same order as the display.
 */
#include "modules/dailyplay/ui/ActivityBanner.h"

#include "core/base/TapMeaning.h"
#include "core/ui/Effects.h"
#include "core/utils/Lang.h"
#include "core/utils/Time.h"
#include "modules/battleScene/frame/Placement.h"
#include "modules/boss/crossServer/CrossServerBossInterface.h"
#include "modules/boss/world/WorldBoss.h"
#include "modules/festivalActivity/FestivalActivity.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/FuncOpenInfo.h"
#include "modules/playHall/PlayHall.h"

static constexpr int textStartsAt = 132416, textStartsIn = 132417, textEndsIn = 132418, textBeast = 132666;
static constexpr int minutesAhead = 120;        // the next start is shown this long before
static constexpr int beastNoticeSeconds = 300;  // before the fight with the beast ends
static constexpr Color soonOver{255, 120, 100};

void ActivityBanner::build() {
    using namespace engine;
    makeHudButton(*preshow, [this] { onTimePreshow(); });
    setHarmless(*preshow, false);  // the banner may take the player to another town
    // Both signs blink from the start; showState only decides which of them can be seen.
    for (DisplayObject* sign : {imgInRunning.get(), imgInReady.get()}) {
        sign->runAction(repeatForever(sequence(fadeOut(1), fadeIn(1))));
    }
    listen<Event::ActivityDataRefresh, Event::NianshouAcitivityOpen>(&ActivityBanner::showRunningActivity);
    listen<Event::WorldBossStateRefres, Event::CrossServerBossPanelRefresh>(&ActivityBanner::onBossNews);
    every(1, [this] {
        // Waits one second past the end before choosing anew. If no tick falls on exactly that
        // second, the minute timer below makes the choice.
        bool isOver = end_ && gameClock().getServerTime() == end_ + 1;
        if (isOver) showRunningActivity();
        else showCountdown();
    });
    every(60, [this] { showRunningActivity(); });
}

// The server may report the living bosses only after their activity has opened.
void ActivityBanner::onBossNews() {
    // Boss news counts only after the first choice and while no activity is held, so it can fill a
    // gap but can't replace what is shown.
    if (!isFirstTime_ && !runningActivity_) showRunningActivity();
}

// The shown activity stays until it is over, even if another one starts.
std::optional<RunningActivityRecord> ActivityBanner::chooseActivity() const {
    if (runningActivity_ && playHallInfo().checkActicityOpen(runningActivity_->activityId)) return runningActivity_;
    return playHallInfo().getRunningActivity(isFirstTime_);
}

void ActivityBanner::showRunningActivity() {
    std::optional<int> beastSeconds = FestivalActivity::checkNianShouFighting();
    // While the player hasn't unlocked the beast, its fight is passed over and the normal choice
    // goes on.
    isBeastFight_ = beastSeconds && FuncOpen::checkSysFuncOpen(NIAN_SHOU);
    if (isBeastFight_) {
        end_ = gameClock().getServerTime() + *beastSeconds;
        // A notice is owed only if the fight still has more than 300 seconds: with 900 left it is,
        // with 200 it isn't. Since this runs again on each refresh, the same test keeps a notice
        // that was already shown from being owed a second time.
        owesBeastNotice_ = *beastSeconds > beastNoticeSeconds;
        showIconAndTitle("playhallicon_302", lang(textBeast));
        return showState(ACTIVITY_STATE_OPEN);
    }
    runningActivity_ = chooseActivity();
    isFirstTime_ = false;
    if (!runningActivity_) return showNextStart();
    // A placeholder that makes showState choose the countdown; showCountdown then puts in the
    // activity's real end if one is known.
    end_ = gameClock().getServerTime();
    showIconAndTitle(runningActivity_->iconPath, runningActivity_->title);
    showState(playHallInfo().checkActicitState(runningActivity_->activityId));
}

// Uses today's date, so tomorrow's first activity always counts as "soon".
static bool startsSoon(const TimeTableRow& row) {
    std::int64_t seconds = PlayHallInfo::covertStarttime(row.time) - gameClock().getServerTime();
    // Rounds up to whole minutes: 7200 seconds give 120 and count as soon, 7201 give 121 and
    // don't.
    return (seconds + 59) / 60 <= minutesAhead;
}

void ActivityBanner::showNextStart() {
    const TimeTableRow* next = PlayHallInfo::getNearestUnOpenActivity();
    // Must be empty before showState runs, or the countdown would be shown in place of the start
    // time.
    end_ = {};
    showState({});
    // The banner is only offered if a tap can go somewhere: the hall must be unlocked and the
    // activity registered.
    bool leadsSomewhere =
        next && kept<FuncOpenInfo>().isClientFuncOpen(PLAY_HALL) && activities().isAdded(next->funcId);
    if (!leadsSomewhere || !startsSoon(*next)) return Placement::of(*timetable).hide(Hidden::notNeeded, true);
    showIconAndTitle("playhallicon_" + std::to_string(next->icon), next->name_a);
    // Keeps the part before the dash, "13:00" from "13:00-14:00"; a time without a dash is used
    // whole.
    nexttime->setString(lang(textStartsAt, next->time.substr(0, next->time.find('-'))));
}

void ActivityBanner::showIconAndTitle(const std::string& icon, const std::string& title) {
    // Taken out by name first, or the pictures would pile up with each refresh.
    preshowImg->removeChildByName("timetableActivity");
    Ref<Image> picture = preshowImg->add(Image::createWithFrame("timetableActivity", icon));
    picture->setContentSize(preshowImg->getContentSize());
    btntxt->setString(title);
    Placement::of(*timetable).hide(Hidden::notNeeded, false);
}

void ActivityBanner::showState(std::optional<ActivityState> state) {
    // An empty state equals neither value, so both signs and the light go off.
    imgInRunning->setVisible(state == ACTIVITY_STATE_OPEN);
    imgInReady->setVisible(state == ACTIVITY_STATE_READY);
    refreshLightEffectInMainIcon(*preshowImg, state == ACTIVITY_STATE_OPEN, 0.75f);
    time->setVisible(bool(end_));
    nexttime->setVisible(!end_);
    // Has to come after the signs are set, since the wording depends on whether imgInRunning is
    // visible. Calling it here also saves waiting for the next tick.
    showCountdown();
}

void ActivityBanner::showCountdown() {
    if (!end_) return;
    // The server sends another end when the player enters or leaves a battle.
    if (!isBeastFight_ && runningActivity_) end_ = playHallInfo().getTime(runningActivity_->activityId).value_or(end_);
    std::int64_t left = std::max<std::int64_t>(0, end_ - gameClock().getServerTime());
    time->setString(
        lang(imgInRunning->isVisible() ? textEndsIn : textStartsIn, PlayHall::remainingTimeText(double(left))));
    time->setFontColor(left >= 60 ? Color::GREEN : soonOver);
    // The exchange comes last in the condition, so the debt is cleared only when the time has
    // come, and the notice appears once.
    if (isBeastFight_ && left <= beastNoticeSeconds && std::exchange(owesBeastNotice_, false)) {
        FestivalActivity::showNainshouNoticeUI();
    }
}

void ActivityBanner::onTimePreshow() {
    if (isBeastFight_) return FestivalActivity::openNianShouUI();
    if (runningActivity_) return PlayHall::jumpToFunc(runningActivity_->activityId);
    // Looked up anew at the tap, so it follows the timetable as it is now, not as it was at the
    // last refresh.
    if (const TimeTableRow* next = PlayHallInfo::getNearestUnOpenActivity()) PlayHall::jumpToFunc(next->funcId);
}
