#pragma once
// Figures of the earlier world that take a finger: what is seen of one lights up while it is pressed.

#include "core/base/DisplayObject.h"
#include "core/base/Shader.h"

namespace earlier {

// `seen` gives the picture that lights up, or null.
template <class Seen> void bindTap(DisplayObject& object, Seen seen, Call<void()> onTap) {
    object.touchEnabled = true;
    object.on<Event::TouchEvent>([seen, onTap = std::move(onTap)](const Event::TouchEvent& event) {
        TouchPhase phase = event.touch.etype;
        if (phase == TouchPhase::moved) return;
        bool isPressed = phase == TouchPhase::began;
        if (auto* picture = seen())
            picture->setEffect(isPressed ? Shader::SHADER_EFFECT_TYPE_HIGHLIGHT : Shader::SHADER_EFFECT_TYPE_NONE);
        if (phase == TouchPhase::ended) onTap();
    });
}

}
