#pragma once
// Bars and dials: so many percent of a picture.

#include "core/base/Control.h"
#include "platform/engine/Picture.h"

class Progress : public Control {
public:
    explicit Progress(Skin skin = nullptr);
    std::string_view uiType() const override { return "Progress"; }

    void setPercent(double percent);                    // 0 to 100
    double getPercent() const { return std::clamp(percent_, 0.0, 100.0); }
    double getPercentWithPrecision() const { return percent_; }     // as it was given
    void progressTo(float seconds, double percent);     // runs there; another call or setPercent stops it

    void setRadial(bool on) { radial_ = on; }
    void setReverseDirection(bool on) { reverse_ = on; }            // of a dial
    void setMidpoint(Vec2 point) { midpoint_ = point; } // from where a bar grows, in fractions of the picture
    void setBarChangeRate(Vec2 rate) { rate_ = rate; }  // (1, 0): grows across, (0, 1): upwards
    void setSpriteFrameByName(std::string_view name);
    void setTexture(const std::string& path);

    bool picturesReady() const override { return picture_.ready(); }

protected:
    void init() override;
    void draw(engine::Renderer&, const engine::Paint&) override;

private:
    engine::Picture picture_;
    double percent_ = 0;
    bool radial_ = false, reverse_ = false;
    Vec2 midpoint_{0, 0}, rate_{1, 0};
    Ref<engine::Action> running_;
};

// A bar whose picture has borders: as much of it shows as the percentage is wide.
class Progress9 : public Control {
public:
    explicit Progress9(Skin skin = nullptr);
    std::string_view uiType() const override { return "Progress9"; }

    void setPercent(double percent);                    // above 100 the window is wider than the bar
    double getPercent() const { return percent_; }
    void setMidpointRight() { right_ = true; }          // from now on its end stays at the right

private:
    double percent_ = 100;
    bool right_ = false;
};
