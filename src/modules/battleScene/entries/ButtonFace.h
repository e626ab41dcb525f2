#pragma once
// A function's button, for the main screen and the menu of folded icons.

#include "core/ui/Button.h"
#include "modules/funcOpen/FuncButtons.h"

void showButtonFace(Button& node, FUNCBTNDEFINE btnId);  // with picture, caption, light and red dot
void openFunction(FUNCBTNDEFINE btnId);
bool hasRedDot(FUNCBTNDEFINE btnId);
