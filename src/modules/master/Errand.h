#pragma once
// The way on which the player escorts his own lady, or guards another's. It keeps him from much else, so many ask:
//     if (Errand::inConvoyOrGuard()) return say(textNotWhileEscorting);

struct Errand {  // moduleInfo<Errand>(), which the escort writes: a new connection begins without one
    bool isConvoying = false, isGuarding = false;

    static bool inConvoying();  // he escorts his own
    static bool inGuarding();   // or guards another's
    static bool inConvoyOrGuard();
};
