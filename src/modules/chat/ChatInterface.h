#pragma once
// The chat for other features. Events sent to the chat are in core/game/Chat.h. Server code uses ChatServer.h.

#include "core/managers/UIManager.h"
#include "modules/boss/crossServer/CrossServerBossInterface.h"
#include "modules/chat/ChatVo.h"
#include "protocol/RedPacketProtocol.h"

namespace Event {

// A player has taken a share of a boss's red packet.
struct WorldBossRedUpdate {
    std::int64_t redPacket = 0;  // its id
    std::int64_t remain = 0;     // money left
    int num = 0;                 // shares left
    std::string playerName;
    std::int64_t robNum = 0;  // money in this share
};

struct ChatUIOpened {};  // the main screen removes the red dot
struct NewChannelMessage {
    const ChatVo& data;
};
struct ShowRedPacket {
    bool itype;  // there are red packets to take
};

}

namespace ChatInterface {

void openFirstRedPacket();
void guildVoiceTouch(const TouchRecord& touch);  // for a button that is held to talk to the guild

}

namespace ChatUtil {
Markup getMainUIChatItemStr(const ChatVo& message);
}

SCREEN(ChatVoiceUI);
SCREEN(RedpacketTipsUI, int row);  // `row` of the table player_redbag
