/*
 * Maps picture names to frames and loads the images behind them on demand. loadIndex makes a sheet
 * for each record without requesting its image; Sheet::texture does that later. The index holds
 * its own sheets, while packed sheets and textures are held weakly, so whoever uses them must keep
 * them.
 */
#include "platform/engine/Frames.h"

#include "platform/base/Errors.h"
#include "platform/base/PackageFile.h"
#include "platform/engine/Files.h"

#include <unordered_map>

namespace engine {

// record_ is initialised first, so path_ must read it and not the parameter, which has been moved
// from.
Sheet::Sheet(SheetRecord record, Textures& textures, Ref<Texture> packed)
    : record_(std::move(record)), path_(packed ? packed->path() : record_.image), textures_(textures), texture_(packed),
      isPacked_(packed) {
    spare_.keep(packed.get());
}

// A packed sheet takes its record from the texture and shares it through inFile_, so the record
// outlives the image.
const SheetRecord& Sheet::record() const {
    if (isPacked_ && !inFile_ && texture_) inFile_ = texture_->sheet();
    return inFile_ ? *inFile_ : record_;
}

Ref<Texture> Sheet::texture(Priority priority) {
    Ref<Texture> texture = texture_.get();
    bool isThere = texture && (isPacked_ ? texture->ended() : texture->ready());
    if (!isThere) texture = textures_.load(path_, priority);
    texture_ = texture;
    spare_.keep(texture.get());
    return texture;
}

LoadState Sheet::state() const { return texture_ ? texture_->state() : LoadState::none; }

void Sheet::whenLoaded(Scope& scope, Priority priority, Call<void(Sheet&)> run) {
    // The captured reference keeps the sheet alive until the call.
    texture(priority)->whenLoaded(scope, [self = Ref<Sheet>(this), run = std::move(run)](Texture&) { run(*self); });
}

Rect Frame::uv() const {
    // A packed sheet's record is empty before loading, and the lower bound of 1 then avoids a
    // division by zero. In a sheet 256 wide, x = 64 becomes 0.25.
    const SheetRecord& all = sheet->record();
    float width = float(std::max(1, all.width)), height = float(std::max(1, all.height));
    return {float(record->x) / width, float(record->y) / height, float(record->width) / width,
            float(record->height) / height};
}

Rect Frame::inked() const {
    // Pixels divided by the scale are design units: 100 pixels at scale 2 cover 50. The offset is
    // in these units already.
    float scale = sheet->record().scale;
    return {record->offset.x, record->offset.y, float(record->width) / scale, float(record->height) / scale};
}

struct Frames::Index {
    Files& files;
    Textures& textures;
    std::unordered_map<std::string_view, Frame> frames;  // the keys are the names in their records
    std::unordered_map<std::string, WeakRef<Sheet>> packed;
    Frame placeholder;
};

Frames::Frames(Files& files, Textures& textures) : index_(new Index{files, textures, {}, {}, {}}) {
    FrameRecord frame{"", 0, 0, placeholderSize, placeholderSize, {}, {placeholderSize, placeholderSize}};
    auto sheet =
        make<Sheet>(SheetRecord{"", placeholderSize, placeholderSize, 1, {frame}}, textures, textures.missing());
    // The frame must point into the sheet's own record, since the local one ends with the
    // constructor.
    index_->placeholder = {sheet, &sheet->record().frames[0]};
}

Frames::~Frames() = default;

void Frames::loadIndex(const std::string& path) {
    auto index = unpacked<PictureIndex>(index_->files.read(path), path);
    for (SheetRecord& record : index.sheets) {
        require(record.width > 0 && record.height > 0 && record.scale > 0, path + ": damaged: a sheet without a size");
        auto sheet = make<Sheet>(std::move(record), index_->textures);
        for (const FrameRecord& frame : sheet->record().frames) {
            // Assigning alone would keep the old key, a view into a record that is freed with its
            // sheet.
            index_->frames.erase(frame.name);  // the key must refer to the same record as the frame
            index_->frames[frame.name] = {sheet, &frame};
        }
    }
}

Frame Frames::find(std::string_view name) const {
    auto found = index_->frames.find(name);
    if (found == index_->frames.end() && name.ends_with(".png")) {  // pictures in sheets are listed without it
        found = index_->frames.find(name.substr(0, name.size() - 4));
    }
    return found == index_->frames.end() ? Frame{} : found->second;
}

Frame Frames::frame(std::string_view name) const {
    Frame found = find(name);
    if (found) return found;
    warnOnce("no picture: " + std::string(name));
    return index_->placeholder;
}

Ref<Sheet> Frames::packed(const std::string& path, Priority priority) {
    WeakRef<Sheet>& place = index_->packed[path];
    // A failed sheet is replaced by a new one, so a later call tries the file again.
    if (place && place->state() != LoadState::failed) {
        Ref<Sheet> sheet = place.get();
        // The image may have been freed while the sheet lived on.
        sheet->texture(priority);
        return sheet;
    }
    auto sheet = make<Sheet>(SheetRecord{}, index_->textures, index_->textures.load(path, priority));
    place = sheet;
    return sheet;
}

}  // namespace engine
