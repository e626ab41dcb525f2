#pragma once

#include "modules/dupPages/PageParts.h"

namespace Advance {

constexpr int textResetTip = 111248, textAttemptsLeft = 111249;

struct KindArt {
    DupType kind;
    const char *titleName, *levelTitle;  // the kind's name on its tile, and above its difficulties
    const char* img;
};
const KindArt& artOfKind(DupType kind, DupType otherwise);

struct StepArt {
    const char *name1, *name2;  // the difficulty's badge, and its name
    const char *cardBg, *emblem;
};
constexpr int stepsWithArt = 8;
StepArt artOfStep(int step, int otherwise);

const DupRow& rowOfDup(const AdvanceDup& dup);
void askForListIfMissing();
void showAttempts(Label& label);  // those left today, as in 2/3; red if none
void showRules(DisplayObject& anchor, Vec2 offset = {});
void join(int dupId);  // the main quest may replace DUP_ID_ADVANCE_RIDE by another dungeon

}
