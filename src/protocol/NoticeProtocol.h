/*
 * Plain packets for the player's own settings, PK mode, avatar and feedback, with a few of the
 * server's answers. Settings travel as pairs of key and value, so a new setting needs no new
 * packet.
 */
#pragma once

#include "core/net/Packet.h"
#include "protocol/Answers.h"

struct SettingValue {
    int key = 0;    // a SysServerSetting
    int value = 0;  // above 0: on
    RECORD(key, value)
};
struct SC_PLAYER_SETTING {
    std::vector<SettingValue> list;
    RECORD(list)
};
struct CS_PLAYER_SETTING {
    int key = 0;
    int value = 0;  // 0 or 1
    RECORD(key, value)
};
struct CS_PLAYER_CHANGE_PK_MODE {
    int mode = 0;  // a PkMode
    RECORD(mode)
};
struct SC_MASTER_MODULE_ERROR {
    static constexpr PacketKind packetKind = REFUSES;
    int error = 0;
    int value = 0;
    RECORD(error, value)
};
struct CS_UPDATE_AVATAR {
    int avatarId = 0;
    RECORD(avatarId)
};
struct CS_ADVICE_FEEDBACK {
    static constexpr PacketKind packetKind = ONCE;
    // Lengths of `content` in bytes, not characters: for Chinese text in UTF-8, with three bytes
    // each, that is 10 to 100 characters.
    static constexpr std::size_t shortest = 30, longest = 300;  // bytes
    int type = 0;
    std::string content;
    RECORD(type, content)
};
struct SC_ADVICE_FEEDBACK {
    Refused result{};
    RECORD(result)
};
struct SC_JUMP_TIMES {
    int times = 0;  // jumps left
    RECORD(times)
};
