#pragma once
// Frame animations of models and effects, shared by all nodes that show them. The pictures are loaded from packed
// sprite files; frames are numbered from 1 through all of them.
//
// The cache keeps an animation until it is removed; a node that shows it keeps it longer. The images may be freed
// earlier if nobody shows them and textures need the memory, and are loaded again for the next play.

#include "platform/engine/Frames.h"

#include <array>
#include <map>

namespace zr {

using engine::LoadState;
using engine::Priority;
using Paths = std::vector<std::string>;

// The packed files of some animations. Missing files count as loaded, as nothing more will come.
class AnimationFiles : public Counted {
public:
    AnimationFiles(engine::Frames&, Paths, Priority);  // nothing is loaded yet

    void load();  // also loads images again that were freed
    bool hasBegun() const { return !sheets_.empty() || paths_.empty(); }
    bool isMissing() const;  // a file couldn't be read
    LoadState getLoadStatus() const;
    // Loads the files. Then calls `run` once, immediately if all are loaded.
    void addLoadedCallback(Scope&, Call<void()> run);
    engine::Frame getFrame(int number) const;  // from 1; empty where there is none, and while loading

private:
    engine::Frames& frames_;
    const Paths paths_;
    const Priority priority_;
    std::vector<Ref<engine::Sheet>> sheets_;
};

class FrameAnimationData : public Counted {
public:
    FrameAnimationData(Ref<AnimationFiles> files, int first, int last, float delay);

    AnimationFiles* getLoader() const { return files_.get(); }
    int getFrameCount() const { return count_; }
    float getDelayPerUnit() const { return delay_; }  // seconds that a frame lasts
    void setDelayPerUnit(float seconds) { delay_ = seconds; }
    float getDurationTime() const { return delay_ * float(count_); }

    // From 0. Empty if there is none, or if the files were never loaded. The image may have been freed since.
    const engine::Frame& getFrame(int index) const;
    Rect getBoundingBox() const;  // around all that is drawn, from the middle of the picture

    void setReservedForRemove(bool reserved) { reserved_ = reserved; }  // keep it at removeUnusedAnimationDatas()
    bool isReserved() const { return reserved_; }

private:
    Ref<AnimationFiles> files_;
    int first_, count_;
    float delay_;
    bool reserved_ = false;
    mutable std::vector<engine::Frame> frames_;  // empty until the files are loaded
};

// First and last frame of each drawn direction: up, right-up, right, right-down, down.
using DirectionFrames = std::array<int, 10>;

// Animations by number. In a model's set, direction d (1 to 5) of an action is action * 10 + d - 1; in others d - 1. To
// save memory, only the first action of a model is loaded at once, each other one when it is first played.
class FrameAnimationSet : public Counted {
public:
    FrameAnimationData* getAnimationData(int index) const;  // null where there is none
    bool isMissing() const;
    void addLoadedCallback(Scope&, Call<void()> run);

    void setReservedForRemove(bool reserved) { reserved_ = reserved; }
    bool isReserved() const { return reserved_; }

    void add(int firstIndex, const Ref<AnimationFiles>&, const DirectionFrames&, float delay);

private:
    std::vector<Ref<AnimationFiles>> files_;
    std::map<int, Ref<FrameAnimationData>> animations_;
    bool reserved_ = false;
};

struct ModelAction {
    int id = 0;
    Paths files;
    DirectionFrames frames{};
    float delay = 0.1f;
};

class FrameAnimationDataCache {
public:
    explicit FrameAnimationDataCache(engine::Frames& frames) : frames_(frames) {}

    // With only a key, these return an existing animation, or null. The others create it if necessary, and load its
    // files; buildModelDataSetCSprite() always creates it.
    Ref<FrameAnimationSet> getModelDataSet(int key) const;
    Ref<FrameAnimationSet> buildModelDataSetCSprite(int key, const std::vector<ModelAction>&, Priority);
    Ref<FrameAnimationSet> getDataSetCSprite(int key) const;
    Ref<FrameAnimationSet> getDataSetCSprite(int key, const Paths&, const DirectionFrames&, float delay, Priority);
    Ref<FrameAnimationData> getDataCSprite(int key, int first, int last, const Paths&, Priority);

    void removeModelDataSet(int key) { models_.erase(key); }
    void removeDataSetCSprite(int key) { sets_.erase(key); }
    void removeData(int key, int first, int last) { single_.erase({key, first, last}); }
    void removeUnusedAnimationDatas();  // removes what no node holds, except reserved animations
    void removeMissing();  // removes those whose files were missing when requested; the files may exist by now

private:
    engine::Frames& frames_;
    std::map<int, Ref<FrameAnimationSet>> models_, sets_;
    std::map<std::array<int, 3>, Ref<FrameAnimationData>> single_;
};

}
