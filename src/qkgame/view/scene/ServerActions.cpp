/*
 * Applies the server's packets to the actors in the scene. Ids are looked up first, and a packet
 * about an actor who isn't there is mostly dropped, though a hit is still shown if only its
 * attacker is absent. Movement becomes a path for the actor to follow. A skill has two halves, the
 * cast, played on the caster, and the hurt, played from the list of results, and either can be
 * shown without the other. Health goes into the model's record, not to the scene object.
 */
#include "config/SkillRow.h"
#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "modules/settings/Settings.h"
#include "protocol/BattleProtocol.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/OnHookModel.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/scene/scene_objects/companions/PetSo.h"
#include "qkgame/view/scene/util/Ways.h"
#include "qkgame/view/skill/SkillConsts.h"
#include "qkgame/view/skill/SkillView.h"

static constexpr int textInterrupted = 6003;
static constexpr double laterPetAttacks[] = {0.2, 0.4};  // seconds after a pet's first hit: its skill hits three times

// Gives every point the same move type. An empty list gives an empty path.
static MovePath pathOf(const std::vector<MapPoint>& points, StateConsts::RoleMoveType moveType) {
    MovePath path;
    path.reserve(points.size());
    for (const MapPoint& point : points) path.push_back({point.point(), moveType});
    return path;
}

static std::vector<ActorId> targetsOf(const std::vector<SkillResult>& results) {
    std::vector<ActorId> targets;
    targets.reserve(results.size());
    for (const SkillResult& result : results) targets.push_back(result.targetId);
    return targets;
}

// Fly is replaced by Jump for the whole path; other types pass unchanged. Flights proper are built
// by flightPath in playerFly.
void SceneView::onServerPlayermove(const SC_MAP_PLAYERMOVE& move) {
    auto moveType = move.moveType == StateConsts::MoveType::Fly ? StateConsts::MoveType::Jump : move.moveType;
    if (PlayerSo* player = getPlayer(actorId(move.playerId))) player->doMovePath(pathOf(move.path, moveType));
}

// Shared by the single packet and the list. An unknown id is skipped, so the other monsters of a
// list still move.
static void moveMonster(const SceneView& view, const MonsterMove& move) {
    if (ActorSo* monster = view.getMonster(move.monId)) monster->doMovePath(pathOf(move.path, move.moveType));
}

void SceneView::onServerMonstermove(const SC_MAP_MONSTERMOVE& packet) { moveMonster(*this, packet.move); }

void SceneView::onServerMonstermovelist(const SC_MAP_MONSTERMOVELIST& packet) {
    for (const MonsterMove& move : packet.list) moveMonster(*this, move);
}

// The flight starts where the player is seen now. If he isn't in the scene, onArrive is not
// called, so nothing that must happen may depend on it.
void SceneView::playerFly(ActorId playerId, Vec2 to, Call<void()> onArrive) {
    if (PlayerSo* player = getPlayer(playerId)) player->doMovePath(flightPath(player->getPosition(), to), onArrive);
}

// Plays only the cast. Callers show the hits themselves with playHurtSkill.
void SceneView::doPlaySkillEffect(int skillId, ActorSo& caster, const std::vector<ActorId>& targets) {
    skillView_->playSkill(skillId, caster, targets);
}

// If an attacker has no target and hits the main player, he turns to where the main player stands now.
static Vec2 aimOf(const SC_BATTLE_SEESKILL& skill, const MainPlayerSo* mainPlayer) {
    bool hitsHim = mainPlayer && contains(skill.results, mainPlayer->getObjId(), &SkillResult::targetId);
    if (hitsHim && skill.targetId == ActorId::None) return mainPlayer->getPosition();
    // An attacker with a target, or one who doesn't hit the main player, aims at the packet's
    // point.
    return {float(skill.aimX), float(skill.aimY)};
}

// The main player's own attack was shown when he used the skill.
void SceneView::onServerBattleSeeskill(const SC_BATTLE_SEESKILL& skill) {
    ActorSo* attacker = getActor(skill.attackerId);
    // The null check matters: an absent attacker would otherwise equal an absent main player and
    // count as his own.
    bool isHisOwn = attacker && attacker == getMainPlayer();
    // For these skills the hits are dropped as well as the cast, unless the main player is the
    // attacker.
    if (!isHisOwn && contains(SkillConsts::IceSkySkillIdList, skill.skillId)) return;

    if (attacker && !isHisOwn) {
        attacker->setTargetID(skill.targetId);
        attacker->doAttack(skill.skillId, aimOf(skill, getMainPlayer()));
        // An actor who isn't drawn still gets his target and his attack, but no effect. The hits
        // below are shown in both cases.
        if (attacker->getRo()) doPlaySkillEffect(skill.skillId, *attacker, targetsOf(skill.results));
    }
    skillView_->playHurtSkill(skill.skillId, skill.attackerId, skill.results);
}

void SceneView::onServerBattleSkillresult(const SC_BATTLE_SKILLRESULT& result) {
    if (ActorVo* actor = sceneModel().getActor(result.actorId)) actor->setHp(result.hp);
}

// The effect lies at the trap's own point and has no targets. The actor serves only as its caster,
// yet he must be drawn for it to be shown.
void SceneView::onServerBattleTrapSkill(const SC_BATTLE_TRAP_SKILL& trap) {
    ActorSo* actor = getActor(trap.actorId);
    Vec2 middle{float(trap.x), float(trap.y)};
    if (actor && actor->getRo()) skillView_->playSkill(trap.skillId, *actor, {}, middle);
}

// Only the main player's magic weapon is seen attacking.
void SceneView::onServerBattleSeeExtKungSkill(const SC_BATTLE_SEEFBSKILL& packet) {
    const CompanionSkill& skill = packet.skill;
    ActorSo* owner = getActor(skill.ownerId);
    if (!owner) return;
    if (owner == getMainPlayer()) {
        // Hiding his own weapon hides its hits too. If the weapon merely has no object, only the
        // cast is left out.
        if (mainPlayerSo_->getVo().getIsHideExtKung()) return;
        if (mainPlayerSo_->getExtKungSo()) doPlaySkillEffect(skill.skillId, *owner, targetsOf(skill.results));
    }
    skillView_->playHurtSkill(skill.skillId, skill.ownerId, skill.results);
}

void SceneView::onServerBattleSeePetSkill(const SC_BATTLE_SEEPETSKILL& packet) {
    PlayerSo* owner = getPlayer(packet.skill.ownerId);
    if (!owner) return;
    // The main player's pet follows his own switch, the pets of others the general setting that
    // masks effects.
    bool isHidden = owner == getMainPlayer() ? owner->getVo().getIsHidePet() : Settings::isOn(SETTINGS_ID_MASK_EFFECT);
    if (isHidden) return;

    // A pet exists only as long as its owner is drawn.
    auto attack = [this, skill = packet.skill, pet = WeakRef(owner->getPetSo())] {
        // This also runs later from timers, so the skill is a copy and the pet a weak reference.
        // If the pet has gone by then, its cast is left out and the hits still appear.
        if (pet) doPlaySkillEffect(skill.skillId, *pet.get(), targetsOf(skill.results));
        skillView_->playHurtSkill(skill.skillId, skill.ownerId, skill.results);
    };
    attack();
    // With the call above, the hits come at 0, 0.2 and 0.4 seconds. The timers belong to the map,
    // so a late hit can't appear on the next one.
    for (double delay : laterPetAttacks) timers().after(untilMapIsLeft_, delay, attack);
}

void SceneView::onServerBattleSing(const SC_BATTLE_SING& sing) {
    if (!mainPlayerSo_ || sing.actorId != mainPlayerSo_->getObjId()) return;
    // Tested before the end time, because an interrupted action may still have its end ahead and
    // would otherwise be started again.
    if (sing.stopReason == BattleDefine::SING_STOP_REASON_BREAK) {
        say(textInterrupted);
    } else if (sing.endTime > gameClock().getServerTime().seconds) {
        // If the player has walked on meanwhile, the server ends the gathering when it hears of that.
        bool hasLeft = mainPlayerSo_->isMoveState() || mainPlayerSo_->isRushState();
        if (!hasLeft) mainPlayerSo_->doGather(sing.skillId);
        // Leaves before the event at the end, which would hide the bar of a gathering in progress.
        // With the server's clock at 100, an end time of 103 starts one; at 103 the same end time
        // counts as finished.
        return;
    } else {
        // The cast gives null if the target has gone or can't be gathered. The bar is removed all
        // the same.
        auto* gathered = dynamic_cast<CollectDropVo*>(sceneModel().getActor(mainPlayerSo_->getGatherId()));
        if (gathered) gathered->setHasCollectDone(true);
        worldNeeds().removeCollectDropHpBar();
    }
    eventBus().dispatch(Event::MainUIHideCollectBar{});
}
