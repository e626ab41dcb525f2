#pragma once
// A frame or a texture, stretched, mirrored, or in nine pieces whose corners keep their size. Pixels are loaded in the
// background; a frame's size is known before.

#include "platform/engine/Frames.h"
#include "platform/engine/Renderer.h"

#include <optional>

namespace engine {

// The part of a nine-slice picture that stretches, from the picture's lower left corner.
struct Slices {
    float left = 0, bottom = 0, midWidth = 3, midHeight = 3;
    RECORD(left, bottom, midWidth, midHeight)
};

class Picture {
public:
    void show(Frame frame, Priority);
    void show(Ref<Texture> texture, std::optional<Rect> part = {}, Priority = 2);  // part: pixels from the upper left
    void clear();

    const Frame& frame() const { return frame_; }
    const Ref<Texture>& texture() const { return texture_; }
    bool empty() const { return !texture_; }
    bool ready() const { return !texture_ || texture_->ended(); }  // also if loading failed
    Size size() const;                                             // zero for a whole texture that isn't loaded yet
    Rect inked() const;                                            // the part of size() that has pixels
    Rect uv() const;  // where inked() lies on the texture, 0 to 1, from the upper left

    std::optional<Slices> slices;
    bool flipX = false, flipY = false;
    Rect shown{0, 0, 1, 1};        // the part of the picture that is drawn, for bars
    std::optional<float> sweep;    // 0 to 1: draws only what a clock's hand has passed since the top
    Vec2 sweepCentre{0.5f, 0.5f};  // as a part of the size
    bool sweepBack = false;        // the hand goes the other way

    void draw(Renderer&, const Paint&, Size size) const;  // from (0, 0), stretched to the size

private:
    void drawSweep(Renderer&, const Paint&, const Rect& at, const Rect& uv, Size size) const;

    Frame frame_;
    Ref<Texture> texture_;
    std::optional<Rect> part_;
    Priority priority_ = 0;
};

}  // namespace engine
