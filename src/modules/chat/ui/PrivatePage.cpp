/*
 * Runs the private chat page, which has a list of partners and a conversation with one of them.
 * show() opens the list, fills it from ChatInfo and asks the server who is offline; the answer
 * sets `offline_`, which makes the rows visible and greys some. A tap on a row leads to
 * showPrivateChatContentView(), which switches `privateChatTargetId_` and empties `conversation_`
 * when the partner changes. Events for new messages and deleted chats update both views.
 */
#include "modules/chat/ui/PrivatePage.h"

#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "modules/battleScene/Hud.h"
#include "modules/chat/ui/ChatUI.h"
#include "modules/chat/util/ChatLinks.h"
#include "modules/chat/util/ChatUtil.h"

static constexpr int secondsBetweenOfflineNotes = 600;
static constexpr Color partnerNameColor{0xf8, 0xec, 0xd4}, lastLineColor{0xb6, 0xa2, 0x85};

struct PrivatePage::PartnerRow : Bound {
    Child<Control> row{this, "."}, head{this, "head"};
    Child<Image> headicon{this, "head/headicon"};
    Child<Label> name{this, "name"}, lvlval{this, "head/lvlval"};
    Child<RichText> wordtxt{this, "wordtxt"};
    Child<DisplayObject> headvip{this, "headvip"}, redpoint{this, "redpoint"};
    Child<Button> close{this, "close"};
};

void PrivatePage::build() {
    constexpr int textChoosePartner = 132220;
    window.setCaption("input/privatechatchoose/txtprivatechatchoose", textChoosePartner);
    // The lambda looks up `privateChatTargetId_` at each call, so the list follows a change of
    // partner without another build(). It returns a reference, hence the static empty list for a
    // partner without a chat.
    conversation_.build(*lines, [this]() -> const ChatMessages& {
        static const ChatMessages none;
        const PrivateChatVo* chat = kept<ChatInfo>().findPrivateChat(privateChatTargetId_);
        return chat ? chat->messages : none;
    });
}

void PrivatePage::show() {
    kept<ChatInfo>().hasNewPrivateChat = false;
    hud().showMessageIcon(MessageIcon::newprivatechat, false);
    window.showView(*partners, choose.get());
    // The view is switched before this, because the refresh returns at once while `partners` is
    // hidden. The reset drops the states from an earlier visit, which may be out of date.
    offline_.reset();
    refreshPrivateChatHeadList();
    listen<Event::NewPrivatePlayerInfoMessage>(&PrivatePage::fillPartners);
    listen(&PrivatePage::refreshNorFriendOffLineStage);
    listen(&PrivatePage::addOnePrivateChatItem);
    listen(&PrivatePage::chatPlayerOffline);
    listen(&PrivatePage::forgetConversation);
}

// ---- the partners

void PrivatePage::refreshPrivateChatHeadList() {
    if (!partners->isVisible()) return;
    // Rows are hidden until the server has said who is offline. Without a connection, they are shown at once.
    if (!network().isEnterGame) offline_.emplace();
    fillPartners();
    CS_CHAT_QUERY_ONLINE question;
    for (const PrivateChatVo& chat : kept<ChatInfo>().getPrivateChatList()) question.list.push_back(chat.othersId);
    if (!question.list.empty()) network().sendMsg(question);
}

void PrivatePage::fillPartners() {
    const std::list<PrivateChatVo>& chats = kept<ChatInfo>().getPrivateChatList();
    nobody->setVisible(chats.empty());
    partners->setItemNum(int(chats.size()));
    // Items are numbered from 1, so the first chat goes into item 1.
    for (int number = 0; const PrivateChatVo& chat : chats)
        showPartner(rowOf<PartnerRow>(*partners->getItem(++number)), chat);
}

void PrivatePage::showPartner(PartnerRow& row, const PrivateChatVo& chat) {
    bool isGrey = offline_ && offline_->contains(chat.othersId);
    row.row->setVisible(offline_.has_value());
    row.name->setString(chat.otherName);
    row.name->setFontColor(isGrey ? Color::GRAY : partnerNameColor);
    row.headvip->setVisible(chat.vipLv > 0);
    placeRightOf(*row.headvip, *row.name);
    row.lvlval->setString(chat.lv > 0 ? std::to_string(chat.lv) : "");
    row.lvlval->setFontColor(row.name->getFontColor());
    changeHead(*row.headicon, chat.othersHeadId, chat.sex);
    row.headicon->shader(isGrey ? Shader::SHADER_TYPE_GRAY : "");
    row.redpoint->setVisible(chat.hasNoRead);
    row.wordtxt->touchEnabled = false;
    row.wordtxt->setMaxLine(1);
    row.wordtxt->setDefaultFontColor(isGrey ? Color::GRAY : lastLineColor);
    // Needs a chat with at least one message, since back() has no defined result on an empty
    // container.
    row.wordtxt->setString(ChatUtil::getMainUIChatItemStr(chat.messages.back()));

    // The handlers below hold a copy of the partner, because `chat` refers to an entry of the
    // stored list, which can be deleted while the row still exists.
    ChatSender partner{.id = chat.othersId, .name = chat.otherName, .sex = chat.sex, .headIcon = chat.othersHeadId};
    row.head->touchParent = row.close->touchParent = false;
    setTapTarget(*row.row, std::int64_t(partner.id));
    row.close->onClick = [partner] { kept<ChatInfo>().delPrivateChatList(partner.id); };
    onTap(*row.head, [partner, head = row.head.get()] {
        ChatUtil::showSpeakerMenu(partner, head->convertToWorldSpace(head->centerInner()));
    });
    onTap(*row.row, [this, partner] { showPrivateChatContentView({partner.id, partner.name}); });
}

void PrivatePage::refreshNorFriendOffLineStage(const Event::ChatOnlineStates& states) {
    // Each answer replaces the one before. If it says that 7 is offline and 9 is online, the set
    // is {7}, and a partner whom it doesn't mention counts as online.
    offline_.emplace();
    for (const OnlineState& state : states.list) {
        if (!state.online) offline_->insert(state.playerId);
    }
    fillPartners();
}

void PrivatePage::forgetConversation(const Event::DelPrivateChatList& deleted) {
    // `privateChatTargetId_` keeps its value, so opening the same partner again would not clear
    // the old messages. They have to go here.
    if (deleted.data == privateChatTargetId_) conversation_.clear();
    refreshPrivateChatHeadList();
}

// ---- one conversation

void PrivatePage::showPrivateChatContentView(const ChatPartner& partner) {
    ChatInfo& info = kept<ChatInfo>();
    PrivateChatVo* chat = info.findPrivateChat(partner.id);
    // Without a stored chat or a given name there is nothing to put in the title. Past this line,
    // an empty name means that `chat` isn't null, which the title relies on.
    if (!chat && partner.name.empty()) return;
    info.setPrivateChatReaded(partner.id);
    info.hasNewPrivateChat = false;
    info.turnTo(ChannelType::PRIVATE, partner.id);
    window.showView(*lines, &window.inputPanel(), partner.name.empty() ? chat->otherName : partner.name);
    window.refreshBadges();
    // Opening the same partner again keeps the messages already listed. For another one, the
    // note's time is reset too, or a note in the last conversation could suppress the first one
    // here.
    if (privateChatTargetId_ != partner.id) {
        privateChatTargetId_ = partner.id;
        conversation_.clear();
        offlineNoteTime_ = {};
    }
    silence->setVisible(!chat);
    conversation_.refreshNoReadChannel();
}

void PrivatePage::addOnePrivateChatItem(const Event::NewPrivateMessage& arrived) {
    if (arrived.data.othersId() == kept<ChatInfo>().shownPartner) {
        silence->setVisible(false);
        constexpr bool follow = true;
        conversation_.add(arrived.data, follow);
    }
    refreshPrivateChatHeadList();
}

void PrivatePage::chatPlayerOffline(const Event::ChatPartnerOffline& partner) {
    constexpr int textReadsItLater = 50115036;
    ServerTime now = gameClock().getServerTime();
    if (!lines->isVisible() || partner.playerId != privateChatTargetId_) return;
    // After a note at second 1000, another is held back up to and including 1600 and appears from
    // 1601. The time is stored only when a note is really added.
    if (now - offlineNoteTime_ <= secondsBetweenOfflineNotes) return;
    offlineNoteTime_ = now;
    conversation_.addNote(lang(textReadsItLater));  // 对方不在线，上线后会看到
}
