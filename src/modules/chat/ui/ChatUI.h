#pragma once

#include "modules/chat/ChatInterface.h"
#include "modules/chat/ui/ChannelPage.h"
#include "modules/chat/ui/ChatInput.h"
#include "modules/chat/ui/FriendPage.h"
#include "modules/chat/ui/MailPage.h"
#include "modules/chat/ui/PrivatePage.h"
#include "modules/chat/ui/RedPacketPage.h"

// The chat window, at the left edge; the game goes on beside it.
class ChatUI : public Panel {
public:
    using Panel::Panel;
    void onShow(ChannelType channel);
    unsigned uiEffect() override { return kSlideLeftIn | kSlideLeftOut; }
    void onBackKey() override;

    // Opens the first view of that channel's page, even if it is shown already; with a partner, their conversation.
    void forceChangeChannel(ChannelType channel, const ChatPartner& partner = {});
    void showFriendApplyListView() { friendPage_.showFriendApplyListView(); }

    // ---- for the window's pages
    void setCaption(const char* label, int text);  // sets the label at this path to the text with this id
    ChannelType channel() const;
    DisplayObject& inputPanel() const { return input_.panel(); }
    // Hides all other views and input bars. With a title, also shows the button back to the page's first view.
    void showView(DisplayObject& content, DisplayObject* bar, std::optional<std::string> title = {});
    void refreshBadges();

private:
    void build() override;
    void initLayout() override;
    void fillHeight(float growth);
    void onHide() override;
    RadioButton& tabOf(ChannelType channel) const;
    ChatPage& pageOf(ChannelType channel);
    void leaveDetail();
    void changeCurChannel(ChannelType channel);

    Child<RadioButtonGroup> channeltab{this, "channeltab"};
    Child<Control> conent{this, "conent"}, input{this, "input"}, title{this, "conent/title"};
    Child<Label> titletxt{this, "conent/title/titletxt"};
    Child<Button> back{this, "conent/title/back"}, closebtn{this, "closebtn"};
    Child<DisplayObject> message{this, "message"};
    Child<Control> unreadmailflag{this, "unreadmailflag"}, friendredpt{this, "friendredpt"};
    Child<Control> privatechatredpoint{this, "privatechatredpoint"}, guildchatredpoint{this, "guildchatredpoint"};
    Child<Control> redpacketpoint{this, "redpacketpoint"};

    ChatInput input_;
    ChannelPage channelPage_{*this};
    PrivatePage privatePage_{*this};
    MailPage mailPage_{*this};
    FriendPage friendPage_{*this};
    RedPacketPage redPacketPage_{*this};
};
