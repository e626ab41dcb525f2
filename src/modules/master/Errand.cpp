/*
 * Answers from the shared Errand record whether an escort or guard is under way.
 */
#include "modules/master/Errand.h"

#include "core/Kept.h"

bool Errand::inConvoying() { return moduleInfo<Errand>().isConvoying; }
bool Errand::inGuarding() { return moduleInfo<Errand>().isGuarding; }
bool Errand::inConvoyOrGuard() { return inConvoying() || inGuarding(); }
