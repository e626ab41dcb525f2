/*
 * Adds timed highlights, access to loaded animation data and a reaction to downloaded packs to a
 * sprite, and gives up its claim on the pictures when cleared.
 */
#include "qkgame/view/render/AnimationRo.h"

#include "core/base/DisplayObject.h"
#include "core/base/Shader.h"
#include "core/managers/ExtPacks.h"
#include "qkgame/ResManager.h"

void AnimationRo::setEffect(int effect) { sprite().setEffect(engine::Effect(effect)); }

void AnimationRo::highlight(float seconds) {
    if (sprite().dead()) return;
    setEffect(Shader::SHADER_EFFECT_TYPE_HIGHLIGHT);
    // Otherwise the end of an earlier highlight would cut the new one short.
    sprite().stopAction(highlightEnds_);
    highlightEnds_ = performWithDelay(sprite(), [this] { setEffect(); }, seconds);
}

zr::FrameAnimationData* AnimationRo::getCurrentAnimationData() const {
    zr::FrameAnimationData* data = sprite().getFrameAnimationData().get();
    return data && data->getLoader()->getLoadStatus() == zr::LoadState::loaded ? data : nullptr;
}

void AnimationRo::whenPackArrives(const std::string& ext, Call<void()> run) {
    if (!ResManager::checkIsUseReplaceRes(ext)) return;
    eventBus().listen<Event::ExtReady>(scope_, [ext, run](const Event::ExtReady& ready) mutable {
        // Moves the callback out before running it, so that what it captured is freed afterwards.
        if (ready.ext == ext) std::exchange(run, {})();
    });
}

void AnimationRo::onClear() {
    // Lets the release countdown start now, even if someone still holds this object.
    use_ = nullptr;
    BaseRo::onClear();
}
