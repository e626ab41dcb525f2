/*
 * Feeds the strip of chat lines on the main screen and runs the buttons beside it. Messages pass
 * through two queues: onAddOneChatItem() appends them to waiting_, and a timer calls
 * updateChatMsg(), which moves one at a time to shown_ and has layOutLines() draw the strip again.
 * Both queues drop their oldest entry when they are full, so a burst of messages can't make the
 * strip lag far behind. While the chat window is open the strip is only hidden, and the queues go
 * on working.
 */
#include "modules/chat/ui/ChatBattleUIManager.h"

#include "core/Platform.h"
#include "core/ui/Helpers.h"
#include "core/ui/Motions.h"
#include "core/ui/Pieces.h"
#include "core/ui/RichText.h"
#include "modules/chat/ChatInfo.h"
#include "modules/chat/ChatInterface.h"
#include "modules/chat/redPacket/RedPacketInfo.h"
#include "modules/funcOpen/FuncOpen.h"

// With one message moved every half second, six waiting ones take about three seconds to appear.
static constexpr std::size_t maxQueued = 6, maxShown = 3;
static constexpr float lineGap = 7, minHeight = 38;
static constexpr const char* channelTags[] = {"com.world", "com.union",       "com.group",
                                              "com.scene", "com.img.system2", "com.private"};

struct ChatBattleUIManager::Line : Bound {
    Child<Image> chatchannelbg{this, "chatchannelbg"};
    Child<RichText> txtchatcontent{this, "txtchatcontent"};
};

static void toggleChatWindow() {
    if (uiManager().isUIOpened(Screen::ChatUI)) return uiManager().closeUI(Screen::ChatUI);
    eventBus().dispatch(Event::OpenChatUI{ChannelType::WORLD});
}

void ChatBattleUIManager::build() {
    makeHudButton(*chat, [this] {
        commonUI().setRedDot(*chat, false);
        toggleChatWindow();
    });
    chat->adjustTouchBox(5, 5, 2, 5);
    makeHudButton(*redpacket, ChatInterface::openFirstRedPacket);
    quickvoice->on<Event::TouchEvent>(
        [](const Event::TouchEvent& held) { ChatInterface::guildVoiceTouch(held.touch); });
    refreshGuildVoiceBtnVisible();
    // Taps on a line must reach chatcontent itself, which opens the chat window.
    chatcontent->touchChildren = false;
    chatcontent->clipToBounds();
    onTap(*chatcontent, toggleChatWindow);
    layOutLines();

    listen(&ChatBattleUIManager::onAddOneChatItem);
    listen(&ChatBattleUIManager::onRedPacketHandler);
    // Red packets may have been waiting before this listener existed, so their present state is
    // read once.
    onRedPacketHandler({!kept<RedPacketInfo>().getWaitGotRedBag().empty()});
    listen<Event::newMessageNotice>(
        [this](auto&) { commonUI().setRedDot(*chat, !uiManager().isUIOpened(Screen::ChatUI)); });
    listen<Event::ChatUIOpened>([this](auto&) {
        commonUI().setRedDot(*chat, false);
        chatcontent->setVisible(false);  // a part of this text would be visible behind the chat window
    });
    // The event isn't checked for which screen has closed, so the strip returns only if the chat
    // window is really gone.
    listen<Event::UIClose>([this](auto&) { chatcontent->setVisible(!uiManager().isUIOpened(Screen::ChatUI)); });
    listen<Event::NotifyNewFuncOpen>([this](auto&) { refreshGuildVoiceBtnVisible(); });
    listen<Event::FuncOpenListInited>([this](auto&) { refreshGuildVoiceBtnVisible(); });
    every(0.5, [this] { updateChatMsg(); });

    // Uses the stage's timers, because they run even while the main screen is covered.
    timers().every(screen().lifetime(), 0.1, [] { kept<ChatInfo>().checkCacheMsg(); });
}

void ChatBattleUIManager::refreshGuildVoiceBtnVisible() { quickvoice->setVisible(FuncOpen::checkSysFuncOpen(GUILD)); }

void ChatBattleUIManager::onAddOneChatItem(const Event::NewChannelMessage& message) {
    if (!message.data.isShowMainUI) return;
    waiting_.push_back(message.data);
    if (waiting_.size() > maxQueued) waiting_.pop_front();
}

void ChatBattleUIManager::updateChatMsg() {
    if (waiting_.empty()) return;
    shown_.push_back(std::move(waiting_.front()));
    waiting_.pop_front();
    if (shown_.size() > maxShown) shown_.pop_front();
    layOutLines();
}

// Shows the newest message at the bottom, and above it the earlier ones that fit completely.
void ChatBattleUIManager::layOutLines() {
    // y is the lower edge of the next line and grows upwards. With a room of 100 and heights of
    // 40, 30 and 30, the lines start at 7 and 54; the third would reach from 91 to 121 and is
    // hidden.
    float y = lineGap, room = chatcontent->getSkin()->height;
    bool hasRoom = true;
    for (std::size_t i = 0; i < maxShown; ++i) {
        DisplayObject& item = *chatcontent->getChild("chatitem" + std::to_string(i + 1));
        item.setVisible(i < shown_.size() && hasRoom);
        if (!item.isVisible()) continue;
        // Counts back from the end, since the newest message is last: with three shown, the first
        // item gets index 2.
        const ChatVo& message = shown_[shown_.size() - 1 - i];
        Line& line = rowOf<Line>(item);
        // The channel's number is the index into the tags. Numbers past the end get the last tag:
        // 9 becomes 5.
        line.chatchannelbg->setSpriteFrameByName(
            channelTags[std::min(std::size_t(message.channel), std::size(channelTags) - 1)]);
        line.txtchatcontent->setMaxLine(3);
        line.txtchatcontent->setString(ChatUtil::getMainUIChatItemStr(message));
        // Can be measured only after the text is set, because the number of lines decides the
        // height. The tag is then raised to the top line: a text of 60 and a tag of 20 put it at
        // 40.
        float height = line.txtchatcontent->getContentSize().height;
        line.txtchatcontent->setPositionY(0);
        line.chatchannelbg->setPositionY(height - line.chatchannelbg->getContentSize().height);
        item.setPositionY(y);
        // The newest message is shown even if it is too high for the room. After the first line
        // that doesn't fit, hasRoom stays false, so no older message can appear above a gap.
        hasRoom = i == 0 || y + height <= room;
        item.setVisible(hasRoom);
        if (hasRoom) y += height + lineGap;
    }
    // Without messages y is still 7, and the minimum height leaves space for the hint.
    Size size{chatcontent->getContentSize().width, std::clamp(y, minHeight, room)};
    chatcontent->setContentSize(size);
    fitBackground(*chatbg, size);
    hint->setVisible(shown_.empty());
}

void ChatBattleUIManager::onRedPacketHandler(const Event::ShowRedPacket& packets) {
    redpacket->setVisible(packets.itype);
    if (packets.itype) trembleAction(*redpacket, 1);
}
