#pragma once
// The parts that a figure is drawn from. All are made from a model's id, and from what is to be called when that model
// has taken the place of one that stood in for it.

#include "qkgame/view/render/ModelAnimationRo.h"
#include "qkgame/view/render/SpriteRo.h"

// Also the body that swims. Somebody whose model nobody knows gets a common one.
class BodyRo : public SplitModelAnimationRo {
public:
    explicit BodyRo(int modelId, Call<void()> onDownload = {});
};

class WeaponRo : public SplitModelAnimationRo {
public:
    explicit WeaponRo(int modelId, Call<void()> onDownload = {});
};

// Lies before or behind the body as he turns, and hides itself in the actions that it would spoil.
class WingRo : public SplitModelAnimationRo {
public:
    explicit WingRo(int modelId, Call<void()> onDownload = {});
    void playAnimation(int action, int dir, bool repeat, Call<void()> onEnd = {}, bool force = false) override;
    void updateOrder(bool inFront);
    bool getShowWing(int action) const;

private:
    Vec2 shiftFor(int dir) const;
    void place() override;

    Vec2 shift_;  // towards his back, when he is seen from the side
};

// The rider sits between the two halves of his mount, which stay on the ground when he is lifted.
class HorseHalfRo : public SplitModelAnimationRo {
public:
    void playAnimation(int action, int dir, bool repeat, Call<void()> onEnd = {}, bool force = false) override;
    int getActionName(int action) const;  // what the mount does while its rider does this
    void setHeight(float) override {}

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

// What he stands on. One with a model of its own is started once and never turns; his riding mount does all he does.
class HorseStandRo : public ModelAnimationRo {
public:
    explicit HorseStandRo(int modelId, Call<void()> onDownload = {});
    void playAnimation(int action, int dir, bool repeat, Call<void()> onEnd = {}, bool force = false) override;
    void setPlayDirty() { isPlayed_ = false; }  // the next play starts it again
    bool notFlip() const override;
    void setHeight(float) override {}

private:
    bool isPlayed_ = false;
};

// The shadow that moves as the body does.
class ShadowBodyRo : public SplitModelAnimationRo {
public:
    explicit ShadowBodyRo(int modelId, Call<void()> onDownload = {});
    void setHeight(float) override {}
};

// The plain round one.
class ShadowRo : public SpriteRo {
public:
    ShadowRo();
};
