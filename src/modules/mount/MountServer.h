#pragma once
// A player's growth lines on the stand-in.

#include "config/EquipRow.h"
#include "modules/mount/MountDefine.h"
#include "protocol/MountProtocol.h"
#include "server/Game.h"

namespace server {

struct GrowthLine {
    int step = 1;
    int figure = 0;              // 0: it isn't active, and gives nothing
    int lucky = 0;               // the blessing gathered at this step
    std::int64_t clearedAt = 0;  // when that expires; 0: never
    int aptitudePills = 0, growthPills = 0;
    RECORD(step, figure, lucky, clearedAt, aptitudePills, growthPills)
};

GrowthLine& lineOf(Player&, MountType);
int reachedStep(Player&, MountType);                 // 0: he hasn't got that line yet
void setLineStep(Player&, MountType, int step);      // with its figure and skills, but without the awards on the way
int stepAtLevel(const MountKind&, int level);        // of a usual player; 0: it isn't open to him
void showFigure(Player&, MountType, int figure);     // whichever: it is for the caller to know that he has it
void tellLine(Player&, MountType);                   // all of it, after it has changed
bool isFarEnoughFor(Player&, const BagUnit& piece);  // its line may wear it

// What a line gives him now, and would at another step. Its equipment is counted with the bag.
LineAttributes attributesOf(Player&, MountType);
LineAttributes attributesAt(Player&, MountType, int step);
LineAttributes pillAttributes(Player&, MountType);  // the share of its aptitude pills
LineAttributes blessingOf(Player&, MountType);      // the share of a blessing that will expire
Attributes asSummed(const EquipAttribs&);
Attributes asSummed(const LineAttributes&);  // those that count in a fight

}
