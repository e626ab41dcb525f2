/*
 * Builds a player's figure from his record and keeps both in step. The body and the title come at
 * once; the other pieces wait in toBuild_ and are built one by one on a timer. Events of the
 * record run the same update methods again, and rebuildOn() passes over a piece that is still
 * waiting, since it will read the record when its turn comes. A hero who returns with a new record
 * goes through the same list and respects the same queue.
 */
#include "qkgame/earlier/actors/Hero.h"

#include "config/CompanionRow.h"
#include "qkgame/earlier/actors/ExtKung.h"
#include "qkgame/earlier/actors/Pet.h"
#include "qkgame/model/util/OtherPlayers.h"
#include "qkgame/view/render/ModelResManager.h"
#include "qkgame/view/render/parts/EffectParts.h"

namespace earlier {

static constexpr double betweenPieces = 0.2;  // seconds

// The order in which the pieces are built. The entries are also the keys by which toBuild_ is
// searched to see whether a piece is still waiting.
const std::array<Hero::Build, 7> Hero::pieces{&Hero::updateShadow, &Hero::updateHorse, &Hero::updateWeapon,
                                              &Hero::updateWing,   &Hero::updateSwim,  &Hero::updateKnifeLight,
                                              &Hero::updateBuffs};

Hero::Hero(Ref<PlayerVo> vo, BattleDefine::ObjType type) : Role(type, std::move(vo)) {}

void Hero::init() {
    Role::init();

    // Set directly, so that updateHorse() later finds the ride state unchanged and plays no jump
    // onto the mount, unless the record has changed by then.
    figure().ride = getVo().getRide() > 0 ? getVo().getIsRide() : BattleDefine::ROLE_RIDE_STATE_DOWN;
    figure().isTransformed = conf::figure_cfg().find(getVo().getFigrueId()) != nullptr;
    // The body has to be there before the pieces are built: updateKnifeLight() asks it for its
    // model.
    updateRoleAnimation();
    playStand();
    initTitle();
    listenToRecord();

    buildPieces();
}

void Hero::buildPieces() {
    // Reversed, because buildNext() takes from the back: updateShadow is the last entry and so the
    // first to be built. The timer gets as many runs as there are pieces, seven, which spreads
    // them over more than a second.
    toBuild_.assign(std::rbegin(pieces), std::rend(pieces));
    addTimer([this] { buildNext(); }, betweenPieces, int(std::size(pieces)));
    if (areOthersHidden()) figure().maskAll(true);
}

void Hero::buildAtOnce() {
    for (Build build : pieces) (this->*build)();
}

void Hero::buildNext() {
    // Needs a waiting piece; back() of an empty vector is undefined. The piece leaves the queue
    // before it is built, so it already counts as built while its own update runs.
    auto build = toBuild_.back();
    toBuild_.pop_back();
    (this->*build)();
}

void Hero::returnAs(Ref<PlayerVo> vo) {
    removeAllBuff();
    stopTurnAround();
    setState(BattleDefine::ROLE_STATE_WAIT);  // an earlier stun is over
    // The new record has to be in place before the two calls that listen, as they subscribe to
    // whatever getVo() returns.
    setVo(std::move(vo));
    Role::listenToRecord();
    listenToRecord();
    initTitle();
    figure().isTransformed = conf::figure_cfg().find(getVo().getFigrueId()) != nullptr;
    updateRoleAnimation();
    // Pieces that were already built are brought up to date now; the rest get the new record when
    // their turn comes. If only shadow and horse are built, these two are renewed here and the
    // timer still brings the other five.
    for (Build build : pieces) {
        if (!contains(toBuild_, build)) (this->*build)();
    }
}

void Hero::onClear() {
    toBuild_.clear();
    if (knifeLight_) knifeLight_->destroy();
    Role::onClear();
}

// Parts that aren't built yet will use the new value.
template <class E> void Hero::rebuildOn(Build piece) {
    getVo().listen<E>(lifetime(), [this, piece](const E&) {
        if (!contains(toBuild_, piece)) (this->*piece)();
    });
}

void Hero::listenToRecord() {
    using namespace ObjectConsts::Events;
    PlayerVo& record = getVo();
    rebuildOn<RideChange>(&Hero::updateHorse);
    rebuildOn<ArmsChange>(&Hero::updateWeapon);
    rebuildOn<ArmsChange>(&Hero::updateKnifeLight);
    rebuildOn<WingChange>(&Hero::updateWing);
    // These handlers don't wait for a piece's turn. A change of figure may thus put on the weapon
    // or wing early; when their turn comes, they are simply worn again.
    record.listen<IsRideChange>(lifetime(), this, &Hero::updateRideState);
    record.listen<FigureChange>(lifetime(), this, &Hero::updateChangingFigure);
    record.listen<DressIDChange>(lifetime(), this, &Hero::updateRoleAnimation);

    record.listen<NameChange>(lifetime(), this, &Hero::updateNameLabel);
    record.listen<HpChange>(lifetime(), this, &Hero::updateHpBar);
    record.listen<EvilChange>(lifetime(), this, &Hero::updateNameColor);
    record.listen<PinkTimeChange>(lifetime(), this, &Hero::updateNameColor);
    record.listen<VipChange>(lifetime(), this, &Hero::updateVip);
    record.listen<GuildInfoChange>(lifetime(), this, &Hero::updateGuildLabel);
    record.listen<TitleChange>(lifetime(), this, &Hero::updateTitle);
    record.listen<TripleChopChange>(lifetime(), this, &Hero::updateTitle);
    record.listen<CampChange>(lifetime(), this, &Hero::updateCampIcon);
    record.listen<UnionChange>(lifetime(), this, &Hero::updateCampIcon);
    record.listen<ConvoyLevelChange>(lifetime(), this, &Hero::updateBeautyIcon);
    // The weapon is held by a weak reference and may be gone or not yet set, so it is looked up at
    // each event.
    record.listen<ExtKungChange>(lifetime(), [this](const auto&) {
        if (extKung_) extKung_->updateAnimation(getVo().getExtKung());
    });
    record.listen<PetBodyChange>(lifetime(), this, &Hero::updatePet);
    record.listen<PetWeaponChange>(lifetime(), this, &Hero::updatePet);
    record.listen<PetRideChange>(lifetime(), this, &Hero::updatePet);
}

// ---- the figure

void Hero::updateRoleAnimation() {
    // A transformation with a model of its own replaces the body. One whose model is 0 keeps the
    // hero's usual body, though he still counts as transformed and goes without weapon and wing.
    const TransformationRow* other = conf::figure_cfg().find(getVo().getFigrueId());
    int model = other && other->model ? other->model : getVo().getBodyModelId();
    // wear() returns false if the model is the same as before; then the offset of the feet still
    // fits.
    if (!figure().wear(Figure::body, model)) return;
    figure().setFeet(ModelResManager::getOffset(figure().get(Figure::body)->getModelId()));
}

void Hero::updatePet() {
    if (auto* pet = dynamic_cast<Pet*>(getPet())) pet->updateAnimation();
}

void Hero::updateShadow() { figure().wear(Figure::shadow, getVo().getShadowBodyModelID()); }

// The mount's model is worn twice, as the layer behind the rider and as the one in front. A stand
// model of the mount's own wins over the replacement. updateRideState() comes last because
// switchMount() checks whether there is a horseStand part.
void Hero::updateHorse() {
    const PlayerVo& record = getVo();
    int ownStand = record.getRideStandModelId();
    figure().wear(Figure::horseBack, record.getRideModelId());
    figure().wear(Figure::horseFront, record.getRideModelId());
    figure().wear(Figure::horseStand, ownStand ? ownStand : record.getReplaceStandModelId());
    updateRideState();
}

void Hero::updateWeapon() {
    // Model 0 takes the weapon off, so hiding it and being transformed need no separate path. Set
    // isTransformed before calling this.
    figure().wear(Figure::weapon, figure().isTransformed || getVo().getIsHideWeapon() ? 0 : getVo().getArmsModelId());
}

void Hero::updateWing() {
    figure().wear(Figure::wing, figure().isTransformed || getVo().getIsHideWing() ? 0 : getVo().getWingModelId());
}

void Hero::updateSwim() { figure().wear(Figure::swimBody, getVo().getSwinBodyModelID()); }

// The light is made once, with the sex and body offset of that moment; later calls change only its
// scale.
void Hero::updateKnifeLight() {
    if (!knifeLight_) {
        knifeLight_ = make<KnifeLightRo>(getVo().getSex());
        knifeLight_->alwaysShown = true;
        knifeLight_->setOwner(this);
        knifeLight_->setParent(&figure().rider());
        knifeLight_->setOffset(ModelResManager::getOffset(figure().get(Figure::body)->getModelId()));
    }
    knifeLight_->setKnifeLightScale(getVo().getArmsKnifeLightScale());
}

// ---- actions

// Wings have no pictures for some attacks, and would vanish: these attacks are skipped.
BattleDefine::ModelAction Hero::nextAttackPose() {
    using namespace BattleDefine;
    static constexpr ModelAction poses[] = {MODEL_RES_ACTION_ATT1, MODEL_RES_ACTION_ATT2, MODEL_RES_ACTION_ATT3,
                                            MODEL_RES_ACTION_ATT4, MODEL_RES_ACTION_ATT5};
    // A transformed hero always strikes with the first pose and leaves the counter where it is.
    if (getIsChangingFigure()) return MODEL_RES_ACTION_ATT1;
    ModelAction pose = poses[nextPose_ - 1];
    // nextPose_ counts from 1, the array from 0. After the fifth pose, 5 % 5 + 1 = 1 starts the
    // round again.
    auto advance = [&] { nextPose_ = nextPose_ % MAX_ATTACK_RES_NUM + 1; };
    advance();
    const ModelRo* wing = figure().get(Figure::wing);
    // Looks ahead to the next attack, as the pose returned now was checked by the call before. If
    // the wing has no pictures for pose 3, the attack with pose 2 moves the counter to 3 and then
    // on to 4.
    if (wing && !figure().wingMasked && !figure().hasPictures(Figure::wing, poses[nextPose_ - 1])) advance();
    return pose;
}

void Hero::playBlade() {
    if (!knifeLight_) return;
    knifeLight_->setAnimationFlip(isMirrored(getDirection()));
    knifeLight_->playKnifeLightAnimation(nextPose_, getDirection());
}

// ---- masks

void Hero::maskFigure(bool masked) { figure().mask(masked, figure().isMountMasked()); }
// mask() sets both flags at once, so the rider's is passed on as it stands.
void Hero::maskHorse(bool masked) { figure().mask(figure().isRiderMasked(), masked); }

void Hero::maskFigureAll(bool masked) {
    // Must come first: showCompanions() reads the rider's mask.
    figure().maskAll(masked);
    updateBuffVisibility();
    showCompanions();
}

void Hero::showCompanions() {
    bool isSeen = !figure().isRiderMasked() && !figure().isTransformed;
    if (extKung_) extKung_->setActive(isSeen && getVo().isExtKungShown());
    if (getPet()) getPet()->setVisible(isSeen && getVo().isPetShown());
}

void Hero::refreshLooks() {
    updateNameLabel();
    updateGuildLabel();
    updateTitle();
    updateNameColor();
    updateHpBar();
}

void Hero::maskWing(bool masked) {
    // A masked wing also stops mattering in nextAttackPose(), so no pose is skipped for its sake.
    figure().wingMasked = masked;
    figure().replay();
}

}
