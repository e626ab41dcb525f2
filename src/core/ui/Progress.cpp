/*
 * Keeps a percentage as it was given and limits it when it is read for drawing. setPercent()
 * changes it at once, while progressTo() lets an action write it step by step, so both first stop
 * the action that is running. draw() turns the value into a visible part of the picture, which
 * WithPicture then draws.
 */
#include "core/ui/Progress.h"

#include "core/base/WidgetFactory.h"

static const WidgetKind progressBar = widgetKind<Progress>("Progress");

Progress::Progress(Skin skin) : WithPicture(std::move(skin)) { touchChildren = false; }

// The picture is the layout node's own, or that of its first child. Status "r" makes it a dial.
void Progress::init() {
    if (!getSkin()) return;
    const LayoutNode* record = getSkin().get();
    if (record->states.empty() && !record->children.empty()) record = &record->children.front();
    if (record->states.empty()) return;
    setSpriteFrameByName(record->states.front().img);
    if (record->states.front().status != "r") return;
    type_ = ProgressType::radial;
    reverse_ = true;
}

void Progress::setPercent(double percent) {
    // Otherwise the running action's next step would overwrite the new value.
    stopAction(std::exchange(running_, nullptr));
    percent_ = percent;
}

// 0 also for NaN, which callers get from 0 / 0.
double Progress::getPercent() const { return percent_ > 0 ? std::min(percent_, 100.0) : 0; }

void Progress::progressTo(float seconds, double percent) {
    stopAction(running_);
    auto show = [this](float value) { percent_ = value; };
    // Starts from the limited value: after setPercent(150) the animation begins at 100.
    running_ = runAction(engine::progress(seconds, float(getPercent()), float(percent), show));
}

void Progress::draw(engine::Renderer& renderer, const engine::Paint& paint) {
    float part = float(getPercent() / 100);
    if (part == 0) return;
    if (type_ == ProgressType::radial) {
        picture_.shown = {0, 0, 1, 1};
        picture_.sweep = part;
        picture_.sweepBack = reverse_;
        picture_.sweepCentre = midpoint_.value_or(Vec2{0.5f, 0.5f});
    } else {
        Vec2 from = midpoint_.value_or(Vec2{});
        float width = 1 - rate_.x * (1 - part), height = 1 - rate_.y * (1 - part);
        // With the rate (1, 0) and 25 percent, width is 0.25 and height 1. From the midpoint (0,
        // 0) this shows the left quarter, from (1, 0) the right one, as x is 0.75.
        picture_.shown = {from.x * (1 - width), from.y * (1 - height), width, height};
        picture_.sweep.reset();
    }
    WithPicture::draw(renderer, paint);
}
