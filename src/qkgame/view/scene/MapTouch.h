#pragma once
// What a finger on the map means. A tap on somebody is his to answer; a tap on the ground walks there; a swipe upwards
// mounts and one downwards dismounts, wherever it begins. While the main player walks by himself, it takes two taps to stop him.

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
    int objectAt(Vec2 screenPoint) const;  // its id in the grid; 0: the ground
    void tellObject(int aoiId, const TouchRecord& touch) const;

    SceneView& view_;
    Scope scope_;
    std::optional<Vec2> beginTouchPos_;
    int beginAoiId_ = 0;
    ObjectTap objectTap_;
    std::optional<double> buttonsLeftAt_;  // the main screen's, for a flight; they slide
    std::optional<double> warnedAt_;       // when he was asked to tap again
};
