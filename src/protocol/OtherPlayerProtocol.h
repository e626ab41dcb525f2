/*
 * Describes a player to others in several degrees of detail: the whole character, one growth line,
 * the list of growth lines, just the figure, or a short card for the chat. A request names the
 * player by id, and the answer repeats this id, so that it can be matched without relying on the
 * order of answers. The character's data can also be built locally from PlayerData, without a
 * request.
 */
#pragma once

#include "protocol/BagProtocol.h"
#include "protocol/PlayerProtocol.h"

// Numbers are 64 bits wide, like the fields of PlayerData that seenByOthers copies. A narrower
// type here would stop that function from compiling, because initialisers in braces don't allow
// narrowing.
struct OtherPlayerData {
    PlayerId playerId{};
    std::string playerName;
    std::int64_t level = 1, vipLevel = 0, profession = 0, sex = 0, camp = 0, unionId = 0;
    GuildId guildId{};
    std::string guildName;
    std::int64_t fight = 0, maxHp = 0, attack = 0, defense = 0, hit = 0, evade = 0, critic = 0, tenaci = 0;
    // For example, 1250 stands for 12.5 percent.
    std::int64_t criticalDamage = 0, deepenDamage = 0, reduceDamage = 0;  // hundredths of a percent
    std::int64_t evil = 0, charm = 0, honey = 0;
    std::int64_t dressId = 0, arms = 0, wing = 0;
    std::vector<BagUnit> equipList;
    std::vector<int> titleList;
    RECORD(playerId, playerName, level, vipLevel, profession, sex, camp, unionId, guildId, guildName, fight, maxHp,
           attack, defense, hit, evade, critic, tenaci, criticalDamage, deepenDamage, reduceDamage, evil, charm, honey,
           dressId, arms, wing, equipList, titleList)
};

// Gives the player's own data the form in which others get it. The initialisers must keep the
// order in which the fields are declared, and a new field must be added here too, or it silently
// keeps its default. `titleList` isn't filled and stays empty, as does `equipList` if no worn
// pieces are passed.
inline OtherPlayerData seenByOthers(const PlayerData& own, std::vector<BagUnit> worn = {}) {
    return {.playerId = own.playerId,
            .playerName = own.playerName,
            .level = own.level,
            .vipLevel = own.vip,
            .profession = own.profession,
            .sex = own.sex,
            .camp = own.camp,
            .unionId = own.unionId,
            .guildId = own.guildId,
            .guildName = own.guildName,
            .fight = own.fight,
            .maxHp = own.maxHp,
            .attack = own.attack,
            .defense = own.defense,
            .hit = own.hit,
            .evade = own.evade,
            .critic = own.critic,
            .tenaci = own.tenaci,
            .criticalDamage = own.criticalDamage,
            .deepenDamage = own.deepenDamage,
            .reduceDamage = own.reduceDamage,
            .evil = own.evil,
            .charm = own.charm,
            .honey = own.honey,
            .dressId = own.dressId,
            .arms = own.armsFigure,
            .wing = own.wingFigure,
            .equipList = std::move(worn)};
}

struct OtherSkill {
    int skillId = 0, level = 0;
    RECORD(skillId, level)
};
struct OtherAttr {
    AttrKey attrType{};
    std::int64_t attr = 0;
    RECORD(attrType, attr)
};
// `playerId` and `moduleId` together tell which request this belongs to, since the answer doesn't
// repeat `infoType`.
struct OtherModuleData {  // one growth line
    PlayerId playerId{};
    int moduleId = 0;  // a SYSFUNCDEFINE
    int step = 0, figure = 0;
    int aptitudeNum = 0, growNum = 0;  // pills taken
    std::int64_t fight = 0;
    std::vector<OtherSkill> skillList;
    std::vector<BagUnit> equipList;
    std::vector<OtherAttr> attrList;
    RECORD(playerId, moduleId, step, figure, aptitudeNum, growNum, fight, skillList, equipList, attrList)
};

constexpr int PLAYER_INFO_SERVER_CHAR = 1;  // value of `infoType`; for growth lines, see MountKind::otherInfoType

struct CS_OTHER_PLAYER_INFO {  // answered with SC_OTHER_PLAYER_INFO or SC_OTHER_MODULE_DATA
    PlayerId playerId{};
    // By default, the request asks for the character and not for a growth line.
    int infoType = PLAYER_INFO_SERVER_CHAR;
    RECORD(playerId, infoType)
};
struct SC_OTHER_PLAYER_INFO {
    OtherPlayerData data;
    RECORD(data)
};
struct SC_OTHER_MODULE_DATA {
    OtherModuleData data;
    RECORD(data)
};

struct CS_OTHER_MODULE {
    PlayerId playerId{};
    RECORD(playerId)
};
struct SC_OTHER_MODULE {
    PlayerId playerId{};
    std::vector<int> moduleIds;  // functions of that player's growth lines
    RECORD(playerId, moduleIds)
};

struct CS_OTHER_PLAYER_FIGURE {
    PlayerId playerId{};
    RECORD(playerId)
};
// The same three figures as in OtherPlayerData, for when the attributes and equipment aren't
// needed.
struct SC_OTHER_PLAYER_FIGURE {
    PlayerId playerId{};
    std::int64_t dressId = 0, arms = 0, wing = 0;
    RECORD(playerId, dressId, arms, wing)
};

constexpr int CARD_FOR_MENU = 1;
struct PlayerCard {  // the short data that the chat shows
    PlayerId playerId{};
    int type = 0;  // CARD_FOR_MENU: the card is for a menu about the player
    std::string playerName, guildName;
    std::int64_t level = 1, vipLevel = 0, sex = 0, avatar = 0;
    RECORD(playerId, type, playerName, guildName, level, vipLevel, sex, avatar)
};
struct CS_OTHER_PLAYER_INFO_CHAT {
    PlayerId playerId{};
    // Since it comes back, the receiver can tell a card for the menu from one that was requested
    // for another purpose.
    int type = 0;  // the server returns it in the card
    RECORD(playerId, type)
};
struct SC_OTHER_PLAYER_INFO_CHAT {
    PlayerCard card;
    RECORD(card)
};
