#pragma once
// The kinds of growth lines, and the numbers that each goes by in packets, tables and pictures.

#include "modules/funcOpen/FuncOpenDefine.h"
#include "modules/item/ItemDefine.h"

#include <algorithm>

enum MountType : int { TYPE_ZQ = 1, TYPE_SB, TYPE_LC, TYPE_XY, TYPE_FQ, TYPE_LW };  // as the server numbers them

struct MountKind {
    MountType sType;
    int name;  // a text
    const char *stepTable, *modelTable;
    SYSFUNCDEFINE function;  // which opens it
    ItemType equipType;
    int oldType;        // in the names of its pictures
    int otherInfoType;  // when another player's is asked for
};

namespace MountDefine {

inline constexpr MountKind TAB_LIST[] = {
    // in the order of their tabs
    {TYPE_ZQ, 12101, "horse", "mount_model", MOUNT_HORSE, EQUIP_HORSE, 1, 2},
    {TYPE_FQ, 12100, "extkung_data", "extkung_model", MOUNT_FABAO, EQUIP_FABAO, 4, 4},
    {TYPE_LC, 12106, "pet_armour_data", "pet_armour_model", MOUNT_PET, EQUIP_PET_CLOTH, 2, 6},
    {TYPE_XY, 12103, "wing_data", "wing_model", MOUNT_WING, EQUIP_WING, 3, 5},
    {TYPE_SB, 12104, "arms_data", "arms_model", MOUNT_SHENBIN, EQUIP_GUANG_WU, 5, 3},
    {TYPE_LW, 12105, "pet_arms_data", "pet_arms_model", MOUNT_PETWEAPON, EQUIP_PET_WEAPON, 6, 7},
};
inline const MountKind& kindOf(MountType type) { return *std::ranges::find(TAB_LIST, type, &MountKind::sType); }

constexpr float FIGURE_SHOW_TIME = 1.2f;  // seconds in which a model appears
constexpr int SKILL_ICON_NUM = 4, EQUIP_ICON_NUM = 3;

}
