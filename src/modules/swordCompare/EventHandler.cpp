/*
 * Turns the server's packets about the tower battle into stored state and windows, and registers
 * the feature with the client. Packets about the player, the top and the score go into
 * swordCompareInfo() first and then raise SwordCompareRefresh, so listeners find the new values
 * there. The result, the ranking and the layer awards are handed to windows instead of being
 * stored. The registration at the end also ties in the screens, the battlefield and the ways that
 * lead to the entry window.
 */
#include "config/TowerRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/dialogs/LeaveQuestion.h"
#include "core/ui/PopUps.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/playHall/Battlefields.h"
#include "modules/playHall/PlayHall.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/swordCompare/SwordCompare.h"
#include "modules/swordCompare/SwordCompareInfo.h"
#include "modules/swordCompare/ui/SwordCompareBattleUI.h"
#include "modules/swordCompare/ui/SwordCompareScreens.h"
#include "modules/swordCompare/ui/SwordCompareUI.h"
#include "protocol/PlayerProtocol.h"

static constexpr float towerTipSeconds = 5;

// Null while the battle's panel isn't open, so each caller tests it.
static SwordCompareBattleUI* towerPanel() { return uiManager().opened<SwordCompareBattleUI>(); }

void SwordCompare::openEnterUI() { uiManager().openUI(Screen::SwordCompareWindowUI); }

bool SwordCompare::fallsBackAtDeath() {
    // A row that names its own layer means that death costs no layer. A layer without a row counts
    // the same.
    const TowerLayerRow* row = conf::jzhs_ceng_award().find(swordCompareInfo().getCurLayer());
    return row && row->jiangceng != row->id;
}

void SwordCompareInfo::updatePvpptScore(const SC_PVPPT_SCORE& own) {
    // Copies only what a score packet carries. The kill limit and the highest layer stay from the
    // last SC_PVPPT_PERSON_INFO, and the mark for a new layer isn't set, so a kill isn't mistaken
    // for an arrival.
    person_.killNum = own.killNum;
    person_.remainLifeCount = own.remainLifeCount;
    person_.score = own.score;
    person_.scoreGrade = own.scoreGrade;
    person_.curLayer = own.curLayer;
}

// ---- packets

static void onSCPvpptPersonInfo(const SC_PVPPT_PERSON_INFO& own) {
    using namespace SwordCompareDefine;
    // The data has to be stored before the event, because the event itself carries none.
    swordCompareInfo().synPvpptPersonInfo(own);
    eventBus().dispatch(Event::SwordCompareRefresh{});
    bool isOnTop = own.curLayer == own.maxLayer;
    GuideInterface::showWordTips(towerTipSeconds, 1, isOnTop ? TEXT_LAYER_MAX_TIPS : TEXT_LAYER_OTHERS_TIPS);
}

static void onSCPvpptTopInfo(const SC_PVPPT_TOP_INFO& top) {
    using namespace SwordCompareDefine;
    swordCompareInfo().synTopLayerInfo(top);
    eventBus().dispatch(Event::SwordCompareRefresh{});
    // The server also sends this packet when the holder stays the same, for example after a chest,
    // and he then sees the hint again.
    if (top.curOwnerPlayerId == master().attributes().playerId)
        GuideInterface::showWordTips(towerTipSeconds, 0, TEXT_GET_CHEST_TIPS);
}

static void onSCPvpptScore(const SC_PVPPT_SCORE& own) {
    // The comparison needs the old grade, so it has to come before updatePvpptScore overwrites it.
    // If 2 is stored and 3 arrives, a grade has been reached.
    bool isGradeReached = own.scoreGrade != swordCompareInfo().person().scoreGrade;
    if (isGradeReached && towerPanel()) towerPanel()->flyAwards();  // before the next grade's awards are shown
    swordCompareInfo().updatePvpptScore(own);
    eventBus().dispatch(Event::SwordCompareRefresh{});
}

static void onSCPvpptResult(const SC_PVPPT_RESULT& end) {
    // A question about leaving has no point once the result is here.
    closeTips(leaveQuestion);
    BattleDefine::MapType map = sceneProxy().getCurMapType();
    // The result is shown only on a normal map or on the tower's own map. On other maps it is
    // dropped.
    if (map == BattleDefine::MAP_TYPE_NORMAL || map == BattleDefine::MAP_TYPE_BUEL_HUASHAN)
        uiManager().openUI(Screen::SwordCompareAccountUI, end.result);
}

// The ranking isn't shown if the player has closed the window that requested it.
static void onSCPvpptLog(const SC_PVPPT_LOG& log) {
    bool isAwaited =
        uiManager().isUIOpened(Screen::SwordCompareWindowUI) || uiManager().isUIOpened(Screen::SwordCompareAccountUI);
    if (isAwaited) uiManager().openUI(Screen::SwordCompareRankUI, log.list);
}

// The pop-up waits while a window is open. Closing it collects all layers' awards so far.
static void onSCPvpptFloorAwardInfo(const SC_PVPPT_FLOOR_AWARD_INFO& floor) {
    constexpr int textLayerAward = 100510;
    Awards units;
    for (const TowerAward& award : floor.list) units.push_back({award.itemId, award.itemNum});
    // The pop-up may be shown long after this handler has returned, so it keeps its own copies of
    // the awards and the title.
    auto show = [units, title = lang(textLayerAward, floor.layer)] {
        if (!towerPanel()) return;  // leaving the tower has paid the awards
        uiManager().openUI(Screen::ItemAwardUI2,
                           {.units = units, .title = title, .flyToBag = true, .closeCallback = [] {
            network().sendMsg(CS_PVPPT_GET_FLOOR_AWARD{});
        }});
    };
    popUps().add({.kind = "towerFloor", .turn = Turn::gain, .inFights = true, .show = show});
}

// ---- entering and leaving

static void enterTower() { uiManager().openUI(Screen::SwordCompareBattleUI, !battlefields().isNextMap()); }

static void leaveTower() { uiManager().closeUI(Screen::SwordCompareBattleUI); }

// As a static object this is set up at program start, and the function receives the client to
// register with.
static const Feature swordCompare("swordCompare", [](Client& client) {
    client.on(onSCPvpptPersonInfo);
    client.on(onSCPvpptTopInfo);
    client.on(onSCPvpptScore);
    client.on(onSCPvpptResult);
    client.on(onSCPvpptLog);
    client.on(onSCPvpptFloorAwardInfo);
    // These two packets have no handler here and are ignored by name.
    client.network.ignore("SC_PVPPT_GUILD_KILL");
    client.network.ignore("SC_PVPPT_RANK");
    UIManager& screens = client.uiManager;
    screens.add<SwordCompareWindowUI>(Screen::SwordCompareWindowUI, {.layout = WindowUI::layout});
    screens.add<SwordCompareBattleUI>(Screen::SwordCompareBattleUI, Battlefields::panel, true);
    // The last values match the screen's own parameter, in the order that the server's resultOf
    // fills it: score 320, rank 1, highest layer 7, grade 4, not the first on top, no chests.
    screens.add<SwordCompareAccountUI>(Screen::SwordCompareAccountUI, {.foreground = Foreground::presentation},
                                       {320, 1, 7, 4, false, 0});
    screens.add<SwordCompareRankUI>(Screen::SwordCompareRankUI, {},
                                    {{PlayerId(1), "云中客", 14, 5, 460}, {PlayerId(2), "流云山庄少庄主", 9, 3, 280}});
    screens.add<SwordCompareAwardUI>(Screen::SwordCompareAwardUI, {.foreground = Foreground::presentation}, 5);
    popUps().addToFights(Screen::SwordCompareBattleUI, Screen::SwordCompareAccountUI);
    battlefields().add({.map = BattleDefine::MAP_TYPE_BUEL_HUASHAN,
                        .activity = ACTIVITY_ID::SWORD_COMPARE,
                        .enter = enterTower,
                        .leave = leaveTower,
                        .hasRules = true});
    activities().add({ACTIVITY_ID::SWORD_COMPARE}, {.go = SwordCompare::openEnterUI});
    // This way first checks that the function is open and tells the player if it isn't. The
    // activity's entry above opens the window directly.
    gainWays().add(86, [](int) {
        if (Item::checkFuncOpenOrSay(PVPPT, ENTRY_PLAY_SWORD_COMPARE)) SwordCompare::openEnterUI();
    });
});
