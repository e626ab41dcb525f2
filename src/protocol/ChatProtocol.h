#pragma once

#include "core/net/Packet.h"
#include "protocol/Ids.h"

enum class ServerChannel : int {
    none = 0,
    system = 1,
    world = 2,
    guild = 4,
    LABA = 5,  // the loudspeaker, which this client doesn't show
    scene = 6,
    whisper = 7,
    crossWorld = 8,
    faction = 9,
    platform = 99,  // announcements to all servers
};

constexpr int longestChatText = 80;  // characters
constexpr int publicChatLevel = 40;  // minimum level for the world and scene channels
constexpr int MAX_RECORD_TIME = 15;  // seconds of a voice clip

// A chat message: typed text, or a voice clip with its recognised text.
struct ChatWords {
    enum Type : int { typed, voice };
    std::string content;
    Type contentType = typed;
    int voiceTime = 0;
    std::string voiceId = {};
    RECORD(content, contentType, voiceTime, voiceId)
};

struct ChatSender {
    PlayerId id{};
    std::string name;
    int career = 0, lv = 0;
    GuildId guildId{};
    std::string guildName;
    int sex = 0, headIcon = 0, vipLv = 0;
    int serverID = 0, platVip = 0, platServerId = 0;
    int campId = 0;  // the faction
    RECORD(id, name, career, lv, guildId, guildName, sex, headIcon, vipLv, serverID, platVip, platServerId, campId)
};

struct CS_SEND_CHAT {
    static constexpr PacketKind packetKind = KEPT;
    ServerChannel channel{};
    ChatWords words;
    RECORD(channel, words)
};
struct SC_CHAT {  // sent to the sender as well
    ServerChannel channel{};
    ChatWords words;
    ChatSender sender;
    RECORD(channel, words, sender)
};
struct SC_CHAT_ERROR {
    static constexpr PacketKind packetKind = REFUSES;
    enum Code : int { noGold = 1, noLoudspeaker, notOnline };
    Code code{};
    RECORD(code)
};

// ---- announcements

enum ChatShow : int {  // the places that show an announcement, as a bit set
    SHOW_IN_SYSTEM = 1,
    SHOW_IN_MARQUEE = 2,
    SHOW_IN_WORLD = 4,
    SHOW_IN_GUILD = 8,
    SHOW_IN_SCENE = 16,
    SHOW_IN_UNION = 32,
};

// Kinds of values for the placeholders in an announcement's text, with their fields, which "#&" separates.
enum class ChatParamType : int {
    player = 1,               // id, name
    monsterName = 4,          // name
    coordinate = 5,           // map, x, y
    markup = 6,               // inserted without escaping: never text that a player has typed
    funOpenLink = 7,          // a FunOpenType
    item = 8,                 // template, step, strength
    guild = 9,                // id, name
    moreMarkup = 10,          // the same as `markup`
    string = 11,              // plain text, shown in green
    dup = 12,                 // no fields; the announcement's third parameter is the dungeon
    joinMutilDup = 13,        // dungeon, team; it must be the third parameter, and the leader the first
    joinActivity = 15,        // a FunWayfindingType
    huSongProtect = 18,       // id, name, an unused field, experience, gold, the escort's number; sent to the guild
    huSongItem = 19,          // the colour of the escorted lady
    otherPlayer = 20,         // id, name
    huSongProtect2 = 21,      // the same fields; sent to the player's friends
    sendFlower = 29,          // no fields
    shoneCarLv = 34,          // world level, the chariot's level; fills two placeholders
    arrowTowerLv = 35,        // the tower's level; fills two placeholders
    attackCityTime = 36,      // when the siege begins
    treasureCoordinate = 41,  // map, x, y, monster
    guildMineReqHelp = 42,    // the mine
    systemSendName = 43,      // id, name, level, avatar
    campName = 44,            // the faction's number
    // the fields of `item`, five unused ones, and for each attribute: key, value, number of skills, the skills
    rune = 45,
    unionCall = 46,  // id of the call to battle, map, x, y
    unionJob = 47,   // an unused field, the office
};
constexpr const char* chatFieldSeparator = "#&";

struct ChatParam {
    ChatParamType type{};
    std::string msgConent = {};
    RECORD(type, msgConent)
};

enum class FunOpenType : int {
    FeedGuildBoss = 18,
    OpenWorldBossUI,
    OpenCampUI,
    OpenCrossServerArena,
    OpenGuildMineUI,
    OpenArenaUI = 24,
    Maze,
    OpenHundredFeedbackUI,
    OpenFirstChargeUI,
    OpenWorldBossReveice = 29,
};
enum class FunWayfindingType : int { Treasure = 1, GuildBoss = 2, Convoy_join = 7, HeavenBox = 8, CatchMice = 33 };

struct SC_CHAT_SYSTEM {
    ServerChannel kind = ServerChannel::system;
    std::string content;  // markup with the placeholders {0} to {9}
    int mask = SHOW_IN_SYSTEM;
    int cross = 2;
    std::vector<ChatParam> paramList = {};
    int minLevel = 0;  // of players who see it
    RECORD(kind, content, mask, cross, paramList, minLevel)
};

// ---- private chat

struct CS_CHAT_PRIVATE {
    static constexpr PacketKind packetKind = KEPT;
    PlayerId targetId{};
    ChatWords words;
    RECORD(targetId, words)
};
struct PrivateMessage {
    ChatWords words;
    ChatSender sender;
    PlayerId targetId{};
    std::int64_t utfTime = 0;  // when it was sent, in server time
    RECORD(words, sender, targetId, utfTime)
};
struct SC_CHAT_PRIVATE {  // sent to the sender as well
    std::vector<PrivateMessage> list;
    RECORD(list)
};
struct SC_CHAT_OFFLINE {  // the receiver gets the message at the next login
    PlayerId playerId{};
    RECORD(playerId)
};
struct SC_CHAT_LOG_LEN {  // messages received while the player was away
    int count = 0;
    RECORD(count)
};
struct CS_CHAT_LOG_INFO {
    RECORD()
};
struct CS_CHAT_QUERY_ONLINE {
    std::vector<PlayerId> list;
    RECORD(list)
};
struct OnlineState {
    PlayerId playerId{};
    bool online = false;
    RECORD(playerId, online)
};
struct SC_CHAT_QUERY_ONLINE {
    std::vector<OnlineState> list;
    RECORD(list)
};
