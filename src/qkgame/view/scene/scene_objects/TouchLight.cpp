/*
 * Switches a highlight shader on one part of a figure and takes it off again by a timer or an
 * earlier turnOff().
 */
#include "qkgame/view/scene/scene_objects/TouchLight.h"

#include "core/Client.h"
#include "core/base/Shader.h"
#include "qkgame/view/render/AnimationRo.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/scene/scene_objects/BaseSo.h"

void TouchLight::turnOn(double seconds) {
    timer_.end();
    setEffect(Shader::SHADER_EFFECT_TYPE_HIGHLIGHT);
    client().timers.after(timer_, seconds, [this] { turnOff(); });
}

void TouchLight::turnOff() {
    timer_.end();
    setEffect(Shader::SHADER_EFFECT_TYPE_NONE);
}

void TouchLight::setEffect(int effect) {
    // Looked up anew each time, because the render object may have gone before the timer fires.
    if (!so_.getRo()) return;
    if (auto* part = so_.getRo()->getParts<AnimationRo>(part_)) part->setEffect(effect);
}
