#pragma once
// Lights a part of a figure up while a finger rests on it. A touch whose end never comes lets it go out by itself.

#include "platform/base/Scope.h"
#include "qkgame/define/RenderObjectConsts.h"

class BaseSo;

class TouchLight {
public:
    TouchLight(BaseSo& so, RenderObjectConsts::Parts part) : so_(so), part_(part) {}

    void turnOn(double seconds);  // at most so long
    void turnOff();

private:
    void setEffect(int effect);

    BaseSo& so_;
    RenderObjectConsts::Parts part_;
    Scope timer_;
};
