/*
 * Runs a monster on the map from appearance to removal. init dresses the figure from the record,
 * then binds record changes, taps and a range check to it. Hits and pushes run as actions kept in
 * flinch_ and beatBack_, which other methods test or stop so that two movements do not compete.
 * Death passes through doDie, which picks a fall on the spot, a throw, or immediate removal when
 * off screen; these paths end in leave.
 */
#include "qkgame/earlier/others/Monster.h"

#include "core/utils/Math.h"
#include "core/utils/Random.h"
#include "modules/master/Master.h"
#include "platform/engine/Action.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/MainUIEvents.h"
#include "qkgame/earlier/actors/Tap.h"
#include "qkgame/earlier/fights/Fights.h"
#include "qkgame/earlier/fights/TargetManager.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/model/AttackRules.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/Sides.h"
#include "qkgame/view/render/ModelResManager.h"

#include <numbers>

using namespace BattleDefine;

namespace earlier {

Monster::Monster(Ref<MonsterVo> vo) : Role(OBJ_TYPE_MONSTER, std::move(vo)) {}

void Monster::init() {
    using namespace ObjectConsts::Events;
    Role::init();
    const MonsterVo& record = getVo();
    figure().wear(Figure::body, record.getModelId());
    figure().wear(Figure::swimBody, record.getSwinBodyModelID());
    // The feet offset belongs to the body model, so it is set only if a body is being worn.
    if (ModelRo* body = figure().get(Figure::body)) figure().setFeet(ModelResManager::getOffset(body->getModelId()));
    figure().rider().setScale(record.getBodyScale());
    setDirection(record.getInitDir());
    setPosition(record.getPosition());
    playStand();
    if (record.getNeedFadeIn()) {
        // Starts invisible; updateAlpha multiplies by this part, so other causes of transparency
        // still count during the fade.
        fadedIn_ = 0;
        runAction(engine::progress(MONSTER_FADEIN_TIME, 0, 1, [this](float part) {
            fadedIn_ = part;
            updateAlpha();
        }));
    }
    initTitle();
    getVo().listen<HpChange>(lifetime(), this, &Monster::updateHpBar);
    getVo().listen<ConfigChange>(lifetime(), this, &Monster::updateName);
    getVo().listen<CampChange>(lifetime(), this, &Monster::updateSide);
    getVo().listen<UnionChange>(lifetime(), this, &Monster::updateSide);

    bindTap(*this, [this] { return figure().seenBody(); }, [this] {
        // A dead monster may still be on the map while it falls or fades, and must not be attacked
        // again.
        if (isDiedState()) return;
        eventBus().dispatch(Event::SwitchToSkillLayer{});
        AttackRules::sayIfForOtherSex(getVo());
        Fights::attack(*this);
    });
    // Remembers the starting place, where the range circle is drawn even after the monster has
    // moved.
    origin_ = getPosition();
    constexpr float betweenLooks = 5 / 60.0f;
    // Decided once, here: a monster of the player's own camp gets no range timer. Camp values up
    // to CAMP_NIL never count as shared.
    bool isMate = record.getCamp() > CAMP_NIL && record.getCamp() == master().attributes().camp;
    if (record.getConfig().attack_radius > 0 && !isMate) addTimer([this] { checkShowAttRange(); }, betweenLooks);
    if (!record.isBoss()) return;
    halo_ = make<EffectAnimationRo>(BOSS_HALO_EFFECT_ID);
    halo_->setParent(this, -1);
    halo_->playAnimation(DIRECTION_UP, Loop::yes);
    constexpr float largest = 1.2f, time = 1;
    halo_->getNode()->runAction(
        engine::repeatForever(engine::sequence(engine::scaleTo(time, largest), engine::scaleTo(time, 1))));
}

void Monster::updateAlpha() {
    Role::updateAlpha();
    // Scales what the base method has just set, so the order matters: opacity 200 at half the fade
    // becomes 100.
    if (getScene()) setOpacity(int(float(getOpacity()) * fadedIn_));
}

void Monster::onClear() {
    if (halo_) halo_->destroy();
    removeAttRange();
    Role::onClear();
}

// The rider is drawn at the body scale, so the box grows with it: width 60 at scale 1.5 gives 90.
Rect Monster::getLocalBoundingBox() const {
    Rect box = Role::getLocalBoundingBox();
    float scale = getVo().getBodyScale();
    return {box.x * scale, box.y * scale, box.width * scale, box.height * scale};
}

// ---- its range

// A circle with an almost transparent inside, as several may overlap.
static void drawReach(engine::DrawNode& ground, float radius) {
    constexpr int corners = 72;
    constexpr float rim = 3;
    Color faint = MONSTER_ATT_RANGE_COLOR, edge = MONSTER_ATT_RANGE_COLOR;
    faint.a = 22;
    edge.a = 110;
    ground.drawDot({}, radius, faint);
    auto corner = [radius](int number) {
        float angle = 2 * std::numbers::pi_v<float> * float(number) / corners;
        return Vec2{std::cos(angle), std::sin(angle)} * radius;
    };
    // With 72 corners each line spans 5 degrees. The last one runs to corner 72, a full turn, and
    // so closes the ring.
    for (int i = 0; i < corners; ++i) ground.drawLine(corner(i), corner(i + 1), rim, edge);
}

// Called by timer. Shows the circle while a living monster has the player within its radius plus a
// margin, and removes it otherwise. Nearness is measured from the present position, not from
// origin_.
void Monster::checkShowAttRange() {
    const Player* player = battleScene() ? battleScene()->getPlayer() : nullptr;
    engine::Node* ground = getScene() ? getScene()->getEffectLayer(EffectLayer::back) : nullptr;
    auto radius = float(getVo().getConfig().attack_radius);
    bool isNear = player && ground && !isDiedState() &&
                  Math::distance(getPosition(), player->getPosition()) <= radius + MONSTER_ATT_RANGE_SHOW_DIS;
    if (!isNear) return removeAttRange();
    if (range_) return;
    range_ = make<engine::DrawNode>();
    drawReach(*range_, radius);
    range_->setPosition(origin_);
    ground->addNode(range_);
}

void Monster::removeAttRange() {
    if (range_) std::exchange(range_, nullptr)->clear();
}

// ---- name and hit points

void Monster::initTitle() {
    const MonsterVo& record = getVo();
    // Without a title, the update methods below return at once.
    if (!record.isShowHp() && !record.isShowName()) return;
    title_.create(*this, *this, OBJ_TYPE_MONSTER, {.name = {0, record.getNameY()}, .configId = record.getConfigID()});
    updateSide();
}

void Monster::updateSide() {
    updateName();
    updateHpBar();
}

void Monster::updateName() {
    if (!title_ || !getVo().isShowName()) return;
    title_->updateName(getVo().getName());
    bool hasFaction = getVo().getUnion() > UNION_NIL, isWild = !hasFaction && getVo().getCamp() <= CAMP_NIL;
    // A faction takes precedence over a camp: with both set, the icon shows the faction. With
    // neither, the icon is removed.
    int side = hasFaction ? getVo().getUnion() : getVo().getCamp();
    title_->updateCampColor(Sides::nameColor(getVo()).value_or(MONSTER_NAME_COLOR));
    if (isWild) title_->removeCampIcon();
    else title_->updateCampIcon(side);
}

void Monster::updateHpBar() {
    if (!title_ || !getVo().isShowHp()) return;
    bool isAttackable = TargetManager::checkIsTargetCanAttack(*this);
    title_->updateHpBar(getVo().getHp(), getVo().getMaxHp(), isAttackable ? HP_BAR_IMG_RED : HP_BAR_IMG_BLUE);
}

// ---- its actions

void Monster::setState(RoleState state) {
    // A flinch ends by playing the stand action, which would break into the action of a new state.
    // Waiting is the one state that lets it finish.
    if (state != ROLE_STATE_WAIT) stopAction(flinch_);
    Role::setState(state);
    // The exchange makes sure that the death is reported once, even if the state is set again.
    if (state == ROLE_STATE_DIE && !std::exchange(isGone_, true)) sceneModel().dieMonster(getVo().getMonID());
}

void Monster::updateDirection(Vec2 towards) {
    Direction direction = Math::getDirectionByPointForMonster(getPosition(), towards);
    if (direction != DIRECTION_NIL) setDirection(direction);
}

void Monster::attack(int skillId) {
    bool isBusy = isMoveState() || getState() == ROLE_STATE_JUMP || isDiedState() || beatBack_;
    if (!isBusy && getScene() && getScene()->isInScreen(getPosition())) useSkill(skillId);
}

void Monster::onRoleFrameMove(float seconds) {
    // During a push the moveTo action owns the position, so ordinary walking pauses.
    if (!beatBack_) Role::onRoleFrameMove(seconds);
}

static bool canFlinch(const Monster& monster) {
    return monster.figure().hasPictures(Figure::body, MODEL_RES_ACTION_HURT);
}

void Monster::playHit() {
    // Only an idle monster with pictures for it flinches; walking, casting or being pushed takes
    // precedence.
    if (beatBack_ || !isIdleState() || !canFlinch(*this)) return;
    stopAction(flinch_);
    playAction(MODEL_RES_ACTION_HURT, Loop::no);
    flinch_ = runAction(engine::sequence(engine::delay(MONSTER_HIT_TIME), engine::call([this] { playStand(); })));
}

// Pushes a living monster to a new place. The record gets the final position at once, while the
// figure slides there, or jumps if it is off screen.
void Monster::beatBackAction(Vec2 to) {
    if (isDiedState()) return;
    resetToStand();
    getVo().setPosition(to);
    if (!getScene() || !getScene()->isInScreen(getPosition())) return setPosition(to);
    stopAction(beatBack_);
    stopAction(flinch_);
    bool flinches = getVo().getType() == MONSTER_TYPE_NORMAL && canFlinch(*this);
    if (flinches) {
        playAction(MODEL_RES_ACTION_HURT, Loop::no);
        setDirty(false);
    }
    // Only a flinching monster pauses after the slide, leaving time for the hurt action.
    float pause = flinches ? BEAT_BACK_DELAY_TIME : 0;
    beatBack_ =
        runAction(engine::sequence(engine::moveTo(BEAT_BACK_TIME, to), engine::delay(pause), engine::call([this] {
        // Cleared first, as onRoleFrameMove, attack and playHit treat a set beatBack_ as a push in
        // progress.
        beatBack_ = nullptr;
        updateZOrder();
        if (isIdleState()) return playStand();
        if (getTargetPoint().reached) return;
        updateDirection(getTargetPoint().at);  // a move that came meanwhile was aimed from the old position
        updateMoveSpeed();
    })));
}

// ---- its death

void Monster::die() {
    // Stops the slide and its closing call, which could otherwise still turn or move the dead
    // monster.
    stopAction(beatBack_);
    Role::die();
}

void Monster::doDie() {
    removeAllBuff();
    if (title_) title_->setVisible(false);
    if (!getScene() || !getScene()->isInScreen(getPosition())) return leave();
    if (int effect = getVo().getDeathEffects()) getScene()->playEffect(effect, EffectLayer::front, getPosition());
    // The positions must differ, because flyDie divides by the distance between them.
    if (getVo().getIsBeatFly() && attackedFrom_ && *attackedFrom_ != getPosition()) flyDie(*attackedFrom_);
    else standDie();
}

void Monster::standDie() {
    playDie();
    fadeAway();
}

// Throws the dead monster away from its last attacker; farther if the attacker was close.
void Monster::flyDie(Vec2 from) {
    constexpr float throwDistance = 250, nearby = 100, closeHit = 1.5f, time = 0.4f, arch = 108;
    Vec2 start = getPosition(), way = start - from;
    // An attacker 50 away throws it 250 * 1.5 = 375, one 200 away throws it 250. Dividing by the
    // length below keeps only the direction.
    float distance = throwDistance * (way.length() <= nearby ? closeHit : 1);
    Vec2 landing = start + way * (distance / way.length());
    float height = arch + float(dice().between(1, 5));
    playDie();
    runAction(engine::sequence(engine::progress(time, 0, 1,
                                                [=, this](float part) {
        setPosition(start + (landing - start) * part);
        // A parabola: zero at both ends and exactly height at part 0.5, as 4 * 0.5 * 0.5 is 1.
        figure().lift(4 * height * part * (1 - part));
    }),
                               engine::call([this] {
        // If the shoal effect was played, the monster goes at once; otherwise the body fades on
        // the ground first.
        if (playDieInShoalEffect()) leave();
        else fadeAway();
    })));
}

void Monster::fadeAway() {
    constexpr float seconds = 0.8f;
    runAction(engine::sequence(engine::fadeTo(seconds, 0), engine::call([this] { leave(); })));
}

void Monster::leave() {
    // Removal by id is used only if the scene holds this very object under it. Otherwise another
    // object with the same id would be removed, so this one just detaches itself.
    if (battleScene() && battleScene()->getObj(getObjId()) == this) battleScene()->removeRoleByRoleId(getObjId());
    else removeFromParent();
}

}
