#include "qkgame/view/scene/util/CommandQueueUtill.h"

#include "core/Kept.h"

namespace {

struct WaitingCommand {
    std::optional<CommandQueueUtill::Command> command;
    int mapId = 0;  // the map that the main player is on
};

WaitingCommand& waitingCommand() { return kept<WaitingCommand>(); }

}

void CommandQueueUtill::addCommand(Command command) { waitingCommand().command = std::move(command); }
void CommandQueueUtill::clearCommand() { waitingCommand().command.reset(); }
int CommandQueueUtill::getCommandNum() { return waitingCommand().command ? 1 : 0; }

std::optional<CommandQueueUtill::Command> CommandQueueUtill::getCommand() {
    return std::exchange(waitingCommand().command, {});
}

void CommandQueueUtill::enterMap(int mapId) {
    WaitingCommand& waiting = waitingCommand();
    int leftMap = std::exchange(waiting.mapId, mapId);
    const Move* walk = waiting.command ? std::get_if<Move>(&*waiting.command) : nullptr;
    bool stillHolds = walk && walk->mapId && (walk->mapId == mapId || walk->mapId != leftMap);
    if (!stillHolds) clearCommand();
}
