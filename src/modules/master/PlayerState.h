#pragma once
// What is known of the main player besides his attributes: master().state().worldLevel. Features write it, each its own
// fields. It outlasts a reconnect, except for the titles.

#include "platform/base/Geometry.h"

#include <cstdint>
#include <optional>
#include <vector>

struct PlayerState {
    std::int64_t lastLoginTime = 0;  // before this one, on this device; 0: never
    int loginDays = 0;               // on which he has played
    int worldLevel = 0;
    int mateAvatar = 0;
    std::vector<int> titleList;  // those that he wears
    int mainTaskId = 0;          // his main quest; 0: none is accepted
    int nextPoolPrize = 0;       // what the sword pool's next levels bring; 0: nothing more
    bool hasPoolAward = false;   // a box of the day's activity can be taken there

    float posX = 0, posY = 0;           // where he is in the world at present
    bool virtualRockerWorking = false;  // the joystick is being dragged
    double fellAt = 0;                  // when he died, on the client's clock; 0: he stands
    bool fellEscorting = false;         // the lady is lost since then

    // Who knows that experience is coming, and where it was earned, has it fly from there.
    struct FlyExp {
        std::int64_t addExp;
        Vec2 startPos;
    };
    std::optional<FlyExp> flyExpParams;
};

double secondsSinceDeath();  // a lost connection doesn't begin them anew
