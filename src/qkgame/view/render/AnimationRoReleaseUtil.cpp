/*
 * Counts how long each set of pictures has had no user and unloads it after a delay, so that a
 * quick return needs no reload. Users of the same key share one token, which the table refers to
 * only weakly. When the last of them lets go, the timer's next ticks add up the idle time.
 */
#include "qkgame/view/render/AnimationRoReleaseUtil.h"

#include "config/EffectRow.h"
#include "core/Kept.h"
#include "core/Platform.h"
#include "core/base/Timers.h"
#include "qkgame/view/render/ModelResManager.h"

#ifdef __ANDROID__
static constexpr float remainTime = 10;  // seconds; Android loads more slowly
#else
static constexpr float remainTime = 2;
#endif

AnimationRoReleaseUtil& animationRoReleaseUtil() {
    using Util = AnimationRoReleaseUtil;
    return kept<Util>();
}

Ref<AnimationRoReleaseUtil::Use> AnimationRoReleaseUtil::addRef(Type type, int key) {
    if (!started_) {
        started_ = true;
        timers().every(sweep_, 1, [this] { update(1); });
    }
    Entry& entry = entries_[{type, key}];
    Ref<Use> use = entry.use ? Ref<Use>(entry.use.get()) : make<Use>();
    // Also sets the idle time back to 0, which saves pictures that were about to be released.
    entry = {use, 0};
    return use;
}

void AnimationRoReleaseUtil::update(float seconds) {
    for (auto at = entries_.begin(); at != entries_.end();) {
        Entry& entry = at->second;
        if (!entry.use) entry.idle += seconds;
        // The limit itself still counts as in time: with 2 seconds and a tick of 1, the third idle
        // tick releases.
        if (entry.idle <= remainTime) {
            ++at;
            continue;
        }
        release(at->first.first, at->first.second);
        at = entries_.erase(at);
    }
}

void AnimationRoReleaseUtil::release(Type type, int key) {
    switch (type) {
    case Type::Effect:
        animations().removeDataSetCSprite(key);
        if (const EffectRow* row = conf::effect().find(key)) animations().removeData(key, 1, row->totalFrame);
        break;
    case Type::Model: animations().removeModelDataSet(key); break;
    case Type::SplitModel:
        // A split model keeps one data set per action, so each has its own key to remove.
        for (int action = 1; action <= ModelResManager::lastAction; ++action) {
            animations().removeDataSetCSprite(ModelResManager::actionKey(key, action));
        }
        break;
    }
}
