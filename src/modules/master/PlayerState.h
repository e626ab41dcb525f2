#pragma once
// Data about the main player in addition to his attributes: master().state().worldLevel. Features write their own
// fields. A reconnect keeps all but the titles.

#include "platform/base/Geometry.h"

#include <cstdint>
#include <optional>
#include <vector>

struct PlayerState {
    std::int64_t lastLoginTime = 0;  // the previous login on this device; 0: never
    int loginDays = 0;
    int worldLevel = 0;
    int mateAvatar = 0;
    std::vector<int> titleList;  // worn
    int mainTaskId = 0;          // the current main quest; 0: none
    int nextPoolPrize = 0;       // the next item that the sword pool's levels give; 0: none
    bool hasPoolAward = false;   // the sword pool has a box to take

    float posX = 0, posY = 0;           // never set: see sceneProxy().getPlayerPosition()
    bool virtualRockerWorking = false;  // the joystick is being dragged
    double diedAt = 0;                  // when the player died, by the client's clock; 0: he is alive
    bool diedEscorting = false;         // the player died during an escort, and has lost the lady

    // The place from which the next experience flies. No feature sets it now.
    struct FlyExp {
        std::int64_t addExp;
        Vec2 startPos;
    };
    std::optional<FlyExp> flyExpParams;
};

double secondsSinceDeath();  // goes on counting while the connection is lost
