#pragma once
// Lets figures be tapped: the pressed one is highlighted.

#include "core/base/DisplayObject.h"
#include "core/base/Shader.h"

namespace earlier {

// `getPicture` returns the picture to highlight, or null.
template <class GetPicture> void bindTap(DisplayObject& object, GetPicture getPicture, Call<void()> onTap) {
    object.touchEnabled = true;
    object.on<Event::TouchEvent>([getPicture, onTap = std::move(onTap)](const Event::TouchEvent& event) {
        TouchPhase phase = event.touch.etype;
        if (phase == TouchPhase::moved) return;
        bool isPressed = phase == TouchPhase::began;
        if (auto* picture = getPicture())
            picture->setEffect(isPressed ? Shader::SHADER_EFFECT_TYPE_HIGHLIGHT : Shader::SHADER_EFFECT_TYPE_NONE);
        if (phase == TouchPhase::ended) onTap();
    });
}

}
