/*
 * Plays a model's actions, either from one set with all of them or from a set per action that is
 * loaded on first use. playAnimation() drops repeated requests and may defer those for a hidden
 * model; start() then picks the action, the picture index and the mirroring. When the model's pack
 * arrives, showRealModel() builds again from the real row and restarts the remembered request.
 */
#include "qkgame/view/render/ModelAnimationRo.h"

#include "core/ResourceLoader.h"
#include "qkgame/define/StateConsts.h"
#include "qkgame/view/render/ModelResManager.h"

ModelRo::ModelRo(int modelId, Loads loads, ModelHalf half, Call<void()> onDownload)
    : realId_(modelId), loads_(loads), half_(half), onDownload_(std::move(onDownload)) {
    sprite().setPlaysWhileLoading(true);
    build();
    if (const FrameRow* real = conf::frame().find(modelId)) whenPackArrives(real->ext, [this] { showRealModel(); });
}

void ModelRo::onClear() {
    sets_ = {};
    waiting_.clear();
    now_ = {};
    onDownload_ = {};
    row_ = nullptr;
    AnimationRo::onClear();
}

void ModelRo::build() {
    using Type = AnimationRoReleaseUtil::Type;
    sets_ = {};
    row_ = ModelResManager::getResFrameConfig(realId_);
    if (!row_) return warnOnce("resFrameConfig is nil!" + std::to_string(realId_));
    Type type = loads_ == Loads::allActions ? Type::Model : Type::SplitModel;
    use_ = animationRoReleaseUtil().addRef(type, ModelResManager::modelSetKey(row_->id, half_));
    // Stand fetches the whole set; other actions get the same one from the cache when they are
    // first played.
    if (loads_ == Loads::allActions) loadAction(StateConsts::Actions::Stand);
    applyScale();
}

void ModelRo::showRealModel() {
    build();
    if (now_.action && (now_.repeat == Loop::yes || sprite().isPlaying())) start(now_);
    else if (now_.action) start({now_.action, now_.dir, Loop::no, {}});  // without onEnd, which was called already
    onDownload_();
}

zr::FrameAnimationSet* ModelRo::loadAction(int action) {
    if (!row_ || !ModelResManager::findAction(*row_, action)) return nullptr;
    // findAction() lets only 1 to 17 through, so the index fits the 18 slots.
    Ref<zr::FrameAnimationSet>& set = sets_[std::size_t(action)];
    if (set) return set.get();
    set = loads_ == Loads::allActions ? ModelResManager::getModelSet(*row_, half_, ResourceLoader::PRIORITY_ROLE)
                                      : ModelResManager::getActionSet(*row_, half_, action);
    if (reserved_) set->setReservedForRemove(true);
    // A callback may run at once and change sets_ or waiting_. This reference keeps the set alive
    // meanwhile, and the exchange lets callbacks add new ones while the loop runs.
    Ref<zr::FrameAnimationSet> loading = set;
    for (auto& [awaited, run] : std::exchange(waiting_, {})) {
        if (awaited == action) loading->addLoadedCallback(scope_, std::move(run));
        else waiting_.emplace_back(awaited, std::move(run));
    }
    return set.get();
}

void ModelRo::addLoadedCallback(Call<void()> run, int action) {
    if (!row_ || !ModelResManager::findAction(*row_, action)) return;
    if (auto& set = sets_[std::size_t(action)]) set->addLoadedCallback(scope_, std::move(run));
    else waiting_.emplace_back(action, std::move(run));
}

void ModelRo::setReservedForRemove(bool reserved) {
    reserved_ = reserved;
    for (auto& set : sets_) {
        if (set) set->setReservedForRemove(reserved);
    }
}

// In the common set each action has a block of ten: action 3 in direction 2 is at 31. In a set of
// its own it is at 1.
int ModelRo::indexOf(int action, int dir) const { return (loads_ == Loads::allActions ? action * 10 : 0) + dir - 1; }

int ModelRo::getModelId() const { return row_ ? row_->id : 0; }

float ModelRo::getTotalTime(int action) const {
    const FrameAction* drawn = row_ ? ModelResManager::findAction(*row_, action) : nullptr;
    return drawn ? float(drawn->frames) * drawn->delay : 0;
}

zr::FrameAnimationData* ModelRo::getAnimationByActionAndDir(int action, int dir) const {
    bool known = action >= 0 && action < int(sets_.size()) && sets_[std::size_t(action)];
    return known ? sets_[std::size_t(action)]->getAnimationData(indexOf(action, dir)) : nullptr;
}

void ModelRo::playAnimation(int action, int dir, Loop repeat, Call<void()> onEnd, bool force) {
    if (dir < 1) fail("dir is under 0 or nil!");
    if (dead()) return;
    // A new request cancels the deferred one even if it changes nothing itself: a hidden model
    // that stands, is told to walk and then to stand again, must not walk once it appears.
    deferred_ = {};
    if (isPlaying(action, dir) && !force) return;
    bool unloaded = !getAnimationByActionAndDir(action, drawnDirection(dir));
    // A hidden model can put off loading its pictures, but a caller with an onEnd waits for the
    // end, so that request is played anyway.
    if (loads_ == Loads::whatIsPlayed && !isVisible() && !onEnd && unloaded) {
        deferred_ = {action, dir, repeat, {}};
        return;
    }
    start({action, dir, repeat, std::move(onEnd)});
}

void ModelRo::start(const Play& play) {
    // now_ keeps the requested action even if Stand is shown for it. So isPlaying() recognises a
    // repeated request, and the real model can play the action itself.
    now_ = play;
    int action = now_.action;
    bool lacksAction = !row_ || !ModelResManager::findAction(*row_, action);
    bool stands = lacksAction && (now_.repeat == Loop::yes || !now_.onEnd);
    if (stands) action = StateConsts::Actions::Stand;

    int index = indexOf(action, drawnDirection(now_.dir));
    sprite().switchTo(loadAction(action), index);
    sprite().setFlipX(isMirrored(now_.dir));
    sprite().playAnimationInSet(index, stands ? Loop::yes : now_.repeat, now_.onEnd);
}

void ModelRo::setVisible(bool visible) {
    bool appears = visible && !isVisible();
    AnimationRo::setVisible(visible);
    if (!appears) return;
    Play deferred = std::exchange(deferred_, {});
    // Only a loop is caught up on; a deferred single play is dropped.
    if (deferred.repeat == Loop::yes) ModelRo::playAnimation(deferred.action, deferred.dir, Loop::yes);
}

void ModelRo::setScale(float scale) {
    scale_ = scale;
    applyScale();
}

void ModelRo::setAnimationFlip(bool flip) {
    if (flipped_ != flip) {
        flipped_ = flip;
        applyScale();
    }
}

void ModelRo::applyScale() {
    // A scale from setScale() wins over the table's. The flip negates x alone: 1.5 becomes -1.5 by
    // 1.5.
    float scale = scale_.value_or(row_ ? ModelResManager::getScale(*row_) : 1);
    getNode()->setScale(flipped_ ? -scale : scale, scale);
}
