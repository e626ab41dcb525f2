#pragma once
// Bars and dials: they show a percentage of a picture.

#include "core/ui/WithPicture.h"

enum class ProgressType { bar, radial };

class Progress : public WithPicture<Control> {
public:
    explicit Progress(Skin skin = nullptr);
    std::string_view uiType() const override { return "Progress"; }

    void setPercent(double percent);  // 0 to 100
    double getPercent() const;
    double getPercentWithPrecision() const { return percent_; }  // as it was set, not limited to 0 to 100
    void progressTo(float seconds, double percent);  // animated; another call or setPercent() stops the animation

    void setType(ProgressType type) { type_ = type; }
    void setReverseDirection(bool on) { reverse_ = on; }  // only for dials
    void setMidpoint(Vec2 point) { midpoint_ = point; }   // where a bar starts, or a dial's centre: (0, 0) to (1, 1)
    void setBarChangeRate(Vec2 rate) { rate_ = rate; }    // (1, 0): grows sideways, (0, 1): upwards

protected:
    void init() override;
    void draw(engine::Renderer&, const engine::Paint&) override;

private:
    double percent_ = 0;
    ProgressType type_ = ProgressType::bar;
    bool reverse_ = false;
    std::optional<Vec2> midpoint_;  // default: a bar's lower left corner, a dial's middle
    Vec2 rate_{1, 0};
    Ref<engine::Action> running_;
};
