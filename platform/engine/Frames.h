#pragma once
// Pictures by name. The package's index has all names and sizes, so that layouts can be built at once. A sheet's image
// is loaded when one of its frames is first shown, and freed when none is shown and others need the memory.

#include "platform/engine/Texture.h"
#include "platform/formats/Pictures.h"

#include <memory>
#include <string_view>

namespace engine {

// An image with one or more frames.
class Sheet : public Counted {
public:
    // The record of a packed file is empty until the file is loaded. After that, the reference stays valid.
    const SheetRecord& record() const;
    const std::string& path() const { return path_; }  // path of the image, or of the packed file that holds it

    // Loads the image at the first call, and again if it was freed. Whoever shows it must keep the result.
    Ref<Texture> texture(Priority);
    LoadState state() const;
    // Loads the image, and calls `run` once, also if that fails.
    void whenLoaded(Scope&, Priority, Call<void(Sheet&)> run);

    Sheet(SheetRecord record, Textures&, Ref<Texture> packed = nullptr);

private:
    SheetRecord record_;
    std::string path_;
    Textures& textures_;
    WeakRef<Texture> texture_;

    bool isPacked_;
    mutable std::shared_ptr<const SheetRecord> inFile_;  // stays when the image is freed
    Spare spare_;                                        // keeps the image for the next window that shows it
};

// One picture of a sheet, or none.
struct Frame {
    Ref<Sheet> sheet;
    const FrameRecord* record = nullptr;

    explicit operator bool() const { return record; }
    bool operator==(const Frame&) const = default;
    const std::string& name() const { return record->name; }
    Size size() const { return record->size; }  // the whole picture's, in design units
    Rect uv() const;                            // on the texture, 0 to 1, from the upper left
    Rect inked() const;                         // the part that has pixels, in design units
};

class Frames {
public:
    Frames(Files&, Textures&);
    ~Frames();

    void loadIndex(const std::string& path);  // "ui/pictures.index"; later ones hide names of earlier ones

    Frame find(std::string_view name) const;   // empty if there is none; "a.png" also finds "a"
    Frame frame(std::string_view name) const;  // a placeholder, with one warning, if there is none
    bool has(std::string_view name) const { return bool(find(name)); }

    // A .csprite file; its frames are known once the sheet's state is `loaded`.
    Ref<Sheet> packed(const std::string& path, Priority);

private:
    struct Index;
    std::unique_ptr<Index> index_;
};

}  // namespace engine
