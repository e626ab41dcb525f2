/*
 * Builds the world's request packets and hands them to the network. Points are converted by
 * MapPoint::of first, and nothing is sent while EnableTwoSceneTogether is on. Requests that take
 * the hero off his map also tell pursuits(), after the packet has gone out.
 */
#include "qkgame/control/SceneMessageSender.h"

#include "core/Config.h"
#include "core/Kept.h"
#include "core/net/Network.h"
#include "core/utils/Clock.h"
#include "qkgame/Pursuits.h"

namespace SceneMessageSender {

static void send(const auto& packet) {
    if (!EnableTwoSceneTogether) network().sendMsg(packet);
}

// Has its own check instead of using send, so that pursuits() doesn't hear of a departure that was
// never requested.
void sendFlyScene(BattleDefine::FlyMapType flyType, int mapId, Vec2 to, BattleDefine::BuyType buyType) {
    if (EnableTwoSceneTogether) return;
    auto [x, y] = MapPoint::of(to);
    network().sendMsg(CS_MAP_FLYMAP{.flyType = flyType, .mapId = mapId, .x = x, .y = y, .buyType = buyType});
    pursuits().onLeaving();
}

void sendLeaveSceneByExit(int exitId) {
    send(CS_MAP_LEAVE{exitId});
    pursuits().onLeaving();
}

void sendPerLoadSceneSucceed() { send(CS_MAP_ENTER{}); }

void sendPlayerMove(BattleDefine::RoleMoveType moveType, BattleDefine::FlyState flyState,
                    std::span<const Vec2> points) {
    CS_MAP_PLAYERMOVE move{moveType, flyState, gameClock().getServerTime().seconds};
    for (Vec2 point : points) move.path.push_back(MapPoint::of(point));
    send(move);
}

void sendPlayerMove(BattleDefine::RoleMoveType moveType, BattleDefine::FlyState flyState, Vec2 point) {
    // The span points at the parameter, which lives until the call has returned.
    sendPlayerMove(moveType, flyState, std::span(&point, 1));
}

void sendPlayerMoveStep(Vec2 at, BattleDefine::RoleMoveType moveType, BattleDefine::FlyState flyState) {
    struct LastStep {
        std::int64_t time = 0;
    };
    // Kept between calls, because each step reports the time since the one before. Steps at 1000
    // and 1250 give an `elapsed` of 250 for the second, and 1250 is stored for the next.
    LastStep& last = kept<LastStep>();
    std::int64_t now = gameClock().currentTime();
    auto [x, y] = MapPoint::of(at);
    send(CS_MAP_PLAYERMOVESTEP{
        .x = x, .y = y, .moveType = moveType, .flyState = flyState, .elapsed = now - std::exchange(last.time, now)});
}

void sendPlayerUpAndDownHorse(BattleDefine::RideState state) { send(CS_ADVANCED_STATE{state}); }

void sendUseSkill(int skillId, Vec2 aim, Vec2 own, std::vector<ActorId> targets) {
    auto [aimX, aimY] = MapPoint::of(aim);
    auto [x, y] = MapPoint::of(own);
    send(CS_BATTLE_USESKILL{
        .skillId = skillId, .aimX = aimX, .aimY = aimY, .x = x, .y = y, .targets = std::move(targets)});
}

void sendUsePetSkill(int skillId, std::vector<ActorId> targets) {
    send(CS_BATTLE_PETSKILL{skillId, std::move(targets)});
}
void sendUseExtKungSkill(int skillId, std::vector<ActorId> targets) {
    send(CS_BATTLE_FBSKILL{skillId, std::move(targets)});
}

}
