#pragma once

#include "core/Layouts.h"
#include "core/scene/MainScene.h"

// Adds one of the guide's layouts in front of all screens.
template <class Overlay> Ref<Overlay> showOverlay(const char* name, const std::string& layout) {
    Control& layer = mainScene().uiEffectLayer();
    layer.removeChildByName(name);
    auto overlay = create<Overlay>(loadLayout("ui/" + layout));
    overlay->setName(name);
    overlay->touchEnabled = false;
    return layer.add(overlay);
}
