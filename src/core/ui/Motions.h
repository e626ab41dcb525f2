#pragma once
// Movements that many screens use. They end with their node; an end that is asked for is told once.

#include "core/base/Control.h"

using Cards = std::vector<Ref<DisplayObject>>;

// ---- coming and going
// A list's row comes in, the later ones each a moment later.
void runMoveListItemAction(DisplayObject& row, int number, Call<void()> onEnd = {});
void actItemShowWithDelay_FadeTo(DisplayObject& node, int order, float step, float seconds);
void fadeOutAndRemoveSelf(DisplayObject& node, float seconds);
// A panel at the left edge slides to its home, or so far out; there it is hidden, unless it is to be kept visible.
void traceAction(DisplayObject& panel, bool show, float width, bool animated = true, bool keepVisible = false);

// ---- for ever; a second call changes nothing
void showUpAndDownAct(DisplayObject& node, float height = 8);
void showLeftAndRightAct(DisplayObject& node, float width = 8);
void rotate(DisplayObject& node, float secondsPerTurn, float degrees = 360);

// ---- answers to a finger
void bubbleTouchStart(DisplayObject& node);
void bubbleTouchEnd(DisplayObject& node);
void bubbleClick(DisplayObject& node, Call<void()> onEnd = {});
void trembleAction(DisplayObject& node, int times = 1);

// ---- cards
// They gather in their middle and part again, each to a place by chance. Lasts twice moveTime and the delay.
void showRandomReshuffleAct2(const Cards& cards, float moveTime, float delayTime);
// Each turns over; `edgeOn` exchanges its face while nothing of it can be seen.
void showCardFlipXAct(const Cards& cards, float moveTime, Call<void(DisplayObject& card)> edgeOn);

// ---- flights: the node goes when it has arrived
// Adds what soon goes by itself, and of which there may be several: it gets a name of its own.
void addTemporary(Control& layer, const Ref<DisplayObject>& node, Vec2 at, int z = 90);  // a place in the window
void flyTo(Ref<DisplayObject> node, Vec2 to, Call<void()> onEnd = {});                   // places in the window
// The end is told only if the target is still there: its screen may have closed meanwhile.
void flyEffectToTarget(DisplayObject& target, Ref<DisplayObject> node, Call<void()> onEnd = {});
