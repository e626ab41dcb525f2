#pragma once
// Fades out those parts of the mount that were visible when its rider took off.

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
