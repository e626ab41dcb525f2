/*
 * Ties a player's record, his states and his drawn figure together. init() prepares the states and
 * then registers the listeners that bring changes of the record, region and settings to the
 * handlers. The render object may come and go while the states keep running, so handlers have to
 * expect ro_ to be null. createRenderObject() first needs a draw ticket, then builds the title and
 * the escort, and adds the figure only if it isn't masked. isShieldPlayer_ tells whether the drawn
 * figure is masked at present.
 */
#include "qkgame/view/scene/scene_objects/PlayerSo.h"

#include "modules/master/PlayerDataUpdate.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/control/SceneController.h"
#include "qkgame/control/TargetController.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/OtherPlayers.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/render/parts/TitleRo.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerStateUtil.h"
#include "qkgame/view/scene/scene_objects/ActorEvents.h"
#include "qkgame/view/scene/states/action/Skill2RushState.h"

using RenderObjectConsts::Parts;

PlayerSo::PlayerSo(Ref<PlayerVo> vo) : ActorSo(vo) {}

// The constructor accepts only a PlayerVo, so the cast holds as long as nothing puts another kind
// of record into vo_.
PlayerVo& PlayerSo::getVo() const { return static_cast<PlayerVo&>(*vo_); }

void PlayerSo::init() {
    ActorSo::init();
    getStates().addState(StateConsts::States::Skill2Rush, make<Skill2RushState>(*this));
    // The first mount state is entered before registerEvents() adds the region's listeners, so
    // they don't hear of it.
    initMountStates();
    registerEvents();
}

void PlayerSo::registerEvents() {
    using namespace ObjectConsts::Events;
    PlayerVo& record = getVo();
    record.listen<HpChange>(scope(), this, &PlayerSo::onHpChange);
    record.listen<HpAdd>(scope(), this, &PlayerSo::onHpAdd);
    record.listen(scope(), this, &PlayerSo::onAddBuff);
    record.listen(scope(), this, &PlayerSo::onRemoveBuff);
    record.listen<LevelChange>(scope(), this, &PlayerSo::onLevelChange);

    // Here the camp has really changed, which the title is told by true. onCampChange() passes
    // false when the icon is merely drawn again.
    record.listen<CampChange>(scope(), [this](const CampChange&) { showCamp(true); });
    record.listen<UnionChange>(scope(), [this](const UnionChange& change) { showUnion(change.oldUnion); });
    record.listen<TitleChange>(scope(), this, &PlayerSo::onTitleChange);
    record.listen<NameChange>(scope(), this, &PlayerSo::onNameChange);
    record.listen<EvilChange>(scope(), this, &PlayerSo::onPkModelChangeHandler);
    record.listen<GuildInfoChange>(scope(), this, &PlayerSo::onGuildInfoChange);
    record.listen<MateNameChange>(scope(), this, &PlayerSo::onMateNameChange);

    record.listen<DressIDChange>(scope(), this, &PlayerSo::onDressIDChange);
    record.listen<FigureChange>(scope(), this, &PlayerSo::onFigureChange);
    record.listen<WingChange>(scope(), this, &PlayerSo::onWingChange);
    record.listen<ArmsChange>(scope(), this, &PlayerSo::onArmsChange);
    record.listen<RideChange>(scope(), this, &PlayerSo::onRideChange);
    record.listen<IsRideChange>(scope(), this, &PlayerSo::onIsRideChange);
    record.listen<NeiKungFigureChange>(scope(), this, &PlayerSo::onNeiKungFigureChange);
    record.listen<RomoFigureChange>(scope(), this, &PlayerSo::onRomoFigureChange);

    record.listen<PetNameChange>(scope(), this, &PlayerSo::onPetNameChange);
    record.listen<PetBodyChange>(scope(), this, &PlayerSo::onPetBodyChange);
    record.listen<PetWeaponChange>(scope(), this, &PlayerSo::onPetWeaponChange);
    record.listen<ExtKungChange>(scope(), this, &PlayerSo::onExtKungChange);
    record.listen<ConvoyLevelChange>(scope(), this, &PlayerSo::onConvoyLevelChange);

    // The traffic goes both ways: the region hears of mount changes, state changes and jumps, and
    // reports swimming and safe areas back. The pointer is taken once, so the region object must
    // stay the same while these listeners exist.
    MapRegionState* region = &getRegionState();
    mountStates_.listen(scope(), region, &MapRegionState::onChangeMountState);
    mountStates_.listen(scope(), region, &MapRegionState::onChangeMountStateComp);
    getStates().listen<StateEvent::StateChanged>(scope(), region, &MapRegionState::onChangeState);
    getStates().listen<StateEvent::JumpComplete>(scope(), region, &MapRegionState::onJumpCompleteHandler);
    getStates().listen(scope(), region, &MapRegionState::onJumpStartHandler);
    region->listen<MapRegionState::EnterSwim>(scope(), this, &PlayerSo::onEnterSwim);
    region->listen<MapRegionState::LeaveSwim>(scope(), this, &PlayerSo::onLeaveSwim);
    region->listen<MapRegionState::SafeRegion>(scope(), this, &PlayerSo::onSafeRegion);

    eventBus().listen<Event::PK_MODEL_CHANGE>(scope(), this, &PlayerSo::onPkModelChangeHandler);
    eventBus().listen<Event::SettingsUpdate>(scope(), this, &PlayerSo::onSettingChange);
}

void PlayerSo::onClear() {
    ActorSo::onClear();
    mountStates_.destroy();
}

void PlayerSo::update(double seconds) {
    ActorSo::update(seconds);
    mountStates_.update(seconds);
    // Asked after the mount states have moved on, so a change that ended in this very update lets
    // the waiting one start at once. onIsRideChange() clears the flag itself.
    if (rideChangeWaits_ && !getRideIsChanging()) onIsRideChange();
    updateCompanions(seconds);
}

// ---- being seen

void PlayerSo::createRenderObject(engine::Node& layer, engine::Node* frontLayer, engine::Node* backLayer) {
    if (ro_) return;
    // The number of drawn players is limited. Without a ticket ro_ stays null, and a later call
    // may try again.
    if (!takeTicket(ticket_, drawLimits().CUR_PLAYER_NUM, drawLimits().MAX_PLAYER_NUM)) return;
    ActorSo::createRenderObject(layer, frontLayer, backLayer);
    if (frontLayer) ro_->setFrontParent(frontLayer);
    if (backLayer) ro_->setBackParent(backLayer);

    ro_->createParts<TitleRo>(Parts::Title, BattleConsts::OBJ_TYPE_HERO);
    updateTitleRenderObject();
    // The beauty comes before the test for masking, because a masked player keeps her.
    onConvoyLevelChange();

    isShieldPlayer_ = isFigureMasked();
    // Nothing has been built yet, so for a masked player this call serves to put the round shadow
    // on.
    if (isShieldPlayer_) return destroyPlayerParts();
    createPlayerParts();
    // Comes last, since the states can only pose parts that are already there.
    triggerStateCreateRo();
}

// Stores the result in the member either way; an empty ticket means that the request was refused.
bool PlayerSo::takeTicket(DrawTicket& ticket, int& taken, int limit) {
    ticket = DrawTicket::take(taken, limit);
    return bool(ticket);
}

void PlayerSo::destroyRenderObject() {
    destroyPetRenderObject();
    destroyBeautyRenderObject();
    destroyExtKungRenderObject();
    ticket_ = {};
    // Both flags describe parts that go away with the render object, so the next one must start
    // without them.
    isShieldPlayer_ = isEnterSwim_ = false;
    ActorSo::destroyRenderObject();
}

// Lets both machines act on new parts: the action state poses them and the mount state places
// them. There has to be a current mount state, so init() must have run before.
void PlayerSo::triggerStateCreateRo() {
    // An attack can't go on with new parts: the end of its animation would never be reported.
    if (isAttackState()) doForceIdle();
    // Asked again in case the actor is still attacking after doForceIdle().
    if (isAttackState()) doIdle();
    ActorSo::triggerStateCreateRo();
    getCurMountState()->onCreateRo();
    // Comes after both states, which might otherwise leave a dead player's hidden parts visible.
    refreshDiedPartsVisible();
}

// ---- the settings may hide other players' titles and figures

bool PlayerSo::isFigureMasked() const { return areOthersHidden(); }

// Any change of settings leads here, so checkPlayerVisible() first compares and leaves the figure
// alone if its masking is the same as before.
void PlayerSo::onSettingChange() {
    if (!ro_) return;
    onTitleChange();
    checkPlayerVisible();
}

void PlayerSo::checkPlayerVisible() {
    // The flag holds what is drawn and isFigureMasked() what is wanted. Parts are rebuilt only
    // when the two differ.
    if (isShieldPlayer_ == isFigureMasked()) return;
    isShieldPlayer_ = !isShieldPlayer_;
    if (isShieldPlayer_) return destroyPlayerParts();
    createPlayerParts();
    triggerStateCreateRo();
}

// ---- events

void PlayerSo::onAddBuff(const ObjectConsts::Events::AddBuff& added) {
    ActorSo::onAddBuff(added);  // may also stun a hidden player
    // createRenderObject() sets this flag with ro_ in place and destroyRenderObject() clears it,
    // so ro_ isn't tested here.
    if (isShieldPlayer_) ro_->removeParts(Parts::Buff);
}

// Only the bar depends on the title; a player who isn't drawn dies all the same. No picture is
// passed, since the bar's colour is chosen in updateHpBar().
void PlayerSo::onHpChange() {
    if (TitleRo* title = getTitleRo()) title->updateHpBar(getVo().getHp(), getVo().getMaxHp());
    if (getVo().isDead()) doDied();
}

void PlayerSo::onTouch(const TouchRecord& touch) {
    if (!ro_) return;
    // The first contact only lights the player up. Choosing him as a target waits for a later
    // phase of the touch.
    if (touch.etype == TouchPhase::began) return touchLight_.turnOn(StateConsts::TouchEffectTime);
    touchLight_.turnOff();
    bool isNewTarget = MainPlayerStateUtil::getPlayerTargetId() != getObjId();
    bool mayAttack = isNewTarget ? TargetController::mayAttackOrSay(*this)  // the reason is shown once per target
                                 : TargetController::checkIsTargetCanAttack(*this);
    // A player who may not be attacked still becomes the target. The first touch on him thus gives
    // the reason, and the second finds his id already set and uses the silent check.
    if (mayAttack) SceneController::playerClickAttack(getObjId());
    else SceneController::setMainPlayerTargetId(getObjId());
}

void PlayerSo::doSkill2Rush(Vec2 point, Completion onComplete) {
    changeState(StateConsts::States::Skill2Rush, {.point = point, .onComplete = orIdle(onComplete)});
}

// ---- data for the player's parts

bool PlayerSo::getIsChangingFigure() const { return getVo().getFigrueId() > 0; }

int PlayerSo::getWingFigure() const { return getVo().getWing(); }

std::optional<int> PlayerSo::getRideStandModelId() const { return getVo().getRideStandModelId(); }

float PlayerSo::getCurActionTotalTime() const { return getPoseTime(); }

// Only a rush has a fixed time for the mount's animation; in other states the result is 0.
float PlayerSo::getCurHorseActionTotalTime() const {
    return isRushState() ? BattleConsts::ROLE_FAST_MOVE_HORSE_PLAY_TIME : 0;
}
