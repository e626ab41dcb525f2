/*
 * Shows the stamina for team dungeons on their icon and animates the wait for the next point. Once
 * a second showMultiDupStaminaTime recalculates the numbers and picks the bar that is in progress.
 * It leaves that bar in filling_, which the much faster fillStep timer moves. The match icon and
 * the light for full stamina follow their own events, and refresh brings the numbers and the light
 * up to date.
 */
#include "modules/dup/ui/StaminaReadouts.h"

#include "core/ui/Effects.h"
#include "modules/dup/Dup.h"
#include "modules/funcOpen/FuncOpen.h"

using DupDefine::DUP_SINGLE_STAMINA_TIME;

static constexpr int fullStaminaEffect = 34233;
static constexpr float fullStaminaScale = 0.85f;
static constexpr Vec2 iconsMiddle{36, 30};  // from the readout's lower left corner

void StaminaReadouts::build() {
    for (std::size_t i = 0; i < steps_.size(); ++i) {
        // The children are named pgStep1 to pgStep3, while the array counts from 0.
        steps_[i] = &*multiDup->getChild<Progress>("pgStep" + std::to_string(i + 1));
        // The bars grow in height only.
        steps_[i]->setBarChangeRate({0, 1});
    }
    listen<Event::DupShowMatch>([this](auto& match) { setMatchVisible(match.isvisible); });
    listen<Event::RefreshDupStamina>([this](auto& stamina) { setStaminaOverflow(stamina.isvisible); });
    every(1, [this] { showMultiDupStaminaTime(); });
    every(0.01, [this] { fillStep(); });
}

void StaminaReadouts::refresh() {
    showMultiDupStaminaTime();
    setStaminaOverflow(Dup::checkStaminaOverflow());
}

// Each of the three bars is a third of the time until the next point. The current one only fills
// again and again, to show that time passes.
void StaminaReadouts::showMultiDupStaminaTime() {
    const std::optional<DupStamina>& stamina = Dup::getMultiDupStaminaInfo();
    // Cleared first, so that fillStep has nothing to move while the readout is hidden or the
    // stamina is full.
    filling_ = nullptr;
    multiDup->setVisible(stamina && FuncOpen::checkSysFuncOpen(DUP_MULTI));
    if (!multiDup->isVisible()) return;
    lblStamina->setString(std::to_string(stamina->currStamina) + "/" + std::to_string(stamina->maxStamina));

    // The time since the last point is the whole time less what remains. If a point took 360
    // seconds and 200 remained, 160 would have passed; 160 / 120 is 1, so the first bar is full,
    // the second is filling and the third is hidden.
    std::int64_t elapsed = DUP_SINGLE_STAMINA_TIME - (stamina->refreshStaminaTime - gameClock().getServerTime());
    // At the maximum the whole time counts as passed, so all three bars are full and none is
    // filling.
    if (stamina->currStamina >= stamina->maxStamina) elapsed = DUP_SINGLE_STAMINA_TIME;
    std::int64_t fullSteps = elapsed / (DUP_SINGLE_STAMINA_TIME / std::ssize(steps_));
    for (int i = 0; i < std::ssize(steps_); ++i) {
        Progress* step = steps_[std::size_t(i)];
        step->setVisible(i <= fullSteps);
        if (i < fullSteps) step->setPercent(100);
        if (i == fullSteps) filling_ = step;
    }
}

void StaminaReadouts::fillStep() {
    // Runs from 0 to 99 and starts over; a bar that stood at 100 goes on from 1.
    if (filling_) filling_->setPercent((int(filling_->getPercent()) + 1) % 100);
}

void StaminaReadouts::setMatchVisible(bool matching) {
    if (matching) addMatchIcon(*multiDup)->setPosition(iconsMiddle);
    else multiDup->removeChildByName("matchIcon");
}

void StaminaReadouts::setStaminaOverflow(bool full) {
    if (!full) return multiDup->removeChildByName("staminaFullEffect");
    auto light = createEffect(*multiDup, fullStaminaEffect, "staminaFullEffect", Loop::yes);
    light->setPosition(iconsMiddle);
    light->setScale(fullStaminaScale);
    light->setZOrder(-1);  // behind the numbers
}
