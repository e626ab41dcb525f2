#pragma once
// The ten growth lines, and the numbers that each goes by in packets, tables and pictures.

#include "modules/funcOpen/FuncOpenDefine.h"
#include "modules/item/ItemDefine.h"
#include "modules/master/ClosedEntry.h"
#include "protocol/BagProtocol.h"
#include "protocol/PlayerProtocol.h"

#include <algorithm>

// As the server numbers them.
enum MountType : int {
    TYPE_ZQ = 1,  // mount
    TYPE_SB,      // divine weapon
    TYPE_LC,      // pet
    TYPE_XY,      // wings
    TYPE_FQ,      // artifact
    TYPE_LW,      // the pet's weapon
    TYPE_LQ,      // the pet's mount
    TYPE_LY,      // the pet's wings
    TYPE_LM,      // cat
    TYPE_TG,      // tiangang, the guardian spirit
};

namespace Mount {
enum Pill { USE_PILL_TYPE_ZZ = 1, USE_PILL_TYPE_CZ };  // of aptitude, of growth
}

// What can be done with a line's equipment that lies in the bag.
enum class MOUNT_EQUIP_STATE : int { NONE, NORMAL, CAN_WEAR, CAN_STEP, CAN_REFINE };

struct MountKind {
    MountType sType;
    const char* funStr;      // its name in tables, and that of its tab
    int name, lineName;      // texts: on its tab, and in messages
    int tipsTitle;           // the text over the tips of its equipment; 0: none
    const char* tabPicture;  // without _nl and _dn
    const char *stepTable, *modelTable;
    int maxStepParam;  // the row of system_param that tells how many big steps it has
    SYSFUNCDEFINE function;
    ClosedEntry entry;
    AttrKey figureKey;  // what the player shows of it
    ItemType equipType;
    BagType bagType;    // where its equipment is worn
    int oldType;        // in the names of its pictures
    int otherInfoType;  // when another player's is asked for
    int extraProType;   // the attribute that EXTRA_PROTYPE_BIG_STEP brings; 0: none
    int allUseTId;      // its step-up material; the next item is the one for late steps

    int order() const;    // of its tab, from 1
    int maxStep() const;  // how many big steps it has
    int lastStep() const;
    bool isOpen() const;  // its function is open, and the server hasn't closed it
    bool isStepProp(int itemTId) const { return itemTId == allUseTId || itemTId == allUseTId + 1; }
    bool canChangeFigure() const { return sType <= TYPE_LW; }  // the others always show that of their step
    bool canHideFigure() const { return sType >= TYPE_SB && sType <= TYPE_FQ; }
};

namespace MountDefine {

// In the order of their tabs.
// clang-format off
inline constexpr MountKind TAB_LIST[] = {
    {TYPE_ZQ, "TYPE_ZQ", 12101, 12101, 132426, "FrameTab.steed",   "horse",           "mount_model",      252, MOUNT_HORSE,
     ENTRY_MOUNT_ZQ, UPDATE_RIDE_FIGURE,     EQUIP_HORSE,      BagType::RIDE_EQUIP,       1,  2,  36,  7122001},
    {TYPE_FQ, "TYPE_FQ", 12100, 12100, 132427, "FrameTab.cimelia", "extkung_data",    "extkung_model",    255, MOUNT_FABAO,
     ENTRY_MOUNT_FQ, UPDATE_EXTKUNG_FIGURE,  EQUIP_FABAO,      BagType::EXTKUNG_EQUIP,    4,  4,  577, 7112001},
    {TYPE_LC, "TYPE_LC", 12106, 12108, 132428, "FrameTab.pet",     "pet_armour_data", "pet_armour_model", 256, MOUNT_PET,
     ENTRY_MOUNT_LC, UPDATE_PET_FIGURE,      EQUIP_PET_CLOTH,  BagType::PET_ARMOUR_EQUIP, 2,  6,  29,  7152001},
    {TYPE_XY, "TYPE_XY", 12103, 12103, 132429, "FrameTab.wings",   "wing_data",       "wing_model",       253, MOUNT_WING,
     ENTRY_MOUNT_XY, UPDATE_WING_FIGURE,     EQUIP_WING,       BagType::WING_EQUIP,       3,  5,  578, 7182001},
    {TYPE_SB, "TYPE_SB", 12104, 12104, 132430, "FrameTab.weapon",  "arms_data",       "arms_model",       254, MOUNT_SHENBIN,
     ENTRY_MOUNT_SB, UPDATE_ARMS_FIGURE,     EQUIP_GUANG_WU,   BagType::ARMS_EQUIP,       5,  3,  28,  7132001},
    {TYPE_LW, "TYPE_LW", 12105, 12105, 132431, "FrameTab.arms",    "pet_arms_data",   "pet_arms_model",   257, MOUNT_PETWEAPON,
     ENTRY_MOUNT_LW, UPDATE_PET_ARMS_FIGURE, EQUIP_PET_WEAPON, BagType::PET_ARMS_EQUIP,   6,  7,  29,  7142001},
    {TYPE_LQ, "TYPE_LQ", 12112, 12112, 132432, "FrameTab.steed",   "lingqi",          "lingqi_model",     258, PET_MOUNT,
     ENTRY_MOUNT_LQ, UPDATE_PET_RIDE_FIGURE, EQUIP_PET_HORSE,  BagType::LINGQI_EQUIP,     7,  8,  28,  7312001},
    {TYPE_LY, "TYPE_LY", 12113, 12113, 0,      "FrameTab.feather", "pet_wing_data",   "pet_wing_model",   259, PET_WING,
     ENTRY_MOUNT_LY, UPDATE_PET_WING_FIGURE, EQUIP_PET_WING,   BagType::PET_WING_EQUIP,   8,  9,  0,   7322001},
    {TYPE_LM, "TYPE_LM", 12111, 12111, 0,      "FrameTab.cat",     "pet_cat_data",    "pet_cat_model",    260, PET_CAT,
     ENTRY_MOUNT_LM, UPDATE_CAT_FIGURE,      EQUIP_PET_CAT,    BagType::PET_CAT_EQUIP,    9,  10, 0,   7342001},
    {TYPE_TG, "TYPE_TG", 12114, 12114, 0,      "FrameTab.dipper",  "tiangang_data",   "tiangang_model",   261, TIANGANG,
     ENTRY_MOUNT_TG, UPDATE_TIANGANG_FIGURE, EQUIP_TIAN_GANG,  BagType::TIANGANG_EQUIP,   10, 11, 0,   7192001},
};
// clang-format on
constexpr int MAX_SERVER_TYPE = int(std::size(TAB_LIST));

// The line that has this number in one of its fields, or nullptr: kindWith(&MountKind::bagType, container)
template <class Field, class Value> const MountKind* kindWith(Field MountKind::* field, Value value) {
    auto found = std::ranges::find(TAB_LIST, Field(value), field);
    return found == std::end(TAB_LIST) ? nullptr : found;
}
inline const MountKind* findKind(int number) { return kindWith(&MountKind::sType, number); }
const MountKind* findKind(std::string_view funStr);
const MountKind& kindOf(MountType type);

// A line's steps count from 1. Six of them make a big step, with no star to five stars.
constexpr int STEP_STAR = 5, STEPS_OF_BIG_STEP = STEP_STAR + 1;
constexpr int getBigStepByStep(int step) { return step < 1 ? 0 : (step - 1) / STEPS_OF_BIG_STEP + 1; }
constexpr int getStarByStep(int step) { return step < 1 ? STEP_STAR : (step - 1) % STEPS_OF_BIG_STEP; }
constexpr int getStepByBigStep(int bigStep) { return (bigStep - 1) * STEPS_OF_BIG_STEP + 1; }  // its first
std::string bigStepName(int bigStep);

constexpr int PRO_LIST_TYPS[] = {21, 22, 25, 23, 24, 26, 27};  // the base attributes, as they are listed
constexpr int PRO_TYPE_START = 21, PRO_TYPE_END = 27;
constexpr int EXTRA_PROTYPE_BIG_STEP = 6, MAX_PROPERTY_SHOWNUM = 9;

constexpr float FIGURE_SHOW_TIME = 1.2f;   // seconds in which a model appears
constexpr float FIGURE_SLIDE_TIME = 0.2f;  // and slides to its place
constexpr int SKILL_ICON_NUM = 4, EQUIP_ICON_NUM = 3;

constexpr int MountPushLevel = 20;      // above it, a notice tells of material that is enough for a step
constexpr float MountDeltyTimne = 300;  // seconds until it tells of the same line again

// Things of the bag that are offered for use when a line reaches a step: its pills, as it can first take them.
struct StepOffer {
    int itemTId;
    MountType funStr;
    int lv;
};
std::vector<StepOffer> DrupCommandDefine();

}
