#include "modules/funcOpen/FuncOpen.h"

#include "core/managers/UIManager.h"

// The server opens all of them from the start as long as it doesn't tell which.
bool FuncOpen::checkSysFuncOpen(SYSFUNCDEFINE function) {
    return !uiManager().checkSysFuncOpen || uiManager().checkSysFuncOpen(function);
}
