/*
 * Connects the guild war to the client. Packet handlers store what arrives in guildWarInfo() and
 * dispatch an event afterwards, so listeners already find the new state there; the result of the
 * war instead goes straight to its window. enterWar() and leaveWar() open and close the battle
 * screen, and the flag set on entering makes the next info packet count as the first. The feature
 * object at the end registers the handlers, the screens and the ways into the war.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/dialogs/LeaveQuestion.h"
#include "core/ui/PopUps.h"
#include "modules/guide/GuideInterface.h"
#include "modules/guild/Guild.h"
#include "modules/guildWar/GuildWarDefine.h"
#include "modules/guildWar/GuildWarInfo.h"
#include "modules/guildWar/GuildWarInterface.h"
#include "modules/guildWar/ui/GuildWarBattleUI.h"
#include "modules/guildWar/ui/GuildWarMainUI.h"
#include "modules/guildWar/ui/GuildWarScreens.h"
#include "modules/item/GainWays.h"
#include "modules/playHall/Battlefields.h"
#include "modules/playHall/PlayHall.h"
#include "protocol/NoticeProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/WorldNeeds.h"

// ---- packets

static void onSCGuildWarPanel(const SC_GUILD_WAR_PANEL& packet) {
    guildWarInfo().synPanelInfo(packet);
    eventBus().dispatch(Event::GuildWarPanelUpdate{});
}

// The first packet tells the player to attack or defend the boss. Later ones do so when the boss has a new owner.
static void onSCGuildWarInfo(const SC_GUILD_WAR_INFO& packet) {
    constexpr int textAttack = 86665, textDefend = 86666;
    constexpr float tipSeconds = 5;
    GuildWarInfo& info = guildWarInfo();
    // Reads the flag that enterWar() set and clears it in one step, so later packets of the same
    // visit aren't first.
    bool isFirst = std::exchange(info.isFirstInfo, false);
    // The comparison needs the old owner, so it must come before boss_info is overwritten. A
    // packet that names the same guild again gives no tip.
    bool isNews = isFirst || packet.holder.guildName != info.boss_info.guildName;
    info.boss_info = packet.holder;
    if (isNews) GuideInterface::showWordTips(tipSeconds, 0, GuildWarInterface::isAttack() ? textAttack : textDefend);
    // The event carries true only for a change of owner during the visit, not for the first
    // packet.
    eventBus().dispatch(Event::GuildWarInfoUpdate{isNews && !isFirst});
    if (isFirst) GuildWarInterface::gotoBoss();
}

static void onSCGuildWarBuff(const SC_GUILD_WAR_BUFF& packet) {
    // The kind is used as an index into boss_buff, so values outside 0 to GUILD_WAR_BUFFS - 1 are
    // dropped without an event. The test comes before the cast, which would turn -1 into a huge
    // index.
    if (packet.kind < 0 || packet.kind >= GUILD_WAR_BUFFS) return;
    guildWarInfo().boss_buff[std::size_t(packet.kind)] = packet.buff;
    eventBus().dispatch(Event::GuildWarBuffUpdate{});
}

static void onSCGuildWarBossHurt(const SC_GUILD_WAR_BOSS_HURT& packet) {
    guildWarInfo().boss_hurt_info = packet.data;
    eventBus().dispatch(Event::GuildWarBossHurtUpdate{});
}

static void onSCGuildWarMyInfo(const SC_GUILD_WAR_MY_INFO& packet) {
    guildWarInfo().my_info = packet;
    eventBus().dispatch(Event::GuildWarMyInfoUpdate{});
}

// Stored without an event, so a reader sees the new list only when it next looks.
static void onSCGuildWarPointlist(const SC_GUILD_WAR_POINTLIST& packet) { guildWarInfo().point_list = packet; }

static void onSCGuildWarBossrank(const SC_GUILD_WAR_BOSSRANK& packet) {
    guildWarInfo().boss_rank = packet.ranking;
    eventBus().dispatch(Event::GuildBossrankUpdate{});
}

static void onSCGuildWarTop10(const SC_GUILD_WAR_TOP_10& packet) {
    guildWarInfo().top10 = packet.ranking;
    eventBus().dispatch(Event::GuildWarTop10Update{});
}

static void onSCGuildWarResult(const SC_GUILD_WAR_RESULT& packet) {
    // The question about leaving has lost its point once the war is over, so it is closed before
    // the result opens.
    closeTips(leaveQuestion);
    uiManager().openUI(Screen::GuildWarResultUI, packet.result);
}

// ---- entering and leaving

static void enterWar() {
    // Set before the screen opens, so that each entry gets its own tip and walk to the boss, even
    // if an earlier visit has already used up the flag.
    guildWarInfo().isFirstInfo = true;
    uiManager().openUI(Screen::GuildWarBattleUI);
}

static void leaveWar() { uiManager().closeUI(Screen::GuildWarBattleUI); }

// The registrations run when this function is called with the client, not when the static object
// is created. client.on() is given only the handler, whose parameter type names the packet.
static const Feature guildWar("guildWar", [](Client& client) {
    client.on(onSCGuildWarPanel);
    client.on(onSCGuildWarInfo);
    client.on(onSCGuildWarBuff);
    client.on(onSCGuildWarBossHurt);
    client.on(onSCGuildWarMyInfo);
    client.on(onSCGuildWarPointlist);
    client.on(onSCGuildWarBossrank);
    client.on(onSCGuildWarTop10);
    client.on(onSCGuildWarResult);
    client.network.ignore("SC_GUILD_WAR_KICKOUT");
    // Reads the owner at each call, so the world gets the current name and not the one from
    // registration.
    worldNeeds().guildWarHolder = [] { return guildWarInfo().boss_info.guildName; };

    UIManager& screens = client.uiManager;
    screens.add<GuildWarMainWindowUI>(Screen::GuildWarMainWindowUI, {.layout = WindowUI::layout});
    screens.add<GuildWarBattleUI>(Screen::GuildWarBattleUI, Battlefields::panel);
    screens.add<GuildWarBossUI>(Screen::GuildWarBossUI, {});
    screens.add<GuildWarRankUI>(Screen::GuildWarRankUI, {}, GuildWarDefine::RANK_OF_LAST_WAR);
    screens.add<GuildWarResultUI>(Screen::GuildWarResultUI, {.foreground = Foreground::presentation},
                                  {{}, "流云山庄", 1, {{1030001, 800}, {7170001, 8}}, 2, 340, 900, 1});
    popUps().addToFights(Screen::GuildWarBattleUI);
    popUps().add(Screen::GuildWarResultUI, Turn::award);
    // Hands over enterWar() and leaveWar() as functions, so the general battlefield code can start
    // and end this war without knowing its screens.
    battlefields().add({.map = BattleDefine::MAP_TYPE_GUILD_WAR,
                        .activity = ACTIVITY_ID::GUILD_WAR,
                        .enter = enterWar,
                        .leave = leaveWar,
                        .hasRules = true,
                        .pkMode = PK_MODE_GUILD});
    // getHasGuild is passed as a function and not as a result, so joining or leaving a guild later
    // still counts.
    activities().add({ACTIVITY_ID::GUILD_WAR}, {.go = GuildWarInterface::openEnterUI,
                                                .wantsNotice = GuildInterface::getHasGuild,
                                                .mayAdvertise = GuildInterface::getHasGuild});
    gainWays().add(118, [](int) { GuildWarInterface::openEnterUI(); });
});
