#pragma once
// Pictures in memory. A texture is known by its path from the first moment and gets its pixels later: load() never
// waits, worker threads decode, and poll() takes what is ready to the graphics device. A file that is missing or
// damaged gives one line that names it, and a texture that has failed, which draws a stand-in.
//
// Whoever shows a texture holds it; with the last Ref its memory goes back.

#include "platform/base/Call.h"
#include "platform/base/Scope.h"

#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace engine {

class Device;
class Files;

enum class LoadState { none, loading, loaded, failed };

// Lower values are served first; each user of the loader names its own.
using Priority = int;

struct Pixels {
    int width = 0, height = 0;
    int channels = 4;                                   // 4: colour with alpha multiplied in; 2: light and alpha, for text
    std::vector<std::uint8_t> bytes;                    // rows from the top
};

class Texture : public Counted {
public:
    const std::string& path() const { return path_; }   // empty for one made from pixels
    int width() const { return width_; }                // in pixels; 0 until loaded
    int height() const { return height_; }
    LoadState state() const { return state_; }
    bool ready() const { return state_ == LoadState::loaded; }

    // Once, when the load has ended, either way; at once where it has ended already.
    void whenLoaded(Scope&, Call<void(Texture&)> run);

private:
    friend class Textures;
    friend class Device;
    struct Waiting;
    void onClear() override;

    std::string path_;
    int width_ = 0, height_ = 0, channels_ = 4;
    LoadState state_ = LoadState::none;
    unsigned handle_ = 0;                               // the device's
    class Textures* home_ = nullptr;
    std::vector<Ref<Waiting>> waiting_;
};

class Textures {
public:
    Textures(Files&, Device*);                          // no device: sizes are true, nothing is drawn
    ~Textures();

    Ref<Texture> get(const std::string& path);          // the one of that path, loaded or not
    Ref<Texture> load(const std::string& path, Priority);       // a second, more urgent wish moves it forward
    Ref<Texture> loadNow(const std::string& path);
    Ref<Texture> fromPixels(Pixels pixels);
    void update(Texture&, int x, int y, const Pixels& part);    // text atlases grow in place

    // Pictures that lie inside other files: `bytes` is a PNG or JPEG file, decoded on a worker thread.
    Ref<Texture> decode(const std::string& name, std::shared_ptr<const std::string> bytes, Priority);

    // Work on a worker thread and what follows on the main one, in the same queue.
    void run(Scope&, Priority, std::function<void()> work, Call<void()> then);

    void clearQueue(Priority);                          // what has not begun; such textures are `none` again
    void fastMode(bool on);                             // the player waits: more at a time, at the cost of frames
    void poll(double milliseconds);                     // completions, as many as fit into the time, at least one
    void finish();                                      // waits until nothing is queued, for tests and pictures
    std::size_t bytes() const;                          // all textures' memory

private:
    struct Work;
    std::unique_ptr<Work> work_;
};

} // namespace engine
