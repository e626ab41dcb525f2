// Orders to the main player. The scene controller checks whether he can follow them; the view carries them out.

#include "core/Client.h"
#include "core/base/UserAction.h"
#include "core/dialogs/Offline.h"
#include "core/ui/Helpers.h"
#include "core/utils/Math.h"
#include "core/utils/SharedTexts.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerChecks.h"
#include "modules/master/SkillBook.h"
#include "qkgame/Pursuits.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/control/SceneController.h"
#include "qkgame/control/TargetController.h"
#include "qkgame/model/AttackRules.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/FindPathUtil.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerMapMover.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerStateUtil.h"
#include "qkgame/view/scene/scene_objects/fixtures/NpcSo.h"
#include "qkgame/view/scene/util/CommandQueueUtill.h"

namespace SceneController {

static constexpr int textDizzy = 89000, textNoTarget = 86100, textOnlyBySigns = 6351;
static constexpr float tooLongJump = 800;

// Put this last in a guard: it speaks as a side effect, and must not blame dizziness when the
// action is off for another reason.
static bool mayActOrSay(const MainPlayerSo& player) {
    if (player.isDizzyState()) say(textDizzy);  // no sound: in a fight, players tap again and again
    return !player.isDizzyState();
}

// ---- walking

// Always returns false, because the player isn't on his way yet.
static bool queueMove(std::optional<int> mapId, Vec2 to, const MoveOptions& options) {
    // `force` isn't passed on, because it only decides whether the order waits, and that is
    // settled by now.
    CommandQueueUtill::addCommand(CommandQueueUtill::Move{mapId, to, options.onArrive, options.radius, options.autoFind,
                                                          options.fly, options.byAutoFight});
    return false;
}

// True if the hero has no flight left but the scene graph finds a way on foot. An empty way gives
// false, so startMove may still try a flight.
static bool mustWalkTo(int mapId) {
    if (PlayerChecks::hasFlightLeft() || MapTypeUtil::isTargetInBoss(mapId)) return false;
    Vec2 here = getMainPlayerSo()->getPosition();
    return !sceneModel().getSceneGraph().spanMapMove(master().getCurMapId(), mapId, here).empty();
}

// The caller has checked that the main player exists. The result is true only if the view has
// taken the order; a queued or refused one gives false.
static bool startMove(std::optional<int> mapId, Vec2 to, const MoveOptions& options) {
    MainPlayerSo* player = getMainPlayerSo();
    bool isThisMap = !mapId || mapId == master().getCurMapId();
    sceneView()->mapMover().clearMove();  // or the hero would follow the old route on the next map
    bool isBusy = !player->getCanChangeToMove();
    // A busy hero with an order for another map goes on from here, since he may turn out to fly.
    // If he has to walk, the order is queued further down.
    if (isBusy && (isThisMap || options.force)) return queueMove(mapId, to, options);
    if (!mayActOrSay(*player)) return false;

    // The hero is looked up again on arrival, as the old pointer may be stale by then. The flag is
    // cleared before onArrive, so a new automatic walk begun there keeps its own flag.
    auto arrive = [onArrive = options.onArrive] {
        if (MainPlayerSo* arrived = getMainPlayerSo()) arrived->setIsAutoFindingState(false);
        onArrive();
        eventBus().dispatch(Event::RoleMovePathComplete{});
    };
    // None means that nothing speaks against flying.
    std::optional<int> whyNotFly =
        MapTypeUtil::isTargetInBoss(mapId) ? std::nullopt : MainPlayerStateUtil::whyNotFlyTo(to, mapId);
    // With `fly` unset this runs for the message alone, because the next line demands an explicit
    // true. With false the reason isn't told.
    bool mayFly = options.fly.value_or(true) ? pursuits().isAllowedOrSay(whyNotFly) : !whyNotFly;
    // An unset `fly` doesn't equal true. Example: `fly` is true and flying is allowed, but no
    // flight is left and a way on foot exists, so mustWalkTo gives true and he walks.
    bool flies = options.fly == true && mayFly && !(mapId && mustWalkTo(*mapId));
    if (isBusy && !flies) return queueMove(mapId, to, options);  // only flights to another map start at once
    bool isOnHisWay = flies ? sceneView()->playerFlySnapMapMove(mapId, to, arrive, options.radius)
                            : sceneView()->playerSnapMapMoveTo(mapId, to, arrive, options.radius);
    // An automatic order sets the flag even if it is queued. An order by hand clears it only once
    // he is on his way, so a failed one leaves the flag as it was.
    if (options.autoFind || isOnHisWay) player->setIsAutoFindingState(options.autoFind);
    return isOnHisWay;
}

bool mainPlayerMoveTo(std::optional<int> mapId, Vec2 to, MoveOptions options) {
    MainPlayerSo* player = getMainPlayerSo();
    if (!player) return false;
    if (options.autoFind) {
        player->forgetInterruptedWalk();
        // The map is fixed now, so that a resumed walk still leads there after the hero has
        // changed maps.
        int map = mapId.value_or(master().getCurMapId());
        // The repeat captures `options` before onArrive is replaced. A resumed walk thus wraps the
        // caller's own callback again, not one that is already wrapped.
        options.onArrive = pursuits().walk(map, options.onArrive, [=] { mainPlayerMoveTo(map, to, options); });
    } else if (!options.byAutoFight && UserAction::isCurrent()) {
        pursuits().onManualControl();
    }
    bool isOnHisWay = startMove(mapId, to, options);
    // Goes out even when startMove returned false, so listeners also hear of queued and refused
    // orders.
    eventBus().dispatch(Event::PlayerMoveToStart{options.byAutoFight, options.autoFind});
    return isOnHisWay;
}

void playerRockerMove(Vec2 aim) {
    struct Dizziness : NewAtLogin {
        bool isTold = false;  // the joystick asks in each frame, but the message shows once
    };
    MainPlayerSo* player = getMainPlayerSo();
    if (!player) return;
    // Stores the new state and yields the one before, so the message comes only when dizziness
    // begins. Frames of clear, dizzy, dizzy, clear, dizzy speak at the second and the fifth. It
    // must run before the return below, and also while he is clear, or the next dizziness would
    // stay silent.
    bool wasTold = std::exchange(kept<Dizziness>().isTold, player->isDizzyState());
    if (player->isDizzyState()) {
        if (!wasTold) say(textDizzy);
        return;
    }
    pursuits().onManualControl();
    player->setIsAutoFindingState(false);
    sceneView()->playerRockerMove(aim);
    eventBus().dispatch(Event::PlayerChangeState{});
    eventBus().dispatch(Event::CloseTreasureGuide{});
}

void playerRockerStand() {
    if (sceneView()) sceneView()->playerRockerStand();
}

void playerRideChange(bool up) {
    if (MainPlayerSo* player = getMainPlayerSo()) player->doPlayerRideChange(up);
}

// ---- jumping and flying

static Vec2 landingPointOf(const MainPlayerSo& player) {
    // The goal of a walk comes before the joystick's direction; without either, the util decides.
    if (std::optional<Vec2> goal = player.getCurMoveTargetPt())
        return MainPlayerStateUtil::getPlayerJumpPointByPt(*goal);
    if (std::optional<Vec2> way = player.getRockerDirection())
        return MainPlayerStateUtil::getPlayerJumpPointByDirVector(*way);
    return MainPlayerStateUtil::getPlayerJumpPointByDir();
}

void playerDoJump() {
    MainPlayerSo* player = getMainPlayerSo();
    if (!player || player->getRideIsChanging() || sayIfOffline() || !mayActOrSay(*player)) return;
    Vec2 landing = landingPointOf(*player);
    // Turns the jump round. From (100, 100) with a landing at (160, 100), the vector is (-60, 0),
    // away from the exit. The checks below then apply to the new landing.
    if (OnHookController::wouldJumpIntoExit(landing))
        landing = MainPlayerStateUtil::getPlayerJumpPointByDirVector(player->getPosition() - landing);
    if (Math::distance(landing, player->getPosition()) >= tooLongJump) return;
    if (!findPathUtil().mayJump(player->getPosition(), landing)) return refuse(textOnlyBySigns);
    if (const BaseSo* target = player->getTarget()) AttackRules::noteJump(landing, target->getVo());
    playerJumpTo(landing);
}

// Checks neither dizziness nor distance; playerDoJump does that first. Without a view, `onEnd` is
// never called.
void playerJumpTo(Vec2 to, Call<void()> onEnd) {
    if (sceneView()) sceneView()->playerJumTo(to, std::move(onEnd));
}

void playerFlyIntoMap(Call<void()> onEnd) {
    MainPlayerSo* player = getMainPlayerSo();
    if (!player) return;
    player->doFlyIntoMap([player, onEnd] {
        // The queue is emptied before `onEnd` runs, so that an order given there isn't lost.
        CommandQueueUtill::clearCommand();
        player->doIdle();
        onEnd();
    });
}

// ---- talking

void setNpcChoosed(int npcId, bool speaks) {
    NpcSo* npc = getNpcSo(npcId);
    if (!npc) return;
    npc->setChoosed(true);
    if (speaks) npc->say();
}

// Runs on arrival and finds the NPC by id, since he may not have been in view when the walk was
// ordered. The events go out even if he isn't there.
static void talkTo(int npcId) {
    setNpcChoosed(npcId, true);
    eventBus().dispatch(Event::NPCClicked{npcId});
    eventBus().dispatch(Event::SwitchToSkillLayer{});
    if (getMainPlayerSo() && getNpcSo(npcId)) getMainPlayerSo()->setDirToTarget(*getNpcSo(npcId));
}

void playerGotoNpc(std::optional<int> mapId, int npcId, std::optional<bool> fly) {
    if (!getMainPlayerSo()) return;
    int map = mapId.value_or(master().getCurMapId());
    if (map != master().getCurMapId() && !MapTypeUtil::isInOpenWorld()) return refuse(texts::cannotGoFromHere);
    const SceneNpc& npc = SceneModel::getNpcConfig(map, npcId);
    resetMainPlayerTargetId();
    // An NPC who isn't in view yet is skipped here; talkTo marks him on arrival.
    setNpcChoosed(npcId, false);

    // Only (0, 0) means that there is no talk point; (0, 300) is one. The hero must reach a talk
    // point exactly, but may stop `vradius` grid cells away from the NPC's own position.
    bool hasTalkPoint = npc.talkx != 0 || npc.talky != 0;
    Vec2 goal = hasTalkPoint ? Vec2{npc.talkx, npc.talky} : Vec2{npc.posx, npc.posy};
    float radius = hasTalkPoint ? 0 : float(BattleConsts::GRID_LENGTH * npc.vradius);
    auto talk = [npcId] { talkTo(npcId); };
    mainPlayerMoveTo(map, goal, {.onArrive = talk, .radius = radius, .autoFind = true, .fly = fly});
}

// ---- fighting

static ActorId chosenEnemy(const MainPlayerSo& player) {
    const BaseSo* target = player.getTarget();
    bool isEnemy = target && !target->isCollectType() && TargetController::checkIsTargetCanAttack(*target);
    return isEnemy ? target->getObjId() : ActorId::None;
}

void playerTryAttack(int skillId) {
    const SkillBook& skills = master().skills();
    // A skill that passes checkWarSkillExist goes on even during its cooldown.
    if (!skills.checkWarSkillExist(skillId) && skills.isSkillCd(skillId)) return;
    MainPlayerSo* player = getMainPlayerSo();
    if (!player || !mayActOrSay(*player)) return;
    const BaseSo* target = player->getTarget();
    // Dropped before chosenEnemy reads the target, which then yields None and leaves the choice to
    // the view.
    if (target && !OnHookController::isActive() && AttackRules::isLeftBehind(target->getVo()))
        resetMainPlayerTargetId();
    pursuits().onManualControl();
    sceneView()->playerAttack(skillId, chosenEnemy(*player));
}

void playerClickAttack(ActorId targetId) {
    if (!getMainPlayerSo()) return;
    if (std::optional<int> skillId = MainPlayerStateUtil::getPlayerCurSkillId())
        sceneView()->playerAttack(*skillId, targetId, IfGone::attackNobody);
}

void playerChangeTarget() {
    static constexpr ObjectType kinds[] = {ObjectType::Monster, ObjectType::Player};
    if (!getMainPlayerSo()) return;
    // If there is no other target, the old one stays, and the message appears only when he has
    // none at all.
    if (BaseSo* next = TargetController::getTabTarget(kinds)) setMainPlayerTargetId(next->getObjId());
    if (!getMainPlayerTarget()) refuse(textNoTarget);
}

void setMainPlayerTargetId(ActorId id) {
    if (MainPlayerSo* player = getMainPlayerSo()) player->setTargetID(id);
}

void resetMainPlayerTargetId() {
    if (MainPlayerSo* player = getMainPlayerSo()) player->resetTargetID();
}

void onMainPlayerSkillSeen(int skillId) {
    if (master().skills().skillList.contains(skillId)) eventBus().dispatch(Event::PlayerSkillUse{});
}

// ---- coming back to life

void playerRelive(ActorId playerId, Vec2 at, std::int64_t hp) {
    // The figure and the record may exist without each other. The figure revives first, then the
    // record gets place and hit points, and updatePos comes last because it needs the new place.
    // Only the main player's point goes through getStandingPlace.
    PlayerSo* figure = sceneView() ? sceneView()->getPlayer(playerId) : nullptr;
    if (figure) figure->doRelive();
    PlayerVo* player = sceneModel().getPlayer(playerId);
    if (!player) return;
    player->setPosition(player->isMainPlayer() ? sceneModel().getStandingPlace(at) : at);
    player->setHp(hp);
    if (figure) figure->updatePos();
}

void reviveInPlace() {
    MainPlayerSo* player = getMainPlayerSo();
    if (player && player->isDiedState()) player->doRelive();
}

// ---- looks

void updateMainPlayerTitleRo() {
    if (MainPlayerSo* player = getMainPlayerSo()) player->updateTitleRenderObject();
}

void showOrHidePlayerFigure(const Event::ChangeMountFigureShowState& change) {
    if (MainPlayerSo* player = getMainPlayerSo()) player->showOrHideFigure(change.str_type, !change.state);
}

}
