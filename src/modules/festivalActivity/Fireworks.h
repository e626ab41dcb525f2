#pragma once

constexpr int YANHUA_EFFECT_ID[] = {71070, 71071, 71072};

namespace FestivalInterface {

void playYanhuaEffect();  // fireworks over the world for five seconds; further calls wait for the end
void clearYanhua();       // ends the fireworks at once, and clears the queue

}
