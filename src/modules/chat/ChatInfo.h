#pragma once

#include "modules/chat/ChatVo.h"
#include "protocol/OtherPlayerProtocol.h"

#include <list>

namespace Event {
struct NewPrivateMessage {
    const ChatVo& data;
};
struct DelPrivateChatList {
    PlayerId data;
};
struct NewPrivatePlayerInfoMessage {};  // the server has told who a partner is
struct ChatOnlineStates {
    const std::vector<OnlineState>& list;
};
struct ChatPartnerOffline {
    PlayerId playerId;
};
}

// What was said on each channel since the player has logged in, and with each partner: moduleInfo<ChatInfo>()
class ChatInfo {
public:
    void reset();  // for another player. The numbers of messages go on, as an open window compares them

    // ---- what the window shows; a closed one counts as on the world's page
    ChannelType shownChannel = ChannelType::WORLD;
    PlayerId shownPartner{};
    using Audience = std::pair<ChannelType, PlayerId>;
    std::map<Audience, std::string> unsent;  // what he has typed there, and not sent yet

    // ---- channels
    void addReceiveChatVo(ChatVo message);
    // Lets the oldest waiting message of the world in. The main screen calls it ten times a second.
    void checkCacheMsg();
    const ChatMessages& getChannelData(ChannelType channel) { return messageList_[channel]; }
    int guildChatNum = 0;  // messages that came while the guild's page wasn't shown

    // ---- private conversations
    void addPrivateChatVo(ChatVo message);
    const std::list<PrivateChatVo>& getPrivateChatList() const { return privateList_; }  // newest first
    PrivateChatVo* findPrivateChat(PlayerId other);
    void delPrivateChatList(PlayerId other);
    void setPrivateChatReaded(PlayerId other);
    void savePrivateChats() const;  // on this device, where they wait for him while he is away
    void loadPrivateChats();        // the player's who has just entered
    int countUnreadChats() const;
    bool isShieldPrivateChat() const;  // the player refuses them
    bool hasNewPrivateChat = false;    // something came that the window isn't showing
    PlayerId iconSender{};             // whose conversation the main screen's icon leads to

    std::map<PlayerId, PlayerCard> playerInfoCache;
    void addPlayerInfoCache(const PlayerCard& card);

    // ---- sending. What the player says is shown when it comes back from the server.
    bool checkSendMsgCD(ChannelType channel, bool silent = false);  // true: he may, and the wait begins anew
    void undoSendMsgCD(ChannelType channel);
    bool mayTalkToOrSay(ChannelType channel, PlayerId target) const;
    // `refused`: nobody has heard it.
    void setChatMsg(ChannelType channel, const ChatWords& words, PlayerId target, Call<void()> refused = {});

    ChatSettingVo settingVo;

private:
    void doShowChatItem(ChatVo message);
    const ChatVo& store(ChatVo message, ChatMessages& list);
    void learnPartner(PrivateChatVo& chat, const ChatVo& message);

    std::map<ChannelType, ChatMessages> messageList_;
    ChatMessages cacheMsg_;
    std::list<PrivateChatVo> privateList_;
    std::int64_t lastNumber_ = 0;

    struct SendTimes {
        ServerTime last, before;
    };
    std::map<ChannelType, SendTimes> channelTimeDic_;
};
