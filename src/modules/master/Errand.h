#pragma once
// The way on which the player escorts his own lady, or guards another's. It keeps him from much else, so many ask.

namespace Convoy {

bool inConvoying();  // he escorts his own
bool inGuarding();   // or guards another's
bool inConvoyOrGuard();

}

struct Errand {  // moduleInfo<Errand>(), which the escort writes: a new connection begins without one
    bool isConvoying = false, isGuarding = false;
};
