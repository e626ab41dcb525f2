#pragma once
// Bars and dials: so many percent of a picture.

#include "core/ui/WithPicture.h"

class Sprite;

enum class ProgressType { bar, radial };

class Progress : public WithPicture<Control> {
public:
    explicit Progress(Skin skin = nullptr);
    std::string_view uiType() const override { return "Progress"; }
    static Ref<Progress> createDefault();  // "myProgress", as large as the picture it will get

    void setPercent(double percent);  // 0 to 100
    double getPercent() const;
    double getPercentWithPrecision() const { return percent_; }  // as it was given
    void progressTo(float seconds, double percent);              // runs there; another call or setPercent stops it

    void setType(ProgressType type) { type_ = type; }
    void setReverseDirection(bool on) { reverse_ = on; }  // of a dial
    void setMidpoint(Vec2 point) { midpoint_ = point; }  // where a bar starts or a dial turns, as a part of the picture
    void setBarChangeRate(Vec2 rate) { rate_ = rate; }   // (1, 0): grows across, (0, 1): upwards
    void setSprite(const Sprite& sprite);                // shows what that shows, or waits for

protected:
    void init() override;
    void draw(engine::Renderer&, const engine::Paint&) override;

private:
    double percent_ = 0;
    ProgressType type_ = ProgressType::bar;
    bool reverse_ = false;
    std::optional<Vec2> midpoint_;  // none: a bar's lower left corner, a dial's middle
    Vec2 rate_{1, 0};
    Ref<engine::Action> running_;
};

// A bar whose picture has borders: as much of it shows as the percentage is wide.
class Progress9 : public Control {
public:
    explicit Progress9(Skin skin = nullptr);
    std::string_view uiType() const override { return "Progress9"; }
    static Ref<Progress9> createDefault();

    void setPercent(double percent);  // above 100 the window is wider than the bar
    double getPercent() const { return percent_; }
    double getPercentWithPrecision() const { return percent_; }
    void setMidpointRight() { right_ = true; }  // from now on its end stays at the right

    void shader(const std::string& program, Shader::Values values = {}) override;  // and takes its tint away
    using Control::shader;

private:
    double percent_ = 100;
    bool right_ = false;
    std::optional<Rect> full_;  // its box at 100
};
