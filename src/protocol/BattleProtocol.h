#pragma once
// Skills, gathering, and buffs on the ground.

#include "protocol/Answers.h"
#include "protocol/MapProtocol.h"

// also for gathering: then skillId is COLLECT_SKILL_ID, and the only target is the thing to gather
struct CS_BATTLE_USESKILL {
    static constexpr PacketKind packetKind = FREQUENT;
    int skillId = 0;
    int aimX = 0, aimY = 0, x = 0, y = 0;
    std::vector<ActorId> targets;
    RECORD(skillId, aimX, aimY, x, y, targets)
};
struct CS_BATTLE_PETSKILL {
    static constexpr PacketKind packetKind = FREQUENT;
    int skillId = 0;
    std::vector<ActorId> targets;
    RECORD(skillId, targets)
};
struct CS_BATTLE_FBSKILL {  // a skill of the magic weapon
    static constexpr PacketKind packetKind = FREQUENT;
    int skillId = 0;
    std::vector<ActorId> targets;
    RECORD(skillId, targets)
};

struct Hurt {
    BattleDefine::BattleHurtType hurtType = BattleDefine::BATTLE_HURT_TYPE_NORMAL;
    std::int64_t hurtValue = 0;
    RECORD(hurtType, hurtValue)
};
struct SkillResult {  // for one target
    ActorId targetId{};
    std::int64_t hp = 0;  // remaining; 0: the target dies
    BattleDefine::BattleMove moveType{};
    int nowPosX = 0, nowPosY = 0;
    std::vector<Hurt> hurtList;
    RECORD(targetId, hp, moveType, nowPosX, nowPosY, hurtList)
};

struct SC_BATTLE_SEESKILL {  // sent to all who see the attack, including the attacker
    static constexpr PacketKind packetKind = FREQUENT;
    ActorId attackerId{};
    int x = 0, y = 0, aimX = 0, aimY = 0, unused = 0;
    int skillId = 0;
    std::vector<SkillResult> results;
    ActorId targetId{};
    RECORD(attackerId, x, y, aimX, aimY, unused, skillId, results, targetId)
};
struct CompanionSkill {  // a skill of a pet or a magic weapon
    ActorId ownerId{};
    int x = 0, y = 0, aimX = 0, aimY = 0, unused = 0;
    int skillId = 0;
    std::vector<SkillResult> results;
    RECORD(ownerId, x, y, aimX, aimY, unused, skillId, results)
};
struct SC_BATTLE_SEEPETSKILL {
    static constexpr PacketKind packetKind = FREQUENT;
    CompanionSkill skill;
    RECORD(skill)
};
struct SC_BATTLE_SEEFBSKILL {
    static constexpr PacketKind packetKind = FREQUENT;
    CompanionSkill skill;
    RECORD(skill)
};
struct SC_BATTLE_SKILLRESULT {  // hit points after damage or healing without a skill
    static constexpr PacketKind packetKind = FREQUENT;
    ActorId actorId{};
    BattleDefine::BattleMove moveType{};
    int x = 0, y = 0;
    std::int64_t hp = 0;
    RECORD(actorId, moveType, x, y, hp)
};
struct SC_BATTLE_SEEHURT {  // damage or healing without a skill, such as bleeding
    static constexpr PacketKind packetKind = FREQUENT;
    ActorId victimId{};
    std::vector<Hurt> hurtList;
    RECORD(victimId, hurtList)
};
struct SC_BATTLE_TRAP_SKILL {  // a boss marks the ground that it will hit
    ActorId actorId{};
    int skillId = 0, x = 0, y = 0;
    RECORD(actorId, skillId, x, y)
};
struct SC_BATTLE_NEIKUNG {  // an inner art was used, and its cooldown begins
    int skillId = 0, unused = 0;
    RECORD(skillId, unused)
};
struct SC_BATTLE_SING {  // gathering begins, or has ended if endTime is in the past
    ActorId actorId{};
    int skillId = 0;
    std::int64_t endTime = 0;
    BattleDefine::SingStopReason stopReason{};
    RECORD(actorId, skillId, endTime, stopReason)
};

struct SeenCollectBuff {
    int posX = 0, posY = 0, effectId = 0, buffId = 0;
    RECORD(posX, posY, effectId, buffId)
};
struct SC_BATTLE_BUFF_LIST {
    std::vector<SeenCollectBuff> list;
    RECORD(list)
};
struct CS_ACTIVITY_BATTLE_BUFF {  // picks up a buff from the ground
    int buffId = 0, x = 0, y = 0;
    RECORD(buffId, x, y)
};
struct SC_ACTIVITY_BATTLE_BUFF {
    Refused result{};
    int buffId = 0, x = 0, y = 0;
    RECORD(result, buffId, x, y)
};
