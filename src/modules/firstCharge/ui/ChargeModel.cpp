/*
 * Adds a gift's item to a window as a looping effect that fades in.
 */
#include "modules/firstCharge/ui/ChargeModel.h"

#include "core/ui/EffectManager.h"
#include "core/ui/Motions.h"
#include "modules/firstCharge/FirstChargeDefine.h"
#include "modules/master/Figures.h"

void showChargeModel(Control& holder, const ChargeAward& award) {
    std::string name = "body" + std::to_string(award.item_resId);
    // The picture's id is in the name, so a redraw finds the same model and leaves it running; an
    // award without an id shows nothing.
    if (award.item_resId <= 0 || holder.getChild(name)) return;
    Ref<EffectAnimation> model = holder.add(EffectManager::createEffectById(name, innerArtFigure(award.item_resId)));
    model->setPosition(holder.centerInner() + Vec2{award.offsetPosX, award.offsetPosY});
    model->setScale(award.scale);
    model->playAnimation(Loop::yes);
    actItemShowWithDelay_FadeTo(*model, 1, FIRST_CHARGE_ACTION_TIME_DELAY, FIRST_CHARGE_ACTION_TIME_FADE_TO);
}
