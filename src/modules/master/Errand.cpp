#include "modules/master/Errand.h"

#include "core/Kept.h"

bool Convoy::inConvoying() { return moduleInfo<Errand>().isConvoying; }
bool Convoy::inGuarding() { return moduleInfo<Errand>().isGuarding; }
bool Convoy::inConvoyOrGuard() { return inConvoying() || inGuarding(); }
