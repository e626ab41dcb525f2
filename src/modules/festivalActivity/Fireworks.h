#pragma once

namespace FestivalInterface {

inline void playYanhuaEffect() {}  // Least answer: there is no festival yet, and nothing shows in the sky.

}
