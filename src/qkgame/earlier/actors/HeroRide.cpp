// A hero on his mount, in the air, in the water, and changed into another figure.

#include "config/CompanionRow.h"
#include "config/SkillRow.h"
#include "core/game/MapUtil.h"
#include "core/managers/AudioEngineManager.h"
#include "core/utils/Random.h"
#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"
#include "platform/engine/Action.h"
#include "protocol/LoginProtocol.h"
#include "qkgame/earlier/actors/ExtKung.h"
#include "qkgame/earlier/actors/Hero.h"
#include "qkgame/earlier/actors/StageScene.h"

using namespace BattleDefine;

namespace earlier {

// The old mount fades in the first half and the new one appears in the second, so both fit into
// one ride jump.
static constexpr float halfChange = ROLE_RIDE_CHANGE_TIME / 2;

float Hero::getNowRideStateStandHeight() const {
    if (getVo().getRide() <= 0) return 0;
    switch (figure().ride) {
    case ROLE_RIDE_STATE_UP: return getVo().getRideUpHeight();
    case ROLE_RIDE_STATE_STAND: return getVo().getRideStandHeight();
    default: return 0;
    }
}

// ---- on and off

void Hero::updateRideState() {
    RideState state = getVo().getRide() > 0 ? getVo().getIsRide() : ROLE_RIDE_STATE_DOWN;
    RideState before = std::exchange(figure().ride, state);
    // Read before the stand height is changed below, as the jump has to start from the old height.
    float from = getStandHeight();
    if (before != state && getScene() && isRunning()) {
        switchMount(before);
        setStandHeight(getNowRideStateStandHeight());
        // A hero who is dashing or already in a jump still changes his mount, but gets no ride
        // jump on top of it.
        bool isDashing = !getTargetPoint().reached && getTargetPoint().type == ROLE_MOVE_TYPE_FAST;
        if (!isDashing && !isJumping()) playRideJump(from);
    } else {
        setStandHeight(getNowRideStateStandHeight());
    }
    figure().replay();
    if (extKung_) extKung_->updateStandHeight();
}

// The old mount stays until the hero has left it; then the new one appears.
void Hero::switchMount(RideState before) {
    // Sitting and standing use the same mount pictures if there is no separate stand model, so
    // there is nothing to fade.
    bool isSame =
        before != ROLE_RIDE_STATE_DOWN && figure().ride != ROLE_RIDE_STATE_DOWN && !figure().get(Figure::horseStand);
    if (isSame) return;
    if (before == ROLE_RIDE_STATE_DOWN) return figure().appearMount(ROLE_RIDE_CHANGE_TIME);
    figure().rideOfFadingMount = before;
    figure().fadeMount(halfChange);
    // Only now is the old ride state forgotten. The replay puts the new mount in place before it
    // starts to appear.
    delayCall([this] {
        figure().rideOfFadingMount.reset();
        figure().replay();
        figure().appearMount(halfChange);
    }, halfChange);
}

void Hero::playRideJump(float from) {
    using namespace engine;
    if (rideJumpAct_) return;
    // In water it is always the first jump; on land either of the two, by chance.
    figure().hop = getIsSwimState() || dice().between(0, 1) ? MODEL_RES_ACTION_JUMP1 : MODEL_RES_ACTION_JUMP3;
    // The stand height is already the new one, so the jump is measured from there. Mounting from 0
    // to 60 gives below = -60: the offset starts at -60, is -30 plus the full
    // ROLE_RIDE_JUMP_HEIGHT halfway, as 4 * 0.5 * 0.5 = 1, and ends at 0.
    float below = from - getStandHeight();
    auto rise = [this, below](float share) {
        jumpHeight_ = below * (1 - share) + 4 * ROLE_RIDE_JUMP_HEIGHT * share * (1 - share);
        updateHeight();
    };
    rideJumpAct_ = runAction(sequence(progress(ROLE_RIDE_CHANGE_TIME, 0, 1, rise), call([this] {
        // The hop has to be cleared first, since it replaces all other actions. In states other
        // than moving and waiting, the current action is left to go on.
        endRideJump();
        if (getState() == ROLE_STATE_MOVE) playMove(getMoveType());
        else if (getState() == ROLE_STATE_WAIT) playStand();
    })));
}

void Hero::endRideJump() {
    rideJumpAct_ = nullptr;
    figure().hop = {};
    jumpHeight_ = 0;
    updateHeight();
    figure().replay();
}

// Stopping the action also drops its closing call, so neither walking nor standing is started
// here; endRideJump() only replays the current action without the hop.
void Hero::interruptRideJump() {
    if (!rideJumpAct_) return;
    stopAction(rideJumpAct_);
    endRideJump();
}

// For changes that the player didn't order
void Hero::changeRideState(RideState state) {
    // Does nothing without a mount. The change is made in the record, and updateRideState(), which
    // listens to it, does the rest.
    if (getVo().getRide() <= 0 || figure().ride == state) return;
    getVo().setIsRide(state);
}

// ---- in the air

bool Hero::getIsFlyMap() const {
    FlyState state = getVo().getFlyState();
    return state == ROLE_FLY_STATE_FLY || state == ROLE_FLY_STATE_FLY_FALL;
}

// Most mounts can't fly, so the mount is faded out while its rider jumps to another area.
void Hero::onLeap(float rising, float falling) {
    // A ride jump still running would go on setting jumpHeight_ and keep its hop during the leap.
    interruptRideJump();
    MapGround* ground = getScene() ? getScene()->getGround() : nullptr;
    if (!getIsRideUp() || !ground) return;
    auto areaOf = [&](Vec2 point) { return ground->getGridGroup(MapUtil::getGridByPixel(point)); };
    // Within one connected area the mount stays visible; only a leap between areas fades it.
    if (areaOf(getPosition()) != areaOf(getTargetPoint().at)) figure().fadeMountInAir(rising, falling);
}

void Hero::landed() { setStandHeight(getNowRideStateStandHeight()); }

void Hero::onRoleFrameMove(float seconds) {
    Role::onRoleFrameMove(seconds);
    checkInAndOutSafeArea();
}

void Hero::updateAlpha() {
    if (!getIsFlyMap()) Role::updateAlpha();
}

// ---- death and transformation

void Hero::die() {
    // A hop left over from mounting would replace the pictures of dying.
    interruptRideJump();
    interruptJump();
    Role::die();
}

void Hero::doDie() {
    removeAllBuff();
    Role::doDie();
}

void Hero::updateChangingFigure() {
    const TransformationRow* other = conf::figure_cfg().find(getVo().getFigrueId());
    // Has to be set before the calls below: companions, weapon and wing all depend on it.
    figure().isTransformed = bool(other);
    showCompanions();
    if (other) {
        // Getting off may start a ride jump, which is cut short at once so that the new figure
        // doesn't hop.
        changeRideState(ROLE_RIDE_STATE_DOWN);
        interruptRideJump();
    }
    updateRoleAnimation();
    updateWeapon();
    updateWing();
    if (isMoveState()) playMove(getMoveType());
    else playStand();
}

// ---- skills

bool Hero::checkIsSkillCanUse(int skillId) const {
    bool isBusy = getState() != ROLE_STATE_WAIT && getState() != ROLE_STATE_MOVE;
    bool isDashing = isMoveState() && getMoveType() == ROLE_MOVE_TYPE_FAST;
    // A swimmer whose record has a mount may use skills; one without a mount may not.
    bool isAfloat = getIsSwimState() && getVo().getRide() <= 0;
    return !isBusy && !isDashing && !isAfloat && !master().skills().isSkillCd(skillId);
}

static void playSound(const std::optional<std::string>& sound) {
    // A missing sound is treated like "0", which stands for silence.
    if (sound.value_or("0") != "0") audioEngineManager().playEffect(*sound);
}

void Hero::playSkillAudioEffect(int skillId) { playSound(getSkillConfig(skillId).audio_attack); }

void Hero::playSpellAudioEffect(int skillId, bool force) const {
    const SkillRow& skill = getSkillConfig(skillId);
    if (!skill.audio_spell || skill.audio_spell->empty()) return;
    const std::vector<std::string>& spells = *skill.audio_spell;  // the first for men or for all, the last for women
    // With a single entry, front and back are the same, so it serves both sexes.
    const std::string& sound = getVo().getSex() == SEX_WOMAN ? spells.back() : spells.front();
    if (sound != "0" && (force || dice().between(1, RANDOM_SPELL_AUDIO_WEIGHT) == 1))
        audioEngineManager().playEffect(sound);
}

}
