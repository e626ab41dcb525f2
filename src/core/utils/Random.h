#pragma once
// The client's random numbers, different in each run. Tests seed them.

#include "core/Current.h"

#include <cstdint>
#include <random>

class Random : public Current<Random> {
public:
    explicit Random(std::uint64_t seed = std::random_device()()) : dice_(seed) {}
    void seed(std::uint64_t seed) { dice_.seed(seed); }

    int between(int low, int high) { return std::uniform_int_distribution(low, high)(dice_); }  // both included
    double fraction() { return std::uniform_real_distribution<double>()(dice_); }               // from 0, below 1

private:
    std::mt19937_64 dice_;
};

// It isn't called random(), because the C library has a function of that name.
inline Random& dice() { return Random::current(); }
