#pragma once

#include "modules/chat/ChatVo.h"
#include "modules/master/KeptOnReconnect.h"
#include "platform/base/Call.h"
#include "protocol/OtherPlayerProtocol.h"

#include <list>

namespace Event {
struct NewPrivateMessage {
    const ChatVo& data;
};
struct DelPrivateChatList {
    PlayerId data;
};
struct NewPrivatePlayerInfoMessage {};  // a partner's data has arrived
struct ChatOnlineStates {
    const std::vector<OnlineState>& list;
};
struct ChatPartnerOffline {
    PlayerId playerId;
};
}

// The messages of all channels since the login, and private conversations: kept<ChatInfo>()
class ChatInfo : public KeptOnReconnect<ChatInfo> {
public:
    // ---- what the window shows; a closed window counts as the world channel
    ChannelType shownChannel = ChannelType::WORLD;
    PlayerId shownPartner{};
    void turnTo(ChannelType channel, PlayerId partner = {}) {
        shownChannel = channel;
        shownPartner = partner;
    }
    using Audience = std::pair<ChannelType, PlayerId>;
    std::map<Audience, std::string> unsent;  // text typed for that channel or partner, but not sent

    // ---- channels
    void addReceiveChatVo(ChatVo message);
    // Shows the next waiting message of the world channel. Called ten times a second.
    void checkCacheMsg();
    const ChatMessages& getChannelData(ChannelType channel) { return messageList_[channel]; }
    int guildChatNum = 0;  // messages that arrived while the guild's page wasn't open
    void clearGuildChat();

    // ---- private conversations
    void addPrivateChatVo(ChatVo message);
    const std::list<PrivateChatVo>& getPrivateChatList() const { return privateList_; }  // newest first
    PrivateChatVo* findPrivateChat(PlayerId other);
    void delPrivateChatList(PlayerId other);
    void setPrivateChatReaded(PlayerId other);
    void savePrivateChats() const;  // on this device, for the player's next login
    void loadPrivateChats();
    int countUnreadChats() const;
    bool isShieldPrivateChat() const;  // the player refuses private messages
    bool hasNewPrivateChat = false;    // a message arrived that the window isn't showing
    PlayerId iconSender{};             // the main screen's icon opens the conversation with this player

    std::map<PlayerId, PlayerCard> playerInfoCache;
    void addPlayerInfoCache(const PlayerCard& card);

    // ---- sending. The player's own message is shown when the server sends it back.
    // true: the player may send, and the cooldown starts again; false: he must still wait
    bool beginSendMsgCDOrSay(ChannelType channel);
    void beginSendMsgCD(ChannelType channel);  // unless one is running
    void undoSendMsgCD(ChannelType channel);
    bool mayTalkToOrSay(ChannelType channel, PlayerId target) const;
    // Sends a message. `refused` is called if it wasn't delivered.
    void setChatMsg(ChannelType channel, const ChatWords& words, PlayerId target, Call<void()> refused = {});

    ChatSettingVo settingVo;

private:
    void doShowChatItem(ChatVo message);
    const ChatVo& store(ChatVo message, ChatMessages& list);
    void updatePartner(PrivateChatVo& chat, const ChatVo& message);

    std::map<ChannelType, ChatMessages> messageList_;
    ChatMessages cacheMsg_;
    std::list<PrivateChatVo> privateList_;
    std::int64_t lastNumber_ = 0;

    struct SendTimes {
        ServerTime last, before;
    };
    std::int64_t secondsToWait(ChannelType channel);
    std::map<ChannelType, SendTimes> channelTimeDic_;
};
