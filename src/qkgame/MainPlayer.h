#pragma once
// What the player's record tells his figure in the world, and asks of it. The world fills in what it can do; until then
// nobody lies dead, and nothing is done.

#include "platform/base/Call.h"
#include "protocol/SkillProtocol.h"

struct MainPlayer {
    Call<bool()> isDiedState = [] { return false; };
    Call<void()> doRelive;                              // where he lies
    Call<void(int x, int y, std::int64_t hp)> doMainPlayerRelive;

    Call<void(const std::vector<BuffData>&)> onInitMainPlayerBuff;
    Call<void(const BuffData&)> onAddMainPlayerBuff, onUpdateMainPlayerBuff;
    Call<void(int buffId)> onRemoveMainPlayerBuff;
};

MainPlayer& mainPlayer();
