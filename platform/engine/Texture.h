#pragma once
// Pictures in memory. A texture is known by its path from the first moment and gets its pixels later: load() never
// waits, worker threads decode, and poll() takes what is ready to the graphics device. A file that is missing or
// damaged gives one line that names it, and a texture that has failed, which draws a stand-in; the next load() of its
// path tries again.
//
// Whoever shows a texture holds it; with the last Ref its memory goes back. Who only may want it again keeps it as a
// Spare, which goes when textures need the room.

#include "platform/base/Call.h"
#include "platform/base/Geometry.h"
#include "platform/base/Scope.h"
#include "platform/engine/Image.h"

#include <cstdint>
#include <functional>
#include <list>
#include <memory>
#include <string>
#include <vector>

struct SheetRecord;

namespace engine {

class Device;
class Files;

enum class LoadState { none, loading, loaded, failed };

constexpr int standInSize = 64;  // of what is drawn in a missing picture's place

// Lower values are served first; each user of the loader names its own.
using Priority = int;

class Texture : public Counted {
public:
    const std::string& path() const { return path_; }  // empty for one made from pixels
    int width() const { return width_; }               // in pixels; 0 until loaded
    int height() const { return height_; }
    LoadState state() const { return state_; }
    bool ready() const { return state_ == LoadState::loaded; }
    bool ended() const { return state_ == LoadState::loaded || state_ == LoadState::failed; }
    const std::shared_ptr<const SheetRecord>& sheet() const { return sheet_; }  // what a packed file told of its frames
    unsigned handle() const { return handle_; }                                 // the device's

    // Once, when the load has ended, either way; at once where it has ended already. Waits on where the queue is
    // cleared meanwhile and the path loaded later.
    void whenLoaded(Scope&, Call<void(Texture&)> run);

    void load(Priority);  // nothing where that has begun or ended

    Texture();
    ~Texture() override;

private:
    friend class Textures;
    friend class Spare;
    struct Waiting;
    void onClear() override;
    void end(LoadState);

    std::string path_;
    int width_ = 0, height_ = 0, channels_ = 4;
    LoadState state_ = LoadState::none;
    unsigned handle_ = 0;
    std::shared_ptr<const SheetRecord> sheet_;
    class Textures* home_ = nullptr;
    std::uint64_t job_ = 0;  // its load
    std::vector<Ref<Waiting>> waiting_;
    int spares_ = 0;
    std::list<Ref<Texture>>::iterator place_;  // among the spare ones, while there are spares
};

// Keeps a texture that isn't shown now, as long as there is room for it.
class Spare {
public:
    Spare() = default;
    Spare(Spare&& other) noexcept : texture_(std::exchange(other.texture_, {})) {}
    Spare& operator=(Spare&& other) noexcept { return std::swap(texture_, other.texture_), *this; }
    ~Spare() { keep(nullptr); }

    void keep(Texture*);                             // instead of the one before; again: it is being used now
    Texture* get() const { return texture_.get(); }  // null once it has gone

private:
    WeakRef<Texture> texture_;
};

class Textures {
public:
    Textures(Files&, Device*);  // no device: sizes are true, nothing is drawn
    ~Textures();

    // Paths name PNG and JPEG files, and packed sprite files, which bring their frames along.
    Ref<Texture> get(const std::string& path);             // the one of that path, loaded or not
    Ref<Texture> load(const std::string& path, Priority);  // a second, more urgent wish moves it forward
    Ref<Texture> loadNow(const std::string& path);
    Size sizeOf(const std::string& path);  // in pixels, at once, though the picture may not be loaded
    Ref<Texture> fromPixels(const Pixels&);
    Ref<Texture> missing();                                   // one that has failed, to show where there is no picture
    Ref<Texture> target(int width, int height);               // to draw into
    void update(Texture&, int x, int y, const Pixels& part);  // text atlases grow in place

    // Work on a worker thread and what follows on the main one, in the same queue. Work that throws is reported, and
    // what follows still comes. `work` must touch no counted object.
    void run(Scope&, Priority, std::function<void()> work, Call<void()> then);

    void clearQueue(Priority);       // drops what has not begun; such textures are `none` again
    void fastMode(bool on);          // the player waits: more at a time, at the cost of frames
    void poll(double milliseconds);  // completions, as many as fit into the time, at least one
    void finish();                   // waits until nothing is queued, for tests and pictures
    std::size_t bytes() const;       // all textures' memory

    // What all may take together before spare ones go, the longest unused first. With a few megabytes more, which the
    // largest sheet needs while it comes in, a client stays below 256 MB.
    static constexpr std::size_t usualRoom = 232 << 20;
    void setRoom(std::size_t bytes);

private:
    friend class Texture;
    friend class Spare;
    void keepSpare(Texture&, int change);  // one spare more or less
    struct Work;
    std::unique_ptr<Work> work_;
};

}  // namespace engine
