#pragma once
// A figure of pictures on bones that plays its animations. Several can run at once, each on its track. If two move the
// same bone, the higher track counts. The node's position is that of the first bone.

#include "platform/base/Loop.h"
#include "platform/engine/Frames.h"
#include "platform/engine/Renderer.h"

#include <map>

struct SkeletonRecord;
struct SkeletonAnimation;

namespace engine {

class Skeleton : public Node {
public:
    struct State {
        const SkeletonAnimation* animation = nullptr;
        Loop loop = Loop::no;
        double time = 0;  // seconds since it began
        bool isComplete() const;
    };

    // The atlas has the data file's name by default. Throws if the data file is missing or damaged.
    Skeleton(const Files&, Frames&, const std::string& dataFile, std::string atlasFile = {});
    ~Skeleton() override;

    // Starts at once; throws if there is no such animation.
    void setAnimation(int track, const std::string& name, Loop loop);
    void setSkin(const std::string& name);  // "": the usual one
    State* getState(int track = 0);         // null before setAnimation()

protected:
    void update(float seconds) override;
    void draw(Renderer&, const Paint&) override;

private:
    struct Place;
    struct Slot {
        std::string picture;
        Frame frame;
        float alpha = 1;
    };

    const SkeletonAnimation& find(const std::string& name) const;
    void pose();
    void apply(const State&);
    void moveBones(const SkeletonAnimation&, float time);
    void changeSlots(const SkeletonAnimation&, float time);

    std::unique_ptr<const SkeletonRecord> data_;
    Ref<Sheet> atlas_;
    Ref<Texture> image_;
    std::map<int, State> tracks_;
    std::map<std::string, std::string> skin_;  // pictures by slot
    std::vector<int> parents_, slotBones_;
    std::vector<Place> places_;  // of each bone
    std::vector<Transform> bones_;
    std::vector<Slot> slots_;
};

}  // namespace engine
