/*
 * Keeps the messages of the channels and the private conversations, and holds back sending with a
 * cooldown per channel. A channel message enters through addReceiveChatVo; world messages then
 * wait in cacheMsg_ until checkCacheMsg releases them one at a time, and doShowChatItem stores and
 * announces the message. Private messages go through addPrivateChatVo instead, which also updates
 * the partner's card and the order of the list. Both paths use store, which numbers messages and
 * limits the length of a list. Private conversations are saved in one file per player, and loading
 * passes them through store again.
 */
#include "modules/chat/ChatInfo.h"

#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/chat/ChatInterface.h"
#include "modules/chat/util/ChatUtil.h"
#include "modules/chat/voice/AutoPlay.h"
#include "modules/friend/FriendInterface.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/settings/Settings.h"
#include "platform/base/PackageFile.h"
#include "platform/engine/Files.h"

#include <filesystem>

static constexpr int textRefusesPrivateChat = 6022, textWaitSeconds = 6026;

// The target counts too, so the player's own private message to somebody on the list is dropped
// like one from him.
static bool isBlackListed(const ChatVo& message) {
    return FriendUtil::isInBlackList(message.sender.id) || FriendUtil::isInBlackList(message.targetId);
}

void ChatInfo::clearGuildChat() {
    // The counter has to go with the messages, or it would still count ones that are gone.
    messageList_[ChannelType::GUILD].clear();
    guildChatNum = 0;
}

const ChatVo& ChatInfo::store(ChatVo message, ChatMessages& list) {
    if (!message.hasParsed) {
        message.hasParsed = true;
        message.content = ChatUtil::decodeChatContent(message.words.content);
    }
    // One counter serves all lists, so a higher number means stored later, even across
    // conversations. addPrivateChatVo uses that to break ties.
    message.number = ++lastNumber_;
    bool tellsTimes = message.channel == ChannelType::GUILD || message.channel == ChannelType::PRIVATE;
    // Must be worked out before push_back, while list.back() is still the previous message. With a
    // TIME_LINE_GAP of 300, messages at 1000, 1200 and 1500 would give a time line to the first
    // and the third.
    message.hasTimeLine =
        tellsTimes && (list.empty() || message.utfTime - list.back().utfTime >= ChatDefine::TIME_LINE_GAP);
    list.push_back(std::move(message));
    if (list.size() > ChatDefine::MAX_CHAT_ITEM_NUM) list.pop_front();
    return list.back();
}

// ---- channels

void ChatInfo::addReceiveChatVo(ChatVo message) {
    ChannelType channel = message.channel;
    message.utfTime = gameClock().getServerTime();
    // World messages wait for checkCacheMsg, which sets the pace at which they appear. Once
    // CACHE_MAX_NUM of them are waiting, a new one is dropped, not the oldest.
    if (channel != ChannelType::WORLD) doShowChatItem(std::move(message));
    else if (cacheMsg_.size() < ChatDefine::CACHE_MAX_NUM) cacheMsg_.push_back(std::move(message));
    if (channel == ChannelType::GUILD || channel == ChannelType::PRIVATE) {  // even from the player himself
        eventBus().dispatch(Event::newMessageNotice{});
    }
}

void ChatInfo::checkCacheMsg() {
    if (cacheMsg_.empty()) return;
    ChatVo oldest = std::move(cacheMsg_.front());
    cacheMsg_.pop_front();
    doShowChatItem(std::move(oldest));
}

void ChatInfo::doShowChatItem(ChatVo message) {
    // A message that comes while the BattleUI screen isn't cached is dropped, not kept for later.
    if (isBlackListed(message) || !uiManager().getCachedUI(Screen::BattleUI)) return;
    ChannelType channel = message.channel;
    if (channel == ChannelType::GUILD && shownChannel != channel) ++guildChatNum;
    // A copy, because the event carries a reference: the list's own element would vanish if a
    // listener stored more messages and pushed it out.
    ChatVo stored = store(std::move(message), messageList_[channel]);
    kept<AutoPlay>().tryAddAutoPlayVoice(stored);
    eventBus().dispatch(Event::NewChannelMessage{stored});
}

// ---- private conversations

PrivateChatVo* ChatInfo::findPrivateChat(PlayerId other) {
    return findIn(privateList_, other, &PrivateChatVo::othersId);
}

static void copyCard(PrivateChatVo& chat, const PlayerCard& card) {
    chat.otherName = card.playerName;
    chat.othersHeadId = int(card.avatar);
    chat.sex = int(card.sex);
    chat.vipLv = int(card.vipLevel);
    chat.lv = int(card.level);
}

// The player's own messages don't contain the receiver's data.
void ChatInfo::updatePartner(PrivateChatVo& chat, const ChatVo& message) {
    const ChatSender& sender = message.sender;
    if (!message.isSelfSend()) {
        copyCard(chat, {.playerName = sender.name,
                        .level = sender.lv,
                        .vipLevel = sender.vipLv,
                        .sex = sender.sex,
                        .avatar = sender.headIcon});
    } else if (auto* known = findIn(playerInfoCache, chat.othersId)) {
        // A card cached earlier saves the request to the server.
        copyCard(chat, *known);
    } else {
        // Until a card arrives, the chat keeps the partner data it has, which is none for a new
        // one. addPlayerInfoCache fills it in later.
        network().sendMsg(CS_OTHER_PLAYER_INFO_CHAT{chat.othersId});
    }
}

void ChatInfo::addPrivateChatVo(ChatVo message) {
    if (isBlackListed(message)) return;
    PlayerId other = message.othersId();
    FriendInterface::addRecentChat(other);
    PrivateChatVo* known = findPrivateChat(other);
    PrivateChatVo& chat = known ? *known : privateList_.emplace_back(PrivateChatVo{other});
    if (!message.isSelfSend() && shownPartner != other) {
        chat.hasNoRead = true;
        // With the private channel open but no partner chosen, this is false although the message
        // counts as unread. On another channel, or with another partner open, it is true.
        hasNewPrivateChat = shownChannel != ChannelType::PRIVATE || shownPartner != PlayerId::None;
    }
    updatePartner(chat, message);
    chat.utfTime = message.utfTime;
    // Must come before the sort, which reads messages.back() of each conversation, a new one
    // included.
    ChatVo stored = store(std::move(message), chat.messages);

    // Latest conversation first. If the times are equal, the one whose last message was stored
    // later wins: (100, 9) comes before (100, 7).
    privateList_.sort([](const PrivateChatVo& a, const PrivateChatVo& b) {
        return std::pair(a.utfTime, a.messages.back().number) > std::pair(b.utfTime, b.messages.back().number);
    });
    // Drops the conversation that has been quiet longest. That can be the one just added if its
    // message is old, but `stored` is a copy, so the events below still have it.
    if (privateList_.size() > ChatDefine::MAX_PRIVATECHAT_NUM) privateList_.pop_back();

    kept<AutoPlay>().tryAddAutoPlayVoice(stored);
    eventBus().dispatch(Event::NewPrivateMessage{stored});
    eventBus().dispatch(Event::newMessageNotice{});
}

void ChatInfo::delPrivateChatList(PlayerId other) {
    auto isHis = [other](const PrivateChatVo& chat) { return chat.othersId == other; };
    // An unknown partner causes neither a write to the file nor an event.
    if (privateList_.remove_if(isHis) == 0) return;
    savePrivateChats();
    eventBus().dispatch(Event::DelPrivateChatList{other});
}

void ChatInfo::setPrivateChatReaded(PlayerId other) {
    PrivateChatVo* chat = findPrivateChat(other);
    // The exchange reports whether the flag was set, so the file is written only when something
    // changed.
    if (chat && std::exchange(chat->hasNoRead, false)) savePrivateChats();
}

int ChatInfo::countUnreadChats() const { return int(std::ranges::count_if(privateList_, &PrivateChatVo::hasNoRead)); }

bool ChatInfo::isShieldPrivateChat() const {
    return kept<SettingsInfo>().getSysServerSettings(SETTINGS_ID_MASK_PRIVATE_CHAT);
}

void ChatInfo::addPlayerInfoCache(const PlayerCard& card) {
    // Cached even without a conversation, so that updatePartner finds it when the player writes to
    // him first.
    playerInfoCache[card.playerId] = card;
    if (PrivateChatVo* chat = findPrivateChat(card.playerId)) {
        copyCard(*chat, card);
        savePrivateChats();
    }
    eventBus().dispatch(Event::NewPrivatePlayerInfoMessage{});
}

// ---- private conversations on the device

namespace {

struct SavedMessage {
    PrivateMessage said;
    bool isLenNumber = false;  // some of its digits were masked
    RECORD(said, isLenNumber)
};
struct SavedChat {
    PlayerCard partner;
    bool hasNoRead = false;
    std::vector<SavedMessage> messages;
    RECORD(partner, hasNoRead, messages)
};
struct SavedChats {
    std::vector<SavedChat> list;
    RECORD(list)
};

}

static std::string pathOfChats() {
    return files().writablePath() + "chats/" + std::to_string(std::int64_t(master().attributes().playerId));
}

void ChatInfo::savePrivateChats() const {
    SavedChats saved;
    for (const PrivateChatVo& chat : privateList_) {
        SavedChat& one = saved.list.emplace_back();
        one.partner = {.playerId = chat.othersId,
                       .playerName = chat.otherName,
                       .level = chat.lv,
                       .vipLevel = chat.vipLv,
                       .sex = chat.sex,
                       .avatar = chat.othersHeadId};
        one.hasNoRead = chat.hasNoRead;
        // The decoded content isn't saved; store makes it again from the words, as hasParsed is
        // false after loading.
        for (const ChatVo& message : chat.messages)
            one.messages.push_back(
                {{message.words, message.sender, message.targetId, message.utfTime.seconds}, message.isLenNumber});
    }
    guarded("private conversations", [&] { engine::writeFile(pathOfChats(), packed(saved)); });
}

void ChatInfo::loadPrivateChats() {
    if (!std::filesystem::exists(pathOfChats())) return;
    SavedChats saved;
    guarded("private conversations",
            [&] { saved = unpacked<SavedChats>(engine::readFile(pathOfChats()), pathOfChats()); });
    for (SavedChat& one : saved.list) {
        // An empty conversation would break the sort in addPrivateChatVo, which reads the last
        // message. A partner who is already listed keeps his conversation in memory, and the saved
        // one is passed over.
        if (one.messages.empty() || findPrivateChat(one.partner.playerId)) continue;
        PrivateChatVo& chat = privateList_.emplace_back(PrivateChatVo{one.partner.playerId});
        copyCard(chat, one.partner);
        chat.hasNoRead = one.hasNoRead;
        for (SavedMessage& message : one.messages) {
            // After the loop this is the time of the last message, as the sort expects.
            chat.utfTime = {message.said.utfTime};
            store({.channel = ChannelType::PRIVATE,
                   .words = std::move(message.said.words),
                   .sender = std::move(message.said.sender),
                   .targetId = message.said.targetId,
                   .utfTime = chat.utfTime,
                   .isLenNumber = message.isLenNumber},
                  chat.messages);
        }
    }
    hasNewPrivateChat = countUnreadChats() > 0;
}

// ---- sending

std::int64_t ChatInfo::secondsToWait(ChannelType channel) {
    // With a SEND_CD of 10, 3 seconds after the last start leave 7 to wait, and 10 or more leave
    // 0.
    std::int64_t elapsed = gameClock().deviceTime() - channelTimeDic_[channel].last;
    bool waits = elapsed >= 0 && elapsed < ChatDefine::SEND_CD;  // below 0: the device's clock was set back
    return waits ? ChatDefine::SEND_CD - elapsed : 0;
}

void ChatInfo::beginSendMsgCD(ChannelType channel) {
    if (secondsToWait(channel) > 0) return;
    SendTimes& times = channelTimeDic_[channel];
    // The right side is read before the assignment, so `before` gets the previous start, which
    // undoSendMsgCD needs.
    times = {.last = gameClock().deviceTime(), .before = times.last};
}

bool ChatInfo::beginSendMsgCDOrSay(ChannelType channel) {
    std::int64_t seconds = secondsToWait(channel);
    if (seconds > 0) refuse(textWaitSeconds, seconds);
    else beginSendMsgCD(channel);
    return seconds == 0;
}

// Goes back one step only; a second call in a row changes nothing.
void ChatInfo::undoSendMsgCD(ChannelType channel) { channelTimeDic_[channel].last = channelTimeDic_[channel].before; }

// The player can't write to anybody on his black list.
bool ChatInfo::mayTalkToOrSay(ChannelType channel, PlayerId target) const {
    if (channel != ChannelType::PRIVATE) return true;
    if (FriendUtil::isInBlackList(target)) {
        refuse(FriendDefine::textIsOnBlackList);
        return false;
    }
    // A player who refuses private messages can't send any either.
    if (isShieldPrivateChat()) refuse(lang(textRefusesPrivateChat), Color::RED);
    return !isShieldPrivateChat();
}

void ChatInfo::setChatMsg(ChannelType channel, const ChatWords& words, PlayerId target, Call<void()> refused) {
    if (!mayTalkToOrSay(channel, target)) return;
    // The cooldown isn't touched here: callers start it with beginSendMsgCDOrSay or
    // beginSendMsgCD. Outside the private channel, `target` is ignored.
    if (channel == ChannelType::PRIVATE) network().sendMsg(CS_CHAT_PRIVATE{target, words}, {}, refused);
    else network().sendMsg(CS_SEND_CHAT{ChatDefine::clientChannelToServerChannel(channel), words}, {}, refused);
}
