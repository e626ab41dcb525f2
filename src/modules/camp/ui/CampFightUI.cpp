/*
 * Keeps the battlefield panel in step with CampInfo, the stage table and the server clock.
 * onShow() clears what the last visit left, subscribes to events and starts a one-second timer.
 * From then on updateUI() redraws the scores when new data arrives, and showTimes() keeps the
 * countdowns running. Both call showBoss(), because the boss's text depends on data and time
 * alike. The buttons send requests, open help or steer the player through the scene.
 */
#include "modules/camp/ui/CampFightUI.h"

#include "config/CampRow.h"
#include "config/SystemParamRow.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/dialogs/LeaveQuestion.h"
#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/camp/Camp.h"
#include "modules/camp/CampDefine.h"
#include "modules/camp/CampInfo.h"
#include "modules/dup/Dup.h"
#include "modules/item/Award.h"
#include "modules/item/Tips.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textBattlefield = 70525, textBoss = 71005, textHint = 71006, textOwnScore = 71007;
static constexpr int textIsThere = 71009, textBossIsComing = 71010, textStageScore = 100104;
static constexpr int textAskToLeave = 71028;
static constexpr int textClosesSoon = 50110003, warningSeconds = 10;

static constexpr float cellScale = 0.8f, besideTheBoss = 10;

static CampInfo& campInfo() { return kept<CampInfo>(); }

// Not if the player has left the battlefield.
static void openRanking() {
    // Runs as the callback of the request that btnRank sends. Without a stored ranking there is
    // nothing to hand to the window, so it isn't opened.
    if (uiManager().isUIOpened(Screen::CampFightUI) && campInfo().ranking)
        uiManager().openUI(Screen::CampRankUI, *campInfo().ranking);
}

void CampFightUI::build() {
    constexpr int textRank = 71012;
    TracePanel::build();
    txtTitle->setString(lang(textBattlefield));
    txtMonsterName->setString(lang(textBoss));
    txtTips->setString(lang(textHint));
    txtScoreTitle->setString(lang(textOwnScore));
    txtRank->setString(lang(textRank));
    progressBad->setMidpoint({1, 0});
    btnRank->adjustTouchBox(10);
    btnExit->onClick = [this] { askToLeave(); };
    btnRank->onClick = [] { network().sendMsg(CS_TRI_PLAYER_CHART{}, openRanking); };
    btnHelp->onClick = [this] { PlayHall::openBattleFieldDescUI(ACTIVITY_ID::CAMP, btnHelp.get()); };
    monster->onClick = [this] { goToBoss(); };
}

void CampFightUI::onShow() {
    gains_.clear();
    hasWarnedOfEnd_ = false;
    // An empty stage differs from every number, so the updateUI() below draws the awards even if
    // the stage is the same as on the last visit.
    shownStage_.reset();
    listen<Event::CampInfoRefresh>(&CampFightUI::updateUI);
    listen<Event::PlayerDataUpdate>(&CampFightUI::showGroupIcon);
    // Double awards can begin or end while the stage stays the same, and updateUI() would then
    // skip the awards.
    listen<Event::OperateActivityDoubleUpdate>(&CampFightUI::showStage);
    showGroupIcon();
    updateUI();
    showTimes();
    every(1, [this] { showTimes(); });
    startOnHook();
}

void CampFightUI::onHide() {
    uiManager().closeUI(Screen::CampRankUI);
    uiManager().closeUI(Screen::InfoTipsUI);
    uiManager().closeUI(Screen::ItemTipUI);
}

// ---- data from the server

void CampFightUI::updateUI() {
    using namespace CampDefine;
    const CampInfo& info = campInfo();
    std::int64_t good = info.scoreOf(CAMP_ZHENG), bad = info.scoreOf(CAMP_MO), sum = good + bad;
    // The bars share 100 percent: scores of 30 and 10 give 75 and 25. While nobody has scored, 50
    // avoids a division by zero and draws equal halves.
    double share = sum > 0 ? 100.0 * double(good) / double(sum) : 50;
    txtGoodScore->setString(std::to_string(good));
    txtBadScore->setString(std::to_string(bad));
    progressGood->setPercent(share);
    progressBad->setPercent(100 - share);
    txtScore->setString(std::to_string(info.score));
    if (shownStage_ != info.stage.value_or(1)) showStage();
    showBoss();
}

void CampFightUI::showStage() {
    const std::vector<CampStageRow>& rows = conf::bf_tri_task_award_config().rows();
    shownStage_ = campInfo().stage.value_or(1);
    const CampStageRow* next = conf::bf_tri_task_award_config().find(*shownStage_);
    // A stage without a row is taken as the end of the table: the last row stays on show, greyed
    // and marked as received. The table must therefore have at least one row.
    const CampStageRow& row = next ? *next : rows.back();
    imgGetAward->setVisible(!next);
    txtScoreAward->setString(lang(textStageScore, row.score));
    Awards awards = doubled(row.award_items, OperateActivity::bHadDoubleInfo(AreaDefine::TRIPARTITE));
    for (ItemGrid* cell : showIn(cells(), awards, cellScale)) cell->shader(next ? "" : Shader::SHADER_TYPE_GRAY);
}

void CampFightUI::showBoss() {
    const CampInfo& info = campInfo();
    monster->setState(info.isExist ? Button::UI_BUTTON_NORMAL : Button::UI_BUTTON_DISABLE);
    if (!info.isBossKnown) return txtState->setString("");
    if (info.isExist) return txtState->setString(lang(textIsThere));
    // A missing time becomes -1 and so shares the text of a time already past. With an appearance
    // at 1000 and a clock at 940, the player sees the time for 60 seconds.
    double left = info.bossAppearsAt ? double(*info.bossAppearsAt - gameClock().getServerTime()) : -1;
    txtState->setString(left < 0 ? lang(textBossIsComing) : Time::getMSByTime(left));
}

void CampFightUI::showGroupIcon() {
    using namespace CampDefine;
    std::int64_t own = master().attributes().camp;
    // A camp of 0 or 1 means no icon; the sprite chosen below is then not seen.
    part->setVisible(own > 1);
    part->setSpriteFrameByName(own == CAMP_ZHENG ? ICON_ZHENG_BIG : ICON_MO_BIG);
}

void CampFightUI::showTimes() {
    showBoss();
    std::optional<ServerTime> end = playHallInfo().getTime(ACTIVITY_ID::CAMP);
    if (!end) return txtTime->setString("");
    double left = std::max(0.0, double(*end - gameClock().getServerTime()));
    txtTime->setString(Time::getMSByTime(left));
    // More than ten seconds left arms the warning again, for instance if the end is moved back.
    // From ten seconds down to just above zero, std::exchange lets it pass once, so the timer
    // doesn't repeat it each second.
    if (left > warningSeconds) hasWarnedOfEnd_ = false;
    else if (left > 0 && !std::exchange(hasWarnedOfEnd_, true) && !uiManager().isUIOpened(Screen::DupCDUI))
        createCDUI(textClosesSoon, int(left), [] { return playHallInfo().getTime(ACTIVITY_ID::CAMP); });
}

// ---- the panel's buttons

void CampFightUI::startOnHook() { onHook().startOnHook(0, {{ObjectType::Monster}, {ObjectType::Player}}); }

void CampFightUI::goToBoss() {
    using namespace CampDefine;
    auto fight = [this] {
        ActorId boss = sceneProxy().getRoleIdByTemplateId(CAMP_BOSS_ID);
        if (boss != ActorId::None) sceneProxy().setPlayerTargetId(boss);
        startOnHook();
    };
    // With no boss to walk to, the player starts fighting where he stands.
    if (!campInfo().isExist) return fight();
    Vec2 boss{float(conf::systemParam(paramBossX)), float(conf::systemParam(paramBossY))};
    // A boss at (100, 200) gives the goal (110, 210). The walk can outlast the panel and fight()
    // uses this, so the weak reference is checked on arrival.
    sceneProxy().playerMoveTo({}, boss + Vec2{besideTheBoss, besideTheBoss},
                              {.fly = false, .onArrive = [fight, screen = WeakRef<CampFightUI>(this)] {
        if (screen && uiManager().isUIOpened(Screen::CampFightUI)) fight();
    }});
}

void CampFightUI::askToLeave() {
    // Nothing is sent until the player confirms; the message to leave then goes out before the one
    // for the award.
    showTips(scope(),
             {.text = lang(textAskToLeave), .title = lang(texts::hint), .key = "closeCampFight", .confirm = [] {
        network().sendMsg(CS_TRI_LEAVE{});
        network().sendMsg(CS_TRI_FIN_AWARD{});
    }, .yes = lang(texts::confirm), .no = lang(texts::cancel), .tag = leaveQuestion});
}
