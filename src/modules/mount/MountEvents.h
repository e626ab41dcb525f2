#pragma once
// What the record of the growth lines tells when it has changed.

#include "modules/mount/MountDefine.h"
#include "protocol/MountProtocol.h"

namespace Event {
// A line has won a star, or a big step. The next two follow.
struct MountUIStepChange {
    MountType funType;
    int oldStep, step;
    std::int64_t prePower, curPower;
    LineAttributes oldProperty, curProperty;  // without what a blessing gives
    int oldLucky;
};
// The server has told how a line stands.
struct MountUIRefresh {
    MountType funType;
};
struct MountUIStepSet {
    MountType funType;
    int oldStep, step;
    std::int64_t curPower;
};
// A try at the next step has only brought blessing.
struct MountUIStepUpdate {
    MountType funType;
    int preLucky;
};
struct MountStepRefused {};  // or wasn't made at all

struct MountUIAttrUpdate {};
struct MountUIFigureChanged {
    MountType funType;
    int figure;
};
// How many pills of aptitude, and of growth, a line has taken now.
struct MountUIUpdateAptiTimes {
    int times;
};
struct MountUIUpdateNeidianTimes {
    int times;
};

struct MountRedNotice {};  // a line may have something to do now, or no longer
struct UpdateStrong {};    // the advice on how to get stronger may have changed
}
