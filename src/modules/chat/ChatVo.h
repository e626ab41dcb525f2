#pragma once

#include "core/utils/Clock.h"
#include "core/utils/ColorText.h"
#include "modules/chat/ChatDefine.h"

#include <deque>
#include <set>

// A message of any channel.
struct ChatVo {
    ChannelType channel = ChannelType::WORLD;
    ChatWords words = {};     // as received
    Markup content = {};      // as shown, once hasParsed
    ChatSender sender = {};   // empty for system messages
    PlayerId targetId{};      // the receiver of a private message
    ServerTime utfTime = {};  // private messages: when sent; others: when received

    bool isSystem = false;
    bool isPlatformMsg = false;  // sent to all servers, and highlighted
    bool isShowMainUI = false;   // also shown on the main screen
    bool isLenNumber = false;    // some of its digits were masked
    bool hasParsed = false;

    std::int64_t number = 0;   // its place among all stored messages
    bool hasTimeLine = false;  // a list shows the time above this message

    bool isSelfSend() const;
    PlayerId othersId() const { return isSelfSend() ? targetId : sender.id; }
    bool isVoice() const { return words.contentType == ChatWords::voice; }
    bool isVoiceTranslated() const;  // the transcript of a voice message is shown
};
using ChatMessages = std::deque<ChatVo>;  // oldest first

struct PrivateChatVo {
    PlayerId othersId{};
    std::string otherName = {};  // this and the next four are empty until the server has sent the partner's data
    int othersHeadId = 0, sex = 0, vipLv = 0, lv = 0;
    ServerTime utfTime = {};  // of the latest message
    bool hasNoRead = false;   // some messages are unread
    ChatMessages messages = {};
};

// Lasts until the next login.
struct ChatSettingVo {
    std::set<ChannelType> channelShieldDic;  // channels whose messages are dropped
    std::set<ChannelType> soundAutoPlayDic;
    bool shieldWorldSystem = false;  // announcements aren't shown on the world channel

    bool isChannelShield(ChannelType channel) const { return channelShieldDic.contains(channel); }
    bool isChannelSoundAutoPlay(ChannelType channel) const { return soundAutoPlayDic.contains(channel); }
    void setChannelSoundAutoPlay(ChannelType channel, bool on);
};
