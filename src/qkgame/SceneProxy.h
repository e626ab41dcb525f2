#pragma once
// The way into the world for all features.

struct PlayerData;  // protocol/PlayerProtocol.h

namespace SceneProxy {

void createBattleScene(const PlayerData& player);  // around the main player; anew after a reconnect
bool hasScene();
void showSkill(int skillId);  // the main player casts it where he stands

}
