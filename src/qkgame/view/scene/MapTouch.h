#pragma once
// Decides what a touch on the map does. A tap on an object is passed to that object; a tap on the ground sends the
// player there; a swipe upwards mounts, and one downwards dismounts, wherever it begins. While the main player walks
// automatically, it takes two taps to stop him.

#include "core/base/Touch.h"
#include "platform/base/Scope.h"
#include "qkgame/view/scene/ObjectTap.h"

#include <optional>

class SceneView;

class MapTouch {
public:
    explicit MapTouch(SceneView& view);

private:
    void onBegan(const TouchRecord& touch);
    void onEnded(const TouchRecord& touch);
    bool areButtonsLeaving() const;
    void onGroundTapped(Vec2 screenPoint);
    bool checkCanClickMove();
    bool isBystander(int aoiId) const;
    int objectAt(Vec2 screenPoint) const;  // an AoiId; 0: the ground
    void tellObject(int aoiId, const TouchRecord& touch) const;

    SceneView& view_;
    Scope scope_;
    std::optional<Vec2> beginTouchPos_;
    int beginAoiId_ = 0;
    ObjectTap objectTap_;
    std::optional<double> buttonsLeftAt_;  // when the main screen's buttons began to slide away; none: shown
    std::optional<double> warnedAt_;       // when the player was asked to tap again
};
