/*
 * Connects the activity hall to the client: the registration at the end ties packets, client
 * events, screens and buttons to the handlers above it. A packet of states is stored in
 * playHallInfo() first and then sent on as Event::ActivityDataRefresh, so that listeners read
 * current states. Each opening is noted in Openings, which decides whether it is news. Its notice
 * is shown at once or waits there until a login, a new map, a fight or an escort event makes room
 * for it. Map events also go to battlefields().
 */
#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/ui/PopUps.h"
#include "core/utils/Time.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/item/GainWays.h"
#include "modules/master/EscortState.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/playHall/Battlefields.h"
#include "modules/playHall/DailyPlays.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/playHall/ui/ActivityOpenUI.h"
#include "modules/playHall/ui/BattleFieldDescUI.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/settings/Settings.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/MainUIEvents.h"
#include "qkgame/Pursuits.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

#include <ranges>

static Openings& openings() { return kept<Openings>(); }

// ---- notices of an opening

bool PlayHall::checkIsInActivityTable(int activity) { return PlayHallDefine::cnfOf(activity).function.has_value(); }

// Compares calendar days of the server, not a span of 24 hours: a quiz noticed at 23:00 may be
// noticed again after midnight. PlayHallInfo::recordActivityOpenShow() writes the setting.
bool PlayHall::checkActivityHasNoticedToday(int activity) {
    ServerTime shown{kept<SettingsInfo>().getNumber(SETTINGS_EXAM_NOTICE)};
    return activity == ACTIVITY_ID::EXAM && Time::IsSameDate(shown, gameClock().getServerTime());
}

// Empty if the current map has no row. An empty type equals no map type, so comparisons with it
// are false.
static std::optional<BattleDefine::MapType> currentMapType() {
    const SceneRow* map = conf::scene().find(master().getCurMapId());
    return map ? std::optional(BattleDefine::MapType(map->maptype)) : std::nullopt;
}

static bool isTimeForNotices() { return popUps().fight() != Fight::battle && !EscortState::inConvoyOrGuard(); }

static bool isThereAlready(int activity) {
    std::optional<BattleDefine::MapType> type = currentMapType();
    if (PlayHallDefine::isWorldBossActivity(activity)) return type == BattleDefine::MAP_TYPE_BOSS;
    // on the war's maps, only players without a faction get no notice
    return activity == ACTIVITY_ID::UNION_BATTLE && !master().attributes().unionId && type &&
           MapTypeUtil::isUnionBattle(*type);
}

static bool isOfUse(int activity) { return activities().wantsNotice(activity) && !isThereAlready(activity); }

static bool isNoticeOpen() { return uiManager().isUIOpened(Screen::ActivityOpenUI); }

// An ignored notice isn't shown again.
static void showNotice(int activity) {
    // Seen means shown, not tapped. The mark lasts until the activity stops being open, when
    // Openings::note() drops the entry, so the next opening is announced again.
    openings().set(activity, Openings::Notice::seen);
    if (isNoticeOpen()) eventBus().dispatch(Event::ActivityNoticeRefresh{activity, ACTIVITY_STATE_OPEN});
    else uiManager().openUI(Screen::ActivityOpenUI, activity, ACTIVITY_STATE_OPEN);
}

static void noticeOpening(int activity) {
    // Outside a reconnect, note() reports each open state as news, so this check is what keeps a
    // repeated packet from showing the notice twice.
    if (openings().isSeen(activity)) return;
    // During a login, the player's functions or his guild may not be known yet.
    if (!network().isLoginDataComplete()) return openings().addActivityOpenData(activity);
    // A notice that is of no use, or whose activity is locked, is dropped and not queued. It gets
    // another chance only when onActivityDataRefresh() is called again with its state.
    if (!isOfUse(activity) || !PlayHall::checkActivityOpenShow(activity)) return;
    // An open card can take one more activity even if the main screen isn't open. Otherwise the
    // main screen must be there, and in both cases no battle or escort may be running.
    bool fitsNow = isTimeForNotices() && (isNoticeOpen() || uiManager().isUIOpened(Screen::BattleUI));
    if (fitsNow) showNotice(activity);
    else openings().addActivityOpenData(activity);
}

static void withdrawNotice(int activity) {
    eventBus().dispatch(Event::ActivityNoticeRefresh{activity, ACTIVITY_STATE_FINISH});
}

void PlayHall::onActivityDataRefresh(const Event::ActivityDataRefresh& event) {
    // A login brings all in one packet. The latest opening is noted last.
    std::vector<ActivityStateRecord> records = event.data;
    // Sorted in a copy, because the event only refers to the packet's list. With starts at 20:00
    // and 10:00, the one of 10:00 is handled first, and equal starts keep the packet's order.
    std::ranges::stable_sort(records, {}, [](auto& record) { return PlayHallInfo::startOfToday(record.id); });
    for (const ActivityStateRecord& record : records) {
        // This must come before the check of the catalogue: note() also forgets activities that
        // are no longer open, and it has to see every record.
        bool isNews = openings().note(record);
        if (!checkIsInActivityTable(record.id)) continue;
        // The quiz is announced only once a day, but its notice must close, too.
        if (record.state != ACTIVITY_STATE_OPEN) withdrawNotice(record.id);
        // For news that was already announced today, nothing is queued either. The opening stays
        // in the list without a waiting notice.
        if (isNews && !checkActivityHasNoticedToday(record.id)) noticeOpening(record.id);
        uiManager().updateZOrder();
    }
}

// Closes the notice until later, for example in a battle.
static void postponeNotices() {
    // The card holds the list of its activities, so they are marked as waiting before it closes.
    auto* card = uiManager().opened<ActivityOpenUI>();
    if (!card) return;
    for (int activity : card->activities()) openings().set(activity, Openings::Notice::waits);
    uiManager().closeUI(Screen::ActivityOpenUI);
}

// Heard for several events, whose contents don't matter: each only means that the player may have
// time for notices now.
template <class Arrival> static void showWaitingNotices(const Arrival&) {
    bool isReady = network().isLoginDataComplete() && uiManager().isUIOpened(Screen::BattleUI);
    // If something is still missing, all notices keep waiting, and the next of these events tries
    // again.
    if (!isReady || !isTimeForNotices()) return;
    // The list comes newest first and is reversed here, so the oldest is shown first and the
    // latest last. It is a copy, so set() can't disturb the loop.
    for (int activity : std::views::reverse(openings().getActivityOpenData())) {
        // Cleared before the checks, so that a notice which has become useless is dropped instead
        // of being tried again at each event. showNotice() then marks the others as seen.
        openings().set(activity, Openings::Notice::none);
        // The player may have finished the activity, or be there.
        if (isOfUse(activity) && PlayHall::checkActivityOpen(activity)) showNotice(activity);
    }
}

// Uses the same two paths as a change of map: an escort sends the open card back to waiting, and
// its end shows what waits, if the other conditions hold.
static void onEscort(const Event::MainUIConvoyEffect& escort) {
    if (escort.flag) postponeNotices();
    else showWaitingNotices(escort);
}

// The notice stays open on the next map, unless that is a battle, a dungeon or the place to which it invites.
static void onNewMap(const Event::MapChangeEnd& arrival) {
    if (!isTimeForNotices()) return postponeNotices();
    if (auto* card = uiManager().opened<ActivityOpenUI>()) {
        // Loops over a copy, because each withdrawal tells the card to remove that activity from
        // its own list.
        for (int activity : std::vector(card->activities())) {
            if (!isOfUse(activity)) withdrawNotice(activity);
        }
    }
    // Comes after the withdrawals, so that waiting notices join a card which holds only useful
    // ones.
    showWaitingNotices(arrival);
}

// ---- battlefields

static void onSetOut(const Event::MapChangeBegin& change) { battlefields().onSetOut(change); }
static void onMapChange(const Event::MapChange& change) { battlefields().onMapChange(change); }

// After a login, MapChangeEnd and EnterGameEnd come in either order.
template <class Arrival> static void onArrival(const Arrival&) {
    // The battlefields hear of the arrival before the landing. A map without a row causes no
    // onArrive().
    if (std::optional<BattleDefine::MapType> map = currentMapType()) battlefields().onArrive(*map);
    // While the change of map is still running, this is left to Event::ChangeMapDown, which calls
    // onLanded() later.
    if (!sceneProxy().playerIsChangeMapIng()) battlefields().onLanded();
}

static void onLanded(const Event::ChangeMapDown&) { battlefields().onLanded(); }

static void onModeChange(const Event::PlayerDataUpdate& update) {
    if (update.changed(&PlayerData::pkMode)) battlefields().onModeChange();
}

static void onBattleuiLoaded(const Event::BATTLEUI_LOADJ_COMP&) { battlefields().onMainScreen(); }

static void forgetBattlefield(const Event::BackLogin&) { battlefields().onTitleScreen(); }
// Replaces the whole list, so that neither seen marks nor waiting notices pass to the next login,
// perhaps of another player.
static void forgetOpenings(const Event::BackLogin&) { openings() = {}; }

// ---- the server's states

static void onSCActivityData(const SC_ACTIVITY_DATA& packet) {
    // Must come before the events: their listeners ask playHallInfo() whether an activity is open.
    playHallInfo().initServerData(packet.list);
    // The event only refers to packet.list. A listener that needs the records later must copy
    // them.
    eventBus().dispatch(Event::ActivityDataRefresh{packet.list});
    eventBus().dispatch(Event::LeftPanelsChange{});
    Event::DailyPlayRedUpdate update;
    for (const ActivityStateRecord& record : packet.list) {
        // An id that isn't in the catalogue gets the empty entry, which isn't daily, so it is
        // skipped here.
        if (!PlayHallDefine::cnfOf(record.id).isDaily) continue;
        update.idList.push_back(record.id);
    }
    if (!update.idList.empty()) eventBus().dispatch(update);
}

// Replaces only the moment that is kept for the activity, counted from now. Its state stays as the
// server last sent it.
static void onSCBattleEnd(const SC_BATTLE_END& end) { playHallInfo().setTime(end.activity, end.seconds); }

static void addScreens(UIManager& screens) {
    const ScreenEntry notice{.layout = "playhall/ActivityOpenUISkin", .isCard = true, .isPlayAudio = false};
    screens.add<ActivityOpenUI>(Screen::ActivityOpenUI, notice, ACTIVITY_ID::WORLD_BOSS1, ACTIVITY_STATE_OPEN);
    hud().addSlidingScreen(Screen::ActivityOpenUI);
    popUps().add(Screen::ActivityOpenUI, Turn::card);
    screens.add<BattleFieldDescUI>(Screen::BattleFieldDescUI, {.layout = "playhall/BattleFieldDescUISkin"},
                                   ACTIVITY_ID::CAMP, {});
    screens.add<BattleFieldRulesUI>(Screen::BattleFieldRulesUI,
                                    {.foreground = Foreground::world,
                                     .layout = "playhall/BattleFieldRulesUISkin",
                                     .isPlayAudio = false,
                                     .zOrder = -1},
                                    ACTIVITY_ID::CAMP);
    constexpr double secondsToRead = 10;
    popUps().add(Screen::BattleFieldRulesUI, {.turn = Turn::gain, .inFights = true}, secondsToRead);
}

static const Feature playHall("playHall", [](Client& client) {
    addScreens(client.uiManager);
    pursuits().addInterruption([] {  // in battles between players, the hero waits until the rules are closed
        return MapTypeUtil::isInPVP() && uiManager().isUIOpened(Screen::BattleFieldDescUI);
    });
    hud().addButton(FUNCBTNDEFINE::PLAY, {.open = [] { PlayHall::OpenPlayHall(); }});
    hud().addBadge(FUNCBTNDEFINE::PLAY, "dailyplay");
    // MapChangeEnd and BackLogin each have two listeners here, one for the notices and one for the
    // battlefields. The templates are named once for each event type that should run them.
    client.hear(PlayHall::onActivityDataRefresh);
    client.hear(showWaitingNotices<Event::LoginDataComplete>);
    client.hear(onNewMap);
    client.hear(showWaitingNotices<Event::BossFight>);
    client.hear(showWaitingNotices<Event::BATTLEUI_LOADJ_COMP>);
    client.hear(onEscort);
    client.hear(onSetOut);
    client.hear(onMapChange);
    client.hear(onArrival<Event::MapChangeEnd>);
    client.hear(onArrival<Event::EnterGameEnd>);
    client.hear(onLanded);
    client.hear(onModeChange);
    client.hear(onBattleuiLoaded);
    client.hear(forgetBattlefield);
    client.hear(forgetOpenings);
    // Way 84 leads to the page "daily", 131 and 132 both to "warPlay", but each way passes the
    // gate of its own function. The argument of the way isn't used.
    for (auto [way, function] : {std::pair(84, PLAY_HALL), {131, GUILD_WAR}, {132, CAMP}}) {
        gainWays().add(way, [function](int) { PlayHall::OpenPlayHall(function); });
    }
    client.on(onSCActivityData);
    client.on(onSCBattleEnd);
    client.network.ignore("SC_ACTIVITY_FINISH");
});
