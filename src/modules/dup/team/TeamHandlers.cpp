/*
 * Sends the requests for team dungeons and takes in the server's answers. The handlers usually
 * write an answer into record() before they dispatch an event, so that listeners reading dupInfo()
 * find the new data. MultiContinue carries a player from one run to the next: the arriving team
 * list makes him join a team or create one, and the first team that comes gets his ready state.
 * isContinumJoinTeam tells that this search has already acted on a list. addTeamHandlers()
 * connects the handlers to the client.
 */
#include "config/SystemParamRow.h"
#include "core/Client.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/convoy/Convoy.h"
#include "modules/dup/DupLogic.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/SceneEvents.h"

namespace Dup {

static constexpr int textKicked = 70380, textLeaderCalls = 70322;
static constexpr int secondsToAnswerCall = 10;

// ---- requests

void RequsetMutilPlayerDupInfo() { network().sendMsg(CS_MUTIL_DUP_INFO{1}); }
void RequsetMutilPlayerDupTeamListInfo(int dupId) {
    // Noted before sending, because onSCMutilDupTeam() drops a list that belongs to another
    // dungeon.
    record().teamListOf = dupId;
    network().sendMsg(CS_MUTIL_DUP_ALL_TEAM{dupId});
}
void RequsetMutilPlayerDupCreateTeam(int dupId) { network().sendMsg(CS_MUTIL_DUP_CREATE_TEAM{dupId}); }
void listTeamsAnew(int dupId) {
    // Until the answer comes, quickJoinTeam() must not pick a team from the old list.
    record().teamList.clear();
    RequsetMutilPlayerDupTeamListInfo(dupId);
}
void RequsetMutilPlayerDupExitTeam() { network().sendMsg(CS_MUTIL_DUP_EXIT_TEAM{}); }
// Takes the player out of the team locally without waiting for the server. Code that runs straight
// afterwards, such as the lobby's change of dungeon, then no longer finds a matching mark or
// members.
void leaveTeamAtOnce() {
    for (MultiDup& dup : record().MulteDupInfo) dup.isMatching = 0;
    record().multiDupTeamPlayerList.clear();
    RequsetMutilPlayerDupExitTeam();
}
void RequsetMutilPlayerDupKick(PlayerId playerId) { network().sendMsg(CS_MUTIL_DUP_KICK{playerId}); }
void RequsetMutilPlayerDupMyTeamInfo() { network().sendMsg(CS_MUTIL_DUP_MY_TEAM{}); }
void SendMutilPlayerDupReadyState(bool ready) {
    // A player who gets ready has accepted the team, so it no longer counts as an old one. Taking
    // the ready state back doesn't restore the pause.
    if (ready) kept<AutoJoinPause>().isInOldTeam = false;
    network().sendMsg(CS_MUTIL_DUP_READY_TEAM{ready});
}

void RequsetMutilPlayerDupApplyJoniTeam(int dupId, int teamId) {
    // A team he asks to join is his own new choice, so the pause ends here too.
    kept<AutoJoinPause>().isInOldTeam = false;
    network().sendMsg(CS_MUTIL_DUP_JOIN_TEAM{dupId, teamId});
}

// Asks to join the first team that canBeJoined accepts. True only means that a request was made; a
// refusal arrives in onSCMutilDupJoinTeam(). The stored list must belong to dupId, which isn't
// checked here.
bool quickJoinTeam(int dupId) {
    auto* team = findIf(dupInfo().teamList, canBeJoined);
    if (!team) return false;
    RequsetMutilPlayerDupApplyJoniTeam(dupId, team->teamID);
    return true;
}

void updateMultiDupMatichState(int dupId, bool isMatching) {
    if (auto* entry = findIn(record().MulteDupInfo, dupId, &MultiDup::dupID)) entry->isMatching = isMatching;
}

void sayHasLeftTeam(const std::string& playerName) {
    constexpr int textHasLeft = 25023;
    commonUI().showCenterMsg(escapeMarkup(playerName) + lang(textHasLeft));
}

// ---- dungeons and their teams

// True while the player leaves a dungeon for another run with a team.
static bool looksForNextTeam() { return dupInfo().MultiContinue && getDupId() != 0; }

static void onSCMutilDupInfo(const SC_MUTIL_DUP_INFO& packet) {
    record().MulteDupInfo = packet.list;
    // The lobby's selectByLevel() walks this list in order and stops at the first dungeon that is
    // too high, so the order matters.
    std::ranges::stable_sort(record().MulteDupInfo, {}, &MultiDup::dupID);
    eventBus().dispatch(Event::MultiPlayerDupInfoRefresh{});
}

static void onSCMutilDupTeam(const SC_MUTIL_DUP_TEAM& packet) {
    if (packet.dupId != dupInfo().teamListOf) return;  // late: the player has chosen another dungeon
    record().teamList = packet.teams;
    eventBus().dispatch(Event::RefreshMultiPlayerDupTeamList{});
    if (!looksForNextTeam()) return;
    // Set before the player joins or creates a team, so that a later message without members can
    // end the search.
    record().isContinumJoinTeam = true;
    if (!quickJoinTeam(getDupId())) RequsetMutilPlayerDupCreateTeam(getDupId());
}

static void onSCMultidupTodayPass(const SC_MULTIDUP_TODAY_PASS& packet) { record().passDupNum = packet.passes; }

// ---- the player's team

static void onSCMutilDupMyTeam(const SC_MUTIL_DUP_MY_TEAM& team) {
    DupInfo& info = record();
    info.multiDupTeamPlayerList = team.members;
    // Puts the leader first; the stable sort leaves the other members in the server's order.
    std::ranges::stable_sort(info.multiDupTeamPlayerList, std::greater(), &DupTeamMember::isLeader);
    bool hasTeam = !team.members.empty();
    if (hasTeam) {
        // The exchange ends the search with the first team that arrives, so the ready state is
        // sent once for each search and not at every later change of the team.
        if (std::exchange(info.MultiContinue, false)) SendMutilPlayerDupReadyState(true);
    } else {
        if (team.removed == 1) say(textKicked);
        if (info.isContinumJoinTeam) {
            // Without a team the search is over. The list requested next is therefore only stored
            // and shown; onSCMutilDupTeam() doesn't join or create anything from it.
            info.MultiContinue = false;
            if (getDupId() != 0) RequsetMutilPlayerDupTeamListInfo(getDupId());
        }
    }
    eventBus().dispatch(Event::RefreshMyDupTeamInfo{hasTeam});
    eventBus().dispatch(Event::DupShowMatch{hasTeam && !CheckInDupScene()});
    // The matching marks come with the dungeon list and not with this packet, so each change of
    // the team asks for them again.
    RequsetMutilPlayerDupInfo();
}

static void onSCMutilDupJoinTeam(const SC_MUTIL_DUP_JOIN_TEAM& answer) {
    using enum MutilDupJoinResult;
    if (answer.result == success) {
        if (uiManager().isUIOpened(Screen::DupMultiPlayerAgreeUI)) uiManager().closeUI(Screen::DupMultiPlayerAgreeUI);
        return;
    }
    // If the chosen team can't be joined, the search goes on with a team of the player's own.
    // MultiContinue stays set, so he still gets ready once that team arrives. With
    // isContinumJoinTeam cleared, a message without members in between doesn't end the search.
    if (looksForNextTeam()) {
        RequsetMutilPlayerDupCreateTeam(getDupId());
        record().isContinumJoinTeam = false;
    }
    eventBus().dispatch(Event::JoinTeamFailed{});
    static const std::map<MutilDupJoinResult, int> texts = {
        {teamNotFound, 70355}, {dupNotFound, 70365}, {alreadyJoinOtherTeam, 70366}, {teamCreating, 50107},
        {powerIsLow, 70345},   {teamIsFull, 70357},  {teamIsFighting, 70358},
    };
    // A result without an entry in the table shows no text.
    if (auto* text = findIn(texts, answer.result)) refuse(*text);
}

static void onSCMutilDupExitTeam(const SC_MUTIL_DUP_EXIT_TEAM& answer) {
    if (answer.result != Granted::yes) return;
    sayHasLeftTeam(master().attributes().playerName);
    RequsetMutilPlayerDupInfo();
}

static void onConvoyStart(const Event::ConvoyStart&) { ExitMultiDupTeam(); }

// An invitation replaces an earlier one from the same player.
static void addNewInvite(const DupInvitation& invitation) {
    std::vector<DupInvitation>& list = record().newInviteList;
    std::erase_if(list, [&](const DupInvitation& old) { return old.plyaerid == invitation.plyaerid; });
    list.push_back(invitation);
}

void removeOneInvite(int teamId) {
    std::vector<DupInvitation>& list = record().newInviteList;
    // Removes the first match only. The list holds one invitation for each inviter, not for each
    // team, so a second player's invitation to the same team stays.
    auto found = std::ranges::find(list, teamId, &DupInvitation::teamId);
    if (found != list.end()) list.erase(found);
}

void ignoreInvitations() { record().newInviteList.clear(); }

static void onSCMutilDupInvited(const SC_MUTIL_DUP_INVITED& invitation) {
    addNewInvite(invitation);
    // The panel copies the invitations when it is shown, so an open one is opened again to take in
    // the new entry. Otherwise an event announces it.
    if (uiManager().isUIOpened(Screen::DupMultiPlayerAgreeUI)) uiManager().openUI(Screen::DupMultiPlayerAgreeUI);
    else eventBus().dispatch(Event::DupMutilPlayerHasInvite{});
}

static void onSCMutildupCallReady(const SC_MUTILDUP_CALL_READY& call) {
    eventBus().dispatch(Event::DupApplyNotReady{call});
}

// False once the player is ready, has left the team or is in a dungeon. Then the question whether he is ready closes.
static bool mayStillGetReady() {
    auto* own = findIn(dupInfo().multiDupTeamPlayerList, master().attributes().playerId, &DupTeamMember::playerId);
    return own && own->isReady != 1 && !CheckInDupScene();
}

static void onReadyNotify(const Event::DupApplyNotReady& waiting) {
    const SC_MUTILDUP_CALL_READY& call = waiting.call;
    const DupRow* row = conf::duplicate().find(call.dupID);
    // A call for an unknown dungeon, or one that comes while the success screen is open, is
    // dropped and not asked later.
    if (!row || uiManager().isUIOpened(Screen::DupSuccessUI)) return;
    std::string dungeon = row->name + "(" + lang(textFromLevel, row->enter_lev) + ")";
    showTipsCooldown(uiManager().scope(),
                     {.text = richLang(textLeaderCalls, call.leaderName, call.leaderLv, call.leaderPower, dungeon),
                      .validWhileSame = mayStillGetReady,
                      .title = lang(texts::notice),
                      .confirm = [] { SendMutilPlayerDupReadyState(true); }},
                     secondsToAnswerCall, kept<AutoJoinPause>().isInOldTeam ? TipsButton::no : TipsButton::yes);
}

// ---- inside

static void onShowMultiDupTrace(const Event::ShowMultiDupTrace&) { openOnce(Screen::DupMultPlyerTraceUI); }

static void onSCDupMutilCrossTrace(const SC_DUP_MUTIL_CROSS_TRACE& trace) {
    record().multiDupCondition = trace;
    // Goes out first, so that the trace screen is requested before the event that tells of new
    // data.
    eventBus().dispatch(Event::ShowMultiDupTrace{});
    eventBus().dispatch(Event::MultiDupTrace{});
}

static void onSCDupMutilCrossRank(const SC_DUP_MUTIL_CROSS_RANK& packet) {
    // The ranking isn't kept in record(); it exists only in this event, sorted by damage from the
    // highest down. That makes it important to request the screen before dispatching it.
    Event::MultiDamageTrace ranking{packet.rankList};
    std::ranges::stable_sort(ranking.rankList, std::greater(), &DupDamage::damageNum);
    eventBus().dispatch(Event::ShowMultiDupTrace{});
    eventBus().dispatch(ranking);
}

// ---- stamina

static void setMultiDupStaminaInfo(const MultiDupStamina& stamina) {
    std::optional<DupStamina>& known = record().MulteDupStaminaInfo;
    // With nothing known yet, the new value counts as the old one, so the first packet after that
    // doesn't report a gain.
    int before = known ? known->currStamina : stamina.currStamina;
    if (before < stamina.currStamina) eventBus().dispatch(Event::StaminaAdd{});
    // The second value is the lower of the old and the new stamina. A rise from 40 to 45 gives 40
    // and reports a gain; a fall from 45 to 25 gives 25 and reports none.
    known = DupStamina{stamina, std::min(before, stamina.currStamina)};
}

static void onSCMultidupStaminaInfo(const SC_MULTIDUP_STAMINA_INFO& packet) {
    setMultiDupStaminaInfo(packet.stamina);
    eventBus().dispatch(Event::RefreshDupStamina{checkStaminaOverflow()});
}

// Only tells the player the result. The stamina itself changes in onSCMultidupStaminaInfo().
static void onSCMultidupBuyStamina(const SC_MULTIDUP_BUY_STAMINA& answer) {
    constexpr int textBought = 89341, textNoneLeft = 70346, textIsFull = 69903;
    switch (answer.result) {
    case BuyStaminaResult::bought: return say(textBought, conf::systemParam(DupDefine::paramStaminaBought));
    case BuyStaminaResult::noneLeft: return refuse(textNoneLeft);
    case BuyStaminaResult::isFull: return refuse(textIsFull);
    case BuyStaminaResult::noGold: return refuse(texts::noGold);
    }
}

void addTeamHandlers(Client& client) {
    watchFullTeam(client);
    client.on(onSCMutilDupInfo);
    client.on(onSCMutilDupTeam);
    client.on(onSCMultidupTodayPass);
    client.on(onSCMutilDupMyTeam);
    client.on(onSCMutilDupJoinTeam);
    client.on(onSCMutilDupExitTeam);
    client.on(onSCMutilDupInvited);
    client.on(onSCMutildupCallReady);
    client.hear(onReadyNotify);
    client.hear(onConvoyStart);
    client.hear(onShowMultiDupTrace);
    client.on(onSCDupMutilCrossTrace);
    client.on(onSCDupMutilCrossRank);
    client.on(onSCMultidupStaminaInfo);
    client.on(onSCMultidupBuyStamina);
    // Nothing is done with this answer; members are taken in from SC_MUTIL_DUP_MY_TEAM.
    client.network.ignore("SC_MUTIL_DUP_CREATE_TEAM");
}

}
