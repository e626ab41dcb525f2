#pragma once

#include <optional>

// What a target's bar shows from tick to tick. A loss drains in six ticks and a pale ghost trails it; a gain shows at
// once. A boss's life lies in several layers, each a bar of its own, which drains over the full one below.
class DrainingHp {
public:
    void tick(double hp, double maxHp, int layerCount);

    int layer() const { return layer_; }  // the lowest is 1; 0: no life is left
    double percent() const { return percent_; }
    double ghostPercent() const { return ghost_; }

    static int lookOf(int layer) { return layer <= 5 ? layer : 3 + layer % 3; }  // which of the five bars shows it

private:
    std::optional<double> drawn_;
    double goal_ = 0, step_ = 0;
    int layer_ = 0;
    double percent_ = 0, ghost_ = 0;
};
