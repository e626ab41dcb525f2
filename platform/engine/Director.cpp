/*
 * Switches the running scene and hands it time and drawing: scaled seconds go to the nodes in
 * ticking_, while drawing walks down from the scene.
 */
#include "platform/engine/Director.h"

#include "platform/base/Errors.h"
#include "platform/engine/Renderer.h"

namespace engine {

void Director::run(Ref<Node> scene) {
    if (scene == scene_) return;
    require(!scene || (!scene->dead() && !scene->parentNode()), "no scene that could run");
    // `before` keeps the old scene alive until it is detached, when scene_ already names the new
    // one.
    Ref<Node> before = std::exchange(scene_, scene);
    if (before) before->setDirector(nullptr);
    if (scene) scene->setDirector(this);
}

void Director::advance(float seconds) {
    ticking_.each([&](Node& node) { return node.tick(seconds * timeScale_); });
    ++frame_;
}

void Director::draw(Renderer& renderer) {
    if (scene_) guarded("draw", [&] { scene_->visit(renderer, {}); });
}

}  // namespace engine
