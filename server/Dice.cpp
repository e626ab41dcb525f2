#include "server/Dice.h"

#include <cmath>

namespace server {

// Mixes the bits of a counter that grows by a large odd number.
double Dice::fraction() {
    std::uint64_t bits = state_ += 0x9e3779b97f4a7c15;
    bits = (bits ^ bits >> 30) * 0xbf58476d1ce4e5b9;
    bits = (bits ^ bits >> 27) * 0x94d049bb133111eb;
    return std::ldexp(double((bits ^ bits >> 31) >> 11), -53);
}

int Dice::between(int low, int high) { return int(low + std::floor(fraction() * (double(high) - low + 1))); }

}
