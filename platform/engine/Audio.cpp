#include "platform/engine/Audio.h"

#include "platform/base/Errors.h"
#include "platform/engine/Files.h"

#include <SDL.h>
#include <SDL_mixer.h>

namespace engine {

static constexpr int channels = 32;                         // effects at a time; more would only be noise
static constexpr std::size_t effectsMemory = 48 << 20;      // of decoded sound, besides what was preloaded

static int mixerVolume(float volume) { return int(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME + 0.5f); }

Audio::Audio(Files& files, bool device) : files_(files) {
    if (!device || SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return;
    device_ = SDL_GetNumAudioDevices(0) != 0 && Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0;
    if (device_) Mix_AllocateChannels(channels);
    else SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

Audio::~Audio() {
    if (!device_) return;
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
    Mix_HaltMusic();                                        // else a fade that is still on would be waited for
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

void Audio::setFadeEnabled(bool on, double seconds) { fade_ = on ? int(seconds * 1000) : 0; }

int Audio::playEffect(const std::string& path, bool loop) {
    if (onPlay) onPlay(path);
    int handle = ++lastHandle_;
    if (!device_) return handle;
    Mix_Chunk* sound = effect(path).sound;
    int channel = sound ? Mix_PlayChannel(-1, sound, loop ? -1 : 0) : -1;
    if (channel >= 0) {
        Mix_Volume(channel, mixerVolume(effectsVolume_));
        handles_[channel] = handle;
    }
    return handle;
}

void Audio::stopEffect(int handle) {
    for (auto [channel, last] : handles_) {
        if (last == handle) Mix_HaltChannel(channel);
    }
}

void Audio::stopAllEffects() {
    if (device_) Mix_HaltChannel(-1);
}

bool Audio::isEffectPlaying(int handle) const {
    for (auto [channel, last] : handles_) {
        if (last == handle) return Mix_Playing(channel);
    }
    return false;
}

void Audio::setEffectsVolume(float volume) {
    effectsVolume_ = std::clamp(volume, 0.f, 1.f);
    if (device_) Mix_Volume(-1, mixerVolume(volume));
}

void Audio::preloadEffect(const std::string& path) {
    if (device_) effect(path).kept = true;
}

void Audio::unloadEffect(const std::string& path) {
    auto found = effects_.find(path);
    if (found == effects_.end()) return;
    Mix_FreeChunk(found->second.sound);
    effects_.erase(found);
}

Audio::Effect& Audio::effect(const std::string& path) {
    auto [found, fresh] = effects_.try_emplace(path);
    Effect& effect = found->second;
    effect.used = lastHandle_;
    if (!fresh) return effect;
    try {
        std::string data = files_.read(path, 16 << 20);
        effect.sound = Mix_LoadWAV_RW(SDL_RWFromConstMem(data.data(), int(data.size())), 1);
        require(effect.sound != nullptr, path + ": no sound that can be played");
        makeRoom();
    } catch (const Error& error) {
        warnOnce(error.what());
    }
    return effect;
}

// Drops those that were not heard for the longest time, until the rest fits.
void Audio::makeRoom() {
    std::size_t size = 0;
    std::vector<std::pair<long, std::string>> idle;
    for (auto& [path, effect] : effects_) {
        if (effect.kept || !effect.sound) continue;
        size += effect.sound->alen;
        if (effect.used != lastHandle_) idle.emplace_back(effect.used, path);
    }
    std::sort(idle.begin(), idle.end());
    for (auto& [used, path] : idle) {
        if (size <= effectsMemory) break;
        bool playing = false;
        for (int channel = 0; channel < channels; ++channel) {
            playing |= Mix_Playing(channel) && Mix_GetChunk(channel) == effects_[path].sound;
        }
        if (playing) continue;
        size -= effects_[path].sound->alen;
        unloadEffect(path);
    }
}

} // namespace engine
