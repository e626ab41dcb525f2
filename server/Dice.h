#pragma once
// The server's random numbers. Those of the client don't affect them.

#include <cstdint>
#include <iterator>

namespace server {

class Dice {
public:
    void seed(std::uint64_t seed) { state_ = seed; }

    double fraction();               // from 0 to below 1
    int between(int low, int high);  // inclusive
    bool chance(double percent) { return fraction() * 100 < percent; }
    template <class List> auto& pick(List& list) {  // the list must not be empty
        return list[std::size_t(between(0, int(std::size(list)) - 1))];
    }

private:
    std::uint64_t state_ = 1;
};

}
