#pragma once
// What other features may ask of the chat, and what it tells them.

#include "core/utils/ColorText.h"

enum class ChannelType { WORLD, UNION, GUILD, SCENE, SYSTEM, PRIVATE, MAIL, FRIEND, REDPACKET };

// A message.
struct ChatVo {
    ChannelType channel = ChannelType::WORLD;
    std::string senderName;  // empty: the system
    std::string content;
    bool isShowMainUI = true;  // it also shows on the main screen's strip
};

namespace Event {
struct OpenChatUI {
    ChannelType channel;
};
struct ChatUIOpened {};  // and so the main screen's button loses its red dot
struct NewChannelMessage {
    const ChatVo& data;
};
struct newMessageNotice {};  // something unread has come
struct ShowRedPacket {
    bool itype;  // some wait to be grabbed
};
}

namespace ChatUtil {

// The line that the main screen shows. Least answer: the sender and his words, without faces and links.
inline Markup getMainUIChatItemStr(const ChatVo& message) {
    Markup sender = message.senderName.empty() ? Markup() : getColorTxt(Color::ORANGE, message.senderName + ": ");
    return Markup(sender + escapeMarkup(message.content));
}

}

namespace ChatInterface {

inline void openFirstRedPacket() {}  // opens "WorldBossREUI" with the first that waits. Least answer: none does.

}
