/*
 * Answers questions about the main player for callers that hold no pointer to him. The figure is
 * looked up through the scene view at each question about it, since a new map brings a new figure;
 * position and cooldowns come from the scene model and the skill book instead. Without a figure,
 * questions about it give -1, false or no ID.
 */
#include "qkgame/view/scene/mainPlayer/MainPlayerStateUtil.h"

#include "config/SceneRow.h"
#include "core/utils/Math.h"
#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerMapMover.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/scene/util/CommandQueueUtill.h"

namespace MainPlayerStateUtil {

using StateConsts::States;

static MainPlayerSo* player() { return sceneView() ? sceneView()->getMainPlayer() : nullptr; }

int getPlayerState() { return player() ? player()->getStatesConsts() : -1; }
bool getPlayerIsJump() { return getPlayerState() == States::Jump; }
bool getPlayerIsJumpClassfyState() {
    return player() && (player()->getRideIsChanging() || player()->isJumpClassfyState());
}
bool getPlayerIsChangingMap() { return player() && player()->isChangeMapFlyState(); }
bool getPlayerIsAutoFinding() { return player() && player()->getIsAutoFindingState(); }
bool getPlayerIsOnHisWay() {
    // Without a figure the state is -1, which also differs from idle, so the return line has to
    // ask for the figure again.
    bool isToSetOut = CommandQueueUtill::getCommandNum() > 0 && getPlayerState() != States::Idle;
    bool isInExit = player() && !player()->isMoveState() && sceneView()->mapMover().awaitsNextMap();
    return player() && (isToSetOut || isInExit || player()->getIsOnHisWay());
}

bool getPlayerIsChangingFigure() { return player() && player()->getIsChangingFigure(); }
bool getPlayerIsInPkState() { return player() && player()->getVo().getIsInPkState(); }
bool getPlayerIsRedNameState() { return player() && player()->getVo().getIsRedName(); }
bool getPlayerIsConvoying() { return player() && player()->getIsConvoying(); }

Vec2 getPlayerPosition() { return sceneModel().getMainPlayer() ? sceneModel().getMainPlayer()->getPosition() : Vec2{}; }
bool getPlayerIsInSafeArea() { return player() && player()->getIsInSafeArea(); }

bool getPlayerTalkToNpc(int mapId, int npcId) {
    const SceneRow* map = conf::scene().find(mapId);
    const SceneNpc* npc = map ? findIn(map->npc, npcId, &SceneNpc::id) : nullptr;
    // NPC coordinates mean nothing on another map, so the map must match before the distance
    // counts. A radius of 3 allows up to three grid lengths, the limit included.
    if (!player() || !npc || mapId != master().getCurMapId()) return false;
    return Math::distance(player()->getPosition(), {npc->posx, npc->posy}) <=
           float(BattleDefine::GRID_LENGTH * npc->radius);
}

ActorId getPlayerTargetId() { return player() ? player()->getTargetID() : ActorId::None; }

bool getPlayerSkillIsCd(int skillId) { return master().skills().isSkillCd(skillId); }

// The list's order is the priority: of 11, 12 and 13 with 11 cooling down, 12 is taken. An empty
// list gives none.
static std::optional<int> firstReadySkill(const std::vector<int>& skills) {
    auto ready = std::ranges::find_if_not(skills, getPlayerSkillIsCd);
    return ready == skills.end() ? std::nullopt : std::optional(*ready);
}

std::optional<int> getPlayerCurSkillId() {
    // There is no fallback to the auto-fight list: if none of the changed figure's skills is
    // ready, the answer is none.
    if (getPlayerIsChangingFigure()) return firstReadySkill(sceneModel().getChangingFigureSkillList());
    return firstReadySkill(onHookModel().autoSkillList);
}

}
