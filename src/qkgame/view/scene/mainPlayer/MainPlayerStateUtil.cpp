#include "qkgame/view/scene/mainPlayer/MainPlayerStateUtil.h"

#include "config/SceneRow.h"
#include "core/base/Stage.h"
#include "core/utils/Math.h"
#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"

namespace MainPlayerStateUtil {

using StateConsts::States;

static MainPlayerSo* he() { return sceneView() ? sceneView()->getMainPlayer() : nullptr; }

// ---- what he does

int getPlayerState() { return he() ? he()->getStatesConsts() : -1; }
bool getPlayerIsIdle() { return getPlayerState() == States::Idle; }
bool getPlayerIsMove() { return getPlayerState() == States::Move; }
bool getPlayerIsJump() { return getPlayerState() == States::Jump; }
bool getPlayerIsAttack() { return getPlayerState() == States::Attack; }
bool getPlayerIsFly() { return getPlayerState() == States::Fly; }
bool getPlayerIsRush() { return getPlayerState() == States::Rush; }
bool getPlayerIsJumpPoint() { return getPlayerState() == States::JumpPoint; }
bool getPlayerIsFlyShoes() { return getPlayerState() == States::FlyShoe; }
bool getPlayerIsGather() { return getPlayerState() == States::Gather; }
bool getPlayerIsDizzy() { return getPlayerState() == States::Dizzy; }
bool getPlayerIsDied() { return getPlayerState() == States::Died; }
bool getPlayerIsJumpClassfyState() { return he() && (he()->getRideIsChanging() || he()->isJumpClassfyState()); }
bool getPlayerIsRideChanging() { return he() && he()->getRideIsChanging(); }
bool getPlayerIsChangingMap() { return he() && he()->isChangeMapFlyState(); }
bool getPlayerIsHooking() { return OnHookController::getIsAutoBattle(); }
bool getPlayerIsAutoFinding() { return he() && he()->getIsAutoFindingState(); }

// ---- how he fares

bool getPlayerIsChangingFigure() { return he() && he()->getIsChangingFigure(); }
bool getPlayerHasHorse() { return he() && he()->getHasRide(); }
bool getPlayerIsInPkState() { return he() && he()->getVo().getIsInPkState(); }
bool getPlayerIsRedNameState() { return he() && he()->getVo().getIsRedName(); }
bool getPlayerIsConvoying() { return he() && he()->getIsConvoying(); }
std::int64_t getPlayerHp() { return sceneModel().getMainPlayer() ? sceneModel().getMainPlayer()->getHp() : 0; }

// ---- where he is

Vec2 getPlayerPosition() { return sceneModel().getMainPlayer() ? sceneModel().getMainPlayer()->getPosition() : Vec2{}; }
Vec2 getPositionInScene() { return he() ? sceneView()->rootNode().convertToWorldSpace(he()->getPosition()) : Vec2{}; }
Vec2 getCollectPositionInScreen() { return {stage().width() / 2, stage().height() / 2}; }
bool getPlayerIsInSafeArea() { return he() && he()->getIsInSafeArea(); }
bool getPlayerIsInSwimArea() { return he() && he()->getIsInSwimArea(); }
bool getPlayerIsInShoalArea() { return he() && he()->getIsInShoalArea(); }

bool getPlayerTalkToNpc(int mapId, int npcId) {
    const SceneRow* map = conf::scene().find(mapId);
    const SceneNpc* npc = map ? findById(map->npc, npcId) : nullptr;
    if (!he() || !npc || mapId != master().getCurMapId()) return false;
    return Math::distance(he()->getPosition(), {npc->posx, npc->posy}) <=
           float(BattleDefine::GRID_LENGTH * npc->radius);
}

// ---- his target and his skills

BaseSo* getPlayerTargetSo() { return he() ? he()->getTarget() : nullptr; }
ActorId getPlayerTargetId() { return he() ? he()->getTargetID() : ActorId::None; }
Vec2 getTargetPosition() { return getPlayerTargetSo() ? getPlayerTargetSo()->getPosition() : Vec2{}; }

bool isTargetLive() {
    const ActorVo* target = sceneModel().getActor(getPlayerTargetId());
    return target && !target->isDead();
}

bool getPlayerSkillIsCd(int skillId) { return master().skills().isSkillCd(skillId); }

bool getPlayerSkillCanUse(int skillId) {
    if (getPlayerIsJump() || getPlayerIsDied() || getPlayerIsDizzy() || getPlayerIsAttack() || getPlayerIsRush())
        return false;
    if (getPlayerHasHorse() && getPlayerIsInSwimArea()) return false;
    return !getPlayerSkillIsCd(skillId);
}

static std::optional<int> firstReadySkill(const std::vector<int>& skills) {
    auto ready = std::ranges::find_if_not(skills, getPlayerSkillIsCd);
    return ready == skills.end() ? std::nullopt : std::optional(*ready);
}

std::optional<int> getPlayerCurSkillId() {
    if (getPlayerIsChangingFigure()) return firstReadySkill(sceneModel().getChangingFigureSkillList());
    return firstReadySkill(onHookModel().autoSkillList);
}

}
