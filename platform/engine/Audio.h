#pragma once
// Music and effects by file path. If there is no sound device, or a file is missing or damaged, it is silent. Volumes
// run from 0 to 1.
//
// No effect starts twice within a moment, unless it loops. Stops and changes of volume fade. Many sounds at once are
// turned down, so that they don't clip.
//
// Effects are decoded on a separate thread, so that none delays a frame when it is first played.

#include "platform/base/Call.h"
#include "platform/base/Loop.h"

#include <array>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

struct Mix_Chunk;

namespace engine {

class Files;
class Limiter;

class Audio {
public:
    explicit Audio(Files&, bool device = true);  // no device: for tests
    ~Audio();

    void poll();  // each frame: starts and fades the music

    void playMusic(const std::string& path, Loop loop);  // replaces the current music, unless it is the same
    void stopMusic(bool release = false);                // release: at once, without fading
    void pauseMusic();
    void resumeMusic();
    void setMusicVolume(float volume);
    float getMusicVolume() const { return musicVolume_; }

    // Returns a handle above 0. An effect that began a moment ago isn't started again: it keeps its handle.
    int playEffect(const std::string& path, Loop loop, float volume = 1);
    void stopEffect(int handle);  // does nothing if it has ended, or never existed
    void stopAllEffects();
    bool isEffectPlaying(int handle) const;
    void setEffectsVolume(float volume);
    void preloadEffect(const std::string& path);  // the effect then starts at once; it stays in memory

    Call<void(const std::string& path)> onPlay;  // called for everything that is requested, also without a sound device

private:
    using Clock = std::chrono::steady_clock;
    struct Start {
        int handle;
        Loop loop;
        float volume;
        Clock::time_point asked;
    };
    struct Effect {
        Mix_Chunk* sound = nullptr;  // null: not decoded yet
        bool preloaded = false;
        Start latest{};              // the latest start that isn't a loop
        int latestHandle = 0;        // of any start; the effect with the lowest is freed first
        std::vector<Start> waiting;  // until the effect is decoded
    };
    struct Channel {
        int handle = 0;
        float volume = 1;
        std::atomic<float> gain = 1;
        // On the mixer's thread:
        float heard = 1;        // the gain that is heard now; it fades to `gain`
        std::size_t added = 0;  // samples mixed into the current buffer so far; a loop may restart within it
    };
    static void mixEffect(int number, void* samples, int bytes, void* audio);
    static void finishMix(void* audio, unsigned char* samples, int bytes);
    // With the lock held:
    enum class Urgency { low, high };
    Effect& requestEffect(const std::string& path, Urgency urgency);
    void begin(Effect&, const Start&);
    int louden(Effect&, float volume);
    void setGain(Channel&);
    void end(Channel&);
    void drop(const std::string& path);
    void makeRoom();

    void decode();  // runs on decoder_
    Mix_Chunk* decoded(const std::string& path);
    void applyWantedMusic();

    Files& files_;
    bool device_ = false;
    std::unique_ptr<Limiter> limiter_;  // used by the mixer's thread only
    std::vector<float> sum_;            // the sum of all effects in the current buffer; for the mixer's thread

    struct Tune {
        std::string path;  // empty: none
        Loop loops = Loop::yes;
        bool operator==(const Tune&) const = default;
    };
    Tune wantedMusic_, playingMusic_;
    struct Music;
    std::unique_ptr<Music> music_;
    bool musicPaused_ = false;
    float musicVolume_ = 1, heardVolume_ = 1;  // heardVolume_ fades to musicVolume_ or 0
    Clock::time_point polled_;

    float effectsVolume_ = 1;
    int lastHandle_ = 0;

    mutable std::mutex lock_;  // for all below
    std::condition_variable wake_;
    bool ending_ = false;
    std::deque<std::string> queue_;  // effects to decode
    std::map<std::string, Effect> effects_;
    std::array<Channel, 32> channels_;  // more at a time would only be noise
    std::thread decoder_;
};

}  // namespace engine
