#pragma once

#include "modules/chat/ui/ChatPage.h"

// The red packets that the player can send, and those that he can take or has taken.
class RedPacketPage : public ChatPage {
public:
    using ChatPage::ChatPage;
    void build() override;
    void show() override;

private:
    void showList(bool isRecord);
    void createSendRedPacketList();
    void createGetRedPacketList();

    Child<ListView> send{this, "conent/send"}, get{this, "conent/get"};
    Child<DisplayObject> bar{this, "input/hongbao"}, nothingYet{this, "conent/get/detail"};
    Child<RadioButton> btnSend{this, "input/hongbao/btnSend"}, btnRecord{this, "input/hongbao/btnRecord"};
};
