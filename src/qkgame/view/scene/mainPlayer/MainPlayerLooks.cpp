/*
 * Adds extra parts, title data and effects to the ordinary player figure, and tells the screens
 * about changes in the hero. The two extra parts, Romo and Neikung, are built with the figure and
 * rebuilt when their look changes; MainPlayerSo::update drives them in each frame. The figure may
 * not be drawn at the moment: the change handlers test ro_ for this, while createRomo and
 * createNeikung rely on their callers.
 */
#include "core/managers/AudioEngineManager.h"
#include "core/ui/SharedEffects.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "platform/engine/Action.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/render/ModelResManager.h"
#include "qkgame/view/render/PictureNode.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/render/parts/EffectParts.h"
#include "qkgame/view/render/parts/TitleRo.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/scene/scene_objects/ActorEvents.h"

using RenderObjectConsts::Parts;

// Uses the player's own data, which is newer than the record on the map.
void MainPlayerSo::updateTitleRenderObject() {
    PlayerSo::updateTitleRenderObject();
    TitleRo* title = getTitleRo();
    if (!title) return;
    const PlayerData& me = master().attributes();
    title->updateHpBar(me.hp, me.maxHp);
    if (me.vip > 0) title->updateVipIcon();
    // The title may still bear an old name, so a lost guild is removed explicitly; the same goes
    // for the mate below.
    if (me.guildId != GuildId::None) title->updateGuildName(me.guildName, int(me.guildPosition));
    else title->removeGuildName();
    if (!me.mateName.empty()) title->updateMateName(int(me.mateSex), me.mateName);
    else title->removeMateName();
}

void MainPlayerSo::onLevelChange() {
    // Without a figure the sound is left out too.
    if (!ro_) return;
    if (auto light = ro_->playTempEffect(effects::heroLevelUp)) light->setReservedForRemove(true);
    audioEngineManager().playEffect(Sound::LEVEL_UP);
}

void MainPlayerSo::onHpAdd() { eventBus().dispatch(Event::MainPlayerHpAdd{}); }

void MainPlayerSo::onHpChange() {
    PlayerSo::onHpChange();
    if (getVo().isDead()) eventBus().dispatch(Event::MainPlayerDeadNotice{});
}

void MainPlayerSo::onTitleChange() {
    eventBus().dispatch(Event::BattleUIConvoyIconUpdate{});
    PlayerSo::onTitleChange();
}

void MainPlayerSo::showCamp(bool changed) {
    PlayerSo::showCamp(changed);
    eventBus().dispatch(Event::MainPlayerCampChange{});
}

void MainPlayerSo::showUnion(std::optional<int> oldUnion) {
    // On a battlefield neither the title nor the event follows a change of union.
    if (MapTypeUtil::isOnBattlefield()) return;
    PlayerSo::showUnion(oldUnion);
    int side = getVo().getUnion();
    TitleRo* title = getTitleRo();
    // The effect is for a change from one union to another. An empty oldUnion compares as less
    // than any number, so it doesn't play then.
    if (title && side > BattleConsts::UNION_NIL && oldUnion > BattleConsts::UNION_NIL)
        title->playChangeUnionEffect(side);
    eventBus().dispatch(Event::MainPlayerUnionChange{});
}

void MainPlayerSo::createPlayerParts() {
    PlayerSo::createPlayerParts();
    createRomo();
    createNeikung();
}

void MainPlayerSo::createRomo() {
    const RomoVo* romo = getVo().getRomo();
    // Without a Romo or its configuration, a part from before is removed.
    if (!romo || !romo->getConfig()) return ro_->removeParts(Parts::Romo);
    auto& spirit = ro_->replaceParts<RomoRo>(Parts::Romo, romo->getModelID(), romo->getCycleTime());
    spirit.setOffset({float(romo->getConfig()->x_model), float(romo->getConfig()->y_model)});
}

void MainPlayerSo::createNeikung() {
    // Removed before the test, so that figure 0 leaves nothing of the old part.
    ro_->removeParts(Parts::Neikung);
    int figure = getVo().getNeikungFigure();
    if (figure == 0) return;
    auto& aura = ro_->createPartsWithParent<NeikungRo>(Parts::Neikung, nullptr, figure);
    aura.setOffset(ModelResManager::getOffset(getVo().getBodyModelId()));
    // The part hangs on two nodes, a front and a back one, so it is created without a single
    // parent.
    aura.setParentNodes(ro_->getFrontNode(true), ro_->getBackNode(true));
}

void MainPlayerSo::onRomoFigureChange() {
    if (!ro_) return;
    createRomo();
    // After a mere removal there is no new part for the state to deal with.
    if (ro_->getParts(Parts::Romo)) triggerStateCreateRo();
}

void MainPlayerSo::onNeiKungFigureChange() {
    if (!ro_) return;
    createNeikung();
    if (ro_->getParts(Parts::Neikung)) triggerStateCreateRo();
}

void MainPlayerSo::setOwnPartsVisible(bool visible) {
    if (!ro_) return;
    ro_->setPartVisible(Parts::Neikung, visible);
    ro_->setPartVisible(Parts::Romo, visible);
}

void MainPlayerSo::hideKnifelight() {
    if (auto* light = ro_ ? ro_->getParts<KnifeLightRo>(Parts::KnifeLight) : nullptr) light->stopKnifeLight();
}

// Leaves a copy of the body's current picture behind, which fades.
void MainPlayerSo::doShowGhost(int opacity) {
    engine::Node* layer = ro_ ? ro_->getParent() : nullptr;
    if (!layer) return;
    // If the ordinary body is hidden, the swimming one is copied.
    auto* body = ro_->getParts<AnimationRo>(ro_->isPartVisible(Parts::Body) ? Parts::Body : Parts::SwimBody);
    if (!body || !body->getSpriteFrame()) return;
    const engine::Node& model = *body->getNode();

    auto ghost = make<PictureNode>();
    ghost->show(body->getSpriteFrame());
    ghost->picture.flipX = getDirState().getViewFlipX();
    // The mirroring is already in flipX. A scale of -1.2 becomes 1.2 here, or the picture would be
    // turned twice.
    ghost->setScale(std::abs(model.getScaleX()), model.getScaleY());
    ghost->setOpacity(opacity);
    // The model and the ghost needn't have the same parent, so the position goes through world
    // coordinates.
    ghost->setPosition(layer->convertToNodeSpace(model.parentNode()->convertToWorldSpace(model.getPosition())));
    layer->addNode(ghost);
    ghost->runAction(engine::sequence(engine::delay(StateConsts::GhostDelayTime),
                                      engine::fadeOut(StateConsts::GhostRemainTime), engine::removeSelf()));
}
