#pragma once
// A node shrinks a little under a finger, and bounces back. Each call ends the bounce that is still running.

#include "core/base/DisplayObject.h"

void bubbleTouchStart(DisplayObject& node);
void bubbleTouchEnd(DisplayObject& node);
void bubbleClick(DisplayObject& node, Call<void()> onEnd = {});
void stopBubble(DisplayObject& node);  // restores the usual size at once
