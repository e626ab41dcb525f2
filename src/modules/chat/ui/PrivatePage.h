#pragma once

#include "modules/chat/ChatInfo.h"
#include "modules/chat/ChatInterface.h"
#include "modules/chat/ui/ChatPage.h"
#include "modules/chat/ui/MessageList.h"

// Private messages: the list of partners, and the conversation with one of them.
class PrivatePage : public ChatPage {
public:
    using ChatPage::ChatPage;
    void build() override;
    void show() override;
    void showPrivateChatContentView(const ChatPartner& partner);

private:
    struct PartnerRow;
    void refreshPrivateChatHeadList();
    void fillPartners();
    void showPartner(PartnerRow& row, const PrivateChatVo& chat);
    void refreshNorFriendOffLineStage(const Event::ChatOnlineStates& states);
    void addOnePrivateChatItem(const Event::NewPrivateMessage& arrived);
    void chatPlayerOffline(const Event::ChatPartnerOffline& partner);
    void forgetConversation(const Event::DelPrivateChatList& deleted);

    Child<ListView> partners{this, "conent/privatechathead"}, lines{this, "conent/privatechat"};
    Child<DisplayObject> nobody{this, "conent/privatechathead/detail"}, choose{this, "input/privatechatchoose"};
    Child<DisplayObject> silence{this, "conent/silence"};

    MessageList conversation_;
    PlayerId privateChatTargetId_{};  // the partner whose messages `conversation_` has
    ServerTime offlineNoteTime_;
    std::optional<std::set<PlayerId>> offline_;  // while it is unset, no row is shown
};
