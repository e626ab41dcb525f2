/*
 * Shows the state of the hunt in the corner: mice left, paid hits and catches, the time to the end
 * and to the next wave. onShow asks the server for fresh numbers and draws the kept ones
 * meanwhile; each UpdateCatchMiceInfo then calls refresh. A timer calls refreshTimes every second,
 * which also opens the big countdown shortly before a wave.
 */
#include "modules/catchMice/ui/CatchMiceTraceUI.h"

#include "config/ActivityRow.h"
#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/utils/SharedTexts.h"
#include "modules/catchMice/CatchMiceInterface.h"
#include "modules/dup/Dup.h"
#include "modules/guide/GuideOverlays.h"
#include "modules/item/Tips.h"
#include "modules/master/Master.h"
#include "modules/playHall/PlayHallDefine.h"

static constexpr int textMiceLeft = 89302, textNextWave = 89303, textFull = 89308, textWaveComes = 89314;
static constexpr int textHint = 89307, textTimeLeft = 6304, textHowToPlay = 70179, textRules = 82118;
static constexpr Color belowMaxColor{114, 255, 76}, atMaxColor{249, 160, 32};
static constexpr float hintSeconds = 5;

static const MiceNumbers& mice() { return kept<CatchMiceInfo>().numbers; }

void CatchMiceTraceUI::build() {
    CornerPanel::build();
    titleTxt->setString(conf::activity_all().at(ACTIVITY_ID::CATCH_MICE1).name_c);
    timeTxt->setString("");
    ruleBtn->onClick = [this] { showHelp(lang(textHowToPlay), lang(textRules), ruleBtn.get(), {45, 0}); };
}

void CatchMiceTraceUI::onShow() {
    network().sendMsg(CS_MOUSE_INFO{});
    listen<Event::UpdateCatchMiceInfo>(&CatchMiceTraceUI::refresh);
    refresh();
    every(1, [this] { refreshTimes(); });
    if (!kept<MiceHint>().isShown && CatchMiceInterface::isMoreToCatch()) {
        // The flag lives in the kept data and not in the panel, so showing the panel again during
        // the same hunt doesn't repeat the hint.
        kept<MiceHint>().isShown = true;
        GuideInterface::showWordTips(hintSeconds, 0, textHint);
    }
}

void CatchMiceTraceUI::onHide() {
    // Tips opened from the rule button or an item would otherwise stay on the screen without their
    // panel.
    uiManager().closeUI(Screen::InfoTipsUI);
    uiManager().closeUI(Screen::ItemTipUI);
}

static void showAwardCount(Label& label, int count, int max) {
    bool isFull = count >= max;
    label.setString(fmt::format("{}/{}{}", count, max, isFull ? lang(textFull) : ""));
    label.setColor(isFull ? atMaxColor : belowMaxColor);
}

void CatchMiceTraceUI::refresh() {
    const SceneRow* map = conf::scene().find(master().getCurMapId());
    icon1->setIcon(mice().attackAwardId);
    icon2->setIcon(mice().dieAwardId);
    // A limit of 0 means that the server hasn't answered yet, and "0/0" would look like a full
    // count.
    bool hasNumbers = mice().attackMaxCnt > 0;
    for (Label* count : {numTxt.get(), tips1Txt.get(), tips2Txt.get()}) count->setVisible(hasNumbers);
    numTxt->setString(lang(textMiceLeft, map ? map->name : "", mice().left));
    showAwardCount(*tips1Txt, mice().attackCnt, mice().attackMaxCnt);
    showAwardCount(*tips2Txt, mice().dieCnt, mice().dieMaxCnt);
    refreshTimes();
}

void CatchMiceTraceUI::refreshTimes() {
    std::int64_t now = gameClock().getServerTime().seconds;
    std::int64_t toEnd = mice().overTime - now, toWave = mice().nextTime - now;
    if (mice().overTime > 0)
        timeTxt->setString(toEnd > 0 ? lang(textTimeLeft, Time::getHMSByTime(double(toEnd)))
                                     : lang(texts::activityOver));
    // A wave due at or after the end isn't announced. While overTime is 0 the end is unknown, and
    // a known wave counts as coming.
    bool isMoreToCome = mice().nextTime > 0 && (mice().overTime <= 0 || mice().nextTime < mice().overTime);
    if (!isMoreToCome) return nextTimeTxt->setString("");
    // The wave is due but its message hasn't come, so the last text stays instead of a negative
    // time.
    if (toWave < 0) return;
    nextTimeTxt->setString(lang(textNextWave, Time::getMSByTime(double(toWave))));
    // If the player is in a window, the countdown opens when he closes it.
    bool isAlmostDue =
        toWave > 0 && toWave <= CatchMiceDefine::WAVE_CUTDOWN_TIME && CatchMiceInterface::isMoreToCatch();
    // This runs every second, so an open countdown must not be opened again. One that opens late
    // gets the seconds that remain, such as 4 instead of 10.
    bool isFree = !uiManager().isInAWindow() && !uiManager().isUIOpened(Screen::DupCDUI);
    if (isAlmostDue && isFree) createCDUIInWorld(textWaveComes, int(toWave), CatchMiceInterface::isMoreToCatch);
}
