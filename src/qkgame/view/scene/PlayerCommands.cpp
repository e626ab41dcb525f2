// Turns orders to the main player into a path, which his figure then walks.

#include "config/SkillRow.h"
#include "core/utils/Math.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/control/TargetController.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/FindPathUtil.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerMapMover.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerStateUtil.h"
#include "qkgame/view/scene/util/CommandQueueUtill.h"
#include "qkgame/view/scene/util/Ways.h"

// No map id means the current map. Callers may therefore read the id without a check once this has
// returned false.
static bool isThisMap(std::optional<int> mapId) { return !mapId || mapId == sceneModel().getCurSceneId(); }

// The result tells whether a walk is on, not whether the order succeeded: a player who already
// stands at `to` gets his onArrive call at once, and the result is still false.
bool SceneView::playerMoveTo(Vec2 to, Call<void()> onArrive, float radius) {
    if (!mainPlayerSo_) return false;
    if (mainPlayerSo_->getPosition() == to) {
        onArrive();
        return false;
    }
    FindPath::Path way = findWay(mainPlayerSo_->getPosition(), to, radius);
    // Without points there is nothing to walk, so no event is sent, and the path search's own
    // verdict is returned.
    if (way.points.empty()) return way.ok;

    Event::RoleFindPath found;
    for (const PathPoint& step : way.points) found.path.push_back(step.point);
    mainPlayerSo_->doMovePath(walkPath(way), std::move(onArrive));
    // Sent after the figure has received its path, so listeners don't hear of a walk that hasn't
    // been ordered yet.
    eventBus().dispatch(found);
    return true;
}

bool SceneView::playerSnapMapMoveTo(std::optional<int> mapId, Vec2 to, Call<void()> onArrive, float radius) {
    if (isThisMap(mapId)) return playerMoveTo(to, std::move(onArrive), radius);
    return mainPlayerSo_ && mapMover_->moveTo(*mapId, to, radius, std::move(onArrive));
}

// `radius` matters only for another map. On this map the flight path leads to `to` itself.
bool SceneView::playerFlySnapMapMove(std::optional<int> mapId, Vec2 to, Call<void()> onArrive, float radius) {
    if (!mainPlayerSo_) return false;
    if (isThisMap(mapId)) {
        auto land = [this, onArrive = std::move(onArrive)] {
            // A command that had to wait during the flight goes first. If one was carried out,
            // onArrive is not called.
            if (!mainPlayerSo_->doWaitingCommand()) onArrive();
        };
        mainPlayerSo_->doMovePath(flightPath(mainPlayerSo_->getPosition(), to), land);
    } else {
        sceneModel().setNeedChangeMapFly();
        mapMover_->flyTo(*mapId, to, radius, std::move(onArrive));
    }
    return true;
}

void SceneView::playerJumTo(Vec2 to, Call<void()> onEnd) {
    // An order that comes while the player is already in a jump state becomes the second jump.
    JumpOrder order = MainPlayerStateUtil::getPlayerIsJumpClassfyState() ? JumpOrder::second : JumpOrder::first;
    if (mainPlayerSo_) mainPlayerSo_->doJump(to, order, std::move(onEnd));
}

void SceneView::playerRideChange(bool up) {
    if (mainPlayerSo_) mainPlayerSo_->doPlayerRideChange(up);
}

void SceneView::playerRockerMove(Vec2 aim) {
    if (!mainPlayerSo_) return;
    // Steering by hand overrides earlier orders, so the target and any journey held by the map
    // mover are dropped before the step is worked out.
    mainPlayerSo_->resetTargetID();
    mapMover_->clearMove();
    Vec2 here = mainPlayerSo_->getPosition();
    // A result equal to `here` means that no step is possible in this direction.
    Vec2 destination = findRockerStep(here, aim);
    if (destination != here) return mainPlayerSo_->doRockerMove(destination, aim);
    // The way is blocked: the player stands still, so that an exit at this place can take him.
    if (mainPlayerSo_->isMoveState()) mainPlayerSo_->doIdle();
    // Even when blocked, the player turns to where the stick points.
    mainPlayerSo_->updateDirection(aim);
}

void SceneView::playerRockerStand() {
    if (mainPlayerSo_) mainPlayerSo_->doRockerStand();
}

static bool isInReach(const BaseSo& player, const BaseSo& target, int skillId) {
    const SkillRow* skill = conf::skill().find(skillId);
    if (!skill) fail("Player attack :can't find skill config :" + std::to_string(skillId));
    // The skill's distance is counted in grid lengths: a `dis` of 3 reaches three of them. The
    // target's volume is passed to the test separately.
    float range = float(skill->dis * BattleDefine::GRID_LENGTH);
    return Math::isInCircle(player.getPosition(), target.getPosition(), range, target.getVolume());
}

static void closeInAndAttack(MainPlayerSo& player, const BaseSo& target, int skillId) {
    Vec2 aim = target.getPosition();
    // Two points are kept apart from here on: the path leads to `ground`, while the fast-move test
    // and the attack use `aim`, the target's real position.
    Vec2 ground = findPathUtil().findNearestVilidPoint(aim).value_or(aim);  // the target may stand in a wall's edge
    FindPath::Path way = findWay(player.getPosition(), ground, target.getVolume() + BattleConsts::FAST_MOVE_EXT_DIS);
    if (!way.ok) {
        if (OnHookController::isActive()) player.resetTargetID();  // it looks for another target
        return;
    }
    MovePath path = walkPath(way);
    if (player.getCanFastMove(aim, target.getVolume())) {
        // A fast move covers the whole path, so each step is switched, not just the last.
        for (MovePoint& step : path) step.moveType = StateConsts::MoveType::FastMove;
    }
    player.doMovePathAndAttack(std::move(path), skillId, target.getObjId(), aim);
}

// Attacking or gathering ends the walk on which a feature has sent the player.
void SceneView::playerAttack(int skillId, ActorId targetId, IfGone ifGone) {
    if (!mainPlayerSo_) return;
    MainPlayerSo& player = *mainPlayerSo_.get();
    player.setIsAutoFindingState(false);
    // Null if the target has gone since the order was given. The cases below then depend on
    // `ifGone`.
    BaseSo* target = getObject(targetId);
    if (target && !isInReach(player, *target, skillId)) {
        // Out of reach, the player walks up to the target if his state lets him move. Otherwise
        // the order is queued with all its arguments, so that it can be given again later.
        if (player.getCanChangeToMove()) return closeInAndAttack(player, *target, skillId);
        return CommandQueueUtill::addCommand(CommandQueueUtill::AttackFromAfar{skillId, targetId, ifGone});
    }
    if (!target && ifGone == IfGone::attackNobody) return;

    // The search is limited to the skill's own range, so a substitute target needs no walk.
    if (!target) target = TargetController::getNearestTarget(FightSkillController::getSkillRange(skillId));
    if (target) player.setTargetID(target->getObjId());
    // With no target at all the skill is still used, only without a position to aim at.
    player.doAttack(skillId, target ? std::optional(target->getPosition()) : std::nullopt);
}

void SceneView::playerGather(ActorId targetId) {
    BaseSo* thing = getObject(targetId);
    if (!mainPlayerSo_ || !thing) return;
    MainPlayerSo& player = *mainPlayerSo_.get();
    player.setIsAutoFindingState(false);
    // Unlike an attack, gathering needs a state that allows moving even when the thing is within
    // reach, so this test comes before the one for distance.
    if (!player.getCanChangeToMove()) return CommandQueueUtill::addCommand(CommandQueueUtill::Gather{targetId});
    if (isInReach(player, *thing, StateConsts::GatherSkillID)) return player.gather(targetId);
    FindPath::Path way = findWay(player.getPosition(), thing->getPosition(), thing->getVolume());
    // The id goes along with the path because gathering begins only after the walk.
    player.doMovePathAndGather(walkPath(way), targetId);
}
