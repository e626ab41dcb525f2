#include "qkgame/earlier/others/ScenePet.h"

#include "core/Client.h"
#include "core/utils/Math.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/earlier/fights/TargetManager.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

namespace earlier {

static constexpr float heartBeat = 0.1f, blinkFade = 0.4f, blinkDistance = 800, betweenStrolls = 10;
// The pet attacks more often than the server accepts its skill. The attacks between are only shown.
static constexpr double fightLasts = 1, betweenAttacks = 0.7;

void ScenePet::init() {
    Pet::init();
    addTimer([this] { heartTick(); }, heartBeat);
    if (getMaster()->isMainPlayerType())
        eventBus().listen<Event::MainPlayerAttack>(lifetime(), [this](auto&) { masterAttackedAt_ = timers().now(); });
}

void ScenePet::speak(const std::string& markup, float seconds) {
    if (!title_) title_.create(*this, *this, getObjType());
    title_->updatePetDialogContent(markup, seconds);
}

// A hidden pet doesn't fight.
void ScenePet::heartTick() {
    if (!isVisible() || !getMaster()) return;
    getVo().setSpeed(getMaster()->getVo().getSpeed() - 25);
    checkSkill();
    checkAutoMove();
    checkFollowMove();
}

static Vec2 somewhereNear(Vec2 point) {
    constexpr auto spread = int(BattleDefine::PET_FOLLOW_STOP_DISTANCE);
    return point + Vec2{float(dice().between(-spread, spread)), float(dice().between(-spread, spread))};
}

void ScenePet::jumpToMaster() {
    setPosition(somewhereNear(getMaster()->getPosition()));
    updateZOrder();
    resetToStand();
}

void ScenePet::move2Point(Vec2 to) {
    if (getPosition() == to) return;
    updateDirection(to);
    setTargetPoint({.at = to});
    updateMoveSpeed();
    if (isMoveState()) return;
    setState(BattleDefine::ROLE_STATE_MOVE);
    setDirty();
}

void ScenePet::checkFollowMove() {
    Vec2 master = getMaster()->getPosition();
    float distance = Math::distance(getPosition(), master);
    if (distance >= blinkDistance && !isBlinking_) return blink();
    if (distance > BattleDefine::PET_TRIGGER_FOLLOW_DISTANCE)
        move2Point(Math::getDistantPoint2(master, getPosition(), BattleDefine::PET_FOLLOW_STOP_DISTANCE));
}

void ScenePet::blink() {
    isBlinking_ = true;
    jumpToMaster();
    updateDirection(getMaster()->getPosition());
    setOpacity(0);
    runAction(engine::sequence(engine::fadeIn(blinkFade), engine::call([this] { isBlinking_ = false; })));
}

// After a while it walks to its master's other side.
void ScenePet::checkAutoMove() {
    if (getTarget() || !isIdleState() || !getMaster()->isMainPlayerType()) return;
    idleTime_ += heartBeat;
    if (idleTime_ < betweenStrolls) return;
    idleTime_ = 0;
    Vec2 master = getMaster()->getPosition();
    int aside = master.x <= getPosition().x ? dice().between(-100, -50) : dice().between(50, 100);
    move2Point({master.x + float(aside), somewhereNear(master).y});
}

void ScenePet::checkSkill() {
    const Role& master = *getMaster();
    const Role* target = getTarget();
    bool masterFights = masterAttackedAt_ >= 0 && timers().now() - masterAttackedAt_ < fightLasts;
    if (!masterFights) stepBack_.reset();
    if (!masterFights || !target || !isIdleState()) return;
    if (master.isDiedState() || master.getState() == BattleDefine::ROLE_STATE_DIZZY) return;
    if (getVo().getPetSkillId() && TargetManager::checkIsTargetCanAttack(*target)) attack(*target);
}

void ScenePet::attack(const Role& target) {
    constexpr float closeQuarters = 180, step = 40;
    int skillId = getVo().getPetSkillId();
    auto reach = float(getVo().getPetSkillDis(skillId) * BattleDefine::GRID_LENGTH);
    Vec2 here = getPosition(), enemy = target.getPosition();
    float distance = Math::distance(here, enemy);
    if (distance > reach) return move2Point(here + (enemy - here) * (reach / distance));
    updateDirection(enemy);
    if (stepBack_) return move2Point(*std::exchange(stepBack_, std::nullopt));
    if (attackedAt_ >= 0 && timers().now() - attackedAt_ <= betweenAttacks) return;

    useSkill(skillId);
    if (!target.isDiedState()) SceneMessageSender::sendUsePetSkill(skillId, {target.getObjId()});
    attackedAt_ = timers().now();
    Vec2 master = getMaster()->getPosition();
    if (distance >= closeQuarters || master == enemy) return;
    Vec2 behindHim =
        master + (master - enemy) * (BattleDefine::PET_FOLLOW_STOP_DISTANCE / Math::distance(master, enemy));
    float way = Math::distance(here, behindHim);
    if (way > 0.1f) stepBack_ = way <= step ? behindHim : here + (behindHim - here) * (step / way);
}

}
