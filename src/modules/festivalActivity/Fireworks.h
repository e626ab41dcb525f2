#pragma once

namespace FestivalInterface {

void playYanhuaEffect();  // fireworks over the world for five seconds; further calls wait for the end
void clearYanhua();       // ends the fireworks at once, and clears the queue

}
