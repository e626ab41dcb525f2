#pragma once
// What a function's button shows and does, on the main screen and in the pop-out alike:
// all as its feature has added it.

#include "core/ui/Button.h"
#include "modules/funcOpen/FuncButtons.h"

void showButtonFace(Button& node, FUNCBTNDEFINE btnId);  // its picture, caption, light and red dot
void openFunction(FUNCBTNDEFINE btnId);
bool hasBadge(FUNCBTNDEFINE btnId);
