#pragma once

#include "core/utils/Clock.h"
#include "core/utils/ColorText.h"
#include "modules/chat/ChatDefine.h"

#include <deque>
#include <set>

// One message of any channel.
struct ChatVo {
    ChannelType channel = ChannelType::WORLD;
    ChatWords words = {};     // as they came
    Markup content = {};      // as they are shown, once hasParsed
    ChatSender sender = {};   // nobody, for the system's
    PlayerId targetId{};      // of a private one
    ServerTime utfTime = {};  // when a private one was sent; when any other arrived

    bool isSystem = false;
    bool isPlatformMsg = false;  // to all servers: it is highlighted
    bool isShowMainUI = false;   // it also shows on the main screen's strip
    bool isLenNumber = false;    // some of its digits were masked
    bool hasParsed = false;

    std::int64_t number = 0;   // in the order in which messages were stored, from 1
    bool hasTimeLine = false;  // a list tells its time above it

    bool isSelfSend() const;
    PlayerId othersId() const { return isSelfSend() ? targetId : sender.id; }
    bool isVoice() const { return words.contentType == ChatWords::voice; }
    bool isVoiceTranslated() const;  // what was understood of it shows as well
};
using ChatMessages = std::deque<ChatVo>;  // oldest first

// What was said between the player and one other.
struct PrivateChatVo {
    PlayerId othersId{};
    std::string otherName = {};  // empty, like the next four, until the server has told who he is
    int othersHeadId = 0, sex = 0, vipLv = 0, lv = 0;
    ServerTime utfTime = {};  // of the latest message
    bool hasNoRead = false;
    ChatMessages messages = {};
};

// The player's choices for the chat. They last until the next connection.
struct ChatSettingVo {
    std::set<ChannelType> channelShieldDic;  // their messages are dropped
    std::set<ChannelType> soundAutoPlayDic;  // their voice clips play by themselves
    bool shieldWorldSystem = false;          // announcements stay out of the world's channel

    bool isChannelShield(ChannelType channel) const { return channelShieldDic.contains(channel); }
    bool isChannelSoundAutoPlay(ChannelType channel) const { return soundAutoPlayDic.contains(channel); }
    void setChannelSoundAutoPlay(ChannelType channel, bool on);
};
