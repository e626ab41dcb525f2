#pragma once
// From whose side the world is drawn: what colours names, chooses badges and hides effects. The player's record and
// the features fill it in.

#include "core/game/MapConsts.h"
#include "platform/base/Call.h"

#include <string>

struct Viewer {
    Call<int()> mapId = [] { return 0; };
    Call<int()> sex = [] { return 0; };
    Call<bool()> hasGuild = [] { return false; };
    Call<bool()> masksEffects = [] { return false; };                   // of everybody else, by a setting
    Call<std::string()> guildWarHolder = [] { return std::string(); };  // the guild that holds the war's boss

    BattleDefine::MapType mapType() const;
};

Viewer& viewer();
