/*
 * Keeps one order in a single shared slot. addCommand asks staysBefore whether the waiting order
 * outranks the new one, getCommand empties the slot as it hands the order out, and enterMap drops
 * what has lost its meaning on the new map.
 */
#include "qkgame/view/scene/util/CommandQueueUtill.h"

#include "config/SkillRow.h"
#include "core/Kept.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/SkillBook.h"

namespace {

struct WaitingOrder {
    std::optional<CommandQueueUtill::Command> command;
    int mapId = 0;  // the map that the main player is on
};

WaitingOrder& waitingOrder() { return kept<WaitingOrder>(); }

}

static bool isPlainHit(int skillId) { return getSkillConfig(skillId).pos == SKILL_POS_1; }

// Many players tap the attack button without a pause. This mustn't replace a waiting skill, unless the hit is for
// another target.
static bool staysBefore(const CommandQueueUtill::Command& waiting, const CommandQueueUtill::Command& next) {
    using namespace CommandQueueUtill;
    auto skillOf = [](const Command& order) {
        if (auto* hit = std::get_if<Atk>(&order)) return hit->skillId;
        auto* afar = std::get_if<AttackFromAfar>(&order);
        return afar ? afar->skillId : 0;
    };
    // Walks and gathering have no skill, which counts as 0 here. They replace whatever waits and
    // are replaced by whatever comes.
    if (skillOf(waiting) == 0 || skillOf(next) == 0) return false;
    auto *before = std::get_if<AttackFromAfar>(&waiting), *after = std::get_if<AttackFromAfar>(&next);
    // Only two AttackFromAfar orders can differ in their target. An Atk names none, so as a plain
    // hit it never pushes out a waiting skill.
    bool isForAnother = before && after && before->target != after->target;
    return isPlainHit(skillOf(next)) && !isPlainHit(skillOf(waiting)) && !isForAnother;
}

void CommandQueueUtill::addCommand(Command command) {
    std::optional<Command>& waiting = waitingOrder().command;
    if (!waiting || !staysBefore(*waiting, command)) waiting = std::move(command);
}

void CommandQueueUtill::clearCommand() { waitingOrder().command.reset(); }
int CommandQueueUtill::getCommandNum() { return waitingOrder().command ? 1 : 0; }

std::optional<CommandQueueUtill::Command> CommandQueueUtill::getCommand() {
    return std::exchange(waitingOrder().command, {});
}

void CommandQueueUtill::enterMap(int mapId) {
    WaitingOrder& waiting = waitingOrder();
    int leftMap = std::exchange(waiting.mapId, mapId);
    const Move* walk = waiting.command ? std::get_if<Move>(&*waiting.command) : nullptr;
    // On the way from map 1 to map 2, a walk to 2 or 3 stays and one to 1 goes. A walk without a
    // map meant the map just left, so it goes too.
    bool stillHolds = walk && walk->mapId && (walk->mapId == mapId || walk->mapId != leftMap);
    if (!stillHolds) clearCommand();
}
