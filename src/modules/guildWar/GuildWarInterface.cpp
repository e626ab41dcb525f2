/*
 * Copies the lobby packet into the client's kept data and gives the war's screens their actions:
 * opening windows, asking the server for what they show, and sending the player off to the boss or
 * the resources. Both walks share one helper, which starts auto-fight on arrival. The boss's
 * position and owner are read from the kept data, so these must have arrived first.
 */
#include "modules/guildWar/GuildWarInterface.h"

#include "config/ActivityRow.h"
#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "modules/guildWar/GuildWarDefine.h"
#include "modules/guildWar/GuildWarInfo.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/Pursuits.h"

// ---- the data

void GuildWarInfo::synPanelInfo(const SC_GUILD_WAR_PANEL& packet) {
    panel_info.guildName = packet.guildName;
    panel_info.roleName = packet.roleName;
    panel_info.rooms = packet.rooms;
    std::ranges::sort(panel_info.rooms, {}, &GuildWarRoomEntry::roomID);
    // A choice of 3 with two rooms left becomes 2. Without rooms min gives 0 and max lifts it to
    // 1, and chosenRoom() then returns nullptr. std::clamp wouldn't do here, because its upper
    // bound may not lie below the lower one.
    panel_info.lastRoomIndex = std::max(1, std::min(panel_info.lastRoomIndex, int(panel_info.rooms.size())));
}

// The pointer leads into panel_info.rooms, so don't keep it beyond the next synPanelInfo(), which
// replaces the list.
const GuildWarRoomEntry* GuildWarInfo::roomAt(int place) const {
    bool isThere = place >= 1 && place <= std::ssize(panel_info.rooms);
    return isThere ? &panel_info.rooms[std::size_t(place - 1)] : nullptr;
}

std::optional<ServerTime> GuildWarInfo::getActivityEndTime() const {
    return playHallInfo().getTime(ACTIVITY_ID::GUILD_WAR);
}

namespace GuildWarInterface {

void openEnterUI() {
    constexpr int textJoinConditions = 86669;
    if (master().attributes().level < conf::activity_all().at(ACTIVITY_ID::GUILD_WAR).join_level)
        return refuse(textJoinConditions);
    uiManager().openUI(Screen::GuildWarMainWindowUI);
}

void openGuildWarBossUI() {
    for (int kind = 0; kind < GUILD_WAR_BUFFS; ++kind) network().sendMsg(CS_GUILD_WAR_BUFF{kind});
    uiManager().openUI(Screen::GuildWarBossUI);
}

void openGuildWarRankUI(int type) {
    uiManager().openUI(Screen::GuildWarRankUI, type);
    // The server sends the present war's ranking unasked after each score; that of the last war
    // must be requested.
    if (type == GuildWarDefine::RANK_OF_LAST_WAR) network().sendMsg(CS_GUILD_WAR_TOP_10{});
}

// Walks there and fights. After a respawn auto-fight returns to that post.
static void goAndFight(AutoFightPost post) {
    auto fight = [post] {
        onHook().startHookByCondition();
        onHook().guard(post);
    };
    pursuits().begin({.goOn = [post, fight] {
        sceneProxy().resetPlayerTargetId();
        sceneProxy().playerMoveTo({}, post.now(), {.fly = false, .onArrive = fight});
    }});
}

void gotoBoss() {
    const GuildWarHolder& boss = guildWarInfo().boss_info;
    goAndFight({{float(boss.masterX), float(boss.masterY)}, GuildWarDefine::BOSS_ID});
}

void gotoResArea() {
    auto [first, second] = GuildWarDefine::RES_POINTS;
    // While the position is unknown, the first point stands in for it, so its distance is 0 and it
    // is chosen. Equal distances, as at x = 1500, also lead to the first.
    Vec2 own = sceneProxy().getPlayerPosition().value_or(first);
    goAndFight({(second - own).length() < (first - own).length() ? second : first});
}

// Players without a guild and bosses without an owner both have an empty guild name.
bool isAttack() {
    const std::string& holder = guildWarInfo().boss_info.guildName;
    return holder.empty() || master().attributes().guildName != holder;
}

}
