/*
 * Finds the table row and actions of the model that is drawn, and turns them into shared animation
 * sets. Both set functions first ask the cache by key, and gather files and frame ranges only if
 * it has nothing.
 */
#include "qkgame/view/render/ModelResManager.h"

#include "core/Platform.h"
#include "core/ResourceLoader.h"
#include "platform/formats/ModelActions.h"
#include "qkgame/ResManager.h"
#include "qkgame/define/ActorDefine.h"

namespace ModelResManager {

const FrameRow* getResFrameConfig(int modelId) { return conf::frame().find(ResManager::drawnModel(modelId)); }

Vec2 getOffset(int modelId) {
    const FrameRow* row = getResFrameConfig(modelId);
    return row ? Vec2{row->offsetX, row->offsetY} : Vec2{};
}

// The table holds percent: 80 gives 0.8, while 0 or less counts as 1.
float getScale(const FrameRow& model) { return model.scale > 0 ? float(model.scale) / 100 : 1; }

const FrameAction* findAction(const FrameRow& model, int action) {
    // Actions count from 1, but the list of names from 0.
    if (action < 1 || action > lastAction) return nullptr;
    return model.action(BattleDefine::MODEL_RES_ACTION_NAME[action - 1].first);
}

static zr::DirectionFrames framesOf(const FrameAction& action) {
    zr::DirectionFrames frames;
    for (int direction = 1; direction <= BattleDefine::ROLE_ANIMATION_RES_DIR_AMOUNT; ++direction) {
        // First and last frame stand side by side: direction 2 fills slots 2 and 3.
        frames[std::size_t(direction * 2 - 2)] = action.first(direction);
        frames[std::size_t(direction * 2 - 1)] = action.last(direction);
    }
    return frames;
}

Ref<zr::FrameAnimationSet> getModelSet(const FrameRow& model, ModelHalf half, int priority) {
    int key = modelSetKey(model.id, half);
    // A set that is cached already ignores `priority`.
    if (auto known = animations().getModelDataSet(key)) return known;
    std::vector<zr::ModelAction> actions;
    for (const FrameAction& action : model.frame) {
        actions.push_back({modelActionNumber(action.name), ResManager::actionFiles(model.id, action, half),
                           framesOf(action), action.delay});
    }
    return animations().buildModelDataSetCSprite(key, actions, priority);
}

Ref<zr::FrameAnimationSet> getActionSet(const FrameRow& model, ModelHalf half, int action) {
    const FrameAction* drawn = findAction(model, action);
    if (!drawn) return nullptr;
    // The key is negative, so it can't equal a positive id in the same cache: model 12, front
    // half, action 3 gives -(121 * 100 + 3) = -12103.
    int key = actionKey(modelSetKey(model.id, half), action);
    if (auto known = animations().getDataSetCSprite(key)) return known;
    return animations().getDataSetCSprite(key, ResManager::actionFiles(model.id, *drawn, half), framesOf(*drawn),
                                          drawn->delay, ResourceLoader::PRIORITY_ROLE);
}

}
