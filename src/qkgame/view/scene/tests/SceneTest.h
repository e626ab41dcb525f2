#pragma once
// A test in the newer world that also has access to its scene objects.

#include "qkgame/control/SceneController.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "tests/TestWorld.h"

class SceneTest : InNewerWorld, public TestWorld {
public:
    using TestWorld::TestWorld;

    MainPlayerSo& hero() const { return *sceneView()->getMainPlayer(); }
    BaseSo* find(ActorId id) const { return sceneView()->getObject(id); }  // null once the object has died or gone

    using TestWorld::tap;
    void tap(const BaseSo& object) { tapGround(object.getPosition() + object.getRo()->getCheckRect().centre()); }
};
