#pragma once

#include "modules/mount/MountDefine.h"
#include "protocol/MountProtocol.h"

namespace Event {
// A new star or big step. MountUIRefresh follows.
struct MountUIStepChange {
    MountType funType;
    int oldStep, step;
    std::int64_t prePower, curPower;
    LineAttributes oldProperty, curProperty;  // without the effect of a blessing
    int oldLucky;
};
struct MountUIRefresh {  // the server has sent the line's state
    MountType funType;
};
struct MountUIStepSet {  // follows each MountUIRefresh
    MountType funType;
    int oldStep, step;
    std::int64_t curPower;
};
// An attempt to step up has only increased the blessing.
struct MountUIStepUpdate {
    MountType funType;
    int preLucky;
};
struct MountStepRefused {};

struct MountUIAttrUpdate {};
struct MountUIFigureChanged {
    MountType funType;
    int figure;
};
struct MountUIUpdateAptiTimes {
    int times;  // aptitude pills taken
};
struct MountUIUpdateNeidianTimes {
    int times;  // growth pills taken
};

struct MountRedNotice {};  // the red dots of the lines may have changed
struct UpdateStrong {};    // the advice on how to get stronger may have changed
}
