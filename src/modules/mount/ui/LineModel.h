#pragma once

#include "core/base/Control.h"
#include "modules/mount/MountResults.h"

class EffectAnimation;
struct FigureRow;  // config/FigureRow.h

// The animated figure of a growth line, with its feet at the node's position. Some have an intro that plays once before
// the normal animation.
class LineModel : public Control {
public:
    static ResultEffect lookOf(MountType type, int step);  // empty if there is no row
    static ResultEffect lookOf(MountType type, const FigureRow& row);

    LineModel(std::string name, const ResultEffect& look, Call<void()> onStanding = {});
    const ResultEffect& look() const { return look_; }

private:
    void init() override;
    Ref<EffectAnimation> addEffect(const char* name, int effectId, Vec2 offset);
    void stand();

    const ResultEffect look_;
    const Call<void()> onStanding_;
};
