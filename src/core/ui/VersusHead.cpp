/*
 * Fills one side of a duel display; build() must run before show(), which writes to the power
 * effect created there.
 */
#include "core/ui/VersusHead.h"

#include "core/ui/Helpers.h"
#include "core/utils/Common.h"

void VersusHead::build(bool right) {
    power_ = createFightEffectWithAdjustCenter(*fighttxt);
    if (!right) return;
    avatar->setFlipX(true);
    hp->setMidpoint({1, 0.5f});
}

void VersusHead::show(const std::string& picture, const std::string& name, std::int64_t power) {
    avatar->setTexture(picture);
    showShortened(*nametxt, Common::stripServerName(name));
    power_.setString(power);
}

void VersusHead::setHp(std::int64_t now, std::int64_t max) {
    // Dividing as double keeps fractions, and a maximum of 0 gives an empty bar.
    hp->setPercent(max > 0 ? 100 * double(now) / double(max) : 0);
}
