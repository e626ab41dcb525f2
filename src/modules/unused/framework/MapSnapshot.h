#pragma once

#include "core/base/Control.h"

// A blurred picture of the map without actors and effects, as large as the window. It is taken when it is first
// drawn.
class MapSnapshot : public Control {
protected:
    void init() override;
    void draw(engine::Renderer&, const engine::Paint&) override;

private:
    void take(engine::Renderer&);

    bool isTaken_ = false;
};
