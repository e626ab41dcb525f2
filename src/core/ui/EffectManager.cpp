/*
 * Makes effects from rows of the effect table and handles those whose pack isn't there yet.
 * createEffectById() starts with the id from getReplaceId(), and the effect then waits for
 * Event::ExtReady, which notifyPackArrived() sends. With config().IsExt off, nothing is replaced
 * or waited for.
 */
#include "core/ui/EffectManager.h"

#include "config/EffectRow.h"
#include "core/Config.h"
#include "core/Kept.h"
#include "core/Platform.h"
#include "core/managers/ExtPacks.h"
#include "core/managers/TextureCache.h"

ExtPacks& extPacks() { return kept<ExtPacks>(); }

void notifyPackArrived(const std::string& ext) {
    // Must come before the dispatch: waiting effects ask animations() for their data while the
    // event is handled.
    animations().removeMissing();
    eventBus().dispatch(Event::ExtReady{ext});
}

namespace EffectManager {

static Ref<EffectAnimation> created(std::string name, int effectId, int priority, EffectCallbacks callbacks) {
    require(!name.empty(), "nodeName is nil!");
    require(effectId > 0, "effectId must > 0");
    return create<EffectAnimation>(std::move(name), effectId, priority, std::move(callbacks));
}

Ref<EffectAnimation> createEffectById(std::string name, int effectId, int priority, EffectCallbacks callbacks) {
    auto effect = created(std::move(name), getReplaceId(effectId), priority, std::move(callbacks));
    const EffectRow* row = getEffectConfig(effectId);
    // Also without a replaceId: the effect then waits under its own id.
    if (config().IsExt && row && isExtMissing(*row)) effect->waitFor(effectId);
    return effect;
}

Ref<EffectAnimation> createEffectMirrorById(std::string name, int effectId, int addEffectId, Vec2 addOffset,
                                            int priority, EffectCallbacks callbacks) {
    auto effect = created(std::move(name), effectId, priority, std::move(callbacks));
    // The added effect gets no callbacks, so they report on the first one only.
    effect->addLayer(created("added", addEffectId, priority, {}), addOffset);
    return effect;
}

int getReplaceId(int effectId) {
    if (!config().IsExt) return effectId;
    const EffectRow* row = getEffectConfig(effectId);
    return row && row->replaceId != 0 && isExtMissing(*row) ? row->replaceId : effectId;
}

double getEffectDuration(int effectId) {
    const EffectRow* row = getEffectConfig(effectId);
    // The last picture appears after one delay fewer than there are pictures: 10 at 0.1 seconds
    // give 0.9.
    return row && row->totalFrame > 0 ? (row->totalFrame - 1) * double(row->delay) : 0;
}

void loadEffectRes(int effectId, Call<void()> onLoaded, bool sync) {
    std::string path = getEffectRes(effectId);
    if (sync) {
        textureCache().addGTextureSync(path);
        onLoaded();
    } else {
        auto loaded = [onLoaded](engine::Texture&) { onLoaded(); };
        textureCache().addGTextureAsync(path, loaded, ResourceLoader::PRIORITY_EFFECT);
    }
}

bool isEffectResHasLoad(int effectId) { return textureCache().getTexture(getEffectRes(effectId)); }

}
