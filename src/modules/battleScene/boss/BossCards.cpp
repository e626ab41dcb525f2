#include "modules/battleScene/boss/BossCards.h"

#include "config/AwardRow.h"
#include "modules/item/ui/ItemGrid.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/view/ModelFrameAnimation.h"
#include "qkgame/view/render/ModelResManager.h"

void showBossModel(Control& holder, int modelId, float scale, Vec2 offset) {
    using namespace BattleDefine;
    holder.removeAllChildren();
    auto model = create<ModelFrameAnimation>("BossAnimation", modelId);
    model->setScale(scale);
    model->setPosition(holder.bottomInner() + ModelResManager::getOffset(modelId) * scale + offset);
    model->playAnimation(MODEL_RES_ACTION_STAND, DIRECTION_RIGHT_DOWN, true);
    holder.addChild(model);
}

void showBossAwards(Control& card, int awardId) { showIn(cellsOf(card, "award"), conf::awardsOf(awardId)); }
