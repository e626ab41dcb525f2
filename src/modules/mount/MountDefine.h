#pragma once
// The ten growth lines.

#include "config/FuncOpenDefine.h"
#include "config/ItemDefine.h"
#include "modules/master/ClosedEntry.h"
#include "platform/base/Find.h"
#include "protocol/BagProtocol.h"
#include "protocol/PlayerProtocol.h"

#include <algorithm>
#include <optional>

// The server's numbers.
enum MountType : int {
    TYPE_ZQ = 1,  // mount
    TYPE_SB,      // divine weapon
    TYPE_LC,      // pet
    TYPE_XY,      // wings
    TYPE_FQ,      // magic weapon
    TYPE_LW,      // the pet's weapon
    TYPE_LQ,      // the pet's mount
    TYPE_LY,      // the pet's wings
    TYPE_LM,      // cat
    TYPE_TG,      // tiangang, the guardian spirit
};

namespace Mount {
enum Pill { USE_PILL_TYPE_ZZ = 1, USE_PILL_TYPE_CZ };  // for aptitude, for growth
}

// The player's next action for an equipment slot of a line. NORMAL: nothing now. CAN_STEP: put on a better piece.
enum class MOUNT_EQUIP_STATE : int { NONE, NORMAL, CAN_WEAR, CAN_STEP, CAN_REFINE };

struct MountKind {
    MountType sType;
    const char* funStr;      // its name in tables, and the name of its tab
    int name, lineName;      // numbers of texts: on its tab, and in messages
    int tipsTitle;           // the title of its equipment's tips; 0: none
    const char* tabPicture;  // the picture's name without _nl and _dn
    const char* stepTable;
    const char* modelTable;
    int maxStepParam;  // the row of system_param with its number of big steps
    SYSFUNCDEFINE function;
    ClosedEntry entry;
    AttrKey figureKey;  // the player's attribute with the shown figure
    ItemType equipType;
    BagType bagType;    // the container of its worn equipment
    int oldType;        // used in the names of its pictures
    int otherInfoType;  // for requests about other players
    int extraProType;   // the special attribute that the line gets at EXTRA_PROTYPE_BIG_STEP; 0: none
    int allUseTId;      // its step-up material; the next item id is the finer kind, which counts for several

    int order() const;    // the position of its tab, from 1
    int maxStep() const;  // in big steps
    int lastStep() const;
    bool isOpen() const;  // its function is open, and the server hasn't closed it
    int finerTId() const { return allUseTId + 1; }
    std::int64_t worthOfFiner() const;  // how many plain items a finer one replaces
    bool isStepProp(int itemTId) const { return itemTId == allUseTId || itemTId == finerTId(); }
    // How many more of the item a line in this state can use. No value: any number, or the item is another line's.
    std::optional<std::int64_t> needed(int itemTId, int step, int aptitudePills, int growthPills) const;
    int textOfFull(int pillTId, int taken) const;              // the message when it can't take more of these pills
    bool canChangeFigure() const { return sType <= TYPE_LW; }  // other lines always show their step's figure
    bool canHideFigure() const { return sType >= TYPE_SB && sType <= TYPE_FQ; }
};

namespace MountDefine {

// In the order of their tabs.
// clang-format off
inline constexpr MountKind TAB_LIST[] = {
    {.sType = TYPE_ZQ, .funStr = "TYPE_ZQ", .name = 12101, .lineName = 12101, .tipsTitle = 132426,
     .tabPicture = "FrameTab.steed", .stepTable = "horse", .modelTable = "mount_model",
     .maxStepParam = 252, .function = MOUNT_HORSE, .entry = ENTRY_MOUNT_ZQ, .figureKey = UPDATE_RIDE_FIGURE,
     .equipType = EQUIP_HORSE, .bagType = BagType::RIDE_EQUIP, .oldType = 1, .otherInfoType = 2,
     .extraProType = 36, .allUseTId = 7122001},
    {.sType = TYPE_FQ, .funStr = "TYPE_FQ", .name = 12100, .lineName = 12100, .tipsTitle = 132427,
     .tabPicture = "FrameTab.cimelia", .stepTable = "extkung_data", .modelTable = "extkung_model",
     .maxStepParam = 255, .function = MOUNT_FABAO, .entry = ENTRY_MOUNT_FQ, .figureKey = UPDATE_EXTKUNG_FIGURE,
     .equipType = EQUIP_FABAO, .bagType = BagType::EXTKUNG_EQUIP, .oldType = 4, .otherInfoType = 4,
     .extraProType = 577, .allUseTId = 7112001},
    {.sType = TYPE_LC, .funStr = "TYPE_LC", .name = 12106, .lineName = 12108, .tipsTitle = 132428,
     .tabPicture = "FrameTab.pet", .stepTable = "pet_armour_data", .modelTable = "pet_armour_model",
     .maxStepParam = 256, .function = MOUNT_PET, .entry = ENTRY_MOUNT_LC, .figureKey = UPDATE_PET_FIGURE,
     .equipType = EQUIP_PET_CLOTH, .bagType = BagType::PET_ARMOUR_EQUIP, .oldType = 2, .otherInfoType = 6,
     .extraProType = 29, .allUseTId = 7152001},
    {.sType = TYPE_XY, .funStr = "TYPE_XY", .name = 12103, .lineName = 12103, .tipsTitle = 132429,
     .tabPicture = "FrameTab.wings", .stepTable = "wing_data", .modelTable = "wing_model",
     .maxStepParam = 253, .function = MOUNT_WING, .entry = ENTRY_MOUNT_XY, .figureKey = UPDATE_WING_FIGURE,
     .equipType = EQUIP_WING, .bagType = BagType::WING_EQUIP, .oldType = 3, .otherInfoType = 5,
     .extraProType = 578, .allUseTId = 7182001},
    {.sType = TYPE_SB, .funStr = "TYPE_SB", .name = 12104, .lineName = 12104, .tipsTitle = 132430,
     .tabPicture = "FrameTab.weapon", .stepTable = "arms_data", .modelTable = "arms_model",
     .maxStepParam = 254, .function = MOUNT_SHENBIN, .entry = ENTRY_MOUNT_SB, .figureKey = UPDATE_ARMS_FIGURE,
     .equipType = EQUIP_GUANG_WU, .bagType = BagType::ARMS_EQUIP, .oldType = 5, .otherInfoType = 3,
     .extraProType = 28, .allUseTId = 7132001},
    {.sType = TYPE_LW, .funStr = "TYPE_LW", .name = 12105, .lineName = 12105, .tipsTitle = 132431,
     .tabPicture = "FrameTab.arms", .stepTable = "pet_arms_data", .modelTable = "pet_arms_model",
     .maxStepParam = 257, .function = MOUNT_PETWEAPON, .entry = ENTRY_MOUNT_LW, .figureKey = UPDATE_PET_ARMS_FIGURE,
     .equipType = EQUIP_PET_WEAPON, .bagType = BagType::PET_ARMS_EQUIP, .oldType = 6, .otherInfoType = 7,
     .extraProType = 29, .allUseTId = 7142001},
    {.sType = TYPE_LQ, .funStr = "TYPE_LQ", .name = 12112, .lineName = 12112, .tipsTitle = 132432,
     .tabPicture = "FrameTab.steed", .stepTable = "lingqi", .modelTable = "lingqi_model",
     .maxStepParam = 258, .function = PET_MOUNT, .entry = ENTRY_MOUNT_LQ, .figureKey = UPDATE_PET_RIDE_FIGURE,
     .equipType = EQUIP_PET_HORSE, .bagType = BagType::LINGQI_EQUIP, .oldType = 7, .otherInfoType = 8,
     .extraProType = 28, .allUseTId = 7312001},
    {.sType = TYPE_LY, .funStr = "TYPE_LY", .name = 12113, .lineName = 12113, .tipsTitle = 0,
     .tabPicture = "FrameTab.feather", .stepTable = "pet_wing_data", .modelTable = "pet_wing_model",
     .maxStepParam = 259, .function = PET_WING, .entry = ENTRY_MOUNT_LY, .figureKey = UPDATE_PET_WING_FIGURE,
     .equipType = EQUIP_PET_WING, .bagType = BagType::PET_WING_EQUIP, .oldType = 8, .otherInfoType = 9,
     .extraProType = 0, .allUseTId = 7322001},
    {.sType = TYPE_LM, .funStr = "TYPE_LM", .name = 12111, .lineName = 12111, .tipsTitle = 0,
     .tabPicture = "FrameTab.cat", .stepTable = "pet_cat_data", .modelTable = "pet_cat_model",
     .maxStepParam = 260, .function = PET_CAT, .entry = ENTRY_MOUNT_LM, .figureKey = UPDATE_CAT_FIGURE,
     .equipType = EQUIP_PET_CAT, .bagType = BagType::PET_CAT_EQUIP, .oldType = 9, .otherInfoType = 10,
     .extraProType = 0, .allUseTId = 7342001},
    {.sType = TYPE_TG, .funStr = "TYPE_TG", .name = 12114, .lineName = 12114, .tipsTitle = 0,
     .tabPicture = "FrameTab.dipper", .stepTable = "tiangang_data", .modelTable = "tiangang_model",
     .maxStepParam = 261, .function = TIANGANG, .entry = ENTRY_MOUNT_TG, .figureKey = UPDATE_TIANGANG_FIGURE,
     .equipType = EQUIP_TIAN_GANG, .bagType = BagType::TIANGANG_EQUIP, .oldType = 10, .otherInfoType = 11,
     .extraProType = 0, .allUseTId = 7192001},
};
// clang-format on
constexpr int MAX_SERVER_TYPE = int(std::size(TAB_LIST));

inline const MountKind* findKind(int number) { return findIn(TAB_LIST, number, &MountKind::sType); }
const MountKind* findKind(std::string_view funStr);
const MountKind& kindOf(MountType type);

// The steps of a line are numbered from 1. Six of them are a big step, with zero to five stars.
constexpr int STEP_STAR = 5, STEPS_OF_BIG_STEP = STEP_STAR + 1;
constexpr int getBigStepByStep(int step) { return step < 1 ? 0 : (step - 1) / STEPS_OF_BIG_STEP + 1; }
constexpr int getStarByStep(int step) { return step < 1 ? STEP_STAR : (step - 1) % STEPS_OF_BIG_STEP; }
constexpr int getStepByBigStep(int bigStep) { return (bigStep - 1) * STEPS_OF_BIG_STEP + 1; }  // its first step
std::string bigStepName(int bigStep);

constexpr int PRO_LIST_TYPS[] = {21, 22, 25, 23, 24, 26, 27};  // the base attributes, in the screens' order
constexpr int PRO_TYPE_START = 21, PRO_TYPE_END = 27;
constexpr int EXTRA_PROTYPE_BIG_STEP = 6, MAX_PROPERTY_SHOWNUM = 9;

constexpr float FIGURE_SHOW_TIME = 1.2f;   // seconds for a model to appear
constexpr float FIGURE_SLIDE_TIME = 0.2f;  // seconds for it to slide to its place
constexpr int SKILL_ICON_NUM = 4, EQUIP_ICON_NUM = 3;

// above this player level, a notice tells when the material is enough for a step
constexpr int MountPushLevel = 20;
constexpr float MountDeltyTimne = 300;  // seconds until the same line can be announced again

// A pill that a line can take from a certain step on. It is offered for use then.
struct StepOffer {
    int itemTId;
    MountType funStr;  // the line
    int lv;            // the step
};
std::vector<StepOffer> DrupCommandDefine();  // the pills of all lines

}
