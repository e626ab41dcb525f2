#pragma once
// The look and the action of a function's button, as its feature has defined them. Used on the main screen and in the
// menu of folded icons.

#include "core/ui/Button.h"
#include "modules/funcOpen/FuncButtons.h"

void showButtonFace(Button& node, FUNCBTNDEFINE btnId);  // with picture, caption, light and red dot
void openFunction(FUNCBTNDEFINE btnId);
bool hasBadge(FUNCBTNDEFINE btnId);
