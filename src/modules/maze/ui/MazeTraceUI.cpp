/*
 * Keeps the panel beside a running race up to date: time left, own progress and the order of the
 * runners. onShow empties it and then calls refresh() each second, which copies from mazeInfo()
 * and opens the closing countdown when time runs short. The buttons lead to the map, the ranking
 * and the way out.
 */
#include "modules/maze/ui/MazeTraceUI.h"

#include "core/dialogs/LeaveQuestion.h"
#include "core/utils/Common.h"
#include "core/utils/SharedTexts.h"
#include "modules/attackCity/ExitCountdown.h"

void MazeTraceUI::build() {
    TracePanel::build();
    exit->onClick = [this] { askToLeave(); };
    help->onClick = [] { uiManager().openUI(Screen::MazeDesUI, mazeInfo().stageId); };
    rank->onClick = [] { uiManager().openUI(Screen::MazeRankUI); };
}

// A player who leaves must start at the first ledge again, so he is asked. At the goal he isn't.
void MazeTraceUI::askToLeave() {
    constexpr int textReallyLeave = 50142003, arrived = 100;
    // Relies on the percentage being exactly 100 at the goal and lower everywhere else.
    if (mazeInfo().percent == arrived) return MazeInterface::reqExitMaze();
    showTips(scope(), {.text = lang(textReallyLeave),
                       .title = lang(texts::hint),
                       .key = "ExitMaze",
                       .confirm = MazeInterface::reqExitMaze,
                       .tag = leaveQuestion});
}

void MazeTraceUI::onShow() {
    txttime->setString("");
    txtFinishDegree->setString("");
    // Has to be cleared along with the list: if it still equalled rankData, refresh() would return
    // early and leave the list empty.
    shown_.clear();
    ranklist->clearAllItems();
    slide(true, Motion::none);
    refresh();
    every(1, [this] { refresh(); });
}

void MazeTraceUI::refresh() {
    constexpr int warningSeconds = 10, textSeconds = 6353;
    const MazeInfo& info = mazeInfo();
    if (info.rankData.empty()) return;  // before the race's first packet, only the activity's end is known
    std::int64_t left = MazeInterface::getRemainTime();
    txttime->setString(Time::getMSByTime(double(left)));
    // Runs each second, so it must check that the countdown isn't open already. A finished player
    // with his result on screen has a countdown there and needs no second one.
    if (left >= 1 && left <= warningSeconds && !uiManager().isUIOpened(Screen::AttackCityCDUI) &&
        !uiManager().isUIOpened(Screen::MazeAccountUI))
        uiManager().openUI(Screen::AttackCityCDUI);

    txtFinishDegree->setString(std::to_string(info.percent) + "%");
    // Refills the rows only if a runner's data has changed; the time and the percentage above are
    // updated regardless.
    if (shown_ == info.rankData) return;
    shown_ = info.rankData;
    struct Runner : Bound {
        Child<Label> txtrank{this, "txtrank"}, txtname{this, "txtname"}, txtdamage{this, "txtdamage"};
    };
    fill(*ranklist, shown_, [](Runner& row, const MazeRunner& runner, int place) {
        row.txtrank->setString(place);
        row.txtname->setString(Common::stripServerName(runner.playerName));
        // A runner still under way shows his percentage, one who has arrived shows his seconds.
        row.txtdamage->setString(runner.result == 0 ? std::to_string(runner.persents) + "%"
                                                    : lang(textSeconds, runner.result));
    }, {.jumpToTop = false});
}
