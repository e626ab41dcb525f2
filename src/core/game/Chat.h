#pragma once
// Events for the chat, which any feature can send. This one opens it:
//     eventBus().dispatch(Event::OpenChatUI{ChannelType::PRIVATE, {id, name}});

#include "protocol/Ids.h"

#include <string>

// The tabs of the chat window. The last three have no messages.
enum class ChannelType { WORLD, UNION, GUILD, SCENE, SYSTEM, PRIVATE, MAIL, FRIEND, REDPACKET };

struct ChatPartner {
    PlayerId id{};
    std::string name = {};  // empty: taken from the conversation
};

namespace Event {
struct OpenChatUI {
    ChannelType channel = ChannelType::WORLD;
    ChatPartner data = {};       // the private conversation to show; none: the list of conversations
    bool isFriendApply = false;  // shows the friend requests, on the friends' page
};
struct newMessageNotice {};  // there is something unread: the main screen's button gets a red dot
}
