/*
 * Connects server packets, events and the player menu to ChatInfo, the chat window and the main
 * screen's icon. What players say is turned into a ChatVo by messageOf and handed to
 * addReceiveChatVo or addPrivateChatVo, unless the channel is shielded. System news is parsed once
 * and then spread over the marquee and the channels that its mask names. Saved conversations are
 * loaded when the game is entered, and the Feature at the end registers the handlers.
 */
#include "config/ChatRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/dialogs/PlayerMenuUI.h"
#include "core/ui/Helpers.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/chat/ChatInfo.h"
#include "modules/chat/ChatWindow.h"
#include "modules/chat/SystemNotice.h"
#include "modules/chat/mail/MailInfo.h"
#include "modules/chat/redPacket/RedPacketInfo.h"
#include "modules/chat/ui/ChatBattleUIManager.h"
#include "modules/chat/ui/ChatUI.h"
#include "modules/chat/util/ChatUtil.h"
#include "modules/guild/Guild.h"
#include "modules/master/Master.h"
#include "modules/playerInfo/PlayerInfo.h"
#include "qkgame/WorldNeeds.h"

static ChatInfo& chatInfo() { return kept<ChatInfo>(); }

// ---- players

static ChatVo messageOf(ChannelType channel, const ChatWords& words, const ChatSender& sender) {
    ChatVo message{.channel = channel, .words = words, .sender = sender};
    // limited, because a voice message silences all other sounds
    message.words.voiceTime = std::clamp(words.voiceTime, 1, MAX_RECORD_TIME);
    ChatUtil::decodeChatContentNumber(message);
    return message;
}

static void onSCChat(const SC_CHAT& said) {
    std::optional<ChannelType> channel = ChatDefine::serverChannelToClientChannel(said.channel);
    // A server channel without a counterpart in the client is dropped like a shielded one.
    if (!channel || chatInfo().settingVo.isChannelShield(*channel)) return;
    ChatVo message = messageOf(*channel, said.words, said.sender);
    message.isShowMainUI = true;
    chatInfo().addReceiveChatVo(std::move(message));
}

static void onSCChatError(const SC_CHAT_ERROR& error) {
    constexpr int textNoGold = 50115032, textNoLoudspeaker = 50115033, textNotOnline = 50115034;
    if (error.code == SC_CHAT_ERROR::noGold) refuse(textNoGold);
    if (error.code == SC_CHAT_ERROR::noLoudspeaker) refuse(textNoLoudspeaker);
    if (error.code == SC_CHAT_ERROR::notOnline) refuse(textNotOnline);
}

static void onSCChatPrivate(const SC_CHAT_PRIVATE& packet) {
    if (chatInfo().settingVo.isChannelShield(ChannelType::PRIVATE) || chatInfo().isShieldPrivateChat()) return;
    for (const PrivateMessage& said : packet.list) {
        ChatVo message = messageOf(ChannelType::PRIVATE, said.words, said.sender);
        message.targetId = said.targetId;
        // Conversations are sorted by this time, so it is forced into 32 unsigned bits: -5 becomes
        // 0, and 5000000000 becomes 4294967295.
        message.utfTime = {std::clamp<std::int64_t>(said.utfTime, 0, std::numeric_limits<std::uint32_t>::max())};
        chatInfo().addPrivateChatVo(std::move(message));
    }
    // One write for the whole packet, since addPrivateChatVo doesn't save by itself.
    chatInfo().savePrivateChats();
}

// Messages that the player hadn't read when he left are announced again.
static void bringPrivateChatsBack(const Event::EnterGameStart& entry) {
    if (entry.isRelogin) return;
    chatInfo().loadPrivateChats();
    if (chatInfo().hasNewPrivateChat) hud().showMessageIcon(MessageIcon::newprivatechat, true);
}

static void onSCChatLogLen(const SC_CHAT_LOG_LEN& stored) {
    // Without a sender, a click on the icon opens the private channel with no partner chosen.
    chatInfo().iconSender = {};
    hud().showMessageIcon(MessageIcon::newprivatechat, stored.count > 0 || chatInfo().hasNewPrivateChat);
    if (stored.count > 0) network().sendMsg(CS_CHAT_LOG_INFO{});
}

static void onSCChatQueryOnline(const SC_CHAT_QUERY_ONLINE& states) {
    eventBus().dispatch(Event::ChatOnlineStates{states.list});
}

static void onSCChatOffline(const SC_CHAT_OFFLINE& partner) {
    eventBus().dispatch(Event::ChatPartnerOffline{partner.playerId});
}

static void showPrivateChatIcon(const Event::NewPrivateMessage& message) {
    PlayerId sender = message.data.sender.id;
    // With no partner chosen, the private channel counts as showing any sender's message, so the
    // icon stays as it is.
    bool isInSight = chatInfo().shownChannel == ChannelType::PRIVATE &&
                     (chatInfo().shownPartner == sender || chatInfo().shownPartner == PlayerId::None);
    if (message.data.isSelfSend() || isInSight) return;
    chatInfo().iconSender = sender;
    hud().showMessageIcon(MessageIcon::newprivatechat, true);
}

static void onPrivateChatIconClick() {
    // The exchange uses the sender up: unless another message arrives, the next click opens the
    // private channel without a partner.
    ChatWindow::openChatView({ChannelType::PRIVATE, {std::exchange(chatInfo().iconSender, {})}});
}

static void onPlayerCard(const Event::OtherPlayerCard& event) { chatInfo().addPlayerInfoCache(event.data); }

static void forgetGuildChat(const Event::GuildLeft&) { chatInfo().clearGuildChat(); }

// ---- the system

static ChatVo systemMessage(ChannelType channel, Markup content) {
    // hasParsed must be true, or store would replace the finished content with the decoded
    // `words`, which are empty here.
    return {
        .channel = channel, .content = std::move(content), .isSystem = true, .isShowMainUI = true, .hasParsed = true};
}

// The order matters: onSCChatSystem shows only the first channel's copy on the main screen.
static std::vector<ChannelType> channelsOf(int mask) {
    std::vector<ChannelType> channels;
    if (mask & SHOW_IN_SYSTEM) channels.push_back(ChannelType::SYSTEM);
    // & binds tighter than &&, so the mask's bit is tested first and the player's setting after
    // it.
    if (mask & SHOW_IN_WORLD && !chatInfo().settingVo.shieldWorldSystem) channels.push_back(ChannelType::WORLD);
    if (mask & SHOW_IN_GUILD && GuildInterface::getHasGuild()) channels.push_back(ChannelType::GUILD);
    if (mask & SHOW_IN_SCENE) channels.push_back(ChannelType::SCENE);
    if (mask & SHOW_IN_UNION) channels.push_back(ChannelType::UNION);
    return channels;
}

static void onSCChatSystem(const SC_CHAT_SYSTEM& news) {
    // Stops the marquee as well as the channels.
    if (config().IsBanshu || master().attributes().level < news.minLevel) return;
    std::vector<ChannelType> channels = channelsOf(news.mask);
    // Saves the parsing when there is nowhere to show the news, for example if the mask names only
    // the guild and the player has none.
    if (channels.empty() && !(news.mask & SHOW_IN_MARQUEE)) return;
    Markup content = ChatUtil::parseParamList(news.content, news.paramList);
    if (news.mask & SHOW_IN_MARQUEE) kept<SystemNotice>().addOneSystemNotice(content);
    for (ChannelType channel : channels) {
        ChatVo message = systemMessage(channel, content);
        message.isPlatformMsg = news.kind == ServerChannel::platform;
        // Each channel gets its own copy, but the main screen should show the news once. For a
        // guild member, a mask of system and guild gives two messages, and only the system one has
        // this set.
        message.isShowMainUI = channel == channels.front();
        chatInfo().addReceiveChatVo(std::move(message));
    }
}

static void addUpdateSceneContent(int mapId) {
    // A map without a row or with an empty description adds no message.
    const SceneDescriptionRow* map = conf::scene_description().find(mapId);
    if (!map || map->description.empty()) return;
    chatInfo().addReceiveChatVo(systemMessage(ChannelType::SCENE, ChatUtil::decodeSystemContent(map->description)));
}

// Shows what arrived before the main screen was ready.
static void tellMainScreen(const Event::BATTLEUI_LOADJ_COMP&) {
    const MailInfo& mail = kept<MailInfo>();
    bool hasUnread = chatInfo().hasNewPrivateChat || mail.noReadMailNum() > 0 || mail.noGetItemNum() > 0;
    if (hasUnread) eventBus().dispatch(Event::newMessageNotice{});
    if (!kept<RedPacketInfo>().getWaitGotRedBag().empty()) eventBus().dispatch(Event::ShowRedPacket{true});
    kept<SystemNotice>().showNext();
}

static void stopMarquee(const Event::BackLogin&) { kept<SystemNotice>().clear(); }

// Packet handlers are registered with `on`, event handlers with `hear`. A new handler above has no
// effect until it is added here.
static const Feature chat("chat", [](Client& client) {
    client.on(onSCChat);
    client.on(onSCChatSystem);
    client.on(onSCChatError);
    client.on(onSCChatPrivate);
    client.on(onSCChatLogLen);
    client.on(onSCChatQueryOnline);
    client.on(onSCChatOffline);
    client.hear(bringPrivateChatsBack);
    client.hear(showPrivateChatIcon);
    client.hear(onPlayerCard);
    client.hear(forgetGuildChat);
    client.hear(ChatWindow::openChatView);
    client.hear(tellMainScreen);
    client.hear(stopMarquee);
    client.uiManager.add<ChatUI>(Screen::ChatUI, {.needCache = true}, ChannelType::WORLD);
    hud().addPiece<ChatBattleUIManager>();
    hud().addMessageIcon(MessageIcon::newprivatechat, onPrivateChatIconClick);
    // Uses turnTo, so that an open window switches to this player at once, without the cooldown of
    // openChatView.
    addPlayerMenuAction(PlayerMenu::PrivateChat, [](const PlayerMenuData& player) {
        ChatWindow::turnTo({ChannelType::PRIVATE, {player.playerId, player.playerName}});
    });
    worldNeeds().addUpdateSceneContent = addUpdateSceneContent;
});
