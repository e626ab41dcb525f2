#include "core/ui/FitModel.h"

#include "core/ui/EffectAnimation.h"

// A model's pictures have an empty border for its movements: only the visible part is measured.
void fitInto(const Control& showcase, EffectAnimation& model, float maxScale) {
    const engine::Frame& first = model.getAnimationData().getFrame(0);
    if (!first || first.inked().empty()) return;
    Size room = showcase.getContentSize(), whole = first.size();
    Rect drawn = first.inked();
    Vec2 shift = model.sprite().getPosition() - model.centerInner();
    float scale = std::min({maxScale, room.height / drawn.height, room.width / drawn.width});
    model.setScale(scale * whole.height / model.getContentSize().height);
    model.setAnchorPoint((drawn.centre().x + shift.x) / whole.width, (drawn.minY() + shift.y) / whole.height);
    model.setPosition(showcase.bottomInner());
}
