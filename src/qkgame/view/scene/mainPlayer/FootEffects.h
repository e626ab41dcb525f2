#pragma once
// Effects that the main player leaves on the ground: footprints, ripples in shallow water, spray and a splash when he
// jumps over deep water or into it. Effects of one kind keep their distance from each other.

#include "platform/base/Geometry.h"

#include <optional>

class ActorSo;

class FootEffects {
public:
    explicit FootEffects(const ActorSo& walker) : walker_(walker) {}
    // Call it in each frame while the player moves, and with States::JumpPoint when he lands.
    void show(std::optional<int> markerState);

private:
    void showSwimAreaJumpEffect();
    void showShoalEffect();
    void showFootEffect();
    void showJumpIntoSwimAreaEffect();
    void showSpaced(int effectId, std::optional<Vec2>& last, float spacing);

    const ActorSo& walker_;
    std::optional<Vec2> lastJumpPos_, lastShoalPos_, lastFootPos_;
};
