#include "platform/engine/Audio.h"

#include "platform/base/Errors.h"
#include "platform/engine/Files.h"

#include <SDL.h>
#include <SDL_mixer.h>

namespace engine {

static constexpr int channels = 32;                     // effects at a time; more would only be noise
static constexpr std::size_t effectsMemory = 48 << 20;  // of decoded sound, besides what was preloaded

static constexpr auto tooLate = std::chrono::milliseconds(500);  // for a sound that belongs to a moment

static int mixerVolume(float volume) { return int(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME + 0.5f); }

Audio::Audio(Files& files, bool device) : files_(files) {
    if (!device || SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return;
    Mix_Init(MIX_INIT_OGG);  // now, since later two threads would do it by themselves
    device_ = SDL_GetNumAudioDevices(0) != 0 && Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0;
    if (!device_) {
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return;
    }
    Mix_AllocateChannels(channels);
    decoder_ = std::thread([this] {
        decode();
        SDL_TLSCleanup();  // the text of its last error; SDL frees that only for threads of its own
    });
}

Audio::~Audio() {
    if (!device_) return;
    {
        std::lock_guard held(lock_);
        ending_ = true;
    }
    wake_.notify_one();
    decoder_.join();
    Mix_HaltChannel(-1);
    Mix_HaltMusic();
    for (auto& [path, effect] : effects_) Mix_FreeChunk(effect.sound);
    Mix_FreeMusic(music_);
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void Audio::playMusic(const std::string& path, bool loop) {
    if (onPlay) onPlay(path);
    if (!device_) return;
    Mix_HaltMusic();  // else a fade that is still on would be waited for
    Mix_FreeMusic(std::exchange(music_, nullptr));
    try {
        musicData_ = files_.read(path);
        music_ = Mix_LoadMUS_RW(SDL_RWFromConstMem(musicData_.data(), int(musicData_.size())), 1);
        require(music_ != nullptr, path + ": no music that can be played");
        Mix_FadeInMusic(music_, loop ? -1 : 0, fade_);
        setMusicVolume(musicVolume_);
    } catch (const Error& error) {
        warnOnce(error.what());
    }
}

void Audio::stopMusic(bool release) {
    if (!device_) return;
    if (fade_ > 0 && !release && !Mix_PausedMusic()) Mix_FadeOutMusic(fade_);
    else Mix_HaltMusic();
    if (!release) return;
    Mix_FreeMusic(std::exchange(music_, nullptr));
    musicData_ = {};
}

void Audio::pauseMusic() {
    if (device_) Mix_PauseMusic();
}

void Audio::resumeMusic() {
    if (device_) Mix_ResumeMusic();
}

void Audio::setMusicVolume(float volume) {
    musicVolume_ = std::clamp(volume, 0.f, 1.f);
    if (device_) Mix_VolumeMusic(mixerVolume(volume));
}

int Audio::playEffect(const std::string& path, bool loop) {
    if (onPlay) onPlay(path);
    Start start{++lastHandle_, loop, std::chrono::steady_clock::now()};
    if (!device_) return start.handle;
    std::lock_guard held(lock_);
    Effect& effect = wanted(path, true);
    effect.used = start.handle;
    if (effect.decoded) begin(effect, start);
    else effect.waiting.push_back(start);
    return start.handle;
}

void Audio::begin(Effect& effect, const Start& start) {
    int channel = effect.sound ? Mix_PlayChannel(-1, effect.sound, start.loop ? -1 : 0) : -1;
    if (channel < 0) return;
    Mix_Volume(channel, mixerVolume(effectsVolume_));
    handles_[channel] = start.handle;
}

void Audio::stopEffect(int handle) {
    std::lock_guard held(lock_);
    for (auto [channel, last] : handles_) {
        if (last == handle) Mix_HaltChannel(channel);
    }
    for (auto& [path, effect] : effects_)
        std::erase_if(effect.waiting, [&](Start& start) { return start.handle == handle; });
}

void Audio::stopAllEffects() {
    if (!device_) return;
    std::lock_guard held(lock_);
    Mix_HaltChannel(-1);
    for (auto& [path, effect] : effects_) effect.waiting.clear();
}

bool Audio::isEffectPlaying(int handle) const {
    std::lock_guard held(lock_);
    for (auto [channel, last] : handles_) {
        if (last == handle) return Mix_Playing(channel);
    }
    for (auto& [path, effect] : effects_) {
        for (const Start& start : effect.waiting) {
            if (start.handle == handle) return true;
        }
    }
    return false;
}

void Audio::setEffectsVolume(float volume) {
    std::lock_guard held(lock_);
    effectsVolume_ = std::clamp(volume, 0.f, 1.f);
    if (device_) Mix_Volume(-1, mixerVolume(volume));
}

void Audio::preloadEffect(const std::string& path) {
    if (!device_) return;
    std::lock_guard held(lock_);
    wanted(path, false).kept = true;
}

Audio::Effect& Audio::wanted(const std::string& path, bool soon) {
    auto [found, fresh] = effects_.try_emplace(path);
    if (!found->second.decoded && (fresh || soon)) {
        std::erase(queue_, path);
        queue_.insert(soon ? queue_.begin() : queue_.end(), path);
        wake_.notify_one();
    }
    return found->second;
}

void Audio::drop(const std::string& path) {
    auto found = effects_.find(path);
    if (found == effects_.end()) return;
    Mix_FreeChunk(found->second.sound);
    effects_.erase(found);
}

void Audio::decode() {
    std::unique_lock held(lock_);
    for (;;) {
        wake_.wait(held, [&] { return ending_ || !queue_.empty(); });
        if (ending_) return;
        std::string path = std::move(queue_.front());
        queue_.pop_front();
        if (auto found = effects_.find(path); found == effects_.end() || found->second.decoded) continue;

        held.unlock();
        Mix_Chunk* sound = decoded(path);
        held.lock();
        auto found = effects_.find(path);  // it may have been unloaded meanwhile
        if (found == effects_.end()) {
            Mix_FreeChunk(sound);
            continue;
        }
        Effect& effect = found->second;
        effect.sound = sound;
        effect.decoded = true;
        for (const Start& start : std::exchange(effect.waiting, {})) {
            if (start.loop || std::chrono::steady_clock::now() - start.asked < tooLate) begin(effect, start);
        }
        makeRoom();
    }
}

Mix_Chunk* Audio::decoded(const std::string& path) {
    try {
        std::string data = files_.read(path, 16 << 20);
        Mix_Chunk* sound = Mix_LoadWAV_RW(SDL_RWFromConstMem(data.data(), int(data.size())), 1);
        require(sound != nullptr, path + ": no sound that can be played");
        return sound;
    } catch (const std::exception& error) {
        warnOnce(error.what());
        return nullptr;
    }
}

// Drops those that were not heard for the longest time, until the rest fits.
void Audio::makeRoom() {
    std::size_t size = 0;
    std::vector<std::pair<int, std::string>> idle;
    for (auto& [path, effect] : effects_) {
        if (effect.kept || !effect.sound) continue;
        size += effect.sound->alen;
        idle.emplace_back(effect.used, path);
    }
    std::sort(idle.begin(), idle.end());
    if (!idle.empty()) idle.pop_back();  // the latest stays in any case
    for (auto& [used, path] : idle) {
        if (size <= effectsMemory) break;
        bool playing = false;
        for (int channel = 0; channel < channels; ++channel) {
            playing |= Mix_Playing(channel) && Mix_GetChunk(channel) == effects_[path].sound;
        }
        if (playing) continue;
        size -= effects_[path].sound->alen;
        drop(path);
    }
}

}  // namespace engine
