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

struct CellNews {
    Markup first = {}, second = {};
    bool isLit = true;  // the activity can be entered now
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
    std::int64_t seconds = state.until - gameClock().getServerTime();
    if (seconds <= 0) return {};
    return PlayHall::remainingTimeText(double(seconds));
}

static CellNews countedNews(const DailyPlayState& state, bool isDone) {
    std::string times = lang(textTimesUsed, state.done, state.total);
    return {.first = isDone ? getGrayTxt(times) : getGreenTxt(times), .isDone = isDone};
}

static CellNews arenaNews(const DailyPlayState& state) {
    CellNews news = countedNews(state, state.total > 0 && state.done >= state.total);
    if (auto left = timeLeftOf(state)) {
        news.second = state.isBlocked ? getRedTxt(lang(textPause, *left)) : getGreenTxt(lang(textPause, *left));
    } else if (state.until && state.done < state.total) {
        news.second = richLang(textMayBuy, state.more);
    }
    return news;
}

static CellNews questNews(const DailyPlayState& state) {
    CellNews news = countedNews(state, state.done >= state.total);
    if (auto left = timeLeftOf(state); left && !news.isDone) news.second = getGreenTxt(lang(textFinishesIn, *left));
    return news;
}

static CellNews escortNews(const DailyPlayState& state) {
    CellNews news = state.done < state.total ? countedNews(state, false) : CellNews{.isDone = true};
    if (auto left = timeLeftOf(state)) news.second = richLang(textCartArrivesIn, *left);
    return news;
}

static CellNews hoursNews(const ActivityRow& row) { return {.first = getBlueTxt(row.open_notetime), .isLit = false}; }

static CellNews scheduledNews(const ActivityRow& row, const DailyPlayState& state) {
    bool isMaze = row.id == ACTIVITY_ID::MAZE1;
    CellNews news = hoursNews(row);
    if (!state.hours.empty()) news.first = getBlueTxt(state.hours);
    if (state.isRunning) news.first = isMaze ? getGreenTxt(lang(textUnderWay)) : getBlueTxt(lang(textUnderWay));
    news.isLit = state.isRunning && row.id != ACTIVITY_ID::MULTIPLE_EXP_ONHOOK;
    news.isDone = state.isCompleted && (state.isRunning || isMaze);
    return news;
}

static CellNews newsOf(const ActivityRow& row, const DailyPlayState& state) {
    switch (row.id) {
    case ACTIVITY_ID::ARENA: return arenaNews(state);
    case ACTIVITY_ID::TASK: return questNews(state);
    case ACTIVITY_ID::CONVOY1: return escortNews(state);
    case ACTIVITY_ID::MIJIN: return {.first = richLang(textFreeRefreshes, state.more)};
    default: return scheduledNews(row, state);
    }
}

// ---- the page

// The missing condition, in red.
static std::optional<Markup> whyLocked(int activity) {
    if (activity == ACTIVITY_ID::MULTIPLE_EXP_ONHOOK) return {};
    if (auto refusal = DailyPlay::whyNotOpen(activity)) return getRedTxt(*refusal);
    return {};
}

static void showState(DailyCell& cell) {
    const ActivityRow& row = *cell.row;
    std::optional<Markup> refusal = whyLocked(row.id);
    std::optional<DailyPlayState> state = refusal ? std::nullopt : dailyPlays().stateOf(row.id);
    CellNews news = state ? newsOf(row, *state) : hoursNews(row);
    if (refusal) news.first = *refusal;
    int multiple = DailyPlay::awardMultipleOf(row.id);

    cell.desc1->setString(news.first);
    cell.desc2->setString(news.second);
    cell.openFlag->setVisible(news.isLit);
    cell.completeFlag->setVisible(news.isDone);
    cell.red->setVisible(state && state->isRed);
    cell.doubleFlag->setVisible(multiple == 2 || multiple == 4);
    cell.doubleFlag->setSpriteFrameByName(multiple == 4 ? "qk.img.fourfold" : "qk.img.double");
    cell.locked->setVisible(refusal.has_value());
    cell.sysIcon->shader(refusal ? Shader::SHADER_TYPE_GRAY : "");
}

static void enterActivity(const DailyCell& cell) {
    if (cell.locked->isVisible()) return;
    dailyPlays().go(cell.row->id);
}

void DailyPlayUI::onShow() {
    cells_.clear();
    sysList->setDirectionHorizontal();
    fill(*sysList, DailyPlay::getActivities(), [this](DailyCell& cell, const ActivityRow* const& row, int) {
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
        if (cell) showState(rowOf<DailyCell>(*cell.get()));
    }
}

// The guide continues in the arena. If the arena has no cell here, the guide ends.
void DailyPlayUI::pointForGuide() {
    GuideInfo& guide = moduleInfo<GuideInfo>();
    if (!guide.checkInGuide(GUIDE_ID::PLAYHALL_GUIDE, 1)) return;
    for (const WeakRef<Control>& cell : cells_) {
        bool isArena = cell && rowOf<DailyCell>(*cell.get()).row->id == ACTIVITY_ID::ARENA;
        if (isArena && dailyPlays().stateOf(ACTIVITY_ID::ARENA)) {
            return GuideInterface::doGuide(cell.get(), GUIDE_ID::PLAYHALL_GUIDE, 2);
        }
    }
    guide.setCurGuideStep();
    GuideInterface::continueRunTask();
}
