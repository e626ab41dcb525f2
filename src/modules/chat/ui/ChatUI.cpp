/*
 * Connects the tabs of the chat window with five pages and one shared input area. A newly selected
 * tab leads to changeCurChannel(), which leaves the old page, moves ChatInfo to the new channel
 * and opens the new page; showView() then sets which list, bar and heading are visible. The
 * current channel is stored in ChatInfo rather than here, so the result of channel() changes as
 * soon as turnTo() has run. A visible title marks a detail view, and the ways back depend on it.
 */
#include "modules/chat/ui/ChatUI.h"

#include "core/base/TapMeaning.h"
#include "modules/chat/redPacket/RedPacketInfo.h"
#include "modules/friend/FriendInterface.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/guild/Guild.h"
#include "qkgame/SceneEvents.h"

void ChatUI::build() {
    input_.bind(*this, getName());
    input_.build();
    for (ChatPage* page :
         std::array<ChatPage*, 5>{&channelPage_, &privatePage_, &mailPage_, &friendPage_, &redPacketPage_}) {
        page->bind(*this, getName());
        page->build();
    }
    for (int id = 0; id < ChatDefine::ChannelTabNum; ++id) {
        tabOf(ChannelType(id)).setString(ChatDefine::getChannelNameById(ChannelType(id)));
        // A tap on the tab that is already selected changes no channel, but it should still lead
        // from a detail view back to the page's first view.
        tabOf(ChannelType(id)).onClick = [this] { leaveDetail(); };
    }
    // The tabs are named after their channel's number, which tabOf() relies on too. Any other name
    // would make stoi throw.
    channeltab->onChange = [this](RadioButton& tab) { changeCurChannel(ChannelType(std::stoi(tab.getName()))); };
    back->onClick = [this] { leaveDetail(); };
    setHarmless(*back);
    closebtn->onClick = [this] { closeUI(); };
    closebtn->adjustTouchBox(11, 7);
}

void ChatUI::setCaption(const char* label, int text) { find<Label>(label)->setString(lang(text)); }

void ChatUI::initLayout() {
    Panel::initLayout();
    eachChild([](DisplayObject& child) { child.anchorToLeft(); });
    if (float growth = getContentSize().height - Stage::designSize.height; growth > 0) fillHeight(growth);
}

static void heighten(DisplayObject& node, float by) {
    Size size = node.getContentSize();
    node.setContentSize({size.width, size.height + by});
}

// On screens higher than the layout the lists grow. Tabs stay at the top, the input at the bottom.
void ChatUI::fillHeight(float growth) {
    eachChild([](DisplayObject& child) { child.anchorToTop(); });
    // These override the anchor to the top that all children have just received.
    for (const char* name : {"bg", "conent", "input", "message", "faces", "touchcon"}) {
        getChild(name)->anchorToBottom();
    }
    for (const char* name : {"closebtn", "settingcontainer"}) {
        DisplayObject& node = *getChild(name);
        // Sits halfway between the two groups: with a growth of 200 it moves down by 100.
        node.setPositionY(node.getPositionY() - growth / 2);
    }
    for (const char* name : {"bg", "touchcon", "conent"}) heighten(*getChild(name), growth);
    getChild<Control>("bg")->eachChild([growth](DisplayObject& picture) { heighten(picture, growth); });
    conent->eachChild([growth](DisplayObject& view) {
        auto* list = dynamic_cast<ListView*>(&view);
        // Whatever isn't a list keeps its size and moves up with the top edge.
        if (!list) return view.setPositionY(view.getPositionY() + growth);
        heighten(*list, growth);
        list->eachChild([&](DisplayObject& part) {  // the text for an empty list stays in its middle
            if (&part != &list->inner()) part.setPositionYAdd(growth / 2);
        });
        list->refresh();
    });
    DisplayObject& silence = *conent->getChild("silence");
    // The loop has raised it by the whole growth; taking half back keeps it in the middle. With
    // 200, it ends up 100 higher than in the layout.
    silence.setPositionY(silence.getPositionY() - growth / 2);
}

void ChatUI::onShow(ChannelType channel) {
    using namespace Event;
    // Tabs are shown or hidden before the channel is chosen, because refreshBadges() counts
    // nothing for a hidden tab.
    tabOf(ChannelType::MAIL).setVisible(!MailInfo::isServerMailClose());
    tabOf(ChannelType::REDPACKET).setVisible(FuncOpen::checkFuncOpenWithoutClose(MODULE_REDBAG, ENTRY_REDPACKET));
    forceChangeChannel(channel);
    listen<NewChannelMessage, NewPrivateMessage, DelPrivateChatList, MailNoReadNumChange, FriendApplyAdd,
           FriendApplyRemove, ShowRedPacket, GuildLeft>(&ChatUI::refreshBadges);
}

void ChatUI::onHide() {
    input_.putAside();
    // Has to precede turnTo(), after which channel() would name the world channel and the wrong
    // page would be left.
    pageOf(channel()).leave();
    kept<ChatInfo>().turnTo(ChannelType::WORLD);
    kept<MailInfo>().refreshMailTipIcon(false);
}

// ---- tabs and pages

ChannelType ChatUI::channel() const { return kept<ChatInfo>().shownChannel; }

RadioButton& ChatUI::tabOf(ChannelType channel) const {
    auto tab = channeltab->getChild<RadioButton>(std::to_string(int(channel)));
    require(tab, "the chat has no such channel");
    return *tab;
}

ChatPage& ChatUI::pageOf(ChannelType channel) {
    switch (channel) {
    case ChannelType::PRIVATE: return privatePage_;
    case ChannelType::MAIL: return mailPage_;
    case ChannelType::FRIEND: return friendPage_;
    case ChannelType::REDPACKET: return redPacketPage_;
    default: return channelPage_;
    }
}

void ChatUI::forceChangeChannel(ChannelType channel, const ChatPartner& partner) {
    // Tell::always reports the choice even if the tab was already selected. leaveDetail() depends
    // on this to open the current page afresh.
    tabOf(channel).setSelected(true, RadioButton::Tell::always);
    // Comes after the tab's change, since opening the page shows its first view and would replace
    // the conversation.
    if (channel == ChannelType::PRIVATE && partner.id != PlayerId::None)
        privatePage_.showPrivateChatContentView(partner);
}

void ChatUI::leaveDetail() {
    if (title->isVisible()) forceChangeChannel(channel());
}

void ChatUI::onBackKey() {
    if (title->isVisible()) leaveDetail();
    else Panel::onBackKey();
}

void ChatUI::changeCurChannel(ChannelType chosen) {
    // Still the old channel here; turnTo() replaces it in the next step.
    pageOf(channel()).leave();
    kept<ChatInfo>().turnTo(chosen);
    kept<MailInfo>().refreshMailTipIcon(false);
    pageOf(chosen).open();
    // Comes last, because opening a page can reset a counter, as the guild channel does.
    refreshBadges();
}

void ChatUI::showView(DisplayObject& content, DisplayObject* bar, std::optional<std::string> heading) {
    // Compares addresses, so content must be a direct child of conent, and bar one of input. A
    // null bar matches nothing and hides them all.
    conent->eachChild([&](DisplayObject& view) { view.setVisible(&view == &content); });
    input->eachChild([&](DisplayObject& other) { other.setVisible(&other == bar); });
    title->setVisible(heading.has_value());
    titletxt->setString(heading.value_or(""));
    message->setVisible(false);
    // Puts the unsent text of the new channel and partner into the edit box, so ChatInfo must
    // already point to them.
    input_.turnTo(channel(), kept<ChatInfo>().shownPartner);
    input_.showFaces(false);
}

void ChatUI::refreshBadges() {
    const ChatInfo& info = kept<ChatInfo>();
    // A hidden tab counts as 0, which also hides its badge.
    auto onTab = [this](ChannelType channel, std::int64_t count) { return tabOf(channel).isVisible() ? count : 0; };
    showCountBadge(*guildchatredpoint, info.guildChatNum);
    showCountBadge(*privatechatredpoint, info.hasNewPrivateChat ? info.countUnreadChats() : 0);
    showCountBadge(*unreadmailflag, onTab(ChannelType::MAIL, kept<MailInfo>().waitingCount()));
    showCountBadge(*friendredpt, std::ssize(friendInfo().getApplyList()));
    showCountBadge(*redpacketpoint,
                   onTab(ChannelType::REDPACKET, std::ssize(kept<RedPacketInfo>().getWaitGotRedBag())));
}
