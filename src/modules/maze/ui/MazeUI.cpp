/*
 * Presents the activity, its times, rules and awards, and lets the player enter. The texts are set
 * once per show, while updateBtnState() runs again on each event that may change whether he can
 * enter or has an award to claim.
 */
#include "modules/maze/ui/MazeUI.h"

#include "core/frames/Painting.h"
#include "core/ui/Effects.h"
#include "core/utils/SharedTexts.h"
#include "modules/playHall/PlayHall.h"
#include "platform/formats/Paths.h"

static constexpr int lightAround = 34032;

void MazeUI::build() {
    Painting::createIn(*panBg)->showPicture(paths::mapView(mazeMap, "paths"));
    enter->onClick = [] { MazeInterface::reqEnterMaze(); };
    rankAward->onClick = [] { uiManager().openUI(Screen::MazeRankUI); };
}

void MazeUI::onShow() {
    constexpr int textTimes = 56702, textRules = 6103, textHow = 6352;
    const ActivityRow& row = MazeInterface::activityRow();
    txtOpenTimeTitle->setString(lang(textTimes));
    txtOpenTime->setString(row.open_notetime);
    txtDesTitle->setString(lang(textRules) + "：");
    rtDes->setString(lang(textHow));
    txtOpenLv->setString(lang(texts::level, row.join_level));
    txtOpenDate->setString(row.open_note);
    showIn({grid1.get(), grid2.get(), grid3.get(), grid4.get()}, row.award_item);
    // Passing and claiming arrive by different events, and so does the activity's opening or end;
    // one handler serves them all.
    listen<Event::MazeRankRefresh, Event::MazeAwardTaken, Event::ActivityDataRefresh>(&MazeUI::updateBtnState);
    updateBtnState();
}

void MazeUI::updateBtnState() {
    constexpr int textPassedAlready = 6369, textNotYet = 100072;
    bool isOpen = MazeInterface::checkMazeOpen(), hasPassed = MazeInterface::checkPassMaze();
    bool mayEnter = isOpen && !hasPassed;
    // The reasons go from general to particular: a closed activity comes first; in an open one,
    // textPassedAlready needs the ranking to have arrived, and until then the answer is
    // textNotYet.
    int whyNot = !isOpen ? texts::activityNotOpen : mazeInfo().rankHaveInit ? textPassedAlready : textNotYet;
    // A disabled button still reacts to a tap by telling the reason.
    if (mayEnter) enable(*enter);
    else disable(*enter, [whyNot] { refuse(whyNot); });
    showBtnEffect(*enter, lightAround, mayEnter);
    commonUI().setRedDot(*rankAward, MazeInterface::hasAward());
}
