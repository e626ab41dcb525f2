/*
 * Puts one model into a control and tells the owner when it is ready to be shown. The news passes
 * two waits: first for the model's set and a short delay, then for the animation that is playing
 * by that time. When the real model replaces a placeholder, both waits run again.
 */
#include "qkgame/view/ModelFrameAnimation.h"

#include "core/Platform.h"
#include "core/ResourceLoader.h"
#include "qkgame/view/render/ModelResManager.h"

static constexpr double callbackDelay = 0.03;  // seconds: by then the caller has placed the model

ModelFrameAnimation::ModelFrameAnimation(std::string name, int modelId, ModelHalf half, ModelCallbacks callbacks)
    : modelId_(modelId), half_(half), callbacks_(std::move(callbacks)) {
    setName(std::move(name));
    touchEnabled = false;
}

void ModelFrameAnimation::init() {
    Control::init();
    tellWhenLoaded();
    model_ = make<ModelAnimationRo>(modelId_, half_, [this] {
        tellWhenLoaded();
        callbacks_.resDownLoadCallback();
    });
    model_->setParent(this);
}

void ModelFrameAnimation::onClear() {
    // There is no model yet if the control is cleared before init().
    if (model_) model_->destroy();
    callbacks_ = {};
    Control::onClear();
}

void ModelFrameAnimation::tellWhenLoaded() {
    const FrameRow* row = ModelResManager::getResFrameConfig(modelId_);
    // Without a row in the table onLoaded is not called.
    if (!row) return;
    ModelResManager::getModelSet(*row, half_, ResourceLoader::PRIORITY_UI)->addLoadedCallback(lifetime(), [this] {
        // The delay lets a set that is already loaded report only after the caller's own code has
        // run.
        if (callbacks_.onLoaded) timers().after(lifetime(), callbackDelay, [this] { tellWhenItCanPlay(); });
    });
}

// The model may play another action by now than the one that was loaded first.
void ModelFrameAnimation::tellWhenItCanPlay() {
    const auto& played = model_->sprite().getFrameAnimationData();
    // Nothing has been played yet, so there is nothing more to wait for.
    if (!played) return callbacks_.onLoaded(*this);
    played->getLoader()->addLoadedCallback(lifetime(), [this] { callbacks_.onLoaded(*this); });
}

void ModelFrameAnimation::playAnimation(int action, int dir, Loop repeat, Call<void()> onEnd, bool force) {
    // The scale belongs to the model that is shown now, whose id may differ from modelId_.
    const FrameRow* row = conf::frame().find(model_->getModelId());
    model_->setScale(row ? ModelResManager::getScale(*row) : 1);
    model_->playAnimation(action, dir, repeat, std::move(onEnd), force);
}

void ModelFrameAnimation::shader(const std::string& program, Shader::Values values) {
    Shader::setShader(model_->sprite(), program, std::move(values));
}
