#pragma once
// Pictures in memory. load() never waits: worker threads decode the file, and poll() passes the result to the graphics
// device. If a file is missing or damaged, the log names it, and the texture draws a placeholder. The next load() of
// the path tries again.
//
// Hold a Ref to each texture that you show: the last Ref frees its memory. A Spare keeps a texture that may be needed
// again, until others need the memory.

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

constexpr int placeholderSize = 64;  // side of the square that is drawn for a missing picture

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
    const std::shared_ptr<const SheetRecord>& sheet() const { return sheet_; }  // the frames of a packed file
    unsigned handle() const { return handle_; }                                 // the graphics device's number for it

    // Calls `run` when loading has succeeded or failed. If the queue is cleared first, `run` waits for the next load.
    void whenLoaded(Scope&, Call<void(Texture&)> run);

    void load(Priority);  // does nothing if loading has begun or ended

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
    std::uint64_t job_ = 0;  // 0: none
    std::vector<Ref<Waiting>> waiting_;
    int spares_ = 0;                           // number of Spare objects that keep it
    std::list<Ref<Texture>>::iterator place_;  // among the spare textures, if spares_ > 0
};

// Keeps a texture that isn't shown now, as long as there is room for it.
class Spare {
public:
    Spare() = default;
    Spare(Spare&& other) noexcept : texture_(std::exchange(other.texture_, {})) {}
    Spare& operator=(Spare&& other) noexcept {
        std::swap(texture_, other.texture_);
        return *this;
    }
    ~Spare() { keep(nullptr); }

    void keep(Texture*);  // replaces the texture kept before; keeping the same one again marks it as just used
    Texture* get() const { return texture_.get(); }  // null after it was dropped

private:
    WeakRef<Texture> texture_;
};

class Textures {
public:
    Textures(Files&, Device*);  // no device: sizes are correct, nothing is drawn
    ~Textures();

    // Paths name PNG and JPEG files, and packed sprite files, which bring their frames along.
    Ref<Texture> get(const std::string& path);             // loaded or not
    Ref<Texture> load(const std::string& path, Priority);  // a second, more urgent call moves it forward
    Ref<Texture> loadNow(const std::string& path);
    Size sizeOf(const std::string& path);  // in pixels; known at once, even if the picture isn't loaded yet
    Ref<Texture> fromPixels(const Pixels&);
    Ref<Texture> missing();                                   // a failed texture, which draws the placeholder
    Ref<Texture> target(int width, int height);               // an empty texture to draw into
    void update(Texture&, int x, int y, const Pixels& part);  // text atlases are filled step by step

    // Runs `work` on a worker thread and then `then` on the main one, in the same queue. If `work` throws, that is
    // reported, and `then` still runs. `work` must not touch counted objects.
    void run(Scope&, Priority, std::function<void()> work, Call<void()> then);

    void clearQueue(Priority);       // drops what hasn't begun; the state of these textures is `none` again
    void fastMode(bool on);          // for a waiting player: loads more at a time, and frames take longer
    void poll(double milliseconds);  // completes finished loads for about this time, at least one
    void finish();                   // waits until nothing is queued, for tests and screenshots
    std::size_t bytes() const;

    // The maximum memory of all textures. When it is exceeded, spare ones are dropped, the longest unused first.
    // Loading a large sheet takes a few megabytes more: with them, the textures stay below 256 MB.
    static constexpr std::size_t usualMaxBytes = 232 << 20;
    void setMaxBytes(std::size_t bytes);

private:
    friend class Texture;
    friend class Spare;
    void addSpare(Texture&);  // one more Spare keeps it
    void removeSpare(Texture&);
    void markUsed(Texture&);  // a texture that a Spare keeps: it is dropped later than the others
    struct Work;
    std::unique_ptr<Work> work_;
};

}  // namespace engine
