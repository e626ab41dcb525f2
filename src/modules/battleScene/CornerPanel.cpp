/*
 * Moves an activity's panel into and out of the quests' place, as LeftPanels directs through
 * comeForward() and stepBack(). Taps on the page button and giveWay() go back to LeftPanels, which
 * handles the change of pages. isInFront_ links the two sides: while it is false, sliding leaves
 * the button alone.
 */
#include "modules/battleScene/CornerPanel.h"

#include "core/ui/Motions.h"
#include "modules/battleScene/frame/LeftPanels.h"

static constexpr float besideTab = -180;  // moves the button from the title to the folded panel's tab
static constexpr float fadeSeconds = 0.15f, buttonSeconds = 0.3f;

CornerPanel::CornerPanel(Skin skin, const CornerNodes& nodes)
    : TracePanel(std::move(skin), nodes.trace), view_(this, nodes.view), change_(this, nodes.change) {}

void CornerPanel::build() {
    TracePanel::build();
    isClickThrough = view_->isClickThrough = panel->isClickThrough = true;
    makeHudButton(*change_, [] {
        if (auto* panels = hudPiece<LeftPanels>()) panels->turnPage();
    });
}

void CornerPanel::initLayout() {
    TracePanel::initLayout();
    // Hidden, transparent and one width to the left: the state from which comeForward() brings the
    // panel in.
    view_->setVisible(false);
    view_->setOpacity(0);
    view_->setPositionX(-view_->getContentSize().width);
}

void CornerPanel::giveWay() {
    if (auto* panels = hudPiece<LeftPanels>()) panels->giveWay(*this);
}

void CornerPanel::comeForward() {
    // Set before slide(), because onSlide() moves the button only for the panel in front.
    isInFront_ = true;
    if (!isSlidIn()) slide(true);
    traceAction(*view_, isInFront_, 0);
    view_->runAction(engine::fadeIn(fadeSeconds));
}

void CornerPanel::stepBack() {
    isInFront_ = false;
    traceAction(*view_, isInFront_, view_->getContentSize().width);
    view_->runAction(engine::fadeOut(fadeSeconds));
}

void CornerPanel::onSlide(Motion how) {
    if (isInFront_) placeButton(!isSlidIn(), how);
}

void CornerPanel::placeButton(bool isFolded, Motion how) {
    // Counts from the home position, so repeated folding doesn't add up: folded is always home
    // minus 180.
    Vec2 to = change_->home() + Vec2{isFolded ? besideTab : 0, 0};
    // A move still running would otherwise compete with the new position.
    change_->stopAction(buttonMove_);
    if (how == Motion::animated) buttonMove_ = change_->runAction(engine::moveTo(buttonSeconds, to));
    else change_->setPosition(to);
}
