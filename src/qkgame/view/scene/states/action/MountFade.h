#pragma once
// Fades those parts of a mount that were visible when its rider began to jump or fly.

#include <array>

class SceneRenderObject;

class MountFade {
public:
    void begin(const SceneRenderObject& figure);  // does nothing if it has begun already
    void setOpacity(SceneRenderObject* figure, int opacity) const;
    void end(SceneRenderObject* figure);  // makes the mount fully visible again

private:
    bool hasBegun_ = false;
    std::array<bool, 4> showed_{};
};
