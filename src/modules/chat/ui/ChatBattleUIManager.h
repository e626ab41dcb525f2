#pragma once

#include "core/ui/Button.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/chat/ChatInterface.h"

#include <deque>

// The three latest messages of all channels except private ones, on the main screen, and the buttons beside them. At
// most two new messages appear per second.
class ChatBattleUIManager : public HudPiece {
public:
    void build() override;

private:
    struct Line;
    void onAddOneChatItem(const Event::NewChannelMessage& message);
    void updateChatMsg();
    void layOutLines();
    void refreshGuildVoiceBtnVisible();
    void onRedPacketHandler(const Event::ShowRedPacket& packets);

    Child<Button> chat{this, "bottommid/chat/chat"}, redpacket{this, "bottommid/chat/redpacket"};
    Child<Button> quickvoice{this, "bottommid/chat/quickvoice"};
    Child<Control> chatcontent{this, "bottommid/chat/chatcontent"};
    Child<DisplayObject> chatbg{this, "bottommid/chat/chatcontent/chatbg"},
        hint{this, "bottommid/chat/chatcontent/hint"};

    std::deque<ChatVo> waiting_, shown_;  // oldest first
};
