#include "core/dialogs/HeardTap.h"

#include "core/Layouts.h"
#include "core/base/Stage.h"
#include "core/base/TouchedAt.h"
#include "core/net/FollowedByBeat.h"
#include "core/net/Network.h"
#include "core/net/WindowQuestions.h"
#include "core/scene/MainScene.h"
#include "core/ui/Motions.h"

static constexpr float patience = 0.4f;  // seconds in which nobody wonders whether he has hit

static Ref<Control> glassAt(Vec2 place) {
    auto glass = make<Control>(loadLayout("ui/common/HeardTapUISkin"));
    glass->setAnchorPoint(0.5f, 0.5f);
    addPassing(mainScene().uiEffectLayer(), glass, place);
    rotate(*glass, 1.2f);
    glass->setVisible(false);
    glass->runAction(engine::sequence(engine::delay(patience), engine::show()));
    return glass;
}

bool HeardTap::touchBegan(const engine::Finger& finger) {
    Scene* scene = stage().currentScene();
    at_ = finger.at;
    isOnGround_ = scene && touchedAt(*scene, at_).getParent() == scene;
    return false;
}

// Blows and steps have no such beat: they show by themselves that the tap was heard.
void HeardTap::sent() {
    Scene* scene = stage().currentScene();
    int beats = network().connection.beatsOnTheWay();
    if (!isFollowedByBeat() || beats == 0 || isOnGround_ || OpeningWindow::isThere() || !scene || !scene->fingerActs())
        return;
    if (!signs_.empty() && signs_.back().at == at_) signs_.back().beats = beats;  // a tap may send several
    else signs_.push_back({at_, beats, WeakRef<DisplayObject>(glassAt(at_))});
}

void HeardTap::beatAnswered() {
    for (Sign& sign : signs_) {
        if (--sign.beats > 0 || !sign.glass) continue;
        if (sign.glass->isVisible()) mainScene().haste().arrived(touchedAt(mainScene(), sign.at));
        sign.glass->clear();
    }
    std::erase_if(signs_, [](const Sign& sign) { return sign.beats == 0; });
}

void HeardTap::forget() {
    for (Sign& sign : signs_) {
        if (sign.glass) sign.glass->clear();
    }
    signs_.clear();
}
