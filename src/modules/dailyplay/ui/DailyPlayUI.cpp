/*
 * Shows a cell for each daily activity, with up to two lines of progress, its flags and its lock.
 * onShow() builds the cells and remembers them weakly in cells_. Afterwards refresh() redraws them
 * in place, on events and once a second for the countdowns. For each cell, showState() asks for
 * the lock and the state, and contentOf() picks the function that words the lines.
 */
#include "modules/dailyplay/ui/DailyPlayUI.h"

#include "config/ActivityRow.h"
#include "core/base/TapMeaning.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/RichText.h"
#include "modules/dailyplay/DailyPlay.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/playHall/DailyPlays.h"
#include "modules/playHall/PlayHall.h"

static constexpr int textTimesUsed = 100140, textMayBuy = 100139, textFinishesIn = 100141, textCartArrivesIn = 100142;
static constexpr int textUnderWay = 71033, textFreeRefreshes = 71352, textPause = 50118001;

namespace {

// What showState() puts into a cell. A cell is lit unless its content says otherwise, so
// activities with counted tries stay lit, while those with fixed hours start from hoursContent(),
// which turns the light off.
struct CellContent {
    Markup first = {}, second = {};
    bool isLit = true;  // the cell is highlighted
    bool isDone = false;
};

struct DailyCell : Bound {
    Child<Control> self{this, "."};
    Child<Image> sysIcon{this, "sysIcon"}, doubleFlag{this, "doubleFlag"};
    Child<Label> name{this, "name"};
    Child<RichText> desc1{this, "desc1"}, desc2{this, "desc2"};
    Child<DisplayObject> openFlag{this, "openFlag"}, red{this, "red"}, locked{this, "locked"};
    Child<DisplayObject> completeFlag{this, "completeFlag"};
    const ActivityRow* row = nullptr;
};

}

// ---- the lines of each activity

static std::optional<std::string> timeLeftOf(const DailyPlayState& state) {
    // With until at 1000 and the server at 940, the text is for 60 seconds. At zero or below there
    // is no text, which the callers take as no countdown.
    std::int64_t seconds = state.until - gameClock().getServerTime();
    if (seconds <= 0) return {};
    return PlayHall::remainingTimeText(double(seconds));
}

static CellContent countedContent(const DailyPlayState& state, bool isDone) {
    std::string times = lang(textTimesUsed, state.done, state.total);
    return {.first = isDone ? getGrayTxt(times) : getGreenTxt(times), .isDone = isDone};
}

static CellContent arenaContent(const DailyPlayState& state) {
    // A total of 0 must not count as done, although 0 of 0 would pass the comparison.
    CellContent content = countedContent(state, state.total > 0 && state.done >= state.total);
    // While the countdown runs, the second line shows it, in red if the player is blocked. Once a
    // time that was set has run out and tries remain, the line tells how many more may be bought
    // instead.
    if (auto left = timeLeftOf(state)) {
        content.second = state.isBlocked ? getRedTxt(lang(textPause, *left)) : getGreenTxt(lang(textPause, *left));
    } else if (state.until && state.done < state.total) {
        content.second = richLang(textMayBuy, state.more);
    }
    return content;
}

static CellContent questContent(const DailyPlayState& state) {
    CellContent content = countedContent(state, state.done >= state.total);
    // A finished count hides the countdown, even if time is left.
    if (auto left = timeLeftOf(state); left && !content.isDone)
        content.second = getGreenTxt(lang(textFinishesIn, *left));
    return content;
}

static CellContent escortContent(const DailyPlayState& state) {
    bool isDone = state.done >= state.total;
    // After the last escort the count is left out and only the done mark remains. The cart's
    // arrival is still shown, because the last cart may be under way.
    CellContent content = isDone ? CellContent{.isDone = true} : countedContent(state, isDone);
    if (auto left = timeLeftOf(state)) content.second = richLang(textCartArrivesIn, *left);
    return content;
}

static CellContent hoursContent(const ActivityRow& row) {
    return {.first = getBlueTxt(row.open_notetime), .isLit = false};
}

static CellContent scheduledContent(const ActivityRow& row, const DailyPlayState& state) {
    bool isMaze = row.id == ACTIVITY_ID::MAZE1;
    CellContent content = hoursContent(row);
    // Later assignments win: the hours from the state replace those of the table, and the text for
    // a running activity replaces both.
    if (!state.hours.empty()) content.first = getBlueTxt(state.hours);
    if (state.isRunning) content.first = isMaze ? getGreenTxt(lang(textUnderWay)) : getBlueTxt(lang(textUnderWay));
    // Multiple experience never lights its cell, even while it runs.
    content.isLit = state.isRunning && row.id != ACTIVITY_ID::MULTIPLE_EXP_ONHOOK;
    // A completed activity carries the done mark only while it runs. The maze keeps the mark
    // outside its hours too.
    content.isDone = state.isCompleted && (state.isRunning || isMaze);
    return content;
}

static CellContent contentOf(const ActivityRow& row, const DailyPlayState& state) {
    switch (row.id) {
    case ACTIVITY_ID::ARENA: return arenaContent(state);
    case ACTIVITY_ID::TASK: return questContent(state);
    case ACTIVITY_ID::CONVOY1: return escortContent(state);
    case ACTIVITY_ID::MIJIN: return {.first = richLang(textFreeRefreshes, state.more)};
    default: return scheduledContent(row, state);
    }
}

// ---- the page

// The missing condition, in red.
static std::optional<Markup> whyLocked(int activity) {
    // This activity is never locked here, whatever DailyPlay::whyNotOpen() would answer.
    if (activity == ACTIVITY_ID::MULTIPLE_EXP_ONHOOK) return {};
    if (auto refusal = DailyPlay::whyNotOpen(activity)) return getRedTxt(*refusal);
    return {};
}

static void showState(DailyCell& cell) {
    const ActivityRow& row = *cell.row;
    std::optional<Markup> refusal = whyLocked(row.id);
    // A locked activity is not asked for its state. Its content is then that of hoursContent(),
    // whose first line gives way to the refusal, so the second line stays empty.
    std::optional<DailyPlayState> state = refusal ? std::nullopt : dailyPlays().stateOf(row.id);
    CellContent content = state ? contentOf(row, *state) : hoursContent(row);
    if (refusal) content.first = *refusal;
    int multiple = DailyPlay::awardMultipleOf(row.id);

    cell.desc1->setString(content.first);
    cell.desc2->setString(content.second);
    cell.openFlag->setVisible(content.isLit);
    cell.completeFlag->setVisible(content.isDone);
    cell.red->setVisible(state && state->isRed);
    // Only multiples of 2 and 4 have a picture. With any other value the flag is hidden, and the
    // frame set below does not show.
    cell.doubleFlag->setVisible(multiple == 2 || multiple == 4);
    cell.doubleFlag->setSpriteFrameByName(multiple == 4 ? "qk.img.fourfold" : "qk.img.double");
    cell.locked->setVisible(refusal.has_value());
    cell.sysIcon->shader(refusal ? Shader::SHADER_TYPE_GRAY : "");
}

static void enterActivity(const DailyCell& cell) {
    // The lock's visibility, set by showState(), doubles as the record of whether the cell may be
    // entered.
    if (cell.locked->isVisible()) return;
    dailyPlays().go(cell.row->id);
}

void DailyPlayUI::onShow() {
    // The list is filled anew on each showing, and the cells of the last one must not be refreshed
    // along with the new ones.
    cells_.clear();
    sysList->setDirectionHorizontal();
    fill(*sysList, DailyPlay::getActivities(), [this](DailyCell& cell, const ActivityRow* const& row, int) {
        // The row must be set first, because showState() and the tap read the activity from it.
        cell.row = row;
        cell.name->setString(row->name_c);
        cell.sysIcon->setSpriteFrameByName("playhallicon_" + std::to_string(row->bg_res_id));
        cell.desc1->setHorizontalAlignment(engine::HAlign::centre);
        cell.desc2->setHorizontalAlignment(engine::HAlign::centre);
        onTap(*cell.self, [&cell] { enterActivity(cell); });
        setHarmless(*cell.self);  // the tap opens a window
        showState(cell);
        cells_.push_back(cell.self.get());
    }, {.columns = 2});

    listen<Event::DailyPlayRedUpdate, Event::ActivityDataRefresh, Event::PlayerDataUpdate>(&DailyPlayUI::refresh);
    every(1, [this] { refresh(); });
    after(0.1, [this] { pointForGuide(); });
}

void DailyPlayUI::refresh() {
    for (const WeakRef<Control>& cell : cells_) {
        // A cell that no longer exists is skipped, since cells_ does not keep the controls alive.
        if (cell) showState(rowOf<DailyCell>(*cell.get()));
    }
}

// The guide's next step is the arena's cell. Without that cell, the guide ends.
void DailyPlayUI::pointForGuide() {
    GuideInfo& guide = guideInfo();
    if (!guide.checkInGuide(GUIDE_ID::PLAYHALL_GUIDE, 1)) return;
    for (const WeakRef<Control>& cell : cells_) {
        bool isArena = cell && rowOf<DailyCell>(*cell.get()).row->id == ACTIVITY_ID::ARENA;
        // An arena cell without a state counts as missing, so the guide ends in that case as well.
        if (isArena && dailyPlays().stateOf(ACTIVITY_ID::ARENA)) {
            return GuideInterface::doGuide(cell.get(), GUIDE_ID::PLAYHALL_GUIDE, 2);
        }
    }
    guide.setCurGuideStep();
    GuideInterface::continueRunTask();
}
