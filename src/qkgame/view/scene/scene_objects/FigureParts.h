#pragma once
// Puts together the figures of actors and statues. Each put...() replaces older parts. Model 0 changes nothing, except
// in putBody(). `offset` is the body's, which all worn things share; a mount stays on the ground, however high its
// rider is.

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

// The mount of a standing rider. Without a model for that, both halves of rideModel are shown.
struct StandingMount {
    int standModel = 0, fallbackStandModel = 0, rideModel = 0;
    int standingModel() const { return standModel ? standModel : fallbackStandModel; }
};
void putStandingMount(SceneRenderObject& ro, const StandingMount& mount, Call<void()> onDownload = {});

void lift(SceneRenderObject& ro, RenderObjectConsts::Parts part, float height);  // does nothing without that part

// Where a figure can be touched: a default until its pictures are loaded, and then what they show, with a small margin.
Rect defaultBox(Vec2 centre = {});
Rect boxAround(const Rect& drawn, Vec2 centre);  // `drawn` is relative to `centre`
Rect boxOfAction(const BodyRo& body, int action, float scale = 1);
Rect centred(const Rect& boundingbox);  // converts a box from a data table, whose x is its middle

void showDebugShapes(BaseSo& so);  // the touch box and the volume

}
