#pragma once
// What a fight sounds like, whichever world shows it: swings, hits that land, the cries of beasts and the fall of who
// dies. The table skill names the sounds of a skill, and "cry_" with the number of a monster's model is its cry.
//
// What the main player does and suffers is heard in full. Others are softer the farther away they are, and in a crowd
// only some of them are heard.

namespace FightSounds {

void routePackets();  // before the world's own: who dies is still there

}
