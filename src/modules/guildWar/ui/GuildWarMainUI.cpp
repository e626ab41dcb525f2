/*
 * Shows the guild war's page before the battle: last war's winner, the entry conditions and a list
 * of rooms to join. The server fills guildWarInfo().panel_info, and refreshUI() redraws the page
 * from it whenever the panel data or the activities change. A tap on a room goes through
 * chooseRoom(), which checks the room and remembers it, then the conditions in whyNot(), and ends
 * in join().
 */
#include "modules/guildWar/ui/GuildWarMainUI.h"

#include "core/dialogs/InfoTipsUI.h"
#include "core/net/Network.h"
#include "core/utils/SharedTexts.h"
#include "modules/guildWar/GuildWarDefine.h"
#include "modules/guildWar/GuildWarInfo.h"
#include "modules/guildWar/GuildWarInterface.h"
#include "modules/master/Master.h"
#include "modules/playHall/PlayHall.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "protocol/MapProtocol.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textTitle = 100306, textRoom = 100304, textFirstRoom = 100293, textJoin = 130357;
// textFirstRoom, above, starts a run of consecutive text ids, one for each of the namedRooms
// rooms.
static constexpr int textWinner = 130359, textGuildLeader = 18001, textChoose = 130356;
static constexpr int textRooms = 130358, textRoomClosed = 100305;
static constexpr int textNeeds = 130365, textRules = 100303;
static constexpr int textJoinConditions = 86669, textIsThere = 50134001, textLevelAndGuild = 50134002, namedRooms = 9;

// Places count from 1. Place 1 takes text 100293 and place 9 takes 100301; from place 10 on the
// plain number is used.
static std::string roomName(int place) {
    return lang(textRoom, place <= namedRooms ? lang(textFirstRoom + place - 1) : std::to_string(place));
}

namespace {

// The path "." binds the row itself, so that a tap anywhere on the line works like its button.
struct RoomRow : Bound {
    Child<Control> line{this, "."};
    Child<Label> txtName{this, "txtName"};
    Child<Button> btnJoin{this, "btnJoin"};
};

}

WindowData GuildWarMainWindowUI::getWindowData() {
    return {.page = pageKind<GuildWarMainUI>("guildWar/GuildWarMainUISkin"),
            .name = lang(textTitle),
            .coinList = {"gold", "guildDonate"},
            .bg = "map/9051/hegemony.jpg"};
}

void GuildWarMainUI::build() {
    BattlefieldPage::build();
    txtNeeds->setString(lang(textNeeds));
    txtNeeded->setString(lang(textLevelAndGuild, row().join_level));
    btnRules->onClick = [this] { showHelp(lang(textRules), lang(row().activity_dec), btnRules.get()); };
    btnRoom->setString(lang(textChoose));
    txtRooms->setString(lang(textRooms));
    btnRank->onClick = [] { GuildWarInterface::openGuildWarRankUI(GuildWarDefine::RANK_OF_LAST_WAR); };
    btnRoom->onClick = [this] { toggleRoomList(); };
    // A disabled button still answers a click, by telling why the player can't join. The result is
    // dropped because only the message matters here.
    btnRoom->onDisableClick = [this](Button&) { mayJoinOrSay(); };
    btnCloseRooms->onClick = [this] { rooms->setVisible(false); };
}

void GuildWarMainUI::onShow() {
    BattlefieldPage::onShow();
    rooms->setVisible(false);
    // Draws what is already known first; the answer to the request below brings a second refresh
    // through the event.
    refreshUI();
    network().sendMsg(CS_GUILD_WAR_PANEL{});
    listen<Event::GuildWarPanelUpdate, Event::ActivityDataRefresh>(&GuildWarMainUI::refreshUI);
}

std::string GuildWarMainUI::openCaption() { return lang(textJoin); }

void GuildWarMainUI::refreshUI() {
    bool hasRooms = PlayHall::checkActivityOpen(ACTIVITY_ID::GUILD_WAR);
    btnRoom->setState(hasRooms ? Button::UI_BUTTON_NORMAL : Button::UI_BUTTON_DISABLE);
    // An open list would otherwise stay on screen although its button no longer toggles it.
    if (!hasRooms) rooms->setVisible(false);
    const GuildWarInfo::Panel& info = guildWarInfo().panel_info;
    auto orNone = [](const std::string& name) { return name.empty() ? lang(texts::none) : name; };
    txtWinner->setString(lang(textWinner) + " " + orNone(info.guildName));
    txtLeader->setString(lang(textGuildLeader) + " " + orNone(info.roleName));
    txtRoom->setString(roomName(info.lastRoomIndex));
    // The handlers keep the place and not the entry, because the list can be replaced while the
    // rows are still shown; chooseRoom() looks the room up again.
    fill(*roomList, info.rooms, [this](RoomRow& row, const GuildWarRoomEntry&, int place) {
        row.txtName->setString(roomName(place));
        row.btnJoin->setString(lang(textJoin));
        row.btnJoin->onClick = [this, place] { chooseRoom(place); };
        onTap(*row.line, [this, place] { chooseRoom(place); });
    });
}

// The rooms are listed even before the war begins.
void GuildWarMainUI::toggleRoomList() {
    // Asks for fresh rooms only when the list is about to open, not when it closes.
    if (!rooms->isVisible()) network().sendMsg(CS_GUILD_WAR_PANEL{});
    rooms->setVisible(!rooms->isVisible());
}

// The first reason found is the one told: level and guild, then being on the war's map already,
// then the general reasons of the base page.
PlayHall::Refusal GuildWarMainUI::whyNot() {
    const PlayerData& own = master().attributes();
    if (own.level < row().join_level || own.guildId == GuildId::None) return lang(textJoinConditions);
    if (sceneProxy().getCurMapType() == BattleDefine::MAP_TYPE_GUILD_WAR) return lang(textIsThere);
    return BattlefieldPage::whyNot();
}

// Needs a chosen room to send its id. Without one it only asks for the panel data, and the player
// has to try again.
void GuildWarMainUI::join() {
    const GuildWarRoomEntry* room = guildWarInfo().chosenRoom();
    if (room) network().sendMsg(CS_GUILD_WAR_JOIN{room->roomID});
    else network().sendMsg(CS_GUILD_WAR_PANEL{});  // the list of rooms hasn't arrived yet
}

// The list of rooms may have changed since it was shown.
void GuildWarMainUI::chooseRoom(int place) {
    const GuildWarRoomEntry* room = guildWarInfo().roomAt(place);
    if (!room) return void(network().sendMsg(CS_GUILD_WAR_PANEL{}));
    // A closed room is refused before anything is stored, so the former choice and the open list
    // stay as they were.
    if (room->state == 1) return refuse(textRoomClosed);
    // Stored before join(), which asks guildWarInfo() for the chosen room. The choice also remains
    // when the conditions below refuse the player.
    guildWarInfo().panel_info.lastRoomIndex = place;
    txtRoom->setString(roomName(place));
    rooms->setVisible(false);
    if (mayJoinOrSay()) join();
}
