#pragma once
// Music and effects by file path. Where there is no sound device, or a file is missing or damaged, it is silent and all
// calls still answer: sound never stops the game. Volumes run from 0 to 1.
//
// Nothing begins twice at once, breaks off or clips: an effect that began a moment ago isn't started again on top of
// itself, all that stops or changes fades, and many sounds together are turned down.
//
// Effects are decoded on a thread of their own and begin right after that, so the first time costs no frame.

#include "platform/base/Call.h"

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

    void poll();  // each frame: music fades by this

    void playMusic(const std::string& path, bool loop);  // in place of the music that was playing; the same plays on
    void stopMusic(bool release = false);                // release: at once, and its data goes as well
    void pauseMusic();
    void resumeMusic();
    void setMusicVolume(float volume);
    float getMusicVolume() const { return musicVolume_; }

    // Its handle, always above 0; that of the one that plays already, if it began a moment ago.
    int playEffect(const std::string& path, bool loop, float volume = 1);
    void stopEffect(int handle);  // one that has ended, or never was, is fine
    void stopAllEffects();
    bool isEffectPlaying(int handle) const;
    void setEffectsVolume(float volume);
    void preloadEffect(const std::string& path);  // so that it begins at once, and stays at hand

    Call<void(const std::string& path)> onPlay;  // hears of all that is asked for, even where nobody can hear it

private:
    using Clock = std::chrono::steady_clock;
    struct Start {
        int handle;
        bool loop;
        float volume;
        Clock::time_point asked;
    };
    struct Effect {
        Mix_Chunk* sound = nullptr;
        bool decoded = false;        // without a sound: it can't be played
        bool kept = false;           // preloaded
        Start latest{};              // of those that are no loops
        int used = 0;                // the last handle
        std::vector<Start> waiting;  // for the sound
    };
    struct Channel {  // of the mixer
        int handle = 0;
        float volume = 1;
        std::atomic<float> gain = 1;
        // On the mixer's thread:
        float heard = 1;        // follows the gain
        std::size_t added = 0;  // samples of the piece that is being mixed; one that begins anew comes in parts
    };
    static void add(int number, void* samples, int bytes, void* audio);
    static void finish(void* audio, unsigned char* samples, int bytes);
    // With the lock held:
    Effect& wanted(const std::string& path, bool soon);
    void begin(Effect&, const Start&);
    int louden(Effect&, float volume);
    void setGain(Channel&);
    void end(Channel&);
    void drop(const std::string& path);
    void makeRoom();

    void decode();  // the thread
    Mix_Chunk* decoded(const std::string& path);
    void startMusic();

    Files& files_;
    bool device_ = false;
    std::unique_ptr<Limiter> limiter_;  // the mixer's thread alone uses this
    std::vector<float> sum_;            // and this, of all effects in the piece that is being mixed

    struct Tune {
        std::string path;  // empty: none
        bool loops = true;
        bool operator==(const Tune&) const = default;
    };
    Tune wantedMusic_, playingMusic_;
    struct Music;
    std::unique_ptr<Music> music_;
    bool musicPaused_ = false;
    float musicVolume_ = 1, heardVolume_ = 1;  // the latter follows the former
    Clock::time_point polled_;

    float effectsVolume_ = 1;
    int lastHandle_ = 0;

    mutable std::mutex lock_;  // for all below
    std::condition_variable wake_;
    bool ending_ = false;
    std::deque<std::string> queue_;  // to be decoded
    std::map<std::string, Effect> effects_;
    std::array<Channel, 32> channels_;  // more at a time would only be noise
    std::thread decoder_;
};

}  // namespace engine
