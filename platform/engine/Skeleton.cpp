/*
 * Plays the animations of a skeleton read from JSON and draws pictures from an atlas on its bones.
 * update() moves the time of the tracks on and calls pose(), which starts afresh from the record's
 * places, applies the tracks from the lowest number up and then joins each bone to its parent.
 * draw() uses the resulting bones_ and slots_. The constructor makes sure that a parent comes
 * before its children and that each slot has a bone, on which pose() and draw() rely.
 */
#include "platform/engine/Skeleton.h"

#include "platform/base/Decode.h"
#include "platform/base/Json.h"
#include "platform/engine/Files.h"
#include "platform/formats/Skeleton.h"

#include <numbers>

namespace engine {

// Position, angle and scale stay separate until transform(), so that they can be blended: a mean
// of two rotation matrices would also shrink the picture.
struct Skeleton::Place {
    float x = 0, y = 0;
    float rotation = 0;  // degrees, clockwise
    float scaleX = 1, scaleY = 1;

    static Place of(const BonePlace& place) {
        return {place.x.value_or(0), place.y.value_or(0), place.rotation.value_or(0), place.scaleX.value_or(1),
                place.scaleY.value_or(1)};
    }
    static Place of(const std::optional<BonePlace>& place) { return of(place.value_or(BonePlace{})); }

    // A part of the way to another place, from 0 to 1.
    Place towards(const Place& end, float part) const {
        // Degrees are plain numbers here: halfway from 350 to 10 is 180. A short turn past 0 needs
        // keys such as 350 and 370.
        auto between = [part](float from, float to) { return from + (to - from) * part; };
        return {between(x, end.x), between(y, end.y), between(rotation, end.rotation), between(scaleX, end.scaleX),
                between(scaleY, end.scaleY)};
    }
    // Offsets and angles add up while scales multiply, so the defaults of Place::of(), 0 and 1,
    // change nothing.
    Place changedBy(const Place& change) const {
        return {x + change.x, y + change.y, rotation + change.rotation, scaleX * change.scaleX, scaleY * change.scaleY};
    }
    Transform transform() const {
        // The minus turns clockwise degrees into the matrix's direction: at 90 the x axis becomes
        // (0, -1) and points down.
        float angle = -rotation * std::numbers::pi_v<float> / 180, cos = std::cos(angle), sin = std::sin(angle);
        return {cos * scaleX, sin * scaleX, -sin * scaleY, cos * scaleY, x, y};
    }
};

// Looks only at the first `before` entries. With the bone's own index as the limit, the
// constructor accepts just a parent that stands earlier in the list.
template <class List> static int indexOf(const List& list, const std::string& name, std::size_t before) {
    for (std::size_t i = 0; i < before; ++i)
        if (list[i].name == name) return int(i);
    return -1;
}

// The time runs on past the end, so a looping animation counts as complete from the end of its
// first round.
bool Skeleton::State::isComplete() const { return animation && time >= animation->duration; }

Skeleton::Skeleton(const Files& files, Frames& frames, const std::string& dataFile, std::string atlasFile) {
    try {
        data_ = std::make_unique<SkeletonRecord>(decoded<SkeletonRecord>(parseJson(files.read(dataFile))));
        for (std::size_t i = 0; i < data_->bones.size(); ++i) {
            const BoneRecord& bone = data_->bones[i];
            parents_.push_back(bone.parent ? indexOf(data_->bones, *bone.parent, i) : -1);
            if (bone.parent) require(parents_.back() >= 0, "no bone before " + bone.name + " is named " + *bone.parent);
        }
        for (const SlotRecord& slot : data_->slots) {
            slotBones_.push_back(indexOf(data_->bones, slot.bone, data_->bones.size()));
            require(slotBones_.back() >= 0, "no bone is named " + slot.bone);
        }
        for (const SkeletonAnimation& animation : data_->animations) {
            // apply() takes the time modulo the duration, which has no result for 0.
            require(animation.duration > 0, animation.name + " takes no time");
        }
    } catch (const std::exception& error) {
        std::string text = error.what();
        fail(text.starts_with(dataFile) ? text : dataFile + ": " + text);
    }
    if (atlasFile.empty()) atlasFile = dataFile.substr(0, dataFile.rfind('.')) + ".atlas";
    atlas_ = frames.packed(atlasFile, 2);
    // Fills bones_ and slots_, so that the figure can be drawn before any animation is set.
    pose();
    setUpdating(true);
}

Skeleton::~Skeleton() = default;

// ---- animations

const SkeletonAnimation& Skeleton::find(const std::string& name) const {
    for (const SkeletonAnimation& animation : data_->animations)
        if (animation.name == name) return animation;
    fail("the skeleton has no animation " + name);
}

void Skeleton::setAnimation(int track, const std::string& name, Loop loop) {
    // Begins at time 0 even if the same animation was running. The pointer leads into data_, which
    // stays unchanged as long as the figure lives.
    tracks_[track] = {&find(name), loop};
    pose();
}

void Skeleton::setSkin(const std::string& name) {
    // Holds only the slots that the skin changes; for the others pose() takes the slot's own
    // picture.
    skin_.clear();
    if (!name.empty()) {
        int skin = data_->skins ? indexOf(*data_->skins, name, data_->skins->size()) : -1;
        require(skin >= 0, "the skeleton has no skin " + name);
        for (const auto& change : (*data_->skins)[std::size_t(skin)].pictures) {
            skin_[change.slot] = change.picture;
        }
    }
    pose();
}

Skeleton::State* Skeleton::getState(int track) { return findIn(tracks_, track); }

void Skeleton::update(float seconds) {
    for (auto& [number, state] : tracks_) state.time += seconds;
    if (!tracks_.empty()) pose();
}

// ---- the pose

// The keys before and after a time, and how much of the time between them has passed.
template <class Key> static std::tuple<const Key*, const Key*, float> around(const std::vector<Key>& keys, float time) {
    // Needs at least one key, and the keys in order of time. For keys at 0, 1 and 3 and a time of
    // 1.5, it gives the last two and 0.25.
    const Key* before = &keys.front();
    for (const Key& key : keys) {
        if (key.time > time) {
            // Before the first key, both pointers are that key and the length is 0, so its values
            // hold from the start.
            float length = key.time - before->time;
            return {before, &key, length > 0 ? std::max(0.0f, (time - before->time) / length) : 0};
        }
        before = &key;
    }
    return {before, before, 0};
}

void Skeleton::apply(const State& state) {
    const SkeletonAnimation& animation = *state.animation;
    const double duration = animation.duration;
    // After 7.5 seconds, an animation of 2 seconds is at 1.5 if it loops and at 2 if not. The
    // reduction is done in double, as a float would lose fractions of a second in a long run.
    const auto time = float(state.loop == Loop::yes ? std::fmod(state.time, duration) : std::min(state.time, duration));
    moveBones(animation, time);
    changeSlots(animation, time);
}

void Skeleton::moveBones(const SkeletonAnimation& animation, float time) {
    if (!animation.bones) return;
    for (const auto& moved : *animation.bones) {
        int bone = indexOf(data_->bones, moved.bone, data_->bones.size());
        if (bone < 0 || moved.keys.empty()) continue;
        auto [before, after, part] = around(moved.keys, time);
        // A sudden key holds its place until the next key's time.
        if (before->sudden.value_or(false)) part = 0;
        // Eases in and out between keys: 0.25 becomes 0.15625, while 0, 0.5 and 1 stay.
        part = part * part * (3 - 2 * part);
        const Place change = Place::of(before->place).towards(Place::of(after->place), part);
        // Starts from the record and not from places_, so a higher track replaces the change of a
        // lower one instead of adding to it.
        places_[std::size_t(bone)] = Place::of(data_->bones[std::size_t(bone)].place).changedBy(change);
    }
}

void Skeleton::changeSlots(const SkeletonAnimation& animation, float time) {
    if (!animation.slots) return;
    for (const auto& changed : *animation.slots) {
        int slot = indexOf(data_->slots, changed.slot, data_->slots.size());
        if (slot < 0 || changed.keys.empty()) continue;
        auto [before, after, part] = around(changed.keys, time);
        // Pictures can't be blended, so the earlier key's counts. If it names none, the one from
        // the skin or a lower track stays.
        if (before->picture) slots_[std::size_t(slot)].picture = *before->picture;
        float from = before->alpha.value_or(1), to = after->alpha.value_or(1);
        slots_[std::size_t(slot)].alpha = from + (to - from) * part;
    }
}

void Skeleton::pose() {
    places_.clear();
    for (const BoneRecord& bone : data_->bones) places_.push_back(Place::of(bone.place));
    // Keeps the slots that exist, and with them the frames draw() has found.
    slots_.resize(data_->slots.size());
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        const SlotRecord& slot = data_->slots[i];
        slots_[i].picture = valueIn(skin_, slot.name, slot.picture.value_or(""));
        slots_[i].alpha = 1;
    }
    for (const auto& [number, state] : tracks_) apply(state);
    bones_.resize(places_.size());
    for (std::size_t i = 0; i < places_.size(); ++i) {
        Transform own = places_[i].transform();
        // The parent has a lower index, so its matrix is already complete.
        bones_[i] = parents_[i] < 0 ? own : bones_[std::size_t(parents_[i])] * own;
    }
}

void Skeleton::draw(Renderer& renderer, const Paint& paint) {
    image_ = atlas_->texture(2);  // requests the image again if the loading queue was cleared
    if (!image_->ready()) return;
    const auto& frames = atlas_->record().frames;
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        Slot& slot = slots_[i];
        if (slot.picture.empty() || slot.alpha <= 0) continue;
        // Searches the atlas only if the picture has changed since the slot's frame was found.
        if (!slot.frame || slot.frame.name() != slot.picture) {
            int found = indexOf(frames, slot.picture, frames.size());
            slot.frame = found < 0 ? Frame{} : Frame{atlas_, &frames[std::size_t(found)]};
            if (!slot.frame) continue;
        }
        Paint own = paint;
        // Read from the right: the slot's place on its bone, the bone in the figure, the figure in
        // the view.
        own.to = paint.to * bones_[std::size_t(slotBones_[i])] * Place::of(data_->slots[i].place).transform();
        // Without the limit, an alpha of 1.2 would give 306, which a byte can't hold.
        own.color.a = std::uint8_t(float(own.color.a) * std::min(slot.alpha, 1.0f));
        Rect at = slot.frame.inked();
        // The middle of the frame's full size goes to the slot's origin: a frame 100 wide moves 50
        // to the left, whatever part of it is drawn.
        at.x -= slot.frame.size().width / 2;
        at.y -= slot.frame.size().height / 2;
        renderer.picture(image_, own, at, slot.frame.uv());
    }
}

}  // namespace engine
