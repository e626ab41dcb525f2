#pragma once
// Something to gather: a herb, a chest, the table of a feast.

#include "qkgame/earlier/actors/Obj.h"
#include "qkgame/model/vo/MonsterVo.h"

class EffectBodyRo;

namespace earlier {

class CollectThing : public Obj {
public:
    explicit CollectThing(Ref<CollectDropVo> vo);
    std::string_view uiType() const override { return "CollectThing"; }
    CollectDropVo& getVo() const { return static_cast<CollectDropVo&>(Obj::getVo()); }

protected:
    void init() override;
    void onClear() override;

private:
    void showName();  // does nothing until the name is known
    Ref<EffectBodyRo> model_;
};

}
