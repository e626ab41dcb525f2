/*
 * Shows one row of the effect table as an animated node that can change to another row while it
 * lives. dataOf() picks the pictures for a direction, load() applies the row's scale and waits for
 * them, and fit() gives the node their size. direction_, loop_ and onEnd_ keep what was asked for
 * last, so that waitFor() can go on with it when the real effect replaces a placeholder.
 */
#include "core/ui/EffectAnimation.h"

#include "config/EffectRow.h"
#include "core/Platform.h"
#include "core/base/Timers.h"
#include "core/managers/ExtPacks.h"
#include "platform/formats/Paths.h"

const EffectRow* EffectManager::getEffectConfig(int effectId) {
    const EffectRow* row = conf::effect().find(effectId);
    if (!row) warnOnce(std::to_string(effectId) + " effect config is nil!");
    return row;
}

std::string EffectManager::getEffectRes(int effectId) { return paths::effect(effectId); }

// An unknown id gives an empty row instead of null, so the callers can read its fields unchecked.
static const EffectRow& rowOf(int effectId) {
    static const EffectRow none;
    const EffectRow* row = EffectManager::getEffectConfig(effectId);
    return row ? *row : none;
}

// Directions 6 to 8 mirror the pictures of 4 to 2.
static int drawnDirection(int direction) { return direction > 5 ? 10 - direction : direction; }

// Direction 7 uses the pictures of 10 - 7 = 3; playAnimation() flips them.
static Ref<zr::FrameAnimationData> dataOf(int effectId, int direction, int priority) {
    const EffectRow& row = rowOf(effectId);
    std::vector<std::string> files;
    if (row.id) files.push_back(EffectManager::getEffectRes(effectId));
    int first = row.first(drawnDirection(direction));
    // A last picture before the first would make an empty range: then the first alone is used.
    int last = std::max(first, row.last(drawnDirection(direction)));
    auto data = animations().getDataCSprite(effectId, first, last, files, priority);
    data->setDelayPerUnit(row.delay == 0 ? 1 : row.delay);
    return data;
}

EffectAnimation::EffectAnimation(std::string name, int effectId, int priority, EffectCallbacks callbacks)
    : FrameAnimation(std::move(name), dataOf(effectId, 3, priority)), effectId_(effectId), priority_(priority),
      callbacks_(std::move(callbacks)) {
    setAnchorPoint(0.5f, 0.5f);
    touchEnabled = false;
}

std::string_view EffectAnimation::uiType() const {
    return rowOf(effectId_).dirtype == 1 ? "DirectionFrameAnimation" : "EffectAnimation";
}

void EffectAnimation::init() {
    FrameAnimation::init();
    load();
}

void EffectAnimation::onClear() {
    loading_.close();
    onEnd_ = {};
    layer_ = nullptr;
    FrameAnimation::onClear();
}

void EffectAnimation::load() {
    // Ends the wait for the earlier pictures when waitFor() loads others.
    loading_.end();
    const EffectRow& row = rowOf(effectId_);
    sprite().setScale(row.scalex == 0 ? 1 : row.scalex, row.scaley == 0 ? 1 : row.scaley);
    fit();
    getAnimationData().getLoader()->addLoadedCallback(loading_, [this] {
        if (!sprite().isPlaying()) switchTo(&getAnimationData());  // shows the first picture
        fit();
        if (callbacks_.onLoaded) timers().after(loading_, 0.01, [this] { callbacks_.onLoaded(*this); });
    });
}

void EffectAnimation::fit() {
    if (const engine::Frame& first = getAnimationData().getFrame(0)) {
        // A negative scale mirrors the picture, but the node's size must stay positive: 100 wide
        // at -1.5 gives 150.
        setContentSize({first.size().width * std::abs(sprite().getScaleX()),
                        first.size().height * std::abs(sprite().getScaleY())});
    }
    const EffectRow& row = rowOf(effectId_);
    Vec2 middle = innerPoint(0.5f, 0.5f);
    sprite().setPosition(middle + Vec2{row.offsetX, row.offsetY});
    if (layer_) layer_->setPosition(middle + layerOffset_);
}

void EffectAnimation::playAnimation(Loop loop, Call<void()> onEnd) {
    loop_ = loop;
    onEnd_ = onEnd;
    // Without onEnd: the end is reported once, by this effect.
    if (layer_) layer_->playAnimation(loop);
    FrameAnimation::playAnimation(loop, std::move(onEnd));
}

void EffectAnimation::playAnimation(int direction, Loop loop, Call<void()> onEnd) {
    require(direction >= 1 && direction <= 8, "no direction " + std::to_string(direction));
    bool directed = rowOf(effectId_).dirtype == 1;
    // From 4 to 6 the pictures aren't switched: both directions use those of 4, and only the flip
    // changes.
    if (directed && drawnDirection(direction) != drawnDirection(direction_))
        switchTo(dataOf(effectId_, direction, priority_));
    sprite().setFlipX(directed && direction > 5);
    direction_ = direction;
    playAnimation(loop, std::move(onEnd));
}

void EffectAnimation::stopAnimation() {
    if (layer_) layer_->stopAnimation();
    FrameAnimation::stopAnimation();
}

void EffectAnimation::waitFor(int effectId) {
    eventBus().listen<Event::ExtReady>(lifetime(),
                                       [this, effectId, hasCome = false](const Event::ExtReady& ready) mutable {
        // Other packs are ignored, and so is a second notice for this one, which would start the
        // animation over.
        if (ready.ext != rowOf(effectId).ext || std::exchange(hasCome, true)) return;
        // Read before switchTo() changes the sprite.
        bool playing = sprite().isPlaying();
        effectId_ = effectId;
        switchTo(dataOf(effectId_, direction_, priority_));
        load();
        // Through the overload with a direction, as the real effect may need a flip that its
        // placeholder didn't.
        if (playing) playAnimation(direction_, loop_, onEnd_);
        callbacks_.resDownLoadCallback(*this);
    });
}

void EffectAnimation::addLayer(Ref<EffectAnimation> layer, Vec2 offset) {
    layer_ = std::move(layer);
    layerOffset_ = offset;
    addChild(layer_, 1);
    fit();
}
