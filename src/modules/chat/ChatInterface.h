#pragma once
// What other features may ask of the chat, and what it tells them; what they tell it is in core/game/Chat.h. Their
// servers speak through ChatServer.h.

#include "core/managers/UIManager.h"
#include "modules/boss/crossServer/CrossServerBossInterface.h"
#include "modules/chat/ChatVo.h"
#include "protocol/RedPacketProtocol.h"

namespace Event {

// Somebody has had his share of a boss's red packet.
struct WorldBossRedUpdate {
    std::int64_t remain = 0;  // money
    int num = 0;              // shares that are left
    std::string playerName;
    std::int64_t robNum = 0;
};

// ---- told by it
struct ChatUIOpened {};  // the main screen's button loses its red dot
struct NewChannelMessage {
    const ChatVo& data;
};
struct ShowRedPacket {
    bool itype;  // some wait to be grabbed
};

}

namespace ChatInterface {

void openFirstRedPacket();
void guildVoiceTouch(const TouchRecord& touch);  // of a button that is held to talk to one's guild

}

namespace ChatUtil {
Markup getMainUIChatItemStr(const ChatVo& message);  // its line on the main screen
}

SCREEN(ChatVoiceUI);
SCREEN(RedpacketTipsUI, int row);  // of player_redbag
