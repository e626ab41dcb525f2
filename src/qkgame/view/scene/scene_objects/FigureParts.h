#pragma once
// What players, robots, statues and pets put their figures together with. Each function takes the place of the parts
// that were there, and does nothing for a model of 0. `offset` is that of the body, with which all worn things lie; a
// mount stands on the ground, however high its rider is.

#include "platform/base/Call.h"
#include "platform/base/Geometry.h"
#include "qkgame/define/RenderObjectConsts.h"

class BaseSo;
class BodyRo;
class SceneRenderObject;

namespace FigureParts {

BodyRo& putBody(SceneRenderObject& ro, int model);
Vec2 getBodyOffset(const SceneRenderObject& ro);
void putWing(SceneRenderObject& ro, int model, Vec2 offset, Call<void()> onDownload = {});
void putWeapon(SceneRenderObject& ro, int model, Vec2 offset, Call<void()> onDownload = {});
void putSaddledMount(SceneRenderObject& ro, int model, Call<void()> onDownload = {});

// What one stands on: a model of its own, or else the two halves of the mount that is ridden.
struct StandingMount {
    int standModel = 0, replaceStandModel = 0, rideModel = 0;
    int ownModel() const { return standModel ? standModel : replaceStandModel; }
};
void putStandingMount(SceneRenderObject& ro, const StandingMount& mount, Call<void()> onDownload = {});

void lift(SceneRenderObject& ro, RenderObjectConsts::Parts part, float height);  // one that is there

// Where a figure can be touched: before its pictures are in, and by what they show, with a small rim.
Rect defaultBox(Vec2 centre = {});
Rect boxAround(const Rect& drawn, Vec2 centre);
Rect boxOfAction(const BodyRo& body, int action, float scale = 1);
Rect centred(const Rect& boundingbox);  // that of a table, whose x is its middle

void showDebugShapes(BaseSo& so);  // that box and its volume, while debugging

}
