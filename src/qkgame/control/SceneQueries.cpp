/*
 * Finds the main player and others, as records in the scene model or as figures in the scene view.
 * Figures need a view, so those queries give null or None without one, and callers must check the
 * result. A record can exist while its figure doesn't.
 */
#include "qkgame/control/SceneController.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"

namespace SceneController {

MainPlayerVo* getMainPlayerVo() { return sceneModel().getMainPlayer(); }
MainPlayerSo* getMainPlayerSo() { return sceneView() ? sceneView()->getMainPlayer() : nullptr; }
BaseSo* getMainPlayerTarget() { return getMainPlayerSo() ? getMainPlayerSo()->getTarget() : nullptr; }
ActorId getMainPlayerTargetId() { return getMainPlayerSo() ? getMainPlayerSo()->getTargetID() : ActorId::None; }

// Read from the record, so it works without a view.
std::optional<Vec2> getMainPlayerPosition() {
    if (!getMainPlayerVo()) return std::nullopt;
    return getMainPlayerVo()->getPosition();
}

ActorVo* getActorVo(ActorId id) { return sceneModel().getActor(id); }
BaseSo* getActorSo(ActorId id) { return sceneView() ? sceneView()->getObject(id) : nullptr; }
NpcSo* getNpcSo(int npcId) { return sceneView() ? sceneView()->getNpc(npcId) : nullptr; }

}
