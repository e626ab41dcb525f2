/*
 * Gives other modules their way into the guild: they can ask about it, enter its home, and open or
 * close its windows. State is read from guildInfo(), while actions go out as messages to the
 * server or to the UI manager. Conditions are checked before anything is sent or opened, and a
 * refused player is usually told why.
 */
#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "core/utils/Time.h"
#include "modules/funcOpen/Gate.h"
#include "modules/guild/Guild.h"
#include "modules/guild/GuildInfo.h"
#include "modules/guild/GuildScreens.h"
#include "modules/master/EscortState.h"
#include "modules/master/Master.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "protocol/MapProtocol.h"
#include "qkgame/define/BattleDefine.h"

static constexpr int textNoGuild = 6032;

bool GuildInterface::getHasGuild() { return guildInfo().getHasGuild(); }
std::int64_t GuildInterface::getGuildAllSkillFight() { return guildInfo().getGuildAllSkillFight(); }

// An empty text means that the player may enter now, so callers test for emptiness.
std::string GuildInterface::whyNoHomeYet() {
    constexpr int textWait = 18098;
    std::int64_t wait = guildInfo().getGuildHomeCD();
    return wait > 0 ? lang(textWait, Time::getDHMSStringByTime(double(wait))) : "";
}

// The checks run in order and the first that fails ends the attempt, so the player sees one reason
// at a time.
void GuildInterface::enterGuildHome() {
    constexpr int textJoinGuild = 100539;
    if (!Gate().when(getHasGuild, textJoinGuild).entry(ENTRY_GUILD_MAP).checkOrSay()) return;
    if (std::string wait = whyNoHomeYet(); !wait.empty()) return refuse(wait);
    if (EscortState::inConvoyOrGuard()) return refuse(texts::notWhileEscorting);
    if (!sceneProxy().mayFlyOrSay(0)) return;
    // Set only after all checks have passed, so a refused attempt leaves the effect of the next
    // map change alone.
    sceneProxy().setChangeMapEffect(BattleDefine::MAP_CHANGE_EFFECT_TYPE_FLY_OUT_SHOSE);
    network().sendMsg(CS_GUILD_ENTERMAP{});
}

bool GuildInterface::checkInOpenTime() {
    const ActivityStateRecord* beast = playHallInfo().getActivityData(ACTIVITY_ID::GUILD_BOSS);
    // Without a record of the activity the beast counts as not open.
    return beast && beast->state == ACTIVITY_STATE_OPEN;
}

void GuildInterface::openGuildUIByType(const std::string& page) {
    if (!getHasGuild()) return refuse(textNoGuild);
    // The boss panel is requested whichever page is opened.
    network().sendMsg(CS_GUILD_BOSSPANEL{});
    uiManager().openUI(Screen::GuildFrameUI, page);
}

void GuildInterface::openGuildNoJoinUI() {
    if (!uiManager().isUIOpened(Screen::GuildNoJoinWindowUI)) uiManager().openUI(Screen::GuildNoJoinWindowUI);
}

// True means that a window was called for, which without a guild is the one for players who have
// none. False means only that the function isn't open yet.
bool GuildInterface::openGuildDonatePanel() {
    if (!Gate().entry(ENTRY_GUILD, texts::functionNotOpen).checkOrSay()) return false;
    if (getHasGuild()) uiManager().openUI(Screen::GuildDonateUI);
    else openGuildNoJoinUI();
    return true;
}

// The event goes out before the windows close, so listeners can still find them open. The frame is
// closed last, and GuildNoJoinWindowUI isn't in the list and stays open.
void GuildInterface::closeGuildUI() {
    eventBus().dispatch(Event::GuildWindowsClose{});
    for (const char* screen : {Screen::GuildApplyListUI.name, Screen::GuildBulltinUI.name,
                               Screen::GuildPositionSetUI.name, Screen::GuildImpeachUI.name, Screen::GuildDonateUI.name,
                               Screen::GuildSkillUI.name, Screen::GuildRedpacketUI.name, Screen::GuildFrameUI.name}) {
        if (uiManager().isUIOpened(screen)) uiManager().closeUI(screen);
    }
}

void GuildInterface::invite(PlayerId player) {
    if (getHasGuild()) network().sendMsg(CS_GUILD_INVITE{player});
    else refuse(textNoGuild);
}
