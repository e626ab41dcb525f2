// Handles the server's packets about attacks. Attackers that aren't shown have no animation, but their damage counts.

#include "config/SkillRow.h"
#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "core/utils/Clock.h"
#include "modules/master/Master.h"
#include "qkgame/MainUIEvents.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/control/SceneController.h"
#include "qkgame/control/ScenePacketRouter.h"
#include "qkgame/control/SceneRecords.h"
#include "qkgame/earlier/actors/HurtManager.h"
#include "qkgame/earlier/fights/Fights.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/earlier/others/CollectThing.h"
#include "qkgame/earlier/others/Monster.h"
#include "qkgame/model/SceneModel.h"

using namespace BattleDefine;

namespace earlier::Fights {

// Null for an actor that isn't drawn, and also while there is no scene, so each handler must check
// it.
static Role* roleOf(ActorId id) { return battleScene() ? battleScene()->getRoleByRoleId(id) : nullptr; }
static bool isMe(const Role* role) { return role && role->isMainPlayerType(); }

static std::vector<Role*> rolesOf(const std::vector<SkillResult>& results) {
    std::vector<Role*> roles;
    for (const SkillResult& result : results) {
        // Targets that aren't drawn are dropped, so the list may be shorter than the results.
        if (Role* role = roleOf(result.targetId)) roles.push_back(role);
    }
    return roles;
}

// ---- damage and effects

static void showHurts(const SkillResult& result, Role& target, bool isMine, Vec2 from, AttackerType kind, int skillId) {
    HurtManager& hurts = battleScene()->getHurts();
    for (const Hurt& hurt : result.hurtList) {
        // An entry of type UPDTATE_HP carries hit points, not a hit, and a shield that absorbed 0
        // isn't worth a number.
        bool isShown = hurt.hurtType != BATTLE_HURT_TYPE_UPDTATE_HP &&
                       (hurt.hurtType != BATTLE_HURT_TYPE_SHIELD_ABSORB || hurt.hurtValue > 0);
        if (!isShown) continue;
        // The main player sees what hurts him, whoever did it, but no number for a cure. On others
        // he sees only the numbers that are his own doing.
        if (isMe(&target) && hurt.hurtType != BATTLE_HURT_TYPE_CURE)
            hurts.doSelfHurtEffect(target, {.type = hurt.hurtType, .value = hurt.hurtValue, .onMainPlayer = true});
        else if (isMine && !isMe(&target))
            hurts.doEnemyHurtEffect(target, from, {.kind = kind, .type = hurt.hurtType, .value = hurt.hurtValue},
                                    skillId);
    }
}

static void doSkillResult(ActorId attackerId, Vec2 from, int skillId, const std::vector<SkillResult>& results,
                          AttackerType kind) {
    bool isMine = attackerId == actorId(master().attributes().playerId);
    for (const SkillResult& result : results) {
        Role* target = roleOf(result.targetId);
        if (!target) {
            // The target isn't drawn. If it was pushed back, its record must still move, or it
            // would later appear at the old place.
            ActorVo* unseen =
                result.moveType == BATTLE_MOVE_BREAK_BACK ? sceneModel().getActor(result.targetId) : nullptr;
            if (unseen) unseen->setPosition({float(result.nowPosX), float(result.nowPosY)});
            continue;
        }
        auto* monster = dynamic_cast<Monster*>(target);
        if (monster) monster->setAttackedFrom(from);
        // Someone idle and without a target turns to the main player who has hit him; a role that
        // is busy keeps its direction.
        if (isMine && !isMe(target) && target->isIdleState() && !target->getTarget()) target->updateDirection(from);
        showHurts(result, *target, isMine, from, kind, skillId);
        if (isMine) target->playHitEffect();
        // A monster that dies of this hit is neither pushed nor made to flinch.
        if (!monster || result.hp <= 0) continue;
        // A push is shown for any attacker because it changes the position; the flinch is only for
        // the main player's hits.
        if (result.moveType == BATTLE_MOVE_BREAK_BACK)
            monster->beatBackAction({float(result.nowPosX), float(result.nowPosY)});
        else if (isMine) monster->playHit();
    }
    // Comes after the loop, so the reactions above still see the roles as they were before the
    // hit. It also covers targets that aren't drawn.
    SceneRecords::applyHitPoints(results);
}

// A monster that attacks without a target looks at the main player, if it hits him.
static Vec2 aimOf(const SC_BATTLE_SEESKILL& skill, bool isMonster) {
    ActorId me = actorId(master().attributes().playerId);
    bool hitsMe = contains(skill.results, me, &SkillResult::targetId);
    // Null unless all conditions hold and the main player is drawn; then the point from the packet
    // is used.
    Role* he = isMonster && hitsMe && skill.targetId == ActorId::None ? roleOf(me) : nullptr;
    return he ? he->getPosition() : Vec2{float(skill.aimX), float(skill.aimY)};
}

// For the main player's own skill, the controller is told and just the ice-sky effect is started
// here. Other attackers get the full animation. The results are applied in every case, from the
// position in the packet, so no drawn attacker is needed.
static void handleBattleSeeSkill(const SC_BATTLE_SEESKILL& skill) {
    Vec2 from{float(skill.x), float(skill.y)};
    Role* attacker = roleOf(skill.attackerId);
    if (skill.attackerId == actorId(master().attributes().playerId)) {
        SceneController::onMainPlayerSkillSeen(skill.skillId);
        if (attacker && skill.skillId == ICE_SKY_SKILL_ID) showSkill(skill.skillId, *attacker, rolesOf(skill.results));
    } else if (attacker) {
        Role* target = roleOf(skill.targetId);
        // A target that is already dead doesn't replace the attacker's present one, but a missing
        // target clears it.
        if (!target || !target->isDiedState()) attacker->setTarget(target);
        auto* monster = dynamic_cast<Monster*>(attacker);
        attacker->updateDirection(aimOf(skill, monster));
        if (monster) monster->attack(skill.skillId);
        else attacker->useSkill(skill.skillId);
        // A player whose figure is masked shows no effects either, though his useSkill() has run
        // and his damage counts.
        bool isSeen = monster || !attacker->figure().isRiderMasked();
        if (isSeen) showSkill(skill.skillId, *attacker, rolesOf(skill.results));
    }
    doSkillResult(skill.attackerId, from, skill.skillId, skill.results, BATTLE_ATTCKER_TYPE_ROLE);
}

// ---- pets and magic weapons

static void handleBattleSeePetSkill(const SC_BATTLE_SEEPETSKILL& packet) {
    const CompanionSkill& skill = packet.skill;
    Role* owner = roleOf(skill.ownerId);
    if (Role* pet = owner ? owner->getPet() : nullptr) {
        // The main player's own pet isn't turned or animated from the packet; its effects are
        // shown like those of other pets.
        if (!isMe(owner)) {
            pet->updateDirection({float(skill.aimX), float(skill.aimY)});
            pet->useSkill(skill.skillId);
        }
        showSkill(skill.skillId, *pet, rolesOf(skill.results));
    }
    // The owner counts as the attacker, so the main player sees the numbers of his own pet.
    doSkillResult(skill.ownerId, {float(skill.x), float(skill.y)}, skill.skillId, skill.results,
                  BATTLE_ATTCKER_TYPE_PET);
}

static void handleBattleSeeFbSkill(const SC_BATTLE_SEEFBSKILL& packet) {
    const CompanionSkill& skill = packet.skill;
    Role* owner = roleOf(skill.ownerId);
    // Effects are shown for the main player alone, with him as the caster. isMe() is false for
    // null, which protects the use of *owner.
    if (isMe(owner)) showSkill(skill.skillId, *owner, rolesOf(skill.results));
    doSkillResult(skill.ownerId, {float(skill.x), float(skill.y)}, skill.skillId, skill.results,
                  BATTLE_ATTCKER_TYPE_TALISMAN);
}

// ---- damage without a skill

static void handleBattleSeehurt(const SC_BATTLE_SEEHURT& packet) {
    // Wrapped as a skill result so that showHurts() can be used. There is no attacker: the
    // victim's own position stands for the origin, and passing true for isMine shows the numbers
    // on anybody.
    SkillResult result{.targetId = packet.victimId, .hurtList = packet.hurtList};
    if (Role* victim = roleOf(packet.victimId))
        showHurts(result, *victim, true, victim->getPosition(), BATTLE_ATTCKER_TYPE_ROLE, 0);
    for (const Hurt& hurt : packet.hurtList) {
        // Here hurtValue is the new number of hit points, not a loss: 40 means that 40 are left.
        // Other entries don't change the record.
        if (hurt.hurtType == BATTLE_HURT_TYPE_UPDTATE_HP)
            SceneRecords::applyHitPoints({{.targetId = packet.victimId, .hp = hurt.hurtValue}});
    }
}

static void handleBattleSkillResult(const SC_BATTLE_SKILLRESULT& result) {
    Vec2 at{float(result.x), float(result.y)};
    Role* role = roleOf(result.actorId);
    // The record is looked up only if the role isn't drawn, so a drawn one isn't moved by this
    // packet unless it is a monster pushed back.
    ActorVo* unseen = role ? nullptr : sceneModel().getActor(result.actorId);
    if (unseen && result.hp > 0) unseen->setPosition(at);  // the target isn't drawn yet, and will appear there
    auto* monster = dynamic_cast<Monster*>(role);
    if (monster && result.hp > 0 && result.moveType == BATTLE_MOVE_BREAK_BACK) monster->beatBackAction(at);
    // Done last and also for 0 hit points, which the steps above skip.
    SceneRecords::applyHitPoints({{.targetId = result.actorId, .hp = result.hp}});
}

static void handleBattleTrapSkill(const SC_BATTLE_TRAP_SKILL& trap) {
    // The effect appears at the trap's place, not at the caster's, and has no targets. If the
    // caster isn't drawn, nothing is shown.
    if (Role* caster = roleOf(trap.actorId)) showSkill(trap.skillId, *caster, {}, Vec2{float(trap.x), float(trap.y)});
}

// ---- gathering

static void endGathering(Player& he) {
    he.setIsCollecting(false);
    eventBus().dispatch(Event::MainUIHideCollectBar{});
}

void breakOffGathering() {
    constexpr int textInterrupted = 6003;
    Player* he = battleScene() ? battleScene()->getPlayer() : nullptr;
    // The message must appear only if something was really broken off, so a call at any other time
    // does nothing.
    if (!he || !he->getIsCollecting()) return;
    say(textInterrupted);
    endGathering(*he);
}

// One packet type reports the start, the break and the success of gathering. Those about other
// actors are ignored.
static void handleBattleSing(const SC_BATTLE_SING& sing) {
    Player* he = battleScene() ? battleScene()->getPlayer() : nullptr;
    if (!he || sing.actorId != he->getObjId()) return;
    // An end in the future means a start: with the server at 100, an endTime of 105 begins the
    // bar. At 105 the same endTime counts as finished, unless the reason is a break.
    if (sing.endTime > gameClock().getServerTime().seconds && sing.stopReason != SING_STOP_REASON_BREAK) {
        const SkillRow* named = conf::skill().find(sing.skillId);
        // An unknown skill gets the row of the ordinary gathering skill, so the bar still has a
        // time and a text.
        const SkillRow& skill = named ? *named : conf::skill().at(COLLECT_SKILL_ID);
        he->setIsCollecting(true);
        // The table has milliseconds and the event takes seconds: 3000 becomes 3.0.
        eventBus().dispatch(Event::MainUIShowCollectBar{skill.sing_time / 1000.0, skill.sing_describe});
        return;
    }
    if (sing.stopReason == SING_STOP_REASON_BREAK) return breakOffGathering();
    endGathering(*he);  // must come first: the gathered thing may vanish at once, which would count as an interruption
    auto* thing = dynamic_cast<CollectThing*>(he->getTargetObj());
    // He may have changed his target in the meantime; then nothing is marked as done, but the bar
    // below still goes.
    if (thing) thing->getVo().setHasCollectDone(true);
    worldNeeds().removeCollectDropHpBar();
}

// A handler's parameter type is all that tells the packets apart, so each must take a type of its
// own. A new handler has no effect until it is added here.
void routePackets() {
    ScenePacketRouter& router = scenePacketRouter();
    router.route(handleBattleSeeSkill);
    router.route(handleBattleSeePetSkill);
    router.route(handleBattleSeeFbSkill);
    router.route(handleBattleSeehurt);
    router.route(handleBattleSkillResult);
    router.route(handleBattleTrapSkill);
    router.route(handleBattleSing);
}

}
