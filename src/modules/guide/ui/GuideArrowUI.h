#pragma once

#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/guide/GuideArrow.h"
#include "modules/guide/ui/ArrowPlace.h"

// An arrow with a few words, which swings beside the widget that the player is to touch. It is that widget's child, so
// it moves, hides and goes with it. The first touch on the widget takes it away and runs its action.
class GuideArrowUI : public Control {
public:
    static constexpr const char* childName = "guideArrows";

    GuideArrowUI(std::string text, GUIDE_ARROW_DIR side, Call<void()> action);
    void attach(Control& view, const GuideOptions& options, const Control* lastView);
    bool isCountingDown() const { return isCountingDown_; }  // it will press the widget itself
    void takeStep();                                         // as its touch does, which may not come any more
    // On the words of any of them, where nothing else lies that takes a tap.
    static bool takesFinger(const TouchRecord& touch);

private:
    void init() override;
    bool isUpright() const;
    Vec2 away() const;  // from the widget
    void showText();

    void stand(ArrowPlace place, std::optional<Vec2> from = {});
    void standApart();
    void swing(Control& node, Vec2 start, std::optional<Vec2> from);
    void makeWay();
    bool hasWordsAt(Vec2 point) const;  // where nothing else lies over them or takes a tap beneath them

    void createTimer(int seconds);
    void onTouchCallBack(const Event::TouchEvent& event);

    const std::string text_;
    const GUIDE_ARROW_DIR wantedSide_;
    const Call<void()> action_;
    ArrowPlace place_;
    Vec2 offset_;
    Vec2 viewAt_;            // its widget, at the last look
    int looksAtBetter_ = 0;  // in a row, since it has moved aside
    Ref<Control> pointer_;   // the arrow alone, which swings while the words stand apart
    Ref<Image> ring_, tip_;
    Ref<Image9> line_, plate_;
    Ref<Label> label_;
    std::optional<int> secondsLeft_;
    bool isCountingDown_ = false;
};

std::string writtenDownwards(std::string_view text);  // one character a line
