#include "modules/equip/EquipServer.h"
#include "modules/equipSuite/Suites.h"
#include "server/Awards.h"
#include "server/Deeds.h"

namespace server {

static void addSuites(Player& player, Attributes& sum) {
    for (EquipSuiteType type : {EquipSuiteType::color, EquipSuiteType::stone, EquipSuiteType::strength}) {
        std::optional<SuiteLevel> level = Suites::levelOf(type, Suites::stepOf(type, wornItems(player)));
        if (!level) continue;
        for (auto [key, value] : level->attrib) sum[AttrKey(key)] += value;
    }
}

struct SuiteCostumes {
    int givenUpTo = 0;  // the highest level whose costume was given or skipped
    RECORD(givenUpTo)
};

// Counts the levels that are complete in order: four orange pieces alone reach level 4, but complete no purple set.
static int reachedStep(Player& player) {
    int reached = 0;
    while (auto next = Suites::levelOf(EquipSuiteType::color, reached + 1)) {
        if (Suites::countFor(EquipSuiteType::color, next->need, wornItems(player)) < next->needcount) break;
        ++reached;
    }
    return reached;
}

// A character that starts at a higher level wears sets already: he gets no costumes for these.
static void skipWornSets(Player& player, int) { player.get<SuiteCostumes>().givenUpTo = reachedStep(player); }

static void giveSuiteCostumes(Player& player, const Deed& deed) {
    if (deed.what != Did::wear) return;
    int reached = reachedStep(player);
    int& givenUpTo = player.get<SuiteCostumes>().givenUpTo;
    while (givenUpTo < reached) {
        ++givenUpTo;
        int costume = Suites::levelOf(EquipSuiteType::color, givenUpTo)->costume;
        if (costume != 0) grant(player, {{costume}}, BagSource::GIFT);
    }
}

static const Feature equipSuite("equipSuite", [](Game& game) {
    game.onAttributes(addSuites);
    game.onDeed(giveSuiteCostumes);
    game.onStartAtLevel(skipWornSets);
});

}
