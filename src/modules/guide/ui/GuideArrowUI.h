#pragma once

#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/guide/GuideArrow.h"
#include "modules/guide/ui/ArrowPlace.h"

// An arrow with a short text, beside the widget that the player should touch. As the widget's child, the arrow moves,
// hides and disappears with it. The first touch on the widget removes the arrow and runs the arrow's action.
class GuideArrowUI : public Control {
public:
    static constexpr const char* childName = "guideArrows";

    GuideArrowUI(std::string text, GUIDE_ARROW_DIR side, Call<void()> action);
    void attach(Control& view, const GuideOptions& options, const Control* lastView);
    bool isCountingDown() const { return isCountingDown_; }  // the arrow will press the widget itself, or leave
    void takeStep();                                         // removes the arrow and runs its action, without a touch
    // Takes touches on the arrows' texts, unless another widget is there. A tap presses the arrow's widget.
    static bool takesFinger(const TouchRecord& touch);

private:
    void init() override;
    bool isUpright() const;
    Vec2 away() const;  // the direction from the widget to the arrow
    void showText();

    void stand(ArrowPlace place, std::optional<Vec2> from = {});
    void showTextApart();
    void swing(Control& node, Vec2 start, std::optional<Vec2> from);
    void updatePlace();
    bool hasWordsAt(Vec2 point) const;  // whether the text is there, and no other widget covers it or takes taps there

    void press();  // after a tap on the text
    void createTimer(int seconds, const GuideOptions& options);
    void onTouchCallBack(const Event::TouchEvent& event);

    const std::string text_;
    const GUIDE_ARROW_DIR wantedSide_;
    const Call<void()> action_;
    WeakRef<Control> pressed_;  // from GuideOptions
    ArrowPlace place_;
    Vec2 offset_;
    Vec2 viewAt_;                // the widget's position at the last check
    int betterPlaceChecks_ = 0;  // consecutive checks that found a better place
    Ref<Control> pointer_;       // has line_ and tip_; swings alone if the text is apart
    Ref<Image> ring_, tip_;
    Ref<Image9> line_, plate_;
    Ref<Label> label_;
    std::optional<int> secondsLeft_;
    bool isCountingDown_ = false;
};

std::string writtenDownwards(std::string_view text);  // one character per line
