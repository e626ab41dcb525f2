/*
 * Connects the guild mine with the rest of the client. The Feature at the end registers the packet
 * handlers, the windows, the red dot and a way to gain items. A handler typically says why a
 * request was refused, stores new data in guildMineInfo() and then dispatches an event, on which
 * windows and badges read that data again. openGuildMine() is the entrance for other features and
 * checks the conditions before it opens the window. The first data is requested once the player
 * has entered the game.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"
#include "core/ui/Helpers.h"
#include "modules/funcOpen/Gate.h"
#include "modules/guild/Guild.h"
#include "modules/guild/GuildInfo.h"
#include "modules/guildMine/GuildMineInfo.h"
#include "modules/guildMine/GuildMineInterface.h"
#include "modules/guildMine/ui/GuildMineUI.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/playerInfo/PlayerInfo.h"

// ---- for other features

std::optional<GuildMineName> GuildMineInterface::getMineName(int mineId) {
    const MiningRow* mine = conf::mining_config().find(mineId);
    // An unknown id gives an empty optional, which callers have to expect.
    if (!mine) return {};
    return GuildMineName{mine->name, GuildMineDefine::colorOf(*mine)};
}

// Rounded up, so that nobody comes too early.
static std::string mineWaitText(std::int64_t seconds) {
    constexpr int textMinutes = 70214, textHours = 70215;
    // 61 seconds give (61 + 59) / 60 = 2 minutes, and 3601 seconds give (3601 + 3599) / 3600 = 2
    // hours. Just below the hour, 3599 seconds are shown as 60 minutes.
    return seconds >= 3600 ? lang(textHours, (seconds + 3599) / 3600) : lang(textMinutes, (seconds + 59) / 60);
}

bool GuildMineInterface::openGuildMine(const std::string& page) {
    constexpr int textNoGuild = 6032, textWait = 100275, textNoPage = 100252;
    // Must come before the check of the time, because checkEnterGuildTime() is false without a
    // guild too, and the player would then be told to wait.
    if (!Gate().when(GuildInterface::getHasGuild, textNoGuild).entry(ENTRY_GUILD_MINE).checkOrSay()) return false;
    if (!GuildMineInfo::checkEnterGuildTime()) {
        std::int64_t memberSeconds = gameClock().getServerTime().seconds - guildInfo().getEnterGuildTime();
        // What remains is the required time minus the time already spent in the guild.
        refuse(textWait, mineWaitText(GuildMineDefine::LIMIT_ENTER_TIME - memberSeconds));
        return false;
    }
    // One of the two functions is enough, as the window serves both digging and helping.
    auto isAnyOpen = [] { return Gate().func(GUILD_MIME).ok() || Gate().func(GUILD_MINE_ASSIST).ok(); };
    // The window is opened only if the check passes, and the result tells the caller whether it
    // did open.
    return Gate().when(isAnyOpen, textNoPage).checkOrSay() && uiManager().openUI(Screen::GuildMineUI, page);
}

// ---- data from the server

template <class Result>
static void sayIfRefused(Result result, std::initializer_list<std::pair<Result, int>> refusals) {
    // A result that isn't in the table says nothing. Success therefore passes silently, and
    // callers that act on it have to test for it themselves.
    for (auto [code, text] : refusals) {
        if (code == result) refuse(text);
    }
}

static void onSCMiningInfo(const SC_MINING_INFO& packet) {
    // Stored before the event goes out, since listeners such as the badge read guildMineInfo() as
    // soon as they hear it.
    guildMineInfo().synMiningInfo(packet);
    eventBus().dispatch(Event::MiningInfoUpdate{});
}

static void onSCMining(const SC_MINING& packet) {
    // Only reports refusals; neither the stored data nor any listener is touched by this answer.
    sayIfRefused(packet.result, {{SC_MINING::refused, 100244},
                                 {SC_MINING::hasNoGuild, 100245},
                                 {SC_MINING::isTooNew, 100246},
                                 {SC_MINING::hasNoneLeft, 100247},
                                 {SC_MINING::isGone, 100248},
                                 {SC_MINING::isNotFreeYet, 100249},
                                 {SC_MINING::hasTooLittle, 100250},
                                 {SC_MINING::tooManyWait, 100251},
                                 {SC_MINING::isNotOpen, 100252}});
}

static void onSCReqRefresh(const SC_REQ_REFRESH& packet) {
    sayIfRefused(packet.result, {{SC_REQ_REFRESH::refused, 100255},
                                 {SC_REQ_REFRESH::noneIsFree, 100256},
                                 {SC_REQ_REFRESH::hasTooLittle, 100257}});
}

static void onSCMyMiningInfo(const SC_MY_MINING_INFO& packet) {
    guildMineInfo().myMiningInfo = packet;
    eventBus().dispatch(Event::MyMiningInfoUpdate{});
}

static void onSCGetAssist(const SC_GET_ASSIST& packet) {
    constexpr int textCalled = 100258;
    sayIfRefused(packet.result, {{SC_GET_ASSIST::refused, 100259}, {SC_GET_ASSIST::needsNobody, 100260}});
    // The waiting time starts only if help was really called, so a refused call can be repeated at
    // once.
    if (packet.result != SC_GET_ASSIST::called) return;
    say(textCalled);
    guildMineInfo().setReqAssistCd(packet.produceTime);
    eventBus().dispatch(Event::MyMiningInfoUpdate{});  // starts the countdown on the button that calls for help
}

static void onSCGetMyMining(const SC_GET_MY_MINING& packet) {
    sayIfRefused(packet.result, {{SC_GET_MY_MINING::refused, 100261},
                                 {SC_GET_MY_MINING::isGone, 100262},
                                 {SC_GET_MY_MINING::isNotThere, 100263}});
    if (packet.result != SC_GET_MY_MINING::paid) return;
    // produceTime is the key under which setReqAssistCd() has noted the call. With the award paid,
    // the entry has no further use.
    guildMineInfo().clearReqAssistCd(packet.produceTime);
    eventBus().dispatch(Event::GetMiningAward{packet.produceTime});
}

// Shared by the handlers that remove, add or update single mines. The complete list in
// onSCTransMiningInfo() sends only the first of these events.
static void tellMateMines() {
    eventBus().dispatch(Event::AssistInfoUpdate{});
    eventBus().dispatch(Event::MiningFreeDigUpdate{});
}

static void onSCTransMiningInfo(const SC_TRANS_MINING_INFO& packet) {
    guildMineInfo().synTransMiningInfo(packet);
    eventBus().dispatch(Event::AssistInfoUpdate{});
}

static void onSCTransMiningDel(const SC_TRANS_MINING_DEL& packet) {
    guildMineInfo().delTransMining(packet.playerId, packet.produceTime);
    tellMateMines();
}

static void onSCTransMiningAdd(const SC_TRANS_MINING_ADD& packet) {
    guildMineInfo().addTransMining(packet.list);
    tellMateMines();
}

static void onSCTransMiningUpdate(const SC_TRANS_MINING_UPDATE& packet) {
    guildMineInfo().updateTransMining(packet.list);
    tellMateMines();
}

static void noteCarried(int transTimes) {
    // Before the list has arrived there's no place for the number. It can be dropped, because the
    // list brings its own transTimes.
    if (guildMineInfo().transMiningInfo) guildMineInfo().transMiningInfo->transTimes = transTimes;
    eventBus().dispatch(Event::AssistTimesUpdate{});
}

static void onSCMiningTrans(const SC_MINING_TRANS& packet) {
    sayIfRefused(packet.result, {{SC_MINING_TRANS::refused, 100265},
                                 {SC_MINING_TRANS::isGone, 100266},
                                 {SC_MINING_TRANS::hasNoneLeft, 100267},
                                 {SC_MINING_TRANS::isNotOpen, 100268},
                                 {SC_MINING_TRANS::carriesAnother, 100269}});
    // Runs after a refusal as well, so the count is taken from the packet whatever the result was.
    noteCarried(packet.transTimes);
}

static void onSCDailyTransTime(const SC_DAILY_TRANS_TIME& packet) { noteCarried(packet.transTimes); }

static void onSCFinishNow(const SC_FINISH_NOW& packet) {
    sayIfRefused(packet.result, {{SC_FINISH_NOW::refused, 100271},
                                 {SC_FINISH_NOW::isGone, 100262},
                                 {SC_FINISH_NOW::isThere, 100272},
                                 {SC_FINISH_NOW::hasTooLittle, 100273}});
    // Nothing is stored here; the event only makes listeners look again at what they show.
    if (packet.result == SC_FINISH_NOW::arrived) eventBus().dispatch(Event::MiningFreeDigUpdate{});
}

static void onSCGetAssistAward(const SC_GET_ASSIST_AWARD& packet) {
    sayIfRefused(packet.result, {{SC_GET_ASSIST_AWARD::refused, 100261},
                                 {SC_GET_ASSIST_AWARD::isGone, 100262},
                                 {SC_GET_ASSIST_AWARD::isNotThere, 100274}});
    if (packet.result != SC_GET_ASSIST_AWARD::paid) return;
    // Owner and time together identify a mine of another member, so listeners can find the right
    // row.
    eventBus().dispatch(Event::GetAssistAwardSuccess{packet.playerId, packet.produceTime});
}

// Asked for without waiting for the window, since the red dot needs the data before the player
// opens it.
static void onEnterGameEnd(const Event::EnterGameEnd&) { askForMines(); }

static void onGuildWindowsClose(const Event::GuildWindowsClose&) {
    if (uiManager().isUIOpened(Screen::GuildMineUI)) uiManager().closeUI(Screen::GuildMineUI);
}

static const Feature guildMine("guildMine", [](Client& client) {
    client.on(onSCMiningInfo);
    client.on(onSCMining);
    client.on(onSCReqRefresh);
    client.on(onSCMyMiningInfo);
    client.on(onSCGetAssist);
    client.on(onSCGetMyMining);
    client.on(onSCTransMiningInfo);
    client.on(onSCTransMiningDel);
    client.on(onSCTransMiningAdd);
    client.on(onSCTransMiningUpdate);
    client.on(onSCMiningTrans);
    client.on(onSCDailyTransTime);
    client.on(onSCFinishNow);
    client.on(onSCGetAssistAward);
    client.hear(onEnterGameEnd);
    client.hear(onGuildWindowsClose);
    client.uiManager.add<GuildMineUI>(Screen::GuildMineUI, {}, "");
    client.uiManager.add<GuildMineGoldTipsUI>(Screen::GuildMineGoldTipsUI, {.layout = "guildMine/GoldCostTipsUISkin"},
                                              FIRST_BOT, 1, 700);
    // The dot is worked out again when one of these events occurs. If checkRedPointInGuildSys()
    // comes to depend on something new, its event belongs in this list, or the dot goes stale.
    badges()
        .add<Event::MiningInfoUpdate, Event::MyMiningInfoUpdate, Event::AssistInfoUpdate, Event::AssistTimesUpdate,
             Event::MiningFreeDigUpdate, Event::SelfGuildInfoChange, Event::ClosedEntryUpdate>(
            "guildMine", [] { return guildMineInfo().checkRedPointInGuildSys(); });
    // Returns whether the window has opened; the argument isn't needed.
    gainWays().add(90, [](int) { return GuildMineInterface::openGuildMine(""); });
});
