#pragma once
// The order that the main player can't carry out now, in the middle of a swing, a jump or a flight. Only the newest one
// is kept; MainPlayerSo::doCacheCommand runs it when he is free again.

#include "platform/base/Call.h"
#include "platform/base/Geometry.h"
#include "protocol/Ids.h"

#include <optional>
#include <variant>

namespace CommandQueueUtill {

struct Atk {  // as MainPlayerSo::doAttack takes it
    int skillId = 0;
    std::optional<Vec2> aimPoint;
    Call<void()> onComplete;
};
struct Move {                  // as SceneController::mainPlayerMoveTo takes it
    std::optional<int> mapId;  // none: the map on which the order is given
    Vec2 to;
    Call<void()> onArrive;
    float radius = 0;
    bool autoFind = false;
    std::optional<bool> fly;
};
struct Gather {  // as SceneView::playerGather takes it
    ActorId thing{};
};
using Command = std::variant<Atk, Move, Gather>;

void addCommand(Command command);     // in place of one that waits
std::optional<Command> getCommand();  // takes it out
void clearCommand();
int getCommandNum();

// He has come to this map. A hit or a walk that was meant for the one before is forgotten.
void enterMap(int mapId);

}
