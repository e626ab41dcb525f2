#pragma once
// Pictures by name. The package's index tells all names and sizes at the start, so layouts can be built and measured at
// once; a sheet's image is loaded when somebody first shows one of its frames, and dropped when nobody does any more.

#include "platform/engine/Texture.h"
#include "platform/formats/Pictures.h"

#include <optional>

namespace engine {

// A sheet and its frames, in their order.
class Sheet : public Counted {
public:
    const SheetRecord record;
    const std::string path;                             // of the image, or of the packed file that holds it

    // The image, which is loaded with the first call.
    Ref<Texture> texture(Priority);
    LoadState state() const;

private:
    friend class Frames;
    Sheet(SheetRecord record, std::string path, Textures&);
    Textures& textures_;
    WeakRef<Texture> texture_;
    std::shared_ptr<const std::string> bytes_;          // of a packed file's image, until it is decoded
};

// One picture of a sheet, to be copied freely. Empty: none.
struct Frame {
    Ref<Sheet> sheet;
    const FrameRecord* record = nullptr;

    explicit operator bool() const { return record; }
    const std::string& name() const { return record->name; }
    Size size() const { return record->size; }          // the whole picture's, in design units
    Rect uv() const;                                    // on the texture, 0 to 1
    Rect inside() const;                                // what is drawn of the whole, in its units
};

class Frames {
public:
    Frames(Files&, Textures&);

    void loadIndex(const std::string& path);            // "ui/pictures.index"

    Frame find(std::string_view name) const;            // empty when there is none; a closing ".png" is not looked at
    Frame frame(std::string_view name) const;           // a stand-in, and one warning, when there is none
    bool has(std::string_view name) const { return bool(find(name)); }

    // A .csprite file; its frames are known when the sheet's state is no longer `loading`.
    Ref<Sheet> packed(const std::string& path, Priority);
    void whenLoaded(const Ref<Sheet>&, Scope&, Call<void(Sheet&)> run);

private:
    struct Index;
    std::shared_ptr<Index> index_;
};

} // namespace engine
