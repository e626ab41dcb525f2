#pragma once
// A statue of a player, with his looks at the time when it was made. A tap shows a text about it.

#include "qkgame/earlier/actors/Hero.h"
#include "qkgame/model/vo/StatueVo.h"

namespace earlier {

class Statue : public Hero {
public:
    explicit Statue(Ref<StatueVo> record);
    std::string_view uiType() const override { return "Statue"; }
    const StatueVo& getStatueVo() const { return *record_; }

protected:
    void init() override;

private:
    void tellAbout();
    const Ref<StatueVo> record_;
};

}
