#pragma once
// Most requests of the world to the server. Points are rounded to whole pixels.

#include "protocol/BattleProtocol.h"

#include <span>

namespace SceneMessageSender {

void sendFlyScene(BattleDefine::FlyMapType flyType, int mapId, Vec2 to, BattleDefine::BuyType buyType);
void sendLeaveSceneByExit(int exitId);
void sendPerLoadSceneSucceed();  // reports that the map is built

// sendPlayerMove reports where the main player is heading, and sendPlayerMoveStep where he is.
void sendPlayerMove(BattleDefine::RoleMoveType moveType, BattleDefine::FlyState flyState, std::span<const Vec2> points);
void sendPlayerMove(BattleDefine::RoleMoveType moveType, BattleDefine::FlyState flyState, Vec2 point);
void sendPlayerMoveStep(Vec2 at, BattleDefine::RoleMoveType moveType, BattleDefine::FlyState flyState);
void sendPlayerUpAndDownHorse(BattleDefine::RideState state);

void sendUseSkill(int skillId, Vec2 aim, Vec2 own, std::vector<ActorId> targets);
void sendUsePetSkill(int skillId, std::vector<ActorId> targets);
void sendUseExtKungSkill(int skillId, std::vector<ActorId> targets);

}
