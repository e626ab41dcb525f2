// Bots answer private messages. On a lively server they also chat, and their lucky finds are announced. Their lines are
// in the table resident_talk.

#include "config/ChatRow.h"
#include "core/utils/Lang.h"
#include "modules/chat/ChatServer.h"
#include "modules/chat/TalkServer.h"
#include "modules/friend/FriendServer.h"
#include "platform/base/Utf8.h"
#include "server/Returning.h"

#include <fmt/format.h>

namespace server {

constexpr int textWelcome = 50115007, firstTextOfAdvice = 50115011, textsOfAdvice = 4;

// The text that announces a bot's lucky find, and the items that it may have found.
struct Luck {
    int text;
    int finds[3];
};
constexpr Luck lucks[] = {{50115008, {8010004, 7170002, 32010003}},  // bosses
                          {50115009, {8300002, 7171002, 7182002}},   // the secret places
                          {50115010, {8010003, 8020003, 8030003}}};  // boxes
constexpr ServerChannel openChannels[] = {ServerChannel::world, ServerChannel::scene, ServerChannel::guild,
                                          ServerChannel::faction};

struct Chatter {
    double nextTalk = 3, nextNews = 40;
    int adviceGiven = 0;
};

struct SaidRows {
    std::vector<int> ids;  // lines that began a talk; they are used again when no others are left
    RECORD(ids)
};

// A bot whose messages the player receives on that channel; nullptr: there is none.
static Player* botHeardBy(Player& player, ServerChannel channel, const Player* except = nullptr) {
    std::vector<Player*> near = onlineBots(player.game);
    std::erase_if(near, [&](Player* one) {
        return one == except || !mayTalk(*one, channel) || !isReceiver(player, *one, channel);
    });
    return near.empty() ? nullptr : player.game.dice.pick(near);
}

static void speak(Player& bot, ServerChannel channel, const std::string& pattern, const Player& to) {
    Vec2 at = bot.where().place ? bot.where().at : Vec2{float(bot.data.x), float(bot.data.y)};
    std::string position = fmt::format("{{pos;{};{};{}}}", bot.data.mapId, int(at.x), int(at.y));
    ChatWords words{strArgSub(pattern, position, to.data.playerName)};
    if (channel == ServerChannel::whisper) bot.ask(CS_CHAT_PRIVATE{to.id, words});
    else bot.ask(CS_SEND_CHAT{channel, words});
}

static double timeToType(Game& game) { return 2 + 3 * game.dice.fraction(); }

// Says the row's text after `wait` seconds, and then the conversation that follows it.
static void converse(Player& player, ServerChannel channel, const ResidentTalkRow& row, double wait, double pace = 1) {
    std::vector<std::string> lines = row.answers;
    lines.insert(lines.begin(), row.text);
    Player* speaker = botHeardBy(player, channel);
    Player* partner = botHeardBy(player, channel, speaker);
    for (const std::string& line : lines) {
        if (!speaker) return;
        player.game.timers.addTimer([=, &player] { speak(*speaker, channel, line, player); }, wait, 1);
        wait += pace * timeToType(player.game);
        std::swap(speaker, partner);
    }
}

static bool suits(const ResidentTalkRow& row, ServerChannel channel) {
    return row.channel == 0 || row.channel == int(channel);
}

// ---- talk that bots begin

// A line that nobody has said lately; nullptr: there is none for this channel.
static const ResidentTalkRow* pickFresh(Game& game, ServerChannel channel) {
    std::vector<int>& said = game.world<SaidRows>().ids;
    std::vector<const ResidentTalkRow*> all, fresh;
    for (const ResidentTalkRow& row : conf::resident_talk().rows()) {
        if (!row.cues.empty() || !suits(row, channel)) continue;
        all.push_back(&row);
        if (!contains(said, row.id)) fresh.push_back(&row);
    }
    if (all.empty()) return nullptr;
    if (fresh.empty()) {
        for (const ResidentTalkRow* row : all) std::erase(said, row->id);
        fresh = all;
    }
    const ResidentTalkRow* row = game.dice.pick(fresh);
    said.push_back(row->id);
    return row;
}

static void startTalk(Player& player, ServerChannel channel, double pace = 1) {
    if (const ResidentTalkRow* row = pickFresh(player.game, channel)) converse(player, channel, *row, 0.01, pace);
}

static void whisperTo(Player& player, Player* bot) {
    const ResidentTalkRow* row = bot ? pickFresh(player.game, ServerChannel::whisper) : nullptr;
    if (row) speak(*bot, ServerChannel::whisper, row->text, player);
}

static Player* friendWhoIsOnline(Player& player) {
    std::vector<Player*> friends = onlineBots(player.game);
    std::erase_if(friends, [&](Player* bot) { return !areFriends(player, *bot); });
    return friends.empty() ? nullptr : player.game.dice.pick(friends);
}

static void tellNews(Player& player) {
    Game& game = player.game;
    if (game.dice.chance(40)) {
        int advice = firstTextOfAdvice + game.unsaved<Chatter>().adviceGiven++ % textsOfAdvice;
        return announce(game, {.text = advice, .show = SHOW_IN_SYSTEM});
    }
    // The player would know that somebody beside him has killed no boss.
    std::vector<Player*> elsewhere = onlineBots(game);
    std::erase_if(elsewhere, [&](Player* one) { return one->where().place == player.where().place; });
    if (elsewhere.empty()) return;
    const Luck& luck = game.dice.pick(lucks);
    announce(game, {luck.text, {param::player(*game.dice.pick(elsewhere)), param::item({game.dice.pick(luck.finds)})}});
}

static void keepChannelsAlive(Game& game, double seconds) {
    constexpr double percentFromFriends = 3;
    if (!game.lively) return;
    Chatter& chatter = game.unsaved<Chatter>();
    chatter.nextTalk -= seconds;
    chatter.nextNews -= seconds;
    if (chatter.nextTalk > 0 && chatter.nextNews > 0) return;
    std::vector<Player*> online = game.online();
    if (online.empty()) return;
    Player& player = *game.dice.pick(online);
    if (chatter.nextTalk <= 0) {
        // at night, when fewer bots are online, they talk less
        auto everybody = double(game.bots().size()), awake = double(onlineBots(game).size());
        chatter.nextTalk = game.dice.between(20, 70) * everybody / std::max(1.0, awake);
        if (game.dice.chance(percentFromFriends)) return whisperTo(player, friendWhoIsOnline(player));
        startTalk(player, game.dice.chance(50) ? ServerChannel::world : game.dice.pick(openChannels));
    } else {
        chatter.nextNews = game.dice.between(60, 120);
        tellNews(player);
    }
}

static void welcome(Player& player) {
    if (!player.game.lively || isReconnecting(player)) return;
    player.game.timers.addTimer([&player] {
        announce(player, {textWelcome, {param::text(player.data.playerName)}, SHOW_IN_SYSTEM | SHOW_IN_WORLD});
    }, 3 * secondsUntilClientListens, 1);
}

// ---- answers

// An answer to the longest keyword in what was said, or else a general one; `last` isn't said again if there is another.
static const ResidentTalkRow* answerTo(Game& game, ServerChannel channel, const std::string& said,
                                       const ResidentTalkRow* last = nullptr) {
    std::vector<const ResidentTalkRow*> fitting;
    std::size_t longest = 0;
    for (const ResidentTalkRow& row : conf::resident_talk().rows()) {
        for (const std::string& cue : row.cues) {
            std::size_t length = cue == "*" ? 0 : cue.size();
            bool fits = suits(row, channel) && length >= longest && (length == 0 || said.find(cue) != said.npos);
            if (!fits) continue;
            if (length > longest) fitting.clear();
            longest = length;
            fitting.push_back(&row);
        }
    }
    if (fitting.size() > 1) std::erase(fitting, last);
    return fitting.empty() ? nullptr : game.dice.pick(fitting);
}

void letBotsAnswer(Player& speaker, ServerChannel channel, const std::string& said) {
    if (!speaker.game.lively || speaker.isBot()) return;
    if (const ResidentTalkRow* row = answerTo(speaker.game, channel, said)) {
        converse(speaker, channel, *row, timeToType(speaker.game));
    }
}

struct Answers {
    struct Answer {
        Scope typing;
        const ResidentTalkRow* row = nullptr;
    };
    std::map<PlayerId, Answer> latest;  // by the player who gets it
};

// If the player writes again before the bot has answered, it only answers his latest message.
static void answerWhisper(Player& bot, const SC_CHAT_PRIVATE& heard) {
    constexpr double secondsPerLetter = 0.25;
    for (const PrivateMessage& message : heard.list) {
        Player* asker = bot.game.find(message.sender.id);
        if (!asker || asker->isBot()) continue;
        auto& [typing, row] = bot.unsaved<Answers>().latest[asker->id];
        typing.end();
        row = answerTo(bot.game, ServerChannel::whisper, message.words.content, row);
        if (!row) continue;
        double wait = timeToType(bot.game) + secondsPerLetter * double(utf8::count(row->text));
        bot.game.timers.after(typing, wait,
                              [&bot, asker, text = row->text] { speak(bot, ServerChannel::whisper, text, *asker); });
    }
}

static const Feature botsTalk("chat.residents", [](Game& game) {
    constexpr double noPause = 0.001;
    game.onPass(keepChannelsAlive);
    game.onEnter(welcome);
    game.botsHear(answerWhisper);
    game.addCommand("talk", [](Player& player, const CommandArgs& on) {
        auto channel = ServerChannel(on.whole());
        if (channel == ServerChannel::whisper) whisperTo(player, botHeardBy(player, ServerChannel::world));
        else startTalk(player, channel, noPause);
    });
    game.addCommand("news", [](Player& player, const CommandArgs&) { tellNews(player); });
});

}
