#pragma once
// A map with the main player standing on it.

#include "core/base/Control.h"

struct PlayerData;

class StillScene : public Control {
public:
    explicit StillScene(const PlayerData& player);

protected:
    void init() override;

private:
    void addGround();
    void addPlayer();

    const PlayerData& player_;
    Vec2 place_;
};
