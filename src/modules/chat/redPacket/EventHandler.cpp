#include "config/BossRow.h"
#include "config/ChatRow.h"
#include "config/MonsterRow.h"
#include "config/SystemParamRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "modules/chat/ChatInterface.h"
#include "modules/chat/redPacket/RedPacketInfo.h"
#include "modules/chat/redPacket/RedpacketTipsUI.h"
#include "modules/chat/redPacket/WorldBossREUI.h"
#include "modules/guild/Guild.h"
#include "modules/guild/GuildRedPacket.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/master/NewDay.h"
#include "protocol/BagProtocol.h"
#include "protocol/BossProtocol.h"
#include "qkgame/SceneEvents.h"

static constexpr int textPacketGone = 120019;
static constexpr int useCodeOfPackets = 142;

void ChatInterface::openFirstRedPacket() {
    const std::vector<RedBagVo>& waiting = kept<RedPacketInfo>().getWaitGotRedBag();
    if (!waiting.empty()) uiManager().openUI(Screen::WorldBossREUI, waiting.front());
}

static void onSCRedbagSend(const SC_REDBAG_SEND& offer) {
    RedPacketInfo& info = kept<RedPacketInfo>();
    bool hasHadEnough = offer.packet.itype == RedPacketType::pay &&
                        info.gotPayRedPacketNum >= conf::systemParam(ChatDefine::paramPayPacketsPerDay);
    const auto& pot = kept<GuildRedPacket>().state;
    bool hasHadPot = pot && pot->isGot > 0;  // after a share of the guild's pot, no packet is offered
    if (!hasHadEnough && !hasHadPot) info.addWaitGotRedBag(offer.packet);
}

// The text that tells why the player got nothing; 0: he has got his share.
static int refusalOf(GrabState state) {
    switch (state) {
    case GrabState::gone: return textPacketGone;
    case GrabState::empty: return 120025;
    case GrabState::enoughForToday: return 120026;
    case GrabState::notForHim: return 120027;
    case GrabState::notOpen: return 120028;
    default: return 0;
    }
}

static void onSCRedbagGrab(const SC_REDBAG_GRAB& grab) {
    RedPacketInfo& info = kept<RedPacketInfo>();
    // On a slow line, another red packet's window may be open or waiting by now: it stays.
    const auto* window = uiManager().opened<WorldBossREUI>();
    bool isShown = window && window->packetId() == grab.id;
    // the first answer was lost with the connection
    if (grab.state == GrabState::gotAlready) {
        info.removeTopRedBag(grab.id);
        if (isShown) {
            uiManager().closeUI(Screen::WorldBossREUI);
            network().sendMsg(CS_REDBAG_LOGS{grab.id});
        }
    } else if (int refusal = refusalOf(grab.state)) {
        refuse(refusal);
        if (isShown) uiManager().closeUI(Screen::WorldBossREUI);
        info.removeTopRedBag(grab.id);
        if (grab.state == GrabState::enoughForToday) info.clearAllRechargeRedPacket();
    } else {
        info.removeTopRedBag(grab.id);
        info.clearEmptyRedPacket(grab.emptyList);
        eventBus().dispatch(Event::RefreshRedPacketView{grab});
    }
    network().sendMsg(CS_REDBAG_PANEL{});
    network().sendMsg(CS_REDBAG_GUILD{});
}

static void onSCRedbagPanel(const SC_REDBAG_PANEL& panel) {
    RedPacketInfo& info = kept<RedPacketInfo>();
    info.redBagLogList = panel.list;
    info.gotPayRedPacketNum = panel.gotNum;
    std::vector<std::int64_t> grabbed;
    for (const RedBagLog& log : panel.list) grabbed.push_back(log.redid);
    info.clearEmptyRedPacket(grabbed);
}

static void beginDay(const Event::PassDay&) { kept<RedPacketInfo>().gotPayRedPacketNum = 0; }

static void onSCRedbagLogs(const SC_REDBAG_LOGS& logs) {
    if (logs.state == GrabState::gone) return refuse(textPacketGone);
    // On a slow line, the player may have tapped twice, or have opened another red packet meanwhile.
    if (uiManager().isUIOpened(Screen::WorldBossREUI)) return;
    kept<RedPacketInfo>().redBagDetails = logs.details;
    uiManager().openUI(Screen::WorldBossREUI, {.itype = logs.details.type, .playername = logs.details.playername});
}

static void usePacketItem(const BagUnit& unit) {
    int row = 1;
    for (const PlayerRedbagRow& kind : conf::player_redbag().rows()) {
        if (kind.item == unit.itemTId) row = kind.id;
    }
    uiManager().openUI(Screen::RedpacketTipsUI, row);
}

static void forgetPackets(const Event::BackLogin&) { kept<RedPacketInfo>() = {}; }

static void forgetGuildPackets(const Event::GuildLeft&) { kept<RedPacketInfo>().clearGuildRedPackets(); }

// ---- a boss's red packet: if the player doesn't open it at once, it is listed with the others

// The boss's map that the player entered last, and the one before it.
struct LastLair {
    int mapId = 0, previousMapId = 0;
    double enteredAt = 0;        // by timers()
    std::int64_t redPacket = 0;  // the id of its boss's latest one; 0: the player was offered none
};

static void noteLair(const Event::MapChange& change) {
    LastLair& last = kept<LastLair>();
    if (conf::bossOfMap(change.mapId) && last.mapId != change.mapId)
        last = {.mapId = change.mapId, .previousMapId = last.mapId, .enteredAt = timers().now()};
}

// This comes some seconds after the victory. By then the player may have gone to the next boss.
static void onSCBeginRedenvelope(const SC_BEGIN_REDENVELOPE& packet) {
    LastLair& last = kept<LastLair>();
    bool hasJustCome = last.previousMapId != 0 && timers().now() - last.enteredAt < secondsToTheRedPacket;
    const BossRow* boss = conf::bossOfMap(hasJustCome ? last.previousMapId : last.mapId);
    if (!boss) return;
    RedBagVo offer{.id = packet.id,
                   .itype = RedPacketType::boss,
                   .playername = conf::monster().at(boss->id).name,
                   .money = packet.money,
                   .num = packet.num};
    if (!hasJustCome) last.redPacket = packet.id;
    kept<RedPacketInfo>().addWaitGotRedBag(offer);
    uiManager().openUI(Screen::WorldBossREUI, offer);
}

// The server only sends this for the boss of the player's map.
static void onSCUpdateRedenvelope(const SC_UPDATE_REDENVELOPE& share) {
    std::int64_t id = kept<LastLair>().redPacket;
    if (id != 0)
        eventBus().dispatch(Event::WorldBossRedUpdate{id, share.remain, share.num, share.playerName, share.robNum});
}

static const Feature redPacket("redPacket", [](Client& client) {
    client.on(onSCRedbagSend);
    client.on(onSCRedbagGrab);
    client.on(onSCRedbagPanel);
    client.on(onSCRedbagLogs);
    client.on(onSCBeginRedenvelope);
    client.on(onSCUpdateRedenvelope);
    client.network.ignore("SC_GET_REDENVELOPE");
    client.hear(forgetPackets);
    client.hear(forgetGuildPackets);
    client.hear(beginDay);
    client.hear(noteLair);
    client.uiManager.add<RedpacketTipsUI>(Screen::RedpacketTipsUI, {.layout = "chat/RedpacketTipsUISkin"}, 1);
    client.uiManager.add<WorldBossREUI>(
        Screen::WorldBossREUI, {.layout = "chat/WorldBossREUISkin"},
        {.id = 1, .itype = RedPacketType::world, .playername = "叶知秋", .money = 200, .num = 8});
    popUps().add(Screen::WorldBossREUI, {.turn = Turn::award, .max = Foreground::window}, 15);
    useCodes().add(useCodeOfPackets, usePacketItem);
});
