#pragma once
// What the player's record tells his figure in the world, and asks of it. The world fills in what it can do; until then
// nobody lies dead, and nothing is done.

#include "platform/base/Call.h"
#include "protocol/SkillProtocol.h"

#include <optional>

struct MainPlayer {
    Call<bool()> isDiedState = [] { return false; };
    Call<void()> doRelive;  // where he lies
    Call<void(int x, int y, std::int64_t hp)> doMainPlayerRelive;

    Call<void()> stopOnHook, resetOnHook;  // auto-fight: ends; forgets what it was after
    Call<void()> resetTarget;              // takes the mark off his target, and lets it go
    Call<void()> setHasCollectByOther;     // of his target, where that is something to gather
    // When his target came into the world, in milliseconds of the server's clock; nothing without one.
    Call<std::optional<std::int64_t>()> getTargetCreateTime = [] { return std::optional<std::int64_t>(); };

    Call<void(const std::vector<BuffData>&)> onInitMainPlayerBuff;
    Call<void(const BuffData&)> onAddMainPlayerBuff, onUpdateMainPlayerBuff;
    Call<void(int buffId)> onRemoveMainPlayerBuff;
};

MainPlayer& mainPlayer();
