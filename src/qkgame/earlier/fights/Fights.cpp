/*
 * Carries the main player's attacks from the wish to the packet. attackWith, attack, gather and
 * the repetition in onFrame lead to playerUseSkill, which acts on the spot if the target is in
 * range, or else moves him nearer and leaves castOrGather behind as the callback for his arrival.
 * cast then finds whom the skill hits, stops him, starts his pose, tells the server and starts the
 * cooldown. The repetition is a flag in the shared State that onFrame reads. The same State limits
 * how many effects of other actors showSkill draws at a time.
 */
#include "qkgame/earlier/fights/Fights.h"

#include "config/SkillRow.h"
#include "core/Client.h"
#include "core/utils/Math.h"
#include "modules/master/Master.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/SkillBook.h"
#include "modules/settings/Settings.h"
#include "qkgame/Pursuits.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/earlier/actors/Skill.h"
#include "qkgame/earlier/fights/TargetManager.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/mainPlayer/PlayerManager.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/earlier/others/CollectThing.h"
#include "qkgame/model/AttackRules.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/FindPathUtil.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

namespace earlier::Fights {

namespace {

struct State {
    bool keepsAttacking = false;
    // In seconds. Starting an attack doesn't reset it, so the first repetition may come sooner
    // than a full interval.
    float sinceAttack = 0;
    std::deque<double> othersEffects;  // when each visible effect of another actor ends
};

State& fight() { return kept<State>(); }

}

// ---- the effects of skills

// False: too many effects of others are shown already.
static bool takeRoomForEffect(int skillId) {
    constexpr std::size_t max = 20;
    std::deque<double>& ends = fight().othersEffects;
    double now = timers().now();
    while (!ends.empty() && ends.front() < now) ends.pop_front();
    if (ends.size() >= max) return false;
    const SkillRow* skill = conf::skill().find(skillId);
    // pose_time is in milliseconds: 1500 holds the place for 1.5 seconds. Without a row or a pose
    // time, it is held for 1 second.
    ends.push_back(now + (skill && skill->pose_time ? skill->pose_time / 1000.0 : 1));
    return true;
}

void showSkill(int skillId, Role& caster, std::vector<Role*> targets, std::optional<Vec2> aim) {
    // His pet counts as his own here: its effects take no room from the limit for others.
    bool isHis = &caster == mainPlayer() || caster.getMaster() == mainPlayer();
    constexpr int trap = 16;  // shown despite the setting, as the player must avoid it
    const SkillRow* row = conf::skill().find(skillId);
    // A skill without a row isn't hidden by the setting.
    bool mayHide = &caster != mainPlayer() && row && row->effect_type != trap;  // the main player's pet isn't exempt
    if (mayHide && Settings::isOn(SETTINGS_ID_MASK_EFFECT)) return;
    // Comes after the setting's check, so that hidden effects take no room.
    if (!isHis && !takeRoomForEffect(skillId)) return;
    if (!isHis && skillId == BattleDefine::ICE_SKY_SKILL_ID) return;  // takes room, although it isn't shown
    const Map& map = battleScene()->getMap();
    auto skill = make<Skill>(SkillLogic{.id = skillId, .master = &caster, .targets = std::move(targets), .aim = aim});
    map.getFrontEffectLayer().addNode(skill->getFrontNode());
    map.getBackEffectLayer().addNode(skill->getBackNode());
    skill->show();
    skill->showSkillTargetEffect(map.getFrontEffectLayer());
}

// ---- the main player's attacks

// A point ahead of the player: 40 pixels along x, y, or both if the direction is diagonal.
static Vec2 aheadOf(const Player& he) {
    constexpr float distance = 40;
    // On a diagonal each part of the unit vector is about 0.71, which becomes 40; on a straight
    // way one part is about 0 and stays 0. The threshold of 0.5 also absorbs the rounding from
    // subtracting two positions. Facing diagonally thus gives (40, 40), a point about 57 pixels
    // away.
    auto step = [](float way) { return std::abs(way) < 0.5f ? 0 : std::copysign(distance, way); };
    Vec2 way = TargetManager::pointAhead(1) - he.getPosition();
    return he.getPosition() + Vec2{step(way.x), step(way.y)};
}

// Selects the nearest actor that the attack hits: on open maps and boss maps, never a player.
static void selectNearest(std::vector<Role*> hit) {
    bool hunts = MapTypeUtil::isInNormalMap() || MapTypeUtil::isInMapType(BattleDefine::MAP_TYPE_BOSS);
    // Works on a copy of the caller's list: a player dropped here isn't selected, but the skill
    // still hits him.
    std::erase_if(hit, [=](const Role* role) { return hunts && role->getObjType() == BattleDefine::OBJ_TYPE_HERO; });
    if (hit.empty()) return;
    Player& he = *mainPlayer();
    he.setTargetObj(*std::ranges::min_element(
        hit, {}, [&he](const Role* role) { return Math::distance(role->getPosition(), he.getPosition()); }));
    startAutoAttTarget();
}

static void cast(int skillId) {
    using namespace BattleDefine;
    Player& he = *mainPlayer();
    // Checked here and not just at the tap, because cast may run at the end of a walk during which
    // he died or was stunned.
    if (he.isDiedState() || he.getState() == ROLE_STATE_DIZZY) return;
    he.useRockerCacheDirection();
    // Found before a target is selected: without one, the area lies in the direction he faces, and
    // the choice below is made among those hit. The list isn't built again afterwards.
    std::vector<Role*> targets = TargetManager::getTargetList(skillId);
    if (!he.getTargetObj()) selectNearest(targets);  // the player turns to it, and the skill's effects fly there
    Obj* target = he.getTargetObj();
    Vec2 aim = target ? target->getPosition() : aheadOf(he);
    // Must come before he is made to stand, as the check needs his moving state.
    if (he.isMoveState()) he.synchronizePlayerPosition();
    he.standWithoutOrders();
    if (he.getIsAutoFindPath()) he.stopAutoFindPath();
    bool isAfloat = he.getIsSwimState() && he.getVo().getRide() > 0;
    bool standsUp = he.getIsRideUp() || (isAfloat && he.getVo().getIsRide() != ROLE_RIDE_STATE_STAND);
    if (standsUp && skillId != ICE_SKY_SKILL_ID) {
        // The server is told, and his own record is changed at once without waiting for an answer,
        // so the code below already sees him standing.
        SceneMessageSender::sendPlayerUpAndDownHorse(ROLE_RIDE_STATE_STAND);
        he.getVo().setIsRide(ROLE_RIDE_STATE_STAND);
    }
    he.useSkill(skillId);
    // The rage skill has no pose whose end would start a waiting order.
    if (he.isIdleState() && PlayerManager::hasOrder()) he.setDirty();

    std::vector<ActorId> ids;
    for (const Role* role : targets) ids.push_back(role->getObjId());
    SceneMessageSender::sendUseSkill(skillId, aim, he.getPosition(), ids);
    // The cooldown starts with the request. attackWith relies on this to refuse the next tap.
    master().skills().setSkillCd(skillId);
    if (skillId != ICE_SKY_SKILL_ID) showSkill(skillId, he, targets);
    // The sword's sound comes with its animation; only other attack sounds are started here.
    const SkillRow& skill = conf::skill().at(skillId);
    if (!contains(KNIFE_LIGHT_SOUND_EFFECT_LIST, skill.audio_attack.value_or(""))) Hero::playSkillAudioEffect(skillId);
    he.playSpellAudioEffect(skillId, contains(SKILL_XP_LIST, skillId));
    eventBus().dispatch(Event::MainPlayerAttack{});
}

// Gathering travels as a skill whose one target is the thing. Unlike cast, it starts no pose,
// cooldown or effect here.
static void castGathering(Obj& thing) {
    Player& he = *mainPlayer();
    if (he.isMoveState()) he.resetToStand();
    he.updateDirection(thing.getPosition());
    SceneMessageSender::sendUseSkill(BattleDefine::COLLECT_SKILL_ID, thing.getPosition(), he.getPosition(),
                                     {thing.getObjId()});
    OnHookController::onGatherRequest();
}

// Also runs as the callback of a walk, so the player and his target are looked up anew. Gathering
// needs a target; an attack without one still goes off in the direction he faces.
static void castOrGather(int skillId) {
    Obj* target = mainPlayer() ? mainPlayer()->getTargetObj() : nullptr;
    if (skillId != BattleDefine::COLLECT_SKILL_ID) cast(skillId);
    else if (target) castGathering(*target);
}

void playerUseSkill(int skillId) {
    constexpr float before = 20;  // distance from the target's edge at which the player stops
    if (!mainPlayer()) return;
    Player& he = *mainPlayer();
    Obj* target = he.getTargetObj();
    if (!target || he.checkSkillRange(skillId, *target)) return castOrGather(skillId);

    const Map& map = battleScene()->getMap();
    Vec2 way = target->getPosition() - he.getPosition();
    // He stands exactly on the target: there is no direction to approach from, and the division
    // below would be by zero.
    if (way == Vec2{}) return;
    float reach = target->getVo().getVolume() + before, range = 0;
    float length = way.length() - reach;
    // With a volume of 30, reach is 50. From 300 pixels away he goes 250 of them, which is 250/300
    // of `way`.
    Vec2 to = he.getPosition() + way * (length / way.length());
    if (!map.isPixelAttainable(to)) {  // behind a wall, for example: the player walks around it
        to = target->getPosition();
        // The path leads to the target itself now, but he may stop as soon as he is within `reach`
        // of it.
        range = reach;
    }
    // The target's own point can't be walked on either. A role's destination is tried first, then
    // the nearest valid ground; if there is none, the target is given up.
    if (!map.isPixelAttainable(to)) {
        auto* role = dynamic_cast<Role*>(target);
        bool comesOut = role && map.isPixelAttainable(role->getTargetPoint().at);
        std::optional<Vec2> ground = comesOut ? role->getTargetPoint().at : findPathUtil().findNearestVilidPoint(to);
        if (!ground) return he.setTargetObj(nullptr);
        to = *ground;
        length = (to - he.getPosition()).length();
        // The new point isn't the target, so he has to arrive there exactly.
        range = 0;
    }
    auto attack = [skillId] { castOrGather(skillId); };
    bool dashes = skillId != BattleDefine::COLLECT_SKILL_ID && he.isCanFastMove();
    // A dash goes straight to its end. It is ruled out when the path must lead around something,
    // which is when range isn't 0.
    if (dashes && range == 0 && length <= BattleDefine::ROLE_FAST_MOVE_LENGTH)
        return PlayerManager::playerFastMove(to, attack);
    PlayerManager::playerMove(to, {.range = range, .callback = attack, .isCanFastMove = dashes});
}

std::optional<int> getReadySkill() {
    // Needs a main player; so does tryAttack.
    const Player& he = *mainPlayer();
    if (he.getIsChangingFigure()) {
        const Obj* target = he.getTargetObj();
        std::optional<int> own = sceneModel().getChangingFigureSkill(target ? target->getObjId() : ActorId::None);
        return own && he.checkIsSkillCanUse(*own) ? own : std::nullopt;
    }
    // The order of the list is the priority.
    auto* ready = findIf(onHookModel().autoSkillList, [&he](int skillId) { return he.checkIsSkillCanUse(skillId); });
    return ready ? std::optional(*ready) : std::nullopt;
}

bool tryAttack() {
    Obj* target = mainPlayer()->getTargetObj();
    if (!target || !TargetManager::checkIsTargetCanAttack(*target)) return false;
    // Having no ready skill still counts as success, so that onFrame keeps attacking through a
    // cooldown.
    if (std::optional<int> skillId = getReadySkill()) playerUseSkill(*skillId);
    return true;
}

// ---- repeated attacks

void startAutoAttTarget() { fight().keepsAttacking = true; }
void stopAutoAttTarget() { fight().keepsAttacking = false; }

static bool isBusy() {
    using namespace BattleDefine;
    constexpr std::array busy{ROLE_STATE_SKILL, ROLE_STATE_JUMP, ROLE_STATE_DIZZY};
    return contains(busy, mainPlayer()->getState());
}

void attackWith(int skillId) {
    if (!mainPlayer()) return;
    const SkillBook& skills = master().skills();
    // A skill for which checkWarSkillExist holds passes even during its cooldown.
    if (!skills.checkWarSkillExist(skillId) && skills.isSkillCd(skillId)) return;
    Player& he = *mainPlayer();
    bool interruptsAttack =
        skillId == BattleDefine::ICE_SKY_SKILL_ID && he.getState() == BattleDefine::ROLE_STATE_SKILL;
    if (isBusy() && !interruptsAttack) {
        // Many players tap the attack button without a pause. This mustn't replace a waiting skill.
        bool isPlainHit = getSkillConfig(skillId).pos == SKILL_POS_1;
        if (isPlainHit && PlayerManager::hasAttackOrder()) return;
        // The order calls attackWith again, so cooldown and target are checked anew when its turn
        // comes.
        return PlayerManager::setWaitingOrder([skillId] { attackWith(skillId); }, true);
    }
    const Role* target = he.getTarget();
    // While auto-fight is active, a target left behind is kept.
    bool isLeftBehind = target && !OnHookController::isActive() && AttackRules::isLeftBehind(target->getVo());
    if (!target || isLeftBehind || !TargetManager::checkIsTargetCanAttack(*target)) {
        Obj* nearest = TargetManager::getNearest(ObjectType::Monster);
        // A monster out of range isn't chased: the target is cleared, and the skill is cast where
        // he stands.
        he.setTargetObj(nearest && he.checkSkillRange(skillId, *nearest) ? nearest : nullptr);
    }
    pursuits().onManualControl();
    playerUseSkill(skillId);
    startAutoAttTarget();
}

void onFrame(float seconds) {
    if (!fight().keepsAttacking || !battleScene()->getPlayer()) return;
    fight().sinceAttack += seconds;
    if (fight().sinceAttack < BattleDefine::AUTO_ATTTARGET_TIME) return;
    // Also reset if he turns out not to be idle: the next try then comes a full interval later,
    // and the flag stays set.
    fight().sinceAttack = 0;
    if (mainPlayer()->isIdleState() && !tryAttack()) stopAutoAttTarget();
}

void attack(Obj& target) {
    // Must be read before the target is replaced in the next line.
    bool isNew = mainPlayer()->getTargetObj() != &target;
    mainPlayer()->setTargetObj(&target);
    // The reason is shown once per target.
    if (!(isNew ? TargetManager::mayAttackOrSay(target) : TargetManager::checkIsTargetCanAttack(target))) return;
    mainPlayer()->stopAutoFindPath();
    startAutoAttTarget();
    tryAttack();
}

void gather(CollectThing& thing) {
    // Another tap on the same thing mustn't start the gathering over.
    if (mainPlayer()->getIsCollecting() && mainPlayer()->getTargetObj() == &thing) return;
    if (isBusy()) {
        // Keeps the id and not the reference, as the thing may be gone when the order's turn
        // comes.
        return PlayerManager::setWaitingOrder([id = thing.getObjId()] {
            auto* stillThere = dynamic_cast<CollectThing*>(battleScene()->getObj(id));
            if (stillThere) gather(*stillThere);
        });
    }
    mainPlayer()->setTargetObj(&thing);
    mainPlayer()->stopAutoFindPath();
    playerUseSkill(BattleDefine::COLLECT_SKILL_ID);
}

}
