#pragma once
// The base of models and effects: a sprite that plays frame animations.

#include "platform/zr/FrameAnimationSprite.h"
#include "qkgame/view/render/AnimationRoReleaseUtil.h"
#include "qkgame/view/render/BaseRo.h"

class AnimationRo : public BaseRo {
public:
    void stopAnimation() { sprite().stopAnimation(); }
    void pauseAction() { sprite().pauseAnimation(); }
    void resumeAction() { sprite().resumeAnimation(); }
    // How long each animation lasts from now on; 0: as long as the pictures say.
    void setTotalTime(float seconds) { sprite().setDuration(seconds); }

    void setEffect(int effect = 0);  // a Shader::EffectType
    void highlight(float seconds);
    bool isFlipX() const { return sprite().isFlipX(); }

    zr::FrameAnimationData* getCurrentAnimationData() const;                            // null until it is loaded
    const engine::Frame& getSpriteFrame() const { return sprite().picture().frame(); }  // what shows now; may be empty
    zr::FrameAnimationSprite& sprite() const { return static_cast<zr::FrameAnimationSprite&>(*getNode()); }

protected:
    AnimationRo() : BaseRo(make<zr::FrameAnimationSprite>()) {}
    // Calls `run` once the missing pack is downloaded; never if the pack is there already.
    void whenPackArrives(const std::string& ext, Call<void()> run);
    void onClear() override;

    Ref<AnimationRoReleaseUtil::Use> use_;

private:
    Ref<engine::Action> highlightEnds_;
};
