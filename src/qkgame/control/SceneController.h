#pragma once
// Controls the world: turns packets and events into changes of the scene model and requests to the view, and carries
// out orders to the main player. While he isn't on a map, queries return null or none and orders do nothing. Features
// use modules/sceneProxy where that has what they need.
//     SceneController.cpp  what is heard on the event bus; MapChange.h has the way onto a map
//     ScenePackets.cpp     what each packet does
//     SceneQueries.cpp     finds the player and others
//     PlayerActions.cpp    walking, jumping, attacking, talking

#include "platform/base/Call.h"
#include "platform/base/Geometry.h"
#include "protocol/Ids.h"
#include "qkgame/SceneEvents.h"

#include <optional>

class ActorVo;
class BaseSo;
class Client;
class MainPlayerSo;
class MainPlayerVo;
class NpcSo;

// How the main player is sent somewhere.
struct MoveOptions {
    Call<void()> onArrive = {};
    float radius = 0;       // the player may stop this far from the point
    bool autoFind = false;  // a feature sends the player: he resumes after an interruption, and the screen shows it
    // True: the hero flies if he may. False: he walks. None: he walks, and the player is told why he couldn't fly.
    std::optional<bool> fly = {};
    bool force = false;  // while the hero is busy, the order waits, even a flight to another map
    bool byAutoFight = false;
};

namespace SceneController {

void init(Client& client);  // also prepares auto-fight
void routePackets();

// ---- who and where
MainPlayerVo* getMainPlayerVo();
MainPlayerSo* getMainPlayerSo();
std::optional<Vec2> getMainPlayerPosition();
BaseSo* getMainPlayerTarget();
ActorId getMainPlayerTargetId();

ActorVo* getActorVo(ActorId id);
BaseSo* getActorSo(ActorId id);  // a player, a monster, or something to gather
NpcSo* getNpcSo(int npcId);

// ---- what the main player does
// Sends the player to a point on a map; no id means the current map. True: he is on his way. While he is busy, the
// order waits.
bool mainPlayerMoveTo(std::optional<int> mapId, Vec2 to, MoveOptions options = {});
void playerRockerMove(Vec2 aim);  // `aim`: the point of the map at which the joystick points
void playerRockerStand();
void playerDoJump();
void playerJumpTo(Vec2 to, Call<void()> onEnd = {});
void playerFlyIntoMap(Call<void()> onEnd = {});  // a new player's first entrance, by air
void playerRideChange(bool up);

void playerGotoNpc(std::optional<int> mapId, int npcId, std::optional<bool> fly = {});  // ends in Event::NPCClicked
void setNpcChoosed(int npcId, bool speaks);

void playerTryAttack(int skillId);  // attacks the player's target, or the nearest enemy
void playerClickAttack(ActorId targetId);
void playerChangeTarget();
void setMainPlayerTargetId(ActorId id);
void resetMainPlayerTargetId();
void onMainPlayerSkillSeen(int skillId);  // the server has accepted it; its cooldown began at the cast

void playerRelive(ActorId playerId, Vec2 at, std::int64_t hp);
void reviveInPlace();

void updateMainPlayerTitleRo();
void showOrHidePlayerFigure(const Event::ChangeMountFigureShowState& change);

}
