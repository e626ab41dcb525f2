#pragma once

#include "config/EquipRow.h"
#include "modules/mount/MountDefine.h"
#include "protocol/MountProtocol.h"
#include "server/Game.h"

namespace server {

struct GrowthLine {
    int step = 1;
    int figure = 0;              // 0: the line isn't active and gives nothing
    int lucky = 0;               // the blessing at this step
    std::int64_t clearedAt = 0;  // when the blessing expires; 0: never
    int aptitudePills = 0, growthPills = 0;
    RECORD(step, figure, lucky, clearedAt, aptitudePills, growthPills)
};

GrowthLine& lineOf(Player&, MountType);
int reachedStep(Player&, MountType);                      // 0: the player doesn't have the line yet
bool hasMaterial(Player&, const MountKind&);              // for an attempt at the next star
void setLineStep(Player&, MountType, int step);           // also sets its figure and skills, but gives no awards
int stepAtLevel(const MountKind&, int level);             // of an average player; 0: the line isn't open yet
void showFigure(Player&, MountType, int figure);          // doesn't check that the player owns it
void tellLine(Player&, MountType);                        // sends the line's whole state; call it after a change
bool isStepHighEnoughFor(Player&, const BagUnit& piece);  // to wear it

// The attributes of a line now, and at another step. Those of its equipment are added by modules/bag.
LineAttributes attributesOf(Player&, MountType);
LineAttributes attributesAt(Player&, MountType, int step);
LineAttributes pillAttributes(Player&, MountType);  // the part that comes from aptitude pills
LineAttributes blessingAttributesOf(Player&, MountType);
// The line's special attribute, such as experience for kills; 0: none yet
std::int64_t specialAttributeOf(Player&, MountType);
Attributes toAttributes(const EquipAttribs&);
Attributes toAttributes(const LineAttributes&);  // only those that count in a fight

}
