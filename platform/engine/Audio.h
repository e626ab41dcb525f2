#pragma once
// Music and effects by file path. Where there is no sound device, or a file is missing or damaged, it is silent and all
// calls still answer: sound never stops the game. Volumes run from 0 to 1.
//
// Effects are decoded on a thread of their own and begin right after that, so the first time costs no frame.

#include "platform/base/Call.h"

#include <chrono>
#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

struct Mix_Chunk;
struct _Mix_Music;

namespace engine {

class Files;

class Audio {
public:
    explicit Audio(Files&, bool device = true);  // no device: for tests
    ~Audio();

    void playMusic(const std::string& path, bool loop);  // in place of the music that was playing
    void stopMusic(bool release = false);                // release: its data goes as well
    void pauseMusic();
    void resumeMusic();
    void setMusicVolume(float volume);
    float getMusicVolume() const { return musicVolume_; }

    int playEffect(const std::string& path, bool loop);  // its handle, always above 0
    void stopEffect(int handle);                         // one that has ended, or never was, is fine
    void stopAllEffects();
    bool isEffectPlaying(int handle) const;
    void setEffectsVolume(float volume);
    void preloadEffect(const std::string& path);  // so that it begins at once, and stays at hand

    Call<void(const std::string& path)> onPlay;  // hears of all that is played, even where nobody can hear it

private:
    struct Start {
        int handle;
        bool loop;
        std::chrono::steady_clock::time_point asked;
    };
    struct Effect {
        Mix_Chunk* sound = nullptr;
        bool decoded = false;        // without a sound: it can't be played
        bool kept = false;           // preloaded
        int used = 0;                // the last handle
        std::vector<Start> waiting;  // for the sound
    };
    // With the lock held:
    Effect& wanted(const std::string& path, bool soon);
    void begin(Effect&, const Start&);
    void drop(const std::string& path);
    void makeRoom();

    void decode();  // the thread
    Mix_Chunk* decoded(const std::string& path);

    Files& files_;
    bool device_ = false;
    _Mix_Music* music_ = nullptr;
    std::string musicData_;  // is read while it plays
    float musicVolume_ = 1, effectsVolume_ = 1;
    int fade_ = 0;  // milliseconds
    int lastHandle_ = 0;

    mutable std::mutex lock_;  // for all below
    std::condition_variable wake_;
    bool ending_ = false;
    std::deque<std::string> queue_;  // to be decoded
    std::map<std::string, Effect> effects_;
    std::map<int, int> handles_;  // of the last effect on each of the mixer's channels
    std::thread decoder_;
};

}  // namespace engine
