/*
 * Ties a piece to the main screen and holds small helpers for buttons, positions, percentages and
 * models.
 */
#include "modules/battleScene/frame/HudPiece.h"

#include "core/base/TapMeaning.h"
#include "core/ui/Button.h"
#include "qkgame/model/util/MapTypeUtil.h"

static constexpr int zOverLights = 60;  // captions lie above the light that runs around their button

void HudPiece::attach(Panel& screen) {
    // Set before bind(), and needed by listen(), every() and after(), so a piece must be attached
    // before build() runs.
    screen_ = &screen;
    bind(screen, screen.getName());
}

void makeHudButton(Button& button, Call<void()> onClick) {
    button.setButtonPressEffectType(PressEffect::smaller);
    // these buttons cost nothing, so even a hurried tap is accepted
    setHarmless(button);
    button.onClick = std::move(onClick);
    if (DisplayObject* caption = button.getChild("caption")) caption->setZOrder(zOverLights);
}

Vec2 middleInWindow(const DisplayObject& node) { return node.convertToWorldSpace(node.centerInner()); }

// A part of 30 in a whole of 120 gives 25; a negative whole gives 0, too.
double percentOf(double part, double whole) { return whole > 0 ? 100 * part / whole : 0; }

BattleDefine::MapType currentMapType() { return MapTypeUtil::typeByRecord(); }

void fitInto(const Control& showcase, DisplayObject& model) {
    Size room = showcase.getContentSize(), size = model.getContentSize();
    // Never enlarges: a model of 200 x 200 in a room of 100 x 200 gets the scale 0.5. Without a
    // height the scale is left alone, which avoids a division by zero.
    if (size.height > 0) model.setScale(std::min({1.0f, room.height / size.height, room.width / size.width}));
    model.setAnchorPoint(0.5f, 0);
    model.setPosition(showcase.bottomInner());
}
