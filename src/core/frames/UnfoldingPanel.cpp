/*
 * Animates the scale and opacity of the root node around one anchor point, which growFrom sets and
 * shrink leaves as it is.
 */
#include "core/frames/UnfoldingPanel.h"

#include "core/managers/UIManager.h"
#include "platform/engine/Action.h"

static constexpr float growSeconds = 0.2f;

// Moves only the anchor point to the button, so that the window grows from there.
void UnfoldingPanel::growFrom(const WeakRef<DisplayObject>& anchor) {
    ui->stopAllActions();
    // The box must be measured at full size: at scale 0 its width and height would be 0, and both
    // are divisors below.
    ui->setScale(1);
    Rect box = ui->getBoundingBox();
    Vec2 origin = box.centre();
    if (anchor) origin = convertToNodeSpace(anchor->convertToWorldSpace(anchor->centerInner()));
    // A box from x 100 with width 400 and a button at x 500 give an anchor of 1.
    ui->setAnchorPoint({(origin.x - box.x) / box.width, (origin.y - box.y) / box.height});
    ui->setPosition(origin);
    ui->setScale(0);
    ui->setOpacity(0);
    ui->runAction(engine::scaleTo(growSeconds, 1));
    ui->runAction(engine::fadeTo(growSeconds, 255));
}

void UnfoldingPanel::shrink() {
    ui->stopAllActions();
    ui->runAction(engine::scaleTo(growSeconds, 0));
    ui->runAction(engine::fadeTo(growSeconds, 0));
    DisplayObject* mask = uiManager().maskLayer(*this);
    if (mask && uiManager().isExistOnlyOneGrayMaskLayerInCurScene()) mask->runAction(engine::fadeTo(growSeconds, 0));
    after(growSeconds, [this] { closeUI(); });
}
