#pragma once
// Fades the mount out while its rider is in the air: those parts of it that were visible when he took off.

#include <array>

class SceneRenderObject;

class MountFade {
public:
    void begin(const SceneRenderObject& figure);  // remembers what is visible; does nothing if it has begun already
    void setOpacity(SceneRenderObject* figure, int opacity) const;
    void end(SceneRenderObject* figure);  // makes the mount fully visible again

private:
    bool hasBegun_ = false;
    std::array<bool, 4> showed_{};
};
