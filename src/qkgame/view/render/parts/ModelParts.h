#pragma once
// The parts that a figure is drawn from. `onDownload` is called when the real model has replaced its placeholder.

#include "platform/base/Loop.h"
#include "qkgame/view/render/ModelAnimationRo.h"
#include "qkgame/view/render/SpriteRo.h"

// The body, on land or swimming. An unknown model is replaced by a common one.
class BodyRo : public SplitModelAnimationRo {
public:
    explicit BodyRo(int modelId, Call<void()> onDownload = {});
};

class WeaponRo : public SplitModelAnimationRo {
public:
    explicit WeaponRo(int modelId, Call<void()> onDownload = {});
};

// In front of the body or behind it, depending on the direction. Hidden during actions that the wings would spoil.
class WingRo : public SplitModelAnimationRo {
public:
    explicit WingRo(int modelId, Call<void()> onDownload = {});
    void playAnimation(int action, int dir, Loop repeat, Call<void()> onEnd = {}, bool force = false) override;
    void updateOrder(bool inFront);
    bool getShowWing(int action) const;

private:
    Vec2 shiftFor(int dir) const;
    void place() override;

    Vec2 shift_;  // towards the figure's back, when that is seen from the side
};

// One half of a mount. The rider sits between both halves.
class HorseHalfRo : public SplitModelAnimationRo {
public:
    void playAnimation(int action, int dir, Loop repeat, Call<void()> onEnd = {}, bool force = false) override;
    int getActionName(int action) const;  // what the mount does while its rider does `action`
    void setHeight(float) override {}     // only the rider is raised

protected:
    using SplitModelAnimationRo::SplitModelAnimationRo;
};

class HorseBackRo : public HorseHalfRo {
public:
    explicit HorseBackRo(int modelId, Call<void()> onDownload = {});
};

class HorseFrontRo : public HorseHalfRo {
public:
    explicit HorseFrontRo(int modelId, Call<void()> onDownload = {});
};

// The mount of a standing rider. A separate model for standing riders never turns. Other mounts follow the rider's
// actions.
class HorseStandRo : public ModelAnimationRo {
public:
    explicit HorseStandRo(int modelId, Call<void()> onDownload = {});
    void playAnimation(int action, int dir, Loop repeat, Call<void()> onEnd = {}, bool force = false) override;
    void setPlayDirty() { isPlayed_ = false; }  // the next playAnimation() starts it again
    bool notFlip() const override;
    void setHeight(float) override {}

private:
    bool isPlayed_ = false;
};

// A shadow that moves like the body.
class ShadowBodyRo : public SplitModelAnimationRo {
public:
    explicit ShadowBodyRo(int modelId, Call<void()> onDownload = {});
    void setHeight(float) override {}
};

// A plain round shadow.
class ShadowRo : public SpriteRo {
public:
    ShadowRo();
};
