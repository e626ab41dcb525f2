#pragma once
// Advice on how to get stronger.

#include "core/managers/UIManager.h"

SCREEN(StrongUI, int tab);  // 0: the first

namespace Strong {

void openStrongUI(int tab = 0);

}
