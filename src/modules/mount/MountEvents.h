#pragma once

#include "modules/mount/MountDefine.h"
#include "protocol/MountProtocol.h"

namespace Event {
// A new star or big step. The next two events follow.
struct MountUIStepChange {
    MountType funType;
    int oldStep, step;
    std::int64_t prePower, curPower;
    LineAttributes oldProperty, curProperty;  // without the effect of a blessing
    int oldLucky;
};
// The server has sent a line's state.
struct MountUIRefresh {
    MountType funType;
};
struct MountUIStepSet {
    MountType funType;
    int oldStep, step;
    std::int64_t curPower;
};
// An attempt has only increased the blessing.
struct MountUIStepUpdate {
    MountType funType;
    int preLucky;
};
struct MountStepRefused {};  // the server refused the attempt, or it wasn't sent

struct MountUIAttrUpdate {};
struct MountUIFigureChanged {
    MountType funType;
    int figure;
};
// The new total of aptitude pills, and of growth pills.
struct MountUIUpdateAptiTimes {
    int times;
};
struct MountUIUpdateNeidianTimes {
    int times;
};

struct MountRedNotice {};  // the red dots of the lines may have changed
struct UpdateStrong {};    // the advice on how to get stronger may have changed
}
