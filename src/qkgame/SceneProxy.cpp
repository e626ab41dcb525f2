/*
 * Puts a new scene for the player into the main scene's layer, after clearing the old one, and
 * passes skills on to it. world() looks it up by name on each call, so no pointer outlives a
 * rebuild.
 */
#include "qkgame/SceneProxy.h"

#include "config/SceneRow.h"
#include "core/managers/AudioEngineManager.h"
#include "core/scene/MainScene.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/view/StillScene.h"

void SceneProxy::createBattleScene(const PlayerData& player) {
    mainScene().clearBattleScene();
    mainScene().newSceneLayer().addChild(make<StillScene>(player));
    const SceneRow* scene = conf::scene().find(player.mapId);
    if (scene && !scene->music.empty()) audioEngineManager().playMusic(scene->music);
}

static StillScene* world() { return static_cast<StillScene*>(mainScene().newSceneLayer().getChild("StillScene")); }

bool SceneProxy::hasScene() { return world(); }

void SceneProxy::showSkill(int skillId) {
    if (hasScene()) world()->showSkill(skillId);
}
