#pragma once
// A model of the table "frame" in a window: a boss in a lobby, a monster's card, a fighter of a staged duel.
//     auto boss = create<ModelFrameAnimation>("boss", monster.cid);
//     panel.addChild(boss);
//     boss->playAnimation(MODEL_RES_ACTION_STAND, DIRECTION_RIGHT_DOWN, Loop::yes);
// Its position is the middle of its pictures; ModelResManager::getOffset() says how far above the feet that is.

#include "core/base/Control.h"
#include "platform/base/Loop.h"
#include "qkgame/view/render/ModelAnimationRo.h"

class ModelFrameAnimation;

struct ModelCallbacks {
    // Called when the model's files are loaded, but never before the caller has placed the model.
    Call<void(ModelFrameAnimation&)> onLoaded = {};
    Call<void()> resDownLoadCallback = {};  // the real model has replaced its placeholder; onLoaded follows once more
};

class ModelFrameAnimation : public Control {
public:
    ModelFrameAnimation(std::string name, int modelId, ModelHalf half = ModelHalf::back, ModelCallbacks callbacks = {});
    std::string_view uiType() const override { return "ModelFrameAnimation"; }

    // Plays an action in one of eight directions. An animation that already plays goes on, unless `force` starts it
    // again.
    void playAnimation(int action, int dir, Loop repeat, Call<void()> onEnd = {}, bool force = false);
    bool isFlipX() const { return model_->isFlipX(); }

    void setEffect(int effect = Shader::SHADER_EFFECT_TYPE_NONE) override { model_->setEffect(effect); }
    void shader(const std::string& program, Shader::Values values = {}) override;
    using Control::shader;
    ModelRo& model() const { return *model_; }

protected:
    void init() override;
    void onClear() override;

private:
    void tellWhenLoaded();
    void tellWhenItCanPlay();

    const int modelId_;
    const ModelHalf half_;
    ModelCallbacks callbacks_;
    Ref<ModelRo> model_;
};
