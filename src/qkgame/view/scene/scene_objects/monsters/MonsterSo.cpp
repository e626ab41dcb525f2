/*
 * Gives a monster its picture and keeps that picture in step with its record. init() connects the
 * record's changes to handlers, which update the title, the name's colour and the hit point bar if
 * those exist. The picture may come and go in between, so the title is looked up each time instead
 * of being stored. The boss halo is held apart from the other parts and needs its own creation,
 * update and destruction. Touches choose the target and may start an attack.
 */
#include "qkgame/view/scene/scene_objects/monsters/MonsterSo.h"

#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "core/utils/Lang.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/MainUIEvents.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/control/SceneController.h"
#include "qkgame/control/TargetController.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/AttackRules.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/Sides.h"
#include "qkgame/model/vo/MonsterVo.h"
#include "qkgame/view/render/ModelResManager.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/render/parts/BubbleRo.h"
#include "qkgame/view/render/parts/BuffRo.h"
#include "qkgame/view/render/parts/HpBarRo.h"
#include "qkgame/view/render/parts/ModelParts.h"
#include "qkgame/view/render/parts/TitleRo.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/scene_objects/FigureParts.h"

using RenderObjectConsts::Parts;

MonsterSo::MonsterSo(Ref<MonsterVo> vo) : ActorSo(vo) {}

MonsterVo& MonsterSo::getVo() const { return static_cast<MonsterVo&>(*vo_); }

bool MonsterSo::isBossType() const { return getVo().isBoss(); }

void MonsterSo::init() {
    using namespace ObjectConsts::Events;
    ActorSo::init();
    // A robot does not take its direction from the record here.
    if (!isRobot()) setDirState(getVo().getInitDir());

    MonsterVo& record = getVo();
    record.listen<HpChange>(scope(), this, &MonsterSo::onHpChange);
    record.listen<ConfigChange>(scope(), this, &MonsterSo::updateName);
    record.listen<CampChange>(scope(), this, &MonsterSo::onCampChange);
    record.listen<UnionChange>(scope(), this, &MonsterSo::onUnionChange);
    record.listen(scope(), this, &MonsterSo::onAddBuff);
    record.listen(scope(), this, &MonsterSo::onRemoveBuff);
    // The region state follows both changes of state and the end of a jump.
    getStates().listen<StateEvent::StateChanged>(scope(), &getRegionState(), &MapRegionState::onChangeState);
    getStates().listen<StateEvent::JumpComplete>(scope(), &getRegionState(), &MapRegionState::onJumpCompleteHandler);
}

void MonsterSo::update(double seconds) {
    ActorSo::update(seconds);
    if (bossEffect_) pulseHalo();
}

// ---- being seen

void MonsterSo::createRenderObject(engine::Node& layer, engine::Node*, engine::Node*) {
    // A second call while the picture exists would otherwise build its parts again.
    if (ro_) return;
    ActorSo::createRenderObject(layer);
    createBody();
    if (getVo().isShowShadow()) ro_->createParts<ShadowRo>(Parts::Shadow);
    ro_->setOffsetScale(getVo().getBodyScale());
    triggerStateCreateRo();
    // One title holds both name and bar, so either flag is enough to create it. updateName() and
    // updateHpBar() then check their own flag, and the unwanted half stays unset.
    if (getVo().isShowHp() || getVo().isShowName()) createTitleRenderObject();
    if (getVo().isBoss()) createHalo(layer);
    createBuffRenderObject();
    setNeedFadeIn(getVo().getNeedFadeIn());
    FigureParts::showDebugShapes(*this);
}

void MonsterSo::destroyRenderObject() {
    // The halo hangs on the picture's back node, so it goes before the picture. The exchange
    // empties the field first, so update() finds no halo to pulse.
    if (bossEffect_) std::exchange(bossEffect_, nullptr)->destroy();
    ActorSo::destroyRenderObject();
}

void MonsterSo::createBody() {
    BodyRo& body = FigureParts::putBody(*ro_, getVo().getAutoModelId());
    // The offset grows with the body: (0, 40) at a scale of 2 becomes (0, 80).
    body.setOffset(body.getOffset() * getVo().getBodyScale());  // a large one keeps its feet on the ground
    // The touch area may have to be measured from the standing frames, so it waits until they are
    // loaded.
    body.addLoadedCallback([this] { updateCheckRect(); }, StateConsts::Actions::Stand);
}

void MonsterSo::updateCheckRect() {
    const BodyRo& body = *ro_->getParts<BodyRo>(Parts::Body);
    const FrameRow* model = ModelResManager::getResFrameConfig(body.getModelId());
    // A configured box is used as it is; the body scale is applied just to the box measured from
    // the standing action.
    if (model && model->boundingbox) return ro_->setCheckRect(FigureParts::centred(*model->boundingbox));
    ro_->setCheckRect(FigureParts::boxOfAction(body, StateConsts::Actions::Stand, getVo().getBodyScale()));
}

Rect MonsterSo::getLocalBoundingBox() const { return ro_ ? ro_->getCheckRect() : ActorSo::getLocalBoundingBox(); }

void MonsterSo::createHalo(engine::Node& layer) {
    // The back node gets its parent before the halo is attached to it.
    ro_->setBackParent(&layer);
    bossEffect_ = make<EffectAnimationRo>(BattleConsts::BOSS_HALO_EFFECT_ID);
    bossEffect_->setParent(ro_->getBackNode());
    bossEffect_->playAnimation(1, Loop::yes);
    // Both values start anew because the picture, and the halo with it, can be destroyed and
    // created again.
    haloScale_ = 1;
    haloGrows_ = true;
}

void MonsterSo::pulseHalo() {
    constexpr float smallest = 0.98f, largest = 1.02f, step = 0.001f;
    // The scale moves by 0.001 per update, not per second. From 1 it takes about 20 updates to
    // pass 1.02, then about 40 to fall below 0.98, where it turns again. The direction changes on
    // the update after a limit is crossed, so the scale overshoots slightly.
    if (haloScale_ < smallest) haloGrows_ = true;
    if (haloScale_ > largest) haloGrows_ = false;
    haloScale_ += haloGrows_ ? step : -step;
    bossEffect_->setScale(haloScale_);
}

// ---- its name and its hit points

TitleRo* MonsterSo::getTitleRo() const { return ro_ ? ro_->getParts<TitleRo>(Parts::Title) : nullptr; }

void MonsterSo::createTitleRenderObject() {
    TitlePlaces places{.name = {0, getVo().getNameY()}, .configId = getVo().getConfigID()};
    // The title must be in place first, as both calls below return at once without one.
    ro_->createParts<TitleRo>(Parts::Title, BattleConsts::OBJ_TYPE_MONSTER, places);
    updateName();
    updateHpBar(false);
}

void MonsterSo::updateName() {
    TitleRo* title = getTitleRo();
    if (!title || !getVo().isShowName()) return;
    title->updateName(getVo().getName());
    updateNameColor();
}

void MonsterSo::updateNameColor() {
    // If the sides give no colour, the usual colour of a monster's name is used.
    if (TitleRo* title = getTitleRo())
        title->updateCampColor(Sides::nameColor(getVo()).value_or(BattleConsts::MONSTER_NAME_COLOR));
}

void MonsterSo::updateHpBar(bool byUnion) {
    TitleRo* title = getTitleRo();
    if (!title || !getVo().isShowHp()) return;
    const PlayerData& me = master().attributes();
    // Having no camp does not count as sharing one: if monster and player both have CAMP_NIL, the
    // bar is red.
    bool sharesCamp = getVo().getCamp() > BattleConsts::CAMP_NIL && getVo().getCamp() == me.camp;
    // Judged by union, a monster of union 7 is blue for a player of union 7 and red for one of
    // union 8, whatever their camps.
    bool isHostile = byUnion ? getVo().getUnion() != me.unionId : !sharesCamp;
    title->updateHpBar(getVo().getHp(), getVo().getMaxHp(),
                       isHostile ? BattleConsts::HP_BAR_IMG_RED : BattleConsts::HP_BAR_IMG_BLUE);
}

void MonsterSo::onCampChange() {
    updateNameColor();
    updateHpBar(false);
}

void MonsterSo::onUnionChange() {
    // Without a union the camp decides. A comparison by union would show such a monster as
    // friendly to a player who has none either.
    if (getVo().getUnion() == BattleConsts::UNION_NIL) return updateHpBar(false);
    updateNameColor();
    updateHpBar(true);
}

void MonsterSo::onHpChange() {
    TitleRo* title = getTitleRo();
    // No bar image is passed, so a change of hit points does not judge the sides again.
    if (title && title->getHpBar()) title->updateHpBar(getVo().getHp(), getVo().getMaxHp());
    // Death is reported even without a title, and last, because the record then leaves the map.
    if (getVo().isDead()) sceneModel().dieMonster(getVo().getMonID());
}

// ---- touches, speech and water

void MonsterSo::onTouch(const TouchRecord& touch) {
    if (!ro_) return;
    if (touch.etype == TouchPhase::began) {
        touchLight_.turnOn(StateConsts::TouchEffectTime);
        AttackRules::sayIfForOtherSex(getVo());
    } else {
        touchLight_.turnOff();
        if (TargetController::mayAttackOrSay(*this)) {
            // The target is set before the attack. During auto battle a tap changes the target and
            // leaves the attacking to that mode.
            SceneController::setMainPlayerTargetId(getObjId());
            if (!OnHookController::getIsAutoBattle()) SceneController::playerClickAttack(getObjId());
        }
    }
    // Sent for each phase of a touch, even if the monster may not be attacked.
    eventBus().dispatch(Event::SwitchToSkillLayer{});
}

void MonsterSo::say(int textId) {
    if (!ro_ || isRobot()) return;
    BubbleRo* bubble = ro_->getParts<BubbleRo>(Parts::Bubble);
    // An existing bubble is used again, so a new sentence replaces the old one.
    if (!bubble) bubble = &ro_->createParts<BubbleRo>(Parts::Bubble);
    bubble->setVisible(true);
    // A title needs more room: with a name height of 120 the bubble sits at 190 above a title and
    // at 130 without one.
    bubble->setOffset({0, getVo().getNameY() + (getTitleRo() ? 70 : 10)});
    bubble->updateContent(lang(textId));
}

bool MonsterSo::checkFallIntoSwimShoalAreaEffect() const {
    return sceneModel().isSwimGrid(getPosition()) || sceneModel().isShoalGrid(getPosition());
}

void MonsterSo::showFallIntoSwimShoalAreaEffect() {
    if (checkFallIntoSwimShoalAreaEffect())
        sceneView()->showSceneEffectAnimation(BattleConsts::SHOAL_MOVE_EFFECT_ID, getPosition());
}
