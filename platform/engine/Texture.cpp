/*
 * Loads pictures on worker threads and hands them to the graphics device on the main one. A
 * request enters a queue, a worker fills a Decoded, and poll() or finish() takes the result and
 * ends the load, which runs the waiting calls. Large pictures take a detour through strips, so
 * that one frame doesn't pay for the whole upload. Textures::Work holds the shared state, with
 * plain pointers to the textures, so a texture must take itself out of it when it is cleared. The
 * memory in use is counted there as well, and spare textures are dropped when it exceeds the
 * maximum.
 */
#include "platform/engine/Texture.h"

#include "platform/base/Errors.h"
#include "platform/base/PackageFile.h"
#include "platform/engine/Device.h"
#include "platform/engine/Files.h"
#include "platform/engine/ImageSize.h"
#include "platform/engine/Workers.h"
#include "platform/formats/Pictures.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <unordered_map>
#include <unordered_set>

namespace engine {

// ---- a texture

struct Texture::Waiting final : Counted {
    explicit Waiting(Call<void(Texture&)> run) : run(std::move(run)) {}
    // Drops the call at once, and with it whatever it captured, even if the texture still lists
    // this object.
    void onClear() override { run = {}; }
    Call<void(Texture&)> run;
};

Texture::Texture() = default;
Texture::~Texture() = default;

void Texture::whenLoaded(Scope& scope, Call<void(Texture&)> run) {
    if (ended()) {
        run(*this);
        return;
    }
    // Both the scope and the texture hold it. If the scope ends first, end() finds it dead and
    // skips it.
    auto waiting = make<Waiting>(std::move(run));
    waiting_.push_back(waiting);
    scope.add(waiting);
}

void Texture::load(Priority priority) {
    // A failed texture isn't loaded again here. Its path has left the table by then, so
    // Textures::load() makes a new texture for it.
    if (state_ == LoadState::none && home_ && !path_.empty()) home_->load(path_, priority);
}

void Texture::end(LoadState state) {
    state_ = state;
    job_ = 0;
    // The size of the placeholder isn't counted as memory, and onClear() subtracts nothing for a
    // failed texture.
    if (state == LoadState::failed) width_ = height_ = placeholderSize;
    // The list is taken out first, because a call may change `waiting_`. One that is added from
    // now on runs at once, since the state is already set.
    for (Ref<Waiting>& waiting : std::exchange(waiting_, {})) {
        if (!waiting->dead()) guarded("load of " + path_, [&] { waiting->run(*this); });
        waiting->clear();
    }
}

void Spare::keep(Texture* texture) {
    Texture* before = texture_.get();
    if (texture == before) {
        if (texture && texture->home_) texture->home_->markUsed(*texture);
        return;
    }
    // The new texture is entered before the old one is let go, as removeSpare() may release the
    // last Ref to the old one and destroy it.
    texture_ = texture;
    if (texture && texture->home_) texture->home_->addSpare(*texture);
    if (before && before->home_) before->home_->removeSpare(*before);
}

// ---- the worker's side

namespace {

// A software driver allocates textures in this process, and the first write to each page of memory is slow. So the
// worker thread writes to a block of the same size, which is freed just before the driver allocates its own.
class TouchedMemory {
public:
    void touchFor(const Pixels& pixels) {
        constexpr std::size_t page = 4096, rounding = 64;  // bytes; the driver may make rows longer by `rounding`
        // Counted at four bytes per pixel, whatever the picture has. For 1000 x 500 this is (4000
        // + 64) * 504 + 4096 = 2052352 bytes, so the loop below touches 502 pages.
        const std::size_t size = (std::size_t(pixels.width) * 4 + rounding) * std::size_t(pixels.height + 4) + page;
        memory_.reset(static_cast<char*>(std::malloc(size)));
        // Without `volatile`, the compiler could leave out writes that nobody reads. If there is
        // no memory, the loop doesn't run.
        volatile char* memory = memory_.get();
        for (std::size_t at = 0; memory && at < size; at += page) memory[at] = 0;
    }
    void giveBack() { memory_.reset(); }

private:
    struct Free {
        void operator()(char* memory) const { std::free(memory); }
    };
    std::unique_ptr<char, Free> memory_;
};

struct Decoded {
    Pixels pixels;
    int width = 0, height = 0;  // of the file's picture; `pixels` may be smaller, to fit the device
    TouchedMemory forDriver;
    std::shared_ptr<const SheetRecord> sheet;
    std::string error;
};

void checkSheet(const SheetRecord& sheet, const Pixels& pixels) {
    require(sheet.width == pixels.width && sheet.height == pixels.height, "its image has another size");
    require(sheet.scale > 0, "a sheet without a scale");
    for (const FrameRecord& frame : sheet.frames) {
        // Subtracts instead of adding, since the sum of two huge values from a damaged file could
        // overflow. In a sheet 100 wide, a frame at 90 may be 10 wide, but not 11.
        require(frame.x >= 0 && frame.y >= 0 && frame.width >= 0 && frame.height >= 0 &&
                    frame.width <= sheet.width - frame.x && frame.height <= sheet.height - frame.y,
                "a frame lies outside: " + frame.name);
    }
}

// Without a device, only the size is read.
void decodeFile(Decoded& result, std::string_view file, const std::string& name, const Device* device) {
    auto read = device ? readImage : readImageSize;
    try {
        if (file.starts_with(packageMark)) {
            auto sprite = unpacked<PackedSprite>(file, name);
            result.pixels = read(sprite.image);
            // Must come before the picture is shrunk, because the frames are measured in the
            // pixels of the file.
            checkSheet(sprite.sheet, result.pixels);
            result.sheet = std::make_shared<const SheetRecord>(std::move(sprite.sheet));
        } else {
            result.pixels = read(file);
        }
        // Taken before shrinking, so that a texture reports the size of its file on each device.
        result.width = result.pixels.width;
        result.height = result.pixels.height;
        if (device) shrink(result.pixels, device->maxTextureSide());
    } catch (const std::exception& error) {
        std::string text = error.what();
        result.error = text.starts_with(name) ? text : name + ": " + text;
    }
}

void loadFile(Decoded& result, const Files& files, const std::string& path, const Device* device) {
    std::string file;
    try {
        file = files.read(path);
    } catch (const std::exception& error) {
        // Errors travel to the main thread as text, so finishLoad() can log them there.
        result.error = error.what();
        return;
    }
    decodeFile(result, file, path, device);
}

}  // namespace

// ---- all textures

static constexpr std::size_t sparesPerFrame = 16;
static constexpr std::size_t stripBytes = 1 << 20;  // bytes of a large picture that are uploaded at once

struct Textures::Work {
    // Runs after a job, unless its Scope has ended.
    struct Follow final : Counted {
        Follow(Work& home, Call<void()> run) : home(&home), run(std::move(run)) {}
        // Runs when the scope ends or when the work is over. In the first case the job is still
        // listed, and leaves both the workers and the table here.
        void onClear() override {
            run = {};
            if (!home) return;
            home->workers.remove(job);
            home->jobs.erase(job);
        }
        // Null once the Textures are destroyed, which a scope may outlive.
        Work* home;
        Workers::Id job = 0;
        Call<void()> run;
    };

    // Either the job of a texture, with `decoded`, or one from run(), with `follow` and `error`.
    struct Job {
        Texture* texture = nullptr;  // a texture that is destroyed removes its job
        // Shared with the worker, which may still write to it after the job was dropped.
        std::shared_ptr<Decoded> decoded;
        Ref<Follow> follow;
        std::shared_ptr<std::exception_ptr> error;
    };

    Files& files;
    Device* device;
    // Doesn't keep the textures alive. Each removes its own entry in onClear().
    std::unordered_map<std::string, Texture*> byPath;
    std::unordered_set<Texture*> all;
    std::unordered_map<Workers::Id, Job> jobs;
    std::list<Ref<Texture>> spares;  // the longest unused first
    std::size_t bytes = 0, maxBytes = usualMaxBytes;
    bool fast = false;
    Workers workers;  // destroyed before the members above, which its threads use

    Ref<Texture> add(std::string path, class Textures* home) {
        auto texture = make<Texture>();
        texture->path_ = std::move(path);
        texture->home_ = home;
        all.insert(texture.get());
        return texture;
    }

    static std::size_t rowBytes(const Pixels& pixels) {
        return std::size_t(pixels.width) * std::size_t(pixels.channels);
    }

    void setPixels(Texture& texture, const Pixels& pixels) { setPixels(texture, pixels, pixels.width, pixels.height); }
    void setPixels(Texture& texture, const Pixels& pixels, int width, int height) {
        texture.width_ = width;
        texture.height_ = height;
        texture.channels_ = pixels.channels;
        // Uses the same three numbers that onClear() subtracts later, so the sum returns to where
        // it was. For a shrunk picture that is the size of its file.
        bytes += std::size_t(width) * std::size_t(height) * std::size_t(pixels.channels);
        // A picture that came in strips already has its handle.
        if (device && !texture.handle_) texture.handle_ = device->makeTexture(pixels);
        // The texture being loaded isn't `loaded` yet, so it can't be dropped here itself.
        dropSpares();
    }

    // ---- a large picture is uploaded in strips, over several frames

    struct PartialUpload {
        WeakRef<Texture> texture;
        std::shared_ptr<Decoded> decoded;
        int nextRow = 0;
    };
    std::optional<PartialUpload> partial;

    void startStrips(Texture& texture, std::shared_ptr<Decoded> decoded) {
        const Pixels& whole = decoded->pixels;
        decoded->forDriver.giveBack();
        // Made without pixels, which uploadStrip() fills in. The state stays `loading` until the
        // last strip.
        texture.handle_ = device->makeTexture({whole.width, whole.height, whole.channels, {}});
        partial = {&texture, std::move(decoded)};
    }

    void uploadStrip() {
        Ref<Texture> texture = partial->texture.get();
        if (!texture) return partial.reset();  // nobody needs it any more
        const Pixels& whole = partial->decoded->pixels;
        std::size_t row = rowBytes(whole);
        // At 2000 pixels of 4 bytes a row has 8000 bytes, so a strip has 1048576 / 8000 = 131
        // rows. A row longer than a strip would give 0, hence at least one.
        int rows = std::min(whole.height - partial->nextRow, std::max(1, int(stripBytes / row)));
        device->updateRows(texture->handle_, whole, partial->nextRow, rows);
        partial->nextRow += rows;
        if (partial->nextRow < whole.height) return;
        // `partial` is emptied before the waiting calls run. If one of them led to dropJob(), it
        // would otherwise take the finished picture for a partial one and drop it.
        auto decoded = std::exchange(partial, {})->decoded;
        finishLoad(*texture, *decoded);
    }

    // Drops our reference for a moment: the texture survives only if somebody else holds one.
    static bool isHeldElsewhere(Ref<Texture>& texture) {
        WeakRef<Texture> watched = texture;
        texture = nullptr;
        // If this is null, the texture is already destroyed and its memory subtracted. The caller
        // must then remove the empty entry.
        texture = watched.get();
        return bool(texture);
    }

    // Checks each spare texture at most once. Those still in use or loading move to the end, as just used.
    void dropSpares(std::size_t atMost = SIZE_MAX) {
        // The count is fixed at the start, since entries that move to the end would otherwise come
        // round again. If three spares are all shown, the loop stops after three moves, even if
        // `bytes` is still too high.
        for (std::size_t left = std::min(spares.size(), atMost); left > 0 && bytes > maxBytes; --left) {
            Ref<Texture>& oldest = spares.front();
            if (!oldest->ready() || isHeldElsewhere(oldest)) spares.splice(spares.end(), spares, spares.begin());
            else spares.pop_front();
        }
    }

    void finishLoad(Texture& texture, Decoded& decoded) {
        if (!decoded.error.empty()) {
            warnOnce(decoded.error);
            // The next get() of this path makes a new texture, while those who hold this one keep
            // the placeholder.
            byPath.erase(texture.path_);
            texture.end(LoadState::failed);
            return;
        }
        decoded.forDriver.giveBack();
        setPixels(texture, decoded.pixels, decoded.width, decoded.height);
        // Set before end(), so that the waiting calls find the frames.
        texture.sheet_ = std::move(decoded.sheet);
        texture.end(LoadState::loaded);
    }

    void queue(Texture& texture, Priority priority, std::function<void(Decoded&)> work) {
        auto decoded = std::make_shared<Decoded>();
        texture.state_ = LoadState::loading;
        // The worker gets only `decoded`, never the texture, which may be destroyed meanwhile.
        texture.job_ = workers.add(priority, [decoded, work = std::move(work)] { work(*decoded); });
        jobs[texture.job_] = {&texture, decoded, {}, {}};
    }

    void dropJob(Texture& texture) {
        // A texture whose upload has begun has no job in the table any more, but a handle with
        // half a picture.
        if (partial && partial->texture.get() == &texture) {
            partial.reset();
            device->dropTexture(std::exchange(texture.handle_, 0));
        }
        if (!texture.job_) return;
        workers.remove(texture.job_);
        jobs.erase(texture.job_);  // a running job still finishes, but its result is ignored
        texture.job_ = 0;
    }

    void complete(Workers::Id id, bool inStrips = false) {
        // The job leaves the table before any call runs, as calls may add or remove jobs. An
        // unknown id was dropped earlier.
        auto found = jobs.extract(id);
        if (found.empty()) return;
        Job& job = found.mapped();
        if (job.texture) {
            // Keeps the texture alive if a waiting call releases the last other Ref.
            Ref<Texture> held = job.texture;
            const Pixels& pixels = job.decoded->pixels;
            // More than 2 MB: 700 x 700 with 4 channels is uploaded at once, 800 x 800 in strips.
            bool isLarge = pixels.bytes.size() > 2 * stripBytes;
            if (device && inStrips && isLarge) startStrips(*held, job.decoded);
            else finishLoad(*held, *job.decoded);
        } else if (!job.follow->dead()) {
            if (*job.error) guarded("work", [&] { std::rethrow_exception(*job.error); });
            guarded("after work", [&] { job.follow->run(); });
            job.follow->clear();
        }
    }
};

void Texture::onClear() {
    waiting_.clear();
    if (!home_) return;
    Textures::Work& work = *home_->work_;
    work.dropJob(*this);
    work.all.erase(this);
    auto found = work.byPath.find(path_);
    // After a failed load, the path may already belong to a newer texture, whose entry must stay.
    if (found != work.byPath.end() && found->second == this) work.byPath.erase(found);
    if (state_ == LoadState::loaded) work.bytes -= std::size_t(width_) * std::size_t(height_) * std::size_t(channels_);
    if (handle_) work.device->dropTexture(std::exchange(handle_, 0));
    state_ = LoadState::none;
    // Makes a second call harmless: the destructor of Textures clears textures that are cleared
    // again when their last Ref goes.
    home_ = nullptr;
}

Textures::Textures(Files& files, Device* device) : work_(new Work{.files = files, .device = device, .workers = {}}) {}

// Scopes may still hold a Follow, so each loses its way back to Work first. The second loop walks
// over a copy, because onClear() erases from `all`.
Textures::~Textures() {
    for (auto& [id, job] : work_->jobs)
        if (job.follow) job.follow->home = nullptr;
    // Textures that somebody still holds lose their pixels.
    for (Texture* texture : std::unordered_set(work_->all)) texture->onClear();
}

Ref<Texture> Textures::get(const std::string& path) {
    // A new path gets a null entry here, which is filled below. The reference stays valid, as
    // nothing else is inserted meanwhile.
    Texture*& place = work_->byPath[path];
    if (place) return place;
    Ref<Texture> texture = work_->add(path, this);
    place = texture.get();
    return texture;
}

Ref<Texture> Textures::load(const std::string& path, Priority priority) {
    Ref<Texture> texture = get(path);
    if (texture->state_ == LoadState::loading) {
        work_->workers.hurry(texture->job_, priority);
    } else if (texture->state_ == LoadState::none) {
        work_->queue(*texture, priority, [&work = *work_, path](Decoded& to) {
            loadFile(to, work.files, path, work.device);
            // Still on the worker thread, where the slow first writes don't hold up a frame.
            if (work.device && !work.device->hasOwnMemory()) to.forDriver.touchFor(to.pixels);
        });
    }
    // `place_` means something only while a Spare keeps the texture.
    if (texture->spares_ > 0) markUsed(*texture);
    return texture;
}

Ref<Texture> Textures::loadNow(const std::string& path) {
    Ref<Texture> texture = get(path);
    if (texture->ended()) return texture;
    // Otherwise the queued result would arrive later and be counted a second time.
    work_->dropJob(*texture);
    Decoded decoded;
    loadFile(decoded, work_->files, path, work_->device);
    work_->finishLoad(*texture, decoded);
    return texture;
}

Size Textures::sizeOf(const std::string& path) {
    Ref<Texture> texture = get(path);
    if (texture->ended()) return {float(texture->width()), float(texture->height())};
    Decoded decoded;
    // Nothing is stored in the texture, so each call reads the file again until a load has ended.
    loadFile(decoded, work_->files, path, nullptr);
    // The same size that the placeholder will have, so a layout doesn't change when the load
    // fails.
    if (!decoded.error.empty()) return {placeholderSize, placeholderSize};  // load() will log the error
    return {float(decoded.pixels.width), float(decoded.pixels.height)};
}

Ref<Texture> Textures::fromPixels(const Pixels& pixels) {
    // Has no path and isn't in `byPath`, so it can't be found or loaded again.
    Ref<Texture> texture = work_->add({}, this);
    work_->setPixels(*texture, pixels);
    texture->state_ = LoadState::loaded;
    return texture;
}

Ref<Texture> Textures::missing() {
    Ref<Texture> texture = work_->add({}, this);
    texture->end(LoadState::failed);
    return texture;
}

Ref<Texture> Textures::target(int width, int height) {
    require(width > 0 && height > 0 && width <= maxImageSide && height <= maxImageSide, "no size for a target");
    return fromPixels({width, height, 4, {}});
}

void Textures::update(Texture& texture, int x, int y, const Pixels& part) {
    require(texture.ready() && part.channels == texture.channels_ && x >= 0 && y >= 0 &&
                x + part.width <= texture.width_ && y + part.height <= texture.height_,
            "the part doesn't fit the texture");
    if (texture.handle_) work_->device->updateTexture(texture.handle_, x, y, part);
}

void Textures::run(Scope& scope, Priority priority, std::function<void()> work, Call<void()> then) {
    // Written by the worker and read by complete(), so both share it.
    auto error = std::make_shared<std::exception_ptr>();
    auto follow = make<Work::Follow>(*work_, std::move(then));
    follow->job = work_->workers.add(priority, [work = std::move(work), error] {
        try {
            work();
        } catch (...) {
            *error = std::current_exception();
        }
    });
    // The work may be over already, but its result waits until poll() or finish() asks for it.
    work_->jobs[follow->job] = {nullptr, {}, follow, error};
    scope.add(follow);
}

void Textures::clearQueue(Priority priority) {
    for (Workers::Id id : work_->workers.removeAll(priority)) {
        auto job = work_->jobs.extract(id);
        if (job.empty()) continue;
        if (Texture* texture = job.mapped().texture) {
            // `waiting_` is left alone, so its calls run after the next load.
            texture->state_ = LoadState::none;
            texture->job_ = 0;
        } else {
            // The work never ran, so `then` is dropped with it.
            job.mapped().follow->clear();
        }
    }
}

void Textures::fastMode(bool on) {
    work_->fast = on;
    work_->workers.setMaxRunning(on ? 4 : 2);
}

void Textures::poll(double milliseconds) {
    using Clock = std::chrono::steady_clock;
    // In fast mode, poll(5) takes about 20 milliseconds.
    auto end = Clock::now() + std::chrono::duration<double, std::milli>(work_->fast ? milliseconds * 4 : milliseconds);
    // Tests the clock after each step, so even a time of 0 completes a job or uploads a strip. A
    // strip already begun goes before new results.
    do {
        if (work_->partial) {
            work_->uploadStrip();
        } else if (auto id = work_->workers.nextDone()) {
            constexpr bool inStrips = true;
            work_->complete(*id, inStrips);
        } else {
            break;
        }
    } while (Clock::now() < end);
    work_->dropSpares(sparesPerFrame);  // spares that were in use at the last load may be free now
}

// Completes the loads in the order of the requests, so that each run gives the same result.
void Textures::finish() {
    while (work_->partial) work_->uploadStrip();
    // Completed loads may request more, so it goes on until a round brings nothing.
    for (;;) {
        std::vector<Workers::Id> ended;
        while (auto id = work_->workers.waitDone()) ended.push_back(*id);
        if (ended.empty()) return;
        std::ranges::sort(ended);
        for (Workers::Id id : ended) work_->complete(id);
    }
}

std::size_t Textures::bytes() const { return work_->bytes; }

void Textures::setMaxBytes(std::size_t bytes) {
    work_->maxBytes = bytes;
    work_->dropSpares();
}

void Textures::addSpare(Texture& texture) {
    // Several Spares share one entry: with two of them, the first to leave only lowers the count,
    // and the second removes the entry. Moving it within the list keeps `place_` valid.
    if (texture.spares_++ > 0) markUsed(texture);
    else texture.place_ = work_->spares.insert(work_->spares.end(), &texture);
}

void Textures::removeSpare(Texture& texture) {
    // Erasing may destroy the texture, so nothing may use it afterwards.
    if (--texture.spares_ > 0) markUsed(texture);
    else work_->spares.erase(texture.place_);
}

void Textures::markUsed(Texture& texture) { work_->spares.splice(work_->spares.end(), work_->spares, texture.place_); }

}  // namespace engine
