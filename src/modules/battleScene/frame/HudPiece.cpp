#include "modules/battleScene/frame/HudPiece.h"

#include "config/SceneRow.h"
#include "core/ui/Button.h"
#include "core/ui/EffectAnimation.h"
#include "modules/master/Master.h"

void HudPiece::attach(Panel& screen) {
    screen_ = &screen;
    bind(screen, screen.getName());
}

void makeHudButton(Button& button, Call<void()> onClick) {
    button.setButtonPressEffectType(PressEffect::smaller);
    button.onClick = std::move(onClick);
}

Vec2 middleInWindow(const DisplayObject& node) { return node.convertToWorldSpace(node.centerInner()); }

double percentOf(double part, double whole) { return whole > 0 ? 100 * part / whole : 0; }

BattleDefine::MapType currentMapType() {
    const SceneRow* scene = conf::scene().find(master().getCurMapId());
    return scene ? BattleDefine::MapType(scene->maptype) : BattleDefine::MAP_TYPE_NORMAL;
}

// Its picture has room to spare for what moves: what counts is the part that is drawn.
void fitInto(const Control& showcase, EffectAnimation& model) {
    const engine::Frame& first = model.getAnimationData().getFrame(0);
    if (!first || first.inside().empty()) return;
    Size room = showcase.getContentSize(), whole = first.size();
    Rect drawn = first.inside();
    Vec2 shift = model.sprite().getPosition() - model.centerInner();
    float scale = std::min({1.0f, room.height / drawn.height, room.width / drawn.width});
    model.setScale(scale * whole.height / model.getContentSize().height);
    model.setAnchorPoint((drawn.centre().x + shift.x) / whole.width, (drawn.minY() + shift.y) / whole.height);
    model.setPosition(showcase.bottomInner());
}

void fitInto(const Control& showcase, DisplayObject& model) {
    Size room = showcase.getContentSize(), size = model.getContentSize();
    if (size.height > 0) model.setScale(std::min({1.0f, room.height / size.height, room.width / size.width}));
    model.setAnchorPoint(0.5f, 0);
    model.setPosition(showcase.bottomInner());
}
