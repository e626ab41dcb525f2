#pragma once
// An effect as a member of the display tree, made by EffectManager. It is as large as its pictures once they have come
// in, and anchored in its middle. It takes no touches unless it is told to.
//
// Some effects are drawn in eight directions, from 1 (up) clockwise; the others look the same in all.

#include "core/ui/Sprite.h"

struct EffectRow;
class EffectAnimation;

namespace EffectManager {                        // core/ui/EffectManager.h has the rest
const EffectRow* getEffectConfig(int effectId);  // null, and one report, where there is none
std::string getEffectRes(int effectId);          // its file
}

struct EffectNews {
    Call<void(EffectAnimation&)> onLoaded = {};             // its pictures are there; later than its creation
    Call<void(EffectAnimation&)> resDownLoadCallback = {};  // it has taken its stand-in's place
};

class EffectAnimation : public FrameAnimation {
public:
    EffectAnimation(std::string name, int effectId, int priority, EffectNews news);
    std::string_view uiType() const override;  // "DirectionFrameAnimation" where it has directions

    int effectId() const { return effectId_; }  // the one that shows

    void playAnimation(bool loop = false, Call<void()> onEnd = {}) override;  // in the direction of before
    void playAnimation(int direction, bool loop, Call<void()> onEnd = {});
    void stopAnimation() override;

    void waitFor(int effectId);  // shows that one, played the same way, once its pack has come
    void addLayer(Ref<EffectAnimation> layer, Vec2 offset);  // plays along in front of it

protected:
    void init() override;
    void onClear() override;

private:
    void load();
    void fit();

    int effectId_;
    const int priority_;
    EffectNews news_;
    int direction_ = 3;
    bool loop_ = false;  // of the last play
    Call<void()> onEnd_;
    Ref<EffectAnimation> layer_;
    Vec2 layerOffset_;
    Scope loading_;
};
