#pragma once

namespace FestivalInterface {

void playYanhuaEffect();  // fireworks over the world for five seconds; one show follows the other
void clearYanhua();       // at once, with those that wait

}
