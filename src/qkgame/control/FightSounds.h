#pragma once
// The sounds of a fight, in the earlier and the newer world. The sounds of skills are in the table `skill`. A monster's
// cry is "cry_" with the number of its model.
//
// The main player's own fight is always heard. Sounds of others get softer with their distance, and in a crowd only
// some are played.

namespace FightSounds {

void routePackets();  // call it before the world registers its handlers: these remove killed monsters

}
