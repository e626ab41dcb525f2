/*
 * Loads packed sprite files and hands out animations made from ranges of their frames. A cache
 * entry refers to a set or to a single animation, which refers to its files, and these hold the
 * sheets; frames are looked up through this chain only when somebody asks for them. Load callbacks
 * go down the same way and are counted by whenAll() at each level, so that a set reports once for
 * all its sheets.
 */
#include "platform/zr/FrameAnimations.h"

#include "platform/base/Errors.h"

namespace zr {

// Calls `run` when all items have called back; at once if there are none.
template <class Items, class Ask> static void whenAll(const Items& items, Call<void()> run, Ask ask) {
    // The extra one stands for the loop itself. With 2 items the count starts at 3, so items that
    // call back at once can't bring it to 0 before all were asked. The last one() below takes it
    // off.
    auto left = std::make_shared<std::size_t>(items.size() + 1);
    Call<void()> one = [left, run = std::move(run)] {
        if (--*left == 0) run();
    };
    for (const auto& item : items) ask(*item, one);
    one();
}

// ---- files

AnimationFiles::AnimationFiles(engine::Frames& frames, Paths paths, Priority priority)
    : frames_(frames), paths_(std::move(paths)), priority_(priority) {}

void AnimationFiles::load() {
    // Does nothing on the first call, as there are no sheets yet. Later calls only ask for the
    // textures again.
    for (auto& sheet : sheets_) sheet->texture(priority_);
    if (hasBegun()) return;
    for (const std::string& path : paths_) sheets_.push_back(frames_.packed(path, priority_));
}

LoadState AnimationFiles::getLoadStatus() const {
    if (!hasBegun()) return LoadState::none;
    LoadState min = LoadState::loaded;
    // States ordered above `loaded` are cut down to it, so the least advanced sheet decides the
    // result.
    for (auto& sheet : sheets_) min = std::min(min, std::min(sheet->state(), LoadState::loaded));
    return min;
}

bool AnimationFiles::isMissing() const {
    return std::ranges::any_of(sheets_, [](auto& sheet) { return sheet->state() == LoadState::failed; });
}

void AnimationFiles::addLoadedCallback(Scope& scope, Call<void()> run) {
    if (!hasBegun()) load();
    whenAll(sheets_, std::move(run), [&](engine::Sheet& sheet, const Call<void()>& one) {
        sheet.whenLoaded(scope, priority_, [one](engine::Sheet&) { one(); });
    });
}

// Numbers run on from file to file: with files of 30 and 20 frames, 35 becomes 5 in the second
// one. A sheet without frames shifts the numbers after it, so callers should wait until all files
// are loaded.
engine::Frame AnimationFiles::getFrame(int number) const {
    for (auto& sheet : sheets_) {
        const auto& frames = sheet->record().frames;
        if (number >= 1 && number <= int(frames.size())) return {sheet, &frames[std::size_t(number - 1)]};
        number -= int(frames.size());
    }
    return {};
}

// ---- one animation

FrameAnimationData::FrameAnimationData(Ref<AnimationFiles> files, int first, int last, float delay)
    : files_(std::move(files)), first_(first), count_(last - first + 1), delay_(delay) {
    // The upper bound also limits the reservation below, to 99,999 frames.
    bool possible = first >= 1 && last >= first && last < 100000;
    require(possible, "no such frames: " + std::to_string(first) + " to " + std::to_string(last));
    frames_.reserve(std::size_t(count_));  // allocated now, not when the animation is first played
}

const engine::Frame& FrameAnimationData::getFrame(int index) const {
    static const engine::Frame none;
    // Filled once, and not before all files are loaded, because the numbers could be wrong until
    // then. Afterwards the list doesn't change, so returned references stay valid as long as this
    // object.
    if (frames_.empty() && files_->getLoadStatus() == LoadState::loaded) {
        for (int i = 0; i < count_; ++i) frames_.push_back(files_->getFrame(first_ + i));
    }
    return index >= 0 && index < int(frames_.size()) ? frames_[std::size_t(index)] : none;
}

Rect FrameAnimationData::getBoundingBox() const {
    Rect all;
    for (int i = 0; i < count_; ++i) {
        const engine::Frame& frame = getFrame(i);
        if (!frame) continue;
        Rect box = frame.inked();
        // Measures from the middle, so that frames of different sizes line up: in a frame 100
        // wide, ink that begins at 20 begins at -30 here.
        box.x -= frame.size().width / 2;
        box.y -= frame.size().height / 2;
        all = all.empty() ? box : all.unite(box);
    }
    return all;
}

// ---- sets

void FrameAnimationSet::add(int firstIndex, const Ref<AnimationFiles>& files, const DirectionFrames& frames,
                            float delay) {
    if (files_.empty()) files->load();
    files_.push_back(files);
    // Each direction takes two numbers: d = 1 reads places 2 and 3, and with firstIndex 30 its
    // animation gets index 31. Skipped directions leave a gap, they don't move the others.
    for (int d = 0; d < int(frames.size()) / 2; ++d) {
        int first = frames[std::size_t(d * 2)], last = frames[std::size_t(d * 2 + 1)];
        if (first < 1 || last < first) continue;  // the model doesn't have this action
        animations_[firstIndex + d] = make<FrameAnimationData>(files, first, last, delay);
    }
}

FrameAnimationData* FrameAnimationSet::getAnimationData(int index) const { return findIn(animations_, index); }

bool FrameAnimationSet::isMissing() const {
    return std::ranges::any_of(files_, [](auto& files) { return files->isMissing(); });
}

void FrameAnimationSet::addLoadedCallback(Scope& scope, Call<void()> run) {
    whenAll(files_, std::move(run), [&](AnimationFiles& files, const Call<void()>& one) {
        // Files that weren't requested yet count as done. Asking them would load them, and with
        // them every action of a model.
        if (files.hasBegun()) files.addLoadedCallback(scope, one);
        else one();
    });
}

// ---- the cache

template <class Map, class Key> static typename Map::mapped_type cached(const Map& map, const Key& key) {
    return findIn(map, key);
}

Ref<FrameAnimationSet> FrameAnimationDataCache::getModelDataSet(int key) const { return cached(models_, key); }
Ref<FrameAnimationSet> FrameAnimationDataCache::getDataSetCSprite(int key) const { return cached(sets_, key); }

Ref<FrameAnimationSet>
FrameAnimationDataCache::buildModelDataSetCSprite(int key, const std::vector<ModelAction>& actions, Priority priority) {
    auto set = make<FrameAnimationSet>();
    for (const ModelAction& action : actions) {
        set->add(action.id * 10, make<AnimationFiles>(frames_, action.files, priority), action.frames, action.delay);
    }
    // Replaces a set that already has this key. Nodes that hold the old one keep it.
    return models_[key] = set;
}

Ref<FrameAnimationSet> FrameAnimationDataCache::getDataSetCSprite(int key, const Paths& files,
                                                                  const DirectionFrames& frames, float delay,
                                                                  Priority priority) {
    Ref<FrameAnimationSet>& set = sets_[key];
    // For a known key the other arguments are ignored, even if they differ from those of the first
    // call.
    if (!set) {
        set = make<FrameAnimationSet>();
        set->add(0, make<AnimationFiles>(frames_, files, priority), frames, delay);
    }
    return set;
}

Ref<FrameAnimationData> FrameAnimationDataCache::getDataCSprite(int key, int first, int last, const Paths& files,
                                                                Priority priority) {
    Ref<FrameAnimationData>& data = single_[{key, first, last}];
    if (!data) {
        data = make<FrameAnimationData>(make<AnimationFiles>(frames_, files, priority), first, last, 0.1f);
        data->getLoader()->load();
    }
    return data;
}

void FrameAnimationDataCache::removeUnusedAnimationDatas() {
    auto sweep = [](auto& map) {
        for (auto& [key, data] : map) {
            if (data->isReserved()) continue;
            // The cache gives up its own reference and then looks whether the object survived. If
            // it did, the entry is restored.
            WeakRef used = data;
            data = nullptr;
            data = used.get();  // null unless a node still holds it
        }
        // Done after the loop, as erasing an entry inside it would break the iteration.
        std::erase_if(map, [](auto& entry) { return !entry.second; });
    };
    sweep(models_);
    sweep(sets_);
    sweep(single_);
}

// Unlike the sweep above, this also removes reserved entries and those still in use.
void FrameAnimationDataCache::removeMissing() {
    std::erase_if(models_, [](auto& entry) { return entry.second->isMissing(); });
    std::erase_if(sets_, [](auto& entry) { return entry.second->isMissing(); });
    std::erase_if(single_, [](auto& entry) { return entry.second->getLoader()->isMissing(); });
}

}
