#pragma once

#include "modules/chat/ChatInterface.h"
#include "modules/chat/ui/ChatPage.h"
#include "modules/chat/ui/MessageList.h"

// The channels of the world, the faction, the guild, the scene and the system. While the player reads older messages, a
// button counts the new ones.
class ChannelPage : public ChatPage {
public:
    using ChatPage::ChatPage;
    void build() override;
    void show() override;

private:
    DisplayObject& barOf(ChannelType channel);
    void showBar();
    void refreshBar();
    void addOneContentItem(const Event::NewChannelMessage& arrived);
    void setUnseen(int count);

    Child<Control> conent{this, "conent"}, input{this, "input"};
    Child<DisplayObject> silence{this, "conent/silence"};  // nobody has written yet
    Child<Button> newMessages{this, "message"}, addguild{this, "input/nocondition/addguild"};

    std::map<ChannelType, MessageList> lists_;
    int unseen_ = 0;
};
