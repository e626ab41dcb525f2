#pragma once
// Whether the player escorts his own lady or guards another player's. Many features aren't possible during that:
//     if (EscortState::inConvoyOrGuard()) return refuse(texts::notWhileEscorting);

#include "core/Kept.h"

struct EscortState : NewAtLogin {  // kept<EscortState>(), written by the escort feature
    bool isConvoying = false, isGuarding = false;

    static bool inConvoying();
    static bool inGuarding();
    static bool inConvoyOrGuard();
};
