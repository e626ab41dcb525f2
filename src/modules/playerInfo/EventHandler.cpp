/*
 * Connects the server's replies about other players, the player menu and the window that shows
 * them. A reply about the character, the open growth lines or one line's data is stored in
 * PlayerInfo and then announced by an event without contents, so listeners read the data there. A
 * figure or a card isn't stored here but travels inside its event.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/dialogs/PlayerMenuCard.h"
#include "core/dialogs/PlayerMenuUI.h"
#include "modules/playerInfo/PlayerInfo.h"
#include "modules/playerInfo/ui/PlayerInfoUI.h"
#include "modules/settings/Settings.h"

static void onSCOtherPlayerInfo(const SC_OTHER_PLAYER_INFO& packet) {
    kept<PlayerInfo>().SaveCharData(packet.data);
    eventBus().dispatch(Event::PlayerCheckInfo{});
}

static void onSCOtherModule(const SC_OTHER_MODULE& packet) {
    kept<PlayerInfo>().initPlayerModuleOpen(packet);
    eventBus().dispatch(Event::PlayerMoudleOpen{});
}

static void onSCOtherModuleData(const SC_OTHER_MODULE_DATA& packet) {
    kept<PlayerInfo>().SaveMountData(packet.data);
    eventBus().dispatch(Event::MountCheckInfo{});
}

static void onSCOtherPlayerFigure(const SC_OTHER_PLAYER_FIGURE& figure) {
    eventBus().dispatch(Event::OtherFigure{figure});
}

static void onSCOtherPlayerInfoChat(const SC_OTHER_PLAYER_INFO_CHAT& packet) {
    const PlayerCard& card = packet.card;
    eventBus().dispatch(Event::OtherPlayerCard{card});
    // The event above goes out for both kinds of card; only one requested for the menu also fills
    // the menu.
    if (card.type != CARD_FOR_MENU) return;
    tellPlayerMenu({.playerId = card.playerId,
                    .playerLv = int(card.level),
                    .guildName = card.guildName,
                    .headIcon = Settings::getSmallAvatarTextureUrl(card.avatar, card.sex)});
}

static const Feature playerInfo("playerInfo", [](Client& client) {
    client.on(onSCOtherPlayerInfo);
    client.on(onSCOtherModule);
    client.on(onSCOtherModuleData);
    client.on(onSCOtherPlayerFigure);
    client.on(onSCOtherPlayerInfoChat);
    client.uiManager.add<PlayerInfoUI>(Screen::PlayerInfoUI, {.layout = FrameBigTabUI::layout, .isFullScreen = true},
                                       FIRST_BOT);
    setPlayerLevelRequest([](PlayerId player) {
        // Nothing is sent before the player is in the game. The server returns the type given here
        // in the card, and that leads the reply to tellPlayerMenu.
        if (network().isEnterGame) network().sendMsg(CS_OTHER_PLAYER_INFO_CHAT{player, CARD_FOR_MENU});
    });
    addPlayerMenuAction(PlayerMenu::CheckInfo, [](const PlayerMenuData& player) { openShowInfoUI(player.playerId); });
});
