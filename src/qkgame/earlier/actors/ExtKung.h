#pragma once
// A hero's magic weapon, which hangs in the air beside him. Where nobody moves it, it stays where it was put.

#include "core/base/Control.h"

namespace earlier {

class Hero;

class ExtKung : public Control {
public:
    ExtKung(int figure, Hero& owner);
    std::string_view uiType() const override { return "ExtKung"; }

private:
    const int figure_;
    WeakRef<Hero> owner_;
};

}
