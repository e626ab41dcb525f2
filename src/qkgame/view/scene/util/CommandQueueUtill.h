#pragma once
// The waiting order: one that the main player can't carry out now, during an attack, a jump, a flight or a stun. Only the
// newest one is kept, until he is free again.

#include "platform/base/Call.h"
#include "platform/base/Geometry.h"
#include "protocol/Ids.h"

#include <optional>
#include <variant>

enum class IfGone { attackNearest, attackNobody };  // if the target of an attack is gone

namespace CommandQueueUtill {

struct Atk {  // the arguments of MainPlayerSo::doAttack
    int skillId = 0;
    std::optional<Vec2> aimPoint;
    Call<void()> onComplete;
};
struct AttackFromAfar {  // the arguments of SceneView::playerAttack, for a target that is out of reach
    int skillId = 0;
    ActorId target{};
    IfGone ifGone = IfGone::attackNearest;
};
struct Move {                  // the arguments of SceneController::mainPlayerMoveTo
    std::optional<int> mapId;  // none: the map on which the order is given
    Vec2 to;
    Call<void()> onArrive;
    float radius = 0;
    bool autoFind = false;
    std::optional<bool> fly;
    bool byAutoFight = false;
};
struct Gather {  // the argument of SceneView::playerGather
    ActorId thing{};
};
using Command = std::variant<Atk, AttackFromAfar, Move, Gather>;

void addCommand(Command command);     // replaces the one that waits, but a plain hit doesn't replace a skill
std::optional<Command> getCommand();  // also removes it from the queue
void clearCommand();
int getCommandNum();

// The main player has entered this map. Only a waiting walk stays, unless it leads back to the last map.
void enterMap(int mapId);

}
