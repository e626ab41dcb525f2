// Writes each drawing's stills, and its <skeleton>.json and .atlas (platform/formats/Skeleton.h) with one animation.
#include "content/drawings/Drawing.h"
#include "content/shared/Sheet.h"
#include "platform/base/Json.h"
#include "platform/base/PackageFile.h"

#include <filesystem>

namespace content::drawings {

namespace {

constexpr float pixelsPerUnit = 1.5f;
constexpr int swings = 2;  // full swings in one round of the animation
constexpr double roundSeconds = swings * swingSeconds;

using Object = Value::Object;

// From the drawing's units, with y down, to the screen's, with y up.
Value placeOf(Vec2 way, float size) { return Object{{"x", double(way.x * size)}, {"y", double(-way.y * size)}}; }

Value keysOf(const Bone& bone, float size) {
    Value keys = Value::List{};
    auto key = [&](double time, Object place) { keys.add(Object{{"time", time}, {"place", std::move(place)}}); };
    if (bone.blinks) {
        for (auto [time, open] : {std::pair{3.0, 1.0}, {3.08, 0.1}, {3.2, 1.0}}) key(time, {{"scaleY", open}});
    } else if (bone.sway != 0 || bone.bob != 0) {
        // Adds keys beyond both ends, so that a bone that lags passes from one round into the next without a jerk.
        for (int turn = -2; turn <= 2 * swings; ++turn) {
            const double side = turn % 2 ? -1 : 1;
            key((turn / 2.0 + bone.lag) * roundSeconds / swings,
                {{"rotation", bone.sway * side}, {"y", bone.bob * size * side}});
        }
    }
    return keys;
}

void writeSkeleton(Work& work, const Drawing& drawing) {
    Value bones = Value::List{}, moves = Value::List{}, slots = Value::List{};
    for (const Bone& bone : drawing.bones) {
        Value record = Object{{"name", bone.name}};
        if (bone.parent >= 0) {  // the first bone has no parent: the game places it
            const Bone& parent = drawing.bones[std::size_t(bone.parent)];
            record.set("parent", parent.name);
            record.set("place", placeOf(bone.at - parent.at, drawing.size));
        }
        bones.add(record);
        moves.add(Object{{"bone", bone.name}, {"keys", keysOf(bone, drawing.size)}});
    }
    std::vector<Picture> pictures;
    const float scale = pixelsPerUnit * drawing.size;
    for (const Piece& piece : drawing.pieces) {
        const Bone& bone = drawing.bones[std::size_t(piece.bone)];
        const Picture& picture =
            pictures.emplace_back(Picture{bone.name + std::to_string(pictures.size()), paintPiece(piece, scale)});
        const Rect box = boundsOf(piece);
        const Vec2 half = Vec2{float(picture.image.width), float(picture.image.height)} * (0.5f / scale);
        slots.add(Object{{"name", picture.name},
                         {"bone", bone.name},
                         {"picture", picture.name},
                         {"place", placeOf(Vec2{box.x, box.y} + half - bone.at, drawing.size)}});
    }
    const Value animation = Object{{"name", "animation"}, {"duration", roundSeconds}, {"bones", moves}};
    work.write(drawing.skeleton + ".json",
               toJson(Object{{"bones", bones}, {"slots", slots}, {"animations", Value::List{animation}}}));
    work.write(drawing.skeleton + ".atlas", packedSprite(pictures, pixelsPerUnit));
}

// Also writes a record for ui/pictures.index, so that the pictures' sizes are known before they are loaded.
void writeStills(Work& work, const Drawing& drawing, const std::string& title) {
    PictureIndex index;
    for (const Still& still : drawing.stills) {
        const Image image = paintStill(drawing, still);
        work.write(still.file, png(image));
        FrameRecord frame{.name = still.file,
                          .width = image.width,
                          .height = image.height,
                          .size = {still.part.width, still.part.height}};
        index.sheets.push_back({still.file, image.width, image.height, still.scale, {frame}});
    }
    work.write("parts/sheets/drawn-" + title, packed(index));
}

AddKind drawings{{.name = "drawings", .plan = [](Project& project) {
    std::vector<Job> jobs;
    for (const std::string& file : project.files(".drawing")) {
        jobs.push_back({.name = file, .seconds = 0.5, .work = [file](Work& work) {
            const Drawing drawing = readDrawing(work, file);
            if (!drawing.skeleton.empty()) writeSkeleton(work, drawing);
            writeStills(work, drawing, std::filesystem::path(file).filename());
        }});
    }
    return jobs;
}}};

}

}
