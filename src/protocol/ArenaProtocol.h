#pragma once
// The ranking arena: each player has a place on a ladder, and fights copies of other players.
// A rival without an id is a robot.

#include "core/net/Packet.h"
#include "protocol/Ids.h"

struct ArenaRival {
    PlayerId id{};
    std::string name;
    int sex = 0;
    std::int64_t dressId = 0, armsFigure = 0;
    int ranking = 0;
    std::int64_t fight = 0;
    RECORD(id, name, sex, dressId, armsFigure, ranking, fight)
};
struct ArenaTop {
    PlayerId id{};
    std::string name;
    std::int64_t fight = 0;
    int ranking = 0;
    RECORD(id, name, fight, ranking)
};
struct ArenaPanel {
    int ranking = 0;  // 1 is the best
    std::int64_t honorAward = 0;
    int leftTimes = 0, boughtTimes = 0;  // today's challenges
    std::int64_t cd = 0;                 // when the cooldown after a challenge ends
    int isCd = 0;                        // 0: the cooldown blocks the next challenge
    std::vector<ArenaRival> rivalList;
    std::vector<ArenaTop> topList;
    std::vector<ArenaRival> firstTarget;  // rivals for the player's very first challenge; otherwise empty
    RECORD(ranking, honorAward, leftTimes, boughtTimes, cd, isCd, rivalList, topList, firstTarget)
};
struct CS_ARENA_PANEL {
    RECORD()
};
struct SC_ARENA_PANEL {
    ArenaPanel panel;
    RECORD(panel)
};

// ---- challenges

struct ArenaFighter {
    PlayerId id{};
    std::string name;
    int avatar = 0, sex = 0;
    std::int64_t fight = 0, maxHp = 0;
    std::int64_t dressId = 0, wingFigure = 0, armsFigure = 0, rideFigure = 0;
    std::int64_t extkungFigure = 0, petFigure = 0, petArmsFigure = 0;  // 0: none
    RECORD(id, name, avatar, sex, fight, maxHp, dressId, wingFigure, armsFigure, rideFigure, extkungFigure, petFigure,
           petArmsFigure)
};
enum class ChallengeResult : int { won, lost };
struct ArenaChallenge {
    ChallengeResult ret{};  // for the challenger
    int ranking = 0;        // the player's new rank
    std::int64_t honor = 0;
    ArenaFighter attackInfo, defenseInfo;  // attackInfo: the challenger, who is always the player
    RECORD(ret, ranking, honor, attackInfo, defenseInfo)
    bool isWon() const { return ret == ChallengeResult::won; }
};
struct CS_ARENA_CHALLENGE {  // the rival's rank and id
    static constexpr PacketKind packetKind = ONCE;
    int ranking = 0;
    PlayerId id{};
    RECORD(ranking, id)
};
struct CS_FIRST_CHALLENGE {
    static constexpr PacketKind packetKind = ONCE;
    int ranking = 0;
    RECORD(ranking)
};
struct SC_ARENA_CHALLENGE {
    ArenaChallenge challenge;
    RECORD(challenge)
};
struct CS_ARENA_LEAVE {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct CS_ARENA_REFRESH {  // asks for other rivals
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct CS_ARENA_BUY_TIMES {
    static constexpr PacketKind packetKind = SPENDS;
    RECORD()
};
struct CS_ARENA_CLEAR_CD {
    static constexpr PacketKind packetKind = SPENDS;
    RECORD()
};
struct SC_ARENA_CHANGED {  // another player's challenge has changed the player's rank
    RECORD()
};
struct SC_BF_RESPONSE {  // the arena's answer to a request
    int textId = 0;
    RECORD(textId)
};

// ---- the daily honour, which depends on the rank at a fixed time

struct CS_ARENA_OLD_RANK_PANEL {
    RECORD()
};
struct SC_ARENA_OLD_RANK_PANEL {
    bool isGetAward = false;  // today's honour has been claimed
    RECORD(isGetAward)
};
struct CS_ARENA_GET_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};

// ---- the ladder, and its history

struct ArenaRankRow {
    int ranking = 0;
    PlayerId id{};
    std::string name, guild;
    int level = 0;
    std::int64_t fight = 0;
    RECORD(ranking, id, name, guild, level, fight)
};
struct CS_ARENA_RANK_DATA {
    int from = 0, to = 0;
    int unread = 0;  // ignored
    RECORD(from, to, unread)
};
struct SC_ARENA_RANK_DATA {
    std::vector<ArenaRankRow> list;
    int unread = 0;  // ignored
    RECORD(list, unread)
};

struct ArenaLogRow {
    bool isAttack = false, isWin = false;  // isAttack: the player was the challenger
    int change = 0;                        // ranks gained or lost
    std::int64_t time = 0;
    int avatar = 0;
    std::string name;
    RECORD(isAttack, isWin, change, time, avatar, name)
};
struct CS_CHALLENGE_LOG {
    RECORD()
};
struct SC_CHALLENGE_LOG {
    std::vector<ArenaLogRow> list;
    RECORD(list)
};
