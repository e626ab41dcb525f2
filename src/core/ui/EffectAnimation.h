#pragma once
// An effect as a node, made by EffectManager. Its anchor is in the middle. Once the pictures are loaded, the node has
// their size. It takes no touches by default. Some effects have eight directions, from 1 (up) clockwise.

#include "core/ui/Sprite.h"
#include "platform/base/Loop.h"

struct EffectRow;
class EffectAnimation;

namespace EffectManager {                        // core/ui/EffectManager.h has the rest
const EffectRow* getEffectConfig(int effectId);  // null, with one warning, if there is no such effect
std::string getEffectRes(int effectId);          // the path of the effect's file
}

struct EffectCallbacks {
    Call<void(EffectAnimation&)> onLoaded = {};  // called when its pictures are loaded, never during its creation
    Call<void(EffectAnimation&)> resDownLoadCallback = {};  // called when the real effect has replaced its placeholder
};

class EffectAnimation : public FrameAnimation {
public:
    EffectAnimation(std::string name, int effectId, int priority, EffectCallbacks callbacks);
    std::string_view uiType() const override;  // "DirectionFrameAnimation" if it has directions

    int effectId() const { return effectId_; }  // the placeholder's id while that is shown

    void playAnimation(Loop loop = Loop::no, Call<void()> onEnd = {}) override;  // keeps the current direction
    void playAnimation(int direction, Loop loop, Call<void()> onEnd = {});
    void stopAnimation() override;

    void waitFor(int effectId);                              // changes to this effect when its pack has arrived
    void addLayer(Ref<EffectAnimation> layer, Vec2 offset);  // plays in front, at the same time

protected:
    void init() override;
    void onClear() override;

private:
    void load();
    void fit();

    int effectId_;
    const int priority_;
    EffectCallbacks callbacks_;
    int direction_ = 3;
    Loop loop_ = Loop::no;
    Call<void()> onEnd_;
    Ref<EffectAnimation> layer_;
    Vec2 layerOffset_;
    Scope loading_;
};
