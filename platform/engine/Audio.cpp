#include "platform/engine/Audio.h"

#include "platform/base/Errors.h"
#include "platform/engine/Files.h"
#include "platform/engine/Limiter.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <span>

namespace engine {

static constexpr std::size_t effectsMemory = 48 << 20;  // bytes of decoded effects, without preloaded ones

// An effect that takes longer to decode isn't played any more, unless it is a loop.
static constexpr auto tooLate = std::chrono::milliseconds(500);
static constexpr auto sameMoment = std::chrono::milliseconds(60);
static constexpr int effectFade = 120;    // milliseconds from full volume to silence
static constexpr float musicFade = 0.4f;  // seconds, likewise
// The most seconds that count per call, so that the music's volume doesn't jump after a long frame.
static constexpr float longestPoll = 0.1f;

struct Audio::Music {
    explicit Music(std::string bytes) : data(std::move(bytes)) {
        it = Mix_LoadMUS_RW(SDL_RWFromConstMem(data.data(), int(data.size())), 1);
    }
    ~Music() { Mix_FreeMusic(it); }

    std::string data;  // must stay in memory while it plays
    Mix_Music* it;     // null: it can't be played
};

static int mixerVolume(float volume) { return int(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME + 0.5f); }

Audio::Audio(Files& files, bool device) : files_(files) {
    if (!device || SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return;
    Mix_Init(MIX_INIT_OGG);  // now, because later two threads would initialise it at once
    // Floating point, because the sum of many sounds can exceed the maximum before the limiter reduces it.
    device_ = SDL_GetNumAudioDevices(0) != 0 && Mix_OpenAudio(44100, AUDIO_F32SYS, 2, 1024) == 0;
    if (!device_) {
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return;
    }
    Mix_AllocateChannels(int(channels_.size()));
    int outputs = 2;
    Mix_QuerySpec(nullptr, nullptr, &outputs);
    limiter_ = std::make_unique<Limiter>(outputs);
    Mix_SetPostMix(finishMix, this);
    decoder_ = std::thread([this] {
        decode();
        SDL_TLSCleanup();  // frees this thread's SDL error text, as SDL does for its own threads only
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
    Mix_SetPostMix(nullptr, nullptr);  // other code may keep the device open
    for (auto& [path, effect] : effects_) Mix_FreeChunk(effect.sound);
    music_.reset();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

// ---- music

void Audio::playMusic(const std::string& path, Loop loop) {
    if (onPlay) onPlay(path);
    if (!device_) return;
    wantedMusic_ = {path, loop};
    if (!Mix_PlayingMusic()) playingMusic_ = {};  // the music has ended, so it starts again
}

void Audio::stopMusic(bool release) {
    wantedMusic_ = {};
    if (device_ && release) applyWantedMusic();
}

void Audio::pauseMusic() { musicPaused_ = true; }
void Audio::resumeMusic() { musicPaused_ = false; }
void Audio::setMusicVolume(float volume) { musicVolume_ = std::clamp(volume, 0.f, 1.f); }

// The old music fades out before the new one starts.
void Audio::poll() {
    if (!device_) return;
    auto now = Clock::now();
    float passed = std::min(longestPoll, std::chrono::duration<float>(now - polled_).count());
    polled_ = now;
    bool isSilent = heardVolume_ == 0 || playingMusic_.path.empty();
    if (wantedMusic_ != playingMusic_ && isSilent && !musicPaused_) applyWantedMusic();

    float goal = musicPaused_ || wantedMusic_ != playingMusic_ ? 0 : musicVolume_;
    if (heardVolume_ == goal) return;
    if (heardVolume_ == 0) Mix_ResumeMusic();
    float step = passed / musicFade;
    heardVolume_ = std::clamp(goal, heardVolume_ - step, heardVolume_ + step);
    Mix_VolumeMusic(mixerVolume(heardVolume_));
    if (heardVolume_ == 0) Mix_PauseMusic();
}

void Audio::applyWantedMusic() {
    Mix_HaltMusic();
    music_.reset();
    playingMusic_ = wantedMusic_;
    const std::string& path = playingMusic_.path;
    if (path.empty()) return;
    try {
        music_ = std::make_unique<Music>(files_.read(path));
        require(music_->it != nullptr, path + ": no music that can be played");
        heardVolume_ = musicVolume_;  // new music starts at full volume
        Mix_VolumeMusic(mixerVolume(heardVolume_));
        Mix_PlayMusic(music_->it, playingMusic_.loops == Loop::yes ? -1 : 0);
    } catch (const Error& error) {
        warnOnce(error.what());
    }
}

// ---- effects

int Audio::playEffect(const std::string& path, Loop loop, float volume) {
    if (onPlay) onPlay(path);
    Start start{++lastHandle_, loop, volume, Clock::now()};
    if (!device_) return start.handle;
    std::lock_guard held(lock_);
    Effect& effect = requestEffect(path, Urgency::high);
    if (loop == Loop::no) {
        if (effect.latest.handle && start.asked - effect.latest.asked < sameMoment) return louden(effect, volume);
        effect.latest = start;
    }
    effect.latestHandle = start.handle;
    if (effect.sound) begin(effect, start);
    else effect.waiting.push_back(start);
    return start.handle;
}

// If the same effect has just started, both requests share that sound, at the louder volume.
int Audio::louden(Effect& effect, float volume) {
    int handle = effect.latest.handle;
    for (Channel& channel : channels_) {
        if (channel.handle != handle) continue;
        channel.volume = std::max(channel.volume, volume);
        setGain(channel);
    }
    for (Start& start : effect.waiting) {
        if (start.handle == handle) start.volume = std::max(start.volume, volume);
    }
    return handle;
}

void Audio::begin(Effect& effect, const Start& start) {
    int number = Mix_GroupAvailable(-1);
    if (number < 0) return;
    Mix_RegisterEffect(number, mixEffect, nullptr, this);  // waits until the mixer's thread has left the channel
    Channel& channel = channels_[std::size_t(number)];
    channel.handle = start.handle;
    channel.volume = start.volume;
    setGain(channel);
    channel.heard = channel.gain;
    Mix_PlayChannel(number, effect.sound, start.loop == Loop::yes ? -1 : 0);
}

void Audio::setGain(Channel& channel) { channel.gain = effectsVolume_ * channel.volume; }

// The mixer's own volume moves in steps, which would click, and some systems' mixers clip each sum. So the mixer gets
// silence instead of the effects, and they are added up here.
void Audio::mixEffect(int number, void* samples, int bytes, void* it) {
    Audio& audio = *static_cast<Audio*>(it);
    Channel& channel = audio.channels_[std::size_t(number)];
    constexpr float step = 1000.f / (effectFade * 2 * 44100.f);  // left and right samples alternate
    float gain = channel.gain;
    std::span all(static_cast<float*>(samples), std::size_t(bytes) / sizeof(float));
    audio.sum_.resize(std::max(audio.sum_.size(), channel.added + all.size()));
    for (float& sample : all) {
        channel.heard = std::clamp(gain, channel.heard - step, channel.heard + step);
        audio.sum_[channel.added++] += std::exchange(sample, 0.f) * channel.heard;
    }
}

// The buffer from the mixer holds only the music by now.
void Audio::finishMix(void* it, unsigned char* samples, int bytes) {
    Audio& audio = *static_cast<Audio*>(it);
    std::span all(reinterpret_cast<float*>(samples), std::size_t(bytes) / sizeof(float));
    audio.sum_.resize(all.size());
    for (std::size_t i = 0; i < all.size(); ++i) all[i] += std::exchange(audio.sum_[i], 0.f);
    for (Channel& channel : audio.channels_) channel.added = 0;
    audio.limiter_->process(all.data(), all.size());
}

void Audio::end(Channel& channel) {
    channel.handle = 0;
    channel.gain = 0;
    // Milliseconds that a busy mixer may be late. An effect that ended during its fade-out would click.
    constexpr int maxDelay = 400;
    Mix_ExpireChannel(int(&channel - channels_.data()), effectFade + maxDelay);
}

void Audio::stopEffect(int handle) {
    if (!device_ || handle == 0) return;
    std::lock_guard held(lock_);
    for (Channel& channel : channels_) {
        if (channel.handle == handle) end(channel);
    }
    for (auto& [path, effect] : effects_) {
        if (effect.latest.handle == handle) effect.latest = {};
        std::erase_if(effect.waiting, [&](Start& start) { return start.handle == handle; });
    }
}

void Audio::stopAllEffects() {
    if (!device_) return;
    std::lock_guard held(lock_);
    for (Channel& channel : channels_) {
        if (channel.handle) end(channel);
    }
    for (auto& [path, effect] : effects_) {
        effect.latest = {};
        effect.waiting.clear();
    }
}

bool Audio::isEffectPlaying(int handle) const {
    if (handle == 0) return false;  // channels that fade out have this handle, too
    std::lock_guard held(lock_);
    for (const Channel& channel : channels_) {
        if (channel.handle == handle) return Mix_Playing(int(&channel - channels_.data()));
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
    for (Channel& channel : channels_) {
        if (channel.handle) setGain(channel);
    }
}

void Audio::preloadEffect(const std::string& path) {
    if (!device_) return;
    std::lock_guard held(lock_);
    requestEffect(path, Urgency::low).preloaded = true;
}

Audio::Effect& Audio::requestEffect(const std::string& path, Urgency urgency) {
    const bool soon = urgency == Urgency::high;
    auto [found, fresh] = effects_.try_emplace(path);
    if (!found->second.sound && (fresh || soon)) {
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
        if (auto* found = findIn(effects_, path); !found || found->sound) continue;

        held.unlock();
        Mix_Chunk* sound = decoded(path);
        held.lock();
        auto found = effects_.find(path);  // the effect may have been unloaded since
        if (found == effects_.end()) {
            Mix_FreeChunk(sound);
            continue;
        }
        if (!sound) {  // tried again at the next request: an extension pack may bring the file
            effects_.erase(found);
            continue;
        }
        Effect& effect = found->second;
        effect.sound = sound;
        for (const Start& start : std::exchange(effect.waiting, {})) {
            if (start.loop == Loop::yes || std::chrono::steady_clock::now() - start.asked < tooLate)
                begin(effect, start);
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

// Frees the effects that weren't used for the longest time.
void Audio::makeRoom() {
    std::size_t size = 0;
    std::vector<std::pair<int, std::string>> idle;
    for (auto& [path, effect] : effects_) {
        if (effect.preloaded || !effect.sound) continue;
        size += effect.sound->alen;
        idle.emplace_back(effect.latestHandle, path);
    }
    std::sort(idle.begin(), idle.end());
    if (!idle.empty()) idle.pop_back();  // the latest one always stays
    for (auto& [latestHandle, path] : idle) {
        if (size <= effectsMemory) break;
        bool playing = false;
        for (int channel = 0; channel < int(channels_.size()); ++channel) {
            playing |= Mix_Playing(channel) && Mix_GetChunk(channel) == effects_[path].sound;
        }
        if (playing) continue;
        size -= effects_[path].sound->alen;
        drop(path);
    }
}

}  // namespace engine
