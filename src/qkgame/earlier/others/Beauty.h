/*
 * Declares a role that follows its hero by timer; the reference is weak, so she does not keep him
 * alive.
 */
#pragma once
// The lady that a hero escorts.

#include "qkgame/earlier/actors/Hero.h"
#include "qkgame/model/vo/CompanionVo.h"

namespace earlier {

class Beauty final : public Role {
public:
    explicit Beauty(Hero& master);
    std::string_view uiType() const override { return "Beauty"; }

protected:
    void init() override;

private:
    void follow();
    void blink();

    WeakRef<Hero> escort_;
    bool isBlinking_ = false;
};

}
