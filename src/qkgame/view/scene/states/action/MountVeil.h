#pragma once
// No mount follows its rider through the air: this fades the parts of it that were showing when he took off.

#include <array>

class SceneRenderObject;

class MountVeil {
public:
    void begin(const SceneRenderObject& figure);  // notes what shows; nothing when it has begun already
    void setOpacity(SceneRenderObject* figure, int opacity) const;
    void end(SceneRenderObject* figure);  // the mount is whole again

private:
    bool hasBegun_ = false;
    std::array<bool, 4> showed_{};
};
