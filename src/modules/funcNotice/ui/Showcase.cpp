/*
 * Creates a picture or a model, adds it to a holder, centres it and returns it. A picture gets its
 * size at once, a model only when it has loaded.
 */
#include "modules/funcNotice/ui/Showcase.h"

#include "core/ui/EffectManager.h"
#include "core/ui/FitModel.h"

Ref<DisplayObject> Showcase::addPicture(Control& holder, int featureIcon) {
    auto picture =
        holder.add(Image::createWithFile("spriteModel", "ui/icon/feature/" + std::to_string(featureIcon) + ".png"));
    // The shorter side counts, so the square fits either way: a holder of 200 by 100 gives 70 by
    // 70.
    float side = 0.7f * std::min(holder.getContentSize().width, holder.getContentSize().height);
    picture->setContentSize({side, side});
    picture->setAnchorPoint(0.5f, 0.5f);
    picture->moveToCenter();
    return picture;
}

Ref<EffectAnimation> Showcase::addModel(Control& holder, const std::string& name, int effectId, int addedEffectId,
                                        Vec2 addedOffset) {
    constexpr float largest = 1.3f;
    // Holds the holder by reference, so the holder has to exist until the model has loaded.
    EffectCallbacks callbacks{.onLoaded = [&holder](EffectAnimation& model) { fitInto(holder, model, largest); }};
    constexpr int priority = ResourceLoader::PRIORITY_UI;
    // addedOffset matters only if there is a second effect.
    auto model = holder.add(addedEffectId ? EffectManager::createEffectMirrorById(name, effectId, addedEffectId,
                                                                                  addedOffset, priority, callbacks)
                                          : EffectManager::createEffectById(name, effectId, priority, callbacks));
    model->moveToCenter();
    return model;
}
