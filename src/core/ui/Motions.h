#pragma once
// Animations, which end with their node.

#include "core/base/Control.h"
#include "core/base/Motion.h"

using Cards = std::vector<Ref<DisplayObject>>;

// ---- appearing and disappearing
// Fades a list's row in; each next row starts a moment later.
void runMoveListItemAction(DisplayObject& row, int number, Call<void()> onEnd = {});
void actItemShowWithDelay_FadeTo(DisplayObject& node, int order, float step, float seconds);
void fadeOutAndRemoveSelf(DisplayObject& node, float seconds);
// Slides a panel at the left edge to its home, or out by `width`.
enum class Outside { hidden, visible };
void traceAction(DisplayObject& panel, bool show, float width, Motion how = Motion::animated,
                 Outside outside = Outside::hidden);

// ---- endless; a second call changes nothing
void showUpAndDownAct(DisplayObject& node, float height = 8);
void showLeftAndRightAct(DisplayObject& node, float width = 8);
void rotate(DisplayObject& node, float secondsPerTurn, float degrees = 360);

void trembleAction(DisplayObject& node, int times = 1);

// ---- cards
// The cards gather in their middle, and part again to random places. This takes twice moveTime, plus delayTime.
void showRandomReshuffleAct2(const Cards& cards, float moveTime, float delayTime);
// Turns each card over. `edgeOn` changes the card's face while only the edge is visible.
void showCardFlipXAct(const Cards& cards, float moveTime, Call<void(DisplayObject& card)> edgeOn);

// ---- flights: the node is removed when it arrives
// For a node that removes itself soon: adds it under a unique name.
void addTemporary(Control& layer, const Ref<DisplayObject>& node, Vec2 at, int z = 90);  // at: on the window
void flyTo(Ref<DisplayObject> node, Vec2 to, Call<void()> onEnd = {});                   // to: on the window
// onEnd is called only if the target still exists.
void flyEffectToTarget(DisplayObject& target, Ref<DisplayObject> node, Call<void()> onEnd = {});
