/*
 * Connects the server's friend packets, the game's events and the entries of the player menu to
 * the shared friendInfo(). Most packet handlers just pass their content on, and friendInfo()
 * changes its lists and raises the events. Entering the game requests the friends and the black
 * list. Menu entries that can end a friendship go through confirmUnfriend, which first asks the
 * player if intimacy would be lost. The Feature at the end registers all of this with the client.
 */
#include "modules/friend/EventHandler.h"

#include "core/Client.h"
#include "core/Feature.h"
#include "core/dialogs/Offline.h"
#include "core/dialogs/PlayerMenuUI.h"
#include "core/dialogs/TipsUI.h"
#include "core/game/Chat.h"
#include "core/ui/Helpers.h"
#include "core/ui/SayCode.h"
#include "core/utils/ColorText.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/Hud.h"
#include "modules/friend/FriendInterface.h"
#include "modules/friend/ui/FriendUI.h"
#include "modules/master/Master.h"
#include "modules/settings/Settings.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textEndsFriendship = 50129001;

void FriendHandlers::onSCFriendList(const SC_FRIEND_LIST& all) { friendInfo().initFriendList(all.list); }

void FriendHandlers::onSCFriendUpdate(const SC_FRIEND_UPDATE& news) { friendInfo().updateFriendList(news.list); }

void FriendHandlers::onSCFriendDel(const SC_FRIEND_DEL& gone) { friendInfo().delFriend(gone.id); }

// Drops the request without a reply if the asker is on the black list or the setting that masks
// requests is on. Otherwise it joins the list of requests, which also turns on the icon.
void FriendHandlers::onSCFriendAddRequest(const SC_FRIEND_ADD_REQUEST& asker) {
    if (friendInfo().isInBlack(asker.id)) return;
    if (kept<SettingsInfo>().getSysServerSettings(SETTINGS_ID_MASK_FRIEND)) return;
    // The packet fills these five fields only. The others keep their defaults, so a request shows
    // VIP level 0, power 0 and offline whatever the asker really has.
    friendInfo().addApply({.role_id = asker.id,
                           .role_name = asker.name,
                           .level = asker.lv,
                           .headIcon = asker.headIcon,
                           .guild_name = asker.guildName});
}

void FriendHandlers::onSCFriendOnOff(const SC_FRIEND_ON_OFF& news) { friendInfo().parseFriendONoffLine(news); }

void FriendHandlers::onSCFriendQinmiUpdate(const SC_FRIEND_QINMI_UPDATE& news) {
    friendInfo().parseIntimateUpdate(news.id, news.intimate);
}

// The server's message about a request, whether it has failed or succeeded.
void FriendHandlers::onSCFriendResponese(const SC_FRIEND_RESPONESE& answer) {
    constexpr int textAsked = 50129007,
                  textBlackListed = 50129011;  // these and the texts between them tell of successes
    // Both ends belong to the range: 50129007 and 50129011 go to say, while 50129012 goes to
    // sayCode.
    if (answer.textId >= textAsked && answer.textId <= textBlackListed) say(answer.textId, answer.argument);
    else sayCode(answer.textId, answer.argument);
}

void FriendHandlers::onSCBlackList(const SC_BLACK_LIST& all) { friendInfo().initBlackList(all.list); }

void FriendHandlers::onSCBlackUpdate(const SC_BLACK_UPDATE& news) { friendInfo().updateBlackList(news.list); }

void FriendHandlers::onSCBlackDel(const SC_BLACK_DEL& gone) {
    friendInfo().delBlack(gone.id);
    friendInfo().delFriend(gone.id);
}

// ---- events

static void onGameStartHandler(const Event::EnterGameStart&) {
    // Each answer replaces its whole list, so it doesn't matter which of the two arrives first.
    friendInfo().reqFriendList();
    friendInfo().reqBlackList();
}

static void openFriendPanel(const Event::OpenFriendPanel& request) {
    if (friendInfo().isServerClose()) return refuse(texts::functionNotOpen);
    uiManager().openUI(Screen::FriendUI, request.tabIndex);
}

static void onFriendNewIcon(const Event::FriendNewIcon& icon) {
    // The flag comes from FriendInfo: true with each new request, false once the last one is gone.
    hud().showMessageIcon(MessageIcon::newfriend, icon.flag);
}

// Intimacy is lost with the friendship.
static void confirmUnfriend(PlayerId id, Call<void()> unfriend) {
    if (sayIfOffline()) return;
    const FriendVo* known = FriendInterface::getFriendById(id);
    bool isMate = id == master().attributes().mateRoleId;  // the server keeps married players as friends
    // Runs the action at once if there is nothing to lose. This also covers players who aren't
    // friends, so a stranger goes on the black list without a question.
    if (!known || known->intimate == 0 || isMate) return unfriend();
    // The dialog can stay open while packets change the friend list, which would leave `known`
    // dangling. So the condition captures the id and looks the player up anew, and its result
    // changes when the friendship ends in the meantime.
    showTips(windowInFront, {.text = richLang(textEndsFriendship, known->role_name, known->intimate),
                             .validWhileSame = [id] { return FriendInterface::getFriendById(id) != nullptr; },
                             .confirm = std::move(unfriend)});
}

static void onAddFriendEntry(const PlayerMenuData& player) { FriendInterface::addFriend(player.playerId); }

static void onBlackListEntry(const PlayerMenuData& player) {
    // Copies the id, as the action may run only after the dialog's answer, when the menu's data
    // may be gone.
    confirmUnfriend(player.playerId, [id = player.playerId] { FriendInterface::addBlack(id); });
}

// Ends the friendship. If the friend window shows another list, this removes the chosen player from that list instead.
static void onDeleteEntry(const PlayerMenuData& player) {
    FriendUI* window = uiManager().opened<FriendUI>();
    // Without an open window nobody is chosen, and the entry can only mean the friendship.
    const FriendVo* chosen = window ? window->getCurOptVo() : nullptr;
    // The window acts only if its chosen player is the one from the menu. If another player is
    // chosen there, or the window shows the friends, the friendship is what ends, after the
    // question about intimacy.
    if (chosen && chosen->role_id == player.playerId && !window->showsFriends()) window->doDelClick();
    else confirmUnfriend(player.playerId, [id = player.playerId] { friendInfo().reqDelFriend(id); });
}

static const Feature friends("friend", [](Client& client) {
    client.on(FriendHandlers::onSCFriendList);
    client.on(FriendHandlers::onSCFriendUpdate);
    client.on(FriendHandlers::onSCFriendDel);
    client.on(FriendHandlers::onSCFriendAddRequest);
    client.on(FriendHandlers::onSCFriendOnOff);
    client.on(FriendHandlers::onSCFriendQinmiUpdate);
    client.on(FriendHandlers::onSCFriendResponese);
    client.network.ignore("SC_QUERY_PLAYER_INFO");
    client.on(FriendHandlers::onSCBlackList);
    client.on(FriendHandlers::onSCBlackUpdate);
    client.on(FriendHandlers::onSCBlackDel);
    client.hear(onGameStartHandler);
    client.hear(openFriendPanel);
    client.hear(onFriendNewIcon);

    client.uiManager.add<FriendUI>(Screen::FriendUI, {}, FriendDefine::FRIEND);

    addPlayerMenuAction(PlayerMenu::AddFriend, onAddFriendEntry,
                        [](PlayerId player) { return FriendInterface::getFriendById(player) != nullptr; });
    addPlayerMenuAction(PlayerMenu::BlackName, onBlackListEntry, FriendUtil::isInBlackList);
    addPlayerMenuAction(PlayerMenu::FriendDel, onDeleteEntry);
    // The icon's action opens the chat on its friend channel with the flag for requests, rather
    // than the friend window.
    hud().addMessageIcon(MessageIcon::newfriend, [] {
        eventBus().dispatch(Event::OpenChatUI{.channel = ChannelType::FRIEND, .isFriendApply = true});
    });
});
