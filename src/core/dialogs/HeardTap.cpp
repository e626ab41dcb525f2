#include "core/dialogs/HeardTap.h"

#include "core/Layouts.h"
#include "core/base/Stage.h"
#include "core/base/TouchedAt.h"
#include "core/base/UserAction.h"
#include "core/net/Network.h"
#include "core/net/WindowRequests.h"
#include "core/scene/MainScene.h"
#include "core/ui/Motions.h"

static constexpr float patience = 0.4f;  // seconds; quicker answers need no hourglass
static constexpr float samePlace = 40;   // a tap within this distance is a repeated one

static Ref<Control> glassAt(Vec2 place) {
    auto glass = make<Control>(loadLayout("ui/common/HeardTapUISkin"));
    glass->setAnchorPoint(0.5f, 0.5f);
    addTemporary(mainScene().uiEffectLayer(), glass, place);
    rotate(*glass, 1.2f);
    glass->setVisible(false);
    glass->runAction(engine::sequence(engine::delay(patience), engine::show()));
    return glass;
}

// The hourglass of one tap. It disappears when the server has answered, or when the connection is lost.
struct HeardTap::Sign : Counted {
    explicit Sign(Vec2 at) : at(at), glass(glassAt(at)) {}
    void onClear() override {
        if (glass) glass->clear();
    }
    void answered() const {
        if (!hasTappedElsewhere && glass && glass->isVisible())
            mainScene().tapGuard().appeared(touchedAt(mainScene(), at));
    }

    Vec2 at;
    WeakRef<DisplayObject> glass;
    bool hasTappedElsewhere = false;  // true: the next tap at `at` isn't a repeated one
};

bool HeardTap::touchBegan(const engine::Finger& finger) {
    Scene* scene = stage().currentScene();
    if (sign_ && (finger.at - at_).length() >= samePlace) sign_->hasTappedElsewhere = true;
    at_ = finger.at;
    isOnWorld_ = scene && touchedAt(*scene, at_).getParent() == scene;
    return false;
}

// Hits and steps need no hourglass: the player sees their effect.
void HeardTap::sent(const PacketType& type) {
    bool isTap = UserAction::isCurrent() && !isOnWorld_ && !(type.kind & FREQUENT);
    if (!isTap || OpeningWindow::isCurrent()) return;
    Ref<Sign> sign = sign_ && sign_->at == at_ ? Ref<Sign>(sign_.get()) : make<Sign>(at_);
    sign_ = sign;
    network().whenHandled([sign] { sign->answered(); });
}
