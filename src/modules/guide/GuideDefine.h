#pragma once

// The guides. The table function_open starts some of them by number (0: none), the code the others.
namespace GUIDE_ID {
constexpr int OVER_GUIDE = -1;  // no guide is running
constexpr int MOUNT_GAIN_GUIDE = 1, MOUNT_GUIDE1 = 2, MOUNT_GUIDE2 = 3, FORGE_GUIDE = 6, DUP_ADVANCE_GUIDE = 8;
constexpr int FIRST_RECHARGE_GUIDE = 9, FIRST_RECHARGE_GUIDE2 = 10, DUP_EXP_GUIDE = 16, DUP_STRESS_GUIDE = 17;
constexpr int LUOMO_GUIDE = 24, GUILD_GUIDE = 31, PLAYHALL_GUIDE = 32, SWORDPOOL_GUIDE = 33;
constexpr int ONHOOK_GUIDE = 100, XINFA_SKILL_GUIDE = 101, SWORDPOOL_TASK_GUIDE = 102, LUOMO_SKILL_GUIDE = 103;
constexpr int MAIN_TASK_GUIDE = 104, MOUNT_EQUIP_STEP_GUIDE = 105, MOUNT_EQUIP_REFINE_GUIDE = 106, TREASURE_GUIDE = 107;
constexpr int EXPLORATION_GUIDE = 108, EXPLORATION_GUIDE2 = 109, EXPLORATION_GUIDE3 = 110;
constexpr int CAMP_JOIN = 125, BOSS_HALL = 130, XINFA_SKILL_GET_GUIDE = 131;
constexpr int JUMP_FLASH_LOSS_GUIDE = 132, JUMP_FLASH_TIPS_GUIDE = 133, RUNE_GUIDE = 134, GUILD_INFO_GUIDE = 135;
constexpr int UNION_BATTLE_GUIDE = 136;
}

// The side of the widget where the arrow is.
enum class GUIDE_ARROW_DIR { LEFT = 1, RIGHT, TOP, BOTTOM };

// Values stored for each player: hints that were shown already, and news that must still be shown.
enum GuideLogKey {
    GUIDE_JUMP_ATTACKED = 1,
    GUIDE_JUMP_TIPS,
    GUIDE_WORLD_BOSS_GUIDE,
    GUIDE_RUNE_GUIDE,
    GUIDE_GUILD_INFO,
    GUIDE_UNION_INFO,
    GUIDE_NEW_SKILL,     // the skill that the player must still press
    GUIDE_NEW_FUNCTION,  // the function that is being announced
};
