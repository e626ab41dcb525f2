#pragma once

namespace FestivalInterface {

void playYanhuaEffect();  // fireworks over the world for five seconds; further ones wait
void clearYanhua();       // at once, also those that wait

}
