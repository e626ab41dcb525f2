#pragma once
// Frame animations of models and effects, shared by all who show them. An animation knows its length at once, from the
// frame numbers it is given; its pictures come in from packed sprite files, whose frames count from 1 on through all.
//
// The cache keeps what was asked for until it is removed; what somebody still shows stays with him. Images that nobody
// shows go earlier when textures need the room, and come again when they are played.

#include "platform/engine/Frames.h"

#include <array>
#include <map>

namespace zr {

using engine::LoadState;
using engine::Priority;
using Paths = std::vector<std::string>;

// The packed files of some animations. Missing ones count as loaded: nothing more will come.
class AnimationFiles : public Counted {
public:
    AnimationFiles(engine::Frames&, Paths, Priority);  // nothing is loaded yet

    void load();  // nothing where it is done or on its way
    bool hasBegun() const { return !sheets_.empty() || paths_.empty(); }
    bool isMissing() const;  // a file of them couldn't be read
    LoadState getLoadStatus() const;
    void addLoadedCallback(Scope&, Call<void()> run);  // loads them; comes once, and at once where all is loaded
    engine::Frame getFrame(int number) const;          // from 1; empty where there is none, and while loading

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

    // From 0; empty where there is none, and until they were loaded once. Their image may have gone since.
    const engine::Frame& getFrame(int index) const;
    Rect getBoundingBox() const;  // around all that is drawn, from the middle of the picture

    void setReservedForRemove(bool reserved) { reserved_ = reserved; }  // keep it at removeUnusedAnimationDatas()
    bool isReserved() const { return reserved_; }

private:
    Ref<AnimationFiles> files_;
    int first_, count_;
    float delay_;
    bool reserved_ = false;
    mutable std::vector<engine::Frame> frames_;  // once loaded
};

// First and last frame of each drawn direction: up, right-up, right, right-down, down.
using DirectionFrames = std::array<int, 10>;

// Animations by number. In a model's set, direction d (1 to 5) of an action is action * 10 + d - 1; in others d - 1.
// The first files begin to load with the set, those of a model's other actions when they are first played: a boss who
// stands in a window needs a tenth of his pictures.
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

    // Without the files, only what is there already, or null. With them it is built where need be, and loads.
    Ref<FrameAnimationSet> getModelDataSet(int key) const;
    Ref<FrameAnimationSet> buildModelDataSetCSprite(int key, const std::vector<ModelAction>&, Priority);
    Ref<FrameAnimationSet> getDataSetCSprite(int key) const;
    Ref<FrameAnimationSet> getDataSetCSprite(int key, const Paths&, const DirectionFrames&, float delay, Priority);
    Ref<FrameAnimationData> getDataCSprite(int key, int first, int last, const Paths&, Priority);

    void removeModelDataSet(int key) { models_.erase(key); }
    void removeDataSetCSprite(int key) { sets_.erase(key); }
    void removeData(int key, int first, int last) { single_.erase({key, first, last}); }
    void removeUnusedAnimationDatas();  // what nobody holds, except the reserved
    void removeMissing();               // what had no files when it was asked for; they may have come since

private:
    engine::Frames& frames_;
    std::map<int, Ref<FrameAnimationSet>> models_, sets_;
    std::map<std::array<int, 3>, Ref<FrameAnimationData>> single_;
};

}  // namespace zr
