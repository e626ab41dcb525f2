#pragma once
// What a figure can do. The numbers are in the names of its files, the names are keys in the table `frame`.

#include <string_view>
#include <utility>

namespace BattleDefine {

enum ModelAction : int {
    MODEL_RES_ACTION_STAND = 1,
    MODEL_RES_ACTION_MOVE,
    MODEL_RES_ACTION_JUMP1,
    MODEL_RES_ACTION_JUMP2,
    MODEL_RES_ACTION_JUMP3,
    MODEL_RES_ACTION_ATT1,
    MODEL_RES_ACTION_ATT2,
    MODEL_RES_ACTION_ATT3,
    MODEL_RES_ACTION_ATT4,
    MODEL_RES_ACTION_DIE,
    MODEL_RES_ACTION_HURT,
    MODEL_RES_ACTION_RIDE_STAND,
    MODEL_RES_ACTION_RIDE_MOVE,
    MODEL_RES_ACTION_ATT5,
    MODEL_RES_ACTION_ATT6,
    MODEL_RES_ACTION_ATT7,
    MODEL_RES_ACTION_ATT8,
};
// In the order of ModelAction.
inline constexpr std::pair<std::string_view, ModelAction> MODEL_RES_ACTION_NAME[] = {
    {"stand", MODEL_RES_ACTION_STAND},
    {"move", MODEL_RES_ACTION_MOVE},
    {"jump_1", MODEL_RES_ACTION_JUMP1},
    {"jump_2", MODEL_RES_ACTION_JUMP2},
    {"jump_3", MODEL_RES_ACTION_JUMP3},
    {"attack_1", MODEL_RES_ACTION_ATT1},
    {"attack_2", MODEL_RES_ACTION_ATT2},
    {"attack_3", MODEL_RES_ACTION_ATT3},
    {"attack_4", MODEL_RES_ACTION_ATT4},
    {"dead", MODEL_RES_ACTION_DIE},
    {"hit", MODEL_RES_ACTION_HURT},
    {"ride_stand", MODEL_RES_ACTION_RIDE_STAND},
    {"ride_move", MODEL_RES_ACTION_RIDE_MOVE},
    {"attack_5", MODEL_RES_ACTION_ATT5},
    {"attack_6", MODEL_RES_ACTION_ATT6},
    {"attack_7", MODEL_RES_ACTION_ATT7},
    {"attack_8", MODEL_RES_ACTION_ATT8},
};

}

inline int modelActionNumber(std::string_view name) {  // 1 for "stand"; 0: there is no such action
    for (auto [known, number] : BattleDefine::MODEL_RES_ACTION_NAME) {
        if (known == name) return number;
    }
    return 0;
}
