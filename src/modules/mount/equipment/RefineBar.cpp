/*
 * Draws a piece's refinement and animates it after material was used. shown_ is what the bar
 * displays, confirmed_ is where it has to end. reset sets both at once, while runTo changes only
 * confirmed_ and lets refreshProgress move shown_ frame by frame until stop copies the confirmed
 * values over.
 */
#include "modules/mount/equipment/RefineBar.h"

#include "core/ui/Effects.h"
#include "core/ui/Messages.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"

#include <fmt/format.h>

static constexpr int textAtCap = 50146022;

void RefineBar::build(Control& page) {
    bind(page, "MountRefineContentUI");
    marker->setAnchorPointInplace(0.5f, 0.5f);
    addBtnEffect(*marker, effects::marker);
}

RefineBar::Values RefineBar::valuesOf(const BagUnit& worn) {
    return {{worn.step, worn.refinement_lv}, double(worn.refinement_exp)};
}

void RefineBar::reset(const BagUnit* worn) {
    isRunning_ = false;
    addExp_ = 0;
    bar->setVisible(worn != nullptr);
    if (!worn) return;
    shown_ = confirmed_ = valuesOf(*worn);
    refreshBarInfo();
}

std::int64_t RefineBar::missing() const {
    if (Refinement::isAtCap(shown_.level)) return 0;
    // With a need of 200 and 50.7 shown, 150 is missing. Without a table row the need counts as 0,
    // which makes refreshBarInfo draw a full bar.
    return Refinement::need(shown_.level, maxStep_).value_or(0) - std::int64_t(shown_.exp);
}

void RefineBar::refreshBarInfo() {
    bool isAtCap = Refinement::isAtCap(shown_.level);
    auto have = std::int64_t(shown_.exp);
    std::int64_t need = have + missing();
    float share = isAtCap || need <= 0 ? 1 : std::min(1.0f, float(have) / float(need));
    Rect box = progress->getBoundingBox();

    capTip->setVisible(isAtCap && shown_.level.step < maxStep_);
    leftLv->setString(lang(texts::level, shown_.level.refineLv));
    rightLv->setString(isAtCap ? "" : lang(texts::level, shown_.level.refineLv + 1));
    exp->setString(isAtCap ? lang(textAtCap) : fmt::format("{}/{}", have, need));
    progress->setPercent(100 * share);
    marker->setPositionX(box.x + share * box.width);
    marker->setVisible(share > 0 && share < 1);
}

// ---- the run

void RefineBar::runTo(const BagUnit& worn) {
    confirmed_ = valuesOf(worn);
    isRunning_ = true;
}

void RefineBar::refreshProgress() {
    constexpr double sharePerFrame = 0.05;
    std::optional<std::int64_t> need = Refinement::need(shown_.level, maxStep_);
    if (!isRunning_ || !need) return;
    shown_.exp += double(*need) * sharePerFrame;
    // The last frame may overshoot, which stop corrects. With a need of 200, 45 shown and 50
    // confirmed, the frame adds 10, and stop sets 55 back to 50.
    bool isBehind = shown_.level.refineLv < confirmed_.level.refineLv || shown_.exp < confirmed_.exp;
    if (!isBehind) stop();
    else if (shown_.exp >= double(*need)) gainLevel(*need);
    refreshBarInfo();
}

void RefineBar::gainLevel(std::int64_t need) {
    // What exceeds the need is carried into the next level.
    shown_.exp -= double(need);
    if (!Refinement::isAtCap(shown_.level)) onLevelGained(++shown_.level.refineLv);
    if (Refinement::isAtCap(shown_.level)) stop();
    else onChange();
}

// The final values are in place before onChange runs, so a listener sees the finished state.
// std::exchange empties addExp_, so the number flies up only once.
void RefineBar::stop() {
    shown_ = confirmed_;
    isRunning_ = false;
    onChange();
    if (addExp_ > 0) createFlyAddNumAction(*exp, std::exchange(addExp_, 0));
}
