#pragma once
// What other features may ask of the growth lines. Their record is in MountInfo.h, their numbers in MountDefine.h, what
// they wear in MountEquip.h. The red dot of them all is the badge "pet", that of one the badge named as its funStr.

#include "core/managers/UIManager.h"
#include "modules/mount/MountEvents.h"

#include <optional>

struct EquipRefineChoice {
    MountType funStr = TYPE_ZQ;
    int index = 1;  // the place of the piece
    bool isGuide = false;
};

namespace MountLogic {

// ---- screens; false: the line isn't open, and the player is told so
bool openMountUI(MountType type = TYPE_ZQ, int sub = 0);
bool openUsePillUI(MountType type, Mount::Pill pill, int itemTId);
void openEquipRefineUI(const EquipRefineChoice& wish);

// ---- a line as it stands
int getStepByFunTypeStr(MountType type);
std::int64_t getCurPower(MountType type);
int getMountFigureStep(MountType type);    // the big step whose figure the player shows
std::string getStrByType(MountType type);  // its name
bool mountNotice();                        // any of them has something to do

// ---- by the item type of a line's equipment; nothing, 0 and "" for other types
std::optional<MountType> getFunTypeToEquipType(int itemType);
std::optional<MountType> getTypeStrByEquipID(int itemTId);
int getStepToEquipType(int itemType);
int getMaxStepToEquipType(int itemType);  // how many big steps the line has
std::string getStrByEquipType(int itemType);
std::string getMountTipsTitleString(int itemType, int bigStep);

// ---- pills
struct PillCount {
    int used = 0, max = 0;  // at the present step
};
PillCount getPillCount(MountType type, Mount::Pill pill);

enum PillReason { PILL_STEP_TOO_LOW = 2, PILL_LIMIT_REACHED };
struct PillCheck {
    bool usable;
    PillReason reason;   // where it isn't
    std::int64_t count;  // how many of those wanted it can take
    std::string lineName;
    int textOfFull = 0;  // where its limit is reached
};
PillCheck checkItemDanCanUse(int itemTId, std::int64_t count, Mount::Pill pill);

// ---- pieces of equipment
bool checkCanWear(const BagUnit& unit);     // its line is far enough
bool checkHeihtEqeip(const BagUnit& unit);  // it beats the worn one of its kind, or its line wears nothing
std::string getEquipName(int itemTId, int step, int strength);  // the picture of its name
void openMountEquipUI(const BagUnit& unit);                     // wears it in place of a weaker one of its kind
void changeMountEquip(int itemTId, std::int64_t wornId, std::int64_t newId, int mode = 2);

}

// The other looks of a line, which modules/illusion adds.
struct LineLooks {
    Call<bool(MountType)> areOffered = [](MountType) { return false; };
    Call<bool(MountType)> hasSomethingToDo = [](MountType) { return false; };
    Call<void(MountType)> open = {};
};
LineLooks& lineLooks();

SCREEN(MountUI, std::string funStr);       // "TYPE_ZQ"; empty: the first open line
SCREEN(IllusionWindowUI, MountType type);  // the figures of that line
SCREEN(MountSkillUI, MountType, int slot);
SCREEN(MountUsePillUI, MountType, Mount::Pill, int itemTId);

// What a line has taken of a kind of pill at a step. With `ofOther` it is another player's line.
struct PillTip {
    MountType funStr = TYPE_ZQ;
    int step = 1, used = 0;
    bool ofOther = false;
    RECORD(funStr, step, used, ofOther)
};
SCREEN(MountGrowUpTips, PillTip);
SCREEN(MountQualificationsTips, PillTip);
SCREEN(MountPropTip, Mount::Pill, PillTip);

struct PropertyList {
    LineAttributes current, target = {};  // without a target no gains show
    std::int64_t lent = 0;                // of the attack, by a blessing
};
SCREEN(MountPropertyUI, PropertyList);

SCREEN(MountRefineUI, MountType, int place);  // feeds the worn pieces

// Steps them up, and strengthens them. It opens at the place of that template; page 0: where there is work.
enum { MOUNT_EQUIP_PAN_STEP = 1, MOUNT_EQUIP_PAN_STRENGTH };
SCREEN(MountEquipUI, int page, int itemTId);
