/*
 * Fills the carnival's poster and the preview of a day that hasn't come yet. The poster keeps one
 * chosen day, which decides the highlighted banner, the figure and the task list; task states are
 * read afresh from carnivalInfo() on each redraw. A claim only sends a request and notes the
 * task's id. When Happy7DayRefresh arrives, the noted tasks that are now taken show their awards,
 * and then the bar, banners and list are redrawn. A timer updates the remaining time and closes
 * the poster after the last day.
 */
#include "modules/carnival/ui/Happy7DayUI.h"

#include "core/dialogs/ValidWhileSame.h"
#include "core/ui/Badges.h"
#include "core/ui/Fill.h"
#include "core/ui/Helpers.h"
#include "core/ui/Motions.h"
#include "core/ui/RichText.h"
#include "core/utils/SharedTexts.h"
#include "modules/carnival/Carnival.h"
#include "modules/item/GainWays.h"
#include "modules/item/ui/ClaimRow.h"
#include "modules/master/Master.h"
#include "modules/mount/MountDefine.h"
#include "modules/mount/ui/LineModel.h"

static constexpr int textDay = 131215, textIsOver = 89103, textDaysLeft = 71651, textDuration = 13127;
static constexpr int cellsInALine = 4;
static constexpr float lineSeconds = 1.1f, figureScale = 0.88f;
static constexpr float secondsApart = 0.1f;  // delay between two banners or tasks, which appear one by one

// ---- the figure

void DayFigure::show(int day) {
    constexpr int textGoal = 50111019;
    // Choosing the same day again keeps the model that is already there. Days start at 1, so the 0
    // set by clear() never matches and the next call builds the figure.
    if (shownDay_ == day) return;
    shownDay_ = day;
    const CarnivalDayRow& row = conf::open_seven_day_show().at(day);
    auto line = MountType(row.line);
    const MountKind& kind = MountDefine::kindOf(line);
    model->removeAllChildren();
    // The table holds big steps, while the look is found by the finer step, hence the conversion.
    ResultEffect look = LineModel::lookOf(line, MountDefine::getStepByBigStep(row.big_step));
    Ref<LineModel> figure = model->add(create<LineModel>("7DayModel", look));
    // Multiplies the figure's own scale instead of replacing it, so differences between models
    // remain: 1.5 becomes 1.32.
    figure->setScale(figureScale * figure->getScale());
    figure->setPosition(model->bottomInner());
    // The big step is padded to two digits: type 3 at big step 5 gives "mountname02_3_05".
    imgName->setSpriteFrameByName(fmt::format("mountname02_{}_{:02}", kind.oldType, row.big_step));
    imgName->setFrameSize();
    imgName->moveToSkinCenter();
    lblDay->setString(lang(textDay, day));
    lblGoal->setString(lang(textGoal, lang(kind.lineName), row.big_step));
}

void DayFigure::clear() {
    model->removeAllChildren();
    // Without this reset, show() would return early for the same day and leave the emptied model
    // blank.
    shownDay_ = 0;
}

// ---- the poster

namespace {

// The parts of one banner. The path "." binds the cell itself, which carries the red dot.
struct DayBanner : Bound {
    Child<Control> all{this, "."};
    Child<Image> cloth{this, "banner"}, imgModle{this, "imgModle"};
    Child<Label> lblDay{this, "lblDay"};
    Child<DisplayObject> imgGot{this, "imgGot"};
};

}

struct Happy7DayUI::Task : ClaimRow {
    Task() : ClaimRow({.flies = false}) {}  // showAwards() lets the items fly
    Child<RichText> rtTitle{this, "rtTitle"};
    Child<Button> btnGo{this, "goto"};
};

void Happy7DayUI::build() {
    // Keeps the day within the table: 0 open days choose day 1, and 9 choose the last day.
    day_ = std::clamp(master().getOpenDays(), 1, carnivalDays);
    figure_.bind(*mainShow, "mainShow");
    // Starts empty so that showProgress() has a way to run when the window appears.
    pbLine->setPercent(0);
}

void Happy7DayUI::onShow() {
    isOver_ = false;
    listen<Event::Happy7DayRefresh>(&Happy7DayUI::refresh);
    showDays();
    for (int day = 1; day <= carnivalDays; ++day) {
        actItemShowWithDelay_FadeTo(*dayList->getChild("day" + std::to_string(day)), day, secondsApart, 0);
    }
    showTasks({.step = secondsApart});
    figure_.show(day_);
    showProgress();
    showTime();
    every(1, [this] { showTime(); });
}

void Happy7DayUI::onHide() {
    figure_.clear();
    badges().refresh("happy7day");
}

// Runs when the server's task states have changed. The list keeps its scroll position, since the
// player may be in the middle of claiming several rows.
void Happy7DayUI::refresh() {
    showWhatWasTaken();
    showProgress();
    showDays();
    showTasks({.jumpToTop = false});
}

// The predicate also shows the awards, so each id is shown once and dropped in the same pass. With
// 1 and 2 requested and only 1 taken so far, 1 is shown now and 2 waits for a later refresh.
void Happy7DayUI::showWhatWasTaken() {
    std::erase_if(requested_, [](int id) {
        bool isTaken = carnivalInfo().task(id).state == TaskGot;
        if (isTaken) showAwards({.awards = CarnivalInfo::awardsOf(conf::open_seven_day().at(id))});
        return isTaken;
    });
}

void Happy7DayUI::showProgress() {
    int today = std::clamp(master().getOpenDays(), 1, carnivalDays);
    // The bar spans the gaps between the banners, one fewer than the days: with seven days, day 1
    // gives 0, day 4 gives 50 and day 7 gives 100. The 100.0 keeps the division from being done in
    // integers.
    pbLine->progressTo(lineSeconds, 100.0 * (today - 1) / (carnivalDays - 1));
}

void Happy7DayUI::showDays() {
    for (int day = 1; day <= carnivalDays; ++day) {
        DisplayObject& cell = *dayList->getChild("day" + std::to_string(day));
        DayBanner& banner = rowOf<DayBanner>(cell);
        CarnivalState state = carnivalInfo().stateOfDay(day);
        bool hasCome = day <= master().getOpenDays();
        banner.imgModle->setSpriteFrameByName(conf::open_seven_day_show().at(day).picture);
        banner.lblDay->setString(lang(textDay, day));
        banner.imgGot->setVisible(state == TaskGot);
        // The chosen day takes precedence; the other two pictures tell days that have come from
        // those still ahead.
        banner.cloth->setSpriteFrameByName(day == day_ ? "ui/carnival/bannerchosen.png"
                                           : hasCome   ? "ui/carnival/banner.png"
                                                       : "ui/carnival/bannerdusk.png");
        // A future day's tasks may already be fulfilled, but they can't be claimed yet, so they
        // give no red dot.
        commonUI().setRedDot(*banner.all, hasCome && state == TaskGet);
        onTap(cell, [this, day] { chooseDay(day); });
    }
}

void Happy7DayUI::chooseDay(int day) {
    // A future day never becomes day_, so the poster behind the preview stays as it was.
    if (day > master().getOpenDays()) {
        uiManager().openUI(Screen::Happy7DayAwardPreviewUI, day);
        return;
    }
    if (day_ == day) return;
    day_ = day;
    showDays();
    showTasks({});
    figure_.show(day);
}

// ---- tasks

static std::string describe(const CarnivalRow& row, const CarnivalTask& task) {
    const char* colour = task.state == TaskDoing ? "<font color='#ff6a5a'>" : "<font color='#63e271'>";
    const char* end = "</font>";
    // Growth tasks are stored and counted in steps, but their text speaks of big steps, so both
    // the goal and the present value are converted.
    auto step = [](std::int64_t value) { return MountDefine::getBigStepByStep(int(value)); };
    if (row.isGrowthLineTask())
        return lang(row.desc, step(row.task_value), colour, step(task.value), step(row.task_value), end);
    switch (row.task_type) {
    // Shown as 0 or 1 from the state; the raw value isn't used. In each case the order of the
    // arguments has to fit the placeholders in the row's text.
    case OPEN_SEVEN_DAY_PASS_DUP: return lang(row.desc, colour, task.state == TaskDoing ? 0 : 1, end);
    case OPEN_SEVEN_DAY_1V1_RANK: return lang(row.desc, row.task_value, colour, task.value, end);
    case OPEN_SEVEN_DAY_STONE:
        return lang(row.desc, row.task_value, row.task_args, colour, task.value, row.task_value, end);
    default: return lang(row.desc, row.task_value, colour, task.value, row.task_value, end);
    }
}

static Claim claimOf(CarnivalState state) {
    return state == TaskGet ? Claim::ready : state == TaskGot ? Claim::taken : Claim::notYet;
}

static void markLimited(const ClaimRow& row, const Awards& awards) {
    std::vector<ItemGrid*> cells = row.cells();
    for (std::size_t i = 0; i < std::min(cells.size(), awards.size()); ++i) {
        // The empty text matters too: it clears a mark that an earlier award may have left on the
        // cell. Cells and awards are paired by position, up to the shorter of the two.
        cells[i]->setRightTopLabel(awards[i].validTime > 0 ? lang(texts::limited) : "");
    }
}

void Happy7DayUI::showTasks(FillOptions options) {
    std::vector<ClaimOffer> offers;
    for (const CarnivalRow* row : CarnivalInfo::tasksOf(day_)) {
        // Copies the id, because the button is tapped long after this loop has ended.
        auto take = [this, id = row->id] {
            // Noted before the request is sent, so that the refresh brought by the answer finds
            // it.
            requested_.insert(id);
            network().sendMsg(CS_OPEN_SEVEN_DAY_AWARDS{id});
        };
        offers.push_back({.id = row->id,
                          .claim = claimOf(carnivalInfo().task(row->id).state),
                          .awards = CarnivalInfo::awardsOf(*row),
                          .take = take,
                          .go = [way = row->connect] {
            if (way != 0) gainWays().goFrom(nullptr, way);
        }});
    }
    fill<Task>(*tbTaskList, readyFirst(std::move(offers)), [](Task& task, const ClaimOffer& offer, int) {
        // Looked up by id, because sorting has separated the rows' positions from the order of
        // tasksOf().
        const CarnivalRow& row = conf::open_seven_day().at(offer.id);
        task.show(offer);
        task.rtTitle->setString(describe(row, carnivalInfo().task(offer.id)));
        task.btnGo->setString(lang(row.btnDesc));
        markLimited(task, row.awards);
    }, std::move(options));
}

void Happy7DayUI::showTime() {
    int daysLeft = carnivalDays - master().getOpenDays();
    if (daysLeft < 0) {
        // The timer ticks on until the window has closed; the flag keeps the message and the
        // delayed closing from being repeated.
        if (isOver_) return;
        isOver_ = true;
        say(textIsOver);
        after(0.5, [this] {
            uiManager().closeUI(Screen::Happy7DayAwardPreviewUI);
            closeUI();
        });
        return;
    }
    ServerTime now = gameClock().getServerTime();
    // Seconds until the next day begins. With 11107 left, the lines below give 3 hours, 5 minutes
    // and 7 seconds.
    std::int64_t leftToday = Time::onDay(now, 0, 1) - now;
    std::int64_t hours = leftToday / 3600, minutes = leftToday / 60 % 60, seconds = leftToday % 60;
    // Exactly at the change of day a full 24 hours are left. They count as one more day, and hours
    // % 24 then shows 0.
    daysLeft += int(hours / 24);
    rtTime->setString(daysLeft > 0 ? lang(textDaysLeft, daysLeft, hours % 24, minutes, seconds)
                                   : lang(textDuration, hours, minutes, seconds));
}

// ---- a future day

namespace {

struct AwardCell : Bound {
    Child<ItemGrid> grid{this, "."};
};

}

void Happy7DayAwardPreviewUI::build() { figure_.bind(*left, "left"); }

void Happy7DayAwardPreviewUI::onShow(int day) {
    // The poster opens this window only for days still ahead, so the condition starts out true and
    // flips when the day arrives.
    closeOnceChanged(*this, [day] { return day > master().getOpenDays(); });
    lblDay->setString(lang(textDay, day));
    figure_.show(day);
    fill(*tbList, CarnivalInfo::awardsOfDay(day), [](AwardCell& cell, const Award& award, int) {
        cell.grid->show(award);
    }, {.fade = 0.5f, .step = 0.1f, .columns = cellsInALine, .cell = "grid"});
}
