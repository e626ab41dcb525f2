/*
 * Turns a life value into a layer number, the fill of that layer and a trailing second fill,
 * advanced once per tick().
 */
#include "modules/battleScene/status/DrainingHp.h"

#include <algorithm>
#include <cmath>

static constexpr double ticksToDrain = 6, ghostsShare = 1.0 / 15, ghostArrives = 0.1;

void DrainingHp::tick(double hp, double maxHp, int layerCount) {
    hp = std::clamp(hp, 0.0, std::max(maxHp, 0.0));
    bool isFirst = !drawn_;
    if (isFirst) drawn_ = hp;
    // The step is fixed when the goal changes. A fall from 100 to 40 moves by 10: 90, 80, 70, 60,
    // 50, and the sixth tick lands on 40.
    if (hp != goal_) step_ = (hp - *drawn_) / ticksToDrain;
    goal_ = hp;
    drawn_ = step_ < 0 && *drawn_ + step_ > hp + 1e-6 ? *drawn_ + step_ : hp;

    int before = layer_;
    double layers = maxHp > 0 ? *drawn_ * std::max(1, layerCount) / maxHp : 0;
    // With 450 of 1000 life in 5 layers, 2.25 layers are left: layer 3 at 25 percent.
    layer_ = int(std::ceil(layers));
    percent_ = layer_ == 0 ? 0 : (layers - (layer_ - 1)) * 100;

    // After the loss of a layer the second bar starts full on the next one, so that it trails
    // there too.
    if (isFirst || layer_ > before) ghost_ = percent_;
    else if (layer_ < before && layer_ > 0) ghost_ = 100;
    if (ghost_ - percent_ < ghostArrives) ghost_ = percent_;
    else ghost_ += (percent_ - ghost_) * ghostsShare;
}
