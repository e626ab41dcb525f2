#pragma once
// The main player's attributes: the whole record after the login, then changes by key.

#include "core/net/Packet.h"
#include "protocol/Ids.h"

enum AttrKey : int {
    UPDATE_HP = 1,
    UPDATE_MAX_HP,
    UPDATE_LEVEL,
    UPDATE_EXP,
    UPDATE_MAX_EXP,
    UPDATE_VIP,
    UPDATE_FIGHT,
    UPDATE_ATTACK,
    UPDATE_DEFENSE,
    UPDATE_HIT,
    UPDATE_EVADE,
    UPDATE_CRITICAL,
    UPDATE_TENACITY,
    UPDATE_CRITICAL_DAMAGE,
    UPDATE_DEEPEN_DAMAGE,
    UPDATE_REDUCE_DAMAGE,
    UPDATE_GOLD = 30,
    UPDATE_BIND_GOLD,
    UPDATE_FAME,
    UPDATE_HONOR,
    UPDATE_FEATS,
    UPDATE_LILIAN,
    UPDATE_JUNGONG,
    UPDATE_PRESTIGE,
    UPDATE_TALENT,
    UPDATE_GUILD_DONATE,
    UPDATE_PAY_TOTAL,
    UPDATE_PAY_TODAY,
    UPDATE_MOVE_SPEED = 50,
    UPDATE_MOVE_SPEED_RATE,
    UPDATE_EVIL,
    UPDATE_CHARM,
    UPDATE_HONEY,
    UPDATE_AVATER,
    UPDATE_ANGER,
    UPDATE_ITTO,
    UPDATE_BATTLE_PINK,
    UPDATE_PK_MODE,
    UPDATE_FLASH,
    UPDATE_FLY_LEFT_COUNT,
    UPDATE_SEX = 70,
    UPDATE_IS_RIDE,
    UPDATE_DRESS,
    UPDATE_RIDE_FIGURE,
    UPDATE_ARMS_FIGURE,
    UPDATE_PET_FIGURE,
    UPDATE_WING_FIGURE,
    UPDATE_EXTKUNG_FIGURE,
    UPDATE_PET_ARMS_FIGURE,
    UPDATE_PET_RIDE_FIGURE,
    UPDATE_PET_WING_FIGURE,
    UPDATE_CAT_FIGURE,
    UPDATE_TIANGANG_FIGURE,
    UPDATE_ROMO_FIGURE,
    UPDATE_NEIKUNG_FIGURE,
    UPDATE_FIGURE,
    UPDATE_ATTRIB_CAMP = 100,
    UPDATE_ATTRIB_UNION,
    UPDATE_GUILID_ID,
    UPDATE_GUILD_POSITION,
    UPDATE_CONVOY_LEVEL,
    UPDATE_LUXURY_WEDDING,
    UPDATE_WEDDING_TYPE,
    UPDATE_MATE_SEX,
    UPDATE_BATTLE_STATE,
    UPDATE_BF_TRI_TOP_3,
    UPDATE_PLAYER_NAME = 120,  // these four have texts as values
    UPDATE_GUILD_NAME,
    UPDATE_MATE_NAME,
    UPDATE_PET_NAME,
    UPDATE_PARAM = 130,         // not an attribute: 1 if the client has already shown the gain
    UPDATE_WORLD_LV_EXTRA_EXP,  // from here on, values of buffs
    UPDATE_BUFF_OVERLYING,
};

enum PkMode : int { PK_MODE_PEACE = 0, PK_MODE_GUILD, PK_MODE_ALL, PK_MODE_EVIL, PK_MODE_UNION };

struct PlayerData {
    PlayerId playerId{};
    std::string playerName;
    std::int64_t createTime = 0;
    std::int64_t sex = 0, profession = 0;
    std::int64_t level = 1, exp = 0, maxExp = 100, vip = 0, fight = 0;

    std::int64_t mapId = 0, x = 0, y = 0, moveSpeed = 200, moveSpeedRate = 100;

    std::int64_t hp = 100, maxHp = 100, attack = 0, defense = 0, hit = 0, evade = 0, critic = 0, tenaci = 0;
    std::int64_t criticalDamage = 0, deepenDamage = 0, reduceDamage = 0;

    std::int64_t gold = 0, bindGold = 0, fame = 0, honor = 0, feats = 0, lilian = 0, jungong = 0, prestige = 0;
    std::int64_t talent = 0, guildDonate = 0, allCharge = 0, dayCharge = 0;

    std::int64_t pkMode = PK_MODE_PEACE, pinkTime = 0, evil = 0, charm = 0, honey = 0, avatar = 0, anger = 0, itto = 0;
    std::int64_t flash = 0, flyLeftCount = 0;  // jumps left, free flights left

    std::int64_t isRide = 1, dressId = 0, rideFigure = 0, armsFigure = 0, petFigure = 0, wingFigure = 0;
    std::int64_t extkungFigure = 0, petArmsFigure = 0, petRideFigure = 0, petWingFigure = 0, catFigure = 0;
    std::int64_t tiangangFigure = 0, romoFigure = 0, neikungFigure = 0;

    GuildId guildId{};
    std::string guildName;
    std::int64_t guildPosition = 0, camp = 0, unionId = 0, convoyLevel = 0;
    std::int64_t luxuryWed = 0, marryWed = 0, mateSex = 0;
    PlayerId mateRoleId{};
    std::string mateName, petName;

    RECORD(playerId, playerName, createTime, sex, profession, level, exp, maxExp, vip, fight, mapId, x, y, moveSpeed,
           moveSpeedRate, hp, maxHp, attack, defense, hit, evade, critic, tenaci, criticalDamage, deepenDamage,
           reduceDamage, gold, bindGold, fame, honor, feats, lilian, jungong, prestige, talent, guildDonate, allCharge,
           dayCharge, pkMode, pinkTime, evil, charm, honey, avatar, anger, itto, flash, flyLeftCount, isRide, dressId,
           rideFigure, armsFigure, petFigure, wingFigure, extkungFigure, petArmsFigure, petRideFigure, petWingFigure,
           catFigure, tiangangFigure, romoFigure, neikungFigure, guildId, guildName, guildPosition, camp, unionId,
           convoyLevel, luxuryWed, marryWed, mateSex, mateRoleId, mateName, petName)
};

// Reads or sets the field of a key. For a key without a field, the results are 0 and false.
std::int64_t attribute(const PlayerData&, AttrKey);
bool setAttribute(PlayerData&, AttrKey, std::int64_t value);
bool setAttribute(PlayerData&, AttrKey, const std::string& value);

// The key of a field. Fields that are only sent with the whole record have none: 0.
AttrKey keyOf(std::int64_t PlayerData::*);
AttrKey keyOf(std::string PlayerData::*);
inline AttrKey keyOf(GuildId PlayerData::*) { return UPDATE_GUILID_ID; }
std::string textAttribute(const PlayerData&, AttrKey);

struct SC_PLAYER_DATA {
    PlayerData data;
    RECORD(data)
};

struct AttrUpdate {
    AttrKey key{};
    std::int64_t value = 0;
    RECORD(key, value)
};
struct SC_PLAYER_UPDATE_ATTR {
    static constexpr PacketKind packetKind = FREQUENT;
    std::vector<AttrUpdate> list;
    RECORD(list)
};
struct TextAttrUpdate {
    AttrKey key{};
    std::string value;
    RECORD(key, value)
};
struct SC_PLAYER_UPDATE_ATTR_STRING {
    std::vector<TextAttrUpdate> list;
    RECORD(list)
};
struct SC_PLAYER_EXP {
    static constexpr PacketKind packetKind = FREQUENT;
    int source = 0;
    std::int64_t exp = 0, gain = 0, baseGain = 0, level = 0, maxExp = 0;  // gain 0: a new level was reached
    RECORD(source, exp, gain, baseGain, level, maxExp)
};
struct SC_PLAYER_LEVEL_UP {
    std::int64_t level = 0, maxExp = 0;
    RECORD(level, maxExp)
};

struct SC_PLAYER_DEAD {
    std::string killerName;
    int deathType = 0;
    std::int64_t fightDiff = 0;  // how much more power the killer has
    std::int64_t extra = 0;      // the client ignores this and boss1 to boss3
    std::int64_t boss1 = 0, boss2 = 0, boss3 = 0;
    RECORD(killerName, deathType, fightDiff, extra, boss1, boss2, boss3)
};
struct SC_PLAYER_RELIVE {
    int x = 0, y = 0;
    std::int64_t hp = 0;
    RECORD(x, y, hp)
};
struct SC_PLAYER_CHANGE_PK_MODE {
    int result = 0;  // 0: the new mode follows as an attribute; else the text with the reason
    PkMode mode = PK_MODE_PEACE;
    RECORD(result, mode)
};
struct SC_WORLD_LV_EXP_RATE_INFO {  // players below the server's level gain more experience
    int worldLevel = 0, extraRate = 0;
    RECORD(worldLevel, extraRate)
};
