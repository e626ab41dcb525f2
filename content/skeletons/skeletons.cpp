// src/modules/<feature>/content/<name>.skeleton becomes ui/<feature>/<name>.json, and <name>.atlas with its pictures.
// The source is the JSON that platform/formats/Skeleton.h describes; its pictures are those of the *.pictures files.

#include "content/pictures/Book.h"
#include "content/shared/Font.h"
#include "content/shared/Sheet.h"
#include "platform/base/Decode.h"
#include "platform/base/Json.h"
#include "platform/formats/Skeleton.h"

#include <filesystem>

namespace content {

namespace {

// Painting and packing must get the same scale, because the packing divides pixels by it to find
// sizes in design units.
constexpr float atlasScale = 2;

// Gathers names from the slots, the skins and the keys of the animations, since each may show a
// picture that the others don't. The set holds each name once and in sorted order, so the atlas
// doesn't depend on their order in the source.
std::set<std::string> picturesOf(const SkeletonRecord& skeleton) {
    // A list that is absent counts as an empty one.
    auto all = [](const auto& list) { return list ? *list : std::decay_t<decltype(*list)>(); };
    std::set<std::string> names;
    for (const SlotRecord& slot : skeleton.slots) names.insert(slot.picture.value_or(""));
    for (const SkinRecord& skin : all(skeleton.skins)) {
        for (const SkinRecord::Change& change : skin.pictures) names.insert(change.picture);
    }
    for (const SkeletonAnimation& animation : skeleton.animations) {
        for (const SkeletonAnimation::Slot& slot : all(animation.slots)) {
            for (const SlotKey& key : slot.keys) names.insert(key.picture.value_or(""));
        }
    }
    // Slots and keys without a picture have put in an empty name.
    names.erase("");
    return names;
}

void makeSkeleton(const std::string& file, const PictureBook& book, Work& work) {
    // The result depends on how the pictures are drawn, not only on the skeleton, so their sources
    // and the font are watched too.
    for (const std::string& source : book.files()) work.watch(source);
    work.watch(fontFile());
    Value data = parseJson(work.read(file));
    std::vector<Picture> pictures;
    for (const std::string& name : picturesOf(decoded<SkeletonRecord>(data))) {
        require(!book.isPlaceholder(name), "no source has the picture " + name);
        pictures.push_back({name, book.paint(name, atlasScale).image.image()});
    }
    std::filesystem::path source = file;
    // src/modules/shop/content/door.skeleton gives ui/shop/door: two steps up from the file stands
    // the feature.
    std::string result = "ui" / source.parent_path().parent_path().filename() / source.stem();
    // Writes the parsed JSON itself; the decoded record only serves to find the pictures.
    work.write(result + ".json", toJson(data));
    work.write(result + ".atlas", packedSprite(pictures, atlasScale));
}

std::vector<Job> planSkeletons(Project& project) {
    // Each job holds a share of the book, so it outlives this function and is read only once for
    // all of them.
    auto book = std::make_shared<const PictureBook>(project);
    std::string bookFiles;  // a new one may give a picture another look
    for (const std::string& file : book->files()) bookFiles += file + "\n";
    std::vector<Job> jobs;
    for (const std::string& file : project.files(".skeleton")) {
        jobs.push_back(
            {.name = file, .settings = bookFiles, .work = [=](Work& work) { makeSkeleton(file, *book, work); }});
    }
    return jobs;
}

const AddKind skeletons{{.name = "skeletons", .plan = planSkeletons}};

}

}
