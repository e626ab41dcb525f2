/*
 * Passes chat through the server. A public message is cleaned by cleanWords(), checked against its
 * channel and the speaker's right to talk there, then sent to each online player whom isReceiver()
 * admits. A private one goes to its target, or into his StoredMessages while he is offline; at his
 * next entry he is told how many wait, and his client asks for them. Messages that have to survive
 * a lost connection go through deliver(), others through send().
 */
#include "core/utils/Lang.h"
#include "modules/chat/ChatServer.h"
#include "modules/chat/TalkServer.h"
#include "modules/friend/FriendServer.h"
#include "modules/guild/GuildServer.h"
#include "modules/settings/SettingsServer.h"
#include "platform/base/Utf8.h"
#include "protocol/Names.h"
#include "protocol/SystemProtocol.h"
#include "server/Deeds.h"

namespace server {

constexpr int textLevelTooLow = 132219, textOnlyInGuild = 132218, textOnlyInUnion = 133215, textHeRefuses = 50115002;
constexpr std::size_t maxStoredMessages = 50, longestVoiceId = 64;

// ---- announcements

static SC_CHAT_SYSTEM packetOf(const Announcement& news) {
    // minLevel isn't checked on the server but travels with the packet.
    return {.content = lang(news.text), .mask = news.show, .paramList = news.params, .minLevel = news.minLevel};
}

void announce(Player& listener, const Announcement& news) { listener.send(packetOf(news)); }
void announceSurely(Player& listener, const Announcement& news) { listener.deliver(packetOf(news)); }

// Without a session the news takes the form of an announcement with the name as its parameter.
// Both ways use deliver().
void inform(Player& player, int text, const std::string& by) {
    if (player.session) player.deliver(SC_SYS_NEWS{text, {by}});
    else announceSurely(player, {text, {param::text(by)}});
}

void announce(Game& game, const Announcement& news) {
    for (Player* listener : game.online()) announce(*listener, news);
}

// Takes the news by value because the mask is overwritten: a caller's own show has no effect.
void announceToGuild(Game& game, GuildId guild, Announcement news) {
    news.show = SHOW_IN_GUILD;
    for (Player* listener : game.online()) {
        if (listener->data.guildId == guild) announce(*listener, news);
    }
}

void announceToFaction(Game& game, int faction, Announcement news) {
    news.show = SHOW_IN_UNION;
    for (Player* listener : game.online()) {
        if (listener->data.unionId == faction) announce(*listener, news);
    }
}

// ---- channels

static ChatSender senderOf(const Player& player) {
    const PlayerData& data = player.data;
    return {.id = player.id,
            .name = data.playerName,
            .career = int(data.profession),
            .lv = int(data.level),
            .guildId = data.guildId,
            .guildName = data.guildName,
            .sex = int(data.sex),
            .headIcon = int(data.avatar),
            .vipLv = int(data.vip),
            .campId = int(data.unionId)};
}

// The message, shortened and cleaned. None: it is empty or invalid.
static std::optional<ChatWords> cleanWords(const ChatWords& words) {
    // Cut first, then repaired, so that repaired() also sees the end made by the cut.
    std::string text = utf8::repaired(utf8::left(words.content, longestChatText));
    // Any type but voice is reduced to plain text and must not be blank. A voice message may come
    // without text; its length is clamped, so 0 becomes 1.
    if (words.contentType != ChatWords::voice) return isBlank(text) ? std::nullopt : std::optional(ChatWords{text});
    if (words.voiceId.size() > longestVoiceId) return {};
    return ChatWords{text, ChatWords::voice, std::clamp(words.voiceTime, 1, MAX_RECORD_TIME), words.voiceId};
}

// The text that tells why the player can't talk on that channel; 0: he can.
static int refusalToTalk(const Player& player, ServerChannel channel) {
    if (channel == ServerChannel::guild) return player.data.guildId == GuildId::None ? textOnlyInGuild : 0;
    if (channel == ServerChannel::faction) return player.data.unionId == 0 ? textOnlyInUnion : 0;
    return player.data.level < publicChatLevel ? textLevelTooLow : 0;
}

// Two players without a guild, or without a faction, count as belonging together here, so the
// speaker's right to talk has to be checked separately.
bool isReceiver(const Player& listener, const Player& speaker, ServerChannel channel) {
    switch (channel) {
    case ServerChannel::world: return true;
    case ServerChannel::guild: return listener.data.guildId == speaker.data.guildId;
    case ServerChannel::faction: return listener.data.unionId == speaker.data.unionId;
    case ServerChannel::scene: return listener.where().place == speaker.where().place;
    default: return false;
    }
}

bool mayTalk(const Player& player, ServerChannel channel) { return refusalToTalk(player, channel) == 0; }

static void onCSSendChat(Player& speaker, const CS_SEND_CHAT& request) {
    std::optional<ChatWords> words = cleanWords(request.words);
    // Asking whether the speaker would hear himself gives true for the four channels of
    // isReceiver() and false for others, so a whisper or an unknown channel number ends here
    // without an answer.
    if (!words || !isReceiver(speaker, speaker, request.channel)) return;
    if (int refusal = refusalToTalk(speaker, request.channel)) return speaker.sayError(refusal);
    SC_CHAT said{request.channel, *words, senderOf(speaker)};
    for (Player* listener : speaker.game.online()) {
        // after a lost connection, deliver() still shows speakers their own messages
        if (listener == &speaker) speaker.deliver(said);
        else if (isReceiver(*listener, speaker, request.channel)) listener->send(said);
    }
    did(speaker, {Did::chat, int(request.channel)});
    letBotsAnswer(speaker, request.channel, words->content);
}

// ---- private talk

struct StoredMessages {  // received while the player was offline
    // Oldest first. With 50 stored, a new message makes 51 and the first is erased.
    std::vector<PrivateMessage> list;
    RECORD(list)
};

static void keepForLater(Player& target, const PrivateMessage& message) {
    std::vector<PrivateMessage>& stored = target.get<StoredMessages>().list;
    stored.push_back(message);
    if (stored.size() > maxStoredMessages) stored.erase(stored.begin());
}

static void onCSChatPrivate(Player& speaker, const CS_CHAT_PRIVATE& request) {
    std::optional<ChatWords> words = cleanWords(request.words);
    Player* target = speaker.game.find(request.targetId);
    // A blank message, an unknown id and a message to oneself all get the same answer.
    if (!words || !target || target == &speaker) return speaker.send(SC_CHAT_ERROR{SC_CHAT_ERROR::notOnline});
    if (refuses(*target, SETTINGS_ID_MASK_PRIVATE_CHAT) || hasBlackListed(*target, speaker)) {
        return speaker.sayError(textHeRefuses);
    }
    PrivateMessage message{*words, senderOf(speaker), target->id, speaker.game.now()};
    speaker.deliver(SC_CHAT_PRIVATE{{message}});
    if (isOnline(*target)) {
        target->deliver(SC_CHAT_PRIVATE{{message}});
    } else {
        keepForLater(*target, message);
        speaker.send(SC_CHAT_OFFLINE{target->id});
    }
    did(speaker, {Did::chat, int(ServerChannel::whisper)});
}

static void tellOfStoredMessages(Player& player) {
    if (player.get<StoredMessages>().list.empty()) return;
    // Counts when the timer runs rather than now, so messages fetched in the meantime are left
    // out. The Player must still exist then.
    player.game.timers.addTimer([&player] {
        player.send(SC_CHAT_LOG_LEN{int(player.get<StoredMessages>().list.size())});
    }, secondsUntilClientListens, 1);
}

static void onCSChatLogInfo(Player& player, const CS_CHAT_LOG_INFO&) {
    // Empties the store in the same step, so a second request doesn't get the messages again.
    player.deliver(SC_CHAT_PRIVATE{std::exchange(player.get<StoredMessages>().list, {})});
}

// Bots read what they have received during their sleep.
static void letBotsRead(Game& game) {
    if (!game.lively) return;
    for (Player* bot : onlineBots(game)) {
        std::vector<PrivateMessage> stored = std::exchange(bot->get<StoredMessages>().list, {});
        if (!stored.empty()) bot->send(SC_CHAT_PRIVATE{stored});
    }
}

static void onCSChatQueryOnline(Player& player, const CS_CHAT_QUERY_ONLINE& request) {
    SC_CHAT_QUERY_ONLINE answer;
    for (PlayerId id : request.list) {
        // Unknown ids are answered too, as offline, so the answer has an entry for each id asked
        // for.
        Player* other = player.game.find(id);
        answer.list.push_back({id, other && isOnline(*other)});
    }
    player.send(answer);
}

// The handlers above are static, so requests reach them through this registration.
static const Feature chat("chat", [](Game& game) {
    game.on(onCSSendChat);
    game.on(onCSChatPrivate);
    game.on(onCSChatLogInfo);
    game.on(onCSChatQueryOnline);
    game.onEnter(tellOfStoredMessages);
    game.onClock(60, letBotsRead);
});

}
