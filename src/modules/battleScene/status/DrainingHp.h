#pragma once

#include <optional>

// Animates a target's life bar. A loss drains within six ticks, followed by a pale second bar. A gain shows at once.
// A boss's life has several layers. Each is a full bar and drains over the one below.
class DrainingHp {
public:
    void tick(double hp, double maxHp, int layerCount);

    int layer() const { return layer_; }  // 1: the last one; 0: dead
    double percent() const { return percent_; }
    double ghostPercent() const { return ghost_; }

    // the number of the layer's coloured bar
    static int lookOf(int layer) { return layer <= 5 ? layer : 3 + layer % 3; }

private:
    std::optional<double> drawn_;
    double goal_ = 0, step_ = 0;
    int layer_ = 0;
    double percent_ = 0, ghost_ = 0;
};
