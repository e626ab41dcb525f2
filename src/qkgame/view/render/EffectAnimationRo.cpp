/*
 * Shows one effect of the table, drawn from a replacement row while its own pack is missing.
 * build() picks the row and gives the sprite either a set with one animation per drawn direction
 * or a single animation. start() plays the request kept in now_, so that showRealEffect() can
 * build again and resume it when the pack arrives.
 */
#include "qkgame/view/render/EffectAnimationRo.h"

#include "config/EffectRow.h"
#include "core/Platform.h"
#include "core/ui/EffectManager.h"
#include "qkgame/define/ActorDefine.h"
#include "qkgame/view/render/ModelResManager.h"

EffectAnimationRo::EffectAnimationRo(int effectId, Call<void()> onLoaded, Call<void()> onDownload)
    : realId_(effectId), onLoaded_(std::move(onLoaded)), onDownload_(std::move(onDownload)) {
    build();
    if (const EffectRow* real = conf::effect().find(effectId)) whenPackArrives(real->ext, [this] { showRealEffect(); });
}

Ref<EffectAnimationRo> EffectAnimationRo::playOnce(int effectId, engine::Node& parent, Vec2 position, int z) {
    auto effect = make<EffectAnimationRo>(effectId);
    effect->setParent(&parent, z);
    effect->setPosition(position);
    if (effect->getParent()) effect->playOnceAndGo(BattleDefine::DIRECTION_UP);
    return effect;
}

void EffectAnimationRo::onClear() {
    set_ = nullptr;
    data_ = nullptr;
    onLoaded_ = onDownload_ = {};
    AnimationRo::onClear();
}

void EffectAnimationRo::build() {
    set_ = nullptr;
    data_ = nullptr;
    // The real id needs a row of its own before a replacement is looked up; without one, nothing
    // is drawn.
    if (!EffectManager::getEffectConfig(realId_)) return;
    row_ = EffectManager::getEffectConfig(EffectManager::getReplaceId(realId_));
    if (!row_ || row_->totalFrame < 1) return;

    const zr::Paths file{EffectManager::getEffectRes(row_->id)};
    if (row_->dirtype == 1) {
        zr::DirectionFrames frames;
        for (int dir = 1; dir <= BattleDefine::ROLE_ANIMATION_RES_DIR_AMOUNT; ++dir) {
            // Each direction fills two neighbouring slots, first frame and then last: direction 1
            // takes slots 0 and 1, direction 3 slots 4 and 5.
            frames[std::size_t(dir * 2 - 2)] = row_->first(dir);
            frames[std::size_t(dir * 2 - 1)] = row_->last(dir);
        }
        set_ = animations().getDataSetCSprite(row_->id, file, frames, row_->delay, ResourceLoader::PRIORITY_EFFECT);
        sprite().switchTo(set_, 0);
    } else {
        data_ = animations().getDataCSprite(row_->id, 1, row_->totalFrame, file, ResourceLoader::PRIORITY_EFFECT);
        data_->setDelayPerUnit(row_->delay);
        sprite().switchTo(data_);
    }
    // ownScale() looks at data_, so the animation must be chosen before this.
    getNode()->setScale(ownScale().x, ownScale().y);
    setOffset({row_->offsetX, row_->offsetY});
    use_ = animationRoReleaseUtil().addRef(AnimationRoReleaseUtil::Type::Effect, row_->id);
    // Copied, not moved: build() runs again for the real effect and registers the callback with
    // the new animation too.
    if (onLoaded_) addLoadedCallback(onLoaded_);
}

void EffectAnimationRo::showRealEffect() {
    bool playing = sprite().isPlaying();
    Call<void()> onEnd = sprite().getOnEnd();
    build();
    if (playing) start(onEnd);
    onDownload_();
}

// With neither animation, as for an unknown effect, `run` is dropped without a call.
void EffectAnimationRo::addLoadedCallback(Call<void()> run) {
    if (set_) set_->addLoadedCallback(scope_, std::move(run));
    else if (data_) data_->getLoader()->addLoadedCallback(scope_, std::move(run));
}

void EffectAnimationRo::setReservedForRemove(bool reserved) {
    if (set_) set_->setReservedForRemove(reserved);
    if (data_) data_->setReservedForRemove(reserved);
}

// Measured on the drawn row, so it can change when the real effect arrives. 12 frames with a delay
// of 0.05 give 0.6.
float EffectAnimationRo::getTotalTime() const { return row_ ? float(row_->totalFrame) * row_->delay : 0; }

std::optional<Rect> EffectAnimationRo::getBoundingBox() const {
    zr::FrameAnimationData* data = getCurrentAnimationData();
    return data ? std::optional(data->getBoundingBox()) : std::nullopt;
}

void EffectAnimationRo::playAnimation(int dir, Loop repeat, Call<void()> onEnd) {
    if (dir < 1) fail("dir is under 0 or nil!");
    if (getNode()->dead()) return;
    now_ = {dir, repeat};
    start(std::move(onEnd));
}

void EffectAnimationRo::playOnceAndGo(int dir, Call<void()> onEnd) {
    // This callback keeps the effect alive until its end, or until the layer is cleared.
    playAnimation(dir, Loop::no, [self = Ref<EffectAnimationRo>(this), onEnd] {
        onEnd();
        self->destroy();
    });
}

void EffectAnimationRo::start(Call<void()> onEnd) {
    if (!set_) return sprite().playAnimation(now_.repeat, std::move(onEnd));
    // The set counts from 0 and holds only drawn directions: 7 is drawn as 10 - 7 = 3, which is
    // index 2.
    sprite().playAnimationInSet(drawnDirection(now_.dir) - 1, now_.repeat, std::move(onEnd));
}

Vec2 EffectAnimationRo::ownScale() const {
    // Only a single animation takes the table's scale, where 0 counts as 1.
    if (!data_) return {1, 1};
    return {row_->scalex == 0 ? 1 : row_->scalex, row_->scaley == 0 ? 1 : row_->scaley};
}
