/*
 * Fills the tower's panel from two directions: the refresh event brings the server's data into
 * refreshTrace, and a timer calls showTimes each second. build sets the fixed texts and the
 * buttons once, while onShow runs on the entry and again on other layers. Whether a new layer is
 * announced depends on isEntry_ and shownLayer_, which outlast a single refresh, and on
 * takeNewLayer.
 */
#include "modules/swordCompare/ui/SwordCompareBattleUI.h"

#include "config/TowerRow.h"
#include "core/dialogs/LeaveQuestion.h"
#include "core/dialogs/PlayerMenuUI.h"
#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "core/ui/Rt.h"
#include "core/utils/Common.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/item/Award.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/swordCompare/SwordCompareInfo.h"
#include "platform/base/Change.h"
#include "platform/engine/Action.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/define/BattleDefine.h"

static constexpr int textScore = 130355, textGradeAt = 100290, textLayer = 100513, textKillsLead = 130789;
static constexpr int textToNextLayer = 130783, textHolder = 130784, textNextChest = 130785;
static constexpr int textTowerLeave = 56723;
static constexpr float towerCellScale = 0.77f;
static constexpr int largeCountdownSeconds = 10;

// An end that has passed gives 0 and no negative time.
static int secondsUntil(ServerTime end) { return std::max(0, int(end - gameClock().getServerTime())); }

void SwordCompareBattleUI::build() {
    TracePanel::build();
    txtScoreTitle->setString(lang(textScore));
    request1->setString(lang(textKillsLead));
    request2->setString(lang(textToNextLayer));
    txtKeepNameTitle->setString(lang(textHolder));
    txtRefreshTimeTitle->setString(lang(textNextChest));
    // Both stay hidden until showNewLayer and showTimes need them.
    newLayerTip->setVisible(false);
    treasureCountDown->setVisible(false);
    btnHelp->onClick = [this] { PlayHall::openBattleFieldDescUI(ACTIVITY_ID::SWORD_COMPARE, btnHelp.get()); };
    btnGift->onClick = [] {
        // Previews the next layer: on layer 3 it asks for 4. On the top layer there is no next
        // one, so the top layer itself is shown.
        uiManager().openUI(Screen::SwordCompareAwardUI,
                           std::min(swordCompareInfo().getCurLayer() + 1, SwordCompareDefine::MAX_LAYER));
    };
    btnExit->onClick = [] { askToLeave(); };
    txtKeepName->on<Event::RichClick>([this](const Event::RichClick& click) { showMenuOfHolder(click.p); });
}

void SwordCompareBattleUI::onShow(bool isEntry) {
    // Must be set before refreshTrace, which reads it to keep the entry from being announced as a
    // climb, and then clears it.
    isEntry_ = isEntry;
    listen<Event::SwordCompareRefresh>([this](auto&) { refreshTrace(); });
    // The event and the timer come only later, so the panel is filled once by hand.
    refreshTrace();
    showTimes();
    every(1, [this] { showTimes(); });
    if (isEntry) onHook().startHookByCondition();  // on other layers auto-fight stays as it was
}

// The preview of awards is opened from this panel and mustn't stay behind without it.
void SwordCompareBattleUI::onHide() { uiManager().closeUI(Screen::SwordCompareAwardUI); }

// ---- data from the server

void SwordCompareBattleUI::refreshTrace() {
    const SC_PVPPT_PERSON_INFO& own = swordCompareInfo().person();
    bool isOnTop = own.curLayer == SwordCompareDefine::MAX_LAYER;
    // Layer 0 is shown as layer 1.
    txtTitle->setString(lang(textLayer, std::max(1, own.curLayer)));
    txtScore->setString(std::to_string(own.score));
    progressInfo->setVisible(!isOnTop);
    maxLayerInfo->setVisible(isOnTop);
    // A limit of 0 would divide by zero, so the text stays empty and the bar stands at 0. With 3
    // of 4 kills the text is "3/4" and the bar is at 75.
    bool isTold = own.limitKillNum > 0;
    txtProgressNum->setString(isTold ? std::to_string(own.killNum) + "/" + std::to_string(own.limitKillNum) : "");
    progress->setPercent(isTold ? 100.0 * own.killNum / own.limitKillNum : 0);
    showGrade();

    const SC_PVPPT_TOP_INFO& top = swordCompareInfo().top();
    std::string holder = Common::stripServerName(top.curOwnerPlayerName);
    // The id decides whether somebody holds the top, not the name. A holder is written as a link,
    // which showMenuOfHolder serves; "nobody" is plain text.
    bool isHeld = top.curOwnerPlayerId != PlayerId::None;
    txtKeepName->setString(isHeld ? rt::link(0, "", holder) : rt::plain(lang(texts::nobody)));

    // Ordinary refreshes end here. Until a new layer is taken, isEntry_ keeps its value for a
    // later refresh.
    if (!swordCompareInfo().takeNewLayer()) return;
    // Called outside the condition below, because it also has to record the layer on an entry.
    // Behind "!isEntry_ &&" it would be skipped then, and shownLayer_ would stay outdated.
    bool hasChanged = changeTo(shownLayer_, own.curLayer);  // unchanged after a lost connection
    if (!isEntry_ && hasChanged) showNewLayer(own.curLayer);
    isEntry_ = false;
    Panel* battlefieldSkills = uiManager().getOpenedUI(Screen::WarSkillUI);
    // Shown below the last layer of the table only: with n rows, the skills are visible up to
    // layer n - 1 and hidden on layer n.
    if (battlefieldSkills) battlefieldSkills->setVisible(own.curLayer < std::ssize(conf::jzhs_ceng_award().rows()));
}

void SwordCompareBattleUI::showGrade() {
    const std::vector<TowerGradeRow>& rows = conf::jzhs_jifen_award().rows();
    const SC_PVPPT_PERSON_INFO& own = swordCompareInfo().person();
    // Grades count from 1 and rows from 0. Grade 0 is raised to 1 and takes the first row; a grade
    // beyond the table takes the last. The table must have at least one row, both for the clamp
    // and for back() below.
    const TowerGradeRow& row = rows[std::size_t(std::clamp(own.scoreGrade, 1, int(rows.size())) - 1)];
    txtScoreAward->setString(lang(textGradeAt, row.score));
    // The mark appears once the score reaches the last grade, after which there is nothing more to
    // earn here.
    imgGet->setVisible(own.score >= rows.back().score);
    Awards awards = doubled(row.award_items, OperateActivity::bHadDoubleInfo(AreaDefine::PVPPT));
    showIn(cells(), awards, towerCellScale);
}

// ---- time

void SwordCompareBattleUI::showTimes() {
    std::optional<ServerTime> end = playHallInfo().getTime(ACTIVITY_ID::SWORD_COMPARE);
    txtTime->setString(Time::getMSByTime(end ? secondsUntil(*end) : 0));
    // The chest belongs to the top layer. Hiding the countdown here also removes it when the
    // player falls from the top in its last seconds.
    if (swordCompareInfo().getCurLayer() != SwordCompareDefine::MAX_LAYER) return treasureCountDown->setVisible(false);
    int left = secondsUntil(ServerTime{swordCompareInfo().top().refreshTime});
    txtRefreshTime->setString(Time::getMSByTime(left));
    // Visible from 10 down to 1: with 11 seconds left it is still hidden, and at 0 it goes away.
    treasureCountDown->setVisible(left > 0 && left <= largeCountdownSeconds);
    if (treasureCountDown->isVisible()) showCountDown(left);
}

void SwordCompareBattleUI::showCountDown(int seconds) {
    using namespace engine;
    // The animation takes 0.3 + 0.5 + 0.2 = 1 second, as long as the timer's step, so the last one
    // may still be running and would fight over the scale.
    txtCountDown->stopAllActions();
    txtCountDown->setString(std::to_string(seconds));
    txtCountDown->setScale(0);
    txtCountDown->runAction(sequence(eased(Ease::backOut, scaleTo(0.3f, 1)), delay(0.5f), scaleTo(0.2f, 0)));
}

void SwordCompareBattleUI::showNewLayer(int layer) {
    using namespace engine;
    txtNum->setString(std::to_string(layer));
    // A tip from the layer before may still be running, and its final hide would take away the new
    // one. The whole sequence lasts 1.3 seconds.
    newLayerTip->stopAllActions();
    newLayerTip->setVisible(true);
    newLayerTip->setScale(3.5f);
    newLayerTip->runAction(sequence(scaleTo(0.2f, 0.8f), scaleTo(0.1f, 1), delay(1), engine::hide()));
}

// ---- the panel's buttons

void SwordCompareBattleUI::showMenuOfHolder(Vec2 at) {
    const SC_PVPPT_TOP_INFO& top = swordCompareInfo().top();
    // There is no menu for oneself.
    if (top.curOwnerPlayerId == master().attributes().playerId) return;
    showPlayerMenyUI({.at = at,
                      .playerId = top.curOwnerPlayerId,
                      .playerName = top.curOwnerPlayerName,
                      .btnList = {PlayerMenu::CheckInfo, PlayerMenu::PrivateChat}});
}

// The question stays open when the player climbs, though the panel is opened again.
void SwordCompareBattleUI::askToLeave() {
    // The question depends on the type of the map, which stays the same from layer to layer, and
    // not on this panel or the layer.
    auto isInTower = [] { return sceneProxy().getCurMapType() == BattleDefine::MAP_TYPE_BUEL_HUASHAN; };
    showTips(windowInFront, {.text = lang(textTowerLeave),
                             .validWhileSame = isInTower,
                             .title = lang(texts::hint),
                             .key = "ExitSwordCompare",
                             .confirm = [] { network().sendMsg(CS_PVPPT_EXIT{}); },
                             .yes = lang(texts::confirm),
                             .no = lang(texts::cancel),
                             .tag = leaveQuestion});
}
