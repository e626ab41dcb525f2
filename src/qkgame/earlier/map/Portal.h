#pragma once
// The gate at an exit of the map, with its name. A player who stops in its circle leaves the map.

#include "config/SceneRow.h"
#include "core/base/Control.h"

class EffectAnimationRo;

namespace earlier {

class Portal : public Control {
public:
    Portal(const SceneExit& row, float mapWidth) : row_(row), mapWidth_(mapWidth) {}
    std::string_view uiType() const override { return "Portal"; }

    float getRadius() const;  // pixels

protected:
    void init() override;
    void addToStageCallback() override;

private:
    const SceneExit& row_;
    const float mapWidth_;
    Ref<EffectAnimationRo> gate_;
    WeakRef<DisplayObject> name_;
};

}
