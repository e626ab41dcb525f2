#pragma once
// Positions are in whole pixels of the map.

#include "core/game/BattleCodes.h"
#include "platform/base/Geometry.h"
#include "protocol/SkillProtocol.h"

constexpr ActorId actorId(PlayerId player) { return ActorId(player); }

struct MapPoint {
    int posX = 0, posY = 0;
    RECORD(posX, posY)

    static MapPoint of(Vec2 point) { return {int(std::lround(point.x)), int(std::lround(point.y))}; }
    Vec2 point() const { return {float(posX), float(posY)}; }
};

// ---- From map to map

struct CS_MAP_ENTER {  // the client has loaded the map; only after this, the server sends the actors on it
    RECORD()
};
struct CS_MAP_LEAVE {
    static constexpr PacketKind packetKind = ONCE;
    int exitId = 0;
    RECORD(exitId)
};
struct SC_MAP_LEAVE {  // sends the player to this map and position
    int mapId = 0, x = 0, y = 0;
    BattleDefine::MapLeaveType leaveType{};
    RECORD(mapId, x, y, leaveType)
};
struct SC_MAP_LEAVEERROR {
    static constexpr PacketKind packetKind = REFUSES;
    int code = 0;
    RECORD(code)
};
constexpr int paramFreeFlights = 293;  // a row of system_param: free flights per day
struct CS_MAP_FLYMAP {
    static constexpr PacketKind packetKind = ONCE;
    BattleDefine::FlyMapType flyType = BattleDefine::FLY_MAP_TYPE_SHOSE;
    int mapId = 0, x = 0, y = 0;
    int unused = 0;
    BattleDefine::BuyType buyType{};
    RECORD(flyType, mapId, x, y, unused, buyType)
};
struct SC_MAP_FLYMAP {
    int result = 0;  // 0 or 1: the player flies there; else the text with the reason
    int x = 0, y = 0, mapId = 0;
    RECORD(result, x, y, mapId)
};

// ---- Actors that come into view, and leave it

struct SeenActor {  // common to players and monsters
    int posX = 0, posY = 0;
    int speed = 0, moveRate = 100;  // pixels a second; percent
    std::int64_t hp = 0, maxHp = 0;
    bool isMove = true, isAttack = true, isAttacked = true;  // may move, attack, be attacked
    int camp = 0, unionId = 0;
    std::vector<int> titleList;  // only the list's last title is shown
    std::vector<BuffData> buffList;
    RECORD(posX, posY, speed, moveRate, hp, maxHp, isMove, isAttack, isAttacked, camp, unionId, titleList, buffList)
};

struct SeenPlayer {
    PlayerId playerId{};
    std::string playerName;
    SeenActor actor;
    int level = 0, sex = 0, avatar = 0, vip = 0, evil = 0;
    std::int64_t fight = 0, pinkTime = 0;  // power; when the name stops being pink

    BattleDefine::RideState isRide = BattleDefine::ROLE_RIDE_STATE_DOWN;
    int dressId = 0, ride = 0, wing = 0, arms = 0, extKung = 0, romoFigure = 0, neikungFigure = 0;
    int figrueId = 0;  // the figure into which the player is transformed
    // appearance of the player's pet: body, weapon, wings and mount
    int petArmour = 0, petArms = 0, petWingId = 0, lingQi = 0;
    std::string petName;

    BattleDefine::FlyState flyState{};
    int tPostX = 0, tPostY = 0;  // destination of the player's flight

    GuildId guildId{};
    std::string guildName;
    int guildPosition = 0, convoyLevel = 0;
    int tripleChop = 0;  // the player's rank among the best three of the camps' battle; 0: none
    int luxuryWed = 0, marryWed = 0, mateSex = 0;
    std::string mateName;
    RECORD(playerId, playerName, actor, level, sex, avatar, vip, evil, fight, pinkTime, isRide, dressId, ride, wing,
           arms, extKung, romoFigure, neikungFigure, figrueId, petArmour, petArms, petWingId, lingQi, petName, flyState,
           tPostX, tPostY, guildId, guildName, guildPosition, convoyLevel, tripleChop, luxuryWed, marryWed, mateSex,
           mateName)
};
SeenPlayer convertPlayerInfoToSceneData(const PlayerData&);  // as others see the player

struct SeenMonster {
    ActorId monId{};
    int monTid = 0;  // its row in the table monster
    std::string name;
    BattleDefine::MonsterType type{};
    SeenActor actor;
    BattleDefine::Direction dir = BattleDefine::DIRECTION_RIGHT_DOWN;
    int behaviorId = 0;
    std::int64_t creatTime = 0;  // server time in milliseconds
    GuildId guildId{};
    std::string guildName;
    int guildConvoy = 0;
    std::vector<AttrUpdate> humanFigure;  // appearance, if the monster is a robot
    RECORD(monId, monTid, name, type, actor, dir, behaviorId, creatTime, guildId, guildName, guildConvoy, humanFigure)
};

struct StatueFigure {
    enum Key : int { dress = 1, ride = 6, wing = 7, arms = 8 };
    Key key{};
    int value = 0;
    RECORD(key, value)
};
struct SeenStatue {
    int statueId = 0, statueType = 0;
    std::string statueName;
    int sex = 0, job = 0, interactRadius = 0, posX = 0, posY = 0;
    std::vector<int> titleList;
    std::vector<StatueFigure> figureList;
    GuildId guildId{};
    std::string guildName;
    int marryWedding = 0, mateSex = 0;
    std::string mateName;
    RECORD(statueId, statueType, statueName, sex, job, interactRadius, posX, posY, titleList, figureList, guildId,
           guildName, marryWedding, mateSex, mateName)
};

struct SC_MAP_SEEPLAYER {
    SeenPlayer player;
    RECORD(player)
};
struct SC_MAP_SEEPLAYERLIST {
    std::vector<SeenPlayer> list;
    RECORD(list)
};
struct SC_MAP_REMOVEPLAYER {
    PlayerId playerId{};
    RECORD(playerId)
};
struct SC_MAP_REMOVEPLAYERLIST {
    std::vector<PlayerId> list;
    RECORD(list)
};
struct SC_MAP_SEEMONSTER {
    static constexpr PacketKind packetKind = FREQUENT;
    SeenMonster monster;
    RECORD(monster)
};
struct SC_MAP_SEEMONSTERLIST {
    std::vector<SeenMonster> list;
    RECORD(list)
};
struct SC_MAP_REMOVEMONSTER {
    static constexpr PacketKind packetKind = FREQUENT;
    ActorId monId{};
    RECORD(monId)
};
struct SC_MAP_REMOVEMONSTERLIST {
    std::vector<ActorId> list;
    RECORD(list)
};
struct SC_MAP_SEESTATUE {
    std::vector<SeenStatue> list;
    RECORD(list)
};

// ---- Moving

struct CS_MAP_PLAYERMOVE {
    static constexpr PacketKind packetKind = FREQUENT;
    BattleDefine::RoleMoveType moveType = BattleDefine::ROLE_MOVE_TYPE_NORMAL;
    BattleDefine::FlyState flyState{};
    std::int64_t serverTime = 0;
    std::vector<MapPoint> path;
    RECORD(moveType, flyState, serverTime, path)
};
struct CS_MAP_PLAYERMOVESTEP {
    static constexpr PacketKind packetKind = FREQUENT;
    int x = 0, y = 0;
    BattleDefine::RoleMoveType moveType = BattleDefine::ROLE_MOVE_TYPE_NORMAL;
    BattleDefine::FlyState flyState{};
    std::int64_t elapsed = 0;  // milliseconds since the previous packet of this type
    RECORD(x, y, moveType, flyState, elapsed)
};
struct SC_MAP_PLAYERMOVE {
    static constexpr PacketKind packetKind = FREQUENT;
    PlayerId playerId{};
    BattleDefine::RoleMoveType moveType = BattleDefine::ROLE_MOVE_TYPE_NORMAL;
    BattleDefine::FlyState flyState{};
    std::vector<MapPoint> path;
    RECORD(playerId, moveType, flyState, path)
};
struct SC_MAP_RESETPLAYERPOS {
    int x = 0, y = 0;
    RECORD(x, y)
};
struct SC_MAP_FLYTARGET {
    PlayerId playerId{};
    int x = 0, y = 0;
    RECORD(playerId, x, y)
};
struct MonsterMove {
    ActorId monId{};
    BattleDefine::RoleMoveType moveType = BattleDefine::ROLE_MOVE_TYPE_NORMAL;
    std::vector<MapPoint> path;
    RECORD(monId, moveType, path)
};
struct SC_MAP_MONSTERMOVE {
    static constexpr PacketKind packetKind = FREQUENT;
    MonsterMove move;
    RECORD(move)
};
struct SC_MAP_MONSTERMOVELIST {
    static constexpr PacketKind packetKind = FREQUENT;
    std::vector<MonsterMove> list;
    RECORD(list)
};
struct CS_ADVANCED_STATE {  // the player mounts or dismounts
    BattleDefine::RideState state{};
    RECORD(state)
};

// ---- Changes to actors in view

struct SC_MAP_UPDATEATTR {
    static constexpr PacketKind packetKind = FREQUENT;
    ActorId actorId{};
    std::vector<AttrUpdate> list;
    RECORD(actorId, list)
};
struct SC_MAP_UPDATEATTR_STRING {
    ActorId actorId{};
    std::vector<TextAttrUpdate> list;
    RECORD(actorId, list)
};
struct SC_MAP_UPDATEATTR_TITLE {
    PlayerId playerId{};
    std::vector<int> titleList;
    RECORD(playerId, titleList)
};
struct SC_MAP_UPDATEGUILD {
    PlayerId playerId{};
    GuildId guildId{};
    std::string guildName;
    int guildPosition = 0;
    RECORD(playerId, guildId, guildName, guildPosition)
};
struct SC_MAP_ADDBUF {
    ActorId victimId{};
    BuffData buff;
    RECORD(victimId, buff)
};
struct SC_MAP_UPDATEBUFF {
    ActorId victimId{};
    BuffData buff;
    RECORD(victimId, buff)
};
struct SC_MAP_REMOVEBUFF {
    int buffId = 0;
    ActorId attackerId{}, victimId{};
    RECORD(buffId, attackerId, victimId)
};
struct SC_MAP_MONSTECHANGEMODEL {
    ActorId monId{};
    int monTid = 0, unused = 0;
    RECORD(monId, monTid, unused)
};
struct SC_MAP_MONSTERSAY {
    ActorId monId{};
    int textId = 0;
    RECORD(monId, textId)
};

struct CS_PLAYER_RELIVE {
    static constexpr PacketKind packetKind = SPENDS;
    BattleDefine::ReliveType reliveType{};
    bool isFree() const { return reliveType == BattleDefine::RELIVE_AT_HOME; }
    RECORD(reliveType)
};
struct SC_MAP_PLAYER_RELIVE {  // another player has come back to life
    PlayerId playerId{};
    int x = 0, y = 0;
    std::int64_t hp = 0;
    RECORD(playerId, x, y, hp)
};

// ---- Auto-fight spots, in addition to those in the map's row

struct SeenMonsterPoint {
    int hangId = 0, monTid = 0, posX = 0, posY = 0;
    RECORD(hangId, monTid, posX, posY)
};
struct SC_MAP_ADD_MONSTERPOINT {
    std::vector<SeenMonsterPoint> list;
    RECORD(list)
};
struct SC_MAP_RM_MONSTERPOINT {
    int hangId = 0;
    RECORD(hangId)
};
