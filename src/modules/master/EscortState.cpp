/*
 * Reads the two escort flags from the kept record; either one makes inConvoyOrGuard true.
 */
#include "modules/master/EscortState.h"

#include "core/Kept.h"

bool EscortState::inConvoying() { return kept<EscortState>().isConvoying; }
bool EscortState::inGuarding() { return kept<EscortState>().isGuarding; }
bool EscortState::inConvoyOrGuard() { return inConvoying() || inGuarding(); }
