#pragma once
// The main player's skills and buffs: full lists after the login, then changes.

#include "protocol/PlayerProtocol.h"

struct BuffValue {  // a buff's effect on an attribute
    AttrKey type{};
    std::int64_t value = 0;
    int valueType = 0;  // 1: a plain number, 2: hundredths of a percent
    RECORD(type, value, valueType)
};
struct BuffData {
    int buffId = 0;
    ActorId attackerId{};         // the actor who caused it; several actors can cause the same buff
    std::int64_t activeTime = 0;  // when the buff ends, in server time; 0: never
    std::vector<BuffValue> valueList;
    RECORD(buffId, attackerId, activeTime, valueList)
};
struct SC_PLAYER_BUFF_DATA {
    std::vector<BuffData> list;
    RECORD(list)
};
struct SC_PLAYER_UPDATE_BUFF {
    BuffData buff;
    RECORD(buff)
};
struct SC_PLAYER_ADD_BUFF {
    BuffData buff;
    RECORD(buff)
};
struct SC_PLAYER_REMOVE_BUFF {
    int buffId = 0;
    ActorId attackerId{};
    RECORD(buffId, attackerId)
};

struct SkillData {
    int skillId = 0;
    int cd = 0;  // milliseconds until it is ready again
    int skillLevel = 0, skillExp = 0;
    RECORD(skillId, cd, skillLevel, skillExp)
};
struct SC_PLAYER_SKILL_LIST {
    std::vector<SkillData> list;
    RECORD(list)
};
struct SC_PLAYER_UPDATE_SKILL {
    static constexpr PacketKind packetKind = FREQUENT;
    int skillId = 0, level = 0, exp = 0;
    RECORD(skillId, level, exp)
};
struct CS_PLAYER_SKILL_UP {  // learns the skill, or its next level; answered with SC_PLAYER_UPDATE_SKILL
    static constexpr PacketKind packetKind = SPENDS;
    int skillId = 0;
    RECORD(skillId)
};
struct CS_PLAYER_HALO_SKILL {
    static constexpr PacketKind packetKind = KEPT;
    int skillId = 0;
    RECORD(skillId)
};
struct SC_PLAYER_HALO_SKILL {
    int skillId = 0;
    RECORD(skillId)
};
struct SC_PLAYER_UPDATE_SKILL_BUFF {  // a skill lent for a war
    int skillId = 0, level = 0;
    RECORD(skillId, level)
};
struct SC_PLAYER_DELETE_SKIL_BUFF {
    int skillId = 0;
    RECORD(skillId)
};
