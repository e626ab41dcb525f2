/*
 * Connects the war of the factions to the rest of the client. Answers from the server are stored
 * in unionInfo() and mostly announced by an event, so windows and badges read the state from there
 * instead of from the messages. The functions of the namespace Union check whether a window may
 * open or a request may go out, and say why not. The Feature at the end registers handlers,
 * windows, badges, maps and buttons, and without an entry there a handler is never called.
 */
#include "config/ActivityRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/frames/TabFrame.h"
#include "core/managers/BringToFront.h"
#include "core/scene/MainScene.h"
#include "core/ui/Badges.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/camp/Camp.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/Gate.h"
#include "modules/item/GainWays.h"
#include "modules/master/EscortState.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/miniMap/MiniMapInterface.h"
#include "modules/playHall/Battlefields.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/union/UnionDefine.h"
#include "modules/union/UnionInfo.h"
#include "modules/union/ui/CallButtons.h"
#include "modules/union/ui/UnionBattleTrackUI.h"
#include "modules/union/ui/UnionBattleUI.h"
#include "modules/union/ui/UnionCallUI.h"
#include "modules/union/ui/UnionCards.h"
#include "modules/union/ui/UnionDeadUI.h"
#include "modules/union/ui/UnionMapUI.h"
#include "modules/union/ui/UnionMilitaryRankUI.h"
#include "modules/union/ui/UnionResultUI.h"
#include "modules/union/ui/UnionTaskUI.h"
#include "modules/union/ui/UnionUI.h"
#include "platform/engine/Action.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/define/ScreenDefine.h"
#include "qkgame/model/util/MapTypeUtil.h"

using namespace Union;

// ---- opening windows, and requests

bool Union::isUnionBattleOpen() { return Gate().func(UNION).entry(ENTRY_UNION_BATTLE, 10936).checkOrSay(); }

// The text that says why the player can't answer that call to arms; 0: he can
static int whyNotAnswer(std::int64_t callId) {
    // The checks run in order and the first that fails gives the text, so a player with several
    // obstacles hears of one only.
    constexpr int textOwnCall = 134075, textCallIsOver = 134111, textLevelTooLow = 134112, textNotInTheWar = 134113,
                  textNotOpen = 134114, textEscorting = 134115;
    const GvgCall* call = unionInfo().getCallByCallId(callId);
    if (call && call->callerId == master().attributes().playerId) return textOwnCall;
    // A call that is no longer in the list counts as over, just like one whose time has passed.
    if (!call || call->time <= gameClock().getServerTime()) return textCallIsOver;
    const ActivityRow* row = conf::activity_all().find(ACTIVITY_ID::UNION_BATTLE);
    // Without a row for the activity there is no level to demand, so this check is passed.
    if (row && master().attributes().level < row->join_level) return textLevelTooLow;
    if (!MapTypeUtil::isInUnionBattleMap()) return textNotInTheWar;
    if (!playHallInfo().hasBegun(ACTIVITY_ID::UNION_BATTLE)) return textNotOpen;
    return EscortState::inConvoying() ? textEscorting : 0;
}

void Union::reqEnterUnionBattle(GvgEntry type, std::int64_t callId) {
    constexpr int textNoFaction = 100912;
    bool hasFaction = master().attributes().unionId != UNION_NONE;
    // callId matters only when a call is answered, and then whyNotAnswer decides. For the other
    // ways in, having a faction is the sole condition.
    int refusal = type == GvgEntry::call ? whyNotAnswer(callId) : hasFaction ? 0 : textNoFaction;
    if (!hasFaction) Camp::openCampJoinUI();
    if (refusal != 0) refuse(refusal);
    else network().sendMsg(CS_GVG_APPLY_ENTER{type, callId});
}

// Sends one request for each ranking. The answers arrive separately and go through
// onSCGvgScoreRank.
void Union::requestScoreRanks() {
    for (GvgRanking type : {GvgRanking::today, GvgRanking::week, GvgRanking::lastWeek})
        network().sendMsg(CS_GVG_SCORE_RANK{type});
}

void Union::reqQuitUnionBattle() { network().sendMsg(CS_GVG_LEAVE_MAP{}); }

void Union::openHelp(HelpPage page, DisplayObject* anchor) {
    // The anchor is passed as a weak reference, so the help window doesn't keep a button alive
    // whose own window has closed.
    uiManager().openUI(Screen::UnionBattleHelpUI, page, WeakRef(anchor));
}

bool Union::openUnionUI(std::string_view page) {
    if (!isUnionBattleOpen()) return false;
    uiManager().closeSilently(Screen::UnionRankHallUI);  // it hides the tabs of the window below
    // An open window is brought forward and merely turned to the page. A new one gets its own copy
    // of the page's name, since the view may not outlast this call.
    if (bringToFront(Screen::UnionUI)) uiManager().opened<UnionUI>()->selectUI(page);
    else uiManager().openUI(Screen::UnionUI, std::string(page));
    // Callers such as the gain ways registered below pass this result on.
    return true;
}

// Outside the war's maps this is silent. Only inside them does isUnionBattleOpen get to say that
// the war is closed.
static bool isInOpenWarOrSay() { return MapTypeUtil::isInUnionBattleMap() && isUnionBattleOpen(); }

void Union::openCallUI() {
    if (isInOpenWarOrSay()) uiManager().openUI(Screen::UnionCallUI);
}

void Union::openCallAnswerUI() {
    constexpr int textNobodyCalls = 134076;
    // Off the war's maps nothing happens at all. On them, an empty list of calls is reported
    // before a closed war is.
    if (!MapTypeUtil::isInUnionBattleMap()) return;
    if (unionInfo().getCallListExpectMyCall().empty()) return refuse(textNobodyCalls);
    if (isUnionBattleOpen()) uiManager().openUI(Screen::UnionCallAnswerUI);
}

void Union::openBossAwardUI(int bossTid) {
    if (isInOpenWarOrSay()) uiManager().openUI(Screen::UnionBossAwardUI, bossTid);
}

void Union::openCityAwardUI(int sceneId) {
    if (isInOpenWarOrSay()) uiManager().openUI(Screen::UnionCityAwardUI, sceneId);
}

// ---- data from the server

static void onSCGvgSeizeInfo(const SC_GVG_SEIZE_INFO& land) { unionInfo().setGvgSeizeInfo(land); }
static void onSCGvgMainCamp(const SC_GVG_MAIN_CAMP& owners) { unionInfo().setUnionSceneMainInfo(owners.list); }
static void onSCGvgAtkBossInfo(const SC_GVG_ATK_BOSS_INFO& attacks) { unionInfo().setBossAttackList(attacks.list); }

static void onSCGvgBossInfo(const SC_GVG_BOSS_INFO& boss) {
    // Stored before the event goes out, so that listeners already read the new boss when they
    // refresh.
    unionInfo().unionSceneBossInfo = boss;
    eventBus().dispatch(Event::UnionSceneBossRefresh{});
    unionInfo().refreshMonsterInfoInMiniMap();
}

static void onSCGvgFlagInfo(const SC_GVG_FLAG_INFO& flags) {
    // The list replaces the former one as a whole. As with the boss, it is stored first, then
    // announced, and the mini map follows.
    unionInfo().flagInfoList = flags.list;
    eventBus().dispatch(Event::UnionSceneFlagMapRefresh{});
    unionInfo().refreshMonsterInfoInMiniMap();
}

static void onSCGvgPlayerInfo(const SC_GVG_PLAYER_INFO& own) {
    unionInfo().unionPlayerInfo = own;
    eventBus().dispatch(Event::UnionPlayerInfoRefresh{});
}

static void onSCGvgScoreInfo(const SC_GVG_SCORE_INFO& scores) {
    unionInfo().scoreInfo = scores;
    eventBus().dispatch(Event::UnionScoreInfoRefresh{});
}

static void onSCGvgScoreRank(const SC_GVG_SCORE_RANK& ranking) { unionInfo().setRankList(ranking); }
static void onSCGvgUnionJobs(const SC_GVG_UNION_JOBS& jobs) { unionInfo().setUnionJobs(jobs); }
static void onSCGvgCallUpList(const SC_GVG_CALL_UP_LIST& calls) { unionInfo().setCallListInfo(calls.list); }
static void onSCGvgAddCallUp(const SC_GVG_ADD_CALL_UP& added) { unionInfo().addCall(added.call); }

// Two events, because different places listen: the badges registered in addBadges hear
// UnionRefreshTaskRed but not the other one.
static void updateAwardDots() {
    eventBus().dispatch(Event::UpdateFrameSmallRedDot{});
    eventBus().dispatch(Event::UnionRefreshTaskRed{});
}

// For messages that bring whole lists, which the task panel has to show anew. The handlers for
// updates call updateAwardDots alone.
static void tellNewTasks() {
    eventBus().dispatch(Event::UnionTaskPanelRefresh{});
    updateAwardDots();
}

static void onSCGvgAwardPanel(const SC_GVG_AWARD_PANEL& panel) {
    UnionInfo& info = unionInfo();
    info.setPersonlTaskArr(panel.personalTasks);
    info.setCampTaskArr(panel.campTasks);
    info.setRankAward(panel.ranknum, panel.rewardstate);
    info.setScoreAwards(panel.integral, panel.statearr);
    // Announced once, after tasks, rank award and score awards are all stored, so the dots are
    // judged by the complete panel.
    tellNewTasks();
}

static void onSCGvgTaskInit(const SC_GVG_TASK_INIT& tasks) {
    unionInfo().setPersonlTaskArr(tasks.list);
    tellNewTasks();
}

static void onSCGvgUnionTaskInit(const SC_GVG_UNION_TASK_INIT& tasks) {
    unionInfo().setCampTaskArr(tasks.list);
    tellNewTasks();
}

static void onSCGvgTaskUpdate(const SC_GVG_TASK_UPDATE& changed) {
    // Changes single tasks in the list that onSCGvgTaskInit or onSCGvgAwardPanel has set, and
    // doesn't replace it.
    unionInfo().updatePersonlTaskArr(changed.list);
    updateAwardDots();
}

static void onSCGvgUnionTaskUpdate(const SC_GVG_UNION_TASK_UPDATE& changed) {
    unionInfo().updateCampTaskArr(changed.list);
    updateAwardDots();
}

static void onSCGvgRankAward(const SC_GVG_RANK_AWARD& award) {
    // Sets the same rank award as the panel's message does, so both must pass on the same two
    // values.
    unionInfo().setRankAward(award.ranknum, award.rewardstate);
    updateAwardDots();
}

static void onSCGvgScoreUpdate(const SC_GVG_SCORE_UPDATE& score) {
    unionInfo().setScoreAwards(score.integral, score.statearr);
    updateAwardDots();
}

// The result goes straight to its window and isn't kept in unionInfo().
static void onSCGvgResult(const SC_GVG_RESULT& result) { uiManager().openUI(Screen::UnionResultUI, result); }

static void onSCMilitaryRankInfo(const SC_MILITARY_RANK_INFO& rank) {
    unionInfo().militaryLv = rank.militaryLv;
    unionInfo().curMilitaryFight = rank.curMilitaryFight;
    unionInfo().nextMilitaryFight = rank.nextMilitaryFight;
    eventBus().dispatch(Event::UnionMilitaryDataRefresh{});
}

static void onSCMilitaryUpgradeResult(const SC_MILITARY_UPGRADE_RESULT& answer) {
    constexpr int textLacksPrestige = 134066, textFailed = 134034;
    // Anything but a promotion ends here with a text and no event. Lacking prestige has its own
    // text, and other codes share the general one.
    if (answer.code != answer.promoted)
        return refuse(answer.code == answer.lacksPrestige ? textLacksPrestige : textFailed);
    // Hands the new rank and both fight values to the listeners. unionInfo() isn't changed here.
    eventBus().dispatch(Event::UnionMilitaryUpgrade{{.militaryLv = answer.militaryLv,
                                                     .talent = answer.talent,
                                                     .fight = answer.fight,
                                                     .lastFight = answer.lastFight}});
}

static void onSCTalentPanel(const SC_TALENT_PANEL& panel) {
    // The panel brings the full list, so talents that are missing from it must not survive from
    // before.
    unionInfo().talentList.clear();
    for (const GvgTalent& talent : panel.list) unionInfo().talentList[talent.id] = talent.grade;
    eventBus().dispatch(Event::UnionTalentRefresh{});
}

static void onSCTalentUpgrade(const SC_TALENT_UPGRADE& answer) {
    using Answer = SC_TALENT_UPGRADE;
    // Codes that aren't in this table, learnt among them, show no text.
    static constexpr std::pair<Answer::Code, int> refusals[] = {{Answer::isFull, 134116},
                                                                {Answer::hasNoPoint, 134118},
                                                                {Answer::lacksOneBefore, 134117},
                                                                {Answer::hasSpentTooLittle, 134119}};
    // The grade is taken over only on success. After a refusal the stored one stays as it was.
    if (answer.code == Answer::learnt) unionInfo().talentList[answer.id] = answer.grade;
    for (auto [code, text] : refusals) {
        if (code == answer.code) refuse(text);
    }
    // Sent after a refusal too, so listeners have to look at the code before they celebrate.
    eventBus().dispatch(Event::UnionTalentUpgrade{answer.id, answer.grade, answer.code});
}

// ---- events

static void askForLandAndTalents(const Event::EnterGameEnd&) {
    network().sendMsg(CS_TALENT_PANEL{});
    network().sendMsg(CS_GVG_SEIZE_INFO{});
    network().sendMsg(CS_GVG_CALL_UP_LIST{});
    // The offices are asked for by faction, so both sides take two requests.
    for (int faction : {UNION_JUSTIC, UNION_EVIL}) network().sendMsg(CS_GVG_UNION_JOBS{faction});
}

// A new faction has other cities and tasks.
static void followFaction(const Event::PlayerDataUpdate& update) {
    // The event also reports changes of other player data. Without this test, each of them would
    // send both requests again.
    if (!update.changed(&PlayerData::unionId)) return;
    network().sendMsg(CS_GVG_SEIZE_INFO{});
    network().sendMsg(CS_GVG_AWARD_PANEL{});
}

// Puts a fresh state in place of the old one, so that nothing of this war shows after the next
// login.
static void forgetWar(const Event::BackLogin&) { unionInfo() = {}; }

// ---- the war's maps

static UnionBattleTrackUI* warPanel() { return uiManager().opened<UnionBattleTrackUI>(); }

// Gives nullptr while the war's panel is closed, so callers must be ready for that.
DisplayObject* Union::taskButton() { return warPanel() ? warPanel()->taskButton() : nullptr; }

// The counterpart of leaveWar: what is hidden and opened here must be shown and closed there. Both
// are registered for the war's maps at the end.
static void enterWar() {
    BattleUIInterface::hideLayMid();
    uiManager().openUI(Screen::UnionBattleTrackUI);
}

static void leaveWar() {
    BattleUIInterface::showLayMid();
    uiManager().closeUI(Screen::UnionBattleTrackUI);
}

static void closeBeforeTheWar(const Event::MapChangeBegin& change) {
    // Done when the change begins, so that the window doesn't stay open over the war's map.
    if (MapTypeUtil::isUnionBattle(change.mapType)) uiManager().closeUI(Screen::UnionUI);
}

static void onNewMap(const Event::MapChange& change) {
    unionInfo().forgetCity();
    // Goes out on arrival at any map outside the war, whether or not the player comes from there.
    if (!MapTypeUtil::isUnionBattle(change.mapType)) reqQuitUnionBattle();
}

static void leaveClosedWar(const Event::ClosedEntryUpdate&) {
    // The event concerns closed entries in general. It matters here only if the war's entry is
    // among them and the open panel shows that the player is in the war.
    if (!master().isClosedEntry(ENTRY_UNION_BATTLE) || !warPanel()) return;
    say(LANG_FUNC_NOT_OPEN);
    reqQuitUnionBattle();
}

// The text crosses the screen from right to left, and pauses beside the award for the city.
static void celebrateCity(const Event::UnionSeizeSuccess&) {
    using namespace engine;
    constexpr float belowTheTop = 132, fromTheMiddle = 265, size = 0.7f, moveSeconds = 0.5f, pauseSeconds = 1.5f;
    Control& layer = mainScene().uiLayer();
    // The name marks a celebration that is still running. A city taken meanwhile gets none of its
    // own, and removeSelf at the end clears the way for the next.
    if (layer.getChild("seizeSuccess")) return;
    Ref<Image> words = layer.add(Image::createWithFrame("seizeSuccess", "qk.type.union13"));
    words->setAnchorPoint(0.5f, 0.5f);
    words->setScale(size);
    // Half the width puts the centred image just outside the screen. On a stage 1280 wide with an
    // image of 400, it starts at x 1480, pauses at 905 and leaves at -200, which takes 2.5 seconds
    // in all.
    float half = words->getContentSize().width / 2, y = stage().height() - belowTheTop;
    words->setPosition({stage().width() + half, y});
    words->runAction(sequence(moveTo(moveSeconds, {stage().width() / 2 + fromTheMiddle, y}), delay(pauseSeconds),
                              moveTo(moveSeconds, {-half, y}), removeSelf()));
}

static Ref<Control> createLandMap() {
    // The mini map receives this panel directly instead of through uiManager(), so the layout is
    // loaded here and show is called by hand.
    Ref<UnionMapUI> land = create<UnionMapUI>(loadLayout(std::string("ui/") + UnionMapUI::layout));
    land->setName("land");
    land->setContentSize(UnionMapUI::size);
    land->addMap();
    // The panel handed to the function is the one created above, so the cast to UnionMapUI holds.
    land->show({}, [](Panel& panel, const std::any&) { static_cast<UnionMapUI&>(panel).onShow(); });
    return land;
}

static void refreshScoreRanks() {
    // Runs every ten seconds, so it doesn't use isUnionBattleOpen, which would say its text again
    // each time while the war is closed.
    if (FuncOpen::checkFuncOpenWithoutClose(UNION, ENTRY_UNION_BATTLE)) requestScoreRanks();
}

// The values after an entry correspond to what openUI hands to that window: openBossAwardUI passes
// an int, for example, and UnionBossAwardUI is added with one. Change both together.
static void addScreens(UIManager& screens) {
    // Entries shared by several windows below, so a change here affects both framed windows or
    // both award previews.
    const ScreenEntry frame{.layout = FrameSmallTabUI::layout, .isFullScreen = true},
        preview{.foreground = Foreground::presentation, .layout = "union/UnionAwardPreviewUISkin"};
    screens.add<UnionUI>(Screen::UnionUI, frame, "battle");
    screens.add<UnionRankHallUI>(Screen::UnionRankHallUI, frame, "");
    // This window may stay open while players are sent home after the war.
    screens.add<UnionTaskWindowUI>(Screen::UnionTaskWindowUI, {.layout = WindowUI::layout, .isAnchored = true});
    screens.add<UnionBattleHelpUI>(Screen::UnionBattleHelpUI, {}, UNION_HELP_POS, {});
    screens.add<UnionMilitaryResultUI>(Screen::UnionMilitaryResultUI, {.foreground = Foreground::presentation},
                                       {2, 5, 420, 98600});
    popUps().add(Screen::UnionMilitaryResultUI, Turn::award, 12);
    popUps().addToFights(Screen::UnionBattleTrackUI, Screen::UnionBattleHelpUI, Screen::UnionDeadUI,
                         Screen::UnionResultUI);
    screens.add<UnionResultUI>(Screen::UnionResultUI, {.foreground = Foreground::presentation},
                               {.score = 260,
                                .rank = 3,
                                .weekScore = 1260,
                                .weekRank = 5,
                                .killCnt = 12,
                                .deadCnt = 3,
                                .cityCnt = 5,
                                .unionId = UNION_JUSTIC,
                                .name = "流云山庄少庄主",
                                .hasAward = 1,
                                .dressId = 21010010});
    screens.add<UnionBattleTrackUI>(Screen::UnionBattleTrackUI, Battlefields::panel);
    screens.add<UnionDeadUI>(Screen::UnionDeadUI,
                             {.foreground = Foreground::presentation,
                              .layout = "death/BattleDeadUISkin",
                              .zOrder = BattleDefine::DEATH_Z_ORDER,
                              .canNotCloseByKeyEsc = true},
                             "独孤求败天下");
    screens.add<UnionCallUI>(Screen::UnionCallUI, {.foreground = Foreground::presentation});
    screens.add<UnionCallAnswerUI>(Screen::UnionCallAnswerUI, {.foreground = Foreground::presentation});
    screens.add<UnionBossAttackUI>(Screen::UnionBossAttackUI, {});
    screens.add<UnionBossAwardUI>(Screen::UnionBossAwardUI, preview, 2410202);
    screens.add<UnionCityAwardUI>(Screen::UnionCityAwardUI, preview, 10301);
    screens.add<UnionCityAwardTipUI>(Screen::UnionCityAwardTipUI, {.layout = "union/UnionCityAwardTipsUISkin"},
                                     {10301, 500, 620, 360});
}

// A badge is tied to the events listed with it. If its test comes to depend on further data, the
// event that announces this data has to be added, or the dot goes stale.
static void addBadges() {
    badges().add<Event::UnionRefreshTaskRed, Event::UnionRankListRefresh>("unionTask",
                                                                          [] { return unionInfo().checkTaskRedDot(); });
    badges()
        .add<Event::UnionRefreshTaskRed, Event::UnionRankListRefresh, Event::UnionBattleMapRefresh,
             Event::ActivityDataRefresh>("unionBattle", [] {
        bool isWarOn = playHallInfo().hasBegun(ACTIVITY_ID::UNION_BATTLE);
        // An award for a city counts only while no war is on, but tasks count at any time. The
        // first part is why ActivityDataRefresh is among the events.
        return (!isWarOn && unionInfo().checkHasCitySeizeAward()) || unionInfo().checkTaskRedDot();
    });
    badges().add<Event::UnionMilitaryDataRefresh, Event::PlayerDataUpdate>(
        "military", [] { return unionInfo().checkMilitaryCanUpgrade(); });
    badges().add<Event::PlayerDataUpdate, Event::UnionTalentRefresh, Event::UnionTalentUpgrade>(
        "talent", [] { return unionInfo().canLearnTalent(); });
    // Both badges sit on the same button, so it can be marked for the war's awards as well as for
    // a possible promotion.
    for (const char* badge : {"unionBattle", "military"}) hud().addBadge(FUNCBTNDEFINE::UNION, badge);
    hud().addStronger(StrongerCheck::military, "military");
    hud().addStronger(StrongerCheck::talent, "talent");
}

// The type of a handler's parameter tells which message or event it is for, so no separate key is
// given. Messages from the server are registered with on, events within the client with hear.
static const Feature unionWar("union", [](Client& client) {
    client.on(onSCGvgSeizeInfo);
    client.on(onSCGvgMainCamp);
    client.on(onSCGvgAtkBossInfo);
    client.on(onSCGvgBossInfo);
    client.on(onSCGvgFlagInfo);
    client.on(onSCGvgPlayerInfo);
    client.on(onSCGvgScoreInfo);
    client.on(onSCGvgScoreRank);
    client.on(onSCGvgUnionJobs);
    client.on(onSCGvgCallUpList);
    client.on(onSCGvgAddCallUp);
    client.on(onSCGvgAwardPanel);
    client.on(onSCGvgTaskInit);
    client.on(onSCGvgUnionTaskInit);
    client.on(onSCGvgTaskUpdate);
    client.on(onSCGvgUnionTaskUpdate);
    client.on(onSCGvgRankAward);
    client.on(onSCGvgScoreUpdate);
    client.on(onSCGvgResult);
    client.on(onSCMilitaryRankInfo);
    client.on(onSCMilitaryUpgradeResult);
    client.on(onSCTalentPanel);
    client.on(onSCTalentUpgrade);
    client.hear(askForLandAndTalents);
    client.hear(followFaction);
    client.hear(forgetWar);
    hud().every(1, [] { unionInfo().dropExpired(); });
    // Keeps the rankings current without a window having to ask for them.
    hud().every(10, refreshScoreRanks);
    hud().addPiece<CallButtons>();
    client.hear(closeBeforeTheWar);
    client.hear(onNewMap);
    client.hear(leaveClosedWar);
    client.hear(celebrateCity);
    // The three maps share one activity and the same enter and leave, so the panel works alike on
    // each of them.
    for (auto map : {BattleDefine::MAP_UNION_BATTLE_JUSTICE, BattleDefine::MAP_UNION_BATTLE_EVIL,
                     BattleDefine::MAP_UNION_BATTLE}) {
        battlefields().add({.map = map, .activity = ACTIVITY_ID::UNION_BATTLE, .enter = enterWar, .leave = leaveWar});
    }
    addScreens(client.uiManager);
    addBadges();
    MiniMapInterface::setUnionMap(createLandMap);
    activities().add({ACTIVITY_ID::UNION_BATTLE}, {.go = [] { openUnionUI("battle"); }});
    hud().addButton(FUNCBTNDEFINE::UNION, {.open = [] { openUnionUI(); }});
    // The page names are string literals, so it is enough that the lambda copies the pointer. Way
    // 144, for instance, opens the window on "talent", and its result tells whether the window
    // could be opened.
    for (auto [way, page] : {std::pair(143, "military"), {144, "talent"}, {145, "battle"}})
        gainWays().add(way, [page](int) { return openUnionUI(page); });
});
