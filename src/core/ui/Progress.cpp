#include "core/ui/Progress.h"

#include "core/Platform.h"
#include "core/managers/ResourceLoader.h"
#include "core/ui/WidgetFactory.h"

static const WidgetKind progress = widgetKind<Progress>("Progress");
static const WidgetKind progress9 = widgetKind<Progress9>("Progress9");

Progress::Progress(Skin skin) : Control(std::move(skin)) { touchChildren = false; }

// The picture stands in the record's own entry, or in that of its only child, which is no widget of its own.
void Progress::init() {
    if (!getSkin()) return;
    const LayoutNode* record = getSkin().get();
    if (record->states.empty() && !record->children.empty()) record = &record->children.front();
    if (record->states.empty()) return;
    setSpriteFrameByName(record->states.front().img);
    if (record->states.front().status != "r") return;
    radial_ = reverse_ = true;
    midpoint_ = {0.5f, 0.5f};
}

void Progress::setSpriteFrameByName(std::string_view name) {
    picture_.show(frames().frame(name), ResourceLoader::PRIORITY_UI_FRONT);
    if (getContentSize().width == 0) setContentSize(picture_.size());
}

void Progress::setTexture(const std::string& path) { picture_.show(textures().load(path, ResourceLoader::PRIORITY_UI)); }

void Progress::setPercent(double percent) {
    stopAction(std::exchange(running_, nullptr));
    percent_ = percent;
}

void Progress::progressTo(float seconds, double percent) {
    stopAction(running_);
    running_ = runAction(engine::progress(seconds, float(percent_), float(percent), [this](float value) { percent_ = value; }));
}

void Progress::draw(engine::Renderer& renderer, const engine::Paint& paint) {
    float part = float(getPercent() / 100);
    if (picture_.empty() || part <= 0) return;
    picture_.sweep.reset();
    if (radial_) {
        picture_.sweep = part;
        picture_.sweepBack = reverse_;
        picture_.sweepCentre = midpoint_;
    } else {
        float width = rate_.x > 0 ? part : 1, height = rate_.y > 0 ? part : 1;
        picture_.shown = {midpoint_.x * (1 - width), midpoint_.y * (1 - height), width, height};
    }
    picture_.draw(renderer, paint, getContentSize());
}

// ---- with borders

Progress9::Progress9(Skin skin) : Control(std::move(skin)) {
    touchChildren = false;
    clipToBounds();
}

void Progress9::setPercent(double percent) {
    percent_ = percent;
    Size full = getSkin() ? Size{getSkin()->width, getSkin()->height} : getContentSize();
    float width = std::floor(full.width * float(percent) / 100);
    setContentSize({width, full.height});
    if (right_ && getSkin()) setPositionX(getSkin()->x + full.width - width);
}
