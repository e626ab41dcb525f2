#pragma once
// MountInfo.h has the state of the growth lines. The badge "pet" is the red dot of all lines. Each line's own badge is
// named by MountKind::funStr.

#include "core/managers/UIManager.h"
#include "modules/mount/MountEvents.h"

#include <optional>

struct EquipRefineChoice {
    MountType funStr = TYPE_ZQ;  // the line
    int index = 0;               // the equipment slot, from 1; 0: the first with a worn piece
    bool isGuide = false;        // an arrow points at the button if a piece can be refined
};

namespace MountLogic {

// ---- screens; false: the line isn't open, and the player is told so
bool openMountUI(MountType type = TYPE_ZQ);
bool openUsePillUI(MountType type, Mount::Pill pill, int itemTId);
void openEquipRefineUI(const EquipRefineChoice& choice);

// ---- a line's current state
int getStepByFunTypeStr(MountType type);
std::int64_t getCurPower(MountType type);
int getMountFigureStep(MountType type);    // the big step of the shown figure
std::string getStrByType(MountType type);  // the line's name
bool mountNotice();                        // does any line have a red dot?

// ---- by the item type of a line's equipment; nothing, 0 or "" for other types
std::optional<MountType> getFunTypeToEquipType(int itemType);
std::optional<MountType> getTypeStrByEquipID(int itemTId);  // by a piece's template
int getStepToEquipType(int itemType);
int getMaxStepToEquipType(int itemType);  // in big steps
std::string getStrByEquipType(int itemType);
std::string getMountTipsTitleString(int itemType, int bigStep);

// ---- pills
struct PillCount {
    int used = 0, max = 0;  // at the current step
};
PillCount getPillCount(MountType type, Mount::Pill pill);

enum PillReason { PILL_STEP_TOO_LOW = 2, PILL_LIMIT_REACHED };
struct PillCheck {
    bool usable;
    PillReason reason;   // if it isn't usable
    std::int64_t count;  // if it is usable: how many of these pills the line can take
    std::string lineName;
    int textOfFull = 0;  // the message if the limit is reached
};
PillCheck checkItemDanCanUse(int itemTId, std::int64_t count, Mount::Pill pill);

// ---- pieces of equipment
bool checkCanWear(const BagUnit& unit);  // its line's step is high enough
// Is the piece better than the worn one of its kind? Also true if the line wears no pieces at all.
bool checkHeihtEqeip(const BagUnit& unit);
std::string getEquipName(int itemTId, int step, int strength);  // the picture that shows its name
void openMountEquipUI(const BagUnit& unit);  // puts the piece on if the worn one of its kind is weaker
void changeMountEquip(int itemTId, std::int64_t wornId, std::int64_t newId, int mode = 2);

}

// A line's illusions (further figures). modules/illusion sets these functions.
struct LineLooks {
    Call<bool(MountType)> areOffered = [](MountType) { return false; };
    Call<bool(MountType)> hasSomethingToDo = [](MountType) { return false; };
    Call<void(MountType)> open = {};
};
LineLooks& lineLooks();

SCREEN(MountUI, std::string funStr);       // "TYPE_ZQ"; "": the first open line
SCREEN(IllusionWindowUI, MountType type);  // the figures of that line
SCREEN(MountSkillUI, MountType, int slot);
SCREEN(MountUsePillUI, MountType, Mount::Pill, int itemTId);

// The number of pills that a line has taken at a step. `ofOther`: another player's line.
struct PillTip {
    MountType funStr = TYPE_ZQ;  // the line
    int step = 1, used = 0;
    bool ofOther = false;
    RECORD(funStr, step, used, ofOther)
};
SCREEN(MountGrowUpTips, PillTip);
SCREEN(MountQualificationsTips, PillTip);
SCREEN(MountPropTip, Mount::Pill, PillTip);

struct PropertyList {
    LineAttributes current, target = {};  // without a target no differences are shown
    std::int64_t tempAttack = 0;          // temporary attack from a blessing
};
SCREEN(MountPropertyUI, PropertyList);

SCREEN(MountRefineUI, EquipRefineChoice);  // refines worn pieces

// Raises the step and strength of worn pieces. `itemTId` selects the place. Page 0: the page with something to do.
enum { MOUNT_EQUIP_PAN_STEP = 1, MOUNT_EQUIP_PAN_STRENGTH };
SCREEN(MountEquipUI, int page, int itemTId);
