/*
 * Small calculations and nodes that the skill effects share: where to aim, how high and how soon a
 * hit lands, and the cover and title of a big skill. Nothing here keeps state between calls.
 */
#include "qkgame/view/skill/SkillEffectUtil.h"

#include "config/SkillRow.h"
#include "core/base/Layer.h"
#include "core/base/Stage.h"
#include "core/ui/Label.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "platform/engine/Action.h"
#include "qkgame/model/vo/ActorVo.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/scene_objects/ActorSo.h"

#include <numbers>

namespace SkillEffectUtil {

float point2PointAngle(Vec2 from, Vec2 to) {
    Vec2 way = to - from;
    if (way.y == 0 && way.x < 0) return -90;
    // With x as the first argument, the angle grows clockwise from upwards: a way of (1, 0) gives
    // 90, and (-1, -1) gives -135, which becomes 225.
    float angle = std::atan2(way.x, way.y) * 180 / std::numbers::pi_v<float>;
    return angle < 0 ? angle + 360 : angle;
}

float directionAngle(int direction) {
    // Directions 7 and 8 are negative while 6 is 244, so code that asks for the left side has to
    // accept both forms, as pointsLeft() does.
    constexpr float angles[] = {0, 64, 90, 116, 180, 244, -90, -64};
    if (direction < 1 || direction > 8) fail("wrong direction!");
    return angles[direction - 1];
}

float aimAngle(const ActorSo& caster) {
    const BaseSo* target = caster.getTarget();
    if (target) return point2PointAngle(caster.getPosition(), target->getPosition());
    return directionAngle(caster.getDirStateConst());
}

float secondsToBurst(const SkillRow& trap) {
    // For a `sing_time` of 1000, a delay of 300 leaves 0.7 seconds, while a delay of 900 is cut to
    // 500 and leaves 0.5. Negative delays count as 0.
    int delay =
        std::clamp(master().login().netDelay, 0, trap.sing_time / 2);  // there is always time to leave the ground
    return float(trap.sing_time - delay) / 1000;
}

ActorSo* findActor(ActorId id) { return sceneView() ? sceneView()->getActor(id) : nullptr; }

float hitHeight(const ActorSo& target) {
    return target.getRo() ? target.getRo()->getCheckRect().height / 2 + target.getVo().getHurtOffsetY() : 0;
}

void coverWindow(engine::Node& screen, Color color, int z, float seconds) {
    using namespace engine;
    // Equal thirds for fading in, staying and fading out: 0.9 seconds make three steps of 0.3. The
    // layer then removes itself.
    const float fading = seconds / 3;
    auto layer = create<LayerColor>("", color, stage().width(), stage().height());
    layer->setOpacity(0);
    screen.addNode(layer, z);
    layer->runAction(sequence(fadeTo(fading, color.a), delay(fading), fadeTo(fading, 0), removeSelf()));
}

void addSkillName(engine::Node& seal, const std::string& name) {
    auto label = create<Label>();
    label->setStyle({.size = 46, .heavier = 1, .outline = Color{20, 52, 96}, .outlineWidth = 3});
    label->setString(name);
    label->setAnchorPoint(0.5f, 0.5f);
    seal.addNode(label);
}

}
