#include "modules/master/EscortState.h"

#include "core/Kept.h"

bool EscortState::inConvoying() { return moduleInfo<EscortState>().isConvoying; }
bool EscortState::inGuarding() { return moduleInfo<EscortState>().isGuarding; }
bool EscortState::inConvoyOrGuard() { return inConvoying() || inGuarding(); }
