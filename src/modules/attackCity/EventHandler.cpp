/*
 * Connects the siege to the rest of the client. Packet handlers store what arrives in
 * attackCityInfo() and then either dispatch an event or update a window directly if it is open. A
 * battle runs from enterSiege to leaveSiege; its result, if it arrives while the battle panel is
 * open, waits in attackCityInfo() until leaveSiege shows it. The Feature at the end registers the
 * handlers, screens, icons and callbacks, and without that registration none of them would run.
 */
#include "config/CompanionRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/dialogs/LeaveQuestion.h"
#include "core/ui/Badges.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "core/ui/SayCode.h"
#include "modules/attackCity/AttackCity.h"
#include "modules/attackCity/AttackCityInfo.h"
#include "modules/attackCity/ExitCountdown.h"
#include "modules/attackCity/SiegeScreens.h"
#include "modules/attackCity/ui/AttackCityAccountUI.h"
#include "modules/attackCity/ui/AttackCityApplyUI.h"
#include "modules/attackCity/ui/AttackCityAppointUI.h"
#include "modules/attackCity/ui/AttackCityBattleUI.h"
#include "modules/attackCity/ui/AttackCityCDUI.h"
#include "modules/attackCity/ui/AttackCityDescUI.h"
#include "modules/attackCity/ui/AttackCityExhangeUI.h"
#include "modules/attackCity/ui/AttackCityLeagueUI.h"
#include "modules/attackCity/ui/AttackCityUI.h"
#include "modules/attackCity/ui/ChariotButton.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/guild/Guild.h"
#include "modules/guild/GuildInfo.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/SkillBook.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/Battlefields.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "platform/engine/Action.h"
#include "qkgame/Pursuits.h"
#include "qkgame/WorldNeeds.h"

using namespace AttackCityDefine;

// Null while the panel is closed, which the handlers below also take as the sign that the player
// is not in the battle.
static AttackCityBattleUI* battlePanel() { return uiManager().opened<AttackCityBattleUI>(); }

// ---- the sides

// Only guilds that take part are notified that the siege has begun. That notice may arrive before the sides are known.
static void announceAgain() {
    static constexpr int siege = ACTIVITY_ID::ATTACK_CITY;
    const AttackCityInfo& info = attackCityInfo();
    const ActivityStateRecord* record = playHallInfo().getActivityData(siege);
    bool isOpen = record && record->state == ACTIVITY_STATE_OPEN;
    // The stored record is passed through the play hall's own handler again, as if the siege had
    // just opened. While the sides are unknown getMyCamp gives NO_SIDE, so this is useful only
    // after setSides.
    if (isOpen && info.checkInAttackTime() && info.getMyCamp() != NO_SIDE)
        PlayHall::onActivityDataRefresh(Event::ActivityDataRefresh{{*record}});
}

static void onSCAttackCityInfo(const SC_ATTACK_CITY_INFO& packet) {
    AttackCityInfo& info = attackCityInfo();
    // The sides and times must be in place before anything below runs: getMyCamp, the listeners of
    // the event and announceAgain all read them.
    info.setSides(packet.guildList, packet.defenderList);
    info.holdTime = packet.holdTime;
    info.attTime = packet.attTime;
    info.dailyAwardGeted = packet.dailyAwardGeted;
    // enterSiege may have run before the sides were known and stored NO_SIDE; this packet then
    // supplies the side. A stored result means that the battle is over, so the side is left as it
    // is.
    bool isBackInBattle = battlePanel() && !info.result && info.enterCityWarCamp == NO_SIDE;  // after a new login
    if (isBackInBattle) info.enterCityWarCamp = info.getMyCamp();
    eventBus().dispatch(Event::AttackCityInfoUpdate{});
    // Only the first packet since the title screen announces the siege. The same packet is asked
    // for again after each battle result and must not repeat the notice.
    if (!info.hasSiegeData) {
        info.hasSiegeData = true;
        announceAgain();
    }
}

static void onBackLogin(const Event::BackLogin&) { attackCityInfo().hasSiegeData = false; }

static void onSCAttackCityRelateGuildList(const SC_ATTACK_CITY_RELATE_GUILD_LIST& packet) {
    AttackCityInfo& info = attackCityInfo();
    info.setSides(packet.guildList, packet.defenderList);
    info.holdTime = packet.holdTime;
    info.attTime = packet.attTime;
    eventBus().dispatch(Event::AttackCityInfoUpdate{});
    // The award state is not taken from this packet but asked for separately; the answer goes to
    // onSCAttackCityDailyAwardState.
    network().sendMsg(CS_ATTACK_CITY_DAILY_AWARD_STATE{});
}

static void onSCAttackCityDailyAwardState(const SC_ATTACK_CITY_DAILY_AWARD_STATE& packet) {
    // The exchange stores the new state and returns the old one, so listeners hear only of a
    // change: 0 after 0 is silent, 1 after 0 is dispatched.
    int before = std::exchange(attackCityInfo().dailyAwardGeted, packet.state);
    if (before != packet.state) eventBus().dispatch(Event::AttackCityDailyAwardGeted{});
}

static void onSCAttackCityGetDailyAward(const SC_ATTACK_CITY_GET_DAILY_AWARD& answer) {
    if (answer.ret != Granted::yes) return;
    // Set here without waiting for a state packet, so that checkHaveDailyAward turns false before
    // the listeners ask.
    attackCityInfo().dailyAwardGeted = 1;
    eventBus().dispatch(Event::AttackCityDailyAwardGeted{.boGetAward = true});
}

static void onSCAttackCityApply(const SC_ATTACK_CITY_APPLY& answer) {
    constexpr int textApplied = 100076;
    if (answer.ret == Granted::yes) say(textApplied);
}

static void onSCAttackCityAppoint(const SC_ATTACK_CITY_APPOINT& answer) {
    constexpr int textAppointed = 6158;
    if (answer.ret == Granted::yes) say(textAppointed);
}

// ---- guilds asked for help

static AttackCityLeagueUI* leagueWindow() { return uiManager().opened<AttackCityLeagueUI>(); }

// Unlike invitations, the guilds asked for help are not kept in AttackCityInfo. This handler and
// the next three pass the news to the league window, and it is lost if the window is closed.
static void onSCAttackCityAssistList(const SC_ATTACK_CITY_ASSIST_LIST& packet) {
    if (leagueWindow()) leagueWindow()->onApplyListUpdate(packet.list);
}

static void onSCAttackCityAssist(const SC_ATTACK_CITY_ASSIST& answer) {
    if (answer.ret == Granted::yes && leagueWindow()) leagueWindow()->onApplySuccess(answer.id, answer.type);
}

static void onSCAttackCityCancelAssist(const SC_ATTACK_CITY_CANCEL_ASSIST& answer) {
    if (answer.ret == Granted::yes && leagueWindow()) leagueWindow()->onCancelApplySuccess(answer.id, answer.type);
}

static void onSCAttackCityAssistUpdate(const SC_ATTACK_CITY_ASSIST_UPDATE& packet) {
    if (leagueWindow()) leagueWindow()->onAssistStateUpdate(packet);
}

static void onSCAttackCityInviteList(const SC_ATTACK_CITY_INVITE_LIST& packet) {
    // Replaces the whole list, so invitations missing from the packet disappear. The event then
    // makes showInvitations set both icons again.
    attackCityInfo().inviteList = packet.list;
    eventBus().dispatch(Event::AttackCityInfoUpdate{});
}

static void onSCAttackCityAddInvite(const SC_ATTACK_CITY_ADD_INVITE& packet) {
    attackCityInfo().addInvite(packet.invitation);
    eventBus().dispatch(Event::AttackCityInfoUpdate{});
}

static void onSCAttackCityDelInvite(const SC_ATTACK_CITY_DEL_INVITE& packet) {
    attackCityInfo().delInvite(packet.id);
    eventBus().dispatch(Event::AttackCityInfoUpdate{});
}

// A guild that has agreed has a side, so its other invitations end.
static void onSCAttackCityOperateInvite(const SC_ATTACK_CITY_OPERATE_INVITE& answer) {
    if (answer.ret != Granted::yes) return;
    // With three invitations, agreeing to one leaves none, while refusing one leaves the other
    // two.
    if (answer.answer == AGREE) attackCityInfo().inviteList.clear();
    else attackCityInfo().delInvite(answer.id);
    eventBus().dispatch(Event::AttackCityInfoUpdate{});
}

static void showInvitations(const Event::AttackCityInfoUpdate&) {
    const AttackCityInfo& info = attackCityInfo();
    // The pointer serves as a yes or no: each icon stays as long as at least one invitation of its
    // type is left.
    hud().showMessageIcon(MessageIcon::attack, info.getApply(INVITE_ATTACK));
    hud().showMessageIcon(MessageIcon::keep, info.getApply(INVITE_DEFEND));
}

static void openInviteOf(InviteType type) {
    // The invitation may have been withdrawn by the time the icon is tapped; then nothing opens.
    if (const SiegeInvitation* invitation = attackCityInfo().getApply(type)) AttackCity::openInvite(*invitation);
}

// ---- the battle

static void onSCAttackCityTraceMyInfo(const SC_ATTACK_CITY_TRACE_MY_INFO& packet) {
    // Stored before the windows are called, because the merchants' windows are given no argument
    // and need the new values to be in the cache already.
    attackCityInfo().traceMyInfoCache = packet.trace;
    if (battlePanel()) battlePanel()->refreshMyTraceInfo(packet.trace);
    if (auto* carMerchant = uiManager().opened<AttackCityExhangeUI>()) carMerchant->updateExchangeResState();
    if (auto* towerMerchant = uiManager().opened<AttackCityArrowTowerUI>()) towerMerchant->updateExchangeResState();
}

static void onSCAttackCityTraceMonsterInfo(const SC_ATTACK_CITY_TRACE_MONSTER_INFO& packet) {
    AttackCityInfo& info = attackCityInfo();
    info.traceMonsterInfoCache = packet;
    info.boDirty = true;
    // The exchange comes first in the condition, so the first packet uses up isFirstTarget even if
    // the panel is closed. Later packets only set boDirty and leave the drawing to the panel.
    if (std::exchange(info.isFirstTarget, false) && battlePanel()) battlePanel()->updateMonsterTraceInfo();
}

static void showResult() {
    constexpr float secondsToResult = 2;
    Panel* mainScreen = uiManager().getOpenedUI(Screen::BattleUI);
    // Without the main screen the result is not consumed, so a later call can still show it.
    if (!mainScreen || !attackCityInfo().result) return;
    // Taking the result out of attackCityInfo() makes sure that a second call cannot open the
    // window twice. The delayed call keeps its own copy, since the stored one is gone by then.
    SC_ATTACK_CITY_RESULT result = *std::exchange(attackCityInfo().result, {});
    mainScreen->runAction(engine::sequence(engine::delay(secondsToResult), engine::call([result] {
        uiManager().openUI(Screen::AttackCityAccountUI, result);
    })));
}

// If the player was disconnected at the end of the battle, he is at home already, and sees the result at once.
static void onSCAttackCityResult(const SC_ATTACK_CITY_RESULT& packet) {
    closeTips(leaveQuestion);
    if (battlePanel()) {
        battlePanel()->updateMonsterTraceInfo();  // the last tower may have been destroyed since the last update
        onHook().stopOnHook();
    }
    // Must be stored before the branch below, because showResult reads it from there.
    attackCityInfo().result = packet;
    // In the battle the countdown opens first and the result waits for leaveSiege; elsewhere there
    // is nothing to leave, so it is shown now.
    if (battlePanel()) uiManager().openUI(Screen::AttackCityCDUI);
    else showResult();
    // The answer arrives in onSCAttackCityInfo. It does not touch enterCityWarCamp, because by
    // then either a result is stored or the battle panel is closed.
    network().sendMsg(CS_ATTACK_CITY_INFO{});
}

static void showChariotSkill(bool on) {
    if (auto* button = hudPiece<ChariotButton>()) button->show(on);
}

static void enterSiege() {
    AttackCityInfo& info = attackCityInfo();
    info.boShiftShape = false;
    uiManager().openUI(Screen::AttackCityBattleUI);
    sceneProxy().playerUpdateTitle();
    // The side is fixed for the whole battle here. A later packet with new sides changes it only
    // if it was still NO_SIDE.
    info.enterCityWarCamp = info.getMyCamp();
    // Set again for each battle, since the first target of the previous one has cleared it.
    info.isFirstTarget = true;
}

static void leaveSiege() {
    attackCityInfo().boShiftShape = false;
    showChariotSkill(false);
    uiManager().closeUI(Screen::AttackCityBattleUI);
    // The countdown may still be open if the player leaves before it runs out.
    uiManager().closeUI(Screen::AttackCityCDUI);
    sceneProxy().playerUpdateTitle();
    // Shows a result only if one arrived during the battle; a player who leaves early has none
    // stored, and no window opens.
    showResult();
}

static void onOnHookStart(const Event::OnHookStart&) {
    if (battlePanel()) battlePanel()->onHookStart();
    uiManager().closeUI(Screen::AttackCityExhangeUI);
    uiManager().closeUI(Screen::AttackCityArrowTowerUI);
}

static void onOnHookEnd(const Event::OnHookEnd&) {
    if (battlePanel()) battlePanel()->onHookEnd();
}

static void onNPCClicked(const Event::NPCClicked& tap) {
    if (sceneProxy().getCurMapType() != BattleDefine::MAP_TYPE_CITY_BATTLE) return;
    Side side = attackCityInfo().getMyCamp();
    // Each merchant serves one side: an attacker or his ally who taps 8033 gets the window, but
    // 8043 does nothing for him. A player with NO_SIDE is served by neither.
    bool isServed = (tap.npcId == ATTACK_MERCHANT_ID && isAttackSide(side)) ||
                    (tap.npcId == DEFEND_MERCHANT_ID && isDefendSide(side));
    if (isServed) AttackCity::openExchangeUI();
}

// ---- chariots and towers

static void onPlayerChangingFigure(const Event::PlayerChangingFigure& change) {
    bool isInSiege = sceneProxy().getCurMapType() == BattleDefine::MAP_TYPE_CITY_BATTLE;
    // Taking on a figure counts only in the siege, but returning to figure 0 is handled on every
    // map. Otherwise boShiftShape and the skill button could stay on if the change back arrives
    // after the player has left.
    if (change.figrueId > 0 && !isInSiege) return;
    attackCityInfo().boShiftShape = change.figrueId > 0;
    showChariotSkill(change.figrueId > 0);
    // Only a figure with a row in figure_cfg brings skills and makes the player dismount;
    // returning to 0 just clears the flag and the button.
    if (const TransformationRow* car = conf::figure_cfg().find(change.figrueId)) {
        sceneProxy().playerDownRide();
        for (int skill : car->skill_list) master().skills().setSkillInfo(skill, 1, 0);
    }
    // Comes after boShiftShape is set, so that the window judges its exchange buttons by the new
    // state.
    if (auto* carMerchant = uiManager().opened<AttackCityExhangeUI>()) {
        carMerchant->updateExchangeGoldState();
        carMerchant->updateExchangeResState();
    }
}

static void onSCAttackCityStoneCarLv(const SC_ATTACK_CITY_STONE_CAR_LV& packet) {
    if (auto* carMerchant = uiManager().opened<AttackCityExhangeUI>())
        carMerchant->refreshUI(packet.worldLevel, packet.level);
}

static void onSCAttackCityStoneCarLvUp(const SC_ATTACK_CITY_STONE_CAR_LV_UP& answer) {
    constexpr int textRaised = 6174;
    if (answer.ret != Granted::yes) return;
    say(textRaised);
    // The answer carries only the new level; the world level reached the window earlier, through
    // refreshUI.
    if (auto* carMerchant = uiManager().opened<AttackCityExhangeUI>()) carMerchant->onShoneCarLvUpdate(answer.level);
}

static void onSCAttackCityExchange(const SC_ATTACK_CITY_EXCHANGE& answer) {
    constexpr int textChanged = 6175;
    if (answer.ret != Granted::yes) return;
    say(textChanged);
    // Closed only on success, so that after a refusal the player still has the window in front of
    // him.
    uiManager().closeUI(Screen::AttackCityExhangeUI);
}

static void onSCAttackCityArrowInfo(const SC_ATTACK_CITY_ARROW_INFO& packet) {
    if (auto* towerMerchant = uiManager().opened<AttackCityArrowTowerUI>()) towerMerchant->refreshUI(packet);
}

static void onSCAttackCityArrowLvUp(const SC_ATTACK_CITY_ARROW_LV_UP& answer) {
    constexpr int textRaised = 6176;
    // Only the text is shown here; the window gets its levels from SC_ATTACK_CITY_ARROW_INFO.
    if (answer.ret == Granted::yes) say(textRaised);
}

static void onSCAttackCityArrowExchange(const SC_ATTACK_CITY_ARROW_EXCHANGE& answer) {
    constexpr int textHealed = 6179;
    if (answer.ret != Granted::yes) return;
    say(textHealed);
    uiManager().closeUI(Screen::AttackCityArrowTowerUI);
}

static void onSCAttackCityArrowState(const SC_ATTACK_CITY_ARROW_STATE& packet) {
    // The tower states are not stored, so the help window has to be open when they arrive.
    if (auto* help = uiManager().opened<AttackCityDescUI>()) help->initMiniMap(packet.list);
}

static void onSCAttackCityError(const SC_ATTACK_CITY_ERROR& packet) { sayCode(packet.code); }

// The merchants' windows are refreshed piece by piece: guild reputation affects upgrades, the
// player's own data affects exchanges for gold, and SC_ATTACK_CITY_TRACE_MY_INFO affects exchanges
// for resources.
static void onGuildReputationChange(const Event::GuildReputationChange&) {
    if (auto* applyWindow = uiManager().opened<AttackCityApplyUI>()) applyWindow->onGuildReputationChange();
    if (auto* carMerchant = uiManager().opened<AttackCityExhangeUI>()) carMerchant->updateUpgradeState();
    if (auto* towerMerchant = uiManager().opened<AttackCityArrowTowerUI>()) towerMerchant->updateUpgradeState();
}

static void onPlayerDataUpdate(const Event::PlayerDataUpdate&) {
    if (auto* carMerchant = uiManager().opened<AttackCityExhangeUI>()) carMerchant->updateExchangeGoldState();
    if (auto* towerMerchant = uiManager().opened<AttackCityArrowTowerUI>()) towerMerchant->updateExchangeGoldState();
}

static void onEnterGameEnd(const Event::EnterGameEnd&) {
    // Needed at each entry, because reset() empties the sides and invitations for a new
    // connection.
    network().sendMsg(CS_ATTACK_CITY_INFO{});
    network().sendMsg(CS_ATTACK_CITY_INVITE_LIST{});
}

// Only a guild's master answers invitations.
static void onGuildPositionChange(const Event::GuildPositionChange&) {
    if (master().attributes().guildPosition == GUILD_POSITION_MAST) return;
    // The event that follows lets showInvitations remove both icons, as no invitation is left.
    attackCityInfo().inviteList.clear();
    eventBus().dispatch(Event::AttackCityInfoUpdate{});
}

// Either merchant's window counts as an interruption for pursuits.
static bool isTrading() {
    return uiManager().isUIOpened(Screen::AttackCityExhangeUI) ||
           uiManager().isUIOpened(Screen::AttackCityArrowTowerUI);
}

// client.on takes handlers of server packets and client.hear those of the client's own events; the
// handler's parameter type tells which one it gets. A new handler has no effect until it is added
// here.
static const Feature attackCity("attackCity", [](Client& client) {
    pursuits().addInterruption(isTrading);
    hud().addPiece<ChariotButton>();
    client.on(onSCAttackCityInfo);
    client.on(onSCAttackCityRelateGuildList);
    client.on(onSCAttackCityDailyAwardState);
    client.on(onSCAttackCityGetDailyAward);
    client.on(onSCAttackCityApply);
    client.on(onSCAttackCityAppoint);
    client.on(onSCAttackCityAssistList);
    client.on(onSCAttackCityAssist);
    client.on(onSCAttackCityCancelAssist);
    client.on(onSCAttackCityAssistUpdate);
    client.on(onSCAttackCityInviteList);
    client.on(onSCAttackCityAddInvite);
    client.on(onSCAttackCityDelInvite);
    client.on(onSCAttackCityOperateInvite);
    client.on(onSCAttackCityTraceMyInfo);
    client.on(onSCAttackCityTraceMonsterInfo);
    client.on(onSCAttackCityResult);
    client.on(onSCAttackCityStoneCarLv);
    client.on(onSCAttackCityStoneCarLvUp);
    client.on(onSCAttackCityExchange);
    client.on(onSCAttackCityArrowInfo);
    client.on(onSCAttackCityArrowLvUp);
    client.on(onSCAttackCityArrowExchange);
    client.on(onSCAttackCityArrowState);
    client.on(onSCAttackCityError);
    client.network.ignore("SC_ATTACK_CITY_ENTER");  // nothing to do: the map changes next

    client.hear(onBackLogin);
    client.hear(showInvitations);
    client.hear(onOnHookStart);
    client.hear(onOnHookEnd);
    client.hear(onNPCClicked);
    client.hear(onPlayerChangingFigure);
    client.hear(onGuildReputationChange);
    client.hear(onPlayerDataUpdate);
    client.hear(onEnterGameEnd);
    client.hear(onGuildPositionChange);
    // Whether an award is waiting depends on the side and on dailyAwardGeted, so the badge follows
    // the events dispatched when either changes.
    badges().add<Event::AttackCityInfoUpdate, Event::AttackCityDailyAwardGeted, Event::OpenCertainFunc>(
        "siegeAward", AttackCity::checkHasDailyAward);
    hud().addBadge(FUNCBTNDEFINE::PLAY, "siegeAward");
    // Registered once here; showInvitations later decides when each icon is visible.
    hud().addMessageIcon(MessageIcon::attack, [] { openInviteOf(INVITE_ATTACK); });
    hud().addMessageIcon(MessageIcon::keep, [] { openInviteOf(INVITE_DEFEND); });

    UIManager& screens = client.uiManager;
    // A copy, so that changing the layout does not affect the entry shared by the other
    // battlefields.
    ScreenEntry panel = Battlefields::panel;
    panel.layout = "attackCity/AttackCityBattUISkin";
    screens.add<AttackCityUI>(Screen::AttackCityUI, {.isFullScreen = true});
    screens.add<AttackCityApplyUI>(Screen::AttackCityApplyUI, {});
    // Screens declared with an argument type in SiegeScreens.h are given a value of that type
    // here: a Job, an InviteType or a result.
    screens.add<AttackCityAppointUI>(Screen::AttackCityAppointUI, {}, GENERAL);
    screens.add<AttackCityLeagueUI>(Screen::AttackCityLeagueUI, {}, INVITE_ATTACK);
    screens.add<AttackCityDescUI>(Screen::AttackCityDescUI, {});
    screens.add<AttackCityBattleUI>(Screen::AttackCityBattleUI, panel);
    screens.add<AttackCityExhangeUI>(Screen::AttackCityExhangeUI, {});
    // Shares the layout of the chariot merchant's window, so a change to that layout affects both.
    screens.add<AttackCityArrowTowerUI>(Screen::AttackCityArrowTowerUI, {.layout = AttackCityExhangeUI::layout});
    screens.add<AttackCityAccountUI>(Screen::AttackCityAccountUI, {.foreground = Foreground::presentation},
                                     {SiegeResult::won, 3});
    screens.add<AttackCityCDUI>(Screen::AttackCityCDUI,
                                {.foreground = Foreground::world, .isPlayAudio = false, .canNotCloseByKeyEsc = true});

    popUps().addToFights(Screen::AttackCityBattleUI, Screen::AttackCityCDUI);
    popUps().add(Screen::AttackCityAccountUI, Turn::award);
    // enterSiege and leaveSiege belong together: whatever the first opens or sets for the battle,
    // such as the panel, the second must close or clear.
    battlefields().add({.map = BattleDefine::MAP_TYPE_CITY_BATTLE,
                        .activity = ACTIVITY_ID::ATTACK_CITY,
                        .enter = enterSiege,
                        .leave = leaveSiege,
                        .hidesPkMode = true,
                        .isOnFoot = true});
    worldNeeds().isSiegeTitle = AttackCity::checkIsNeedShowTitle;
    // Gives 0 until the first target of a battle is known, and again after clearTraceInfo.
    worldNeeds().siegeTarget = [] {
        const auto& tower = attackCityInfo().traceMonsterInfoCache;
        return tower ? tower->targetId : 0;
    };
    // ExitCountdown::leave runs every entry whose map matches, so a second entry for this map
    // would make the player leave twice.
    exitCountdown().add(BattleDefine::MAP_TYPE_CITY_BATTLE, AttackCity::exitAttackCity);
    // Both questions get the same answer, so a notice is held back while the sides are unknown;
    // announceAgain makes up for it when they arrive.
    activities().add({ACTIVITY_ID::ATTACK_CITY}, {.go = AttackCity::openAttackCityUI,
                                                  .wantsNotice = AttackCity::checkParticipateAttackCity,
                                                  .mayAdvertise = AttackCity::checkParticipateAttackCity});
    gainWays().add(92, [](int) { AttackCity::openAttackCityUI(); });
    guildInfo().provideSiege(AttackCity::isFighting);
});
