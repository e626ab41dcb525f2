#pragma once
// <name>.json: a figure of pictures on bones, and its movements. The pictures are frames of the packed sprite file
// <name>.atlas. As with nodes, y grows upwards and rotation is clockwise. A missing value is the default.

#include "platform/base/Record.h"

#include <optional>
#include <string>
#include <vector>

// A bone's position in its parent. In an animation: what is added to it, and factors for the scales.
struct BonePlace {
    std::optional<float> x, y, rotation, scaleX, scaleY;
    RECORD(x, y, rotation, scaleX, scaleY)
};

struct BoneRecord {
    std::string name;
    std::optional<std::string> parent;  // the parent comes earlier in the list
    std::optional<BonePlace> place;
    RECORD(name, parent, place)
};

struct SlotRecord {  // a picture on a bone, centred; back-most first
    std::string name, bone;
    std::optional<std::string> picture;
    std::optional<BonePlace> place;
    RECORD(name, bone, picture, place)
};

struct SkinRecord {  // other pictures for some slots
    struct Change {
        std::string slot, picture;
        RECORD(slot, picture)
    };
    std::string name;
    std::vector<Change> pictures;
    RECORD(name, pictures)
};

struct BoneKey {
    float time = 0;
    BonePlace place;
    std::optional<bool> sudden;  // true: the bone stays until the next key; else it moves there, slower at both ends
    RECORD(time, place, sudden)
};

struct SlotKey {
    float time = 0;
    std::optional<std::string> picture;  // "" for none
    std::optional<float> alpha;
    RECORD(time, picture, alpha)
};

struct SkeletonAnimation {
    struct Bone {
        std::string bone;
        std::vector<BoneKey> keys;
        RECORD(bone, keys)
    };
    struct Slot {
        std::string slot;
        std::vector<SlotKey> keys;
        RECORD(slot, keys)
    };
    std::string name;
    float duration = 1;
    std::optional<std::vector<Bone>> bones;
    std::optional<std::vector<Slot>> slots;
    RECORD(name, duration, bones, slots)
};

struct SkeletonRecord {
    std::vector<BoneRecord> bones;
    std::vector<SlotRecord> slots;
    std::optional<std::vector<SkinRecord>> skins;
    std::vector<SkeletonAnimation> animations;
    RECORD(bones, slots, skins, animations)
};
