/*
 * Puts a boss's standing figure and its awards into a card. The figure is a large looping film if
 * the tables have one for the model, and otherwise the model's usual frame animation.
 */
#include "modules/battleScene/boss/BossCards.h"

#include "config/AwardRow.h"
#include "config/EffectRow.h"
#include "config/FrameRow.h"
#include "core/ui/Effects.h"
#include "modules/item/ui/ItemGrid.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/view/ModelFrameAnimation.h"
#include "qkgame/view/render/ModelResManager.h"

// Some models have a larger animation for windows.
static bool showLargeFilm(Control& holder, int modelId, float scale, Vec2 feet) {
    // The film's effect id is the model id plus 90000: model 1234 has film 91234.
    constexpr int filmOffset = 90000;
    constexpr float filmScale = 2;
    const FrameRow* row = conf::frame().find(modelId);
    if (!row || !conf::effect().find(filmOffset + modelId)) return false;
    Ref<EffectAnimation> film = createEffect(holder, filmOffset + modelId, "film", Loop::yes);
    // Dividing by 2 makes up for the film's larger size: scale 1 and a model scale of 0.8 give
    // 0.4.
    film->setScale(scale * ModelResManager::getScale(*row) / filmScale);
    film->setPosition(feet);
    return true;
}

void showBossModel(Control& holder, int modelId, float scale, Vec2 offset) {
    using namespace BattleDefine;
    // Either way of showing adds a child, so without this the previous boss would stay behind the
    // new one.
    holder.removeAllChildren();
    if (showLargeFilm(holder, modelId, scale, holder.bottomInner() + offset)) return;
    auto model = create<ModelFrameAnimation>("BossAnimation", modelId);
    model->setScale(scale);
    // The model's own offset grows with the scale, while the caller's offset is added as it is.
    model->setPosition(holder.bottomInner() + ModelResManager::getOffset(modelId) * scale + offset);
    model->playAnimation(MODEL_RES_ACTION_STAND, DIRECTION_RIGHT_DOWN, Loop::yes);
    holder.addChild(model);
}

void showBossAwards(Control& card, int awardId) { showIn(cellsOf(card, "award"), conf::awardsOf(awardId)); }
