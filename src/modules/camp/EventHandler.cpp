/*
 * Connects the client to the choice of a faction and to the battlefield. Messages about a running
 * battle are stored in the kept CampInfo first, and then an event or a direct call brings the open
 * windows up to date. The feature at the end registers the handlers, the screens and the
 * battlefield's enter and leave hooks. Entering opens the fight panel; leaving closes it and
 * empties CampInfo. The offers to choose a faction go through openCampJoinUI, which decides
 * whether the window opens.
 */
#include "config/FunctionOpenRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/dialogs/LeaveQuestion.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/camp/Camp.h"
#include "modules/camp/CampDefine.h"
#include "modules/camp/CampInfo.h"
#include "modules/camp/ui/CampFightUI.h"
#include "modules/camp/ui/CampJoinUI.h"
#include "modules/camp/ui/CampRankUI.h"
#include "modules/camp/ui/CampResultUI.h"
#include "modules/camp/ui/CampUI.h"
#include "modules/funcOpen/Gate.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/GainWays.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/playHall/Battlefields.h"
#include "modules/playHall/PlayHall.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/task/TaskInfo.h"
#include "protocol/CampProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/Pursuits.h"

// ---- factions

void Camp::openCampJoinUI() {
    const PlayerData& own = master().attributes();
    const FunctionOpenRow& row = conf::function_open().at(CAMP_JOIN);
    // Without a current main task there is nothing to compare with open_task, and the window stays
    // closed.
    std::optional<int> task = taskInfo().getCurMainTaskId();
    // A unionId of 0 means no faction yet. Tasks are compared by number: an open_task of 500 is
    // met by 500 and 612, but not by 499.
    if (own.unionId == 0 && task && row.open_level <= own.level && row.open_task <= *task)
        uiManager().openUI(Screen::CampJoinUI);
}

// Offers the choice once the player is back on a common map, with no window open and no boss fight.
static void offerChoice() {
    // A failed test only postpones the offer, because the hud's timer calls this function again.
    bool isFree = uiManager().foreground() == Foreground::world && !GuideInterface::isSomebodySpeaking();
    bool isInTheOpen = sceneProxy().getCurMapType() <= BattleDefine::MAP_TYPE_NORMAL;
    if (isFree && isInTheOpen && popUps().fight() != Fight::battle) Camp::openCampJoinUI();
}

static void onSCSelectCamp(const SC_SELECT_CAMP& answer) {
    // A refusal raises no event, so listeners hear of a successful choice only.
    if (answer.result == Refused::no) eventBus().dispatch(Event::CampJoinScuess{answer.faction});
}

// ---- the battlefield

static SC_TRI_PLAYER_CHART exampleChart() {
    using namespace CampDefine;
    // Ordered by points like a real ranking. The last value is the group of the player who looks
    // at it.
    return {{{PlayerId(1), "云中客", 460, CAMP_ZHENG},
             {PlayerId(2), "青衣剑", 380, CAMP_MO},
             {PlayerId(3), "流云山庄少庄主", 215, CAMP_ZHENG}},
            CAMP_MO};
}

// Null while the panel is closed, so callers test it before use.
static CampFightUI* fightPanel() { return uiManager().opened<CampFightUI>(); }

void Camp::openEnterUI() { uiManager().openUI(Screen::CampWindowUI); }

static void onBagAddUnit(const Event::BagAddUnit& gain) {
    // BF_TRI is the source that the server's score() names when it grants a stage's award.
    if (gain.source == BagSource::BF_TRI && !gain.unitList.empty() && fightPanel()) fightPanel()->onFlyToBag();
}

static void onSCTriGroupScoreChart(const SC_TRI_GROUP_SCORE_CHART& chart) {
    // Replaces the whole list, as the server sends the totals of both groups each time.
    kept<CampInfo>().groups = chart.list;
    eventBus().dispatch(Event::CampInfoRefresh{});
}

static void onSCTriPlayerInfo(const SC_TRI_PLAYER_INFO& own) {
    CampInfo& info = kept<CampInfo>();
    info.score = own.score;
    info.stage = own.stage;
    eventBus().dispatch(Event::CampInfoRefresh{});
    // The gain is a step and not a total: the message sent on entering leaves it out, later ones
    // carry the points just earned.
    if (fightPanel()) fightPanel()->addGain(own.gain);
}

static void onSCBossTime(const SC_BOSS_TIME& boss) {
    constexpr float tipSeconds = 5;
    CampInfo& info = kept<CampInfo>();
    // Tells "nothing heard yet" from "no boss now", since isExist is false in both cases.
    info.isBossKnown = true;
    info.isExist = boss.state != 0;
    // Cleared first, so that no old time remains when the boss is there or no wait was sent.
    info.bossAppearsAt.reset();
    // The wait becomes a point in server time, which stays right however late a window reads it:
    // 60 seconds received at 1000 give 1060.
    if (!info.isExist && boss.seconds > 0) info.bossAppearsAt = gameClock().getServerTime() + boss.seconds;
    // A player who enters while the boss is there sees this as well, because the server sends the
    // boss's time on entering too.
    if (info.isExist) GuideInterface::showWordTips(tipSeconds, 0, CampDefine::TEXT_BOSS_TIPS);
    eventBus().dispatch(Event::CampInfoRefresh{});
}

static void onSCTriPlayerChart(const SC_TRI_PLAYER_CHART& chart) {
    kept<CampInfo>().ranking = chart;
    if (auto* shown = uiManager().opened<CampRankUI>()) shown->onShow(chart);
}

static void onSCTriFinResult(const SC_TRI_FIN_RESULT& end) {
    // Once the result is there, the question whether to leave has nothing left to decide.
    closeTips(leaveQuestion);
    // A further result doesn't disturb the one being read.
    if (!uiManager().isUIOpened(Screen::CampResultUI)) uiManager().openUI(Screen::CampResultUI, end.result);
}

static void onCampEntered() {
    constexpr float tipSeconds = 5;
    uiManager().openUI(Screen::CampFightUI);
    sceneProxy().playerUpdateTitle();
    GuideInterface::showWordTips(tipSeconds, 0, CampDefine::TEXT_ENTER_TIPS);
}

static void onCampLeft() {
    uiManager().closeUI(Screen::CampFightUI);
    sceneProxy().playerUpdateTitle();
    // The next battle must not begin with this one's scores, ranking or boss time.
    kept<CampInfo>() = {};
}

// A player who has a faction already isn't asked, and his quests go on.
static void onGuideWantsWindow(const Event::GuideWantsWindow& guide) {
    if (guide.guideId != GUIDE_ID::CAMP_JOIN) return;
    Camp::openCampJoinUI();
    // openCampJoinUI returns nothing, so the open window is the only sign that it agreed.
    if (!uiManager().isUIOpened(Screen::CampJoinUI)) GuideInterface::giveUp();
}

static void onBattleuiLoadComp(const Event::BATTLEUI_LOADJ_COMP&) { Camp::openCampJoinUI(); }

static const Feature camp("camp", [](Client& client) {
    pursuits().addInterruption([] { return uiManager().isUIOpened(Screen::CampJoinUI); });
    client.hear(onGuideWantsWindow);
    client.hear(onBattleuiLoadComp);
    client.on(onSCSelectCamp);
    hud().every(2, offerChoice);
    client.on(onSCTriGroupScoreChart);
    client.on(onSCTriPlayerInfo);
    client.on(onSCBossTime);
    client.on(onSCTriPlayerChart);
    client.on(onSCTriFinResult);
    client.network.ignore("SC_TRI_ROOM_INDEX");
    client.network.ignore("SC_TRI_GROUP_TOP");
    client.hear(onBagAddUnit);
    UIManager& screens = client.uiManager;
    screens.add<CampJoinUI>(
        Screen::CampJoinUI,
        {.foreground = Foreground::presentation, .isFullScreen = true, .canNotCloseByKeyEsc = true});
    screens.add<CampWindowUI>(Screen::CampWindowUI, {.layout = WindowUI::layout});
    screens.add<CampFightUI>(Screen::CampFightUI, Battlefields::panel);
    screens.add<CampRankUI>(Screen::CampRankUI, {}, exampleChart());
    screens.add<CampResultUI>(Screen::CampResultUI, {.foreground = Foreground::presentation},
                              {CAMP_WON, 2, 9, 180, 200, {{"云中客"}, {"青衣剑"}, {"流云山庄少庄主"}}});
    popUps().addToFights(Screen::CampFightUI);
    popUps().add(Screen::CampResultUI, Turn::award);  // titles earned in the battle are shown after the result
    battlefields().add({.map = BattleDefine::MAP_TYPE_CROSS_MUL_PVP,
                        .activity = ACTIVITY_ID::CAMP,
                        .enter = onCampEntered,
                        .leave = onCampLeft,
                        .hasRules = true,
                        .hidesPkMode = true});
    activities().add({ACTIVITY_ID::CAMP}, {.go = Camp::openEnterUI});
    gainWays().add(95, [](int) {
        // If the gate refuses, the window isn't opened and the link reports failure.
        return Gate().func(CAMP).entry(ENTRY_PLAY_CROSS_MUL_PVP).checkOrSay() &&
               uiManager().openUI(Screen::CampWindowUI);
    });
});
