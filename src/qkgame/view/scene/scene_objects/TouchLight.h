#pragma once
// Highlights a part of a figure while a finger rests on it.

#include "platform/base/Scope.h"
#include "qkgame/define/RenderObjectConsts.h"

class BaseSo;

class TouchLight {
public:
    TouchLight(BaseSo& so, RenderObjectConsts::Parts part) : so_(so), part_(part) {}

    void turnOn(double seconds);  // for this long at most
    void turnOff();

private:
    void setEffect(int effect);

    BaseSo& so_;
    RenderObjectConsts::Parts part_;
    Scope timer_;
};
